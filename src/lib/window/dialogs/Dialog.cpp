#include "lib/window/dialogs/Dialog.h"

#include "lib/window/Application.h"
#include "lib/window/Errors.h"
#include "lib/window/Help.h"
#include "lib/window/ScopeExit.h"
#include "lib/window/WindowHelpers.h"
#include "platform/gui/Application.h"
#include "platform/gui/Buttons.h"
#include "platform/gui/Menus.h"
#include "platform/gui/MessageQueue.h"

namespace qor::window {

using namespace gui;

namespace {

std::vector<TBitBtn*> PushButtonsOf(const TControl& parent)
{
    std::vector<TBitBtn*> buttons;
    for (TControl* control : parent.Controls())
        if (auto* button = dynamic_cast<TBitBtn*>(control))
            buttons.push_back(button);
    return buttons;
}

TBorderStyle BorderStyleFor(std::uint32_t style)
{
    if (style & WS_CHILD)
        return TBorderStyle::None;
    return style & WS_THICKFRAME ? TBorderStyle::Sizeable : TBorderStyle::Dialog;
}

} // namespace

TControl& FindDialogItemControl(const TControl* parent, int id)
{
    if (!parent)
        throw ECreateDialog("Control has no parent");
    TControl* control = FindChildById(parent, id);
    if (!control)
        throw ECreateDialog(std::to_string(id) + ": is invalid Dialog ID");
    return *control;
}

TDialog::TDialog(TComponent* owner, const system::TResourceId& name) : TDialog(owner, TDialogResourceReader{name}) {}

TDialog::TDialog(TComponent* owner, const TDialogResourceReader& reader) : TDialogOf(owner)
{
    LoadFromTemplate(reader);
    SetBorderStyle(BorderStyleFor(GetStyle()));
    // Frames differ in width, and the template speaks of what lies inside.
    if (reader.IsLoaded())
        SetClientSize(reader.ItemBounds(reader.Bounds).Size());
}

TDialog::TDialog(TCreateEmpty, TComponent* owner, std::string_view caption) : TDialogOf(owner)
{
    SetStyle(WS_POPUP | WS_CAPTION);
    SetBorderStyle(TBorderStyle::Dialog);
    SetText(caption);
}

TDialog::~TDialog()
{
    if (m_disableNesting > 0) {
        m_disableNesting = 1;
        EndModalDisable();
    }
}

const THandlerTable& TDialog::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TWindowsObject::Handlers(), {
        {DM_SETDEFID, &TDialog::SetDefaultButton},
        {DM_GETDEFID, &TDialog::GetDefaultButton},
        {WM_INITDIALOG, &TDialog::WMInitDialog},
        {ForChild(IDOK), &TDialog::idOK},
        {ForChild(IDCANCEL), &TDialog::idCancel},
        {ForChild(IDHELP), &TDialog::idHelp},
        {WM_CLOSE, [](TDialog& self, TMessage& message) { CallDynamicHandler(&self, message, ForChild(IDCANCEL)); }},
        {WM_HELP, [](TDialog& self, TMessage& message) { CallDynamicHandler(&self, message, ForChild(IDHELP)); }},
    }};
    // clang-format on
    return table;
}

void TDialog::InitWindow()
{
    TWindowsObject::InitWindow();
    if (HelpContextId() == 0)
        HelpContext = DefaultHelpContext;
    if (auto* help = FindControlAs<TBitBtn>(GetDlgItem(Handle(), IDHELP)); help && HelpContextId() == 0)
        help->Hide();
    ArrangeDialogItems(*this);
}

int TDialog::ExecuteModal()
{
    ModalRunHook();
    SetHelpContext(0);
    SetButtonCommandFlag();

    const HWND focus = GetFocus();
    TOWLApplication* application = OWLApplication();
    BeginModalDisable();
    if (application)
        application->SuspendMessageHook();
    const TScopeExit restore{[&] {
        EndModalDisable();
        if (application)
            application->ResumeMessageHook();
        if (IsWindow(focus))
            gui::SetFocus(focus);
    }};

    m_inModalRun = true;
    BuildWindow();
    SendMessage(Handle(), WM_INITDIALOG);
    return ShowModal();
}

void TDialog::EndModalRun(int code)
{
    if (m_inModalRun)
        ModalResult = code;
}

void TDialog::BeginModalDisable()
{
    if (m_disableNesting++ > 0)
        return;

    // A program without an application window has only the parent itself to disable.
    const HWND parent = ParentWindowHandle();
    m_disabledProgram = IsForeignWindow(parent) ? ApplicationWindowOf(parent) : Application().Handle();
    if (!m_disabledProgram)
        m_disabledProgram = parent;
    m_disableToken = DisableProgramWindows(m_disabledProgram);
}

void TDialog::EndModalDisable()
{
    if (m_disableNesting > 0 && --m_disableNesting == 0)
        EnableProgramWindows(m_disabledProgram, m_disableToken);
}

LRESULT TDialog::SendItemMessage(int id, unsigned message, WPARAM wParam, LPARAM lParam) const
{
    return SendDlgItemMessage(ExistingHandle(), id, message, wParam, lParam);
}

void TDialog::idOK()
{
    if (!m_inModalRun) {
        CloseWindow();
    } else if (CanClose()) {
        TransferData(TTransfer::FromControls);
        EndModalRun(IDOK);
    }
}

void TDialog::idCancel()
{
    if (m_inModalRun)
        EndModalRun(IDCANCEL);
    else
        CloseWindow();
}

void TDialog::idHelp()
{
    ShowHelpTopic(this, HelpContextId(), HelpWindowName);
}

void TDialog::SetDefaultButton(TMessage& message)
{
    const auto* chosen = FindControlAs<TBitBtn>(GetDlgItem(ExistingHandle(), LOWORD(message.WParam)));
    if (!chosen || chosen->Default())
        return;
    for (TBitBtn* button : PushButtonsOf(*this))
        button->SetDefault(button == chosen);
}

void TDialog::GetDefaultButton(TMessage& message)
{
    constexpr int HasDefaultId = 0x534B;
    message.Result = 0;
    for (const TBitBtn* button : PushButtonsOf(*this))
        if (button->Default())
            message.Result = MAKELPARAM(button->WindowId(), HasDefaultId);
}

bool TDialog::CanCloseFromSystemMenu()
{
    const TMenuItem* close = SystemMenu().FindCommand(SC_CLOSE);
    return (GetStyle() & WS_SYSMENU) && close && close->Enabled;
}

void TDialog::CMDialogKey(TMessage& message)
{
    if (Parent())
        return TWindowsObject::CMDialogKey(message);

    const int key = LOWORD(message.WParam);
    const TShiftState shift = GetShiftState();
    const bool escapes = key == VK_ESCAPE && !shift.Any() && EscapeCloses && CanCloseFromSystemMenu();
    const bool forcesClose = key == VK_F4 && shift == TShiftState{.Shift = true, .Alt = true};

    if (escapes || forcesClose) {
        message.Result = 1;
        SendMessage(Handle(), WM_SYSCOMMAND, SC_CLOSE);
    } else if (key == VK_F4 && shift.Alt && !CanCloseFromSystemMenu()) {
        message.Result = 1;
    } else {
        TWindowsObject::CMDialogKey(message);
    }
}

bool TDialog::CloseQuery()
{
    return m_inModalRun || TWindowsObject::CloseQuery();
}

void TDialog::DoClose(TCloseAction& action)
{
    TWindowsObject::DoClose(action);
    if (m_inModalRun)
        action = TCloseAction::Hide;
}

} // namespace qor::window
