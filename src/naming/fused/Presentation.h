#pragma once

#include "molecule/Molecule.h"
#include "naming/Types.h"

#include <bitset>
#include <optional>
#include <string>
#include <vector>

namespace qor::naming {

inline constexpr int MaxPresentedRings = 16;

/// Rings by their index in a presentation.
using TRingSet = std::bitset<MaxPresentedRings>;

/// Ascending.
std::vector<int> RingIndexes(TRingSet rings);

inline TRingSet OnlyRing(int index)
{
    return TRingSet().set(index);
}

/// An atom of a ring and its bond to the next one.
struct TBondInfo
{
    bool Orientation = false; ///< The neighbouring ring is walked in the same sense.
    bool Fused = false;
    int NeighbourRing = 0;
    int BackPosition = 0; ///< The same bond among the neighbouring ring's positions.
    int Atom = 0;
    TElementCode Element;

    static TBondInfo CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

struct TRingPresentation
{
    std::vector<TBondInfo> Positions; ///< In walking order.
    int RingIndex = 0;                ///< In the molecule's `Rings`.
    bool HasHetero = false;

    static TRingPresentation CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    int RingSize() const { return static_cast<int>(Positions.size()); }
    int FusionPositionCount() const;
    /// Thiophene, selenophene or tellurophene.
    bool IsChalcogenFiveRing() const;
};

/// The rings of a fused system and the bonds that they share.
class TAromaMoleculePresentation
{
public:
    /// Nothing when the rings are too many, do not all hang together by bonds, or the build was stopped.
    static std::optional<TAromaMoleculePresentation> Create(const TMolecule& molecule, bool reportProgress = false);
    /// Throws `EFail` when the data does not fit the molecule.
    static TAromaMoleculePresentation Load(core::TBaseStream& stream, const TMolecule& molecule);
    void Store(core::TBaseStream& stream) const;

    int Count() const { return static_cast<int>(Rings.size()); }
    const TRingPresentation& RingAt(int index) const { return Rings.at(index); }
    TRingSet AllRings() const { return (1ULL << Count()) - 1; }

    /// A carbon ring of six and one hetero ring fused to it.
    bool IsBenzoHeteroPair(TRingSet rings) const;
    /// Of three rings or more.
    bool HasAtMostOneHeteroRing() const;

    std::vector<TRingPresentation> Rings;
    std::vector<int> RingOrder; ///< The most senior ring first.
    TElementCode SeniorElement = "C";
};

/// 1 for fluorine; 96 for carbon.
int ElementSeniorityIndex(TElementCode element);
/// Whether b outranks a in a fused system, where nitrogen comes first.
bool IsMoreSeniorElement(TElementCode a, TElementCode b);

/// The locants that the ring's heteroatoms have when it stands alone: as a set, then by seniority.
std::string RingHeteroLocantText(const TRingPresentation& ring);
/// Whether the component made of the rings `a` ranks below the one made of the rings `b`.
bool RingsAreLessSenior(const TAromaMoleculePresentation& presentation, TRingSet a, TRingSet b, bool carbonMode);
bool RingIsLessSenior(const TAromaMoleculePresentation& presentation, int a, int b, bool carbonMode);

} // namespace qor::naming
