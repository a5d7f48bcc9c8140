#pragma once

#include "naming/sugars/SugarPresentation.h"

namespace qor::naming {

/// Classifies the carbons of a candidate chain. Nothing when the chain has to be numbered from its other end, and,
/// with `refused` set, when it is a derivative that has no carbohydrate name.
std::optional<TSugarParentPresentation> BuildSugarPresentation(const TMolecule& structure, const TChain& chain,
                                                               bool& refused);

} // namespace qor::naming
