#pragma once

#include "molecule/StoreMolecule.h"
#include "naming/codes/StereoBonds.h"

#include <optional>
#include <set>
#include <span>

namespace qor::naming {

/// Whether a code tells raised from lowered bonds, and which of them it writes as "^" and which as "<".
enum class TCodeOrientation
{
    None,
    A,
    B
};

/// Centres, each with one ligand that makes it chiral or prochiral.
using TProhiralList = std::set<std::pair<int, int>>;

/// A copy of a structure that describes the surroundings of its atoms as texts, sphere by sphere: "C/=OC//" is the
/// oxygen of an acetate. Spheres end with "/", the branches within one with ",", and "&" closes a ring.
class TCNMRCodeMolecule : public molecule::TStoreMoleculeWithXY
{
public:
    /// The bonds must be classified.
    explicit TCNMRCodeMolecule(TMolecule structure);

    /// The code does not enter the excluded atoms.
    std::string EnvironmentCode(int centre, std::span<const int> excluded = {},
                                TCodeOrientation orientation = TCodeOrientation::None) const;
    /// With stereo marks, and the same for a drawing and for that drawing turned over.
    std::string StereoEnvironmentCode(int centre) const;
    /// The code of a substituent: the bond from its bearer, its first atom, and what lies behind that.
    std::string CodeFrom(int atom, int from) const;

    /// X is Cl, Y is Br, Q is Si, G is Se and E is Te; rarer elements stand in quotes.
    std::string AtomLetter(int atom) const;
    static std::string BondSymbol(const TNeighbourEntry& bond, TCodeOrientation orientation);

    bool IsAromaticRing(const molecule::TRing& ring) const override;

    TStereoBonds DrawnStereoBonds;
    /// The bonds next to double bonds and amide bonds, whose marks tell the two sides apart.
    TStereoBonds CodeStereoBonds;
    TProhiralList ProchiralPairs;
    /// Alike carbons on one atom that a centre nearby or a ring makes diastereotopic.
    TStereoBonds EquivalentPairs;
    /// Alike carbons on an atom of a ring that is flat enough to leave them alike.
    TStereoBonds FlatRingPairs;

private:
    // CodeStereo.cpp

    void PerceiveCodeStereo();
    void SpreadCodeStereo(int start);
    void AssignSideStereo(int a, int b);

    // Prochirality.cpp

    void PerceiveProchirality();
    void CheckFlatRing(const molecule::TRing& ring);
    void ClearFlatRingStereo();
    void FindProchiralPairs(int atom);
    void RingEquivalentPairs(const molecule::TRing& ring);
    /// Two alike carbons among the neighbours that are not excluded, unless they are three or a flat-ring pair.
    std::optional<std::pair<int, int>> FindEquivalentPair(int atom, std::span<const int> excluded) const;
};

} // namespace qor::naming
