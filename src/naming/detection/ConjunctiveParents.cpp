// Finding the conjunctive parents and choosing among them and among their numberings.

#include "naming/atoms/Valence.h"
#include "naming/detection/ConjunctiveMolecule.h"
#include "naming/polycycles/KeepBest.h"
#include "naming/polycycles/RingSeniority.h"
#include "naming/ringnames/PolyCycleMolecule.h"

#include <algorithm>

namespace qor::naming {
namespace {

/// Tells the search for indicated hydrogen that a ring atom has none left.
constexpr int HydrogenStateMark = 5;
constexpr int NoHydrogenLeft = 4;

/// A missing set is the worst.
bool IsLowerLocantSet(const TMarkedLocants& a, const TMarkedLocants& b)
{
    return !a.IsEmpty() && (b.IsEmpty() || a.IsLowerSet(b));
}

template <class LocantsOf>
TMarkedLocants LowestOver(const TIUPACItemCollection& numberings, LocantsOf locantsOf)
{
    TMarkedLocants lowest;
    for (const TIUPACItem& numbering : numberings)
        if (TMarkedLocants locants = locantsOf(numbering); IsLowerLocantSet(locants, lowest))
            lowest = std::move(locants);
    return lowest;
}

bool HasCandidate(const TPolySelectItems& items, const TPolyCycleMolecule* ring)
{
    return std::ranges::count(items, ring, &TPolySelectItem::Part) > 0;
}

TPolySelectItems DistinctRings(const TConjunctiveParents& parents)
{
    TPolySelectItems items;
    for (const TConjunctiveParent& parent : parents)
        if (!HasCandidate(items, parent.RingPart))
            items.emplace_back(*parent.RingPart, parent.Part);
    return items;
}

} // namespace

TChains TConjunctiveMolecule::ConjunctiveChains(int code) const
{
    const TTableGroup* group = TableGroupOfCode(code);
    const bool carbonFlag = group && group->HasChainSuffix();
    TChains chains;
    for (const TAtom& start : Atoms()) {
        if (start.Element != "C" ||
            !(carbonFlag ? IsPrincipalGroupCarbon(start.Number, code) : IsPrincipalAttachment(start.Number, code)))
            continue;
        for (const TNeighbourEntry& bond : start.Bonds()) {
            const bool chainCarbon = SkeletonFlags[bond.Atom] && AtomSymbol(bond.Atom) == "C";
            if (ChainFlags[bond.Atom] && molecule::IsSingleBondKind(bond.Bond) &&
                (chainCarbon || (!carbonFlag && IsRingAtom(bond.Atom))))
                AppendAll(chains, ChainsToRings({start.Number, 1, bond.Atom}));
        }
    }
    for (TChain& chain : chains)
        chain.Name = carbonFlag ? SuffixMark::Carbon : SuffixMark::Attached;
    return chains;
}

TConjunctiveParents TConjunctiveMolecule::FindConjunctiveParents(int code, int minimumChains)
{
    const auto isCationic = [](const auto& ring) { return HasChargedHeteroAtom(ring->Atoms()); };
    if (code <= GroupCode::FirstPrincipal || InSpecialCodeRange(code) || RingParts.empty() ||
        ChainPartCount < minimumChains || std::ranges::any_of(RingParts, isCationic))
        return {};

    TConjunctiveParents parents;
    for (TChain& chain : ConjunctiveChains(code)) {
        const int part = PartOfAtom[chain.LastAtom()];
        auto parent = std::ranges::find_if(parents, [&](const TConjunctiveParent& other) {
            return other.Part == part && other.ChainComponents.front().Chain.Count() == chain.Count();
        });
        if (parent == parents.end())
            parent = parents.insert(parent, {.RingPart = &RingPart(part), .Part = part});
        const auto joinsRingAlike = [&](const TAcyclicComponent& other) {
            return other.Chain.Bonds.back().From == chain.Bonds.back().From;
        };
        if (std::ranges::none_of(parent->ChainComponents, joinsRingAlike))
            parent->ChainComponents.push_back({PositionInPart(chain.LastAtom()), chain});
    }
    std::erase_if(parents, [&](const auto& parent) { return std::ssize(parent.ChainComponents) < minimumChains; });
    return parents;
}

void TConjunctiveMolecule::KeepMostComponents(TConjunctiveParents& parents)
{
    KeepBest(
        parents, [](const auto& parent) { return parent.ChainComponents.size(); }, std::greater());
}

void TConjunctiveMolecule::KeepSeniorRings(TConjunctiveParents& parents)
{
    TPolySelectItems rings = DistinctRings(parents);
    CasRingSeniority(rings);
    std::erase_if(parents, [&](const TConjunctiveParent& parent) { return !HasCandidate(rings, parent.RingPart); });
}

int TConjunctiveMolecule::CompareWithRingParent(const TConjunctiveParents& parents, TPolyCycleMolecule* ringParent)
{
    TPolySelectItems rings = DistinctRings(parents);
    if (!ringParent || HasCandidate(rings, ringParent))
        return -1;
    rings.emplace_back(*ringParent, PartNumberOf(*ringParent));
    CasRingSeniority(rings);
    return rings.size() == 1 && rings.front().Part == ringParent ? 1 : -1;
}

void TConjunctiveMolecule::SelectConjunctiveParent(TConjunctiveParents& parents) const
{
    const auto chainLength = [](const TConjunctiveParent& parent) {
        return parent.ChainComponents.front().Chain.Count();
    };
    const auto substituentCount = [this](const TConjunctiveParent& parent) {
        std::size_t count = NeighbourParts(parent.Part).size() - parent.ChainComponents.size();
        for (const TAcyclicComponent& component : parent.ChainComponents)
            count += BranchMarks(component.Chain).size();
        return count;
    };
    const auto substituentLocants = [this](const TConjunctiveParent& parent) {
        return LowestOver(parent.RingPart->Names, [&](const TIUPACItem& numbering) {
            return ConjunctiveSubstituentLocants(parent, numbering);
        });
    };
    KeepBest(parents, chainLength, std::greater());
    KeepBest(parents, LowestAttachmentLocants, IsLowerLocantSet);
    KeepBest(parents, substituentCount, std::greater());
    KeepBest(parents, substituentLocants, IsLowerLocantSet);
}

std::vector<int> TConjunctiveMolecule::BranchMarks(const TChain& chain) const
{
    const bool carbonFlag = IsCarbonPassChain(chain);
    std::vector<int> marks;
    for (int index = carbonFlag ? 1 : 0; index < chain.Count(); ++index)
        for (const TNeighbourEntry& bond : Atom(chain.Bonds[index].From).Bonds())
            if (!chain.ContainsAtom(bond.Atom) && (index > 0 || SkeletonFlags[bond.Atom] || IsRingAtom(bond.Atom)))
                marks.push_back(ConjunctiveMark(index, carbonFlag));
    return marks;
}

TMarkedLocants TConjunctiveMolecule::ConjunctiveSubstituentLocants(const TConjunctiveParent& parent,
                                                                   const TJustIUPACItem& numbering) const
{
    const auto isOnChain = [&](int atom) {
        return std::ranges::any_of(parent.ChainComponents,
                                   [atom](const auto& own) { return own.Chain.ContainsAtom(atom); });
    };
    TMarkedLocants locants;
    for (const TAtom& atom : Atoms())
        for (const TNeighbourEntry& bond : atom.Bonds())
            if (PartOfAtom[atom.Number] == parent.Part && PartOfAtom[bond.Atom] != parent.Part && !isOnChain(bond.Atom))
                locants.Add(numbering.MarkedLocantOfAtom(PositionInPart(atom.Number)));
    for (const TAcyclicComponent& component : parent.ChainComponents)
        for (const int mark : BranchMarks(component.Chain)) {
            TMarkedLocant locant = numbering.MarkedLocantOfAtom(component.Position);
            locant.SetMark(mark);
            locants.Add(locant);
        }
    return locants;
}

TMarkedLocants TConjunctiveMolecule::AttachmentLocants(const TConjunctiveParent& parent,
                                                       const TJustIUPACItem& numbering)
{
    TMarkedLocants locants;
    for (const TAcyclicComponent& component : parent.ChainComponents)
        locants.Add(numbering.MarkedLocantOfAtom(component.Position));
    return locants;
}

TMarkedLocants TConjunctiveMolecule::LowestAttachmentLocants(const TConjunctiveParent& parent)
{
    return LowestOver(parent.RingPart->Names,
                      [&](const TIUPACItem& numbering) { return AttachmentLocants(parent, numbering); });
}

void TConjunctiveMolecule::KeepLowestAttachmentNames(const TConjunctiveParent& parent, TIUPACItemCollection& variants)
{
    KeepLowestLocants(variants, [&](const TIUPACItem& numbering) { return AttachmentLocants(parent, numbering); });
}

void TConjunctiveMolecule::KeepLowestSubstituentNames(const TConjunctiveParent& parent,
                                                      TIUPACItemCollection& variants) const
{
    KeepLowestLocants(variants,
                      [&](const TIUPACItem& numbering) { return ConjunctiveSubstituentLocants(parent, numbering); });
}

void TConjunctiveMolecule::MarkChainStartAtoms(const TConjunctiveParent& parent) const
{
    TPolyCycleMolecule& ring = *parent.RingPart;
    for (const TAcyclicComponent& component : parent.ChainComponents) {
        const int position = component.Position;
        const auto chains = std::ranges::count(parent.ChainComponents, position, &TAcyclicComponent::Position);
        if (chains + ring.NeighbourCount(position) == ChargeCorrectedValence(ring.Atom(position)))
            ring.SetAtomMark(position, HydrogenStateMark, NoHydrogenLeft);
    }
}

} // namespace qor::naming
