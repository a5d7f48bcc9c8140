#pragma once

#include "controls/panels/DrawItems.h"

namespace qor::graphics {
struct TGrArrowInfo;
}

namespace qor::controls {

class TPenStyleDI : public TDlgDrawItem
{
public:
    explicit TPenStyleDI(graphics::TLineStyle style) : TDlgDrawItem(style == graphics::TLineStyle::Mixed), Style(style)
    {}

    void DrawContents(graphics::TDCPort& port, const TRect& rect) override;

    const graphics::TLineStyle Style;
};

class TPenWidthDI : public TDlgDrawItem
{
public:
    explicit TPenWidthDI(int width);

    void DrawContents(graphics::TDCPort& port, const TRect& rect) override;

    const int Width; ///< quarter points, or `MixedMarker`
    const std::string Label;
};

class TArrowBodyDI : public TDlgDrawItem
{
public:
    explicit TArrowBodyDI(int kind, std::string label = {});

    void DrawContents(graphics::TDCPort& port, const TRect& rect) override;

    const int Kind; ///< the points between the two lines, 0 for one line, or `MixedMarker`
    const std::string Label;
};

class TPenStyleCombo : public TPDComboBox
{
public:
    TPenStyleCombo(gui::TControl* page, int id, bool withMixed);

    void SetStyle(graphics::TLineStyle style);
    /// False, and no change, while nothing is selected.
    bool GetStyle(graphics::TLineStyle& style) const;
    void SelectFirst() { SetItemIndex(0); }
};

/// Widths are quarter points.
class TPenWidthCombo : public TPDComboBox
{
public:
    TPenWidthCombo(gui::TControl* page, int id, bool withMixed);

    /// Selects the nearest width.
    void SetWidth(int width);
    /// False, and no change, while nothing is selected.
    bool GetWidth(int& width) const;
    void SelectFirst() { SetItemIndex(0); }
};

class TArrowBodyCombo : public TPDComboBox
{
public:
    TArrowBodyCombo(gui::TControl* page, int id, bool withSingle, bool withMixed);

    /// Limits the record's body to those that the box offers.
    void ShowStyle(graphics::TGrArrowInfo& arrow);
    void StoreStyle(graphics::TGrArrowInfo& arrow) const;

private:
    bool m_withSingle = false;
    bool m_withMixed = false;
};

} // namespace qor::controls
