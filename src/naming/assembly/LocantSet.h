#pragma once

#include "naming/assembly/Locant.h"

#include <algorithm>
#include <initializer_list>

namespace qor::naming {

class TProtocolItems;
class TTextBuffer;

/// Locants in ascending order. Changing them through the iterators does not reorder them.
template <TAbstractLocant Locant>
class TLocantSet
{
public:
    /// The order looks at the marks first.
    bool UseMarks = true;
    bool Duplicates = true;

    TLocantSet() = default;
    TLocantSet(std::initializer_list<Locant> locants) { AddAll(locants); }

    int Count() const { return static_cast<int>(m_locants.size()); }
    bool IsEmpty() const { return m_locants.empty(); }
    Locant& operator[](int index) { return m_locants[index]; }
    const Locant& operator[](int index) const { return m_locants[index]; }
    auto begin() { return m_locants.begin(); }
    auto end() { return m_locants.end(); }
    auto begin() const { return m_locants.begin(); }
    auto end() const { return m_locants.end(); }

    void Add(const Locant& locant)
    {
        const auto place =
            std::find_if(begin(), end(), [&](const Locant& own) { return !own.IsLower(locant, UseMarks); });
        if (Duplicates || place == end() || locant.IsLower(*place, UseMarks))
            m_locants.insert(place, locant);
    }

    template <class List>
    void AddAll(const List& locants)
    {
        for (const Locant& locant : locants)
            Add(locant);
    }

    /// Appends regardless of the order, for locants that are cited in pairs.
    void PushLast(const Locant& locant) { m_locants.push_back(locant); }
    void RemoveAt(int index) { m_locants.erase(begin() + index); }
    void RemoveAll() { m_locants.clear(); }

    /// -1 when absent.
    int IndexOf(const Locant& locant) const
    {
        const auto found = std::find_if(begin(), end(), [&](const Locant& own) { return own.Equals(locant); });
        return found == end() ? -1 : static_cast<int>(found - begin());
    }
    bool Contains(const Locant& locant) const { return IndexOf(locant) >= 0; }

    bool Equals(const TLocantSet& other) const
    {
        return std::equal(begin(), end(), other.begin(), other.end(),
                          [](const Locant& a, const Locant& b) { return a.Equals(b); });
    }

protected:
    bool IsLowerAtFirstDifference(const TLocantSet& other) const
    {
        for (int index = 0; index < std::min(Count(), other.Count()); ++index) {
            if ((*this)[index].IsLower(other[index], UseMarks))
                return true;
            if (other[index].IsLower((*this)[index], UseMarks))
                return false;
        }
        return false;
    }

private:
    std::vector<Locant> m_locants;
};

class TMarkedLocants : public TLocantSet<TMarkedLocant>
{
public:
    using TLocantSet::TLocantSet;

    /// From comma-separated tokens; the set takes no duplicates and ignores marks.
    static TMarkedLocants CreateFromTokens(std::string_view text);
    static TMarkedLocants CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    /// Lowest locants: lower at the first point of difference. A set is not lower than one that it begins.
    bool IsLowerSet(const TMarkedLocants& other) const { return IsLowerAtFirstDifference(other); }
    /// Higher at the last point of difference; false for sets of different sizes.
    bool IsHigherFromEnd(const TMarkedLocants& other) const;
    /// Null when no locant belongs to the atom.
    const TMarkedLocant* LocantOfAtom(int atom) const;

    /// "1,2,3,4", or "1,2:3,4" with `colonPairs`; empty locants are left out. Each locant that has an atom adds an
    /// item to `protocol`, as if `start` characters stood in front of the text.
    std::string BuildText(bool withMarks = true, bool colonPairs = false, int start = 0,
                          TProtocolItems* protocol = nullptr) const;
    /// Appends that text and its protocol.
    void BuildTextInto(TTextBuffer& buffer, bool withMarks = true, bool colonPairs = false) const;
};

/// A set of double locants, such as those of the multiple bonds of a bridged system.
class TDoubleLocants : public TLocantSet<TDoubleLocant>
{
public:
    using TLocantSet::TLocantSet;

    /// From the "token-token" entries of a comma-separated list; the set takes no duplicates and ignores marks.
    static TDoubleLocants CreateFromTokens(std::string_view text);

    /// How many have a second locant.
    int PairCount() const;
    bool ContainsDouble(const TDoubleLocant& locant) const { return Contains(locant); }
    /// Null when no pair has that second locant.
    const TMarkedLocant* FirstOfPairWithSecond(const TMarkedLocant& second) const;
    /// Fewer pairs, then lower at the first point of difference.
    bool IsLowerSet(const TDoubleLocants& other) const;
    std::string BuildText(bool withMarks = true, bool colonPairs = false) const;
};

/// Locant sets, lowest first.
class TSuperLocants
{
public:
    /// A set goes in front of its equals.
    void Add(TMarkedLocants locants);

    int Count() const { return static_cast<int>(m_sets.size()); }
    const TMarkedLocants& operator[](int index) const { return m_sets[index]; }
    auto begin() const { return m_sets.begin(); }
    auto end() const { return m_sets.end(); }

private:
    std::vector<TMarkedLocants> m_sets;
};

} // namespace qor::naming
