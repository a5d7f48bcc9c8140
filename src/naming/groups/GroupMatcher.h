#pragma once

#include "naming/groups/TableGroup.h"

#include <span>

namespace qor::naming {

/// Entry k is the atom of the structure that pattern atom k stands for, 0 while there is none; entry 0 is unused.
using TGroupAtomMap = std::vector<int>;

inline TGroupAtomMap NewGroupAtomMap(const TAbstractGroup& group)
{
    return TGroupAtomMap(group.Count() + 1);
}

bool IsMapped(const TGroupAtomMap& map, int target);

/// An uncharged chain chalcogen, nitrogen or halogen without a chain neighbour of its own element.
bool IsLoneChainHeteroAtom(const TMolecule& molecule, int atom);
int SameElementChainNeighbours(const TMolecule& molecule, int atom);
/// The nitrogen of a nitroso or nitro group that hangs on a chain nitrogen.
bool IsNitrosoLikeNitrogen(const TMolecule& molecule, int atom);
bool HasNitrosoLikeNeighbour(const TMolecule& molecule, int atom);

enum class TMatchMode
{
    Strict, ///< A generic atom is no lone heteroatom: a carbamate is not an ester of a carboxylic acid.
    Relaxed ///< For prefixes, which may hang on anything.
};

/// Lays the pattern of one group over a structure. All arguments must outlive the matcher.
class TGroupMatcher
{
public:
    /// Of several neighbours that fit, the first in `atomOrder` is taken; without it, the first drawn.
    TGroupMatcher(const TTableGroup& group, const TMolecule& structure, TMatchMode mode = TMatchMode::Strict,
                  std::span<const int> atomOrder = {})
        : m_group(group), m_structure(structure), m_mode(mode), m_atomOrder(atomOrder)
    {}

    bool AtomMatches(int target, int patternAtom, const TGroupAtomMap& map) const;
    /// Maps the pattern atom to the target and from there all atoms that are not mapped yet, trying every choice.
    /// Only generic atoms may stand for atoms that are not free. On failure the map is as it was.
    bool ExtendMatch(const TAtomSet& free, TGroupAtomMap& map, int patternAtom, int target) const;

private:
    bool GenericAtomMatches(int target, int patternAtom) const;
    bool MarkedCentreMatches(int target, int patternAtom) const;
    bool MatchRemainingAtoms(const TAtomSet& free, TGroupAtomMap& map) const;

    const TTableGroup& m_group;
    const TMolecule& m_structure;
    TMatchMode m_mode = TMatchMode::Strict;
    std::span<const int> m_atomOrder;
};

} // namespace qor::naming
