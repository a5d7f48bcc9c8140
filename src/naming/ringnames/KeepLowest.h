#pragma once

#include "naming/assembly/NameItem.h"

#include <algorithm>
#include <functional>
#include <vector>

namespace qor::naming {

/// Removes every name whose key is higher than that of some other. Each key is computed once.
template <class KeyOf, class IsLower = std::less<>>
void KeepLowest(TIUPACItemCollection& names, KeyOf keyOf, IsLower isLower = {})
{
    if (names.Count() < 2)
        return;
    std::vector<std::remove_cvref_t<std::invoke_result_t<KeyOf, const TIUPACItem&>>> keys;
    keys.reserve(names.Count());
    for (const TIUPACItem& item : names)
        keys.push_back(std::invoke(keyOf, item));

    const auto lowest = std::ranges::min_element(keys, isLower);
    const TIUPACItem* const first = &names[0];
    names.RemoveIf([&](const TIUPACItem& item) { return std::invoke(isLower, *lowest, keys[&item - first]); });
}

} // namespace qor::naming
