#pragma once

#include "naming/Types.h"

#include <algorithm>
#include <map>
#include <utility>

namespace qor::naming {

/// Pairs of atoms, each with a bond code as seen from its lower atom.
class TStereoBonds
{
public:
    TStereoBonds() = default;
    /// The bonds that carry a stereo mark.
    explicit TStereoBonds(const TMolecule& molecule);

    /// Does nothing when the pair is present.
    void Add(int a, int b, int code = molecule::NoBond);
    void Remove(int a, int b) { m_codes.erase(std::minmax(a, b)); }
    bool Contains(int a, int b) const { return m_codes.contains(std::minmax(a, b)); }

    int Count() const { return static_cast<int>(m_codes.size()); }
    auto begin() const { return m_codes.begin(); }
    auto end() const { return m_codes.end(); }

private:
    std::map<std::pair<int, int>, int> m_codes;
};

} // namespace qor::naming
