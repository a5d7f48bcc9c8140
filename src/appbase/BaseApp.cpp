#include "appbase/BaseApp.h"

#include "appbase/BaseMainWindow.h"
#include "appbase/Messages.h"
#include "appbase/about/AboutDialog.h"
#include "appbase/about/SplashWindow.h"
#include "hostlink/Manager.h"
#include "lib/core/CommandLine.h"
#include "lib/window/Help.h"
#include "lib/window/ScopeExit.h"
#include "platform/gui/Application.h"
#include "platform/gui/MessageQueue.h"

namespace qor::appbase {

using namespace gui;
using namespace window;
using hostlink::QorManager;

namespace {

constexpr int ProgramIcon = 1;

bool moreIdleWanted = false;

void PassCommandLine(TBaseMainWindow& mainWindow)
{
    core::TStringColl arguments = core::GetCommandLineArgs();
    if (arguments.Count() == 0)
        return;
    core::RemoveFrameworkSwitches(arguments);
    mainWindow.ProcessCommandLine(arguments);
}

} // namespace

void RequestMoreIdle()
{
    moreIdleWanted = true;
}

TBaseApp::TBaseApp(std::string_view title, int splashBitmapId) : TOWLApplication(title)
{
    const core::TStringColl arguments = core::GetCommandLineArgs();
    m_splashBitmapId = core::HasSwitch(core::Switch::NoBanner, arguments) ? 0 : splashBitmapId;
    m_noRestore = core::HasSwitch(core::Switch::NoRestore, arguments);

    ModalRunHook = [this] { CloseSplash(); };
    SplashCloseHook = [this] { FreeSplash(); };
    Application().SetIcon(LoadIcon(system::ThisModule(), ProgramIcon));
}

TBaseApp::~TBaseApp()
{
    ModalRunHook = SplashCloseHook = [] {};
}

void TBaseApp::StartInstance()
{
    ShowSplash();
    TOWLApplication::StartInstance();
    CloseSplash();
}

std::unique_ptr<TWindow> TBaseApp::CreateSplashWindow(int bitmapId)
{
    if (bitmapId == 0)
        return nullptr;
    if (QorManager() && !QorManager()->EditionParameter().empty())
        if (auto splash = core::TryCreate<TSplashWindow>(QorManager()->EditionParameter(), nullptr))
            return splash;
    return core::TryCreate<TSplashWindow>(bitmapId, nullptr);
}

void TBaseApp::ShowSplash()
{
    m_splash = CreateSplashWindow(m_splashBitmapId);
    if (!m_splash || !CreateWindowObject(m_splash.get(), false))
        return;
    // By its handle from here on: whenever the host is called, it may close the window.
    const HWND window = m_splash->Handle();
    if (QorManager())
        QorManager()->RegisterSplash(window, true);
    SetWindowPos(window, HWND_TOPMOST, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    ShowWindow(window, SW_SHOW);
    UpdateWindow(window);
}

void TBaseApp::CloseSplash()
{
    FreeSplash();
    if (QorManager())
        QorManager()->RemoveSplash();
}

void TBaseApp::FreeSplash()
{
    const auto splash = std::move(m_splash);
    if (splash && splash->HandleAllocated() && QorManager())
        QorManager()->RegisterSplash(splash->ExistingHandle(), false);
}

bool TBaseApp::IdleAction()
{
    moreIdleWanted = false;
    if (std::exchange(m_firstIdle, false) && BaseMainWindow())
        PassCommandLine(*BaseMainWindow());
    if (TBaseMainWindow* main = BaseMainWindow())
        main->Perform(WM_IDLEUPDATE);
    return BaseMainWindow() && (BaseMainWindow()->IsBusy() || moreIdleWanted);
}

bool TBaseApp::PreprocessMessage(MSG& message)
{
    if (message.Msg == WM_COMMAND || message.Msg == WM_KEYDOWN || message.Msg == WM_SYSKEYDOWN)
        SendMessage(GetCapture(), WM_INTERRUPTCAPTURE);

    TBaseMainWindow* main = BaseMainWindow();
    if (!main)
        return TOWLApplication::PreprocessMessage(message);
    if (message.Msg == WM_KEYDOWN && FilterKeyDown(message))
        return true;
    // AltGr is reported as Ctrl and Alt, and the characters that it types are no shortcuts.
    if (message.Msg == WM_CHAR && GetShiftState().Ctrl && !GetShiftState().Alt && message.WParam != 0 &&
        SendMessage(main->Handle(), WM_CHAR, message.WParam, message.LParam) == static_cast<LRESULT>(message.WParam))
        return true;
    return (main->HasMessageFilter() && main->FilterMessage(message)) || TOWLApplication::PreprocessMessage(message);
}

bool TBaseApp::FilterKeyDown(const MSG& message)
{
    TWindowsObject& main = *GetMainWindow();
    const TShiftState shift = GetShiftState();
    if (message.WParam == VK_F1) {
        SendMessage(main.Handle(), WM_KEYDOWN, message.WParam, message.LParam);
        return true;
    }
    if (message.WParam == VK_F12 && shift.Ctrl && shift.Shift && !m_showingTechAbout && main.Enabled()) {
        m_showingTechAbout = true;
        const TScopeExit done{[this] { m_showingTechAbout = false; }};
        ExecDialog(Make<TTechAboutDialog>(&main));
        return true;
    }
    if (message.WParam == VK_ESCAPE && shift.Shift)
        QorManager()->SwitchProgram();
    return false;
}

int TBaseApp::ExecDialogObject(TForm* dialog, bool free)
{
    CloseSplash();
    SetHelpContext(0);
    const TBusyScope busy;
    return TOWLApplication::ExecDialogObject(dialog, free);
}

} // namespace qor::appbase
