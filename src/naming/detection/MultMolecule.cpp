#include "naming/detection/MultMolecule.h"

#include "naming/state/Preferences.h"

#include <algorithm>
#include <utility>

namespace qor::naming {
namespace {

/// A bond that leaves a candidate parent.
struct TExit
{
    int Inside = 0;
    int Outside = 0;
};

using TExits = std::vector<TExit>;

template <class Contains>
TExits ExitsOf(const TMolecule& structure, Contains contains)
{
    TExits exits;
    for (const TAtom& atom : structure.Atoms())
        for (const TNeighbourEntry& bond : atom.Bonds())
            if (contains(atom.Number) && !contains(bond.Atom))
                exits.push_back({atom.Number, bond.Atom});
    return exits;
}

/// Whether two candidates, given by which atoms they contain, are linked without passing through either.
template <class InFirst, class InSecond>
bool AreLinked(TMultMolecule& structure, InFirst inFirst, InSecond inSecond)
{
    TAtomSet mask = structure.SkeletonFlags;
    for (int atom = 1; atom <= structure.Count(); ++atom)
        if (inFirst(atom) || inSecond(atom))
            mask[atom] = false;
    const TExits secondExits = ExitsOf(structure, inSecond);
    return std::ranges::any_of(ExitsOf(structure, inFirst), [&](const TExit& first) {
        return std::ranges::any_of(secondExits, [&](const TExit& second) {
            return structure.IsLinkBetween(first.Inside, first.Outside, mask, second.Outside, second.Inside);
        });
    });
}

template <class List, class Test>
bool AnyPair(const List& list, Test test)
{
    if (!Preferences().AllowMultiplicativeNames)
        return false;
    for (auto first = list.begin(); first != list.end(); ++first)
        if (std::any_of(first + 1, list.end(), [&](const auto& second) { return test(*first, second); }))
            return true;
    return false;
}

} // namespace

bool TMultMolecule::IsLinkBetween(int a, int p, const TAtomSet& mask, int q, int b)
{
    if (PartOfAtom[p] != PartOfAtom[q])
        return false;
    if (IsRingAtom(p))
        return true;
    if (!SkeletonFlags[p] || !SkeletonFlags[q])
        return false;
    if (p == q)
        return true;
    if (const auto group = TryPrefixGroupAt(a, p); group && group->HasSeveralRAtoms() && HasRAtomOn(*group, b))
        return true;

    const auto reaches = [this](int from, int first, int target) {
        return std::ranges::any_of(EnumerateChainsFromBond({from, BondOrder(from, first), first}, false),
                                   [target](const TChain& chain) { return chain.ContainsAtom(target); });
    };
    TAtomSet saved = std::exchange(SkeletonFlags, TAtomSet(mask));
    const bool linked = reaches(a, p, q) || reaches(b, q, p);
    SkeletonFlags = std::move(saved);
    return linked;
}

bool TMultMolecule::CheckMultiparent(const TChains& chains)
{
    return AnyPair(chains, [this](const TChain& a, const TChain& b) { return AreChainsLinked(a, b); });
}

bool TMultMolecule::AreChainsLinked(const TChain& a, const TChain& b)
{
    if (ChainsTouch(a, b) || ChainsAdjacent(a, b, *this) || a.Bonds.empty() != b.Bonds.empty())
        return false;
    return AreLinked(
        *this, [&](int atom) { return a.ContainsAtom(atom); }, [&](int atom) { return b.ContainsAtom(atom); });
}

bool TMultMolecule::CheckMultiparentRings(std::span<const int> ringParts)
{
    if (!Preferences().AllowMultiplicativeNames)
        return false;
    for (std::size_t first = 0; first < ringParts.size(); ++first) {
        const std::vector<int> neighbours = NeighbourParts(ringParts[first]);
        for (const int second : ringParts.subspan(first + 1)) {
            if (std::ranges::count(neighbours, second) > 0)
                break;
            if (AreRingPartsLinked(ringParts[first], second))
                return true;
        }
    }
    return false;
}

bool TMultMolecule::AreRingPartsLinked(int first, int second)
{
    return AreLinked(
        *this, [&](int atom) { return PartOfAtom[atom] == first; },
        [&](int atom) { return PartOfAtom[atom] == second; });
}

bool TMultMolecule::CheckMultiparentGroups(int code)
{
    TGroupSet classNames;
    for (const auto& group : DetectedGroups)
        if (group->Code == code && (group->Kind == TGroupKind::ClassName || group->Kind == TGroupKind::ParentClassName))
            classNames.push_back(group.get());
    return AnyPair(classNames,
                   [this](const auto* first, const auto* second) { return AreGroupsLinked(*first, *second); });
}

bool TMultMolecule::AreGroupsLinked(const TFunctionalGroup& first, const TFunctionalGroup& second)
{
    return AreLinked(
        *this, [&](int atom) { return first.Covers(atom); }, [&](int atom) { return second.Covers(atom); });
}

} // namespace qor::naming
