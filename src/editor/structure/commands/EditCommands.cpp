#include "editor/structure/commands/EditCommands.h"

#include "chemobjects/Messages.h"
#include "chemobjects/editing/Cleaning.h"
#include "chemobjects/editing/Selection.h"
#include "chemobjects/model/BondCrossings.h"
#include "chemobjects/model/Monomer.h"
#include "chemobjects/styles/Preferences.h"
#include "controls/dialogs/InputDialog.h"
#include "editor/structure/StructureHooks.h"
#include "editor/structure/StructureParts.h"
#include "editor/structure/ToolTable.h"
#include "editor/structure/handler/MolLocalHandler.h"
#include "lib/window/Application.h"
#include "lib/window/ScopeExit.h"
#include "lib/window/messages/MessageBoxes.h"

namespace qor::editor {

using namespace chemobjects;
using namespace graphics;

namespace {

constexpr int CannotRemoveHydrogens = 8015;
constexpr int UntypicalHydrogens = 8118;

// The tags by which a number of the library finds its way back to an atom of the picture.
constexpr int MoleculeNumberTag = 1;
constexpr int PictureNumberTag = 2;

/// Nothing when the structure cannot be converted or the library has no answer.
std::optional<std::vector<TAtomNumber>> AskLibraryForNumbers(TEdMol& structure)
{
    std::optional<molecule::TEdMolecule> converted;
    try {
        converted = CreateFromEdMolWhole(structure, true);
        return StructureHooks().NumberAtoms(*converted);
    } catch (const std::exception&) {
        if (converted)
            ShowExternCommandError(window::MainWindowHandle());
        return std::nullopt;
    }
}

void SetNumber(TEdAtom& atom, std::string_view text, TRect& changed)
{
    constexpr std::size_t MaxLength = 255;
    Widen(&changed, atom.GetBounds());
    atom.SetNumberText(text.substr(0, MaxLength));
    if (!text.empty())
        SetAtomColor(atom, MolPref.NumberingColor, PartBit(TLabelPart::Numbering));
    atom.MarkChanged();
}

} // namespace

void AddEditCommands(TToolTable& table)
{
    using namespace MolCommand;
    table.AddCommand<TFlipSmallHandler>({FlipTopToBottom, FlipLeftToRight});
    table.AddCommand<TCleanHandler>(Clean);
    table.AddCommand<TAddAromaHandler>(ShowAromaticity);
    table.AddCommand<TDelAromaHandler>(HideAromaticity);
    table.AddCommand<TRemoveHHandler>(RemoveHydrogens);
    table.AddCommand<TChangeColorHandler>({ColorAtoms, ColorBonds});
    table.AddCommand<TExpandShorthandHandler>(ExpandShorthand);
    table.AddCommand<TBringBondHandler>({BondsToFront, BondsToBack});
    table.AddCommand<TAddMonomerHandler>(AddMonomer);
    table.AddCommand<TRemoveMonomerHandler>(MolCommand::RemoveMonomer);
    table.AddCommand<TAutoNumberingHandler>(AutoNumbering);
    table.AddCommand<TClearNumberingHandler>(ClearNumbering);
}

TSnapshotHandler::TSnapshotHandler(TMolLocalHandler& owner, int commandId, int action)
    : TSmallMultiHandler(owner, commandId), m_action(action)
{}

void TSnapshotHandler::ApplyToSelection(TRect& changed)
{
    Owner.UndoHandler.PrepareSnapshot(m_action);
    if (Change(changed))
        Owner.UndoHandler.CommitSnapshot();
    else
        Owner.UndoHandler.DiscardSnapshot();
}

// Layout

void TFlipSmallHandler::ApplyToSelection(TRect& changed)
{
    // In a mode without a selection, what the command has selected for itself does not count as one.
    if (MolPref.SelectGraphics && Owner.IsSelectionEmpty())
        Owner.UndoHandler.RecordWholePicture(MolAction::Flip);
    else
        Owner.UndoHandler.RecordSelection(MolAction::Flip);

    Owner.ChangedBounds(changed, true, false);
    Owner.FlipSelection(CommandId, nullptr, true);
    Owner.BeforeLabelMove();
    Owner.KeepSelectionOnPage(changed);
    Owner.AfterLabelMove();
}

void TCleanHandler::ApplyToSelection(TRect& changed)
{
    Owner.UndoHandler.RecordSnapshot(MolAction::Clean);
    Owner.BeginWaitCursor();
    Owner.ChangedBounds(changed, true, false);
    TRect cleaned = EmptyBounds;
    CleanSelectedStructures(Picture(), cleaned);
    UnionBounds(changed, cleaned);
    Owner.RefreshAromaticRings();
}

TCommandResult TCleanHandler::Execute()
{
    const TCommandResult result = TSmallMultiHandler::Execute();
    Owner.RequestRingRecompute();
    return result;
}

TCommandResult TBringBondHandler::Execute()
{
    if (!MolPref.CrossingsEnabled)
        return TCommandResult::Failed;

    const bool onTop = CommandId == MolCommand::BondsToFront;
    Owner.UndoHandler.RecordSnapshot(onTop ? MolAction::BondsToFront : MolAction::BondsToBack);
    ForEachSelectedBond(Owner.Structures(), [&](TEdBond& bond) {
        RemoveBondCrossings(bond, Owner.ChangedRect);
        SetCrossingLevel(bond, onTop);
    });
    CrossingsDue = true;
    return TCommandResult::Done;
}

// Aromaticity, hydrogens and shorthand

TAddAromaHandler::TAddAromaHandler(TMolLocalHandler& owner, int commandId)
    : TSnapshotHandler(owner, commandId, MolAction::ShowAromaticity)
{}

bool TAddAromaHandler::Change(TRect& changed)
{
    Owner.BeginWaitCursor();
    return AddAromaticCircles(Picture(), changed);
}

TDelAromaHandler::TDelAromaHandler(TMolLocalHandler& owner, int commandId)
    : TSnapshotHandler(owner, commandId, MolAction::HideAromaticity)
{}

bool TDelAromaHandler::Change(TRect& changed)
{
    return RemoveAromaticCircles(Picture(), changed);
}

TRemoveHHandler::TRemoveHHandler(TMolLocalHandler& owner, int commandId)
    : TSnapshotHandler(owner, commandId, MolAction::RemoveHydrogens)
{}

bool TRemoveHHandler::Change(TRect& changed)
{
    if (Owner.RemoveHydrogens(true, changed))
        return true;
    window::ErrorMessageBox({}, CannotRemoveHydrogens, UntypicalHydrogens);
    return false;
}

TCommandResult TExpandShorthandHandler::Execute()
{
    const bool selectedOnly = Owner.HasSelection();
    TEdAtom* atom = Owner.NextShorthandAtom(nullptr, selectedOnly);
    if (!atom || !Mode)
        return TCommandResult::Failed;

    const TWaitCursorScope busy(Owner);
    Owner.HideMarks();
    Owner.UndoHandler.RecordSnapshot(MolAction::ExpandShorthand);
    TRect changed = EmptyBounds;
    for (; atom; atom = Owner.NextShorthandAtom(atom, selectedOnly))
        atom->ExpandLabel(selectedOnly, &changed);
    Mode->FinishEdit(changed);
    Owner.ShowMarks();
    Owner.NewRingBondsPossible = Owner.RingRecomputeDue = true;
    return TCommandResult::Done;
}

// Colours

TCommandResult TChangeColorHandler::Execute()
{
    if (Owner.IsSelectionEmpty() || !Mode)
        return TCommandResult::Done;

    const TWaitCursorScope busy(Owner);
    Owner.HideMarks();
    Owner.UndoHandler.RecordSelection(MolAction::ChangeColor);

    const auto argument = static_cast<COLORREF>(Owner.CommandArgument);
    const bool none = argument == NoColorArgument;
    ColorParts(none ? BlackColor : argument);
    ColorGraphics(none ? BlackColor : argument, none);

    TRect changed;
    Owner.ChangedBounds(changed, true, false);
    Mode->FinishEdit(changed);
    Owner.ShowMarks();
    return TCommandResult::Done;
}

void TChangeColorHandler::ColorParts(COLORREF colour)
{
    if (CommandId == MolCommand::ColorAtoms)
        ForEachSelectedAtom(Owner.Structures(), [colour](TEdAtom& atom) { SetAtomColor(atom, colour); });
    else
        ForEachSelectedBond(Owner.Structures(), [colour](TEdBond& bond) { bond.SetColor(colour); });
}

void TChangeColorHandler::ColorGraphics(COLORREF colour, bool none)
{
    const auto inColor = [colour](auto record) {
        record.Color = colour;
        return record;
    };
    TGrBrushInfo noBrush = MixedBrushInfo;
    noBrush.Kind = TBrushKind::None;

    for (TGraphObject* object : Owner.GraphicSelector.Objects()) {
        if (CommandId == MolCommand::ColorAtoms) {
            object->SetStyleAttribute(none ? noBrush : inColor(MixedBrushInfo));
            object->SetStyleAttribute(inColor(MixedFontInfo));
        } else {
            object->SetStyleAttribute(inColor(MixedPenInfo));
        }
        object->Revalidate();
    }
}

// Repeat units

TAddMonomerHandler::TAddMonomerHandler(TMolLocalHandler& owner, int commandId)
    : TSnapshotHandler(owner, commandId, MolAction::AddMonomer)
{}

std::optional<std::string> TAddMonomerHandler::AskLabel()
{
    constexpr int BufferSize = 50;
    window::TOWLApplication& application = *window::OWLApplication();
    std::string label;
    auto& dialog = gui::Make<controls::TInputDialog>(application.GetMainWindow(), "New Monomer",
                                                     "Enter Monomer Label :", label, BufferSize);
    return application.ExecDialog(dialog) == gui::IDOK ? std::optional(label) : std::nullopt;
}

bool TAddMonomerHandler::Change(TRect& changed)
{
    const std::vector<TEdAtom*> atoms = SelectedAtoms(Picture());
    const auto label = atoms.empty() ? std::nullopt : AskLabel();
    if (!label)
        return false;

    auto monomer = std::make_unique<TMonomer>(HighestMonomerNumber(Picture()) + 1, &Picture());
    monomer->SetLabel(*label);
    for (TEdAtom* atom : atoms)
        monomer->AddAtom(*atom);
    Widen(&changed, Picture().LinkedObjects.Add(std::move(monomer))->GetBounds());
    ResetMonomers(Picture());
    return true;
}

TRemoveMonomerHandler::TRemoveMonomerHandler(TMolLocalHandler& owner, int commandId)
    : TSnapshotHandler(owner, commandId, MolAction::RemoveMonomer)
{}

bool TRemoveMonomerHandler::Change(TRect& changed)
{
    std::vector<TMonomer*> monomers = MonomersOf(Picture());
    std::erase_if(monomers, [](const TMonomer* monomer) { return !monomer->AtomsSelected(); });
    for (TMonomer* monomer : monomers) {
        Widen(&changed, monomer->GetBounds());
        RemoveMonomer(Picture(), *monomer);
    }
    return !monomers.empty();
}

// Numbers

TAutoNumberingHandler::TAutoNumberingHandler(TMolLocalHandler& owner, int commandId)
    : TSnapshotHandler(owner, commandId, MolAction::AutoNumbering)
{}

bool TAutoNumberingHandler::Change(TRect& changed)
{
    const TWaitCursorScope busy(Owner);
    NumberPictureAtoms(Picture(), PictureNumberTag);
    const window::TScopeExit clearTags([this] { ClearPictureAtomNumbers(Picture(), PictureNumberTag); });

    const auto combined = Owner.CombinedSelection(true);
    const auto numbers = combined ? AskLibraryForNumbers(*combined) : std::nullopt;
    if (!numbers)
        return false;

    for (const auto& [number, text] : *numbers) {
        const TEdAtom* copy = number >= 1 ? combined->FindAtomByTag(MoleculeNumberTag, number) : nullptr;
        TEdAtom* atom = copy ? FindPictureAtomByTag(Picture(), PictureNumberTag, copy->Tag(PictureNumberTag)) : nullptr;
        if (atom && !atom->IsBendPoint())
            SetNumber(*atom, text, changed);
    }
    return true;
}

TClearNumberingHandler::TClearNumberingHandler(TMolLocalHandler& owner, int commandId)
    : TSnapshotHandler(owner, commandId, MolAction::ClearNumbering)
{}

bool TClearNumberingHandler::Change(TRect& changed)
{
    bool cleared = false;
    ForEachSelectedAtom(Owner.Structures(), [&](TEdAtom& atom) {
        if (atom.ShowNumber || !atom.NumberText.empty()) {
            SetNumber(atom, {}, changed);
            cleared = true;
        }
    });
    return cleared;
}

} // namespace qor::editor
