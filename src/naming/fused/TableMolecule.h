#pragma once

#include "molecule/StoreMolecule.h"
#include "naming/fused/NumbVariant.h"
#include "naming/fused/Presentation.h"

#include <memory>
#include <string>

namespace qor::naming {

/// The hetero code of a carbocycle.
inline constexpr std::string_view NoHeteroCode = " ";

/// A ring system that is compared by its skeleton alone.
class TRingCompareMolecule : public molecule::TStoreMoleculeWithXY
{
public:
    TRingCompareMolecule() = default;
    /// Perceives the rings when they are absent, and builds both codes.
    explicit TRingCompareMolecule(TMolecule molecule);

    /// "2R6/1|1R6/2|": how many rings there are of each size and number of neighbours.
    void BuildRingCode(const molecule::TRings& ignored = {});
    /// For each hetero element, by seniority, its code and one byte, its count. An empty set means all atoms.
    void BuildHeteroCode(const TAtomSet& atoms = {});

    bool AtomsEquivalent(const TAtom& atom, const TAtom& otherAtom, const TMolecule& other) const override;
    bool BondsMatch(const TMolecule& other, const TAtom& atom, const TAtom& otherAtom, const TNeighbourEntry& bond,
                    const TNeighbourEntry& otherBond) const override;

    std::string RingCode;
    std::string HeteroCode;
};

/// Values of `TAromaTableMolecule::KindCode`.
namespace EntryKind {
inline constexpr int Classic = 79;
inline constexpr int ExtendedList = 93;
inline constexpr int WholeSystem = 99;
/// Added to a kind: the prefix is multiplied with "bis" and "tris".
inline constexpr int SpecialPrefix = 100;
} // namespace EntryKind

enum class TRunTimeType
{
    SingleRing = 1,
    BenzoHeterocycle = 2
};

/// In CAS mode, the numbering of the whole system while its components are named; otherwise empty.
inline TAtomsInfo ReferenceNumbering;

class TAromaTableMolecule;
/// Entries never change, so those of the table and those made for one structure are shared alike.
using TEntryRef = std::shared_ptr<const TAromaTableMolecule>;

/// A named component of fusion nomenclature.
class TAromaTableMolecule : public TRingCompareMolecule
{
public:
    using TRingCompareMolecule::TRingCompareMolecule;

    /// Makes and names a component of the atoms whose entry in `kept` is 1; null when it cannot be numbered.
    static TEntryRef CreateFromMolecule(const TMolecule& molecule, bool carbonOnly, TRunTimeType type,
                                        const TAtomMap& kept);
    /// Throws `EFail` when the data is cut short or does not fit together.
    static TAromaTableMolecule CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    bool AtomsEquivalent(const TAtom& atom, const TAtom& otherAtom, const TMolecule& other) const override;

    bool IsExtendedListEntry() const { return KindCode % EntryKind::SpecialPrefix == EntryKind::ExtendedList; }
    bool IsWholeSystemEntry() const { return KindCode == EntryKind::WholeSystem; }
    bool IsSpecialPrefixEntry() const;

    int OrderKey = 0; ///< Rises with seniority.
    std::string ParentName;
    std::string PrefixName;
    TNumbVariants NumbVariants;
    bool IsMonocycle = false;
    bool OwnedCopy = false; ///< Made for one structure; not from the table.
    int KindCode = EntryKind::Classic;
    TAromaMoleculePresentation Presentation;
};

/// One ring that holds every atom.
bool IsSingleRingEntry(const TMolecule& molecule);

} // namespace qor::naming
