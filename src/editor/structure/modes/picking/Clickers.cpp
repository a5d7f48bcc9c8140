#include "editor/structure/modes/picking/Clickers.h"

#include "chemobjects/editing/Selection.h"
#include "editor/structure/handler/MolLocalHandler.h"

namespace qor::editor {

using namespace chemobjects;

namespace {

TEdObject* PartOf(const THit& hit)
{
    return hit.Atom ? static_cast<TEdObject*>(hit.Atom) : hit.Bond;
}

std::vector<TEdAtom*> AtomsOf(const THit& hit)
{
    if (hit.Bond)
        return {&hit.Bond->Atom1(), &hit.Bond->Atom2()};
    return hit.Atom ? std::vector{hit.Atom} : std::vector<TEdAtom*>{};
}

} // namespace

void SelectAtomOrBond(const THit& hit)
{
    for (TEdAtom* atom : AtomsOf(hit))
        atom->SelectWithBonds(StateBit::Selected);
}

void DeselectAtomOrBond(const THit& hit)
{
    for (TEdAtom* atom : AtomsOf(hit))
        atom->ClearWithBonds(StateBit::Saved | StateBit::Selected | StateBit::Marked);
}

TClicker::TClicker(TModeHandler& mode, TWholeStructure whole) : m_mode(mode), m_owner(mode.Owner), m_whole(whole) {}

TClicker::TTarget TClicker::TargetAtPress() const
{
    const THit part = m_owner.HitTest(m_mode.BandAnchor);
    return {part, part ? nullptr : m_owner.HitTestGraphics(m_mode.BandAnchor)};
}

bool TClicker::IsSelected(const TTarget& target) const
{
    return target.Part ? PartOf(target.Part)->IsSelectedOrSaved() : m_owner.GraphicSelector.Contains(target.Object);
}

void TClicker::Add(const TTarget& target)
{
    m_owner.GraphicSelector.Add(target.Object);
    SelectAtomOrBond(target.Part);
}

void TClicker::SelectOnly(const TTarget& target, bool wholeStructure)
{
    m_owner.ClearSelection();
    if (wholeStructure && target.Part)
        PartOf(target.Part)->Structure().SetStateBits(StateBit::Selected);
    else
        Add(target);
}

void TClicker::ButtonUp()
{
    if (!std::exchange(m_mode.Pressed, false) || m_mode.HasLeftAnchor())
        return m_mode.TrackHotObject();
    m_owner.ClearHotObject();
    m_owner.EraseMarks();
    if (!ClickObject())
        ClickEmpty();
    m_mode.ApplyPick();
    m_mode.PickHotObject();
    m_owner.DrawMarks();
}

bool TClicker::ClickObject()
{
    const TTarget target = TargetAtPress();
    if (!target)
        return false;
    const bool selected = IsSelected(target);
    Picked = !m_mode.ShiftOnly();
    m_owner.OverSelection = Picked || !selected;
    if (Picked) {
        if (!selected)
            SelectClicked(target);
    } else if (selected) {
        DeselectAtomOrBond(target.Part);
        m_owner.GraphicSelector.Remove(target.Object);
    } else {
        Add(target);
    }
    return true;
}

void TClicker::SelectClicked(const TTarget& target)
{
    const bool whole = m_whole == TWholeStructure::OnClick;
    SelectOnly(target, whole);
    m_mode.DeselectOnFinish = whole && target.Part;
}

void TClicker::ClickEmpty()
{
    constexpr int ReachInTolerances = 32;
    if (!m_mode.ShiftHeld() && (m_mode.HadSelection || !m_owner.GraphicSelector.IsEmpty()))
        return m_owner.ClearSelection();

    const auto [structure, distance] = m_mode.NearestStructure(m_mode.BandCorner);
    if (!structure)
        return;
    if (structure->HasSelectedParts())
        structure->ClearStateBits(StateBit::Selected | StateBit::Marked);
    else if (distance > ReachInTolerances * m_mode.EditHandler().HitTolerance())
        SelectAllMolecules(m_mode.Picture());
    else
        structure->SetStateBits(StateBit::Selected);
}

bool TClicker::PressSelect()
{
    const TTarget target = TargetAtPress();
    if (!target || IsSelected(target))
        return false;
    m_owner.ClearHotObject();
    m_owner.EraseMarks();
    m_owner.OverSelection = true;
    m_mode.DeselectOnFinish = !m_mode.ShiftOnly();
    if (m_mode.ShiftOnly())
        Add(target);
    else
        SelectOnly(target, m_whole == TWholeStructure::OnDrag);
    m_mode.PickHotObject();
    m_owner.DrawMarks();
    return true;
}

void TDeleteClicker::SelectClicked(const TTarget& target)
{
    m_owner.ClearSelection();
    m_owner.GraphicSelector.Add(target.Object);
    if (target.Part)
        PartOf(target.Part)->SetStateBits(StateBit::Selected);
}

TFlipClicker::TFlipClicker(TModeHandler& mode, bool bondOnly)
    : TClicker(mode, TWholeStructure::OnClick), m_bondOnly(bondOnly)
{}

void TFlipClicker::SelectClicked(const TTarget& target)
{
    if (!m_bondOnly || !target.Part.Bond || !PickBondAlone(*target.Part.Bond))
        TClicker::SelectClicked(target);
}

bool TFlipClicker::PickBondAlone(TEdBond& bond)
{
    BondPickedAlone = bond.Atom1().IsSelected() || bond.Atom2().IsSelected();
    if (BondPickedAlone)
        bond.SetStateBits(StateBit::Selected);
    return BondPickedAlone;
}

} // namespace qor::editor
