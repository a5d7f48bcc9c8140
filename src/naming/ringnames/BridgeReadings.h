#pragma once

#include "naming/ringnames/BridgedFused.h"

namespace qor::naming {

using TReadings = std::vector<std::unique_ptr<TBridgedFused>>;

/// The ways to take the smallest bridge, or else two bridges, off the system so that what is left has a fusion name.
/// The bridges are named.
TReadings FindBridgedFusedReadings(const TMolecule& system);

} // namespace qor::naming
