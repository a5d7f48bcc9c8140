#pragma once

#include <span>

namespace qor::naming {

/// The atom that is the n-th of its part, or 0 when the part has fewer. `partOfAtom` is indexed by atom number.
inline int NthPositionOf(std::span<const int> partOfAtom, int part, int n)
{
    for (int atom = 1; atom < std::ssize(partOfAtom); ++atom) {
        if (partOfAtom[atom] == part && --n == 0)
            return atom;
    }
    return 0;
}

} // namespace qor::naming
