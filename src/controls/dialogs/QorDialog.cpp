#include "controls/dialogs/QorDialog.h"

#include "lib/window/Application.h"
#include "lib/window/Help.h"
#include "lib/window/ScopeExit.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/gui/Buttons.h"

namespace qor::controls {

using namespace gui;
using namespace window;

namespace {

/// While it lives, a click on the button runs the action and does not end the form. Watching for the click's
/// notification instead would miss mnemonics, and buttons that lie on a panel.
class TButtonDiversion
{
public:
    TButtonDiversion(TBitBtn* button, TNotifyEvent action) : m_button(button), m_onClick(std::move(action)) { Swap(); }
    ~TButtonDiversion() { Swap(); }
    TButtonDiversion(const TButtonDiversion&) = delete;
    TButtonDiversion& operator=(const TButtonDiversion&) = delete;

private:
    void Swap()
    {
        if (!m_button)
            return;
        std::swap(m_button->OnClick, m_onClick);
        std::swap(m_button->ModalResult, m_modalResult);
    }

    TBitBtn* m_button = nullptr;
    TNotifyEvent m_onClick;
    int m_modalResult = 0;
};

} // namespace

TQorCustomDialog::TQorCustomDialog(TComponent* owner) : TForm(owner)
{
    SetBorderStyle(TBorderStyle::Dialog);
    Position = TFormPosition::ScreenCenter;
}

int TQorCustomDialog::ShowModal()
{
    ModalRunHook();
    TOWLApplication* application = OWLApplication();
    if (application)
        application->SuspendMessageHook();
    const TScopeExit resume{[application] {
        if (application)
            application->ResumeMessageHook();
    }};

    PrepareButtons();
    const TButtonDiversion ok(m_okButton, [this] { OkPressed(); });
    const TButtonDiversion cancel(m_cancelButton, [this] { CancelPressed(); });
    TransferValues(true);
    return TForm::ShowModal();
}

void TQorCustomDialog::PrepareButtons()
{
    m_okButton = m_cancelButton = nullptr;
    for (TComponent* component : Components()) {
        auto* button = dynamic_cast<TBitBtn*>(component);
        if (!button)
            continue;
        if (button->ModalResult == IDCANCEL)
            m_cancelButton = button;
        else if (button->ModalResult == IDOK)
            m_okButton = button;
        else if (button->Kind() == TButtonKind::Help && HelpContext == 0 && HelpFile.empty())
            button->Hide();
    }
}

void TQorCustomDialog::Dispatch(TMessage& message)
{
    if (message.Msg == CM_DIALOGKEY && TakeDialogKey(LOWORD(message.WParam)))
        message.Result = 1;
    else if (message.Msg == WM_HELP)
        ShowHelp(this, HelpFile.empty() ? GetHelpFileName() : HelpFile, HelpContext);
    else
        TForm::Dispatch(message);
}

bool TQorCustomDialog::TakeDialogKey(int key)
{
    if (key == VK_ESCAPE) {
        CancelPressed();
        return true;
    }
    if (key != VK_RETURN)
        return false;

    const auto hasFocus = [this](const TBitBtn* button) { return button && button == ActiveControl(); };
    const auto isDefault = [](const TBitBtn* button) { return button && button->Default() && button->CanFocus(); };
    // Taking the focus lets the control that has it finish its editing.
    if (!hasFocus(m_cancelButton) && isDefault(m_okButton))
        m_okButton->SetFocus();

    if (hasFocus(m_okButton))
        OkPressed();
    else if (hasFocus(m_cancelButton) || isDefault(m_cancelButton))
        CancelPressed();
    else
        return isDefault(m_okButton);
    return true;
}

void TQorCustomDialog::OkPressed()
{
    if (IsModal())
        EndDialog(IDOK, true);
}

void TQorCustomDialog::CancelPressed()
{
    EndDialog(IDCANCEL, false);
}

void TQorCustomDialog::EndDialog(int result, bool validate)
{
    if (validate && !ValidateControls())
        return;
    ModalResult = result;
    if (validate)
        TransferValues(false);
}

bool TQorCustomDialog::ValidateControls()
{
    for (TControl* control : Controls()) {
        if (control->Perform(WM_VALIDATECONTROL) == 0)
            continue;
        ShowMessageBox(ExistingHandle(), "Error", "Invalid value", MB_ICONHAND);
        if (control->CanFocus())
            control->SetFocus();
        return false;
    }
    return true;
}

} // namespace qor::controls
