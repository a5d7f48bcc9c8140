#include "drawmode/panels/ArrowButton.h"

#include "controls/popups/ListWindows.h"
#include "drawmode/res/Styles.rh"
#include "lib/core/Numbers.h"
#include "lib/core/ResourceStrings.h"

#include <algorithm>

namespace qor::drawmode {

using namespace controls;
using namespace graphics;
using namespace graphics::ArrowHead;
using namespace gui;

namespace {

bool IsEndSlot(int slot)
{
    return slot == ArrowSlot::EndFirstLine || slot == ArrowSlot::EndSecondLine;
}

std::vector<TArrowStyleDI> EntriesFor(int slot)
{
    constexpr std::uint8_t Open = BothBarbs, Solid = BothBarbs | Filled;
    constexpr std::uint8_t SolidUpper = UpperBarb | Filled, SolidLower = LowerBarb | Filled,
                           SolidBlock = Block | Filled;
    if (slot == WholeArrow)
        return {{.Custom = true},      {false, None, None},           {false, Solid, None}, {false, Open, None},
                {false, Solid, Solid}, {false, Open, Open},           {true, Block, None},  {true, Solid, Solid},
                {true, Open, Open},    {true, SolidUpper, SolidLower}};

    std::vector<TArrowStyleDI> entries;
    for (const std::uint8_t head : {None, UpperBarb, Open, LowerBarb, Block, SolidUpper, Solid, SolidLower, SolidBlock})
        entries.push_back({IsBlockHead(head), IsEndSlot(slot) ? head : None, IsEndSlot(slot) ? None : head});
    return entries;
}

/// `back` is the signed distance from the tip to the ends of the barbs.
void DrawHead(TDCPort& port, std::uint8_t head, TPoint tip, int back, int halfWidth)
{
    const int shape = head & ShapeMask;
    if (shape == None)
        return;
    const TPoint upper = tip + TPoint{back, shape == LowerBarb ? 0 : -halfWidth};
    const TPoint lower = tip + TPoint{back, shape == UpperBarb ? 0 : halfWidth};
    const TPoint outline[] = {upper, tip, lower, upper};
    if (head & Filled)
        port.DrawPolygon(outline);
    else
        port.DrawPolyline(std::span(outline).first(3));
}

class TArrowSelector : public TCustomIndexListWnd
{
public:
    TArrowSelector(TArrowBtn& owner, const std::vector<TArrowStyleDI>& entries, int selected, bool wholeArrows)
        : TCustomIndexListWnd(&owner, owner.MixedAllowed, selected, wholeArrows ? WideCell : NarrowCell,
                              static_cast<int>(entries.size()), wholeArrows ? 2 : 3),
          m_entries(entries)
    {}

protected:
    void DrawItem(int index, const TRect& cell) override { m_entries[index].DrawContents(Port, cell.Inflated(-2, -2)); }

private:
    static constexpr TSize WideCell{48, 16}, NarrowCell{28, 16};

    const std::vector<TArrowStyleDI> m_entries;
};

} // namespace

void TArrowStyleDI::DrawContents(TDCPort& port, const TRect& rect) const
{
    constexpr double HeadLengthShare = 0.8;
    constexpr int Margin = 2;
    if (Custom) {
        UseDialogFont(port);
        return DrawEntryText(port, rect, core::LoadStringRes(IDS_CUSTOM_ARROW), AlignCentre);
    }
    port.Pen.SetSolid(0, BlackColor);
    port.Brush.SetSolid(BlackColor);

    const int height = rect.Height(), centre = rect.Top + height / 2;
    const int length = core::TrueRound(HeadLengthShare * (height - 1));
    const int blockHalfWidth = height / 2 - Margin, gap = DoubleBody ? blockHalfWidth / 2 : 0;
    // Answers where the body ends.
    const auto drawEnd = [&](std::uint8_t head, int x, int back, int lineY) {
        if (!IsBlockHead(head)) {
            DrawHead(port, head, {x, lineY}, back, DoubleBody ? gap : height / 4);
            return x;
        }
        DrawHead(port, head, {x, centre}, back, blockHalfWidth);
        return x + back / 2;
    };
    const int left = drawEnd(Start, rect.Left + Margin, length, centre + gap);
    const int right = drawEnd(End, rect.Right - Margin, -length, centre - gap);
    port.DrawLine({left, centre - gap}, {right, centre - gap});
    if (DoubleBody)
        port.DrawLine({left, centre + gap}, {right, centre + gap});
}

decltype(TGrArrowInfo::Heads) TArrowStyleDI::Heads() const
{
    decltype(TGrArrowInfo::Heads) heads{};
    heads[ArrowSlot::EndFirstLine] = End;
    heads[DoubleBody && !IsBlockHead(Start) ? ArrowSlot::StartSecondLine : ArrowSlot::StartFirstLine] = Start;
    return heads;
}

bool TArrowStyleDI::Matches(const TGrArrowInfo& arrow, int slot) const
{
    if (slot != WholeArrow)
        return arrow.Heads[slot] == (IsEndSlot(slot) ? End : Start);
    return !Custom && DoubleBody == (arrow.BodyWidth != 0) && arrow.Heads == Heads();
}

void TArrowStyleDI::StoreInto(TGrArrowInfo& arrow, int slot) const
{
    if (slot != WholeArrow) {
        arrow.Heads[slot] = IsEndSlot(slot) ? End : Start;
    } else if (!Custom) {
        arrow.Heads = Heads();
        if (!DoubleBody)
            arrow.BodyWidth = 0;
        else if (arrow.BodyWidth == 0)
            arrow.BodyWidth = std::max(2 * arrow.HeadHeight, 1);
    }
}

TArrowBtn::TArrowBtn(TControl* page, int id, int slot, bool withMixed)
    : TCustComboBtn(page, id), m_slot(slot), m_entries(EntriesFor(slot))
{
    MixedAllowed = withMixed;
}

void TArrowBtn::ShowStyle(const TGrArrowInfo& arrow)
{
    const auto entry =
        std::ranges::find_if(m_entries, [&](const auto& listed) { return listed.Matches(arrow, m_slot); });
    m_selected = entry != m_entries.end() ? &*entry : m_slot == WholeArrow ? &m_entries.front() : nullptr;
    Invalidate();
}

void TArrowBtn::StoreStyle(TGrArrowInfo& arrow) const
{
    if (m_selected)
        m_selected->StoreInto(arrow, m_slot);
    else if (m_slot != WholeArrow)
        arrow.Heads[m_slot] = Mixed;
}

TCustomListWnd* TArrowBtn::CreateListWindow()
{
    const int selected = m_selected ? static_cast<int>(m_selected - m_entries.data()) : TArrowSelector::MixedIndex;
    return &Make<TArrowSelector>(*this, m_entries, selected, m_slot == WholeArrow);
}

void TArrowBtn::ListPicked(LPARAM index)
{
    m_selected = index >= 0 && index < std::ssize(m_entries) ? &m_entries[index] : nullptr;
}

void TArrowBtn::DrawFace(TDCPort& port, const TRect& rect)
{
    if (m_selected)
        m_selected->DrawContents(port, rect);
    else
        DrawMixedFace(port, rect);
}

} // namespace qor::drawmode
