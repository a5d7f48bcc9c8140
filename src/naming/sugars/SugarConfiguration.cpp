#include "naming/sugars/SugarConfiguration.h"

#include "molecule/Molecule.h"
#include "naming/stereo/Descriptors.h"
#include "naming/stereo/Stereocentres.h"
#include "naming/stereo/Wedges.h"

namespace qor::naming {

using namespace molecule;

namespace {

// The ranks behind all positions of a chain.
constexpr int RingOxygenRank = 31;
constexpr int HydroxyRank = 32;
/// In drawing units.
constexpr int FischerTolerance = 10;

void MarkSugarNumbering(TMolecule& structure, const TSugarParentPresentation& unit)
{
    structure.ClearAtomMarks(RankingMark);
    for (const int atom : unit.Atoms()) {
        const auto carbons = std::ranges::count_if(structure.Atom(atom).Bonds(),
                                                   [&](const TNeighbourEntry& bond) { return unit.Has(bond.Atom); });
        if (const TChainAtomPresentation* carbon = unit.FindChainAtom(atom))
            structure.SetAtomMark(atom, RankingMark, carbon->Position);
        else if (IsSugarHeteroAtom(structure, atom))
            structure.SetAtomMark(atom, RankingMark, carbons == 2 ? RingOxygenRank : HydroxyRank);
    }
}

bool HasOneWedge(const TMolecule& structure, int atom)
{
    return std::ranges::count_if(structure.Atom(atom).Bonds(), HasStereoMark, &TNeighbourEntry::Bond) == 1;
}

/// Lets the far side of a Haworth ring recede from `side`, which the wedge to `front` leaves.
void LowerFarBond(TMolecule& structure, const TRing& ring, int side, int front)
{
    const int far = ring.NextInCycle(side) == front ? ring.PreviousInCycle(side) : ring.NextInCycle(side);
    if (structure.NeighbourBond(side, far) == RingSingle)
        structure.SetBond(side, far, MakeBondCode(DownAtNarrowEnd, RingSingle));
    AssignStereocentreDescriptor(structure, far);
}

void ReadHaworthEdge(TMolecule& structure, int a, int b)
{
    int p = 0;
    int q = 0;
    if (!IsWedgePairBond(structure, a, b, p, q))
        return;
    structure.SetBond(a, b, BondKind(structure.NeighbourBond(a, b)));
    for (const TRing* ring : structure.Rings) {
        const bool holdsEdge = ring->Contains(a) && ring->Contains(b) && ring->Contains(p) && ring->Contains(q);
        if (holdsEdge && (ring->Size() == 5 || ring->Size() == 6) && HasOneWedge(structure, p) &&
            HasOneWedge(structure, q)) {
            LowerFarBond(structure, *ring, q, a);
            LowerFarBond(structure, *ring, p, b);
        }
    }
}

bool IsFischerProjection(const TMolecule& structure, const TSugarParentPresentation& unit)
{
    return unit.IsPrimaryParentForm() && std::ranges::all_of(unit.ChainAtoms, [&](const auto& carbon) {
               return std::abs(structure.Atom(carbon.Atom).X - structure.Atom(unit.First().Atom).X) <= FischerTolerance;
           });
}

/// With the ligands ranked by the numbering; the atom's own mark is left changed.
int AssignChainAtomDescriptor(TMolecule& structure, int atom, bool fischer)
{
    if (IsChiralityDescriptor(structure.AtomMark(atom, DescriptorMark)))
        return RerankedDescriptor(structure, atom, CompareMarkValues);

    const TOptionScope byNumbering(CompareMarkValues, true);
    const TOptionScope relaxed(AcceptMixedWedges, true);
    if (fischer && IsPotentialStereocentre(structure, atom))
        AssignPlanarDescriptor(structure, atom);
    else if (AtomHasStereoBond(structure, atom))
        AssignStereocentreDescriptor(structure, atom);
    const int code = structure.AtomMark(atom, DescriptorMark);
    return IsChiralityDescriptor(code) ? code : Descriptor::None;
}

} // namespace

void PerceiveSugarConfiguration(TMolecule& structure, TSugarParentPresentation& unit)
{
    for (const TChainBond& bond : unit.Chain.Bonds)
        ReadHaworthEdge(structure, bond.From, bond.To);

    const TAtomMap ranks = structure.SaveAtomMarks(RankingMark);
    const TAtomMap descriptors = structure.SaveAtomMarks(DescriptorMark);
    MarkSugarNumbering(structure, unit);
    const bool fischer = IsFischerProjection(structure, unit);
    for (TChainAtomPresentation& carbon : unit.ChainAtoms)
        carbon.Configuration = AssignChainAtomDescriptor(structure, carbon.Atom, fischer);
    structure.RestoreAtomMarks(DescriptorMark, descriptors);
    structure.RestoreAtomMarks(RankingMark, ranks);
}

} // namespace qor::naming
