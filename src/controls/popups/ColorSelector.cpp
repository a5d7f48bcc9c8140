#include "controls/popups/ColorSelector.h"

#include "controls/bands/Docking.h"
#include "controls/drawing/Look.h"
#include "lib/core/Numbers.h"

namespace qor::controls {

using namespace gui;
using namespace graphics;

namespace {

constexpr int GridSide = 16;
constexpr int Padding = 4;
constexpr float CellPoints = 10;

std::string PercentText(std::string label, int component)
{
    return label + std::to_string(core::TrueRound(component * 100.0 / 255)) + "%";
}

} // namespace

TColorSelector::TColorSelector(TControl* owner, bool allowMixed, COLORREF colour)
    : TCustomListWnd(owner), AllowMixed(allowMixed), CellSize(core::TrueRound(Port.FromPoints(CellPoints)) + 1)
{
    m_initial = m_current = AllowMixed && colour == MixedColor ? MixedCell : SelectorPalette().IndexOfColor(colour);
    SetSize({GridRect().Right + Padding, GridRect().Bottom + 2 * Port.Font.Height()});
}

TRect TColorSelector::GridRect() const
{
    return TRect::At({Padding, Padding + (AllowMixed ? MixedRowHeight() : 0)},
                     {GridSide * CellSize, GridSide * CellSize});
}

TRect TColorSelector::CellRect(int index) const
{
    return TRect::At(GridRect().TopLeft() + TPoint{index % GridSide * CellSize, index / GridSide * CellSize},
                     {CellSize - 1, CellSize - 1});
}

void TColorSelector::Select(int index)
{
    if (index < SelectorPalette().Count() && std::exchange(m_current, index) != index)
        Invalidate();
}

void TColorSelector::Hover(TPoint point)
{
    const TRect grid = GridRect();
    const TPoint offset = point - grid.TopLeft();
    if (grid.Contains(point))
        Select(offset.X / CellSize + offset.Y / CellSize * GridSide);
    else
        Select(AllowMixed && offset.Y < 0 ? MixedCell : NoCell);
}

bool TColorSelector::SendPick(unsigned message, TPoint point)
{
    Hover(point);
    if (m_current == NoCell)
        return false;
    return SendToOwner(message, m_current == MixedCell ? MixedColor : SelectorPalette().ColorAt(m_current).Color) != 0;
}

void TColorSelector::PaintContents()
{
    const TPaletteInfo& palette = SelectorPalette();
    Port.Font.SetColor(Look().Text);
    if (AllowMixed)
        PaintMixedRow(m_current == MixedCell);
    for (int index = 0; index < palette.Count(); ++index)
        DrawSwatch(Port.DC, CellRect(index), palette.ColorAt(index).Color);
    if (m_current < 0)
        return;
    // A dark and a light ring, one of which shows against any colour.
    FrameRect(Port.DC, CellRect(m_current).Inflated(2, 2), Look().Text);
    FrameRect(Port.DC, CellRect(m_current).Inflated(1, 1), Look().Paper);
    PaintDescription(palette.ColorAt(m_current));
}

void TColorSelector::PaintDescription(const TPalColorInfo& entry)
{
    TRect area{Padding + 1, GridRect().Bottom, GridRect().Right - 2, ClientHeight() - 1};
    Port.DrawTextInRect(area, entry.Name, graphics::AlignLeft | AlignMiddle);
    Port.Font.SetColor(Look().QuietText);
    const int columnWidth = Port.Font.TextWidth("w:100%");
    for (const std::string& text :
         {PercentText("b:", GetBValue(entry.Color)), PercentText("g:", GetGValue(entry.Color)),
          PercentText("r:", GetRValue(entry.Color))})
        Port.DrawTextInRect(TakeBand(area, TEdge::Right, columnWidth), text, AlignRight | AlignMiddle);
}

} // namespace qor::controls
