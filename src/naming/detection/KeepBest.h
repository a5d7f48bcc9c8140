#pragma once

#include <functional>
#include <optional>
#include <type_traits>
#include <vector>

namespace qor::naming {

/// Keeps, in their order, the candidates whose key no other's is better than. Each key is made once.
template <class Candidate, class KeyOf, class Better>
void KeepBestCandidates(std::vector<Candidate>& candidates, KeyOf keyOf, Better better)
{
    if (candidates.size() < 2)
        return;
    std::optional<std::invoke_result_t<KeyOf, Candidate&>> best;
    std::vector<Candidate> kept;
    for (Candidate& candidate : candidates) {
        auto key = keyOf(candidate);
        if (!best || std::invoke(better, key, *best)) {
            best = std::move(key);
            kept.clear();
        } else if (std::invoke(better, *best, key)) {
            continue;
        }
        kept.push_back(std::move(candidate));
    }
    candidates = std::move(kept);
}

} // namespace qor::naming
