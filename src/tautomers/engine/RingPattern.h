#pragma once

#include "tautomers/engine/RingDescriptor.h"
#include "tautomers/engine/TautomerMolecule.h"

namespace qor::tautomers {

/// Bonds and hydrogens at the places of a ring, written like "x1-r1 r1=r2 Hx1": r is a ring atom, x its neighbour
/// outside the ring and s an atom of the fused ring; "H" asks for a hydrogen.
class TRingPattern
{
public:
    TRingPattern(const char* text);

    bool Matches(const TTautUtilMolecule& form, const RingDescriptor& view, const RingDescriptor& fused = {}) const;
    /// Changes a form that matches this pattern into the one that matches `target`, which lists the same bonds.
    void ShiftTo(const TRingPattern& target, TTautUtilMolecule& form, const RingDescriptor& view,
                 const RingDescriptor& fused) const;

private:
    struct TPlace
    {
        char Letter = 'r';
        int Number = 0;

        int AtomIn(const RingDescriptor& view, const RingDescriptor& fused) const;
    };

    struct TBond
    {
        TPlace From;
        TPlace To;
        int Order = 1;
    };

    std::vector<TBond> m_bonds;
    std::optional<TPlace> m_hydrogen;
};

} // namespace qor::tautomers
