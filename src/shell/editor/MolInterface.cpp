// The codes that reach the interface of structure mode.

#include "shell/editor/MolInterface.h"

#include "appbase/BaseMainWindow.h"
#include "bindings/Companions.h"
#include "bindings/Dictionary.h"
#include "bindings/Optimize3D.h"
#include "chemobjects/model/Structures.h"
#include "chemobjects/styles/Preferences.h"
#include "controls/MainWindow.h"
#include "controls/lines/LineControls.h"
#include "controls/toolbars/GraphToolBar.h"
#include "document/editing/ViewPref.h"
#include "editor/InterfaceRequests.h"
#include "editor/drawing/DrawCommands.h"
#include "editor/structure/StructureHooks.h"
#include "editor/structure/commands/EditCommands.h"
#include "lib/window/WindowHelpers.h"
#include "panels/atombar/AtomToolBar.h"
#include "panels/preferences/StructurePrefPages.h"
#include "panels/radicals/TemplateToolBar.h"
#include "platform/gui/MessageQueue.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Folders.h"
#include "shell/editor/EditorCommands.h"
#include "shell/res/Editor.rh"

namespace qor::shell {

using namespace controls;
using namespace document;
using namespace editor;
using namespace gui;

namespace {

constexpr int CanvasTopic = 168;
constexpr int MenuBarTopic = 120;
constexpr int AcceleratorTable = 3000;
constexpr int ToolsMenuHelp = 3001;
constexpr int ToolBarHelp = 3002;

/// What the palette line and other programs ask for.
namespace CanvasRequest {
constexpr int BondColor = 1, AtomColor = 2, NoBondColor = 5, NoAtomColor = 6, PlaceMolecule = 1001;
}

TMolInterface* currentInterface = nullptr;

TGraphInterface& EditorInterfaceOf(TMolHandler& handler)
{
    if (!handler.EditHandler().Interface)
        throw core::EFail("The editor has no interface");
    return *handler.EditHandler().Interface;
}

TStatusLine& StatusLineOf(TMolHandler& handler)
{
    TStatusLine* line = nullptr;
    if (!EditorInterfaceOf(handler).HandleCommand(ifcGetStatusLine, &line, {}))
        throw core::EFail("The editor has no status line");
    return *line;
}

/// The user's styles, labels and atoms follow the private folder; files that are there already stay.
void CopyPrivateFiles(std::string_view from, std::initializer_list<const char*> names)
{
    if (from.empty() || ViewPref().PrivateDir.empty())
        return;
    for (const char* name : names)
        system::CopyFile(system::JoinPath(from, name), system::JoinPath(ViewPref().PrivateDir, name), true);
}

std::optional<std::vector<TAtomNumber>> NumberAtoms(const molecule::TEdMolecule& structure)
{
    const auto labels = bindings::TLabelDLL().GetLabels(structure);
    if (!labels)
        return std::nullopt;
    std::vector<TAtomNumber> numbers;
    for (const molecule::TAtomNMRLabel& label : *labels)
        numbers.push_back({label.Atom, label.Text});
    return numbers;
}

} // namespace

TMolInterface* StructureInterface()
{
    return currentInterface;
}

void InstallStructureInterface()
{
    StructureHooks().CreateInterface = [](TMolHandler& handler) { return std::make_unique<TMolInterface>(handler); };
    StructureHooks().NumberAtoms = NumberAtoms;
    CopyPrivateFiles(system::ConfigFolder(), {"LastLab.vx", "UserLab.vx", "BasicLab.vx", "UserStl.vx", "AtmProps.vx"});
}

TMolInterface::TMolInterface(TMolHandler& handler)
    : TGraphInterface(EditorInterfaceOf(handler).Owner()), m_handler(handler),
      m_statusLine(StatusLineOf(handler)), m_companions{.Tautomers = bindings::TautomerLibraryExists(),
                                                        .Optimizer = bindings::Optimize3DLibraryExists(),
                                                        .Dictionary = bindings::DictionaryLibraryExists(),
                                                        .Labels = bindings::LabelsLibraryExists()},
      m_boilingPoint(core::TryCreate<TExtLibObject>(MolCommand::BoilingPoint)),
      m_substituentConstants(core::TryCreate<TExtLibObject>(MolCommand::SubstituentConstants)),
      m_formulaLine(handler, m_statusLine)
{
    HelpContext = CanvasTopic;
    BuildToolBars();
    BuildMenus();
    if (m_companions.Optimizer)
        BuildProgressControls();
    for (const int command : {MolCommand::CheckTautomers, MolCommand::Optimize3D, MolCommand::BoilingPoint,
                              MolCommand::Dictionary, MolCommand::AutoNumbering})
        if (!IsAvailable(command))
            RemoveCommand(command);
    currentInterface = this;
}

TMolInterface::~TMolInterface()
{
    currentInterface = nullptr;
    for (TControl* control :
         std::initializer_list<TControl*>{m_cancelButton, m_progressField, m_mainBar, m_atomBar, m_templateBar})
        if (control)
            control->Free();
}

bool TMolInterface::ToEditor(int code, TArg first, TArg second) const
{
    return m_handler.EditHandler().SendInterfaceCommand(code, first, second);
}

std::array<TGraphToolBar*, 3> TMolInterface::ToolBars() const
{
    return {m_mainBar, m_atomBar, m_templateBar};
}

TExtLibObject* TMolInterface::CalculatorOf(int command) const
{
    return command == MolCommand::BoilingPoint           ? m_boilingPoint.get()
           : command == MolCommand::SubstituentConstants ? m_substituentConstants.get()
                                                         : nullptr;
}

bool TMolInterface::IsAvailable(int command) const
{
    switch (command) {
    case MolCommand::CheckTautomers:
    case MolCommand::CollectTautomers:
        return m_companions.Tautomers;
    case MolCommand::Optimize3D:
        return m_companions.Optimizer;
    case MolCommand::Dictionary:
        return m_companions.Dictionary;
    case MolCommand::AutoNumbering:
        return m_companions.Labels;
    case MolCommand::BoilingPoint:
    case MolCommand::SubstituentConstants:
        return CalculatorOf(command) != nullptr;
    default:
        return true;
    }
}

bool TMolInterface::HandleCommand(int code, TArg first, TArg second)
{
    if (const std::optional<bool> answer = m_panelController.HandleCode(code, first, second))
        return *answer;

    switch (code) {
    case ifcCheckCommand:
        ToEditor(code, first, second);
        for (TGraphToolBar* bar : ToolBars())
            bar->CheckTool(first.Int(), second.Bool());
        break;
    case ifcEnableCommand:
        ToEditor(code, first, second);
        EnableTools({first.Int()}, second.Bool());
        break;
    case micActivate:
        Activate();
        break;
    case micDeactivate:
        Deactivate();
        break;
    case ifcAddMenuItems:
        AddMenuItems(*first.As<TMenuItem>());
        break;
    case ifcBroadcast:
        panels::AddStructurePrefPages(*second.As<panels::TPrefPageControl>(), m_handler);
        break;
    case ifcMenuOpened:
        if (first.Int() == MenuPosition::Edit)
            ToEditor(ifcEnableCommand, CM_EDIT_OBJECT, false);
        break;
    case ifcPrivateFolderChanged:
        FollowPrivateFolder();
        if (first.Bool())
            CopyPrivateFiles(first.As<const char>(), {"UserStl.vx", "LastLab.vx", "UserLab.vx", "BasicLab.vx"});
        m_panelController.Styler.ReloadLibraries();
        break;
    case ifcObjectsToBack:
    case ifcObjectsToFront:
        TMolHandler::SetCrossingLevels(*first.As<const TObjectList>(), code == ifcObjectsToFront);
        break;
    case ifcObjectRequest:
        return HandleCanvasRequest(first.Int(), second);

    case micReleaseTools:
        ReleaseTools(static_cast<TMolToolBar>(first.Int()));
        break;
    case micUpdateCommandStates:
        UpdateCommandStates();
        break;
    case micUpdateFormulaLine:
    case micPropertyKindChanged:
        m_formulaLine.UpdateFormulaLine(code == micPropertyKindChanged);
        break;

    case micLongOperationStart:
    case micLongOperationEnd:
        SetLongOperation(code == micLongOperationStart);
        break;
    case micLongOperationStopping:
        m_handler.BeginWaitCursor();
        if (m_cancelButton)
            m_cancelButton->SetPressed(true);
        break;
    case micProgressText:
        if (m_progressField) {
            m_progressField->SetText(first.As<const char>());
            m_progressField->Update();
        }
        break;
    case micCancelRequested:
        return CancelRequested();

    case micCalculatorLibrary: {
        TExtLibObject* calculator = CalculatorOf(first.Int());
        *second.As<bindings::TLibraryBinding*>() = calculator ? calculator->Load(true) : nullptr;
        return first.Int() == MolCommand::BoilingPoint || first.Int() == MolCommand::SubstituentConstants;
    }
    case micCommandAvailable:
        return IsAvailable(first.Int());
    default:
        return HandlePickerCode(code, first, second);
    }
    return true;
}

// Activation

void TMolInterface::Activate()
{
    for (TControl* bar : ToolBars())
        ToEditor(ifcShowWindow, bar);
    m_formulaLine.ShowStatusControls();
    ToEditor(ifcSetAccelerators, LoadAccelerators({}, AcceleratorTable));
    DeclareHelp();
    ToEditor(ifcSetMenuId, StructureModeCommand);
    m_mainBar->CheckTool(m_handler.CurrentCommand, true);
    m_panelController.SetModeActive(true);
    UpdateCommandStates();
}

void TMolInterface::Deactivate()
{
    for (TControl* bar : ToolBars())
        ToEditor(ifcHideWindow, bar);
    m_formulaLine.HideStatusControls();
    m_panelController.SetModeActive(false);
}

void TMolInterface::DeclareHelp() const
{
    struct TTopic
    {
        MolCommand::TRange Commands;
        int Topic;
    };
    static constexpr TTopic Topics[] = {
        {MolCommand::AtomButtons, 201},
        {{3310, MolCommand::Properties.Last}, 32},
        {{MolCommand::AtomProperties, MolCommand::AtomPropertyButtons.Last}, 4460},
        {MolCommand::RGroupLabels, 144},
        {MolCommand::ReactionArrows, 36},
        {{CM_RECENT_FIRST, CM_RECENT_LAST}, 113},
        {{CM_DOCUMENT_FIRST, CM_DOCUMENT_LAST}, 116},
    };

    ToEditor(ifcSetCommandHelp, {}, IDH_EDITOR);
    ToEditor(ifcAddCommandHelp, {}, ToolBarHelp);
    ToEditor(ifcAddCommandHelp, {}, ToolsMenuHelp);
    for (const auto& [commands, topic] : Topics)
        ToEditor(ifcAddHelpRange, commands.First | commands.Last << 16, topic);
    if (auto* mainWindow = dynamic_cast<appbase::TBaseMainWindow*>(ApplicationMainWindow()))
        mainWindow->MenuHelpContext = MenuBarTopic;
}

// Command states

void TMolInterface::ReleaseTools(TMolToolBar bar)
{
    if (bar == TMolToolBar::Templates) {
        m_templateBar->UncheckAll();
        m_placedRadical = 0;
    } else if (bar == TMolToolBar::Atoms) {
        m_atomBar->ReleaseAll();
    } else if (bar == TMolToolBar::Main) {
        for (const auto& tool : m_mainBar->Tools())
            if (tool->Kind != TToolKind::CheckButton)
                m_mainBar->CheckTool(tool->CommandId(), false);
    }
}

void TMolInterface::EnableTools(std::initializer_list<int> commands, bool enabled) const
{
    for (TGraphToolBar* bar : ToolBars())
        for (const int command : commands)
            bar->EnableTool(command, enabled);
}

void TMolInterface::UpdateCommandStates()
{
    using namespace MolCommand;
    TMenuItem* menu = nullptr;
    ToEditor(ifcGetFrameMenu, &menu);
    if (!menu || !m_handler.EditHandler().Picture)
        return;

    const bool hasSelectedBond = m_handler.FirstSelectedBondOfPicture() != nullptr;
    ToEditor(ifcEnableCommand, BondsToFront, hasSelectedBond);
    ToEditor(ifcEnableCommand, BondsToBack, hasSelectedBond);
    ToEditor(ifcCheckCommand, Paste, m_handler.Pasted);
    m_panelController.UpdateCommandState();

    const bool hasStructure = chemobjects::PictureHasMolecule(m_handler.Picture());
    EnableTools({ChangePosition, BondHorizontal, BondVertical, FlipOnBond, InstantTemplate, Clean, CheckTautomers,
                 Optimize3D, BoilingPoint, SubstituentConstants, IncrementCharge, AtomProperties, EditLabel,
                 RGroupLabels.First, QueryAtoms.First, QueryBonds.First},
                hasStructure);
    for (const int command :
         {Clean, CheckTautomers, Optimize3D, BoilingPoint, ShowAromaticity, HideAromaticity, RemoveHydrogens,
          ExpandShorthand, AutoNumbering, ClearNumbering, AddMonomer, RemoveMonomer})
        ToEditor(ifcEnableCommand, command, hasStructure);
    if (const TMenuItem* property = menu->FindCommand(AllProperties))
        property->Parent()->Enabled = hasStructure;

    const bool canAct = chemobjects::MolPref.SelectGraphics ? !m_handler.Picture().IsEmpty() : hasStructure;
    EnableTools({SelectMove, RotateResize, Rotate3D, LassoOn, FlipTopToBottom, FlipLeftToRight}, canAct);

    const int tool = m_handler.CurrentCommand;
    const bool createsObjects = DrawingTools.Contains(tool) || tool == PasteTemplate || ReactionObjects.Contains(tool);
    if (!canAct && !createsObjects)
        m_handler.SwitchMode(TModeSwitch::Drawing);
}

// Requests of the canvas

bool TMolInterface::HandleCanvasRequest(int kind, TArg argument)
{
    using namespace CanvasRequest;
    if (m_handler.RunningCommand && m_handler.RunningCommand->HandleLibraryMessage(kind, argument.Param()))
        return true;

    switch (kind) {
    case BondColor:
    case AtomColor:
        m_handler.CommandArgument = argument.Param();
        break;
    case NoBondColor:
    case NoAtomColor:
        m_handler.CommandArgument = TChangeColorHandler::NoColorArgument;
        break;
    case PlaceMolecule:
        PlaceMoleculeOfBlock(reinterpret_cast<system::HGLOBAL>(argument.Param()));
        return true;
    default:
        return false;
    }
    m_handler.HandleCommand(kind == BondColor || kind == NoBondColor ? MolCommand::ColorBonds : MolCommand::ColorAtoms);
    return true;
}

// Long operations

void TMolInterface::SetLongOperation(bool running)
{
    for (TGraphToolBar* bar : ToolBars()) {
        for (const auto& tool : bar->Tools())
            tool->SetEnabled(!running);
        bar->Update();
    }
    if (!running) {
        m_handler.EndWaitCursor();
        m_statusLine.RemoveControl(m_cancelButton);
        m_statusLine.RemoveControl(m_progressField);
        UpdateCommandStates();
    } else if (m_cancelButton) {
        // The user needs the arrow to aim at the button.
        m_handler.ShowArrowCursor();
        m_progressField->SetText("Grad:             ");
        m_cancelButton->SetPressed(false);
        m_statusLine.InsertLeft(-1, m_progressField);
        m_statusLine.InsertLeft(-1, m_cancelButton);
        for (TControl* control : std::initializer_list<TControl*>{&m_statusLine, m_progressField, m_cancelButton})
            control->Update();
    }
}

bool TMolInterface::CancelRequested() const
{
    const auto takeUntil = [](HWND window, unsigned first, unsigned last, auto isCancel) {
        for (MSG message; window && PeekMessage(message, window, first, last);) {
            if (message.Msg == WM_QUIT)
                PostQuitMessage(static_cast<int>(message.WParam));
            if (message.Msg == WM_QUIT || isCancel(message))
                return true;
        }
        return false;
    };
    return takeUntil(window::ControlHandle(m_cancelButton), WM_MOUSEMOVE, WM_MOUSEWHEEL,
                     [](const MSG& message) { return message.Msg == WM_LBUTTONDOWN; }) ||
           takeUntil(window::ControlHandle(m_statusLine.Parent()), WM_KEYDOWN, WM_KEYDOWN,
                     [](const MSG& message) { return message.WParam == VK_CANCEL; });
}

} // namespace qor::shell
