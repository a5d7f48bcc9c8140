#pragma once

#include <algorithm>
#include <functional>
#include <vector>

namespace qor::naming {

/// Keeps the items with the best key, in their order, and answers whether at most one is left.
/// `better` must be a strict weak order, or the result would depend on the order of the atoms.
template <class List, class KeyOf, class Better>
bool KeepBest(List& items, KeyOf keyOf, Better better)
{
    if (items.end() - items.begin() < 2)
        return true;
    std::vector<std::decay_t<std::invoke_result_t<KeyOf&, decltype(*items.begin())>>> keys;
    for (auto& item : items)
        keys.push_back(std::invoke(keyOf, item));
    const auto best = *std::min_element(keys.begin(), keys.end(), std::ref(better));

    // Each item is tested once, before it is moved.
    const auto* first = &*items.begin();
    const auto loses = [&](const auto& item) { return std::invoke(better, best, keys[&item - first]); };
    if constexpr (requires { items.RemoveIf(loses); })
        items.RemoveIf(loses);
    else
        std::erase_if(items, loses);
    return items.end() - items.begin() < 2;
}

template <class List, class KeyOf>
bool KeepSmallest(List& items, KeyOf keyOf)
{
    return KeepBest(items, keyOf, std::less());
}

template <class List, class KeyOf>
bool KeepLargest(List& items, KeyOf keyOf)
{
    return KeepBest(items, keyOf, std::greater());
}

} // namespace qor::naming
