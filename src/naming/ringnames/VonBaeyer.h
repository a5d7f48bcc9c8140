#pragma once

#include "naming/ringnames/PolyCycleMolecule.h"

namespace qor::naming {

/// "bicyclo[2.2.1]heptane" or "cyclohexane" with each of its numberings; sets the system's `Kind`.
/// Empty when the search was stopped.
TIUPACItemCollection VonBaeyerNames(TPolyCycleMolecule& system);

/// Two heteroelements take turns, as in a cyclosiloxane.
bool IsAlternatingHeterocycle(const TMolecule& system);
/// "trisiloxane"
std::string AlternatingStemName(const TMolecule& system);
/// All atoms are of one heteroelement.
bool IsHomogeneousHeterocycle(const TMolecule& system);
/// "hexasilane"
std::string HomogeneousStemName(const TMolecule& system);

struct TElementCount
{
    TElementCode Element;
    int Count = 0;
};

/// The heteroelement of the preferred parent hydride; the count is 0 for a carbocycle.
TElementCount MostSeniorHeteroElement(const TMolecule& system);

} // namespace qor::naming
