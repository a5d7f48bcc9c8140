#pragma once

#include "molecule/Molecule.h"
#include "naming/atoms/AtomInfo.h"
#include "naming/graph/Bonds.h"

#include <span>
#include <string>

// The positions of a ring system that stay saturated when it has as many double bonds as it can hold.
// A numbering has a position for every atom, at the atom's number less one.
namespace qor::naming {

class TIUPACItem;

/// A working copy of a ring system, on which marks and hydrogen counts may be changed.
using THydroDetectMolecule = TMolecule;

/// The scratch mark that is 1 on spiro atoms.
inline constexpr int SpiroAtomMark = 3;
/// The scratch mark for the two values below.
inline constexpr int HydroMark = 5;
/// The atom has to be saturated, for a suffix or a free valence.
inline constexpr int HydrogenRequired = 4;
/// The atom's hydrogen is accounted for already.
inline constexpr int HydrogenExcluded = 6;

enum class THydroOutcome
{
    None = 0,
    Found = 1,
    FoundWithRequired = 2,
    FoundWithAdded = 3
};

/// What the last `DetermineIndicatedHydrogen` came to.
inline THydroOutcome HydroDetectionState = THydroOutcome::None;
/// The molecule is a ring assembly, whose chain bonds keep their orders.
inline bool PolycycleCheckSwitch = false;
/// The second search starts with as many positions as are required and may grow.
inline bool RequiredHydrogenMode = false;
/// For the progress display: which of how many numberings is at hand, from 1.
inline int HydroDetectionStep = 1;
inline int HydroDetectionStepCount = 1;

int HydroValence(const TAtom& atom);
TBonds AllBonds(const TMolecule& molecule);

bool CanTakeIndicatedHydrogen(const TMolecule& molecule, int atom);
bool HasOnlyRingTripleBond(const TMolecule& molecule, int atom);
/// No neighbour could share a double bond with the atom.
bool NeighboursSaturated(const TMolecule& molecule, int atom);
/// Whether all atoms but the given ones can have their double bond.
bool CanKekulize(const TMolecule& molecule, std::span<const int> saturatedAtoms);

/// Sets the `Class` of the saturated positions, and `HydroDetectionState`. A stop sets `NamingCancelFlag`.
THydroOutcome DetermineIndicatedHydrogen(const TMolecule& molecule, TAtomsInfo& numbering);
/// The coded locants of the atoms with `HasOnlyRingTripleBond`, with commas between.
std::string TripleBondLocants(const TMolecule& molecule, std::span<const TAtomInfo> numbering);

// These set `HydrogenExcluded`, also on the atoms that `hydrogenLocants`, "indicated:added", lists by the item's
// locants.

/// For a ring assembly: the junction atoms that have no valence left.
void MarkExcludedAtoms(TMolecule& molecule, const TIUPACItem& item, std::string_view hydrogenLocants);
/// For a spiro union: the spiro atoms that have no valence left.
void MarkExcludedAtomsByNumbering(TMolecule& molecule, const TIUPACItem& item, std::string_view hydrogenLocants);

TAtomMap SaveHydrogenCounts(const TMolecule& molecule);

/// Steps to the next ascending choice among 0 to n - 1; false after the last.
bool NextCombination(std::span<int> chosen, int n);

} // namespace qor::naming
