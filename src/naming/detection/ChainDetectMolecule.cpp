#include "naming/detection/ChainDetectMolecule.h"

#include "naming/atoms/ElementList.h"
#include "naming/atoms/Seniority.h"
#include "naming/atoms/Valence.h"
#include "naming/chains/ChainGroups.h"
#include "naming/state/ErrorInfo.h"

#include <algorithm>

namespace qor::naming {
namespace {

bool StandsLaterInHeteroList(TElementCode element, TElementCode other)
{
    const int index = HeteroAtomSeniority(element);
    return index < NoHeteroSeniority && index > HeteroAtomSeniority(other);
}

int RAtomCountOn(const TFunctionalGroup& group, int target)
{
    return static_cast<int>(std::ranges::count_if(group.Atoms(), [&](const TAtom& atom) {
        return group.IsRAtom(atom.Number) && group.Target(atom.Number) == target;
    }));
}

} // namespace

bool HasRAtomOn(const TFunctionalGroup& group, int target)
{
    return RAtomCountOn(group, target) > 0;
}

bool HasGroupCarbonOn(const TFunctionalGroup& group, int target)
{
    return std::ranges::any_of(group.Atoms(), [&](const TAtom& atom) {
        return group.Target(atom.Number) == target && group.IsCarbonNextToRAtom(atom.Number);
    });
}

bool TChainDetectMolecule::HasCoordinationCentre() const
{
    return std::ranges::any_of(Atoms(), [this](const TAtom& atom) { return IsIonicCentre(atom.Number); });
}

bool TChainDetectMolecule::CentreHasBlockedNeighbour(const TAtom& centre) const
{
    return std::ranges::any_of(centre.Bonds(), [&](const TNeighbourEntry& bond) {
        const TAtom& neighbour = Atom(bond.Atom);
        const bool donor = IsAnyOf(neighbour.Element, {"O", "N"}) ||
                           (IsChalcogenAtom(neighbour.Element) && ChargeCorrectedValence(neighbour) == 2);
        return neighbour.Element == centre.Element || (donor && (NeighbourCount(bond.Atom) > 1 || centre.Charge == 0));
    });
}

int TChainDetectMolecule::FindCoordinationCentre() const
{
    const TAtom* centre = nullptr;
    for (const TAtom& atom : Atoms()) {
        if (!IsIonicCentre(atom.Number))
            continue;
        if (CentreHasBlockedNeighbour(atom)) {
            ErrorInfo.SetMessage(Msg::UnsupportedCoordination);
            return 0;
        }
        if (!centre ||
            (centre->Charge == 0 && (atom.Charge != 0 || StandsLaterInHeteroList(atom.Element, centre->Element))))
            centre = &atom;
    }
    if (!centre)
        return 0;

    const auto isRival = [&](const TAtom& atom) {
        return &atom != centre && IsIonicCentre(atom.Number) &&
               ((atom.Charge != 0 && centre->Charge != 0) || atom.Element == centre->Element);
    };
    if (std::ranges::any_of(Atoms(), isRival)) {
        ErrorInfo.SetMessage(Msg::SeveralMetalAtoms);
        return 0;
    }
    return centre->Number;
}

TCentreParent TChainDetectMolecule::DetectCentreParent() const
{
    if (!HasCoordinationCentre())
        return {};
    const int centre = FindCoordinationCentre();
    if (centre == 0)
        return {.CanGoOn = false};
    TChain chain(centre);
    chain.SetElement(ChainKind::Metal);
    return {.Chains = {chain}};
}

TGroupSet TChainDetectMolecule::PrincipalEntries(int code) const
{
    TGroupSet entries;
    if (code < GroupCode::FirstPrincipal)
        return entries;
    for (const auto& group : DetectedGroups)
        if (group->Code == code && (group->Kind == TGroupKind::Suffix || group->Kind == TGroupKind::Special))
            entries.push_back(group.get());
    return entries;
}

void TChainDetectMolecule::MarkPrincipalGroupCarbons(int code)
{
    for (const TFunctionalGroup* group : PrincipalEntries(code))
        for (int atom = 1; group->Active && atom <= group->Count(); ++atom)
            if (group->IsCarbonNextToRAtom(atom))
                SkeletonFlags[group->Target(atom)] = true;
}

bool TChainDetectMolecule::IsPrincipalAttachment(int atom, int code) const
{
    return SkeletonFlags[atom] && std::ranges::any_of(PrincipalEntries(code), [atom](const TFunctionalGroup* group) {
               return HasRAtomOn(*group, atom);
           });
}

bool TChainDetectMolecule::IsPrincipalGroupCarbon(int atom, int code) const
{
    return std::ranges::any_of(PrincipalEntries(code), [atom](const TFunctionalGroup* group) {
        return group->Active && HasGroupCarbonOn(*group, atom);
    });
}

bool TChainDetectMolecule::IsPrincipalGroupBond(int carbon, int neighbour, int code) const
{
    return std::ranges::any_of(PrincipalEntries(code), [&](const TFunctionalGroup* group) {
        return HasGroupCarbonOn(*group, carbon) && HasRAtomOn(*group, neighbour);
    });
}

std::vector<int> TChainDetectMolecule::AttachedPrincipalLocants(const TChain& chain, int code) const
{
    const TGroupSet entries = PrincipalEntries(code);
    std::vector<int> locants;
    int locant = 0;
    for (const int atom : chain.Atoms()) {
        ++locant;
        if (!SkeletonFlags[atom])
            continue;
        for (const TFunctionalGroup* group : entries)
            if (const int count = RAtomCountOn(*group, atom); count > 0 && ChainAvoidsGroupAtoms(chain, *group, atom))
                locants.insert(locants.end(), count, locant);
    }
    return locants;
}

std::vector<int> TChainDetectMolecule::TerminalPrincipalLocants(const TChain& chain, int code) const
{
    if (chain.Bonds.empty())
        return IsPrincipalGroupCarbon(chain.Atom, code) ? std::vector{1} : std::vector<int>();
    std::vector<int> locants;
    if (IsPrincipalGroupBond(chain.Bonds.front().From, chain.Bonds.front().To, code))
        locants.push_back(1);
    if (IsPrincipalGroupBond(chain.Bonds.back().To, chain.Bonds.back().From, code))
        locants.push_back(chain.AtomCount(true));
    return locants;
}

int TChainDetectMolecule::CountAttachedPrincipalGroups(const TChain& chain, int code) const
{
    return static_cast<int>(AttachedPrincipalLocants(chain, code).size());
}

int TChainDetectMolecule::CountTerminalPrincipalGroups(const TChain& chain, int code) const
{
    return static_cast<int>(TerminalPrincipalLocants(chain, code).size());
}

int TChainDetectMolecule::CountPrincipalGroups(const TChain& chain, int code) const
{
    if (!chain.AcceptsGroupCode(*this, code))
        return 0;
    return IsCarbonPassChain(chain) ? CountTerminalPrincipalGroups(chain, code)
                                    : CountAttachedPrincipalGroups(chain, code);
}

bool TChainDetectMolecule::PrincipalGroupLinksChains(const TChain& a, const TChain& b, int code) const
{
    return std::ranges::any_of(PrincipalEntries(code), [&](const TFunctionalGroup* group) {
        const auto carries = [&](int atom) { return HasRAtomOn(*group, atom); };
        const auto carriesOffA = [&](int atom) { return carries(atom) && !a.ContainsAtom(atom); };
        return group->Kind == TGroupKind::Suffix && std::ranges::any_of(a.Atoms(), carries) &&
               std::ranges::any_of(b.Atoms(), carriesOffA);
    });
}

} // namespace qor::naming
