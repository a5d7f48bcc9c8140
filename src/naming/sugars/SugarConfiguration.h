#pragma once

#include "naming/sugars/SugarPresentation.h"

namespace qor::naming {

/// Sets the `Configuration` of the unit's carbons from wedges, or from a Haworth or Fischer projection.
void PerceiveSugarConfiguration(TMolecule& structure, TSugarParentPresentation& unit);

} // namespace qor::naming
