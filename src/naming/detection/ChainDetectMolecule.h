#pragma once

#include "naming/chains/Chains.h"
#include "naming/groups/GroupDetectMolecule.h"

#include <string_view>

namespace qor::naming {

/// Some of the detected groups; they stay owned by `DetectedGroups`.
using TGroupSet = std::vector<TFunctionalGroup*>;

/// How a candidate chain carries the principal groups. It stands in `TChain::Name` until the chain is named.
namespace SuffixMark {
inline constexpr std::string_view Attached = "R"; ///< They hang on the chain: propane-1,2,3-tricarboxylic acid.
inline constexpr std::string_view Carbon = "C";   ///< Their carbons end the chain: butanedioic acid.
} // namespace SuffixMark

inline bool IsCarbonPassChain(const TChain& chain)
{
    return chain.Name == SuffixMark::Carbon;
}

/// Which atoms a candidate may start at.
enum class TChainPass
{
    Plain,    ///< The ends of the skeleton.
    Attached, ///< Also the atoms that carry a principal group.
    Carbon    ///< Also the principal groups' own carbons.
};

/// Which kinds of chain a walk yields.
enum class TChainMode
{
    All = 0,
    CarbonAndReplacement = 1,
    CarbonOnly = 2
};

/// The walk through a carbohydrate, whose ring atoms count as skeleton.
struct TChainWalkOptions
{
    bool NoRevisit = false;
    /// A chain is also recorded where it would cross between ring and chain atoms.
    bool CutAtRingBorder = false;
};

struct TCentreParent
{
    bool CanGoOn = true; ///< False when there is a centre, but it was refused with a message.
    TChains Chains;      ///< The centre as one chain, or empty.
};

/// The stage that finds the acyclic candidates for the parent.
/// Every question about principal groups answers false or 0 for a code below `GroupCode::FirstPrincipal`.
class TChainDetectMolecule : public TGroupDetectMolecule
{
public:
    using TGroupDetectMolecule::TGroupDetectMolecule;

    bool HasCoordinationCentre() const;
    /// 0 when there is none, or when it is refused with a message.
    int FindCoordinationCentre() const;
    TCentreParent DetectCentreParent() const;

    /// All maximal chains that begin with the bond. Without `includeFirst` it attaches a substituent.
    TChains EnumerateChainsFromBond(const TChainBond& bond, bool includeFirst, TChainMode mode = TChainMode::All,
                                    const TChainWalkOptions& options = {}) const;
    TChains EnumerateChains(int code, TChainPass pass) const;
    TChains EnumerateAttachedChains(int code) const { return EnumerateChains(code, TChainPass::Attached); }
    /// Frees the groups' carbons for the time of the search.
    TChains EnumerateCarbonPassChains(int code);
    /// The chains that carry at least `best` groups when some groups with several attachments are taken for
    /// skeleton, each with its `SuffixMark`. Raises `best`.
    TChains EnumerateChainsByGroupChoice(int code, int& best, TChainPass pass);
    /// The saturated carbon chains that begin with the bond and end on a ring atom.
    TChains ChainsToRings(const TChainBond& bond) const;

    /// The suffix occurrences of the code, active or not.
    TGroupSet PrincipalEntries(int code) const;
    void MarkPrincipalGroupCarbons(int code);
    bool IsPrincipalAttachment(int atom, int code) const;
    bool IsPrincipalGroupCarbon(int atom, int code) const;
    /// Whether a principal group has its carbon on the one atom and an R atom on the other.
    bool IsPrincipalGroupBond(int carbon, int neighbour, int code) const;
    /// The locant of each principal group that hangs on the chain, ascending.
    std::vector<int> AttachedPrincipalLocants(const TChain& chain, int code) const;
    /// The locant of each end that is the carbon of a principal group.
    std::vector<int> TerminalPrincipalLocants(const TChain& chain, int code) const;
    int CountAttachedPrincipalGroups(const TChain& chain, int code) const;
    int CountTerminalPrincipalGroups(const TChain& chain, int code) const;
    /// One of the two counts, by the chain's `SuffixMark`; 0 when the chain cannot carry the suffix.
    int CountPrincipalGroups(const TChain& chain, int code) const;
    bool PrincipalGroupLinksChains(const TChain& a, const TChain& b, int code) const;

private:
    bool CentreHasBlockedNeighbour(const TAtom& centre) const;
    bool IsChainEnd(int atom) const;
    bool IsHomoChainEnd(int atom) const;
    int LikeSkeletonNeighbourCount(int atom) const;
    bool IsStartAtom(int atom, int code, TChainPass pass) const;
};

/// Whether an R atom of the group's pattern lies on that atom of the structure.
bool HasRAtomOn(const TFunctionalGroup& group, int target);
/// The same for a carbon next to an R atom.
bool HasGroupCarbonOn(const TFunctionalGroup& group, int target);

} // namespace qor::naming
