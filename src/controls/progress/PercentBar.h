#pragma once

#include "lib/window/objects/Window.h"

namespace qor::controls {

/// A progress bar with its percentage written on it, in the place of a dialog item.
class TPercentBar : public window::TWindow
{
public:
    TPercentBar(gui::TControl* dialog, int placeholderId);

    /// Paints at once when the percentage changes. Without a total above 0 it stays.
    void SetProgress(double total, double done);
    int Percent() const;

    std::string WindowClassName() const override { return "QorPercentBar"; }
    void DrawContents(gui::HDC dc, const gui::PAINTSTRUCT& paint) override;

private:
    double m_fraction = 0;
};

} // namespace qor::controls
