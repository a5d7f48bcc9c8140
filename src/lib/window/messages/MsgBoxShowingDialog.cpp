#include "lib/window/messages/MsgBoxShowingDialog.h"

#include "lib/core/Numbers.h"
#include "lib/window/WindowHelpers.h"
#include "lib/window/messages/RememberedAnswers.h"

namespace qor::window {

namespace {

constexpr int ModeCount = 3;

} // namespace

TMsgBoxShowingDialog::TMsgBoxShowingDialog(gui::HWND owner) : TDialog(nullptr, "MsgBoxShowing")
{
    SetParentWindowHandle(owner);
    for (int mode = 0; mode < ModeCount; ++mode)
        m_modeButtons.push_back(BindRadioButton(this, IdFirstMode + mode));
}

const THandlerTable& TMsgBoxShowingDialog::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TDialog::Handlers(), {
        {ForChild(IdClearToday), &TMsgBoxShowingDialog::idClearToday},
        {ForChild(IdClearAll), &TMsgBoxShowingDialog::idClearAll},
    }};
    // clang-format on
    return table;
}

void TMsgBoxShowingDialog::InitWindow()
{
    TDialog::InitWindow();
    CenterWindowByHandle(Handle());
}

void TMsgBoxShowingDialog::TransferData(TTransfer direction)
{
    TDialog::TransferData(direction);
    for (int number = 0; number < ModeCount; ++number) {
        const TShowingMode mode{number};
        if (direction == TTransfer::ToControls)
            m_modeButtons[number]->SetChecked(mode == ShowingMode());
        else if (m_modeButtons[number]->GetChecked())
            SetShowingMode(mode);
    }
}

void TMsgBoxShowingDialog::idClearToday()
{
    if (RememberedAnswerCount() > 0) {
        if (!Confirm("Are you sure you want to delete today's default choices?"))
            return;
        if (ClearRememberedAnswers(true) > 0) {
            Tell("All today's default choices have been cleared.", "Done");
            return;
        }
    }
    Tell("There are no today's default choices.", "Nothing To Do");
}

void TMsgBoxShowingDialog::idClearAll()
{
    const int count = RememberedAnswerCount();
    if (count == 0) {
        Tell("There are no default choices.", "Nothing To Do");
        return;
    }
    if (!Confirm("Are you sure you want to delete " + core::IntToString(count) + " default choices?"))
        return;
    if (ClearRememberedAnswers(false) > 0)
        Tell("All default choices have been cleared.", "Done");
    else
        Tell("Cannot delete default choices.", "Error", Box::Error);
}

bool TMsgBoxShowingDialog::Confirm(std::string_view question)
{
    return MessageDialog(Handle(), question, "Question", {Box::Question, Box::YesNo}) == Box::Yes;
}

void TMsgBoxShowingDialog::Tell(std::string_view text, std::string_view caption, int icon)
{
    MessageDialog(Handle(), text, caption, {icon, Box::OK});
}

void ShowMessageBoxPreferences(gui::HWND owner)
{
    TMsgBoxShowingDialog(owner).ExecuteModal();
}

} // namespace qor::window
