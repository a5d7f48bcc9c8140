#pragma once

#include "naming/ringnames/PolyCycleMolecule.h"

// Each of these keeps, of the numberings of one ring system, those with the lowest locants for something.
namespace qor::naming {

enum class THydroCriterion
{
    StoredIndicated = 0,
    Indicated = 1, ///< Computes the hydro data first.
    HydroPrefixes = 2,
    Added = 3
};

/// A stop leaves `NamingCancelFlag`.
void KeepLowestHydroLocants(const TPolyCycleMolecule& system, TIUPACItemCollection& names, THydroCriterion criterion);
void KeepLowestDehydroLocants(const TPolyCycleMolecule& system, TIUPACItemCollection& names);
void KeepLowestHeteroLocants(const TPolyCycleMolecule& system, TIUPACItemCollection& names);
void KeepLowestCationLocants(const TPolyCycleMolecule& system, TIUPACItemCollection& names);
/// All multiple bonds, then the double bonds. Also sets the items' unsaturation texts.
void KeepLowestVonBaeyerUnsaturation(const TPolyCycleMolecule& system, TIUPACItemCollection& names);

} // namespace qor::naming
