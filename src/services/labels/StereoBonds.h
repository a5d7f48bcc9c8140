#pragma once

#include "molecule/Molecule.h"

#include <set>

namespace qor::labels {

struct TStereoBond
{
    /// The code is that seen from a.
    TStereoBond(int a, int b, int code);

    friend bool operator<(const TStereoBond& x, const TStereoBond& y)
    {
        return std::pair(x.Lower, x.Higher) < std::pair(y.Lower, y.Higher);
    }

    int Lower = 0;
    int Higher = 0;
    int Code = molecule::NoBond; ///< As seen from `Lower`.
};

class TStereoBonds
{
public:
    /// Does nothing when the pair is there already.
    void AddBond(int a, int b, int code) { m_bonds.emplace(a, b, code); }
    bool Contains(int a, int b) const { return m_bonds.contains({a, b, molecule::NoBond}); }

private:
    std::set<TStereoBond> m_bonds;
};

/// Whether the atom's bond has two sides that NMR tells apart: a double bond, or the slowly turning bond of an amide
/// or a nitrosamine.
bool IsStereoDoubleBond(const molecule::TMolecule& molecule, int atom, const molecule::TNeighbourEntry& bond);

} // namespace qor::labels
