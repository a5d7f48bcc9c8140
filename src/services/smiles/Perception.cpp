#include "services/smiles/Perception.h"

#include "molecule/molfile/MolLines.h"

#include <algorithm>
#include <cmath>

namespace qor::smiles {
namespace {

/// A double bond in a smaller ring can only be cis.
constexpr int SmallestStereoRing = 8;

bool StartsWedge(const TSmilesBond& bond, int atom)
{
    return bond.IsWedge() && bond.First == atom;
}

TAtomStereo ParityFromWedges(const TSmilesMolecule& molecule, int centre)
{
    constexpr double Flat = 0.0001;
    const TSmilesAtom& atom = molecule.Atoms[centre];
    std::array<TVector, 4> corners;
    for (int place = 0; place < atom.Degree; ++place) {
        const TSmilesBond& bond = molecule.Bonds[atom.List[place].Bond];
        corners[place] = molecule.Atoms[atom.List[place].Atom].Position;
        corners[place].Z = !StartsWedge(bond, centre) ? 0 : bond.Stereo == TBondStereo::Up ? 1 : -1;
    }
    if (atom.Degree == 3)
        corners[3] = FourthCorner({atom.Position.X, atom.Position.Y}, corners);
    const double volume = SignedVolume(corners);
    return volume > Flat ? TAtomStereo::Clockwise : volume < -Flat ? TAtomStereo::Anticlockwise : TAtomStereo::None;
}

/// The neighbour that tells how the end of a double bond lies.
struct TReference
{
    int Atom = 0;
    bool FollowsBond = false; ///< In the neighbour list.
};

TReference ReferenceOf(const TSmilesAtom& end, int otherEnd)
{
    const int place = end.PlaceOf(otherEnd);
    return {end.List[place == 0 ? 1 : place - 1].Atom, place == 0};
}

/// The mark of the bond's second atom when the first is `End`; `None` for a bond without configuration.
TAtomStereo SecondEndMarker(const TSmilesMolecule& molecule, int number)
{
    const TSmilesBond& bond = molecule.Bonds[number];
    const TSmilesAtom& a = molecule.Atoms[bond.First];
    const TSmilesAtom& b = molecule.Atoms[bond.Second];
    const auto canBeEnd = [&](const TSmilesAtom& atom) {
        return (atom.Degree == 2 || atom.Degree == 3) && molecule.CountBonds(atom, TBondType::Double) == 1;
    };
    if (bond.Stereo == TBondStereo::Either || !canBeEnd(a) || !canBeEnd(b))
        return TAtomStereo::None;
    if (const int ring = molecule.SmallestRing(number, false); ring > 0 && ring < SmallestStereoRing)
        return TAtomStereo::None;

    const TReference atA = ReferenceOf(a, bond.Second);
    const TReference atB = ReferenceOf(b, bond.First);
    const TVector axis = b.Position - a.Position;
    const auto normal = [&](int atom) { return (molecule.Atoms[atom].Position - a.Position).Cross(axis); };
    const double agreement = normal(atA.Atom).Dot(normal(atB.Atom));

    constexpr double InLine = 1e-6;
    if (std::abs(agreement) <= InLine * std::pow(axis.Dot(axis), 2))
        return TAtomStereo::None;
    const bool cis = agreement > 0;
    return cis == (atA.FollowsBond == atB.FollowsBond) ? TAtomStereo::EndReversed : TAtomStereo::End;
}

void RemoveNeighbour(TSmilesAtom& atom, int neighbour)
{
    const int place = atom.PlaceOf(neighbour);
    --atom.Degree;
    if ((atom.Degree - place) % 2 != 0)
        atom.Stereo = Inverted(atom.Stereo);
    std::copy(atom.List.begin() + place + 1, atom.List.end(), atom.List.begin() + place);
    if (atom.Degree < (atom.HasParity() ? 3 : 2))
        atom.Stereo = TAtomStereo::None;
}

} // namespace

void PerceiveStereoCentres(TSmilesMolecule& molecule)
{
    for (int number = 1; number <= molecule.AtomCount; ++number) {
        TSmilesAtom& atom = molecule.Atoms[number];
        const bool wedged = std::ranges::any_of(
            atom.Neighbours(), [&](TNeighbour each) { return StartsWedge(molecule.Bonds[each.Bond], number); });
        if (atom.Degree != 3 && atom.Degree != 4)
            atom.Stereo = TAtomStereo::None;
        else if (wedged && atom.Hydrogens < 2 && molecule.CountBonds(atom, TBondType::Single) == atom.Degree)
            atom.Stereo = ParityFromWedges(molecule, number);
        else if (atom.HasParity())
            atom.Stereo = ParityByAtomNumbers(molecule, atom);
    }
}

void DoubleBondMarkers(TSmilesMolecule& molecule)
{
    for (int number = 1; number <= molecule.BondCount; ++number) {
        TSmilesBond& bond = molecule.Bonds[number];
        if (bond.Type != TBondType::Double)
            continue;
        const TAtomStereo marker = SecondEndMarker(molecule, number);
        molecule.Atoms[bond.First].Stereo = marker == TAtomStereo::None ? marker : TAtomStereo::End;
        molecule.Atoms[bond.Second].Stereo = marker;
        if (marker == TAtomStereo::None)
            bond.Stereo = TBondStereo::Either;
    }
}

void HydrogensFromValences(TSmilesMolecule& molecule)
{
    for (TSmilesAtom& atom : molecule.AllAtoms())
        if (atom.Valence > 0 && atom.Hydrogens == HydrogensNotGiven && !molecule.IsAromatic(atom))
            atom.Hydrogens =
                atom.Valence >= molecule::ZeroValenceCode ? 0 : std::max(atom.Valence - molecule.BondOrderSum(atom), 0);
}

void RemoveExplicitHydrogens(TSmilesMolecule& molecule)
{
    TPerAtom<int> folded{};
    for (int number = molecule.AtomCount; number >= 1; --number) {
        TSmilesAtom& hydrogen = molecule.Atoms[number];
        if (hydrogen.Element != Element::H || hydrogen.Degree != 1 || hydrogen.MassNumber != 0 || hydrogen.Charge != 0)
            continue;
        const TNeighbour holder = hydrogen.List[0];
        RemoveNeighbour(molecule.Atoms[holder.Atom], number);
        ++folded[holder.Atom];
        molecule.Bonds[holder.Bond].Type = TBondType::Removed;
        hydrogen = {};
    }
    for (int number = 1; number <= molecule.AtomCount; ++number) {
        TSmilesAtom& atom = molecule.Atoms[number];
        if (atom.Hydrogens != HydrogensNotGiven)
            atom.Hydrogens += folded[number];
        else if (folded[number] > 0 && folded[number] > ImplicitHydrogens(molecule, atom))
            atom.Hydrogens = folded[number];
    }
}

} // namespace qor::smiles
