#pragma once

#include "naming/ringnames/PolyCycleMolecule.h"

// An item keeps its hydro data as lists of coded locants: indicated hydrogen in `FirstStereoList`, added hydrogen in
// `SecondStereoList` and the hydro prefixes in `ThirdList`.
namespace qor::naming {

struct THydroLocants
{
    std::string Indicated;
    std::string Added;
    std::string Hydro;
};

/// Computes and stores the hydro data of a fusion name. A stopped search leaves `NamingCancelFlag`.
void SetHydroData(const TPolyCycleMolecule& system, TIUPACItem& item);
/// Empty for a name that takes no hydro prefixes.
THydroLocants ItemHydroLocants(const TPolyCycleMolecule& system, const TIUPACItem& item);
/// Runs the detection whatever the name, and leaves the classes in `positions`.
THydroLocants HydroLocantTexts(const TPolyCycleMolecule& system, const TIUPACItem& item, TAtomsInfo& positions);
THydroLocants BridgedFusedHydroLocants(const TPolyCycleMolecule& system, const TIUPACItem& item);

/// Whether a saturated single ring has a saturated stem, as "oxane" has.
bool NameImpliesSaturation(const TPolyCycleMolecule& system);
/// Whether the atom could carry indicated hydrogen.
bool IsHydroSiteOf(const TMolecule& system, int atom);

bool HasDehydroSites(const TMolecule& system);
/// The coded locants of the atoms of triple bonds; of a bridged fused name only those in the fused part.
std::string DehydroLocantsOf(const TPolyCycleMolecule& system, const TIUPACItem& item);

} // namespace qor::naming
