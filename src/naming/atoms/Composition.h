#pragma once

#include "naming/Types.h"

#include <span>

namespace qor::naming {

bool HasNitrogenAtom(std::span<const TAtom> atoms);
bool HasNonCarbonAtom(std::span<const TAtom> atoms);
int CountNitrogenAtoms(const TMolecule& molecule);
/// D and T are counted.
int NonHydrogenAtomCount(const TMolecule& molecule);

struct TChargeSums
{
    int Positive = 0;
    int Negative = 0; ///< 0 or below.
};

/// A radical has no charge.
TChargeSums SumCharges(const TMolecule& molecule);

/// `allowGeneric` admits the placeholders of group patterns: R, X, YB, NO and LR.
bool IsSupportedElement(TElementCode element, bool allowGeneric);
bool HasUnsupportedAtom(const TMolecule& molecule, bool allowGeneric);

/// X(+)-O(-) becomes X=O unless X is carbon; likewise for S, Se and Te.
void NeutralizeChalcogenPairs(TMolecule& molecule);

} // namespace qor::naming
