#pragma once

#include "molecule/ElementCode.h"

#include <optional>
#include <span>
#include <utility>
#include <vector>

namespace qor::molecule {

class TMolecule;

/// Whether an atom takes a double bond when its aromatic bonds are resolved.
enum class TDoubleBondNeed
{
    None,     ///< The O of furan.
    Carbonyl, ///< None either: a carbon whose double bond lies outside the ring.
    Optional, ///< An N with two bonds: pyridine's, or pyrrole's with its hydrogen left unsaid.
    Required  ///< The C of benzene.
};

constexpr bool MayTakeDoubleBond(TDoubleBondNeed need)
{
    return need == TDoubleBondNeed::Optional || need == TDoubleBondNeed::Required;
}

/// `usedValence` counts each aromatic bond once, the other bonds by their order, and an unpaired electron.
TDoubleBondNeed DoubleBondNeed(TElementCode element, int charge, int usedValence);

/// Chooses as many double bonds as possible, at most one at each atom and one at each that requires it.
/// An optional atom next to a carbonyl stays without one if it can, as in an amide.
/// Bonds are pairs of indexes into `needs`. Answers which became double, or nothing when there is no such choice.
std::optional<std::vector<bool>> ChooseDoubleBonds(std::span<const TDoubleBondNeed> needs,
                                                   std::span<const std::pair<int, int>> bonds);

/// Turns aromatic bonds into alternating single and double ones and counts the hydrogens of their atoms anew.
/// Answers false, and changes nothing, when they cannot alternate or there are more than `MaxAtoms` atoms.
bool ResolveAromaticBonds(TMolecule& molecule);

} // namespace qor::molecule
