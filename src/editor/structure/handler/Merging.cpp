// How a `TMolLocalHandler` merges atoms that are dropped on others.

#include "chemobjects/model/BondCrossings.h"
#include "chemobjects/model/Monomer.h"
#include "editor/structure/StructureParts.h"
#include "editor/structure/handler/MolLocalHandler.h"
#include "graphics/geometry/Points.h"

namespace qor::editor {

using namespace chemobjects;
using graphics::RealPointToPoint;

namespace {

/// The atoms that a dragged one may merge with.
class TMergeCandidates
{
public:
    TMergeCandidates(const TMolLocalHandler& handler, const TPicture& picture)
        : m_reach(picture.Resolution() / ReachesPerInch)
    {
        using namespace MolCommand;
        const int command = handler.CurrentCommand;
        m_ownStructureOnly =
            command == BondHorizontal || command == BondVertical || command == FlipOnBond || command == DrawChains;
        if (handler.RunningCommand || command == Rotate3D || command == RotateResize || command == EditLabel)
            return;
        ForEachAtom(StructuresOf(picture), [this](TEdAtom& atom) {
            if (!atom.IsSelected())
                m_atoms.push_back(&atom);
        });
    }

    TEdAtom* Find(TPoint point, const TEdMol& structure, bool box) const
    {
        const TRect square = TRect::At(point, {}).Inflated(m_reach, m_reach);
        for (TEdAtom* atom : m_atoms)
            if (!m_ownStructureOnly || &atom->Structure() == &structure)
                if (box ? square.Contains(RealPointToPoint(atom->Point())) : atom->HitTest(point))
                    return atom;
        return nullptr;
    }

    TEdAtom* FindFor(const TEdAtom& dragged, bool box) const
    {
        return Find(RealPointToPoint(dragged.Point()), dragged.Structure(), box);
    }

private:
    static constexpr int ReachesPerInch = 70;

    int m_reach;
    bool m_ownStructureOnly = false;
    std::vector<TEdAtom*> m_atoms;
};

/// The first of them, unless a later one is selected and would not lower the order to single.
TEdBond& BondToKeep(std::vector<TEdBond*> parallel)
{
    std::ranges::sort(parallel, {}, &TEdBond::Index);
    TEdBond& first = *parallel.front();
    for (TEdBond* later : std::span(parallel).subspan(1))
        if (later->IsSelected() && (later->Kind != TBondKind::Single || first.Kind == TBondKind::Single))
            return *later;
    return first;
}

/// Some bonds that join the atom to one and the same neighbour; none when there are no such.
std::vector<TEdBond*> ParallelBondsAt(const TEdAtom& atom)
{
    for (const TEdBond* bond : atom.Bonds()) {
        std::vector<TEdBond*> parallel;
        std::ranges::copy_if(atom.Bonds(), std::back_inserter(parallel),
                             [&](const TEdBond* other) { return other->Touches(bond->OtherAtom(atom)); });
        if (parallel.size() > 1)
            return parallel;
    }
    return {};
}

void LowerOrderToFit(TEdBond& bond, TRect& changed)
{
    while (bond.IsSelected() && (bond.Kind == TBondKind::Double || bond.Kind == TBondKind::Triple) &&
           !(bond.Atom1().ComputeHydrogens() && bond.Atom2().ComputeHydrogens())) {
        bond.SetKind(bond.Kind == TBondKind::Triple ? TBondKind::Double : TBondKind::Single, &changed);
        bond.MarkChanged();
    }
}

} // namespace

TEdAtom* TMolLocalHandler::FindMergeTarget(TPoint point, const TEdMol& structure, const TPicture& picture,
                                           bool box) const
{
    return TMergeCandidates(*this, picture).Find(point, structure, box);
}

void TMolLocalHandler::FindMergeTargets(TPicture& dragged, const TPicture& checked, TEdAtom* atom, bool box)
{
    ClearMergeTargets(dragged);
    const TMergeCandidates candidates(*this, checked);
    const TStructureList structures = StructuresOf(dragged);

    TEdAtom* target = atom;
    const TEdAtom* touching = nullptr;
    ForEachSelectedAtom(atom ? StructuresOf(checked) : structures, [&](const TEdAtom& selected) {
        if (touching)
            return;
        if (atom ? atom->HitTest(RealPointToPoint(selected.Point())) : !!(target = candidates.FindFor(selected, box)))
            touching = &selected;
    });
    if (!target)
        return;

    const TRPoint shift = touching ? target->Point() - touching->Point() : TRPoint();
    ForEachSelectedAtom(structures, [&](TEdAtom& selected) {
        selected.MoveTo(selected.Point() + shift);
        selected.MergeTarget = candidates.FindFor(selected, true);
    });
}

void TMolLocalHandler::SnapToMergeTargets(bool box)
{
    FindMergeTargets(Picture(), Picture(), nullptr, box);
}

void TMolLocalHandler::ClearMergeTargets(const TPicture& picture)
{
    ForEachAtom(StructuresOf(picture), [](TEdAtom& atom) { atom.MergeTarget = nullptr; });
}

void TMolLocalHandler::MergeDroppedAtoms(TRect& changed)
{
    std::vector<TEdAtom*> dropped;
    ForEachAtom(Structures(), [&](TEdAtom& atom) {
        if (atom.MergeTarget)
            dropped.push_back(&atom);
    });

    if (!dropped.empty()) {
        const TEdAtom* lowest = std::ranges::min(dropped, {}, [](const TEdAtom* atom) { return atom->MergeTarget->Z; });
        const float drop = lowest->Z - lowest->MergeTarget->Z;
        ForEachSelectedAtom(Structures(), [drop](TEdAtom& atom) { atom.Z -= drop; });

        std::vector<TEdAtom*> targets;
        for (TEdAtom* atom : dropped)
            MergeInto(*targets.emplace_back(atom->MergeTarget), *atom, changed);
        DropDuplicateBonds(targets, changed);
        ResetMonomers(Picture());
        NewRingBondsPossible = LostRingBondsPossible = true;
    }
    ForEachSelectedAtom(Structures(), [&](TEdAtom& atom) { atom.Refresh(&changed); });
}

void TMolLocalHandler::MergeInto(TEdAtom& target, TEdAtom& dropped, TRect& changed)
{
    TEdBond* between = FindEdBond(target, dropped);
    for (TEdAtom* atom : {&target, &dropped}) {
        atom->Refresh(&changed);
        if (between || target.Element != dropped.Element)
            InvalidateRingsOfAtom(*atom, changed);
    }
    if (between) {
        RemoveBondCrossings(*between, changed);
        ForgetPart(*between);
    }
    ForgetPart(dropped);
    MergeAtoms(target, dropped);
    target.MarkChanged();
}

void TMolLocalHandler::DropDuplicateBonds(std::span<TEdAtom* const> atoms, TRect& changed)
{
    std::vector<TEdBond*> keptBonds;
    for (const TEdAtom* atom : atoms) {
        for (auto parallel = ParallelBondsAt(*atom); !parallel.empty(); parallel = ParallelBondsAt(*atom)) {
            TEdBond& kept = *keptBonds.emplace_back(&BondToKeep(parallel));
            std::erase(parallel, &kept);
            for (TEdBond* bond : parallel) {
                InvalidateRingsOfBond(*bond, changed);
                RemoveBondCrossings(*bond, changed);
                ForgetPart(*bond);
                bond->Structure().RemoveBond(*bond);
            }
            kept.Refresh(&changed);
            kept.MarkChanged();
        }
    }

    // Fusing a ring may overfill the shared atoms: the shared bond gives way first, then the bonds that came along.
    for (TEdBond* kept : keptBonds) {
        LowerOrderToFit(*kept, changed);
        for (TEdAtom* end : EndsOf(*kept)) {
            end->MarkChanged();
            for (TEdBond* bond : end->Bonds())
                LowerOrderToFit(*bond, changed);
        }
    }
}

} // namespace qor::editor
