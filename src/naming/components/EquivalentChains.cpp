#include "naming/components/EquivalentChains.h"

#include "molecule/Molecule.h"
#include "naming/stereo/Descriptors.h"

#include <algorithm>

namespace qor::naming {

namespace {

int FirstDifferingBond(const TChain& a, const TChain& b)
{
    return static_cast<int>(std::ranges::mismatch(a.Bonds, b.Bonds, SameBond).in1 - a.Bonds.begin());
}

bool HasPlainTail(const TMolecule& molecule, const TChain& chain, int firstBond)
{
    return std::all_of(chain.Bonds.begin() + firstBond, chain.Bonds.end(), [&](const TChainBond& bond) {
        const int chainNeighbours = bond.To == chain.LastAtom() ? 1 : 2;
        return molecule.AtomMark(bond.To, DescriptorMark) == Descriptor::None &&
               molecule.NeighbourCount(bond.To) <= chainNeighbours;
    });
}

} // namespace

bool ChainsDiffer(const TMolecule& molecule, const TChains& chains)
{
    if (chains.size() < 2)
        return true;
    const TChain& first = chains.front();
    const int fork = FirstDifferingBond(first, chains[1]);
    return std::ranges::any_of(chains, [&](const TChain& chain) {
        return chain.Count() != first.Count() || (&chain != &first && FirstDifferingBond(first, chain) != fork) ||
               !HasPlainTail(molecule, chain, fork);
    });
}

void DropEquivalentChains(const TMolecule& molecule, TChains& chains)
{
    for (auto leader = chains.begin(); leader != chains.end() && !leader->Bonds.empty(); ++leader) {
        const auto startsAlike = [start = leader->Bonds.front()](const TChain& chain) {
            return !chain.Bonds.empty() && SameBond(chain.Bonds.front(), start);
        };
        TChains group;
        std::copy_if(leader, chains.end(), std::back_inserter(group), startsAlike);
        if (!ChainsDiffer(molecule, group))
            chains.erase(std::remove_if(leader + 1, chains.end(), startsAlike), chains.end());
    }
}

} // namespace qor::naming
