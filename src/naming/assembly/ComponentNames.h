#pragma once

#include "naming/assembly/LocantSet.h"

namespace qor::naming {

/// A part of a name, such as a prefix, with its locants.
struct TComponentName
{
    std::string Name;
    TMarkedLocants Locants;

    /// How often the part occurs.
    int Count() const { return Locants.Count(); }
    void AddLocant(const TMarkedLocant& locant) { Locants.Add(locant); }
    bool SameAs(const TComponentName& other) const { return Name == other.Name && Locants.Equals(other.Locants); }
};

/// The parts of one candidate name in alphanumerical order, by which candidates are compared.
class TComponentNames
{
public:
    /// Without it, a name that is already there takes the new one's locants.
    bool Duplicates = false;

    void Add(TComponentName name);
    void Add(std::string name, const TMarkedLocant& locant) { Add({std::move(name), TMarkedLocants{locant}}); }

    int Count() const { return static_cast<int>(m_entries.size()); }
    bool IsEmpty() const { return m_entries.empty(); }
    const TComponentName& operator[](int index) const { return m_entries[index].Component; }

    /// At the first difference: the earlier name, or the same name more often.
    bool HasLowerNames(const TComponentNames& other) const;
    /// At the first name whose locants differ: the lower set.
    bool HasLowerLocants(const TComponentNames& other) const;
    /// The names decide, then the locants.
    bool IsPreferredTo(const TComponentNames& other) const;
    /// The same names with the same locants.
    bool SameNames(const TComponentNames& other) const;

private:
    struct TEntry
    {
        std::string Key;
        TComponentName Component;

        std::strong_ordering CompareName(const TEntry& other) const;
    };

    std::vector<TEntry> m_entries;
};

} // namespace qor::naming
