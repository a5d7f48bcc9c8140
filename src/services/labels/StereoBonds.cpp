// Turns the drawn geometry of double bonds into stereo marks: up on one side of the bond, down on the other.

#include "services/labels/StereoBonds.h"

#include "services/labels/LabelCodeMolecule.h"

#include <algorithm>

namespace qor::labels {

using namespace molecule;

namespace {

/// The first one; 0 when there is none.
int DoublyBondedOxygen(const TMolecule& molecule, int atom)
{
    for (const TNeighbourEntry& bond : molecule.Atom(atom).Bonds())
        if (bond.Bond == ChainDouble && molecule.AtomSymbol(bond.Atom) == "O")
            return bond.Atom;
    return 0;
}

bool IsAmideLike(const TMolecule& molecule, int nitrogen, int other)
{
    const TElementCode element = molecule.AtomSymbol(other);
    return molecule.AtomSymbol(nitrogen) == "N" && (element == "C" || element == "N") &&
           DoublyBondedOxygen(molecule, other) != 0;
}

int SideOf(const TAtom& atom, const TLine& line)
{
    constexpr double OnTheLine = 1e-6;
    const double distance = line.SignedDistance(atom.X, atom.Y);
    return distance > OnTheLine ? 1 : distance < -OnTheLine ? -1 : 0;
}

} // namespace

TStereoBond::TStereoBond(int a, int b, int code)
    : Lower(std::min(a, b)), Higher(std::max(a, b)), Code(b < a ? ReverseBondCode(code) : code)
{}

bool IsStereoDoubleBond(const TMolecule& molecule, int atom, const TNeighbourEntry& bond)
{
    if (bond.Bond == ChainSingle)
        return IsAmideLike(molecule, atom, bond.Atom) || IsAmideLike(molecule, bond.Atom, atom);
    return bond.Bond == ChainDouble || (bond.Bond == RingDouble && !bond.Aromatic);
}

void TLabelCodeMolecule::PerceiveDoubleBondStereo()
{
    for (int fragment = 1; fragment <= FragmentCount; ++fragment) {
        const auto start = std::ranges::find_if(Atoms(), [&](const TAtom& atom) {
            return atom.Fragment == fragment && std::ranges::any_of(atom.Bonds(), [&](const TNeighbourEntry& bond) {
                       return IsStereoDoubleBond(*this, atom.Number, {bond.Atom, BondKind(bond.Bond), bond.Aromatic});
                   });
        });
        if (start != Atoms().end())
            MarkDoubleBondsFrom(start->Number);
    }
}

/// Breadth-first, so that each bond of a conjugated chain finds the marks of the one before it.
void TLabelCodeMolecule::MarkDoubleBondsFrom(int start)
{
    TStereoBonds done;
    TAtomSet reached = NewAtomSet();
    reached[start] = true;
    TAtomPath queue{start};
    for (std::size_t i = 0; i < queue.size(); ++i) {
        const int atom = queue[i];
        for (const TNeighbourEntry& bond : Atom(atom).Bonds()) {
            if (!done.Contains(atom, bond.Atom) && IsStereoDoubleBond(*this, atom, bond))
                AssignDoubleBondMarks(atom, bond.Atom);
            done.AddBond(atom, bond.Atom, bond.Bond);
            if (!std::exchange(reached[bond.Atom], true))
                queue.push_back(bond.Atom);
        }
    }
}

void TLabelCodeMolecule::AssignDoubleBondMarks(int a, int b)
{
    if (Atom(a).X == Atom(b).X && Atom(a).Y == Atom(b).Y)
        return;
    const TLine line(Atom(a).X, Atom(a).Y, Atom(b).X, Atom(b).Y);
    const std::optional<int> upSide = DecideDoubleBondSides(a, b, line);
    if (!upSide)
        return;
    for (const int end : {a, b})
        for (const TNeighbourEntry& bond : Atom(end).Bonds()) {
            const int side = SideOf(Atom(bond.Atom), line);
            if (side != 0 && (bond.Bond == ChainSingle || bond.Bond == RingSingle))
                SetBond(end, bond.Atom, MakeBondCode(side == *upSide ? UpAtNarrowEnd : DownAtNarrowEnd, bond.Bond));
        }
}

std::optional<int> TLabelCodeMolecule::DecideDoubleBondSides(int a, int b, const TLine& line)
{
    int upSide = 0;
    for (const int end : {a, b})
        for (const TNeighbourEntry& bond : Atom(end).Bonds()) {
            if (!HasStereoMark(bond.Bond))
                continue;
            const int implied = SideOf(Atom(bond.Atom), line) * (IsUpStereoMark(bond.Bond) ? 1 : -1);
            if (upSide != 0 && implied != upSide)
                return std::nullopt;
            upSide = implied;
        }
    for (const int end : {b, a})
        if (upSide == 0)
            upSide = SideOfCarbonylOxygen(end, line);
    if (upSide == 0)
        upSide = SideOfSmallestNeighbour(a, b, line);
    return upSide != 0 ? upSide : 1;
}

int TLabelCodeMolecule::SideOfCarbonylOxygen(int atom, const TLine& line) const
{
    const int oxygen = DoublyBondedOxygen(*this, atom);
    return oxygen != 0 ? SideOf(Atom(oxygen), line) : 0;
}

int TLabelCodeMolecule::SideOfSmallestNeighbour(int a, int b, const TLine& line)
{
    int side = 0;
    std::string smallest;
    for (const int end : {a, b})
        for (const TNeighbourEntry& bond : Atom(end).Bonds()) {
            if (bond.Atom == a || bond.Atom == b)
                continue;
            if (std::string code = BuildCode(bond.Atom, TReading::WithoutStereo); smallest.empty() || code < smallest) {
                smallest = std::move(code);
                side = SideOf(Atom(bond.Atom), line);
            }
        }
    return side;
}

} // namespace qor::labels
