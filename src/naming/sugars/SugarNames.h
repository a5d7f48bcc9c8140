#pragma once

#include "naming/sugars/SugarPresentation.h"

namespace qor::naming {

class TComponentNames;

/// Sets the unit's `Name`, such as "${b}-D-glucopyranoside", with its rules and its configuration text.
void BuildSugarName(const TMolecule& structure, TSugarParentPresentation& unit);
/// "glucopyranoside" becomes "glucopyranosyl".
std::string GlycosylName(const std::string& glycoside);
/// The descriptors that the configurational prefixes do not express.
void AddSugarStereoNames(const TMolecule& structure, const TSugarParentPresentation& unit, TComponentNames& names);

/// "gluco" for "rsrr" and for its mirror image; empty for more than four letters.
std::string ConfigurationalPrefix(std::string letters);
/// "chloride"; empty for an element that is no halogen.
std::string HalideWord(TElementCode element);

} // namespace qor::naming
