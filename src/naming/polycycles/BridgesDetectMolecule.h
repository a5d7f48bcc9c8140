#pragma once

#include "naming/graph/ResearchMolecule.h"

namespace qor::naming {

/// One ring system, the subject of the searches in MainRing.h and of the tests below.
class TBridgesDetectMolecule : public TIUResearchMolecule
{
public:
    using TIUResearchMolecule::TIUResearchMolecule;
};

// Tests of the perceived rings. A ring is large when it has more than four atoms.

bool FewerThanTwoLargeRings(const TMolecule& system);
/// The rings share one bond, and every further link between them closes a triangle on a shared atom.
bool IsOrthoPairWithTriangles(const TMolecule& system, const molecule::TRing& first, const molecule::TRing& second);
/// Always false unless complex bridged fused names are allowed.
bool HasLargeOrthoPairWithTriangles(const TMolecule& system);
bool HasRingsSharingThreeAtoms(const TMolecule& system);
bool HasBondInThreeRings(const TMolecule& system);
bool IsHeteroMonocycle(const TMolecule& system);
bool IsAlternatingSixRing(const molecule::TRing& ring, const TMolecule& system);

// Tests of the atoms and bonds.

/// Of charge +1.
bool HasChargedHeteroAtom(std::span<const TAtom> atoms);
int CountChargedHeteroAtoms(const TMolecule& system);
/// There is silicon, and else only carbon.
bool OnlySiliconHeteroAtoms(std::span<const TAtom> atoms);
bool HasCumulatedRingBonds(const TMolecule& system);
bool AllBondsSingle(const TMolecule& system);

} // namespace qor::naming
