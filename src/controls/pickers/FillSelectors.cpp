#include "controls/pickers/FillSelectors.h"

#include "controls/drawing/Look.h"
#include "controls/panels/DrawItems.h"
#include "controls/panels/PortControl.h"
#include "lib/core/Numbers.h"

#include <algorithm>

namespace qor::controls {

using namespace gui;
using namespace graphics;

namespace {

constexpr TSize CellInPoints{28, 28};
constexpr int CellColumns = 2;
constexpr int HatchCount = 6, DirectionCount = 8;
constexpr int FullAmount = 128;
constexpr int PercentStep = 5;
constexpr COLORREF MixedShadeColor = 0x808080;

} // namespace

int AmountToPercent(int amount)
{
    return core::TrueRound(100.0 * amount / FullAmount);
}

int PercentToAmount(double percent)
{
    return core::TrueRound(std::clamp(percent, -100.0, 100.0) * FullAmount / 100);
}

TFillPatternSelector::TFillPatternSelector(TControl* owner, bool allowMixed, THatchStyle hatch)
    : TCustomIndexListWnd(owner, allowMixed, static_cast<int>(hatch), CellInPoints, HatchCount, CellColumns)
{}

void TFillPatternSelector::DrawItem(int index, const TRect& cell)
{
    Port.Brush.SetHatch(static_cast<THatchStyle>(index), BlackColor);
    Port.DrawRectangle(cell.Inflated(-1, -1));
}

TFillShadeSelector::TFillShadeSelector(TControl* owner, bool allowMixed, const TGrBrushInfo& gradient)
    : TCustomIndexListWnd(owner, allowMixed, static_cast<int>(gradient.GradientDirection), CellInPoints, DirectionCount,
                          CellColumns),
      m_colour(gradient.Color), m_amount(gradient.GradientAmount)
{}

void TFillShadeSelector::DrawItem(int index, const TRect& cell)
{
    Port.Brush.SetGradient(static_cast<TGradientDirection>(index), m_colour, m_amount);
    Port.DrawRectangle(cell.Inflated(-1, -1));
}

TShadeLevelSelector::TShadeLevelSelector(TControl* owner, bool allowMixed, COLORREF colour, int amount)
    : TCustomListWnd(owner), m_colour(colour == MixedColor ? MixedShadeColor : colour), m_initial(amount),
      m_hovered(amount), m_allowMixed(allowMixed)
{
    UseDialogFont(Port);
    m_charWidth = Port.Font.AverageCharWidth();
    m_lineHeight = Port.Font.Height();
    m_scale = TRect{m_charWidth, m_lineHeight + 1, 8 * m_charWidth, 16 * m_lineHeight}.Moved(
        {0, allowMixed ? m_lineHeight : 0});
    SetSize({m_scale.Right + 4 * m_charWidth + 2, m_scale.Bottom + 3 * m_lineHeight + 3});
}

int TShadeLevelSelector::AmountAt(int y) const
{
    // The captions above and below the scale count as its ends.
    const TRect reach = m_scale.Inflated(0, m_lineHeight + 1);
    if (y >= reach.Top && y <= reach.Bottom) {
        const double percent = 100 - 200.0 * (y - m_scale.Top) / m_scale.Height();
        return PercentToAmount(core::TrueRound(percent / PercentStep) * PercentStep);
    }
    return m_allowMixed && y >= 0 && y <= m_lineHeight ? MixedMarker : m_initial;
}

void TShadeLevelSelector::SetHovered(int amount)
{
    if (std::exchange(m_hovered, amount) != amount)
        Invalidate();
}

void TShadeLevelSelector::PaintContents()
{
    UseDialogFont(Port);
    if (m_allowMixed)
        Port.DrawTextAt({m_charWidth, 1}, MixedText());
    const TRect captions = m_scale.Inflated(0, m_lineHeight + 1);
    Port.DrawTextInRect(captions, "white", AlignCentre | AlignTop);
    Port.DrawTextInRect(captions, "black", AlignCentre | AlignBottom);
    DrawScale();
    DrawMarker(m_hovered);
}

void TShadeLevelSelector::DrawScale()
{
    const int middle = m_scale.Centre().Y;
    Port.Pen.SetInvisible();
    Port.Brush.SetGradient(TGradientDirection::BottomToTop, m_colour, FullAmount);
    Port.DrawRectangle({m_scale.Left, m_scale.Top, m_scale.Right, middle});
    Port.Brush.SetGradient(TGradientDirection::TopToBottom, m_colour, -FullAmount);
    Port.DrawRectangle({m_scale.Left, middle, m_scale.Right, m_scale.Bottom});
    Port.Pen.SetSolid(0, Look().QuietText);
    Port.Brush.SetInvisible();
    Port.DrawRectangle(m_scale);
}

void TShadeLevelSelector::DrawMarker(int amount)
{
    const bool isMixed = amount == MixedMarker;
    const int half = m_lineHeight / 2;
    const int y = isMixed
                      ? half + 1
                      : m_scale.Top + core::TrueRound((FullAmount - amount) / (2.0 * FullAmount) * m_scale.Height());
    const TPoint tip{m_scale.Right + half / 2, y};
    const TPoint triangle[] = {tip, tip + TPoint{m_lineHeight, -half}, tip + TPoint{m_lineHeight, half}, tip};
    Port.Pen.SetSolid(0, Look().Accent);
    Port.Brush.SetSolid(Look().Accent);
    Port.DrawPolygon(triangle);

    const TRect band{0, ClientHeight() - 2 * m_lineHeight, ClientWidth(), ClientHeight()};
    FillRect(Port.DC, band, Look().Face);
    FrameRect(Port.DC, band, Look().StrongEdge);
    if (!isMixed)
        DrawEntryText(Port, band, std::to_string(AmountToPercent(amount)) + " %", AlignCentre);
}

} // namespace qor::controls
