#include "services/smiles/SmilesMolecule.h"

#include <algorithm>

namespace qor::smiles {

int TSmilesAtom::PlaceOf(int atom) const
{
    return static_cast<int>(std::ranges::find(Neighbours(), atom, &TNeighbour::Atom) - Neighbours().begin());
}

int TSmilesMolecule::AddAtom(const TSmilesAtom& atom)
{
    if (AtomCount == MaxAtoms)
        throw ESmilesError("Too many atoms");
    Atoms[++AtomCount] = atom;
    return AtomCount;
}

int TSmilesMolecule::ReservePlace(int atom)
{
    if (Atoms[atom].Degree == MaxNeighbours)
        throw ESmilesError("Too many bonds");
    return Atoms[atom].Degree++;
}

int TSmilesMolecule::AddBond(const TSmilesBond& bond, int placeAtFirst)
{
    if (BondCount == MaxBonds)
        throw ESmilesError("Too many bonds");
    const int placeAtSecond = ReservePlace(bond.Second);
    Bonds[++BondCount] = bond;
    const auto number = static_cast<std::uint16_t>(BondCount);
    Atoms[bond.First].List[placeAtFirst] = {static_cast<std::uint16_t>(bond.Second), number};
    Atoms[bond.Second].List[placeAtSecond] = {static_cast<std::uint16_t>(bond.First), number};
    return BondCount;
}

bool TSmilesMolecule::CanJoin(int a, int b) const
{
    const auto exists = [this](int atom) { return atom >= 1 && atom <= AtomCount; };
    return exists(a) && exists(b) && a != b && Atoms[a].PlaceOf(b) == Atoms[a].Degree;
}

int TSmilesMolecule::CountBonds(const TSmilesAtom& atom, TBondType type) const
{
    return static_cast<int>(
        std::ranges::count(atom.Neighbours(), type, [this](TNeighbour each) { return Bonds[each.Bond].Type; }));
}

int TSmilesMolecule::BondOrderSum(const TSmilesAtom& atom) const
{
    int sum = 0;
    for (const TNeighbour neighbour : atom.Neighbours())
        sum += Bonds[neighbour.Bond].Order();
    return sum;
}

bool TSmilesMolecule::IsStereoDoubleBond(const TSmilesBond& bond) const
{
    return bond.Type == TBondType::Double && bond.Stereo != TBondStereo::Either &&
           Atoms[bond.First].IsDoubleBondEnd() && Atoms[bond.Second].IsDoubleBondEnd();
}

int TSmilesMolecule::SmallestRing(int bond, bool aromaticOnly) const
{
    TPerAtom<std::uint16_t> pathLength{};
    TPerAtom<std::uint16_t> queue{static_cast<std::uint16_t>(Bonds[bond].First)};
    pathLength[queue[0]] = 1;
    for (int head = 0, tail = 1; head < tail; ++head)
        for (const TNeighbour next : Atoms[queue[head]].Neighbours()) {
            if (next.Bond == bond || pathLength[next.Atom] > 0 ||
                (aromaticOnly && Bonds[next.Bond].Type != TBondType::Aromatic))
                continue;
            pathLength[next.Atom] = pathLength[queue[head]] + 1;
            if (next.Atom == Bonds[bond].Second)
                return pathLength[next.Atom];
            queue[tail++] = next.Atom;
        }
    return 0;
}

int UsedValence(const TSmilesMolecule& molecule, const TSmilesAtom& atom)
{
    const bool formsOxides = atom.Element == Element::P || atom.Element == Element::S || atom.Element == Element::Se;
    int used = ChargeValence(atom.Element, atom.Charge) + molecule.CountBonds(atom, TBondType::Aromatic) / 2;
    if (atom.Radical != TRadical::None)
        used += atom.Radical == TRadical::Doublet ? 1 : 2;
    for (const TNeighbour neighbour : atom.Neighbours()) {
        const TSmilesBond& bond = molecule.Bonds[neighbour.Bond];
        if (!formsOxides || bond.Type != TBondType::Double || molecule.Atoms[neighbour.Atom].Element != Element::O)
            used += bond.Order();
    }
    return used;
}

int ImplicitHydrogens(const TSmilesMolecule& molecule, const TSmilesAtom& atom)
{
    return NormalValence(atom.Element) - UsedValence(molecule, atom);
}

TAtomStereo Inverted(TAtomStereo stereo)
{
    using enum TAtomStereo;
    if (stereo < None)
        return stereo == End ? EndReversed : End;
    return stereo == None ? None : stereo == Clockwise ? Anticlockwise : Clockwise;
}

TAtomStereo ParityInOrder(TAtomStereo parity, const std::array<int, 4>& keys)
{
    for (auto key = keys.begin(); key != keys.end(); ++key)
        for (auto later = key + 1; later != keys.end(); ++later)
            if (*later < *key)
                parity = Inverted(parity);
    return parity;
}

TAtomStereo ParityByAtomNumbers(const TSmilesMolecule& molecule, const TSmilesAtom& atom)
{
    std::array<int, 4> keys{};
    for (int place = 0; place < std::ssize(keys); ++place) {
        const int number = atom.List[place].Atom;
        const bool isHydrogen = molecule.Atoms[number].Element == Element::H;
        keys[place] = place >= atom.Degree ? 2 * MaxAtoms + 1 : isHydrogen ? MaxAtoms + number : number;
    }
    return ParityInOrder(atom.Stereo, keys);
}

double SignedVolume(const std::array<TVector, 4>& corners)
{
    return (corners[1] - corners[0]).Cross(corners[2] - corners[0]).Dot(corners[3] - corners[0]);
}

TVector FourthCorner(TVector centre, const std::array<TVector, 4>& corners)
{
    return centre * 4 - corners[0] - corners[1] - corners[2];
}

int SideOfNeighbour(const TSmilesAtom& end, int otherEnd, int place)
{
    constexpr std::array<int, 3> SideByStepsAfterBond{0, -1, +1};
    const int side = SideByStepsAfterBond[(place - end.PlaceOf(otherEnd) + 3) % 3];
    return end.Stereo == TAtomStereo::End ? side : -side;
}

} // namespace qor::smiles
