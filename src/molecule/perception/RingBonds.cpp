#include "molecule/Molecule.h"

#include <algorithm>

namespace qor::molecule {
namespace {

/// Finds, in one depth-first walk, the bonds whose removal would split a fragment.
class TBridgeFinder
{
public:
    explicit TBridgeFinder(const TMolecule& molecule) : m_molecule(molecule), m_visits(molecule.Count() + 1)
    {
        for (int atom = 1; atom <= molecule.Count(); ++atom)
            if (m_visits[atom].Time == 0)
                Visit(atom, 0);
    }

    bool IsBridge(int a, int b) const { return HangsOn(a, b) || HangsOn(b, a); }

private:
    struct TVisit
    {
        int Parent = 0;
        int Time = 0;
        int Earliest = 0; ///< The earliest visit that a bond from this atom's subtree leads back to.
    };

    bool HangsOn(int atom, int parent) const
    {
        return m_visits[atom].Parent == parent && m_visits[atom].Earliest == m_visits[atom].Time;
    }

    void Visit(int atom, int parent)
    {
        TVisit& visit = m_visits[atom];
        ++m_clock;
        visit = {parent, m_clock, m_clock};
        for (const TNeighbourEntry& bond : m_molecule.Atom(atom).Bonds()) {
            if (bond.Atom == parent)
                continue;
            const TVisit& next = m_visits.at(bond.Atom);
            if (next.Time == 0)
                Visit(bond.Atom, atom);
            visit.Earliest = std::min(visit.Earliest, next.Parent == atom ? next.Earliest : next.Time);
        }
    }

    const TMolecule& m_molecule;
    std::vector<TVisit> m_visits;
    int m_clock = 0;
};

int ClassifiedKind(int code, bool inRing)
{
    const int ringKind = IsCoordinatingBondKind(code) ? RingCoordinating : RingSingle - 1 + BondOrderOfCode(code);
    return inRing ? ringKind : ChainFormOfBondKind(ringKind);
}

} // namespace

bool TMolecule::ClassifyRingBonds()
{
    NumberFragments();
    const TBridgeFinder bridges(*this);
    for (TAtom& atom : m_atoms)
        for (TNeighbourEntry& bond : atom.Bonds()) {
            if (bond.Atom < atom.Number || IsQueryBondCode(bond.Bond))
                continue;
            TNeighbourEntry* reverse = Atom(bond.Atom).FindBond(atom.Number);
            if (!reverse)
                return false;
            const bool aromatic = BondKind(bond.Bond) == AromaticBond;
            const int kind = ClassifiedKind(bond.Bond, !bridges.IsBridge(atom.Number, bond.Atom));
            for (TNeighbourEntry* side : {&bond, reverse})
                *side = {side->Atom, MakeBondCode(StereoMarkOf(side->Bond), kind), aromatic};
        }
    return true;
}

} // namespace qor::molecule
