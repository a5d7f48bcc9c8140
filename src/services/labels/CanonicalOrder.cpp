#include "services/labels/CanonicalOrder.h"

#include "services/labels/StereoBonds.h"

#include <algorithm>
#include <tuple>

namespace qor::labels {

using namespace molecule;

namespace {

/// Stands in place of a bond code between substituents on one side of a double bond.
constexpr int CisRelation = 100;

/// A kind of relation, and the atom or the rank at its other end.
using TRelations = std::vector<std::pair<int, int>>;

/// Bonds, and the cis partners across rigid bonds.
TRelations RelationsOf(const TMolecule& structure, const TAtom& atom)
{
    TRelations relations;
    for (const TNeighbourEntry& bond : atom.Bonds()) {
        relations.emplace_back(bond.Aromatic ? AromaticBond : bond.Bond, bond.Atom);
        const TAtom& near = structure.Atom(bond.Atom);
        for (const TNeighbourEntry& rigid : near.Bonds()) {
            if (!IsStereoDoubleBond(structure, near.Number, rigid))
                continue;
            const TAtom& far = structure.Atom(rigid.Atom);
            const auto side = [&](const TAtom& other) {
                return 1.0 * (far.X - near.X) * (other.Y - near.Y) - 1.0 * (far.Y - near.Y) * (other.X - near.X);
            };
            for (const TNeighbourEntry& partner : far.Bonds())
                if (side(atom) * side(structure.Atom(partner.Atom)) > 0)
                    relations.emplace_back(CisRelation, partner.Atom);
        }
    }
    return relations;
}

/// Each atom's rank is one more than the number of atoms with a smaller key.
template <typename KeyOf>
TAtomMap RankBy(const TMolecule& structure, KeyOf keyOf)
{
    std::vector<std::pair<std::invoke_result_t<KeyOf, const TAtom&>, int>> keys;
    for (const TAtom& atom : structure.Atoms())
        keys.emplace_back(keyOf(atom), atom.Number);
    std::ranges::sort(keys);

    TAtomMap ranks(keys.size() + 1);
    for (int i = 0; i < std::ssize(keys); ++i)
        ranks[keys[i].second] = i > 0 && keys[i].first == keys[i - 1].first ? ranks[keys[i - 1].second] : i + 1;
    return ranks;
}

/// Splits equal ranks by the ranks of the related atoms until nothing changes.
void Refine(const TMolecule& structure, const std::vector<TRelations>& relations, TAtomMap& ranks)
{
    const auto surroundings = [&](const TAtom& atom) {
        TRelations related = relations[atom.Number - 1];
        for (auto& [kind, other] : related)
            other = ranks[other];
        std::ranges::sort(related);
        return std::pair(ranks[atom.Number], std::move(related));
    };
    for (TAtomMap before; before != ranks;)
        before = std::exchange(ranks, RankBy(structure, surroundings));
}

} // namespace

TAtomMap CanonicalNumbers(TMolecule structure)
{
    structure.PerceiveStructure();
    std::vector<TRelations> relations;
    for (const TAtom& atom : structure.Atoms())
        relations.push_back(RelationsOf(structure, atom));
    TAtomMap ranks = RankBy(
        structure, [](const TAtom& atom) { return std::tuple(atom.Element, atom.Charge, atom.HCount, atom.Isotope); });
    Refine(structure, relations, ranks);

    // Atoms that still share a rank are symmetric: the first keeps it, which tells others apart in turn.
    for (int rank = 1; rank < structure.Count(); ++rank)
        if (std::ranges::count(ranks, rank) > 1) {
            std::replace(std::ranges::find(ranks, rank) + 1, ranks.end(), rank, rank + 1);
            Refine(structure, relations, ranks);
        }
    return ranks;
}

TMolecule Renumbered(const TMolecule& structure, const TAtomMap& newNumbers)
{
    std::vector<TAtom> atoms(structure.Count());
    for (TAtom atom : structure.Atoms()) {
        const int count = CompactNeighbours(atom);
        for (TNeighbourEntry& bond : atom.Bonds())
            bond.Atom = newNumbers[bond.Atom];
        std::ranges::stable_sort(std::span(atom.Neighbours).first(count), {}, &TNeighbourEntry::Atom);
        atoms.at(newNumbers[atom.Number] - 1) = atom;
    }
    TMolecule result;
    for (const TAtom& atom : atoms)
        result.AddAtom(atom);
    return result;
}

} // namespace qor::labels
