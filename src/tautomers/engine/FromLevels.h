#pragma once

#include <algorithm>
#include <optional>
#include <vector>

namespace qor::tautomers {

/// The values are stored in list files and handed to callers.
enum class TStability
{
    Stable = 0,
    Mixed = 1, ///< As favoured as some other form.
    Unstable = 2
};

/// The levels from which a tautomer was reached, each with the stability that the shift gave it.
/// A level is a group of forms that are equally favoured.
class TFromLevels
{
public:
    struct TOrigin
    {
        int Level = 0;
        TStability Stability = TStability::Stable;

        friend bool operator==(const TOrigin&, const TOrigin&) = default;
    };

    void Add(TOrigin origin)
    {
        if (origin.Level >= 0 && !Contains(origin))
            m_origins.push_back(origin);
    }

    bool Contains(TOrigin origin) const { return std::ranges::find(m_origins, origin) != m_origins.end(); }
    std::optional<TOrigin> First() const { return m_origins.empty() ? std::optional<TOrigin>() : m_origins.front(); }

    void SetStability(int level, TStability stability)
    {
        if (const auto found = std::ranges::find(m_origins, level, &TOrigin::Level); found != m_origins.end())
            found->Stability = stability;
    }

private:
    std::vector<TOrigin> m_origins;
};

} // namespace qor::tautomers
