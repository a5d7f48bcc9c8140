#include "lib/window/controls/ScrollBar.h"

#include "lib/window/controls/TransferFields.h"

namespace qor::window {

using namespace gui;

TOWLScrollBar::TOWLScrollBar(TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item)
    : TDialogControl(parent)
{
    LoadFromItem(item, reader);
}

const THandlerTable& TOWLScrollBar::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TDialogControl::Handlers(), {
        {ForNotification(SB_LINEUP), &TOWLScrollBar::OnScroll},
        {ForNotification(SB_LINEDOWN), &TOWLScrollBar::OnScroll},
        {ForNotification(SB_PAGEUP), &TOWLScrollBar::OnScroll},
        {ForNotification(SB_PAGEDOWN), &TOWLScrollBar::OnScroll},
        {ForNotification(SB_THUMBPOSITION), &TOWLScrollBar::OnScroll},
        {ForNotification(SB_THUMBTRACK), &TOWLScrollBar::OnScroll},
        {ForNotification(SB_TOP), &TOWLScrollBar::OnScroll},
        {ForNotification(SB_BOTTOM), &TOWLScrollBar::OnScroll},
    }};
    // clang-format on
    return table;
}

void TOWLScrollBar::SetItemText(std::uint32_t, std::string_view, std::string_view title)
{
    SetText(title);
    if (Kind() == TScrollBarKind::Vertical && Width() == 0)
        SetSize({GetSystemMetrics(SM_CXVSCROLL), Height()});
    else if (Kind() == TScrollBarKind::Horizontal && Height() == 0)
        SetSize({Width(), GetSystemMetrics(SM_CYHSCROLL)});
}

void TOWLScrollBar::GetRange(int& min, int& max) const
{
    min = Min();
    max = Max();
}

int TOWLScrollBar::DeltaPos(int delta)
{
    SetPosition(Position() + delta);
    return Position();
}

std::size_t TOWLScrollBar::TransferField(std::span<std::byte> field, TTransfer direction)
{
    return TransferValue<TScrollBarField>(
        field, direction,
        [this](TScrollBarField& value) {
            value = {Min(), Max(), Position()};
        },
        [this](const TScrollBarField& value) { SetParams(value.Position, value.Min, value.Max); });
}

void TOWLScrollBar::OnScroll(TMessage& message)
{
    SetPosition(PositionAfter(LOWORD(message.WParam)));
    DefNotificationProc(message);
}

int TOWLScrollBar::PositionAfter(int scrollCode) const
{
    switch (scrollCode) {
    case SB_LINEUP:
        return Position() - SmallChange;
    case SB_LINEDOWN:
        return Position() + SmallChange;
    case SB_PAGEUP:
        return Position() - LargeChange;
    case SB_PAGEDOWN:
        return Position() + LargeChange;
    case SB_TOP:
        return Min();
    case SB_BOTTOM:
        return Max();
    default:
        return TrackPosition(); // the message has only 16 bits of it
    }
}

} // namespace qor::window
