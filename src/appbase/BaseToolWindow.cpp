#include "appbase/BaseToolWindow.h"

#include "appbase/BaseMainWindow.h"
#include "appbase/Messages.h"
#include "appbase/res/Commands.rh"
#include "controls/Messages.h"
#include "controls/bands/Docking.h"
#include "controls/help/CommandHelp.h"
#include "controls/menus/MenuSearch.h"
#include "hostlink/Manager.h"
#include "lib/window/Application.h"
#include "lib/window/ScopeExit.h"
#include "platform/gui/MessageQueue.h"

#include <algorithm>

namespace qor::appbase {

using namespace gui;
using namespace window;
using controls::TCommandHelper;
using hostlink::QorManager;

namespace {

constexpr std::string_view HelpMenuCaption = "&Help", SuiteMenuCaption = "&Qor/Vaze";

bool AreAlike(const std::unique_ptr<TMenuItem>& a, const std::unique_ptr<TMenuItem>& b)
{
    return a->Caption == b->Caption && a->Command == b->Command && a->Checked == b->Checked &&
           a->Enabled == b->Enabled && std::ranges::equal(a->Items(), b->Items(), AreAlike);
}

/// Replaces the pop-up of that caption. An unchanged one is kept: the click that activates the window, and so has the
/// menu rebuilt, may just have opened it.
void PutLast(TMenuItem& menu, std::string_view caption, std::unique_ptr<TMenuItem> popup)
{
    const int position = controls::FindMenuItemByText(menu, caption);
    auto former = position != MenuNotFound ? menu.Remove(position) : nullptr;
    if (popup)
        menu.Add(former && AreAlike(former, popup) ? std::move(former) : std::move(popup));
}

} // namespace

TBaseToolWindow::TBaseToolWindow(TBaseMainWindow& mainWindow)
    : TWindow(&mainWindow), m_commandHelp(std::make_unique<TCommandHelper>())
{
    SetStyle((GetStyle() | WS_CHILD) & ~WS_VISIBLE);
}

TBaseToolWindow::~TBaseToolWindow() = default;

const THandlerTable& TBaseToolWindow::Handlers() const
{
    using TSelf = TBaseToolWindow;
    // clang-format off
    static const THandlerTable table{TWindow::Handlers(), {
        {WM_ACTIVATE, &TSelf::WMActivate},
        {controls::WM_DOCK, &TSelf::WMDock},
        {WM_REBUILDMENU, &TSelf::RebuildMenu},
        {WM_IDLEUPDATE, &TSelf::WMIdleUpdate},
        {WM_GETWINDOWMENU, [](TSelf& self, TMessage& message) { message.Result = ToParam(self.WindowMenu()); }},
        {WM_SETCOMMANDHELP, [](TSelf& self, TMessage& message) { self.SetCommandHelp(LOWORD(message.LParam)); }},
        {WM_ADDCOMMANDHELP, [](TSelf& self, TMessage& message) { self.AddCommandHelp(LOWORD(message.LParam)); }},
        {WM_ADDCOMMANDHELPRANGE, [](TSelf& self, TMessage& message) {
            self.AddCommandHelpRange(LOWORD(message.WParam), HIWORD(message.WParam), LOWORD(message.LParam));
        }},
    }};
    // clang-format on
    return table;
}

void TBaseToolWindow::InitWindow()
{
    TWindow::InitWindow();
    AfterCreate();
    // A window made later must leave the active one its menu.
    if (!MainWindow()->ActiveToolWindow())
        RebuildMenu();
}

void TBaseToolWindow::BeforeDestruction()
{
    BeforeDestroy();
    TWindow::BeforeDestruction();
}

TBaseMainWindow* TBaseToolWindow::MainWindow() const
{
    return Owner() && !Owner()->IsDestroying() ? dynamic_cast<TBaseMainWindow*>(Owner()) : nullptr;
}

void TBaseToolWindow::UpdateCaption()
{
    TBaseMainWindow* main = MainWindow();
    if (!main)
        return;
    const std::string& title = QorManager()->IsOwnMaster() ? main->Title() : QorManager()->MasterTitle();
    const std::string document = GetDocumentTitle();
    main->SetText(document.empty() ? title : title + ": " + document);
}

void TBaseToolWindow::TakeFocus()
{
    if (TControl* control = FocusControl() ? FocusControl() : this; control->CanFocus())
        control->SetFocus();
}

std::unique_ptr<TMenuItem> TBaseToolWindow::SetWindowMenu(std::unique_ptr<TMenuItem> menu)
{
    return std::exchange(m_menu, std::move(menu));
}

void TBaseToolWindow::RebuildMenu()
{
    TBaseMainWindow* main = MainWindow();
    if (!m_menu || !main)
        return;
    // The host may call back while it is asked for its menu.
    if (m_rebuildingMenu) {
        PostMessage(Handle(), WM_REBUILDMENU);
        return;
    }
    m_rebuildingMenu = true;
    const TScopeExit done{[this] { m_rebuildingMenu = false; }};

    AppendSharedMenus(*main);
    if (main->HasFileTypes())
        InsertFileAssociationsItem();
    SetFormMenu(main, m_menu.get());
}

void TBaseToolWindow::AppendSharedMenus(const TBaseMainWindow& mainWindow)
{
    PutLast(*m_menu, SuiteMenuCaption, QorManager()->IsIntegrationOn() ? QorManager()->BuildSuiteMenu() : nullptr);
    PutLast(*m_menu, HelpMenuCaption, CloneMenuItem(MenuSubMenuAt(mainWindow.HelpMenu(), 0)));
}

void TBaseToolWindow::InsertFileAssociationsItem()
{
    TMenuItem* fileMenu = MenuSubMenuAt(m_menu.get(), 0);
    if (!fileMenu || fileMenu->FindCommand(CM_FILE_ASSOCIATIONS))
        return;
    const int exit = controls::FindMenuItemByCaption(*fileMenu, "Exit");
    if (exit == MenuNotFound)
        return;
    MenuInsertItem(fileMenu, exit, MF_BYPOSITION | MF_SEPARATOR, 0);
    MenuInsertItem(fileMenu, exit, MF_BYPOSITION, CM_FILE_ASSOCIATIONS, "File Associations&...");
}

void TBaseToolWindow::MakeCurrent()
{
    if (TOWLApplication* application = OWLApplication())
        application->Accelerators = Accelerators;
}

void TBaseToolWindow::SetCommandHelp(const system::TResourceId& resource)
{
    m_commandHelp = resource.IsEmpty() ? nullptr : std::make_unique<TCommandHelper>(resource);
}

void TBaseToolWindow::AddCommandHelp(const system::TResourceId& resource)
{
    if (!m_commandHelp)
        SetCommandHelp(resource);
    else if (!resource.IsEmpty())
        m_commandHelp->Chain(std::make_unique<TCommandHelper>(resource));
}

void TBaseToolWindow::AddCommandHelpRange(int firstId, int lastId, int helpContext)
{
    if (!m_commandHelp)
        m_commandHelp = std::make_unique<TCommandHelper>();
    m_commandHelp->AddRange(firstId, lastId, helpContext);
}

hostlink::TToolWindowId TBaseToolWindow::GetHostId()
{
    if (m_hostId == 0)
        m_hostId = QorManager()->NewToolWindowId();
    return m_hostId;
}

bool TBaseToolWindow::IsActiveAtHost()
{
    const hostlink::TActiveWindow active = QorManager()->GetActiveWindow();
    return active.Program == QorManager()->ProgramId() && active.Window == GetHostId();
}

void TBaseToolWindow::Activate()
{
    QorManager()->RestorePlacement();
    QorManager()->HighlightMainBarButton(GetHostId());
    if (IsActiveAtHost() && Visible()) {
        QorManager()->SetMasterActiveWindow(GetHostId());
    } else {
        QorManager()->DeactivateActiveWindow();
        ShowAndFocus();
    }
}

void TBaseToolWindow::ActivateFromHost(hostlink::TProgramId)
{
    QorManager()->RestorePlacement();
    QorManager()->HighlightMainBarButton(GetHostId());
    ShowAndFocus();
}

void TBaseToolWindow::Deactivate()
{
    Hide();
    m_painted = false;
    SetEnabled(false);
    OnDeactivated();
}

void TBaseToolWindow::ShowAndFocus()
{
    // The host has seen to this, unless it has gone or has meanwhile shown another program.
    if (TBaseToolWindow* former = MainWindow()->ActiveToolWindow(); former && former != this)
        former->Deactivate();
    QorManager()->SetActiveToolWindow(GetHostId());
    OnActivated();
    SetEnabled(true);
    Show();
    SetActiveWindow(MainWindow()->Handle());
    TakeFocus();
}

void TBaseToolWindow::RunActivationSteps()
{
    RebuildMenu();
    MakeCurrent();
    UpdateCaption();
    QorManager()->RefreshMainBar();
}

void TBaseToolWindow::WMCommand(TMessage& message)
{
    // A control that reports an edit must keep the focus.
    if (!SenderWindow(message))
        TakeFocus();
    TWindow::WMCommand(message);
}

void TBaseToolWindow::WMPaint(TMessage& message)
{
    if (Visible())
        SetEnabled(true);
    TWindow::WMPaint(message);
    m_painted = Visible();
}

void TBaseToolWindow::WMActivate(TMessage& message)
{
    if (LOWORD(message.WParam) != WA_INACTIVE)
        RunActivationSteps();
    DefaultMessage(message);
}

void TBaseToolWindow::WMIdleUpdate(TMessage&)
{
    if (std::exchange(m_passingIdleOn, true))
        return;
    const TScopeExit done{[this] { m_passingIdleOn = false; }};
    for (const HWND child : ChildWindows(Handle()))
        SendMessage(child, WM_IDLEUPDATE);
}

void TBaseToolWindow::WMDock(TMessage& message)
{
    SetBoundsRect(controls::FreeRectOf(message));
    if (message.WParam == 1)
        Repaint();
}

} // namespace qor::appbase
