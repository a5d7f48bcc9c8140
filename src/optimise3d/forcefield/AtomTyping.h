#pragma once

#include "optimise3d/Errors.h"
#include "optimise3d/forcefield/WorkTables.h"

#include <string_view>

namespace qor::optimise3d {

/// From a symbol such as "C" or "Cl".
TElementCode AssignElementCode(std::string_view symbol);

/// Gives every atom its force-field type.
TErrorCode BuildAtomTable(TWorkTables& tables);

} // namespace qor::optimise3d
