#pragma once

#include "naming/graph/ResearchMolecule.h"
#include "naming/groups/FunctionalGroup.h"

#include <functional>

namespace qor::naming {

/// The most senior of the detected groups, with code 0 when there is none, and the ways in which it can be cited.
struct TSeniorGroup : TGroupRank
{
    TGroupKinds Kinds;
};

/// The code of an atom's surroundings without the branch that starts at `excluded`.
using TEnvironmentCoder = std::function<std::string(int atom, int excluded)>;

/// The first stage of naming one component, and the holder of the state that all stages share.
/// The later stages derive from it and add operations only: `using TGroupDetectMolecule::TGroupDetectMolecule;`
///
/// A run calls `PerceiveParts`, `DetectFunctionalGroups`, `CountRingOxides`, `DropHeteroAttachedGroups` and at last
/// `KeepSeniorGroup(SeniorGroup())`. Whatever changes the groups also refreshes `SkeletonFlags`.
class TGroupDetectMolecule : public TIUResearchMolecule
{
public:
    explicit TGroupDetectMolecule(TMolecule molecule) : TIUResearchMolecule(std::move(molecule)) {}
    /// One fragment of a salt. Throws `EFail` when there is no such fragment.
    TGroupDetectMolecule(const TMolecule& salt, int fragment, const TAtomMap& fragments);

    // Parts: the connected sets of chain atoms, numbered from 1, and after them the ring systems.

    /// False when the bonds or the rings cannot be perceived.
    bool PerceiveParts();
    bool HasUnnumberedRingAtom() const;
    bool IsRingPart(int part) const { return part > ChainPartCount; }
    /// Counted from 1 among the atoms of its part, in atom order.
    int PositionInPart(int atom) const;
    /// Each once, in the order in which the part's atoms meet them.
    std::vector<int> NeighbourParts(int part) const;
    /// The `PositionInPart` of every atom that is bonded to another part.
    std::vector<int> PartAttachmentPositions(int part) const;

    // The skeleton: the chain atoms that no active group has taken.

    /// Without `ringsTaken`, the ring atoms that carry a chain atom count as free.
    void MarkSkeletonAtoms(bool ringsTaken = true);
    bool IsSkeletonAtom(int atom) const { return SkeletonFlags[atom] && ChainFlags[atom]; }
    bool HasAcyclicNeighbour(int atom) const;
    bool HasFreeHeteroAtom() const;
    bool PartHasFreeHeteroAtom(int part) const;
    /// A free metal, a bare cation or the centre of an "ate" complex.
    bool IsIonicCentre(int atom) const;

    // Detection.

    /// False refuses the structure and leaves a message.
    bool DetectFunctionalGroups();
    /// Adds one occurrence for each way in which the group can be cited.
    void AddOccurrences(const TTableGroupRef& group, const TGroupAtomMap& map);
    bool HasBlockingGroup() const;
    bool HasOverlappingGroups() const;
    /// A charged carbon leaves its own message.
    bool HasUnsupportedFreeAtom() const;

    // The detected groups.

    /// Counts in `OxideCountMark` the oxo groups and their analogues on each ring heteroatom.
    void CountRingOxides();
    /// Drops the esters and ketones that are none, because they hang on a heteroatom.
    void DropHeteroAttachedGroups();
    int SeniorGroupCode() const { return SeniorGroup().Code; }
    TSeniorGroup SeniorGroup() const;
    /// Keeps the compulsory prefixes, and the senior group as suffix or class name. Code 0 keeps all.
    void KeepSeniorGroup(const TGroupRank& senior);
    /// Switches the class names on or off, except those of halides.
    void SetClassNameOccurrences(bool active);
    void DeactivateAllButCompulsory();
    void RemoveAllButCompulsory();
    /// Names the suffixes of a code "oic acid" and the like, or again "carboxylic acid".
    void UseChainSuffixNames(int code, bool carbonInChain);
    /// Of the last occurrence of the code; null when there is none.
    const TTableGroup* TableGroupOfCode(int code) const;
    /// The active group that has taken `first` and hangs on `attach`; null when there is none.
    /// In `carbonMode` a suffix is found by its own carbon instead of its R atom.
    TFunctionalGroup* FindGroupAt(int attach, int first, bool carbonMode);
    /// Searches the table for a prefix that starts at the free atom `first`. It is not added to `DetectedGroups`.
    std::optional<TFunctionalGroup> TryPrefixGroupAt(int attach, int first) const;

    // CAS index names.

    /// Turns the esters of common acids with uncommon alcohols into derivatives of the alcohol.
    /// False for the esters that cannot be named.
    bool CheckSpecialEsters(int seniorCode, const TEnvironmentCoder& environmentCode);
    /// The ring atom that is the nitrogen of an amide; 0 when the group is no such amide.
    int RingAmideNitrogen(const TFunctionalGroup& group) const;
    bool HasRingAmide() const;
    /// Drops those amides. When all senior groups are such, their nitrogens get `AcylatedNitrogenMark` in `RingParts`
    /// and only the best suffix that can be reached from their rings is kept.
    void ResolveRingAmides();

    static constexpr int AcylatedNitrogenMark = 1;

    TAtomMap PartOfAtom = NewAtomMap(); ///< 0 before `PerceiveParts`.
    int ChainPartCount = 0;
    TAtomSet SkeletonFlags = NewAtomSet(); ///< Not taken by a group, nor by a ring.
    TAtomSet ChainFlags = NewAtomSet();    ///< Not taken by a natural-product parent.
    TGroupsInfo DetectedGroups;

    // A later stage fills this with objects of its own class.
    std::vector<std::unique_ptr<TMolecule>> RingParts; ///< Part p is at p - `ChainPartCount` - 1.

protected:
    void RemoveGroups(const std::function<bool(const TFunctionalGroup&)>& unwanted);

private:
    void NumberRingParts();
    void FloodPart(int atom, int part);

    /// False when the user or the time limit stopped the search.
    bool MatchGroupTable(std::span<const TTableGroupRef> table);
    void MatchGroup(const TTableGroupRef& group, std::span<const int> targets);
    bool MatchGroupAt(const TTableGroupRef& group, int anchor, int target, std::span<const int> atomOrder);

    void KeepSuffixReachedFrom(const std::vector<int>& ringParts);
};

int AcyclicNeighbourCount(const TMolecule& molecule, int atom);
bool HasRingNeighbour(const TMolecule& molecule, int atom);
/// B, Si, Ge, Sn, Pb, P, As, Sb and Bi.
bool IsAteElement(TElementCode element);
/// N, P, As, Sb, Bi, S, Se, Te and the halogens.
bool IsOxideElement(TElementCode element);
/// Such an atom outside its standard valence.
bool CanCarryOxide(const TAtom& atom);

} // namespace qor::naming
