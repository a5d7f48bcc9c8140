#pragma once

#include "tautomers/engine/TautomerCollection.h"

// The proton shifts. Each set judges the form that it is given and adds what it makes of it to the collection.
namespace qor::tautomers {

/// Shifts along chains, and in rings that the ring rules have not marked.
void ApplyAliphaticRules(TTautomerMolecule& form, TTautomerCollection& forms);
/// Of those, the keto-enol shifts at one carbon and along up to three double bonds from it.
void ApplyVinylogousRule(TTautomerMolecule& form, int carbon, TTautomerCollection& forms);

/// Shifts within five- and six-rings and between them and their substituents. They mark the rings that they know.
void ApplyAromaticRules(TTautomerMolecule& form, TTautomerCollection& forms);

/// N-oxide against N-hydroxy and nitroso against oxime, at rings.
void ApplyNitrogenRules(TTautomerMolecule& form, TTautomerCollection& forms);
/// Turns the oxides and nitroso groups that those rules noted into the other form, in place. True when there was one.
bool RevertNitrogenForms(TTautomerMolecule& form);

} // namespace qor::tautomers
