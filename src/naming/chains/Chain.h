#pragma once

#include "naming/atoms/HeterosInfo.h"

#include <string>
#include <vector>

// A chain is a parent or a substituent, as the `parent` argument says. The first bond of a substituent attaches it:
// that bond's first atom belongs to the parent and has no locant.
namespace qor::naming {

struct TChainBond
{
    int From = 0;
    int Order = 1;
    int To = 0;
};

/// Whatever their orders.
constexpr bool SameBond(const TChainBond& x, const TChainBond& y)
{
    return x.From == y.From && x.To == y.To;
}

/// Values of `TChain::Kind`. A chain of one heteroelement has that element's code.
namespace ChainKind {
inline constexpr TElementCode Carbon = "C";
inline constexpr TElementCode Replacement = "A"; ///< 2,5,8,11-tetraoxadodecane
inline constexpr TElementCode Alternating = "T"; ///< disiloxane
inline constexpr TElementCode Metal = "M";       ///< One atom, named by its element.
} // namespace ChainKind

/// An unbranched acyclic chain.
class TChain
{
public:
    explicit TChain(int atom) : Atom(atom) {}
    static TChain CreateExtended(TChain chain, const TChainBond& bond);
    void SetElement(TElementCode kind) { Kind = kind; }

    /// The number of bonds.
    int Count() const { return static_cast<int>(Bonds.size()); }
    int AtomCount(bool parent) const { return Count() + (parent ? 1 : 0); }
    /// In the order of their locants, which start at 1.
    std::vector<int> Atoms(bool parent = true) const;
    int FirstAtom() const { return Bonds.empty() ? Atom : Bonds.front().From; }
    int LastAtom() const { return Bonds.empty() ? Atom : Bonds.back().To; }
    /// Of the chain's own bonds of that order.
    std::vector<int> MultipleBondLocants(bool parent, int order) const;

    bool SameChain(const TChain& other) const;
    bool ContainsAtom(int atom) const;
    bool ContainsChain(const TChain& other) const;

    bool IsCarbonChain() const { return Kind == ChainKind::Carbon; }
    bool IsNonCarbonChain() const { return !IsCarbonChain(); }
    bool IsReplacementChain() const { return Kind == ChainKind::Replacement; }
    bool IsAlternatingChain() const { return Kind == ChainKind::Alternating; }
    bool IsMetalChain() const { return Kind == ChainKind::Metal; }
    bool IsHomoHeteroChain() const;

    /// False for every carbon chain.
    bool HasOniumAtom(const TMolecule& molecule, bool parent) const;
    bool IsOniumSingleAtom(const TMolecule& molecule, bool parent) const;
    bool HasNonstandardValence(const TMolecule& molecule, bool parent) const;
    bool HasNoHydrogenAtoms(const TMolecule& molecule, bool includeOwnAtom) const;
    /// Whether a principal group of that seniority may be a suffix of this chain.
    bool AcceptsGroupCode(const TMolecule& molecule, int code) const;
    /// Water, ammonia, hydrogen peroxide and their like.
    bool IsSimpleHydride(const TMolecule& molecule) const;

    /// One byte, its locant, for each onium atom.
    std::string OniumPositionCodes(const TMolecule& molecule, bool parent) const;
    /// Two bytes, locant and valence, for each atom of non-standard valence.
    std::string LambdaCodes(const TMolecule& molecule, bool parent) const;
    /// Empty for a carbon chain.
    THeterosInfo HeteroPositions(const TMolecule& molecule, bool parent, THeteroOrder order) const;
    /// The number of heteroatoms.
    int SkeletalCount(const TMolecule& molecule, bool parent) const;
    /// The element that gives the chain its rank among parent hydrides.
    TElementCode ChainElement(const TMolecule& molecule, bool parent) const;

    /// The number of bonds of a run such as Si-O-Si that starts with that bond; 0 when none does.
    int AlternatingRunLength(const TMolecule& molecule, int bond) const;
    /// Of a replacement chain. Neighbours of one element and an alternating run each count once.
    int HeteroUnitCount(const TMolecule& molecule, bool parent) const;
    bool IsReplacementCandidate(const TMolecule& molecule, bool parent) const;

    /// Sets `Name`. `withAttachmentStereo` makes an ylidene cite the configuration of its attaching bond;
    /// `excludeFirst` keeps the first atom of a heteroatom parent out of the multiplier.
    void BuildName(const TMolecule& molecule, bool parent, bool withAttachmentStereo = false,
                   bool excludeFirst = false);

    std::vector<TChainBond> Bonds; ///< In walking order.
    int Atom = 0;                  ///< Where the chain starts; its only atom while it has no bonds.
    TElementCode Kind = ChainKind::Carbon;
    std::string Name;
};

/// Whether two chains with bonds share an atom. A chain without bonds touches one that starts at its atom.
bool ChainsTouch(const TChain& a, const TChain& b);
/// Whether an atom of one is bonded to an atom of the other; when a has no bonds, to an end of b.
bool ChainsAdjacent(const TChain& a, const TChain& b, const TMolecule& molecule);

bool IsLoneChalcogenChain(const TChain& chain);
/// Whether a replacement chain may end with the element.
bool IsChainFormingElement(TElementCode element);
/// An odd number of atoms, at least three, the last of which has no neighbour of its own element.
bool OddChainWithDistinctEnd(const TChain& chain, const TMolecule& molecule, bool parent);

} // namespace qor::naming
