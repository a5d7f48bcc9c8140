#include "appbase/BaseMainWindow.h"

#include "appbase/BaseApp.h"
#include "appbase/Messages.h"
#include "appbase/TipsDLL.h"
#include "appbase/VardexHandle.h"
#include "appbase/res/Commands.rh"
#include "chemobjects/styles/Preferences.h"
#include "controls/Messages.h"
#include "controls/help/CommandHelp.h"
#include "controls/mainbar/MainBar.h"
#include "hostlink/Manager.h"
#include "hostlink/res/HostLink.rh"
#include "lib/window/Help.h"
#include "lib/window/ScopeExit.h"
#include "lib/window/menus/Menus.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/gui/Application.h"
#include "platform/gui/Help.h"
#include "platform/gui/MessageQueue.h"

#include <algorithm>
#include <cstdlib>

namespace qor::appbase {

using namespace gui;
using namespace hostlink;
using namespace window;

namespace {

constexpr int ProgramIcon = 1;
constexpr std::chrono::milliseconds TickInterval{1001};

/// Follows owners as well as parents, so that a floating panel counts.
bool LiesInside(HWND window, HWND outer)
{
    while (window && window != outer)
        window = GetParent(window);
    return static_cast<bool>(window);
}

TPoint KeptOnScreen(const TRect& bounds)
{
    return {std::max(std::min(bounds.Left, GetSystemMetrics(SM_CXSCREEN) - bounds.Width()), 0),
            std::max(std::min(bounds.Top, GetSystemMetrics(SM_CYSCREEN) - bounds.Height()), 0)};
}

} // namespace

TBaseMainWindow* BaseMainWindow()
{
    return OWLApplication() ? dynamic_cast<TBaseMainWindow*>(OWLApplication()->GetMainWindow()) : nullptr;
}

TBaseMainWindow::TBaseMainWindow(std::string_view title) : TWindow(nullptr, title), m_title(title)
{
    if (!QorManager() || QorManager()->ProgramId() == 0) {
        ErrorMessageBox({}, "Internal Error", "Call QorManager.DisableRun() at the start of a program !");
        std::exit(EXIT_FAILURE);
    }
    SetStyle(GetStyle() | WS_CLIPCHILDREN);
    SetColor(GetSysColor(COLOR_BTNFACE));
    m_lastPosition = BoundsRect().TopLeft();
    LoadHelpMenu();
    Application().ShowMainForm = false;
}

TBaseMainWindow::~TBaseMainWindow() = default;

const THandlerTable& TBaseMainWindow::Handlers() const
{
    using TSelf = TBaseMainWindow;
    // clang-format off
    static const THandlerTable table{TWindow::Handlers(), {
        {WM_ACTIVATE, &TSelf::WMActivate},
        {WM_ACTIVATEAPP, &TSelf::WMActivateApp},
        {WM_WINDOWPOSCHANGED, &TSelf::MoveOwnedWindows},
        {WM_MENUSELECT, &TSelf::WMMenuSelect},
        {WM_INITMENUPOPUP, &TSelf::WMInitMenuPopup},
        {WM_KEYDOWN, &TSelf::WMKeyDown},
        {WM_CHAR, &TSelf::WMChar},
        {WM_DROPFILES, &TSelf::WMDropFiles},
        {WM_IDLEUPDATE, &TSelf::WMIdleUpdate},
        {WM_SWITCHTOOLWINDOW, &TSelf::WMSwitchToolWindow},
        {controls::WM_ARRANGECLIENT, &TSelf::ArrangeClientArea},
        {controls::WM_COMMANDHELP, [](TSelf& self, TMessage& message) { self.LookUpCommandHelp(LOWORD(message.WParam)); }},
        {WM_GETHELPMENU, [](TSelf& self, TMessage& message) { message.Result = ToParam(self.HelpMenu()); }},
        {WM_GETMAINPROGRAMTOOL, [](TSelf& self, TMessage& message) { message.Result = ToParam(self.MainProgramTool()); }},

        {ForCommand(CM_HELP_TOPICS), [](TSelf& self) { ShowHelpTopic(&self, HelpFinderContext); }},
        {ForCommand(CM_USING_HELP), [](TSelf& self) { ShowHelpCommand(&self, {}, HELP_HELPONHELP); }},
        {ForCommand(CM_HOW_TO), [](TSelf& self) { ShowHelpTopic(&self, TOPIC_HOW_TO); }},
        {ForCommand(CM_ABOUT), &TSelf::CmAbout},
        {ForCommand(CM_TIP_OF_THE_DAY), [](TSelf& self) { self.ShowTips(false); }},
        {ForCommand(CM_WEB_SITE), &TSelf::CmWebSite},
        {ForCommand(CM_FILE_ASSOCIATIONS), &TSelf::CmFileAssociations},
        {ForCommand(CM_BUG_REPORT), [](TSelf& self) { self.OpenWebPage(self.GetBugReportAddress()); }},
        {ForCommand(CM_MESSAGE_BOX_PREFERENCES), [](TSelf& self) { ShowMessageBoxPreferences(self.Handle()); }},
    }};
    // clang-format on
    return table;
}

// Life

bool TBaseMainWindow::BuildWindow()
{
    // The end of the construction: these calls must reach the subclass.
    if (!IsCreated()) {
        ConnectMainProgram();
        if (GetTipsFileName().empty() || !TTipsDLL::Exists())
            MenuDeleteItem(HelpMenu(), CM_TIP_OF_THE_DAY);
        OnCreated();
    }
    return TWindow::BuildWindow();
}

void TBaseMainWindow::InitWindow()
{
    TWindow::InitWindow();
    CreateMainBar();
    ArrangeClientArea();
    QorManager()->RegisterProgramInterface(*this);
    AfterProgramRegistered();
    AfterInitWindow();
    if (AcceptsDroppedFiles())
        DragAcceptFiles(Handle(), true);
}

void TBaseMainWindow::ConnectMainProgram()
{
    m_mainProgram = OpenProgram<TVardexHandle>(*this);
    m_mainProgramTool = dynamic_cast<TVardex*>(m_mainProgram->FindByCaption(VardexWindowName));
    if (m_mainProgramTool)
        QorManager()->AddSlaveButton(m_mainProgram->ProgramId(), m_mainProgramTool->GetHostId());
}

std::unique_ptr<TVardex> TBaseMainWindow::CreateToolHandle(TVardexHandle& program, TToolWindowId id)
{
    return std::make_unique<TVardex>(program, id);
}

void TBaseMainWindow::CreateMainBar()
{
    m_mainBar = &Make<controls::TQorMainBar>(*this, Handle(), WM_SWITCHTOOLWINDOW, QorManager()->IsIntegrationOn());
}

bool TBaseMainWindow::CanClose()
{
    TQorManager& manager = *QorManager();
    if (manager.IsProgramLocked()) {
        WarnLocked(manager.Title() + " cannot be closed while it", "Bridgeon_LockedClose");
        return false;
    }
    if (HWND master; !m_closingFromHost && manager.GetMasterMainWindow(master)) {
        PostMessage(master, WM_CLOSE);
        return false;
    }
    if (!manager.MayClose(m_closingFromHost)) {
        manager.ActivateNextLoaded();
        return false;
    }
    if (!TWindow::CanClose()) {
        manager.CancelCloseAll();
        return false;
    }
    return manager.AllProgramsCanClose();
}

bool TBaseMainWindow::CloseFromHost()
{
    if (std::exchange(m_closingFromHost, true))
        return true;
    const TScopeExit done{[this] { m_closingFromHost = false; }};
    return CanClose();
}

void TBaseMainWindow::CmExit(TMessage& message)
{
    if (!TBusyScope::IsOpen())
        TWindow::CmExit(message);
}

void TBaseMainWindow::BeforeDestruction()
{
    if (QorManager())
        QorManager()->ReleasePrograms();
    SetMenu(nullptr);
    DragAcceptFiles(ExistingHandle(), false);
    ShowHelpCommand(this, GetHelpFileName(), HELP_QUIT);
    OnDestroying();
    TWindow::BeforeDestruction();
}

void TBaseMainWindow::WarnLocked(const std::string& text, std::string_view answerKey) const
{
    QorMessageBox(QorManager()->OwnerWindow(), text + core::LoadStringRes(IDS_CRITICAL_PROCESS),
                  core::LoadStringRes(IDS_DISABLED_OPTION), {Box::Warning, Box::OK}, 0, answerKey);
}

// What other programs ask

system::TResourceId TBaseMainWindow::IconResource() const
{
    return ProgramIcon;
}

std::int64_t TBaseMainWindow::Version() const
{
    return QorManager()->MasterValue();
}

com::TVariant TBaseMainWindow::GetExtraInfo(TProgramId caller)
{
    if (caller != VardexProgramId)
        return {};
    return com::TVariantArray{com::TVariant(chemobjects::MolPref.QueryFeaturesEnabled())};
}

int TBaseMainWindow::MainBarHelpTopic() const
{
    return m_mainBar ? m_mainBar->DefaultHelpContext : 0;
}

void TBaseMainWindow::SetMasterHelpTopic(int topic)
{
    if (m_mainBar)
        m_mainBar->MasterHelpTopic = topic;
}

void TBaseMainWindow::ReloadMainBar(IQorMainBarCom& buttons)
{
    if (m_mainBar)
        m_mainBar->Rebuild(buttons, true);
}

void TBaseMainWindow::RefreshCaption()
{
    if (TBaseToolWindow* window = ActiveToolWindow())
        window->UpdateCaption();
}

// Tool windows

std::vector<TBaseToolWindow*> TBaseMainWindow::ToolWindows() const
{
    std::vector<TBaseToolWindow*> windows;
    for (TComponent* component : Components())
        if (auto* window = dynamic_cast<TBaseToolWindow*>(component); window && !window->IsDestroying())
            windows.push_back(window);
    return windows;
}

TBaseToolWindow* TBaseMainWindow::ActiveToolWindow() const
{
    // The host knows it too, but this is asked at every idle moment, and must hold when the host has gone.
    for (TBaseToolWindow* window : ToolWindows())
        if (window->Visible())
            return window;
    return nullptr;
}

TBaseToolWindow* TBaseMainWindow::FindToolWindowByHostId(TToolWindowId id) const
{
    for (TBaseToolWindow* window : ToolWindows())
        if (window->GetHostId() == id)
            return window;
    return nullptr;
}

TBaseToolWindow* TBaseMainWindow::FindToolWindowByName(std::string_view name)
{
    for (TBaseToolWindow* window : ToolWindows())
        if (window->GetName() == name)
            return window;
    return nullptr;
}

TBaseToolWindow* TBaseMainWindow::FirstToolWindow()
{
    const std::vector<TBaseToolWindow*> windows = ToolWindows();
    return windows.empty() ? nullptr : windows.front();
}

void TBaseMainWindow::ActivateActiveToolWindow() const
{
    if (TBaseToolWindow* window = ActiveToolWindow())
        window->RunActivationSteps();
}

void TBaseMainWindow::RebuildActiveToolWindowMenu() const
{
    if (TBaseToolWindow* window = ActiveToolWindow())
        window->RebuildMenu();
}

void TBaseMainWindow::EnableActiveToolWindow(bool enable)
{
    if (TBaseToolWindow* window = ActiveToolWindow())
        window->SetEnabled(enable);
}

void TBaseMainWindow::WMSwitchToolWindow(TMessage& message)
{
    TQorManager& manager = *QorManager();
    const auto id = static_cast<TToolWindowId>(message.WParam);
    if (const auto program = static_cast<TProgramId>(message.LParam); program != 0 && program != manager.ProgramId())
        return manager.PostToProgram(id, program);

    const HWND remembered = GetActiveWindow();
    TBaseToolWindow* window = FindToolWindowByHostId(id);
    if (!window) {
        const TActiveWindow before = manager.GetActiveWindow();
        SendMessage(Handle(), WM_COMMAND, id);
        if (manager.GetActiveWindow().Window == before.Window)
            SetActiveWindow(remembered);
    } else if (window->IsActiveAtHost()) {
        return;
    } else if (manager.MasterCommandEnabled(manager.ProgramId(), id)) {
        manager.DeactivateActiveWindow();
        manager.MasterExecuteCommand(manager.ProgramId(), id);
        manager.HighlightMainBarButton(id);
    } else {
        SetActiveWindow(remembered);
    }
}

// Messages that the tool windows share

void TBaseMainWindow::WMCommand(TMessage& message)
{
    if (!SenderWindow(message)) {
        if (const int command = CommandId(message); command >= FirstSuiteCommand && command <= LastSuiteCommand)
            QorManager()->ExecuteSuiteCommand(command - FirstSuiteCommand);
        if (TBaseToolWindow* window = ActiveToolWindow())
            window->TakeFocus();
    }
    TWindow::WMCommand(message);
}

void TBaseMainWindow::WMActivate(TMessage& message)
{
    if (TBaseToolWindow* window = ActiveToolWindow())
        window->Perform(message.Msg, message.WParam, message.LParam);
    DefaultMessage(message);
}

void TBaseMainWindow::WMActivateApp(TMessage& message)
{
    EnableActiveToolWindow(message.WParam != 0);
    DefaultMessage(message);
}

void TBaseMainWindow::WMInitMenuPopup(TMessage& message)
{
    DefaultMessage(message);
    if (TBaseToolWindow* window = ActiveToolWindow())
        SendMessage(window->Handle(), message.Msg, message.WParam, message.LParam);
}

void TBaseMainWindow::WMChar(TMessage& message)
{
    if (GetShiftState().Ctrl && m_mainBar && m_mainBar->HandleAccelerator(LOWORD(message.WParam)))
        message.Result = static_cast<LRESULT>(message.WParam);
    else
        DefaultMessage(message);
}

void TBaseMainWindow::WMDropFiles(TMessage& message)
{
    if (QorManager()->IsProgramLocked())
        return WarnLocked("Drag-and-drop feature does not work while " + QorManager()->Title(), "Bridgeon_LockedDrag");
    for (const HWND child : ChildWindows(Handle()))
        if (IsWindowVisible(child))
            SendMessage(child, WM_FILESDROPPED, message.WParam, message.LParam);
}

// Geometry

void TBaseMainWindow::WMSize(TMessage& message)
{
    TWindow::WMSize(message);
    if (message.WParam != SIZE_MINIMIZED)
        ArrangeClientArea();
}

void TBaseMainWindow::ArrangeClientArea()
{
    TRect free = ClientRect();
    if (m_mainBar)
        m_mainBar->Perform(controls::WM_DOCK, 1, ToParam(&free));
    for (const HWND child : ChildWindows(Handle()))
        if (TRect area = free; FindControl(child) != m_mainBar)
            SendMessage(child, controls::WM_DOCK, 1, ToParam(&area));
}

void TBaseMainWindow::MoveOwnedWindows(TMessage& message)
{
    const TPoint position = BoundsRect().TopLeft();
    const TPoint shift = position - std::exchange(m_lastPosition, position);
    if (shift != TPoint{})
        for (const HWND window : TopLevelWindows())
            if (TControl* owned = FindControl(window); GetParent(window) == Handle() && IsWindowVisible(window))
                owned->SetPosition(
                    KeptOnScreen(TRect::At(owned->BoundsRect().TopLeft() + shift, owned->BoundsRect().Size())));
    DefaultMessage(message);
}

// Idle time

bool TBaseMainWindow::IsActive() const
{
    return HandleAllocated() && GetActiveWindow() == ExistingHandle();
}

void TBaseMainWindow::WMIdleUpdate(TMessage&)
{
    TickWhenDue();
    if (TBaseToolWindow* window = ActiveToolWindow(); window && Enabled() && LiesInside(GetActiveWindow(), Handle()))
        SendMessage(window->Handle(), WM_IDLEUPDATE);
}

void TBaseMainWindow::TickWhenDue()
{
    if (const auto now = std::chrono::steady_clock::now(); now >= m_nextTick && !m_ticking) {
        m_nextTick = now + TickInterval;
        m_ticking = true;
        const TScopeExit done{[this] { m_ticking = false; }};
        IdleTick();
    }
    // The start-up steps must not wait for the user to move the mouse.
    if (!m_tipsShown && IsActive())
        Application().RequestIdleAfter(static_cast<int>(TickInterval.count()));
}

void TBaseMainWindow::IdleTick()
{
    OnIdleTick();
    RunStartUpSteps();
    if (TBaseToolWindow* window = ActiveToolWindow(); window && IsActive())
        SendMessage(window->Handle(), WM_IDLEUPDATE);
}

void TBaseMainWindow::RunStartUpSteps()
{
    const auto isTurnOf = [this](bool& done) {
        return IsActive() && !TBusyScope::IsOpen() && !std::exchange(done, true);
    };
    if (isTurnOf(m_associationsChecked)) {
        const TBusyScope busy;
        CheckFileAssociations(TAssociationCheck::AtStartUp);
    }
    if (isTurnOf(m_tipsShown) && QorManager()->IsIntegrationOn() && QorManager()->IsOwnMaster()) {
        const TBusyScope busy;
        ShowTips(true);
    }
}

void TBaseMainWindow::CmFileAssociations()
{
    const TBusyScope busy;
    CheckFileAssociations(TAssociationCheck::OnCommand);
}

} // namespace qor::appbase
