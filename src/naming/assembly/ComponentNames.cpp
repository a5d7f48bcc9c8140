#include "naming/assembly/ComponentNames.h"

#include "naming/text/NameText.h"

#include <tuple>

namespace qor::naming {

std::strong_ordering TComponentNames::TEntry::CompareName(const TEntry& other) const
{
    // Different names can share a key: (chloromethyl)silyl and chloro(methyl)silyl.
    return std::tie(Key, Component.Name) <=> std::tie(other.Key, other.Component.Name);
}

void TComponentNames::Add(TComponentName name)
{
    TEntry entry{NameSortKey(name.Name), std::move(name)};
    const auto place = std::ranges::find_if(m_entries, [&](const TEntry& own) { return own.CompareName(entry) >= 0; });
    if (!Duplicates && place != m_entries.end() && place->CompareName(entry) == 0)
        place->Component.Locants.AddAll(entry.Component.Locants);
    else
        m_entries.insert(place, std::move(entry));
}

bool TComponentNames::HasLowerNames(const TComponentNames& other) const
{
    for (int index = 0; index < std::min(Count(), other.Count()); ++index) {
        if (const auto order = m_entries[index].CompareName(other.m_entries[index]); order != 0)
            return order < 0;
        if ((*this)[index].Count() != other[index].Count())
            return (*this)[index].Count() > other[index].Count();
    }
    return false;
}

bool TComponentNames::HasLowerLocants(const TComponentNames& other) const
{
    for (int index = 0; index < std::min(Count(), other.Count()); ++index) {
        if ((*this)[index].Locants.IsLowerSet(other[index].Locants))
            return true;
        if (other[index].Locants.IsLowerSet((*this)[index].Locants))
            return false;
    }
    return false;
}

bool TComponentNames::IsPreferredTo(const TComponentNames& other) const
{
    return HasLowerNames(other) || (!other.HasLowerNames(*this) && HasLowerLocants(other));
}

bool TComponentNames::SameNames(const TComponentNames& other) const
{
    return std::ranges::equal(m_entries, other.m_entries, &TComponentName::SameAs, &TEntry::Component,
                              &TEntry::Component);
}

} // namespace qor::naming
