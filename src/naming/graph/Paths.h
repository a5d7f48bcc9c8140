#pragma once

#include "naming/Types.h"

#include <vector>

namespace qor::naming {

struct TPathBond
{
    int From = 0;
    int To = 0;

    friend bool operator==(const TPathBond&, const TPathBond&) = default;
};

/// Bonds in walking order.
struct TPath
{
    std::vector<TPathBond> Bonds;

    int Count() const { return static_cast<int>(Bonds.size()); }
    void AddBond(int from, int to) { Bonds.push_back({from, to}); }
    /// 0 for an empty path.
    int FirstAtom() const { return Bonds.empty() ? 0 : Bonds.front().From; }
    int LastAtom() const { return Bonds.empty() ? 0 : Bonds.back().To; }
    void Reverse();
    friend bool operator==(const TPath&, const TPath&) = default;
};

using TPathCollection = std::vector<TPath>;

inline constexpr int MaxPathCount = 16379;

/// Adds every simple path between two atoms that avoids the blocked ones, in the order of the neighbour lists.
/// `from` may be blocked. Answers false when the list is incomplete: it would pass `MaxPathCount`,
/// or the search was stopped (see `ContinueSearch`).
bool EnumeratePaths(const TMolecule& molecule, int from, int to, const TAtomSet& blocked, TPathCollection& paths);
/// The same for the paths that leave through one neighbour entry, counted from 1.
bool EnumeratePathsVia(const TMolecule& molecule, int from, int slot, const TAtomSet& blocked, TPathCollection& paths,
                       int to);

} // namespace qor::naming
