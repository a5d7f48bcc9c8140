#pragma once

#include "optimise3d/Errors.h"
#include "optimise3d/Minimiser.h"

namespace qor::optimise3d {

/// Builds the terms of the loaded atoms and gives them their parameters.
TErrorCode SetUpModel(TWorkTables& tables);

/// Sets the model up, minimises it with more and more kinds of term, and places the implicit hydrogens.
/// When the set-up fails the coordinates stay as they are. A run that is stopped still places the hydrogens.
TErrorCode RunOptimiserStages(TWorkTables& tables, const TProgressCallback& progress, std::uint32_t seed);

} // namespace qor::optimise3d
