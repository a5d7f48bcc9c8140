#include "naming/natural/SteroidPosition.h"

#include "naming/natural/SteroidsTable.h"

namespace qor::naming {

std::vector<int> TSteroidPosition::Atoms() const
{
    std::vector<int> atoms;
    for (int atom = 1; atom < std::ssize(Map); ++atom)
        if (Maps(atom))
            atoms.push_back(atom);
    return atoms;
}

int TSteroidPosition::StructureAtomOf(int tableAtom) const
{
    const auto found = std::ranges::find(Map, tableAtom);
    return found == Map.end() ? 0 : static_cast<int>(found - Map.begin());
}

bool TSteroidPosition::IsGenericTableAtom(int tableAtom) const
{
    return Entry->AtomSymbol(tableAtom).IsGeneric();
}

bool TSteroidPosition::HasTwoGenericAtoms() const
{
    return std::ranges::count_if(Entry->Atoms(), &TElementCode::IsGeneric, &TAtom::Element) > 1;
}

int TSteroidPosition::TableCarbonCount() const
{
    return static_cast<int>(std::ranges::count_if(Entry->Atoms(), molecule::RecordIsCarbon));
}

const TSteroidPosition* OwnerOf(const TSteroidPositions& positions, int atom)
{
    const auto found = std::ranges::find_if(positions, [&](const auto& position) { return position.Owns(atom); });
    return found == positions.end() ? nullptr : &*found;
}

} // namespace qor::naming
