#pragma once

#include "naming/atoms/HeterosInfo.h"
#include "naming/ringnames/PolyCycleMolecule.h"

// From a bare ring name to the name of the actual ring. The `Add` functions answer the new name and leave the item
// as it is. With a `placeholder` each locant is followed by that `NumberPlaceholder`.
namespace qor::naming {

/// Which indicated hydrogen of a bridged fused index name is wanted.
enum class THydrogenPart
{
    None = 0,
    BeforeBridges = 1,
    AfterBridges = 2
};

/// "2,3-dihydro-1%{H}-indene"; in CAS mode only the indicated hydrogen.
std::string AddHydroPrefix(const TPolyCycleMolecule& system, const TIUPACItem& item, int placeholder = NoPlaceholder,
                           THydrogenPart part = THydrogenPart::None);
std::string AddDehydroPrefix(const TPolyCycleMolecule& system, const TIUPACItem& item, int placeholder = NoPlaceholder);
std::string AddReplacementPrefixes(const TPolyCycleMolecule& system, const TIUPACItem& item,
                                   int placeholder = NoPlaceholder);
std::string AddNonstandardValences(const TPolyCycleMolecule& system, const TIUPACItem& item,
                                   int placeholder = NoPlaceholder);
std::string AddIumEnding(const TPolyCycleMolecule& system, const TIUPACItem& item, int placeholder = NoPlaceholder);
/// There is a charged heteroatom, and each one carries hydrogen.
bool CationsNeedNoLocants(const TMolecule& system);

/// The item's hydro data must be set.
void FinishFusedName(const TPolyCycleMolecule& system, TIUPACItem& item, int placeholder = NoPlaceholder,
                     bool withDehydro = true);
/// The item's unsaturation texts must be set; see `SetVonBaeyerUnsaturation`.
void FinishVonBaeyerName(const TPolyCycleMolecule& system, TIUPACItem& item, int placeholder = NoPlaceholder,
                         bool omitSingleLocant = false);

} // namespace qor::naming
