#include "services/smiles/Layout.h"

#include "services/smiles/Wedges.h"

#include <algorithm>
#include <cmath>

namespace qor::smiles {
namespace {

/// 1, -1, 2, -2, ... for 1, 2, 3, 4, ...
int Alternating(int index)
{
    return index % 2 != 0 ? (index + 1) / 2 : -index / 2;
}

/// How far each bond beside a stereo double bond steps down from its first atom to its second: -1, 0 or +1.
TPerBond<int> DoubleBondOffsets(const TSmilesMolecule& molecule)
{
    TPerBond<int> offsets{};
    for (const TSmilesBond& bond : molecule.AllBonds()) {
        if (!molecule.IsStereoDoubleBond(bond))
            continue;
        int sign = 1;
        const auto forEachSubstituent = [&](int end, int otherEnd, int sense, auto action) {
            const TSmilesAtom& atom = molecule.Atoms[end];
            for (int place = 0; place < atom.Degree; ++place)
                if (const int side = sense * SideOfNeighbour(atom, otherEnd, place)) {
                    const int number = atom.List[place].Bond;
                    action(offsets[number], molecule.Bonds[number].First == end ? -side : side);
                }
        };
        forEachSubstituent(bond.First, bond.Second, +1, [&](int offset, int wanted) {
            if (offset != 0)
                sign = offset * wanted;
        });
        const auto assign = [&](int& offset, int wanted) {
            if (offset == 0)
                offset = sign * wanted;
        };
        forEachSubstituent(bond.First, bond.Second, +1, assign);
        forEachSubstituent(bond.Second, bond.First, -1, assign);
    }
    return offsets;
}

class TChainLayout
{
public:
    TChainLayout(TSmilesMolecule& molecule, const TPerBond<int>& offsets) : m_molecule(molecule), m_offsets(offsets)
    {
        for (int atom = 1; atom <= molecule.AtomCount; ++atom)
            m_branches[atom] = molecule.Atoms[atom].HasParity() ? 0 : molecule.Atoms[atom].Degree - 2;
        for (int bond = 1; bond <= molecule.BondCount; ++bond)
            m_branches[molecule.Bonds[bond].First] -= std::abs(m_offsets[bond]);
        ++m_branches[1];
    }

    void PlaceBondedAtoms()
    {
        int last = 1;
        for (int number = 1; number <= m_molecule.BondCount; ++number) {
            const TSmilesBond& bond = m_molecule.Bonds[number];
            if (bond.Second <= last) {
                CloseRing(bond);
                continue;
            }
            if (bond.Second != last + 1)
                StartFragment(bond.First);
            At(bond.Second) = At(bond.First) + Step(bond.First, m_offsets[number]);
            last = bond.Second;
        }
    }

private:
    TVector& At(int atom) { return m_molecule.Atoms[atom].Position; }

    /// The closing bond must not run along the chain. A stereo double bond stays level, as its sides are up and down.
    void CloseRing(const TSmilesBond& bond)
    {
        constexpr double Level = 0.1, Lift = 0.5;
        if (std::abs(At(bond.Second).Y - At(bond.First).Y) < Level && !m_molecule.Atoms[bond.Second].IsDoubleBondEnd())
            At(bond.Second).Y += Lift;
        else
            --m_branches[bond.First];
        --m_branches[bond.Second];
    }

    void StartFragment(int atom)
    {
        constexpr int RowSpacing = 4;
        ++m_branches[atom];
        At(atom).Y = RowSpacing * Alternating(++m_fragments);
    }

    bool StartsDoubleBond(int atom) const
    {
        for (const TNeighbour next : m_molecule.Atoms[atom].Neighbours())
            if (m_molecule.Bonds[next.Bond].Type == TBondType::Double)
                return m_molecule.Bonds[next.Bond].First == atom;
        return false;
    }

    TVector Step(int from, int offset)
    {
        constexpr double BesideDoubleBond = 0.2, BehindCentre = 0.3;
        if (offset != 0)
            return {StartsDoubleBond(from) ? -BesideDoubleBond : BesideDoubleBond, -1.0 * offset};
        const int branch = m_branches[from]--;
        if (m_molecule.Atoms[from].HasParity() && branch < 0)
            return {-BehindCentre, 3.0 + 2 * branch};
        return {1, branch > 0 ? Alternating(branch) : 0.0};
    }

    TSmilesMolecule& m_molecule;
    const TPerBond<int>& m_offsets;
    TPerAtom<int> m_branches{};
    int m_fragments = 0;
};

/// Ring closures get no step, so the atom at the far end of one may lie on the wrong side of a double bond.
void MoveRingPartnersToTheirSide(TSmilesMolecule& molecule, const TPerBond<int>& offsets)
{
    constexpr double Clearance = 0.5;
    for (int number = 1; number <= molecule.BondCount; ++number) {
        TSmilesAtom& first = molecule.Atoms[molecule.Bonds[number].First];
        TSmilesAtom& second = molecule.Atoms[molecule.Bonds[number].Second];
        const int offset = offsets[number];
        if (offset == 0 || (first.Position.Y - second.Position.Y) * offset >= Clearance)
            continue;
        if (!second.IsDoubleBondEnd())
            second.Position.Y = first.Position.Y - offset * Clearance;
        else if (!first.IsDoubleBondEnd())
            first.Position.Y = second.Position.Y + offset * Clearance;
    }
}

/// In a row to the right of all the rest.
void PlaceUnbondedAtoms(TSmilesMolecule& molecule)
{
    constexpr double Gap = 2;
    double right = -Gap;
    for (const TSmilesAtom& atom : molecule.AllAtoms())
        if (atom.Degree > 0)
            right = std::max(right, atom.Position.X);
    for (TSmilesAtom& atom : molecule.AllAtoms())
        if (atom.Degree == 0)
            atom.Position.X = right += Gap;
}

/// So that branches that cross each other do not put two atoms on one spot.
void Nudge(TSmilesMolecule& molecule)
{
    for (int atom = 1; atom <= molecule.AtomCount; ++atom) {
        const double shift = (atom % 19 + 1) * 0.01;
        molecule.Atoms[atom].Position = molecule.Atoms[atom].Position + TVector{shift, shift};
    }
}

} // namespace

void LayoutSmilesMolecule(TSmilesMolecule& molecule)
{
    const TPerBond<int> offsets = DoubleBondOffsets(molecule);
    TChainLayout(molecule, offsets).PlaceBondedAtoms();
    MoveRingPartnersToTheirSide(molecule, offsets);
    PlaceUnbondedAtoms(molecule);
    Nudge(molecule);
    for (int atom = 1; atom <= molecule.AtomCount; ++atom)
        if (molecule.Atoms[atom].HasParity())
            PlaceWedges(molecule, atom);
}

} // namespace qor::smiles
