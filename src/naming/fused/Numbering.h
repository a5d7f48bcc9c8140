#pragma once

#include "molecule/Molecule.h"
#include "naming/atoms/HeterosInfo.h"

#include <span>
#include <vector>

namespace qor::naming {

/// Candidate numberings of a ring system. Each has a position for every atom, at the atom's number less one;
/// interior atoms have no `Flag`. The filters keep the best ones in their order.
class TNumerings : public std::vector<TAtomsInfo>
{
public:
    void KeepLowestFusionLocants();
    void KeepLowestHeteroLocants(THeteroOrder order);
    void KeepLowestHeteroSet() { KeepLowestHeteroLocants(THeteroOrder::HeteroFirst); }
    /// Those in which the most senior element comes earliest.
    void KeepSeniorHeteroFirst();
    void KeepLowestInteriorHeteroLocants(const TMolecule& molecule);
};

/// The numberings of a ring of these positions, from each of them in both directions, that give the lowest locants.
TNumerings NumberRing(std::span<const TAtomInfo> cycle);

// The molecule is one ring or one fused system, with its `Rings` perceived. The result is empty when the rings
// cannot be drawn flat with one outline, or when the search was stopped.

/// One numbering for each preferred orientation and first ring.
TNumerings CandidateNumberings(const TMolecule& molecule, bool heteroFusionAsCarbon);
TNumerings NumberFusedSystem(const TMolecule& molecule);
/// For replacement names, where a heteroatom at a fusion position takes a letter as carbon does.
TNumerings NumberFusedSystemHeteroFusionAsCarbon(const TMolecule& molecule);

/// Charge +1 on any element but carbon.
bool IsOniumHetero(const TMolecule& molecule, int atom);
/// Sets element and flag, and for a heteroatom its valence and onium state.
void FillAtomInfo(const TMolecule& molecule, TAtomInfo& position, int atom, bool flag);

/// Whether the heteroatoms of a part have the locants that `positions` gives them in the whole.
/// `numbering` covers the atoms whose entry in `map` is 1.
bool MatchesNumbering(std::span<const TAtomInfo> positions, std::span<const TAtomInfo> numbering, const TAtomMap& map);
bool AnyNumberingMatches(std::span<const TAtomInfo> positions, const TNumerings& numberings, const TAtomMap& map);

} // namespace qor::naming
