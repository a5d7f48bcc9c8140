#include "shell/startup/VdEditWindow.h"

#include "appbase/BaseMainWindow.h"
#include "appbase/Messages.h"
#include "appbase/res/Commands.rh"
#include "controls/bands/Rulers.h"
#include "controls/menus/MenuSearch.h"
#include "drawmode/DrawHandler.h"
#include "editor/structure/MolInterfaceCodes.h"
#include "editor/structure/handler/MolHandler.h"
#include "exchange/filters/BaseMolFilter.h"
#include "exchange/filters/FilterRegistry.h"
#include "hostlink/Manager.h"
#include "lib/core/Paths.h"
#include "lib/core/Strings.h"
#include "lib/window/Application.h"
#include "lib/window/TitledBoxes.h"
#include "lib/window/menus/Menus.h"
#include "molecule/EdMolecule.h"
#include "platform/gui/MessageQueue.h"
#include "platform/system/FileSystem.h"
#include "shell/editor/DocumentNames.h"
#include "shell/editor/EditorCommands.h"
#include "shell/editor/EditorStrings.h"
#include "shell/editor/ExtEditHandler.h"
#include "shell/res/Editor.rh"

namespace qor::shell {

using namespace controls;
using namespace document;
using namespace gui;
using namespace window;

namespace {

/// LParam: a gui::TControl* whose window is to be closed.
constexpr unsigned WM_CLOSECHILD = 0x604;

} // namespace

// The editor

void TVdEditWndWithDraw::Initialize()
{
    TExtEditWnd::Initialize();
    auto structureMode = std::make_unique<editor::TMolHandler>(*Handler());
    m_structureMode = structureMode.get();
    Handler()->AddLocalHandler(std::move(structureMode));
    Handler()->AddLocalHandler(std::make_unique<drawmode::TDrawHandler>(*Handler()));
    exchange::RegisterFilters(*Handler(), *m_structureMode);
}

void TVdEditWndWithDraw::SelectStructureMode()
{
    Handler()->SetActiveHandler(m_structureMode);
}

void TVdEditWndWithDraw::IdleUpdate()
{
    if (Handler()->IsActive() && Handler()->ActiveHandler())
        Handler()->ActiveHandler()->IdleUpdate();
}

bool TVdEditWndWithDraw::IdleNeeded() const
{
    return Handler()->IsActive() && Handler()->ActiveHandler() && Handler()->ActiveHandler()->HasPendingIdleWork();
}

void TVdEditWndWithDraw::WindowActivated()
{
    Handler()->Activate();
}

void TVdEditWndWithDraw::WindowDeactivated()
{
    Handler()->Deactivate();
}

bool TVdEditWndWithDraw::IsEditable() const
{
    return !Handler()->IsTracking();
}

// The tool window

TVdBaseEditWindow::TVdBaseEditWindow(appbase::TBaseMainWindow& mainWindow) : TBaseToolWindow(mainWindow)
{
    m_editor = &editor::CreateEditWnd<TVdEditWndWithDraw>(this);
    SetCommandHelp(IDH_EDITOR);
    if (const hostlink::TQorManager& manager = *hostlink::QorManager(); manager.IsIntegrationOn())
        manager.AddMainBarButton(GetHostId(), "Var&dex", TOPIC_EDITOR_BUTTON, EditorWindowName);
}

void TVdBaseEditWindow::BeforeDestruction()
{
    TBaseToolWindow::BeforeDestruction();
    // The modes take their bands and fields away as they go, so they go first.
    m_editor->Free();
    m_editor = nullptr;
}

const THandlerTable& TVdBaseEditWindow::Handlers() const
{
    using TSelf = TVdBaseEditWindow;
    // clang-format off
    static const THandlerTable table{TBaseToolWindow::Handlers(), {
        {WM_SETFOCUS, &TSelf::OnSetFocus},
        {WM_INITMENUPOPUP, [](TSelf& self, TMessage& message) { self.Editor().Dispatch(message); }},
        {appbase::WM_FILESDROPPED, &TSelf::OnFilesDropped},
        {WM_REDOCK, &TSelf::OnRedock},
        {WM_LINEFOCUSFREED, &TSelf::FocusCanvas},
        {WM_EDITORREQUEST, &TSelf::OnEditorRequest},
        {WM_CLOSECHILD, [](TSelf&, TMessage& message) { CloseWindowObject(PointerFromParam<TControl>(message.LParam)); }},
    }};
    // clang-format on
    return table;
}

void TVdBaseEditWindow::InitWindow()
{
    TBaseToolWindow::InitWindow();
    m_editor->SelectStructureMode();
}

std::string TVdBaseEditWindow::GetName() const
{
    return EditorWindowName;
}

std::string TVdBaseEditWindow::GetDocumentTitle() const
{
    return hostlink::QorManager()->IsOwnMaster() ? "" : "Vardex Window";
}

void TVdBaseEditWindow::UpdateCaption()
{
    TBaseToolWindow::UpdateCaption();
    EditHandler().SendInterfaceCommand(ifcUpdateFileName);
}

void TVdBaseEditWindow::MakeCurrent()
{
    EditHandler().SendInterfaceCommand(ifcGetAccelerators, &Accelerators);
    TBaseToolWindow::MakeCurrent();
}

void TVdBaseEditWindow::RebuildMenu()
{
    if (!m_editor)
        return;
    std::unique_ptr<TMenuItem> menu;
    EditHandler().SendInterfaceCommand(ifcGetMenu, &menu);
    // The main window shows the former menu until it has the new one.
    const std::unique_ptr<TMenuItem> former = SetWindowMenu(std::move(menu));
    TBaseToolWindow::RebuildMenu();
    AddHelpItems();

    EditHandler().RefreshAll();
    if (m_editor->StructureMode().IsActiveHandler())
        m_editor->StructureMode().SendInterfaceCommand(editor::micUpdateCommandStates);
}

void TVdBaseEditWindow::AddHelpItems() const
{
    const TMenuItem* before = WindowMenu()->FindCommand(CM_TIP_OF_THE_DAY);
    if (!before)
        before = WindowMenu()->FindCommand(CM_USING_HELP);
    if (!before)
        return;
    TMenuItem* popup = before->Parent();
    const int position = popup->IndexOf(*before) + 1;
    MenuInsertItem(popup, position, MF_BYPOSITION | MF_SEPARATOR, 0);
    MenuInsertItem(popup, position + 1, MF_BYPOSITION, CM_INSTRUCTIONS, "I&nstructions for Authors");
}

void TVdBaseEditWindow::OnActivated()
{
    TBaseToolWindow::OnActivated();
    m_editor->WindowActivated();
    PostMessage(Handle(), WM_REDOCK);
}

void TVdBaseEditWindow::OnDeactivated()
{
    m_editor->WindowDeactivated();
    TBaseToolWindow::OnDeactivated();
}

// Layout and focus

void TVdBaseEditWindow::ArrangeChildren()
{
    if (!m_editor || !HandleAllocated() || !Visible())
        return;
    TRect free = ClientRect();
    const auto dock = [&free](TControl& child) {
        if (child.Visible() && child.HandleAllocated())
            child.Perform(WM_DOCK, 1, reinterpret_cast<LPARAM>(&free));
    };

    TControl* ruler = nullptr;
    ForEachChildWindow([&](TControl& child) {
        if (dynamic_cast<TDrawRuller*>(&child))
            ruler = &child;
        else if (&child != m_editor)
            dock(child);
    });
    if (ruler)
        dock(*ruler);
    dock(*m_editor);
}

void TVdBaseEditWindow::WMSize(TMessage& message)
{
    TBaseToolWindow::WMSize(message);
    if (message.WParam != SIZE_MINIMIZED)
        ArrangeChildren();
}

void TVdBaseEditWindow::OnRedock()
{
    // One layout serves all the requests that are waiting; those that it causes itself come afterwards.
    for (MSG waiting; PeekMessage(waiting, Handle(), WM_REDOCK, WM_REDOCK);) {
        if (waiting.Msg == WM_QUIT)
            return PostQuitMessage(static_cast<int>(waiting.WParam));
    }
    if (!IsIconic(GetTopLevelWindow(Handle())))
        ArrangeChildren();
}

void TVdBaseEditWindow::FocusCanvas()
{
    const HWND active = GetActiveWindow();
    if (!m_editor || !Showing() || !(IsChild(active, Handle()) || IsChild(Handle(), active)))
        return;
    gui::SetFocus(m_editor->Table().Handle());
    OWLApplication()->SetActivePanel(nullptr);
}

void TVdBaseEditWindow::WMActivate(TMessage& message)
{
    TBaseToolWindow::WMActivate(message);
    if (LOWORD(message.WParam) != WA_INACTIVE)
        FocusCanvas();
}

void TVdBaseEditWindow::OnSetFocus(TMessage& message)
{
    DefaultMessage(message);
    FocusCanvas();
}

// What goes on to the editor

void TVdBaseEditWindow::WMCommand(TMessage& message)
{
    const int command = CommandId(message);
    // A document made later may get the address of one that has gone.
    if (m_editJobDocument && EditHandler().IndexOfDocument(m_editJobDocument) < 0)
        m_editJobDocument = nullptr;
    if (InEditJob() && (command == CmEditJobOk || command == CmEditJobCancel)) {
        FinishEditJob(command == CmEditJobOk);
        message.Result = 1;
        return;
    }
    if (InEditJob() && m_editor->IsEditable() &&
        (command == CM_DOCUMENT_CLOSEALL ||
         (command == CM_FILE_CLOSE && EditHandler().Document == m_editJobDocument))) {
        // Closing the job's document cancels the job.
        if (command == CM_FILE_CLOSE ? EditHandler().AskCloseCurrent() : EditHandler().CloseAll())
            FinishEditJob(false);
        message.Result = 1;
        return;
    }
    if (!m_editor || SenderWindow(message))
        return DefaultMessage(message);
    FocusCanvas();
    m_editor->WMCommand(message);
}

void TVdBaseEditWindow::WMIdleUpdate(TMessage& /*message*/)
{
    m_editor->IdleUpdate();
}

void TVdBaseEditWindow::OnEditorRequest(TMessage& message)
{
    message.Result = m_editor->Table().Perform(message.Msg, message.WParam, message.LParam);
}

void TVdBaseEditWindow::OnFilesDropped(TMessage& message)
{
    for (const std::string& fileName : PointerFromParam<const TDroppedFiles>(message.WParam)->Paths)
        OpenFile(system::GetFullPathName(fileName));
}

bool TVdBaseEditWindow::OpenFile(std::string fileName)
{
    if (fileName.empty())
        return false;
    const std::string extension = core::ExtractExtNoDot(fileName);
    if (extension.empty())
        return EditHandler().OpenRecentFile(core::ForceExtension(fileName, DocumentExtension));
    if (core::EqualNoCase(extension, DocumentExtension))
        return EditHandler().OpenRecentFile(fileName);

    exchange::TGrExpImpFilter* filter = exchange::FindImportFilter(extension);
    if (!filter)
        return false;
    const bool opened =
        filter->ImportKind() == exchange::TImportKind::IntoPage
            ? m_editor->StructureMode().ImportStructureFile(dynamic_cast<exchange::TBaseMolFilter*>(filter), fileName)
            : EditHandler().ImportWith(*filter, fileName);
    if (!opened)
        ErrorBox(IDS_CANNOT_OPEN_FILE, ShortenForMessage(fileName));
    return opened;
}

std::unique_ptr<molecule::TEdMolecule> TVdBaseEditWindow::CollectStructures(unsigned bits) const
{
    const auto has = [bits](unsigned bit) { return (bits & bit) != 0; };
    return m_editor->StructureMode().CurrentMolecule({.SelectedPart = has(StructureBits::SelectedPart),
                                                      .Combine = has(StructureBits::Combine),
                                                      .ShowMessages = has(StructureBits::ShowMessages),
                                                      .Lenient = has(StructureBits::Query),
                                                      .LabelsAsGroups = has(StructureBits::LabelsAsGroups),
                                                      .KeepAbbreviations = has(StructureBits::KeepAbbreviations)});
}

} // namespace qor::shell
