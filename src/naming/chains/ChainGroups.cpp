#include "naming/chains/ChainGroups.h"

#include "naming/groups/FunctionalGroup.h"

#include <algorithm>

namespace qor::naming {

bool GroupAtEnd(const TChain& chain, const TFunctionalGroup& group)
{
    for (int atom = 1; atom <= group.Count(); ++atom)
        if (group.IsCarbonNextToRAtom(atom))
            return group.Target(atom) == chain.FirstAtom() || group.Target(atom) == chain.LastAtom();
    return false;
}

bool ChainAvoidsGroupAtoms(const TChain& chain, const TFunctionalGroup& group, int except)
{
    return std::ranges::none_of(chain.Atoms(), [&](int atom) { return atom != except && group.Covers(atom); });
}

} // namespace qor::naming
