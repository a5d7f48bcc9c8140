#pragma once

#include "controls/popups/ListWindows.h"

namespace qor::controls {

class TFillPatternSelector : public TCustomIndexListWnd
{
public:
    TFillPatternSelector(gui::TControl* owner, bool allowMixed, graphics::THatchStyle hatch);

protected:
    void DrawItem(int index, const TRect& cell) override;
};

class TFillShadeSelector : public TCustomIndexListWnd
{
public:
    TFillShadeSelector(gui::TControl* owner, bool allowMixed, const graphics::TGrBrushInfo& gradient);

protected:
    void DrawItem(int index, const TRect& cell) override;

private:
    gui::COLORREF m_colour = 0;
    int m_amount = 0;
};

/// A scale from white through a colour to black. A pick carries the amount, or `MixedMarker`.
class TShadeLevelSelector : public TCustomListWnd
{
public:
    TShadeLevelSelector(gui::TControl* owner, bool allowMixed, gui::COLORREF colour, int amount);

    int AmountAt(int y) const;
    const TRect& ScaleRect() const { return m_scale; }

protected:
    void PaintContents() override;
    void Hover(TPoint point) override { SetHovered(AmountAt(point.Y)); }
    void LeftPick(TPoint point) override { SendToOwner(WM_LISTPICK, AmountAt(point.Y)); }
    void MouseLeft() override { SetHovered(m_initial); }

private:
    void SetHovered(int amount);
    void DrawScale();
    void DrawMarker(int amount);

    TRect m_scale;
    int m_charWidth = 0;
    int m_lineHeight = 0;
    gui::COLORREF m_colour = 0;
    int m_initial = 0;
    int m_hovered = 0;
    bool m_allowMixed = false;
};

/// An amount from -128 to 128 in per cent.
int AmountToPercent(int amount);
int PercentToAmount(double percent);

} // namespace qor::controls
