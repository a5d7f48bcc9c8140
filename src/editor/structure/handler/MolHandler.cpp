#include "editor/structure/handler/MolHandler.h"

#include "chemobjects/styles/Preferences.h"
#include "controls/Messages.h"
#include "document/editing/TemplateObjectInfo.h"
#include "editor/structure/StructureHooks.h"
#include "editor/structure/StructureParts.h"
#include "editor/structure/handler/AtomHighlight.h"
#include "graphics/geometry/Points.h"
#include "lib/core/Exceptions.h"
#include "lib/core/ResourceStrings.h"
#include "lib/window/Application.h"
#include "lib/window/ScopeExit.h"
#include "platform/gui/Keyboard.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Window.h"

namespace qor::editor {

using namespace chemobjects;
using molecule::TElementCollection;

namespace {

namespace Cmd = MolCommand;

constexpr int ModeCaption = 8309;

bool IsAnyOf(int command, std::initializer_list<Cmd::TRange> ranges)
{
    return std::ranges::any_of(ranges, [command](Cmd::TRange range) { return range.Contains(command); });
}

/// The mode that a right click leads to; 0 for none.
int AlternateOf(int command)
{
    using namespace MolCommand;
    constexpr int Next = -1;
    static constexpr std::pair<TRange, int> alternates[] = {
        {Delete, DrawNormal},
        {EditLabel, DrawNormal},
        {ManualNumbering, DrawNormal},
        {{DrawCoordinating, DrawUndefined}, DrawNormal},
        {{DrawContinuous, DrawChains}, DrawNormal},
        {AtomPropertyButtons, DrawNormal},
        {DrawNormal, DrawContinuous},
        {DrawUpStereo, DrawDownStereo},
        {DrawDownStereo, DrawUpStereo},
        {IncrementCharge, DecrementCharge},
        {DecrementCharge, IncrementCharge},
        {SelectMove, RotateResize},
        {{BondHorizontal, BondVertical}, SelectMove},
        {{FlipOnBond, Rotate3D}, SelectMove},
        {RotateResize, SelectMove},
        {ChangePosition, SelectMove},
        {PasteTemplate, SelectMove},
        {QueryAtoms, QueryBonds.First},
        {QueryBonds, QueryAtoms.First},
        {{RGroupLabels.First, RGroupLabels.First + 5}, Next},
        {RGroupLabels, RGroupLabels.First},
        {Radicals.Last, Radicals.First},
        {Radicals, Next},
        {ReactionArrows.Last, ReactionArrows.First},
        {ReactionArrows, Next},
    };
    for (const auto& [from, to] : alternates)
        if (from.Contains(command))
            return to == Next ? command + 1 : to;
    return 0;
}

/// Only letters count: the codes of keypad and function keys happen to be those of small letters.
const TElement* ElementOfKey(int key)
{
    if (key < 'A' || key > 'Z')
        return nullptr;
    const std::string letter(1, static_cast<char>(key));
    return TElementCollection::FindBySymbol(key == 'L' ? "Cl" : key == 'R' ? "Br" : letter);
}

} // namespace

TMolHandler::TMolHandler(TGrBaseHandler& editHandler, const TToolTable& tools)
    : TMolLocalHandler(editHandler, document::StructureModeCommand, core::LoadStringRes(ModeCaption)), m_tools(tools)
{
    Mode = m_tools.CreateMode(*this, {Cmd::DrawNormal});
    CurrentCommand = Mode ? Cmd::DrawNormal : 0;
}

TMolHandler::~TMolHandler()
{
    m_savedMode.reset();
    FreeTools();
}

void TMolHandler::CreateInterface()
{
    try {
        if (const auto& create = StructureHooks().CreateInterface)
            Interface = create(*this);
    } catch (const core::EFail&) {
        Interface.reset();
    }
}

void TMolHandler::Activate()
{
    m_highlight = TAtomHighlight::Create(EditHandler());
    // A command that was given in the other mode may have borrowed its selection.
    ClearStateBits(SelectedOrSaved);
    if (Mode && IsAnyOf(CurrentCommand, {Cmd::Rotate3D, Cmd::RotateResize, Cmd::PasteTemplate}))
        Mode->Activate();
    SendInterfaceCommand(micActivate);
    DrawMarks();
    StatusRefreshDue = true;
}

void TMolHandler::Deactivate()
{
    RestoreTemporaryMode();
    if (Pasted)
        EnterSelectMode();
    if (Mode && IsAnyOf(CurrentCommand, {Cmd::Rotate3D,
                                         Cmd::RotateResize,
                                         Cmd::DrawContinuous,
                                         Cmd::PasteTemplate,
                                         {Cmd::ReactionPlus, Cmd::ReactionSpare}}))
        Mode->Deactivate();
    SelectNone();
    ClearHotObject();
    SendInterfaceCommand(micDeactivate);
    m_highlight.reset();
}

bool TMolHandler::PrepareToLeave()
{
    SendInterfaceCommand(micStoreChangedStyle);
    return true;
}

void TMolHandler::PictureChanging()
{
    RestoreTemporaryMode();
    EraseMarks();
    ClearStateBits(SelectedOrSaved);
    ForgetHotObject();
    AnchorAtom = nullptr;
    AnchorObject = nullptr;
    if (Mode)
        Mode->PictureChanging();
    DrawMarks();
    RequestRingRecompute();
}

void TMolHandler::PictureChanged()
{
    if (!EditHandler().Picture)
        return;
    SendInterfaceCommand(micUpdateCommandStates);
    if (const TIntersectStyle* style = Picture().FindEqualStyle(TIntersectStyle())) {
        MolPref.CrossingsEnabled = style->Enabled;
        MolPref.CrossingWhiteSpace = style->WhiteSpace;
    }
    TRect changed = graphics::EmptyBounds;
    RelayoutAllLabels(changed);
    RequestRingRecompute();
}

// Commands

bool TMolHandler::HandleCommand(int command)
{
    const bool isMode = m_tools.HasMode(command) && command != Cmd::PasteTemplate;
    const bool isOneShot = m_tools.HasCommand(command) && command != Cmd::CollectTautomers;
    // A key pressed in the middle of a drag must not take the mode, or its atoms, away from under it.
    if (EditHandler().IsTracking())
        return isMode || isOneShot || command == Cmd::DeleteSelection;

    RestoreTemporaryMode();
    if (isOneShot)
        RunCommand(command);
    else if (isMode && command == Cmd::UpdateFrom)
        StartTemporaryMode(command, m_tools.CreateMode(*this, {command}));
    else if (isMode && Cmd::ReactionObjects.Contains(command))
        StartMode({command});
    else if (isMode)
        ChooseMode(command);
    else if (Cmd::AtomButtons.Contains(command))
        SelectElement(command, false);
    else
        return HandleOwnCommand(command) || (Mode && Mode->HandleCommand(command));
    return true;
}

bool TMolHandler::HandleOwnCommand(int command)
{
    using TAction = void (*)(TMolHandler&);
    // clang-format off
    static constexpr std::pair<int, TAction> actions[] = {
        {Cmd::AddOnManager, [](TMolHandler& h) { h.ShowAddOnManager(); }},
        {Cmd::PeriodicTable, [](TMolHandler& h) { h.ShowPeriodicTable(); }},
        {Cmd::RadicalsTable, [](TMolHandler& h) { h.ShowRadicalsTable(); }},
        {Cmd::LassoOn, [](TMolHandler& h) { h.LassoOn(); h.SelectForLasso(); }},
        {Cmd::LassoOff, [](TMolHandler& h) { h.LassoOff(); h.SelectForLasso(); }},
        {Cmd::ToggleDrawSelect, [](TMolHandler& h) { h.ToggleDrawSelect(); }},
        {Cmd::DeleteSelection, [](TMolHandler& h) { h.DeleteSelection(); }},
        {Cmd::TemplateButton, [](TMolHandler& h) { h.SendInterfaceCommand(micTemplateFromToolBar); }},
        {Cmd::PropertyButton, [](TMolHandler& h) { h.SendInterfaceCommand(micPropertyKindChanged); }},
        {Cmd::PropertiesPanel, [](TMolHandler& h) { h.SendInterfaceCommand(micPanelCommand, 1, 0); }},
    };
    // clang-format on
    const auto* found = std::ranges::find(actions, command, &std::pair<int, TAction>::first);
    if (found == std::end(actions))
        return false;
    found->second(*this);
    return true;
}

bool TMolHandler::RunCommand(int command)
{
    // A command that waits for a library or a dialog lets other commands through.
    if (RunningCommand || !SendInterfaceCommand(micCommandAvailable, command))
        return false;

    DropModeHotObject(true);
    TCommandResult result = TCommandResult::Nothing;
    {
        const window::TScopeExit freeCommand([this] { RunningCommand.reset(); });
        RunningCommand = m_tools.CreateCommand(*this, command);
        if (RunningCommand)
            result = RunningCommand->Execute();
    }
    FollowCommandResult(command, result);

    EditHandler().UpdateCommandStates();
    SendInterfaceCommand(micSelectionChanged);
    return SendInterfaceCommand(micUpdateCommandStates);
}

void TMolHandler::FollowCommandResult(int command, TCommandResult result)
{
    if (result == TCommandResult::SwitchToDrawing)
        SwitchMode(TModeSwitch::Drawing);
    else if (result == TCommandResult::SwitchToSelect)
        SwitchMode(TModeSwitch::Select);
    if (result != TCommandResult::Done)
        return;

    if (command == Cmd::CheckTautomers)
        SendInterfaceCommand(micPropertyKindChanged);
    else if (command == Cmd::Optimize3D && MolPref.SwitchTo3DRotation)
        SwitchMode(TModeSwitch::Rotate3D);
    else if (IsAnyOf(command, {Cmd::SubstituentConstants, Cmd::LibraryProperties}))
        EditHandler().HandleCommand(document::ViewCommand::NextMode);
}

void TMolHandler::DeleteSelection()
{
    if (!Mode || EditHandler().IsTracking() || IsSelectionEmpty())
        return;
    UndoHandler.RecordAllSelectable(MolAction::Delete);
    HideMarks();
    Mode->DeleteSelection();
    DropModeHotObject(false);
    UpdateHotObject(false);
    ShowMarks();
    UpdateCommands();
    RingRecomputeDue = true;
}

void TMolHandler::LassoOn()
{
    if (!Lasso)
        Lasso = std::make_unique<document::TLasso>();
}

void TMolHandler::LassoOff()
{
    Lasso.reset();
}

void TMolHandler::SelectForLasso()
{
    if (StructureCount() > 0 && (IsSelectionlessMode() || CurrentCommand == Cmd::PasteTemplate))
        SwitchMode(TModeSwitch::Select);
}

void TMolHandler::ToggleDrawSelect()
{
    if (Mode)
        SwitchMode(CurrentCommand == Cmd::DrawNormal ? TModeSwitch::Select : TModeSwitch::Drawing);
}

void TMolHandler::ShowPeriodicTable()
{
    const auto& choose = StructureHooks().ChooseElement;
    if (const auto index = choose ? choose() : std::nullopt; index && TElementCollection::At(*index))
        ChooseElementIndex(*index);
}

void TMolHandler::ShowRadicalsTable()
{
    const auto& choose = StructureHooks().ChooseRadical;
    if (!choose)
        return;
    const auto index = choose();
    gui::SendMessage(window::MainWindowHandle(), controls::WM_LINEFOCUSFREED);
    gui::UpdateWindow(EditHandler().WindowHandle());
    if (index && *index >= 0)
        SendInterfaceCommand(micTemplateChosen, TMolToolBar::Templates, *index);
}

void TMolHandler::ShowAddOnManager()
{
    if (const auto& show = StructureHooks().ShowAddOnManager)
        show();
}

// Elements

void TMolHandler::ChooseElementIndex(int index)
{
    SendInterfaceCommand(micElementChosen, TMolToolBar::Atoms, index);
    SelectElement(static_cast<int>(CommandArgument), false);
}

void TMolHandler::SelectElement(int button, bool noSwitch)
{
    if (!Interface)
        return;
    SendInterfaceCommand(micElementButton, TMolToolBar::Atoms, button);
    if (const TElement* element = TElementCollection::At(static_cast<int>(CommandArgument))) {
        CurrentElement = element;
        CheckCommand(button, false);
        CheckCommand(button, true);
    }
    if (!noSwitch && !Cmd::DrawingTools.Contains(CurrentCommand))
        StartMode({Cmd::DrawNormal}, true);
}

void TMolHandler::KeyDown(int key, std::uint32_t keyData)
{
    TMolLocalHandler::KeyDown(key, keyData);
    if (!Cmd::DrawingTools.Contains(CurrentCommand) || gui::GetKeyState(gui::VK_CONTROL) < 0 ||
        gui::GetKeyState(gui::VK_SHIFT) < 0)
        return;
    if (const TElement* element = ElementOfKey(key); element && element != CurrentElement)
        ChooseElementIndex(TElementCollection::IndexOf(element));
}

// Modes

void TMolHandler::CheckCommand(int command, bool checked)
{
    SendInterfaceCommand(document::ifcCheckCommand, command, checked);
}

void TMolHandler::UpdateCommands()
{
    EditHandler().UpdateCommandStates();
    NotifyInterface();
}

void TMolHandler::StartMode(const TModeRequest& request, bool quiet)
{
    SetMode(request.Command, m_tools.CreateMode(*this, request), quiet);
}

void TMolHandler::ChooseMode(int command)
{
    if (command != CurrentCommand || !Mode)
        StartMode({command});
}

void TMolHandler::SetMode(int command, std::unique_ptr<TModeHandler> mode, bool quiet)
{
    if (!mode)
        return;
    if (Mode)
        Mode->Deactivate();
    Mode.reset();

    const int previous = CurrentCommand;
    const bool wasPlacing = previous == Cmd::PasteTemplate;
    const bool isPlacing = command == Cmd::PasteTemplate;
    Pasted &= isPlacing;
    if (!wasPlacing || !isPlacing)
        SendInterfaceCommand(micReleaseTools, TMolToolBar::Templates);
    CheckCommand(previous, false);
    CheckCommand(command, true);

    Mode = std::move(mode);
    if (!quiet && !Cmd::DrawingTools.Contains(command))
        SendInterfaceCommand(micReleaseTools, TMolToolBar::Atoms);
    else if (!quiet && !Cmd::DrawingTools.Contains(previous))
        SelectElement(Cmd::CarbonButton, true);
    CurrentCommand = command;
    Mode->Activate();

    UpdateCommands();
    if (wasPlacing || isPlacing)
        SendInterfaceCommand(micPropertyKindChanged);
    else
        StatusRefreshDue = true;
}

void TMolHandler::SwitchMode(TModeSwitch kind)
{
    if (m_savedMode) {
        RestoreTemporaryMode();
        return;
    }
    const TPoint point = Mode ? Mode->CurrentPoint : graphics::UndefinedPoint;
    const int keys = Mode ? Mode->KeyState : 0;
    if ((keys & gui::MK_LBUTTON) || EditHandler().IsTracking())
        return;

    switch (kind) {
    case TModeSwitch::Alternate:
        SwitchToAlternate();
        break;
    case TModeSwitch::Drawing:
        ChooseMode(Cmd::DrawNormal);
        break;
    case TModeSwitch::Select:
        ChooseMode(Cmd::SelectMove);
        break;
    case TModeSwitch::Rotate3D:
        ChooseMode(Cmd::Rotate3D);
        break;
    case TModeSwitch::PlaceStructure:
    case TModeSwitch::PlaceTemplate:
        TemplateOrDraw(kind == TModeSwitch::PlaceTemplate);
        break;
    case TModeSwitch::AtomProperties:
        StartMode({.Command = Cmd::AtomProperties, .Point = point, .KeyState = keys});
        break;
    }

    if (Mode) {
        Mode->CurrentPoint = point;
        Mode->KeyState = keys;
    }
    EditHandler().UpdateCursor();
}

void TMolHandler::SwitchToAlternate()
{
    const auto button = static_cast<int>(CommandArgument);
    if (CurrentCommand == Cmd::InstantTemplate || (Mode && Mode->InTemplateMode()))
        TemplateOrDraw(true);
    else if (CurrentCommand == Cmd::AtomProperties && Cmd::AtomPropertyButtons.Contains(button))
        StartMode({button});
    else if (const int alternate = AlternateOf(CurrentCommand))
        StartMode({alternate});
}

void TMolHandler::TemplateOrDraw(bool templateMode)
{
    if (AnchorAtom || AnchorObject)
        StartMode({.Command = Cmd::PasteTemplate, .TemplateMode = templateMode});
    else
        StartMode({Cmd::DrawNormal});
}

void TMolHandler::SwitchOnRequest(TModeSwitch kind)
{
    if (std::exchange(SwitchRequest, false))
        SwitchMode(kind);
}

void TMolHandler::LeftButtonUp(TPoint point, int keys)
{
    TMolLocalHandler::LeftButtonUp(point, keys);
    SwitchOnRequest(TModeSwitch::Alternate);
}

void TMolHandler::DoubleClick(TPoint point, int keys)
{
    TMolLocalHandler::DoubleClick(point, keys);
    SwitchOnRequest(TModeSwitch::AtomProperties);
}

void TMolHandler::RightButtonDown(TPoint point, int keys)
{
    TMolLocalHandler::RightButtonDown(point, keys);
    if (CurrentCommand == Cmd::ManualNumbering) {
        SwitchOnRequest(TModeSwitch::Alternate);
        return;
    }
    SwitchRequest = false;
    if (IsAnyOf(CurrentCommand, {Cmd::InstantTemplate, Cmd::PasteTemplate}))
        SwitchMode(TModeSwitch::Select);
    else
        SwitchMode(CurrentCommand == Cmd::AtomProperties ? TModeSwitch::Drawing : TModeSwitch::Alternate);
}

void TMolHandler::StartTemporaryMode(int command, std::unique_ptr<TModeHandler> mode)
{
    if (!mode)
        return;
    if (Mode) {
        if (CurrentCommand == Cmd::PasteTemplate)
            Mode->Deactivate();
        HideMarks();
        ForgetHotObject();
        m_savedMode = std::move(Mode);
        m_savedCommand = CurrentCommand;
    }
    SuppressMarks = true;
    SendInterfaceCommand(micReleaseTools, TMolToolBar::Templates);
    SendInterfaceCommand(micReleaseTools, TMolToolBar::Atoms);
    CheckCommand(CurrentCommand, false);

    Mode = std::move(mode);
    CurrentCommand = command;
    // Activation must leave the selection and the kind of marks as the suspended mode has them.
    const TFlagScope sameMarks(ShowAtomMarks);
    Mode->Activate();
    UpdateCommands();
}

void TMolHandler::RestoreTemporaryMode()
{
    if (!m_savedMode)
        return;
    auto suspended = std::move(m_savedMode);
    const TPoint point = Mode ? Mode->CurrentPoint : graphics::UndefinedPoint;
    if (Mode)
        Mode->Deactivate();
    Mode = std::move(suspended);
    SuppressMarks = false;

    CurrentCommand = std::exchange(m_savedCommand, 0);
    CheckCommand(CurrentCommand, true);
    if (Cmd::DrawingTools.Contains(CurrentCommand))
        SelectElement(Cmd::CarbonButton, true);
    ShowMarks();
    Mode->CurrentPoint = point;
    if (CurrentCommand == Cmd::PasteTemplate)
        Mode->Activate();
    else
        Mode->MouseMove(point, 0);
    UpdateCommands();
}

// Templates

std::unique_ptr<document::TLocalHandler> TMolHandler::CreateTemplatePicker(TGrBaseHandler& templateHandler)
{
    return m_tools.TemplatePicker ? m_tools.TemplatePicker(templateHandler) : nullptr;
}

void TMolHandler::PlaceTemplate(std::unique_ptr<document::TTemplateObjectInfo> info)
{
    RestoreTemporaryMode();
    if (!Mode)
        EnterSelectMode();
    auto clone = info && info->Object() ? info->Object()->Clone(&Picture()) : nullptr;
    if (!clone)
        return;

    SelectNone();
    TEdMol* structure = AsStructure(clone.get());
    if (!structure) {
        UndoHandler.RecordNewObject(MolAction::PasteTemplate, Picture().Count());
        EditHandler().InvalidateRect(Picture().AddObject(std::move(clone))->GetBounds());
        SwitchMode(TModeSwitch::Drawing);
        return;
    }

    Picture().AddObject(std::move(clone));
    AnchorObject = structure->FindBondByTag(AttachmentTag, AttachmentTagValue);
    AnchorAtom = structure->FindAtomByTag(AttachmentTag, AttachmentTagValue);
    if (!AnchorAtom && !AnchorObject)
        AnchorAtom = structure->AtomAt(0);
    structure->ClearAtomTags(AttachmentTag);
    structure->ClearBondTags(AttachmentTag);
    structure->ApplyStyles(CurrentAtomStyle, CurrentBondStyle, 1);
    structure->SetStateBits(StateBit::Selected);
    SwitchMode(TModeSwitch::PlaceTemplate);
}

} // namespace qor::editor
