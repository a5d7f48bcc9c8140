#pragma once

#include <map>
#include <optional>
#include <string>
#include <tuple>
#include <vector>

namespace qor::labels {

class TLabelCodeMolecule;

/// One step of a label code, from an atom to a neighbour.
struct TSubstItem
{
    bool Closure = false; ///< The step closes a ring and leads no further.
    int Parent = 0;
    int Atom = 0;
    int Slot = 0; ///< The 1-based place of `Atom` in the parent's neighbour list.
    int HeavyDegree = 0;
    std::string Text; ///< In the compact form of `CompileEnvironmentCode`.
    int Depth = 0;    ///< 1 for a neighbour of the root.
};

/// The steps that leave one atom, the most senior first.
class TSubstCollection
{
public:
    explicit TSubstCollection(TLabelCodeMolecule& molecule) : m_molecule(&molecule) {}

    const std::vector<TSubstItem>& Items() const { return m_items; }
    void Add(TSubstItem item);
    /// Negative when x comes first.
    int Compare(const TSubstItem& x, const TSubstItem& y) const;

private:
    int CompareChildren(const TSubstItem& x, const TSubstItem& y) const;
    TSubstCollection ChildrenOf(const TSubstItem& item) const;

    TLabelCodeMolecule* m_molecule = nullptr;
    std::vector<TSubstItem> m_items;
};

/// What is known while the substituents of one atom are being sorted.
class TSubstCash
{
public:
    std::optional<TSubstCollection> Lookup(int parent, int atom, int depth) const;
    void Store(int parent, int atom, const TSubstCollection& list, int depth);

    /// Without these, each ring along two like branches would double the time that comparing them takes.
    std::optional<int> LookupOrder(const TSubstItem& x, const TSubstItem& y) const;
    int StoreOrder(const TSubstItem& x, const TSubstItem& y, int order);

private:
    std::map<std::tuple<int, int, int>, TSubstCollection> m_lists;
    std::map<std::tuple<int, int, int, int>, int> m_orders;
};

/// Orders compact codes by their bytes: -1, 0 or 1. Stereo symbols count only when `strict`.
int CompareCodeTexts(const std::string& a, const std::string& b, bool strict);

} // namespace qor::labels
