#include "editor/structure/undo/MolActions.h"

#include "chemobjects/model/BondCrossings.h"
#include "chemobjects/model/Monomer.h"
#include "editor/structure/StructureParts.h"
#include "editor/structure/handler/MolLocalHandler.h"
#include "lib/core/ResourceStrings.h"

namespace qor::editor {

using namespace chemobjects;
using TSelectorSet = document::TGraphObjSelector::TSet;

namespace {

std::vector<int> SelectedStructureIndexes(const TMolLocalHandler& handler)
{
    std::vector<int> indexes;
    for (int next = 0; handler.NextStructure(next, true);)
        indexes.push_back(next - 1);
    return indexes;
}

std::vector<int> SelectedObjectIndexes(const TMolLocalHandler& handler)
{
    std::vector<int> indexes = SelectedStructureIndexes(handler);
    std::ranges::copy(handler.GraphicSelector.SaveIndexes(TSelectorSet::Selected), std::back_inserter(indexes));
    return indexes;
}

/// The atom stays selected, or not, as it is now.
void RestoreAtom(TEdAtom& atom, const TEdAtom& kept, TRect& changed)
{
    const std::uint8_t state = atom.State;
    atom.Refresh(&changed);
    atom.Assign(kept);
    atom.State = state;
    atom.Modified = true;
}

} // namespace

TBaseMolActionInfo::TBaseMolActionInfo(TMolLocalHandler& handler, int action)
    : TBaseActionInfo(*handler.EditHandler().ActionList(), &handler), Handler(handler),
      ModeCommand(handler.CurrentCommand), Action(action)
{
    Caption = core::LoadStringRes(MolAction::CaptionBase + action);
}

TPicture& TBaseMolActionInfo::Picture() const
{
    return Handler.Picture();
}

void TBaseMolActionInfo::Keep(const TGraphObject* object)
{
    TPicture& snapshot = EnsureSnapshot();
    if (!object || !snapshot.AddObject(object->Clone(&snapshot)))
        Fail();
}

TGraphObject* TBaseMolActionInfo::InsertKept(int keptIndex, int index, TRect& changed) const
{
    auto copy = Snapshot()->ObjectAt(keptIndex)->Clone(&Picture());
    TGraphObject* object = Picture().InsertObjectAt(std::min(index, Picture().Count()), std::move(copy));
    if (TEdMol* structure = AsStructure(object))
        structure->ClearStateBits(StateBit::Marked | StateBit::Changed);
    if (object)
        Widen(&changed, object->GetBounds());
    return object;
}

void TBaseMolActionInfo::RemoveObject(int index, TRect& changed) const
{
    TGraphObject* object = Picture().ObjectAt(index);
    if (!object)
        return;
    Widen(&changed, object->GetBounds());
    for (TEdMol* structure : StructuresIn(*object))
        RecomputeCrossings(*structure, changed);
    Handler.RemoveGraphicObject(*object);
}

std::vector<int> TBaseMolActionInfo::SelectedGraphics() const
{
    return Handler.GraphicSelector.SaveIndexes(TSelectorSet::Selected);
}

void TBaseMolActionInfo::SelectGraphics(const std::vector<int>& indexes) const
{
    Handler.GraphicSelector.RestoreIndexes(TSelectorSet::Selected, indexes);
}

bool TBaseMolActionInfo::RestoreView()
{
    if (!TBaseActionInfo::RestoreView())
        return false;
    if (Handler.CurrentCommand != ModeCommand) {
        const TFlagScope quiet(Handler.QuietSwitch);
        Handler.HandleCommand(ModeCommand);
    }
    Restore([this](TRect& changed) { Apply(changed); });
    return true;
}

void TBaseMolActionInfo::Restore(const std::function<void(TRect&)>& change)
{
    Handler.DropModeHotObject(true);
    Handler.HideMarks();
    Handler.AnchorAtom = nullptr;
    Handler.AnchorObject = nullptr;

    TRect changed = graphics::EmptyBounds;
    Widen(&changed, Picture().LinkedObjects.GetBounds());
    change(changed);
    // Atoms carry their repeat units, so the brackets come back with them.
    ResetMonomers(Picture());
    Widen(&changed, Picture().LinkedObjects.GetBounds());
    Handler.InvalidateCrossingsOfChanged(changed);
    if (Handler.IsSelectionlessMode() || ModeCommand == MolCommand::PasteTemplate)
        Handler.ClearStateBits(SelectedOrSaved | StateBit::Toggled(SelectedOrSaved));

    if (Handler.Mode && changed.Right == Everything.Right)
        Handler.Mode->InvalidateAll();
    else if (Handler.Mode)
        Handler.Mode->InvalidateGrown(changed);

    Handler.UpdateHotObject(false);
    Handler.ShowMarks();
    Handler.RequestRingRecompute();
    Handler.NotifyInterface();
}

// All structures, all objects

TStoreAllInfo::TStoreAllInfo(TMolLocalHandler& handler, int action) : TBaseMolActionInfo(handler, action)
{
    for (int next = 0; const TEdMol* structure = handler.NextStructure(next, false);) {
        Keep(structure);
        m_indexes.push_back(next - 1);
    }
}

std::unique_ptr<TBaseActionInfo> TStoreAllInfo::Perform()
{
    return std::make_unique<TStoreAllInfo>(Handler, Action);
}

void TStoreAllInfo::Apply(TRect& changed)
{
    for (TEdMol* structure : Handler.Structures())
        Picture().DeleteObject(structure);
    for (int kept = 0; const int index : m_indexes)
        InsertKept(kept++, index, changed);
    ForEachSelectedBond(Handler.Structures(), [](TEdBond& bond) {
        if (!bond.Atom1().IsSelected() || !bond.Atom2().IsSelected())
            bond.ClearStateBits(StateBit::Selected);
    });
    changed = Everything;
}

TTotalStoreInfo::TTotalStoreInfo(TMolLocalHandler& handler, int action)
    : TBaseMolActionInfo(handler, action), m_selectedGraphics(SelectedGraphics())
{
    EnsureSnapshot();
    for (const TGraphObject* object : Picture().Objects)
        Keep(object);
}

std::unique_ptr<TBaseActionInfo> TTotalStoreInfo::Perform()
{
    return std::make_unique<TTotalStoreInfo>(Handler, Action);
}

void TTotalStoreInfo::Apply(TRect& changed)
{
    Handler.ClearStateBits(SelectedOrSaved);
    Picture().Clear();
    for (int index = 0; index < Snapshot()->Count(); ++index)
        InsertKept(index, index, changed);
    SelectGraphics(m_selectedGraphics);
    changed = Everything;
}

// One object

TNewAloneObjectInfo::TNewAloneObjectInfo(TMolLocalHandler& handler, int action, int index)
    : TBaseMolActionInfo(handler, action), m_index(index)
{}

std::unique_ptr<TBaseActionInfo> TNewAloneObjectInfo::Perform()
{
    return std::make_unique<TDeleteAloneObjectInfo>(Handler, Action, m_index);
}

void TNewAloneObjectInfo::Apply(TRect& changed)
{
    RemoveObject(m_index, changed);
}

TDeleteAloneObjectInfo::TDeleteAloneObjectInfo(TMolLocalHandler& handler, int action, int index)
    : TBaseMolActionInfo(handler, action), m_index(index)
{
    Keep(Picture().ObjectAt(index));
}

std::unique_ptr<TBaseActionInfo> TDeleteAloneObjectInfo::Perform()
{
    return std::make_unique<TNewAloneObjectInfo>(Handler, Action, m_index);
}

void TDeleteAloneObjectInfo::Apply(TRect& changed)
{
    if (TGraphObject* object = InsertKept(0, m_index, changed); !AsStructure(object))
        Handler.GraphicSelector.Add(object);
}

// The selected objects

TStorePSInfo::TStorePSInfo(TMolLocalHandler& handler, int action)
    : TStorePSInfo(handler, action, SelectedStructureIndexes(handler))
{}

TStorePSInfo::TStorePSInfo(TMolLocalHandler& handler, int action, std::vector<int> indexes)
    : TBaseMolActionInfo(handler, action), m_indexes(std::move(indexes))
{
    for (const int index : m_indexes)
        Keep(Picture().ObjectAt(index));
}

std::unique_ptr<TBaseActionInfo> TStorePSInfo::Perform()
{
    return std::make_unique<TStorePSInfo>(Handler, Action, m_indexes);
}

void TStorePSInfo::Apply(TRect& changed)
{
    Handler.ClearStateBits(SelectedOrSaved);
    for (int kept = 0; const int index : m_indexes) {
        RemoveObject(index, changed);
        InsertKept(kept++, index, changed);
    }
}

TStorePSWithGraphInfo::TStorePSWithGraphInfo(TMolLocalHandler& handler, int action)
    : TStorePSInfo(handler, action, SelectedObjectIndexes(handler))
{}

TStorePSWithGraphInfo::TStorePSWithGraphInfo(TMolLocalHandler& handler, int action, std::vector<int> indexes)
    : TStorePSInfo(handler, action, std::move(indexes))
{}

std::unique_ptr<TBaseActionInfo> TStorePSWithGraphInfo::Perform()
{
    return std::make_unique<TStorePSWithGraphInfo>(Handler, Action, m_indexes);
}

void TStorePSWithGraphInfo::Apply(TRect& changed)
{
    TStorePSInfo::Apply(changed);
    SelectGraphics(m_selectedGraphics);
}

// One atom, one bond

TPartPlace TPartPlace::Of(const TEdObject& part, const TPicture& picture)
{
    return {picture.IndexOf(&part.Structure()), part.Index()};
}

TEdAtom* TPartPlace::AtomIn(const TPicture& picture) const
{
    const TEdMol* structure = AsStructure(picture.ObjectAt(Structure));
    return structure ? structure->AtomAt(Index) : nullptr;
}

TEdBond* TPartPlace::BondIn(const TPicture& picture) const
{
    const TEdMol* structure = AsStructure(picture.ObjectAt(Structure));
    return structure ? structure->BondAt(Index) : nullptr;
}

TStoreAtomInfo::TStoreAtomInfo(TMolLocalHandler& handler, int action, const TEdAtom& atom)
    : TBaseMolActionInfo(handler, action), m_place(TPartPlace::Of(atom, Picture())),
      m_kept(&TEdAtom::CreateCopy(atom, EnsureSnapshot().Emplace<TEdMol>()))
{}

std::unique_ptr<TBaseActionInfo> TStoreAtomInfo::Perform()
{
    const TEdAtom* atom = m_place.AtomIn(Picture());
    return atom ? std::make_unique<TStoreAtomInfo>(Handler, Action, *atom) : nullptr;
}

void TStoreAtomInfo::Apply(TRect& changed)
{
    if (TEdAtom* atom = m_place.AtomIn(Picture())) {
        RestoreAtom(*atom, *m_kept, changed);
        atom->Refresh(&changed);
    }
}

TStoreAtomInManualNumInfo::TStoreAtomInManualNumInfo(TMolLocalHandler& handler, int action, const TEdAtom& atom,
                                                     TManualNumOptions options, bool step)
    : TStoreAtomInfo(handler, action, atom), m_options(std::move(options)), m_step(step)
{}

std::unique_ptr<TBaseActionInfo> TStoreAtomInManualNumInfo::Perform()
{
    const TEdAtom* atom = m_place.AtomIn(Picture());
    return atom ? std::make_unique<TStoreAtomInManualNumInfo>(Handler, Action, *atom, m_options, !m_step) : nullptr;
}

void TStoreAtomInManualNumInfo::Apply(TRect& changed)
{
    TStoreAtomInfo::Apply(changed);
    if (TManualNumOptions* options = Handler.Mode ? Handler.Mode->NumberingOptions() : nullptr) {
        *options = m_options;
        if (m_step)
            options->Step();
    }
}

TStoreBondInfo::TStoreBondInfo(TMolLocalHandler& handler, int action, const TEdBond& bond)
    : TBaseMolActionInfo(handler, action), m_place(TPartPlace::Of(bond, Picture())), m_firstAtom(bond.Atom1().Index())
{
    TEdMol& holder = EnsureSnapshot().Emplace<TEdMol>();
    TEdAtom& first = TEdAtom::CreateCopy(bond.Atom1(), holder);
    m_kept = &TEdBond::CreateCopy(bond, first, TEdAtom::CreateCopy(bond.Atom2(), holder));
}

std::unique_ptr<TBaseActionInfo> TStoreBondInfo::Perform()
{
    const TEdBond* bond = m_place.BondIn(Picture());
    return bond ? std::make_unique<TStoreBondInfo>(Handler, Action, *bond) : nullptr;
}

void TStoreBondInfo::Apply(TRect& changed)
{
    TEdBond* bond = m_place.BondIn(Picture());
    if (!bond)
        return;
    if (bond->Atom1().Index() != m_firstAtom)
        bond->Reverse();
    RestoreAtom(bond->Atom1(), m_kept->Atom1(), changed);
    RestoreAtom(bond->Atom2(), m_kept->Atom2(), changed);

    static_cast<TBondProperties&>(*bond) = *m_kept;
    bond->Scale = m_kept->Scale;
    bond->SetStyle(m_kept->Style());
    bond->Refresh(&changed);
    bond->Modified = true;
}

// A move

TSimpleMoveInfo::TSimpleMoveInfo(TMolLocalHandler& handler, int action)
    : TBaseMolActionInfo(handler, action), m_selection(Picture()), m_selectedGraphics(SelectedGraphics())
{
    m_selection.Save();
    if (const TEdAtom* atom = handler.FirstSelectedAtom())
        m_atom = TPartPlace::Of(*atom, Picture());
    KeepPosition();
}

TSimpleMoveInfo::TSimpleMoveInfo(const TSimpleMoveInfo& source, TMolLocalHandler& handler)
    : TBaseMolActionInfo(handler, source.Action), m_selection(Picture()), m_selectedGraphics(source.m_selectedGraphics),
      m_atom(source.m_atom)
{
    m_selection.CopyFrom(source.m_selection);
    KeepPosition();
}

std::optional<TRPoint> TSimpleMoveInfo::ReferencePosition() const
{
    if (const TEdAtom* atom = m_atom.AtomIn(Picture()))
        return atom->Point();
    const TGraphObject* object = m_selectedGraphics.empty() ? nullptr : Picture().ObjectAt(m_selectedGraphics.front());
    return object ? std::optional(object->GetFrame().TopLeft()) : std::nullopt;
}

void TSimpleMoveInfo::KeepPosition()
{
    const auto position = ReferencePosition();
    if (!position)
        Fail();
    m_position = *position;
}

std::unique_ptr<TBaseActionInfo> TSimpleMoveInfo::Perform()
{
    return std::make_unique<TSimpleMoveInfo>(*this, Handler);
}

void TSimpleMoveInfo::Apply(TRect& changed)
{
    const auto position = ReferencePosition();
    if (!position)
        return;
    const auto addSelection = [&] {
        TRect bounds;
        Handler.ChangedBounds(bounds, true, false);
        graphics::UnionBounds(changed, bounds);
    };
    TTotalSelectionColl selection(Picture());
    selection.CopyFrom(m_selection);
    Handler.ClearStateBits(SelectedOrSaved);
    selection.Restore();
    SelectGraphics(m_selectedGraphics);

    addSelection();
    Handler.MoveSelectionBy(m_position.X - position->X, m_position.Y - position->Y);
    Handler.RelayoutSelectedLabels();
    addSelection();
    if (Handler.Mode) {
        Handler.Mode->RebuildNeighbourLists(changed);
        Handler.Mode->RefreshChangedSurroundings(changed);
    }
}

// Notes

void TMolsCollectInfo::Note(TNoteKind kind, int index)
{
    const TGraphObject* object = Picture().ObjectAt(index);
    if (!object)
        return;
    if (kind != TNoteKind::Added)
        Keep(object);
    m_notes.push_back({kind, index});
}

std::unique_ptr<TBaseActionInfo> TMolsCollectInfo::Perform()
{
    if (IsEmpty() || EditHandler().Document != Document)
        return nullptr;
    auto inverse = std::make_unique<TMolsCollectInfo>(Handler, Action);
    Restore([&](TRect& changed) { Revert(*inverse, changed); });
    return inverse;
}

void TMolsCollectInfo::Revert(TMolsCollectInfo& inverse, TRect& changed) const
{
    int kept = Snapshot() ? Snapshot()->Count() : 0;
    for (auto note = m_notes.rbegin(); note != m_notes.rend(); ++note) {
        const auto [kind, index] = *note;
        if (kind != TNoteKind::Removed) {
            inverse.Note(kind == TNoteKind::Added ? TNoteKind::Removed : TNoteKind::Changed, index);
            RemoveObject(index, changed);
        }
        if (kind != TNoteKind::Added)
            InsertKept(--kept, index, changed);
        if (kind == TNoteKind::Removed)
            inverse.Note(TNoteKind::Added, index);
    }
}

} // namespace qor::editor
