#pragma once

#include "drawmode/objectspanel/ObjectStyle.h"
#include "drawmode/res/Spectrum2D.rh"
#include "spectra/twod/StyleInfo.h"

namespace qor::drawmode {

class TD2Subpage;

/// The Spectrum, Labels and Scales tabs.
class TD2NMRSpectrumPage : public TObjPageControl
{
public:
    using TSettings = spectra::TD2GraphSpectrumStyleInfo;

    TD2NMRSpectrumPage(gui::TControl* panel, const TRect& bounds, const TSettings& settings);

    void ShowSettings(const TSettings& settings);
    void ReadInto(TSettings& settings);

private:
    std::array<TD2Subpage*, 3> m_tabs;
};

} // namespace qor::drawmode
