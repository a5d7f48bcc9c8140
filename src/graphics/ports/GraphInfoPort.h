#pragma once

#include "graphics/ports/FormTextPort.h"

namespace qor::graphics {

/// Measures fonts and form text at a given resolution and draws nothing.
class TGraphInfoPort : public TFormTextPort
{
public:
    explicit TGraphInfoPort(int resolution, bool outlineWanted = false);

    void ApplyFont() override;

    bool OutlineWanted;
    /// Of the realised font, when wanted and the font has them.
    std::optional<gui::OUTLINETEXTMETRIC> OutlineMetrics;
    gui::TOwned<gui::HDC> MeasureDC;
};

} // namespace qor::graphics
