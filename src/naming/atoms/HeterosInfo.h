#pragma once

#include "naming/atoms/AtomInfo.h"

namespace qor::naming {

/// What comes first in a `THeterosInfo`. Ties go by locant, except with `SeniorityOnly`.
enum class THeteroOrder
{
    Seniority = 1,
    OniumFirst = 2,      ///< Seniority, then onium atoms.
    OniumAndValence = 3, ///< The same, then the higher valence (in CAS mode the lower).
    OniumLast = 4,       ///< Seniority, then neutral atoms.
    HeteroFirst = 5,     ///< Any heteroatom before carbon.
    ParentHydride = 6,   ///< By `PrecedesInPrefixList`.
    SeniorityOnly = 7
};

/// Asks for primes instead of a `NumberPlaceholder` after each locant.
inline constexpr int NoPlaceholder = -1;

/// The heteroatoms of a numbering, and the prefixes and locants that name them.
class THeterosInfo : public TSortAtomsInfo
{
public:
    explicit THeterosInfo(THeteroOrder order) : m_order(order) {}
    /// Takes the positions that are not carbon.
    THeterosInfo(std::span<const TAtomInfo> positions, THeteroOrder order);

    int Compare(const TAtomInfo& a, const TAtomInfo& b) const override;

    /// Appends "oxaza" and the like to `stem`, which is empty or "benzo".
    /// Answers their locants, or nothing when the ring needs none.
    std::string HantzschWidmanPrefixes(int ringSize, std::string& stem, bool withLambda) const;
    /// Appends "2,4-dioxa-6-aza" and the like. With `mergeAll`, one heteroatom or one carbon needs no locants.
    void ReplacementPrefixes(std::string& name, int placeholder, bool mergeAll, int ringSize) const;
    /// For each element its two-character code and one byte, its count.
    std::string ElementRuns() const;
    /// "1,3"; `count` gets the number of onium atoms.
    std::string OniumLocants(int& count, int placeholder = NoPlaceholder) const;
    /// "1${l}^{4}" for each atom of non-standard valence, with commas between.
    std::string LambdaLocants(int placeholder = NoPlaceholder) const;

private:
    bool Precedes(const TAtomInfo& a, const TAtomInfo& b) const;

    THeteroOrder m_order = THeteroOrder::Seniority;
};

} // namespace qor::naming
