#include "naming/graph/Bonds.h"

#include <utility>

namespace qor::naming {

namespace {

bool IsBefore(const TBond& x, const TBond& y)
{
    return std::pair(x.Low, x.High) < std::pair(y.Low, y.High);
}

} // namespace

int CompareBonds(const TBond& x, const TBond& y)
{
    return IsBefore(y, x) - IsBefore(x, y);
}

bool TBonds::Add(const TBond& bond)
{
    if (Find(bond.Low, bond.High))
        return false;
    m_bonds.insert(std::ranges::lower_bound(m_bonds, bond, IsBefore), bond);
    return true;
}

const TBond* TBonds::Find(int a, int b) const
{
    const auto found = std::ranges::equal_range(m_bonds, TBond(a, 0, b), IsBefore);
    return found.empty() ? nullptr : &found.front();
}

TBond* TBonds::Find(int a, int b)
{
    return const_cast<TBond*>(std::as_const(*this).Find(a, b));
}

std::vector<TBond*> TBonds::BondsOfAtom(int atom)
{
    std::vector<TBond*> found;
    for (TBond& bond : m_bonds)
        if (bond.HasAtom(atom))
            found.push_back(&bond);
    return found;
}

} // namespace qor::naming
