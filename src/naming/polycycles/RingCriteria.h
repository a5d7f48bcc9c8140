#pragma once

#include "naming/ringnames/PolyCycleMolecule.h"

// What the seniority of ring systems asks of one system.
namespace qor::naming {

// In CAS mode these three count one unit of a ring assembly.
int RingCountByDegrees(const TPolyCycleMolecule& part);
int RingAtomCount(const TPolyCycleMolecule& part);
int FusionAtomCountCriterion(const TPolyCycleMolecule& part);

/// The atoms that lie in more than one ring.
int FusionAtomCount(const TMolecule& system);
int HeteroAtomCount(const TMolecule& system);
/// Largest first. Empty for a bridged system, whose smallest rings are not what its name tells.
std::vector<int> RingSizes(const TPolyCycleMolecule& part);
/// The higher, the more senior the kind of nomenclature is in the current mode.
int KindRank(const TPolyCycleMolecule& part);
/// 0 for the kinds that are not compared by it; `bridgedReadingSelection` compares all kinds in CAS mode.
int MultipleBondCount(const TPolyCycleMolecule& part, bool doubleOnly, bool bridgedReadingSelection);

/// All bonds are single and the name says so without hydro prefixes, as "piperidine" does.
bool IsNamedSaturated(const TPolyCycleMolecule& part, std::string_view name);
/// The same for the part's first name, and for an assembly of such systems.
bool IsNamedSaturated(const TPolyCycleMolecule& part);

// These read the hetero code in the part's `ComponentName`.
bool HasNitrogenCode(const TPolyCycleMolecule& part);
int HeteroCodeLength(const TPolyCycleMolecule& part);
int FirstHeteroSeniority(const TPolyCycleMolecule& part);

/// The more senior element, then more of it, at the first difference; failing one, the longer code.
bool HeteroCodeSenior(std::string_view a, std::string_view b);
/// The locants of the bridgeheads in a von Baeyer name, ascending; empty for a name without a descriptor.
std::vector<int> BridgeheadLocantKey(const TIUPACItem& name);

} // namespace qor::naming
