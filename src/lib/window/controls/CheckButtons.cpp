#include "lib/window/controls/Buttons.h"
#include "lib/window/controls/TransferFields.h"

#include <algorithm>

namespace qor::window {

using namespace gui;

namespace {

constexpr std::uint32_t BorCheckStyleBits = 0xB000;
constexpr std::uint32_t BorRadioStyleBits = 0x3000;

// What a window of a Bor class takes in place of BM_GETCHECK and BM_SETCHECK.
constexpr unsigned BorGetCheck = WM_USER;
constexpr unsigned BorSetCheck = WM_USER + 1;

template <typename Button>
void PassOnCheckMessage(Button& button, TMessage& message, unsigned borMessage)
{
    if (button.HasFlagBits(WindowFlag::BorClass))
        message.Result = button.Perform(borMessage, message.WParam, message.LParam);
    else
        button.DefaultMessage(message);
}

template <typename Button>
void HandleClick(Button& button, TMessage& message)
{
    button.DefaultMessage(message);
    if (button.Group)
        button.Group->NotifyParent(button.GetId());
    button.DefNotificationProc(message);
}

} // namespace

TOWLCheckBox::TOWLCheckBox(TControl* parent, int id, std::string_view title, int x, int y, int width, int height,
                           TOWLGroupBox* group)
    : TDialogControl(parent), Group(group)
{
    Place(parent, id, TRect::At({x, y}, {width, height}), WS_TABSTOP);
    SetText(title);
}

TOWLCheckBox::TOWLCheckBox(TCreateForItem, TControl* parent, int id) : TDialogControl(parent)
{
    TakeOver<TOWLCheckBox>(parent, id, [this](const TOWLCheckBox& placeholder) {
        SetText(placeholder.Text());
        SetState(placeholder.State());
        Group = placeholder.Group;
    });
}

TOWLCheckBox::TOWLCheckBox(TCreateDetached, TComponent* owner, int id) : TDialogControl(CreateDetached, owner, id) {}

TOWLCheckBox::TOWLCheckBox(TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item)
    : TDialogControl(parent)
{
    LoadFromItem(item, reader);
}

const THandlerTable& TOWLCheckBox::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TDialogControl::Handlers(), {
        {BM_SETCHECK, &TOWLCheckBox::OnSetCheck},
        {BM_GETCHECK, &TOWLCheckBox::OnGetCheck},
        {ForNotification(BN_CLICKED), &TOWLCheckBox::OnClicked},
        {CM_DIALOGCHAR, &TOWLCheckBox::OnDialogChar},
    }};
    // clang-format on
    return table;
}

void TOWLCheckBox::SetItemStyle(std::uint32_t style, std::string_view className)
{
    SetStyle(IsBorClass(className) ? style & ~BorCheckStyleBits : style);
}

void TOWLCheckBox::SetItemText(std::uint32_t, std::string_view, std::string_view title)
{
    SetText(title);
    Group = nullptr;
}

void TOWLCheckBox::SetCheck(int state)
{
    if (state >= BST_UNCHECKED && state <= BST_INDETERMINATE)
        SetState(static_cast<TCheckState>(state));
}

std::size_t TOWLCheckBox::TransferField(std::span<std::byte> field, TTransfer direction)
{
    return TransferValue<std::uint16_t>(
        field, direction, [this](auto& state) { state = GetCheck(); }, [this](int state) { SetCheck(state); });
}

void TOWLCheckBox::OnSetCheck(TMessage& message)
{
    if (message.WParam > BST_INDETERMINATE)
        return;
    SetCheck(static_cast<int>(message.WParam));
    PassOnCheckMessage(*this, message, BorSetCheck);
}

void TOWLCheckBox::OnGetCheck(TMessage& message)
{
    PassOnCheckMessage(*this, message, BorGetCheck);
}

void TOWLCheckBox::OnClicked(TMessage& message)
{
    HandleClick(*this, message);
}

void TOWLCheckBox::OnDialogChar(TMessage& message)
{
    if (!IsAccel(static_cast<int>(message.WParam), Text()) || !CanFocus()) {
        DefaultMessage(message);
        return;
    }
    message.Result = 1;
    SetFocus();
    if (Focused())
        ReportClickToParent();
}

TOWLRadioButton::TOWLRadioButton(TCreateDetached, TComponent* owner, int id) : TDialogControl(CreateDetached, owner, id)
{}

TOWLRadioButton::TOWLRadioButton(TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item)
    : TDialogControl(parent)
{
    LoadFromItem(item, reader);
}

const THandlerTable& TOWLRadioButton::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TDialogControl::Handlers(), {
        {BM_SETCHECK, &TOWLRadioButton::OnSetCheck},
        {BM_GETCHECK, &TOWLRadioButton::OnGetCheck},
        {ForNotification(BN_CLICKED), &TOWLRadioButton::OnClicked},
        {WM_GETDLGCODE, &TOWLRadioButton::OnGetDlgCode},
        {WM_KEYDOWN, &TOWLRadioButton::OnArrowKey},
    }};
    // clang-format on
    return table;
}

void TOWLRadioButton::SetItemStyle(std::uint32_t style, std::string_view className)
{
    SetStyle(IsBorClass(className) ? style & ~BorRadioStyleBits : style);
}

void TOWLRadioButton::SetItemText(std::uint32_t, std::string_view, std::string_view title)
{
    SetText(title);
    SetChecked(false);
    Group = nullptr;
}

void TOWLRadioButton::SetChecked(bool checked)
{
    if (m_checked == checked)
        return;
    m_checked = checked;
    TabStop = checked;
    Perform(BM_SETCHECK, checked);
    if (!checked)
        return;

    if (Group) {
        for (TOWLRadioButton* member : GroupMembers()) {
            if (member != this)
                member->SetChecked(false);
        }
    }
    if (!ClicksDisabled)
        Click();
}

void TOWLRadioButton::SetCheck(int state)
{
    if (state == BST_UNCHECKED || state == BST_CHECKED)
        SetChecked(state == BST_CHECKED);
}

std::vector<TOWLRadioButton*> TOWLRadioButton::GroupMembers() const
{
    std::vector<TOWLRadioButton*> members;
    if (!Parent())
        return members;
    for (TControl* control : Parent()->Controls()) {
        auto* radio = dynamic_cast<TOWLRadioButton*>(control);
        if (radio && radio->Group == Group)
            members.push_back(radio);
    }
    return members;
}

std::size_t TOWLRadioButton::TransferField(std::span<std::byte> field, TTransfer direction)
{
    return TransferValue<std::uint16_t>(
        field, direction, [this](auto& state) { state = GetCheck(); },
        [this](int state) { SetChecked(state == BST_CHECKED); });
}

void TOWLRadioButton::OnSetCheck(TMessage& message)
{
    if (message.WParam > BST_CHECKED)
        return;
    SetChecked(message.WParam == BST_CHECKED);
    PassOnCheckMessage(*this, message, BorSetCheck);
}

void TOWLRadioButton::OnGetCheck(TMessage& message)
{
    PassOnCheckMessage(*this, message, BorGetCheck);
}

void TOWLRadioButton::OnClicked(TMessage& message)
{
    HandleClick(*this, message);
}

void TOWLRadioButton::OnGetDlgCode(TMessage& message)
{
    DefaultMessage(message);
    message.Result |= DLGC_WANTARROWS;
}

void TOWLRadioButton::OnArrowKey(TMessage& message)
{
    const auto key = static_cast<int>(message.WParam);
    if (key < VK_LEFT || key > VK_DOWN || GetShiftState().Any()) {
        DefaultMessage(message);
        return;
    }
    FocusNeighbour(key == VK_RIGHT || key == VK_DOWN);
    message.Result = 0;
}

void TOWLRadioButton::FocusNeighbour(bool forward)
{
    std::vector<TOWLRadioButton*> members = GroupMembers();
    if (!forward)
        std::ranges::reverse(members);
    std::ranges::rotate(members, std::ranges::find(members, this));
    const auto next = std::ranges::find_if(members, [this](const TOWLRadioButton* member) {
        return member != this && member->Visible() && member->Enabled();
    });
    if (next != members.end())
        (*next)->SetFocus();
}

TOWLCheckBox* BindCheckBox(TComponent* parent, int id)
{
    return Bind<TOWLCheckBox>(parent, id);
}

TOWLRadioButton* BindRadioButton(TComponent* parent, int id)
{
    return Bind<TOWLRadioButton>(parent, id);
}

} // namespace qor::window
