#pragma once

#include "naming/assembly/NameItem.h"
#include "naming/fused/IndicatedHydrogen.h"
#include "naming/polycycles/BridgesDetectMolecule.h"

#include <cstdint>
#include <memory>

namespace qor::naming {

struct TAnsParent;
struct TBridgedFused;

/// Which nomenclature named a ring system.
enum class PolycycleKind : std::uint8_t
{
    Unnamed = 0,
    PolycyclicSpiro = 1, ///< Until it is known which of the last three it is.
    Spiro = 2,           ///< spiro[4.5]decane
    Fused = 3,
    MadeMonocycle = 4, ///< One Hantzsch-Widman or cyclo component that is not in the table.
    MadeComponent = 5, ///< One benzo-heterocycle that is not in the table.
    ReplacementFused = 6,
    VonBaeyer = 7, ///< Also cycloalkanes.
    AlternatingVonBaeyer = 8,
    AlternatingSpiro = 9,
    HomogeneousVonBaeyer = 10,
    HomogeneousSpiro = 11,
    Assembly = 12,
    BridgedFused = 13,
    SpiroOfFused = 14,
    SpiroOfMixed = 15,
    SpiroOfNonFused = 16
};

/// While it is on, ring systems are compared without regard to where their double bonds are.
inline bool LooseAtomComparison = false;

/// One ring system of a structure, with its candidate names.
///
/// The work on it is done by the functions of VonBaeyer.h, FusionNames.h and BridgedFused.h, which make bare names;
/// Narrowing.h, which chooses among their numberings; and Finishing.h and RingPrefixes.h, which complete them.
/// The name of a ring item is its `ComponentText`.
class TPolyCycleMolecule : public TBridgesDetectMolecule
{
public:
    /// Takes the structure only: the fields below start empty.
    explicit TPolyCycleMolecule(TMolecule molecule);
    /// The atoms of one part, renumbered in order; each bond that leaves the part becomes a hydrogen.
    TPolyCycleMolecule(const TMolecule& molecule, int part, const TAtomMap& partOfAtom);
    TPolyCycleMolecule(TPolyCycleMolecule&&) noexcept;
    TPolyCycleMolecule& operator=(TPolyCycleMolecule&&) noexcept;
    ~TPolyCycleMolecule() override;

    void SetKind(PolycycleKind kind) { Kind = kind; }
    bool IsFusedKind() const;
    bool IsVonBaeyerKind() const;
    bool IsMonocyclicSpiro() const;
    bool IsBridgedFusedKind() const { return Kind == PolycycleKind::BridgedFused; }
    bool IsRingAssemblyKind() const { return Kind == PolycycleKind::Assembly; }
    bool HasSpiroWithFusedParts() const;
    bool HasSpiroWithNonFusedParts() const;
    bool IsPolycyclicSpiro() const { return HasSpiroWithFusedParts() || HasSpiroWithNonFusedParts(); }
    bool IsAssemblyOfKindOneOrFour() const;
    bool IsAssemblyOfKindTwoOrThree() const;
    /// The name stands for the most unsaturated system, and saturation is expressed by hydro prefixes.
    bool TakesHydroPrefixes() const;

    /// From the atoms' degrees; needs no perception.
    int RingCount() const;
    int CountSpiroAtoms() const;
    bool HasSpiroAtoms() const { return CountSpiroAtoms() > 0; }

    /// Whether the system can be named, and if so whether by fusion or after von Baeyer. May leave a message.
    bool Classify(bool& byFusion);
    bool IsBridgedOrSpiro() const;
    bool IsFusionCandidate();
    bool TakesFusionName();
    bool IsSiliconMonocycle() const;

    /// The bare candidates, for `Names`. Empty when the system cannot be named, and for a spiro union with a
    /// polycyclic component, which gets `SubSystems` instead.
    TIUPACItemCollection NameRingSystem();

    /// By atom, in the item's numbering.
    TAtomsInfo AtomInfosOf(const TJustIUPACItem& item) const;

    bool AtomsEquivalent(const TAtom& atom, const TAtom& otherAtom, const TMolecule& other) const override;
    bool BondsMatch(const TMolecule& other, const TAtom& atom, const TAtom& otherAtom, const TNeighbourEntry& bond,
                    const TNeighbourEntry& otherBond) const override;

    TIUPACItemCollection Names;
    /// A text by which ring systems are compared.
    std::string ComponentName;
    PolycycleKind Kind = PolycycleKind::Unnamed;
    /// Of an assembly.
    std::shared_ptr<TAnsParent> AssemblyParent;
    /// The components of a spiro union.
    std::vector<std::unique_ptr<TPolyCycleMolecule>> SubSystems;
    /// The ways to read a bridged fused system; the `Reference` of each name points to one of them.
    std::vector<std::unique_ptr<TBridgedFused>> Readings;

private:
    bool IsPlainRingSystem();
};

} // namespace qor::naming
