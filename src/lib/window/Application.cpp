#include "lib/window/Application.h"

#include "lib/core/ErrorBox.h"
#include "lib/window/Errors.h"
#include "lib/window/ScopeExit.h"
#include "lib/window/WindowHelpers.h"
#include "lib/window/dialogs/Dialog.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/gui/Application.h"
#include "platform/gui/CommonDialogs.h"
#include "platform/system/ExceptionDisplay.h"

#include <cstdlib>

namespace qor::window {

using namespace gui;

namespace {

constexpr int StartFailed = -1;

TOWLApplication* instance = nullptr;

int RunModally(TForm& form)
{
    auto* dialog = dynamic_cast<TDialog*>(&form);
    return dialog ? dialog->ExecuteModal() : form.ShowModal();
}

} // namespace

std::function<void()> ModalRunHook = [] {};
std::function<HWND(HWND)> DefaultOwnerHook = [](HWND owner) { return owner; };

TOWLApplication* OWLApplication()
{
    return instance;
}

HWND MainWindowHandle()
{
    return ControlHandle(instance ? instance->GetMainWindow() : nullptr);
}

TOWLApplication::TOWLApplication(std::string_view title)
    : m_title(title), m_ownsLoop(system::ThisModule() == system::ProgramModule() || !Application().OnMessage)
{
    instance = this;
    QorMsgBoxStartup();
    if (!m_ownsLoop)
        return;
    Application().Title = m_title;
    m_windowHook = Application().HookMainWindow([this](TMessage& message) { return EnableDisableHook(message); });
}

TOWLApplication::~TOWLApplication()
{
    if (m_ownsLoop) {
        Application().UnhookMainWindow(m_windowHook);
        Application().OnIdle = nullptr;
        Application().OnMessage = nullptr;
        Application().OnException = nullptr;
    }
    FreeMainWindow();
    if (instance == this)
        instance = nullptr;
}

void TOWLApplication::InstallHooks()
{
    if (!m_ownsLoop)
        return;
    Application().OnIdle = [this] { return IdleHook(); };
    Application().OnMessage = [this](MSG& message) { return MessageHook(message); };
    Application().OnException = [this](const std::exception& error) { ShowUnhandledException(error); };
}

void TOWLApplication::StartInstance()
{
    try {
        MakeMainWindow();
        SetMainWindow(dynamic_cast<TForm*>(CreateWindowFor(m_mainWindow)));
    } catch (const std::exception& error) {
        Status = StartFailed;
        core::MessageBoxProc(0, error.what(), "Cannot start application", MB_ICONHAND | MB_SYSTEMMODAL);
        FreeMainWindow();
    } catch (...) {
        Status = StartFailed;
        FreeMainWindow();
    }

    if (m_mainWindow && m_ownsLoop) {
        WNDCLASS windowClass;
        m_mainWindow->FillWindowClass(windowClass);
        if (windowClass.Icon)
            Application().SetIcon(windowClass.Icon);
    }
}

void TOWLApplication::MakeMainWindow()
{
    SetMainWindow(&Make<TWindowsObject>(nullptr));
}

void TOWLApplication::SetMainWindow(TForm* form)
{
    auto* window = dynamic_cast<TWindowsObject*>(form);
    if (form && !window)
        throw EInvalidMainWindow("Main window must be derived from TWindowsObject");
    m_mainWindow = window;
    if (m_ownsLoop)
        Application().SetMainForm(window);
}

void TOWLApplication::FreeMainWindow()
{
    if (m_mainWindow)
        m_mainWindow->Free();
    SetMainWindow(nullptr);
}

void TOWLApplication::Run()
{
    if (Status == 0)
        Application().Run();
}

bool TOWLApplication::CanCloseApp()
{
    return !m_mainWindow || m_mainWindow->CanClose();
}

bool TOWLApplication::MessageHook(MSG& message)
{
    // A library's modal dialog cannot reach this object to suspend the hook, but it does disable the windows.
    return m_hookSuspensions == 0 && !m_disabledWindows && PreprocessMessage(message);
}

bool TOWLApplication::PreprocessMessage(MSG& message)
{
    return ProcessDialogMessage(message) || TranslateAccelerators(message);
}

bool TOWLApplication::TranslateAccelerators(MSG& message)
{
    return !AcceleratorsOff && Accelerators && m_mainWindow &&
           TranslateAccelerator(m_mainWindow->Handle(), Accelerators, message);
}

bool TOWLApplication::ProcessOneMessage(MSG& message)
{
    return Application().ProcessMessage(message);
}

TControl* TOWLApplication::CreateWindowFor(TControl* window)
{
    if (!window || !CheckWindow(window))
        return nullptr;
    if (CreateWindowObject(window, false))
        return window;
    ReportError(StartFailed);
    window->Free();
    return nullptr;
}

int TOWLApplication::ExecDialogObject(TForm* dialog, bool free)
{
    if (!dialog)
        return IDCANCEL;

    int result = 0;
    {
        SuspendMessageHook();
        const TScopeExit finish{[&] {
            ResumeMessageHook();
            if (free)
                dialog->Free();
        }};
        result = RunModally(*dialog);
    }
    if (result >= 0)
        return result;
    ReportError(result);
    return IDCANCEL;
}

void TOWLApplication::ReportError(int code)
{
    Status = code;
    const std::string question = "Error code = " + std::to_string(code) + ". Continue?";
    if (core::MessageBoxProc(0, question, "Application Error", MB_YESNO | MB_ICONHAND | MB_SYSTEMMODAL) == IDNO)
        std::exit(code);
}

void TOWLApplication::ShowUnhandledException(const std::exception& error) const
{
    if (!dynamic_cast<const core::EAbort*>(&error))
        system::DisplayException([&] { core::MessageBoxProc(0, error.what(), m_title, MB_ICONHAND); });
}

bool TOWLApplication::EnableDisableHook(TMessage& message)
{
    if (message.Msg != EnableDisableMessage())
        return false;

    const bool enable = message.WParam & 1;
    message.Result = AlreadyDisabledToken;
    if (enable && m_disabledWindows) {
        Application().RestoreTopMosts();
        EnableTaskWindows(*std::exchange(m_disabledWindows, std::nullopt));
    } else if (!enable && !m_disabledWindows) {
        m_disabledWindows = DisableTaskWindows(Application().Handle());
        Application().NormalizeTopMosts();
        message.Result = DisabledToken;
    }
    return true;
}

void TOWLApplication::TControlWatch::Watch(TControl* control)
{
    m_control = control;
    if (control)
        control->FreeNotification(*this);
}

void TOWLApplication::TControlWatch::Notification(TComponent& removed)
{
    if (&removed == m_control)
        m_control = nullptr;
}

} // namespace qor::window
