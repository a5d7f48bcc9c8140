#pragma once

#include "naming/groups/GroupMatcher.h"

#include <compare>
#include <cstdint>

namespace qor::naming {

/// How a name would cite a group. A detected group has one occurrence for each kind that its words allow.
enum class TGroupKind : std::uint8_t
{
    Blocking = 0,
    Prefix = 1,
    CompulsoryPrefix = 2,
    Suffix = 3,
    ClassName = 4,
    ParentClassName = 5, ///< A class name that takes prefixes, like "urea".
    Special = 6,
    Anhydride = 7
};

class TGroupKinds
{
public:
    void Add(TGroupKind kind) { m_bits |= Bit(kind); }
    bool Has(TGroupKind kind) const { return (m_bits & Bit(kind)) != 0; }
    bool IsEmpty() const { return m_bits == 0; }

private:
    static constexpr unsigned Bit(TGroupKind kind) { return 1U << static_cast<unsigned>(kind); }

    unsigned m_bits = 0;
};

/// The seniority of a group; the larger is the more senior.
struct TGroupRank
{
    int Code = 0;
    std::string VariantText;
    int VariantCode = 0;

    friend auto operator<=>(const TGroupRank&, const TGroupRank&) = default;
};

/// The bridging atom of an ester and its two neighbours, as atoms of the structure.
struct TEsterOxygen
{
    int Atom = 0;
    int AlcoholSide = 0;
    int AcidSide = 0;
    bool IsOxygen = false; ///< Or else sulfur.
};

/// One occurrence of a group in a structure, with its own copy of the pattern.
class TFunctionalGroup : public TAbstractGroup
{
public:
    TFunctionalGroup(TTableGroupRef tableGroup, TGroupKind kind, TGroupAtomMap map);

    void Activate() { Active = true; }
    void Deactivate() { Active = false; }
    TGroupRank Rank() const { return {Code, TableGroup->VariantText, TableGroup->VariantCode}; }
    /// The atom of the structure for a pattern atom; 0 for a bad number.
    int Target(int atom) const { return HasAtom(atom) ? AtomMap[atom] : 0; }
    /// The target of the last atom that is not generic. The group belongs to this atom's part.
    int LastHeteroTarget() const;
    /// Whether an atom of the structure is one of the group's own.
    bool Covers(int target) const;
    /// Of the group's own atoms, the element that would be preferred as a parent hydride.
    TElementCode SeniorHeteroElement() const;

    bool IsEsterAttachment(int atom) const { return TableGroup->IsEsterAttachment(atom); }
    bool HasEsterAttachment() const;
    bool HasSeveralEsterX() const;
    std::optional<TEsterOxygen> FindEsterOxygen() const;
    bool IsAmideOccurrence() const;
    /// A prefix "oxo", "thioxo" and so on.
    bool IsChalcogenideOccurrence() const;
    /// "oxo" becomes "oxide" in `ideForm`, else "oxido"; likewise its analogues. Other names stay.
    void UseChalcogenideName(bool ideForm);

    TGroupKind Kind = TGroupKind::Prefix;
    std::string Name;
    TTableGroupRef TableGroup;
    TGroupAtomMap AtomMap;
    bool Active = true; ///< The group takes its atoms away from the skeleton.
};

/// In the order of detection. Pointers to the groups stay valid while others are added or removed.
using TGroupsInfo = std::vector<std::unique_ptr<TFunctionalGroup>>;

/// One rank, and every atom of the first is among those of the second.
bool SameFunctionalGroups(const TFunctionalGroup& first, const TFunctionalGroup& second);
/// Whether the second covers an atom of the first other than a nitrogen.
bool SharesHeteroAtom(const TFunctionalGroup& first, const TFunctionalGroup& second);

} // namespace qor::naming
