#include "editor/structure/handler/MolLocalHandler.h"

#include "chemobjects/styles/Preferences.h"
#include "editor/structure/StructureParts.h"
#include "editor/structure/handler/AtomHighlight.h"
#include "editor/structure/handler/BackgroundWork.h"
#include "platform/gui/Screen.h"

namespace qor::editor {

using namespace chemobjects;

TMolLocalHandler::TMolLocalHandler(TGrBaseHandler& editHandler, int commandId, std::string statusText)
    : TLocalHandler(editHandler, commandId, std::move(statusText)),
      GraphicSelector(editHandler, [] { return MolPref.SelectGraphics; }),
      m_backgroundWork(std::make_unique<TBackgroundWork>(*this))
{}

TMolLocalHandler::~TMolLocalHandler()
{
    FreeTools();
}

void TMolLocalHandler::FreeTools()
{
    // The picture may be gone by now.
    ForgetHotObject();
    RunningCommand.reset();
    Mode.reset();
    Interface.reset();
}

std::vector<TEdMol*> TMolLocalHandler::Structures() const
{
    return EditHandler().Picture ? StructuresOf(Picture()) : TStructureList();
}

void TMolLocalHandler::RequestRingRecompute()
{
    RingRecomputeDue = NewRingBondsPossible = LostRingBondsPossible = true;
}

void TMolLocalHandler::NotifyInterface()
{
    SendInterfaceCommand(micSelectionChanged);
    SendInterfaceCommand(micUpdateCommandStates);
}

// Events

bool TMolLocalHandler::PassPoint(TPoint point, int keys)
{
    if (Mode) {
        Mode->CurrentPoint = point;
        Mode->PointerAway = false;
        Mode->KeyState = keys;
    }
    return Mode != nullptr;
}

void TMolLocalHandler::MouseMove(TPoint point, int keys)
{
    if (!PassPoint(point, keys))
        return;
    if (Lasso)
        Lasso->AddPoint(point);

    const bool hadBand = Mode->BandActive;
    Mode->MouseMove(point, keys);
    if (Lasso && Mode && Mode->BandActive && !hadBand) {
        Lasso->Start();
        Lasso->AddPoint(Mode->BandAnchor);
        Lasso->AddPoint(point);
    }
}

void TMolLocalHandler::LeftButtonDown(TPoint point, int keys)
{
    if (PassPoint(point, keys) && !std::exchange(Mode->ButtonDown, true))
        Mode->LeftButtonDown(point, keys);
}

void TMolLocalHandler::LeftButtonUp(TPoint point, int keys)
{
    if (Lasso)
        Lasso->Stop();
    if (!PassPoint(point, keys) || !std::exchange(Mode->ButtonDown, false))
        return;

    Mode->LeftButtonUp(point, keys);
    RingRecomputeDue |= NewRingBondsPossible || LostRingBondsPossible;
    StatusRefreshDue = true;
    EditHandler().UpdateCursor();
    EditHandler().UpdateCommandStates();
    NotifyInterface();
}

void TMolLocalHandler::DoubleClick(TPoint point, int keys)
{
    if (PassPoint(point, keys))
        Mode->DoubleClick(point, keys);
}

void TMolLocalHandler::RightButtonDown(TPoint point, int keys)
{
    if (PassPoint(point, keys))
        Mode->RightButtonDown(point, keys);
}

void TMolLocalHandler::ExtraMouseEvent(TPoint point, int keys)
{
    if (PassPoint(point, keys))
        Mode->ExtraMouseEvent(point, keys);
}

void TMolLocalHandler::MouseLeave()
{
    if (!Mode)
        return;
    ClearHotObject();
    Mode->PointerAway = true;
    Mode->MouseLeave();
}

void TMolLocalHandler::KeyDown(int key, std::uint32_t keyData)
{
    if (Mode)
        Mode->KeyDown(key, keyData);
}

void TMolLocalHandler::KeyUp(int key, std::uint32_t keyData)
{
    if (Mode)
        Mode->KeyUp(key, keyData);
}

void TMolLocalHandler::DrawFeedback(TGraphPort& port)
{
    if (Mode)
        Mode->DrawFeedback(port);
}

void TMolLocalHandler::EraseFeedback(TGraphPort& port)
{
    if (Mode)
        Mode->EraseFeedback(port);
}

bool TMolLocalHandler::MayWorkWhileIdle() const
{
    return EditHandler().Picture && !EditHandler().IsTracking() && !RunningCommand;
}

void TMolLocalHandler::IdleUpdate()
{
    if (!MayWorkWhileIdle())
        return;
    if (IsActiveHandler() && (std::exchange(StatusRefreshDue, false) || RingRecomputeDue))
        SendInterfaceCommand(micUpdateFormulaLine);
    m_backgroundWork->Step();
}

bool TMolLocalHandler::HasPendingIdleWork()
{
    return MayWorkWhileIdle() && m_backgroundWork->IsPending();
}

// The cursor

void TMolLocalHandler::BeginWaitCursor()
{
    CursorOverride = WaitCursor;
    gui::SetCursor(gui::IDC_WAIT);
}

void TMolLocalHandler::ShowArrowCursor()
{
    CursorOverride = 0;
    gui::SetCursor(gui::IDC_ARROW);
}

void TMolLocalHandler::EndWaitCursor()
{
    // The edit handler leaves the cursor alone while the mouse is elsewhere.
    if (std::exchange(CursorOverride, NoCursorOverride) == WaitCursor)
        gui::SetCursor(gui::IDC_ARROW);
    EditHandler().UpdateCursor();
}

// What the editor asks of every local handler

bool TMolLocalHandler::IsSelectionlessMode() const
{
    using namespace MolCommand;
    static constexpr TRange modes[] = {{IncrementCharge, DecrementCharge},
                                       ChangePosition,
                                       EditLabel,
                                       ManualNumbering,
                                       DrawingTools,
                                       {Queries.First, AtomPropertyButtons.Last},
                                       RGroupLabels,
                                       {Radicals.First, ReactionSpare}};
    return std::ranges::any_of(modes, [this](TRange range) { return range.Contains(CurrentCommand); });
}

bool TMolLocalHandler::GetSelectionBounds(TRect& bounds)
{
    bounds = SelectionBounds();
    return graphics::BoundsSet(bounds);
}

bool TMolLocalHandler::IsSelectionEmpty()
{
    return IsSelectionlessMode() ||
           (GraphicSelector.IsEmpty() && std::ranges::none_of(Structures(), &TEdMol::HasSelectedParts));
}

void TMolLocalHandler::CopySelection(TPicture& target)
{
    if (Mode)
        Mode->CopySelectionTo(target, false);
}

bool TMolLocalHandler::PasteFrom(TPicture& source)
{
    const TStructureList structures = StructuresOf(source);
    if (!Mode || structures.empty() || std::ssize(structures) != source.Count() || structures.front()->IsEmpty())
        return false;

    EnterSelectMode();
    SelectNone();
    const int first = Picture().Count();
    Picture().AppendCopiesOf(source);
    SelectObjects(first, Picture().Count() - first);
    StartPlacing(false);

    EditHandler().UpdateCommandStates();
    NotifyInterface();
    SendInterfaceCommand(document::ifcCheckCommand, MolCommand::Paste, true);
    Pasted = true;
    return true;
}

void TMolLocalHandler::StartPlacing(bool restyle)
{
    AnchorAtom = FirstSelectedAtom();
    AnchorObject = nullptr;
    const TFlagScope styles(RestyleTemplates, RestyleTemplates && restyle);
    SwitchMode(TModeSwitch::PlaceStructure);
}

void TMolLocalHandler::ChangeSelection(const std::function<void()>& change)
{
    EraseMarks();
    change();
    UpdateHotObject(false);
    DrawMarks();
    EditHandler().UpdateCommandStates();
    SendInterfaceCommand(micSelectionChanged);
    StatusRefreshDue = true;
}

void TMolLocalHandler::SelectNone()
{
    ChangeSelection([this] { ClearStateBits(SelectedOrSaved); });
}

void TMolLocalHandler::SelectRange(int first, int count)
{
    if (IsSelectionlessMode())
        return;
    ChangeSelection([&] { SelectObjects(first, count); });
    SendInterfaceCommand(micUpdateCommandStates);
}

void TMolLocalHandler::HandOverSelection(TObjectList& objects)
{
    std::ranges::copy_if(Structures(), std::back_inserter(objects), &TEdMol::HasSelectedParts);
    GraphicSelector.HandOver(objects);
}

void TMolLocalHandler::TakeOverSelection(const TObjectList& objects)
{
    if (IsSelectionlessMode())
        return;
    ChangeSelection([&] {
        for (TGraphObject* object : objects)
            Select(*object);
    });
    SendInterfaceCommand(micUpdateCommandStates);
}

void TMolLocalHandler::DeleteSelected()
{
    if (Mode && !IsSelectionEmpty()) {
        UndoHandler.RecordAllSelectable(MolAction::Delete);
        EraseMarks();
        ForgetHotObject();
        Mode->DeleteSelection();
        UpdateHotObject(false);
        DrawMarks();
    }
    EditHandler().UpdateCommandStates();
    NotifyInterface();
    RingRecomputeDue = true;
}

void TMolLocalHandler::EnterSelectMode()
{
    HandleCommand(MolCommand::SelectMove);
}

} // namespace qor::editor
