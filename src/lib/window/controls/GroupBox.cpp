#include "lib/window/controls/GroupBox.h"

#include "lib/window/controls/Buttons.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/gui/drawing/Fonts.h"

namespace qor::window {

using namespace gui;

namespace {

constexpr std::uint32_t BorStyleBits = 0xE307;
constexpr std::uint32_t BorKindMask = 7;
constexpr std::uint32_t BorShadedKind = 1;

constexpr int DividerThickness = 3;
constexpr int CaptionIndent = 8;
constexpr int HeaderGap = 2;

void DrawSunkenFrame(HDC dc, const TRect& rect)
{
    FrameRect(dc, rect, GetSysColor(COLOR_BTNHIGHLIGHT));
    FillRect(dc, {rect.Left, rect.Top, rect.Right - 1, rect.Top + 1}, GetSysColor(COLOR_BTNSHADOW));
    FillRect(dc, {rect.Left, rect.Top, rect.Left + 1, rect.Bottom - 1}, GetSysColor(COLOR_BTNSHADOW));
}

} // namespace

TOWLGroupBox::TOWLGroupBox(TControl* parent, int id, std::string_view title, int x, int y, int width, int height)
    : TDialogControl(parent)
{
    Place(parent, id, TRect::At({x, y}, {width, height}), WS_GROUP);
    SetText(title);
}

TOWLGroupBox::TOWLGroupBox(TCreateDetached, TComponent* owner, int id) : TDialogControl(CreateDetached, owner, id) {}

TOWLGroupBox::TOWLGroupBox(TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item)
    : TDialogControl(parent)
{
    LoadFromItem(item, reader);
}

const THandlerTable& TOWLGroupBox::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TDialogControl::Handlers(), {
        {WM_CONTROLREPLACED, &TOWLGroupBox::OnControlReplaced},
        {CM_DIALOGCHAR, &TOWLGroupBox::OnDialogChar},
    }};
    // clang-format on
    return table;
}

void TOWLGroupBox::SetItemStyle(std::uint32_t style, std::string_view className)
{
    if (IsBorClass(className)) {
        Shaded = (style & BorKindMask) == BorShadedKind;
        style &= ~BorStyleBits;
    }
    SetStyle(style);
}

void TOWLGroupBox::NotifyParent(int code)
{
    if (Notify && Parent())
        SendMessage(Parent()->Handle(), WM_COMMAND, MAKEWPARAM(GetId(), code), ToParam(Handle()));
}

void TOWLGroupBox::SetLinkedControl(TControl* control)
{
    m_linkedControl = control;
    if (control)
        control->FreeNotification(*this);
}

void TOWLGroupBox::Notification(TComponent& removed)
{
    if (&removed == m_linkedControl)
        m_linkedControl = nullptr;
    TDialogControl::Notification(removed);
}

void TOWLGroupBox::OnControlReplaced(TMessage& message)
{
    if (m_linkedControl && m_linkedControl == PointerFromParam<TControl>(message.WParam))
        SetLinkedControl(PointerFromParam<TControl>(message.LParam));
}

TControl* TOWLGroupBox::MnemonicTarget() const
{
    if (const auto* radio = dynamic_cast<TOWLRadioButton*>(m_linkedControl)) {
        for (TOWLRadioButton* member : radio->GroupMembers()) {
            if (member->GetChecked())
                return member;
        }
    }
    return m_linkedControl;
}

void TOWLGroupBox::OnDialogChar(TMessage& message)
{
    TControl* target = Enabled() && IsAccel(static_cast<int>(message.WParam), Text()) ? MnemonicTarget() : nullptr;
    if (target && target->CanFocus()) {
        target->SetFocus();
        message.Result = 1;
    } else {
        DefaultMessage(message);
    }
}

void TOWLGroupBox::Paint(HDC dc)
{
    const HFONT previousFont = SelectObject(dc, Font().Handle());
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, Enabled() ? Font().Color : GetSysColor(COLOR_GRAYTEXT));

    const bool isDivider = Width() <= DividerThickness || Height() <= DividerThickness;
    if (!isDivider && Shaded)
        PaintShaded(dc);
    else if (!isDivider && !Text().empty())
        PaintCaptioned(dc);
    else
        DrawGroupFrame(dc, ClientRect());
    SelectObject(dc, previousFont);
}

void TOWLGroupBox::PaintShaded(HDC dc)
{
    const int header = Text().empty() ? 0 : GetTextExtent(dc, "W").Height + HeaderGap;
    DrawText(dc, Text(), {0, 0, Width(), header}, DT_SINGLELINE);
    DrawSunkenFrame(dc, {0, header, Width(), Height()});
}

void TOWLGroupBox::PaintCaptioned(HDC dc)
{
    const std::string caption = ' ' + Text() + ' ';
    const TSize size = DrawText(dc, caption, ClientRect(), DT_SINGLELINE | DT_CALCRECT);
    const TRect place = TRect::At({CaptionIndent, 0}, size);
    DrawGroupFrame(dc, {0, size.Height / 2, Width(), Height()});
    FillRect(dc, place, Color());
    DrawText(dc, caption, place, DT_SINGLELINE);
}

void DrawGroupFrame(HDC dc, const TRect& rect)
{
    const TRect light{rect.Left + 1, rect.Top + 1, rect.Right, rect.Bottom};
    FrameRect(dc, light, GetSysColor(COLOR_BTNHIGHLIGHT));
    FrameRect(dc, light.Moved({-1, -1}), GetSysColor(COLOR_BTNSHADOW));
}

TOWLGroupBox* BindGroupBox(TComponent* parent, int id)
{
    return Bind<TOWLGroupBox>(parent, id);
}

} // namespace qor::window
