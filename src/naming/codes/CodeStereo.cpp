// Marks the two sides of every bond that cannot turn, so that codes tell cis from trans.

#include "molecule/Line.h"
#include "naming/atoms/ElementList.h"
#include "naming/codes/CodeMolecule.h"

namespace qor::naming {

using namespace molecule;

namespace {

bool IsPlainDouble(const TNeighbourEntry& bond)
{
    return IsDoubleBondKind(bond.Bond) && !bond.Aromatic;
}

bool IsCumulatedCN(const TAtom& atom, const TAtom& other)
{
    return IsAnyOf(atom.Element, {"C", "N"}) && IsAnyOf(other.Element, {"C", "N"}) &&
           std::ranges::count_if(atom.Bonds(), IsPlainDouble) > 1;
}

bool InFullOddRing(const TMolecule& molecule, int a, int b)
{
    return std::ranges::any_of(molecule.Rings, [&](const TRing* ring) {
        const auto doubles = std::ranges::count_if(ring->Atoms, [&](int atom) {
            return IsPlainDouble(*molecule.Atom(atom).FindBond(ring->NextInCycle(atom)));
        });
        return ring->Contains(a) && ring->Contains(b) && 2 * doubles + 1 == ring->Size();
    });
}

bool HasTwoLikeHeteroNeighbours(const TMolecule& molecule, const TAtom& atom)
{
    std::vector<TElementCode> elements;
    for (const TNeighbourEntry& bond : atom.Bonds())
        if (!IsAnyOf(molecule.AtomSymbol(bond.Atom), {"C", "H"}))
            elements.push_back(molecule.AtomSymbol(bond.Atom));
    return elements.size() == 2 && elements[0] == elements[1];
}

bool HasChainCarbonylLike(const TMolecule& molecule, const TAtom& atom)
{
    return IsAnyOf(atom.Element, {"C", "N"}) && std::ranges::any_of(atom.Bonds(), [&](const TNeighbourEntry& bond) {
               return BondKind(bond.Bond) == ChainDouble && IsAnyOf(molecule.AtomSymbol(bond.Atom), {"O", "S"});
           });
}

bool IsCodeStereoBond(const TMolecule& molecule, const TAtom& a, const TNeighbourEntry& bond)
{
    const TAtom& b = molecule.Atom(bond.Atom);
    const bool bothCarry = AtomRecordDegree(a) > 1 && AtomRecordDegree(b) > 1;
    if (BondKind(bond.Bond) == ChainSingle)
        return (a.Element == "N" && HasChainCarbonylLike(molecule, b)) ||
               (b.Element == "N" && HasChainCarbonylLike(molecule, a) && bothCarry);
    if (!IsPlainDouble(bond) || IsCumulatedCN(a, b) || IsCumulatedCN(b, a) ||
        InFullOddRing(molecule, a.Number, b.Number) || IsAnyOf(a.Element, {"O", "S"}) || IsAnyOf(b.Element, {"O", "S"}))
        return false;
    return a.Element != "C" || b.Element != "C" ||
           (bothCarry && !HasTwoLikeHeteroNeighbours(molecule, a) && !HasTwoLikeHeteroNeighbours(molecule, b));
}

/// A substituent on one end of the bond.
struct TSideBond
{
    int From = 0;
    TNeighbourEntry Bond;
    /// -1 or 1, and 0 on the line of the bond.
    int Side = 0;
};

std::vector<TSideBond> SideBonds(const TAtom& a, const TAtom& b, const TMolecule& molecule)
{
    std::vector<TSideBond> bonds;
    if (a.X == b.X && a.Y == b.Y)
        return bonds;
    const TLine line(a.X, a.Y, b.X, b.Y);
    for (const TAtom* end : {&a, &b})
        for (const TNeighbourEntry& bond : end->Bonds())
            if (bond.Atom != a.Number && bond.Atom != b.Number) {
                const double distance = line.SignedDistance(molecule.Atom(bond.Atom).X, molecule.Atom(bond.Atom).Y);
                bonds.push_back({end->Number, bond, (distance > 0) - (distance < 0)});
            }
    return bonds;
}

/// The side that is raised; nothing when the marks that are there contradict each other.
std::optional<int> OrientCodeStereoBond(const TCNMRCodeMolecule& molecule, const std::vector<TSideBond>& bonds)
{
    std::map<std::string, std::set<int>> raisedByCode;
    for (const auto& [from, bond, side] : bonds)
        if (HasStereoMark(bond.Bond) && side != 0)
            raisedByCode[molecule.EnvironmentCode(bond.Atom)].insert(IsUpStereoMark(bond.Bond) ? side : -side);
    if (!raisedByCode.empty()) {
        const std::set<int>& raised = raisedByCode.begin()->second;
        return raised.size() == 1 ? std::optional(*raised.begin()) : std::nullopt;
    }
    for (const auto& [from, bond, side] : bonds)
        if (BondKind(bond.Bond) == ChainDouble && molecule.AtomSymbol(bond.Atom) == "O" && side != 0)
            return side;
    const auto least = std::ranges::min_element(
        bonds, {}, [&](const TSideBond& own) { return molecule.EnvironmentCode(own.Bond.Atom); });
    return least != bonds.end() && least->Side != 0 ? least->Side : 1;
}

} // namespace

void TCNMRCodeMolecule::PerceiveCodeStereo()
{
    // Each fragment starts at its atom with the lowest code, whatever the order of the atoms.
    std::map<int, std::pair<std::string, int>> starts;
    for (const TAtom& atom : Atoms())
        if (std::ranges::any_of(atom.Bonds(), [&](const auto& bond) { return IsCodeStereoBond(*this, atom, bond); })) {
            const std::pair candidate(EnvironmentCode(atom.Number), atom.Number);
            auto& start = starts.try_emplace(atom.Fragment, candidate).first->second;
            start = std::min(start, candidate);
        }
    for (const auto& [fragment, start] : starts)
        SpreadCodeStereo(start.second);
}

void TCNMRCodeMolecule::SpreadCodeStereo(int start)
{
    TStereoBonds visited;
    std::vector<int> queue{start};
    for (std::size_t next = 0; next < queue.size(); ++next) {
        const int atom = queue[next];
        for (const TNeighbourEntry& bond : Atom(atom).Bonds()) {
            if (!visited.Contains(atom, bond.Atom) && IsCodeStereoBond(*this, Atom(atom), bond))
                AssignSideStereo(atom, bond.Atom);
            visited.Add(atom, bond.Atom);
            if (std::ranges::count(queue, bond.Atom) == 0)
                queue.push_back(bond.Atom);
        }
    }
}

void TCNMRCodeMolecule::AssignSideStereo(int a, int b)
{
    const std::vector<TSideBond> bonds = SideBonds(Atom(a), Atom(b), *this);
    const std::optional<int> raised = OrientCodeStereoBond(*this, bonds);
    if (!raised)
        return;
    for (const auto& [from, bond, side] : bonds) {
        if (!HasStereoMark(bond.Bond) && side != 0) {
            const int code = MakeBondCode(side == *raised ? UpAtNarrowEnd : DownAtNarrowEnd, BondKind(bond.Bond));
            Atom(from).FindBond(bond.Atom)->Bond = code;
            Atom(bond.Atom).FindBond(from)->Bond = ReverseBondCode(code);
        }
        if (BondCode(from, bond.Atom) != BondKind(bond.Bond))
            CodeStereoBonds.Add(from, bond.Atom, BondCode(from, bond.Atom));
    }
}

} // namespace qor::naming
