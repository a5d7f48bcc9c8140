#include "host/MainWnd.h"

#include "host/CloseAll.h"
#include "host/SharedMenu.h"
#include "host/Switcher.h"
#include "lib/core/CommandLine.h"
#include "lib/core/ErrorBox.h"
#include "lib/core/Paths.h"
#include "lib/window/ScopeExit.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/gui/Application.h"
#include "platform/gui/Menus.h"
#include "platform/gui/Window.h"

namespace qor::host {

using namespace gui;

namespace {

constexpr unsigned WM_TRAYNOTIFY = 0x4C8;
constexpr WPARAM WatchTimer = 1;
constexpr unsigned WatchMilliseconds = 3000;
constexpr int IconPixels = 64;

constexpr int OptionsCommand = 4097;
constexpr int ExitCommand = 4098;
constexpr int FirstPackageCommand = 4352;
constexpr int CommandsPerPackage = 100;
constexpr int MaxFolderCaption = 40;

HICON HostIcon()
{
    return LoadIcon(system::ThisModule(), "bridgeon", IconPixels);
}

/// Keeps a flag set for a scope.
auto Raise(bool& flag)
{
    flag = true;
    return window::TScopeExit([&flag] { flag = false; });
}

std::string FolderCaption(const TQorPackage& package)
{
    std::string caption;
    for (const char character : core::ShortenPath(core::ExtractDir(package.Key), MaxFolderCaption))
        caption.append(character == '&' ? 2 : 1, character);
    return caption;
}

} // namespace

TBridgeonMainWnd::TBridgeonMainWnd(TBridgeonBase& base, TBridgeonProperties& properties)
    : TOptionsForm(properties), m_base(base), m_properties(properties),
      m_trayIcon(Handle(), WM_TRAYNOTIFY, HostIcon(), "Qor/Host")
{
    Application().SetIcon(HostIcon());
    SetTimer(Handle(), WatchTimer, WatchMilliseconds);
}

void TBridgeonMainWnd::Dispatch(TMessage& message)
{
    if (message.Msg == WM_TRAYNOTIFY)
        WMTrayNotify(static_cast<unsigned>(message.LParam));
    else if (message.Msg == WM_TIMER && message.WParam == WatchTimer)
        WMTimer();
    else
        TOptionsForm::Dispatch(message);
}

void TBridgeonMainWnd::WMTrayNotify(unsigned mouseMessage)
{
    if (mouseMessage == WM_LBUTTONDOWN && Visible())
        SetForegroundWindow(Handle());
    else if (mouseMessage == WM_LBUTTONDBLCLK)
        ShowOptions();
    else if (mouseMessage == WM_RBUTTONDOWN && !m_inTrayMenu)
        ShowTrayMenu();
}

void TBridgeonMainWnd::ShowTrayMenu()
{
    if (m_base.AnyStarting())
        return MessageBeep();
    const auto shown = Raise(m_inTrayMenu);
    const std::vector<TQorPackage*> packages = m_base.VisiblePackages();
    const int command = TrackPopupMenu(*BuildTrayMenu(), TPM_RIGHTALIGN | TPM_RETURNCMD, GetCursorPos(), Handle());

    if (command == OptionsCommand) {
        ShowOptions();
    } else if (command == ExitCommand) {
        PostMessage(Handle(), WM_CLOSE);
    } else if (command >= FirstPackageCommand) {
        const auto [position, item] = std::div(command - FirstPackageCommand, CommandsPerPackage);
        TQorPackage& package = *packages.at(position);
        ExecuteSharedMenuItem(package, 0, item, false, [&] { PostCloseAll(package); });
    }
}

std::unique_ptr<TMenuItem> TBridgeonMainWnd::BuildTrayMenu()
{
    auto menu = std::make_unique<TMenuItem>();
    for (const TQorPackage* package : m_base.VisiblePackages()) {
        int command = FirstPackageCommand + menu->Count() * CommandsPerPackage;
        TMenuItem& programs = menu->Add(FolderCaption(*package), TMenuItem::PopupCommand);
        for (const TSharedMenuItem& item : SharedMenuItems(*package, false))
            programs.Add(item.Text, command++);
    }
    menu->Add("-");
    menu->Add("Options...", OptionsCommand).Default = true;
    menu->Add("-");
    menu->Add("Exit", ExitCommand).Enabled = !m_base.AnyAlive();
    return menu;
}

void TBridgeonMainWnd::WMTimer()
{
    if (!com::IsBusConnected())
        return Application().Terminate();
    if (m_inTimer || m_inCloseAll)
        return;
    const auto watching = Raise(m_inTimer);
    for (const TProgramRef& program : m_base.AllPrograms()) {
        if (!program->HasDied())
            continue;
        program->Detach();
        program->Package.NotifyPrograms();
        if (m_properties.AutoReload)
            OfferReload(*program);
    }
}

void TBridgeonMainWnd::OfferReload(const TQorProgram& program)
{
    const std::string question = "It has been detected that " + program.Name() + ", started from " +
                                 program.Package.Folder() + ", had failed. Do you wish to reload it ?";
    if (core::MessageBoxProc(0, question, "Auto-Reloading System", MB_YESNO | MB_ICONQUESTION | MB_SYSTEMMODAL) ==
        IDYES)
        LaunchProgram(program);
}

void TBridgeonMainWnd::PostCloseAll(TQorPackage& package)
{
    PostCall([this, &package] { WMCloseAll(package); });
}

void TBridgeonMainWnd::WMCloseAll(TQorPackage& package)
{
    constexpr std::string_view Refusal = "Disabled Option";
    if (m_inCloseAll) {
        core::MessageBoxProc(0, "Re-entering to the Close All procedure is not allowed", Refusal,
                             MB_ICONEXCLAMATION | MB_SYSTEMMODAL);
    } else if (const TProgramRef locked = package.FindLockedProgram()) {
        window::MessageDialogWithKey("Close All cannot execute while " + locked->Name() +
                                         " is performing a critical process",
                                     Refusal, {window::Box::Warning, window::Box::OK}, "Bridgeon_LockedCloseAll");
    } else {
        const auto closing = Raise(m_inCloseAll);
        CloseAllPrograms(package);
    }
    if (m_endWhenUnused)
        EndWhenUnused();
}

void TBridgeonMainWnd::EndWhenUnused()
{
    m_endWhenUnused = true;
    if (!m_inCloseAll && !com::HasClients())
        Application().Terminate();
}

void TBridgeonMainWnd::ShowSwitcher(const TQorPackage& package, TProgramId startProgID)
{
    if (m_inSwitcher)
        return;
    const auto shown = Raise(m_inSwitcher);
    TQorPackSwitch switcher(this, startProgID, package);
    if (switcher.ShowModal() != IDOK)
        return;
    if (const TProgramRef program = package.FindProgram(switcher.Selected()))
        LaunchProgram(*program);
}

} // namespace qor::host
