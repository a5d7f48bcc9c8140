#include "controls/popups/FloatListBox.h"

#include "controls/bands/Docking.h"
#include "controls/drawing/Look.h"

#include <algorithm>

namespace qor::controls {

using namespace gui;
using namespace window;

namespace {

constexpr int MostRows = 10;
constexpr int Padding = 2;
constexpr int TextIndent = 5;
constexpr int TrackWidth = 10;
constexpr int RowsPerWheelStep = 3;

} // namespace

TFloatListBox::TFloatListBox(TControl* owner, int widthChars) : TCustomListWnd(owner), WidthChars(widthChars) {}

const THandlerTable& TFloatListBox::Handlers() const
{
    static const THandlerTable table{TCustomListWnd::Handlers(), {{WM_MOUSEWHEEL, &TFloatListBox::WMMouseWheel}}};
    return table;
}

void TFloatListBox::Show(std::vector<std::string> texts, int selected)
{
    m_texts = std::move(texts);
    SetSize({WidthChars * Port.Font.WideLetterWidth(), VisibleRows() * RowHeight() + 2 * Padding});
    Select(selected);
    TCustomListWnd::Show();
}

int TFloatListBox::VisibleRows() const
{
    return m_texts.empty() ? MostRows : std::min(Count(), MostRows);
}

int TFloatListBox::LastVisibleIndex() const
{
    return std::min(m_top + VisibleRows(), Count()) - 1;
}

int TFloatListBox::RowHeight() const
{
    return Port.Font.Height() + 6;
}

std::string TFloatListBox::ItemText(int index) const
{
    return index >= 0 && index < Count() ? m_texts[index] : std::string();
}

TRect TFloatListBox::ScrollTrack() const
{
    TRect inside = ClientRect().Inflated(-Padding, -Padding);
    return TakeBand(inside, TEdge::Right, Count() > MostRows ? TrackWidth : 0);
}

TRect TFloatListBox::ItemsRect() const
{
    return {Padding, Padding, ScrollTrack().Left, ClientHeight() - Padding};
}

TRect TFloatListBox::ItemRect(int index) const
{
    return TRect::At({Padding, Padding + (index - m_top) * RowHeight()}, {ItemsRect().Width(), RowHeight()});
}

void TFloatListBox::SetTopIndex(int index)
{
    m_top = std::clamp(index, 0, std::max(0, Count() - MostRows));
    Invalidate();
}

void TFloatListBox::Select(int index)
{
    index = index < Count() ? std::max(index, -1) : -1;
    if (std::exchange(m_selected, index) != index)
        SetTopIndex(index < 0 ? m_top : std::clamp(m_top, index - MostRows + 1, index));
}

void TFloatListBox::Hover(TPoint point)
{
    if (ItemsRect().Contains(point))
        Select(m_top + (point.Y - Padding) / RowHeight());
}

void TFloatListBox::LeftPick(TPoint point)
{
    Hover(point);
    SendToOwner(WM_LISTPICK, m_selected);
}

void TFloatListBox::WMLButtonDown(TMessage& message)
{
    const TPoint point = PointFromParam(message.LParam);
    if (!ClientRect().Contains(point))
        return TCustomListWnd::WMLButtonDown(message);
    m_drag = ScrollTrack().Contains(point) ? TDrag::Thumb : TDrag::Items;
    WMMouseMove(message);
}

void TFloatListBox::WMMouseMove(TMessage& message)
{
    const int y = PointFromParam(message.LParam).Y;
    if (m_drag == TDrag::Thumb)
        DragThumb(y);
    else if (m_drag == TDrag::Items)
        DragSelection(y);
    else
        TCustomListWnd::WMMouseMove(message);
}

void TFloatListBox::WMLButtonUp(TMessage& message)
{
    const TDrag drag = std::exchange(m_drag, TDrag::None);
    // A drag through the items picks the selection wherever it ends.
    if (drag == TDrag::Items && m_selected >= 0)
        message.LParam = ToParam(ItemRect(m_selected).Centre());
    if (drag != TDrag::Thumb)
        TCustomListWnd::WMLButtonUp(message);
}

void TFloatListBox::DragThumb(int y)
{
    SetTopIndex((y - Padding) * Count() / ScrollTrack().Height() - MostRows / 2);
}

void TFloatListBox::DragSelection(int y)
{
    // One row beyond those that show, so that the list scrolls by one.
    const int row = y < Padding ? -1 : std::min((y - Padding) / RowHeight(), VisibleRows());
    Select(std::min(std::max(m_top + row, 0), Count() - 1));
}

void TFloatListBox::WMMouseWheel(TMessage& message)
{
    SetTopIndex(m_top - static_cast<std::int16_t>(HIWORD(message.WParam)) * RowsPerWheelStep / WHEEL_DELTA);
    Hover(ScreenToClient(PointFromParam(message.LParam)));
}

void TFloatListBox::PaintContents()
{
    for (int index = m_top; index <= LastVisibleIndex(); ++index) {
        DrawButtonFace(Port.DC, ItemRect(index), {.Checked = index == m_selected});
        Port.DrawTextInRect(ItemRect(index).Inflated(-TextIndent, 0), m_texts[index],
                            graphics::AlignLeft | graphics::AlignMiddle);
    }
    if (const TRect track = ScrollTrack(); !track.IsEmpty()) {
        const auto yOf = [&](int index) { return track.Top + index * track.Height() / Count(); };
        DrawPlate(Port.DC, {track.Left + 3, yOf(m_top), track.Right - 1, yOf(m_top + MostRows)}, Look().StrongEdge,
                  Look().StrongEdge);
    }
}

} // namespace qor::controls
