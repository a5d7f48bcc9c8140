#include "naming/groups/Pseudohalogens.h"

#include "naming/atoms/Valence.h"

#include <algorithm>

namespace qor::naming {

using namespace molecule;

namespace {

constexpr std::size_t ElementWidth = 2;

int BondOfSign(char sign)
{
    return sign == '%' ? ChainTriple : sign == '=' ? ChainDouble : ChainSingle;
}

} // namespace

const TNeighbourEntry* OnwardBond(const TMolecule& molecule, int atom, int previous)
{
    for (const TNeighbourEntry& bond : molecule.Atom(atom).Bonds())
        if (bond.Atom != previous)
            return &bond;
    return nullptr;
}

bool MatchLinearChain(const TMolecule& molecule, int atom, int previous, std::string_view chain)
{
    if (molecule.HydrogenCount(atom) != 0 || molecule.AtomSymbol(atom) != TElementCode(chain))
        return false;
    const TNeighbourEntry* onward = OnwardBond(molecule, atom, previous);
    if (chain.size() <= ElementWidth)
        return onward == nullptr;
    return molecule.NeighbourCount(atom) == 2 && onward->Bond == BondOfSign(chain[ElementWidth]) &&
           MatchLinearChain(molecule, onward->Atom, atom, chain.substr(ElementWidth + 1));
}

std::optional<int> FindHalide(const TMolecule& molecule, int atom, const TGroupAtomMap& map)
{
    const TAtom& record = molecule.Atom(atom);
    const auto bonds = record.Bonds();
    const auto centre = std::ranges::find_if(bonds, [&](const auto& bond) { return IsMapped(map, bond.Atom); });
    if (centre == bonds.end() || (IsHalogenAtom(record.Element) && record.Charge != 0))
        return std::nullopt;
    if (!IsHalogenAtom(record.Element) && molecule.AtomSymbol(centre->Atom) == record.Element)
        return std::nullopt;
    for (int index = 0; index < std::ssize(Halides); ++index)
        if (MatchLinearChain(molecule, atom, centre->Atom, Halides[index].Chain))
            return index;
    return std::nullopt;
}

} // namespace qor::naming
