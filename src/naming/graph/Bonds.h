#pragma once

#include <algorithm>
#include <vector>

namespace qor::naming {

/// A bond without a direction, and a value that its user keeps with it.
struct TBond
{
    TBond(int a, int code, int b) : Low(std::min(a, b)), High(std::max(a, b)), Code(code) {}

    bool HasAtom(int atom) const { return atom == Low || atom == High; }
    /// 0 when the atom is not in the bond.
    int OtherAtom(int atom) const { return HasAtom(atom) ? Low + High - atom : 0; }

    int Low = 0;
    int High = 0;
    int Code = 0;
};

/// -1, 0 or 1 by the low atom, then the high one.
int CompareBonds(const TBond& x, const TBond& y);

/// Bonds in the order of `CompareBonds`, each pair once. Pointers to them end with the next addition.
class TBonds
{
public:
    int Count() const { return static_cast<int>(m_bonds.size()); }
    bool IsEmpty() const { return m_bonds.empty(); }
    auto begin() const { return m_bonds.begin(); }
    auto end() const { return m_bonds.end(); }

    /// False when the pair is there already.
    bool Add(const TBond& bond);
    /// Null when the pair is absent.
    const TBond* Find(int a, int b) const;
    TBond* Find(int a, int b);
    std::vector<TBond*> BondsOfAtom(int atom);

private:
    std::vector<TBond> m_bonds;
};

} // namespace qor::naming
