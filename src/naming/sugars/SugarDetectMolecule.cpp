#include "naming/sugars/SugarDetectMolecule.h"

#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"
#include "naming/stereo/Descriptors.h"
#include "naming/stereo/Stereocentres.h"
#include "naming/sugars/SugarConfiguration.h"
#include "naming/sugars/SugarLinks.h"
#include "naming/sugars/SugarNames.h"
#include "naming/sugars/SugarUnits.h"

namespace qor::naming {

using namespace molecule;

namespace {

constexpr int MinSugarCarbons = 5;
constexpr int MaxSugarCarbons = 31;

template <class Test>
bool HasBondWhere(const TMolecule& structure, int atom, Test test)
{
    return std::ranges::any_of(structure.Atom(atom).Bonds(), test);
}

bool IsCyclicEther(const TMolecule& structure, const TRing& ring)
{
    const auto oxygens =
        std::ranges::count_if(ring.Atoms, [&](int atom) { return IsSugarHeteroAtom(structure, atom); });
    const auto carbons = std::ranges::count_if(ring.Atoms, [&](int atom) { return structure.AtomSymbol(atom) == "C"; });
    return oxygens > 0 && oxygens + carbons == ring.Size();
}

bool IsCandidateChain(const TMolecule& structure, const TChain& chain)
{
    const std::vector<int> atoms = chain.Atoms();
    if (std::ssize(atoms) < MinSugarCarbons || std::ssize(atoms) > MaxSugarCarbons)
        return false;
    const std::span inner = std::span(atoms).subspan(1, atoms.size() - 2);
    const auto count = [&](std::span<const int> carbons, const auto& test) {
        return std::ranges::count_if(carbons, [&](int atom) { return HasBondWhere(structure, atom, test); });
    };
    const auto branchesInRing = [&](const TNeighbourEntry& bond) {
        return IsRingBondKind(bond.Bond) && structure.AtomSymbol(bond.Atom) == "C" && !chain.ContainsAtom(bond.Atom);
    };
    const auto isOxygenOrNitrogen = [&](const TNeighbourEntry& bond) {
        return IsSugarHeteroAtom(structure, bond.Atom) || structure.AtomSymbol(bond.Atom) == "N";
    };
    const auto isHydroxy = [&](const TNeighbourEntry& bond) {
        return IsSingleBondKind(bond.Bond) && IsSugarHeteroAtom(structure, bond.Atom);
    };
    const auto isCentre = [&](int atom) {
        return IsChiralityDescriptor(structure.AtomMark(atom, DescriptorMark)) ||
               IsPotentialStereocentre(structure, atom);
    };
    return count(inner, branchesInRing) == 0 && count(atoms, isOxygenOrNitrogen) > std::ssize(atoms) / 2 &&
           count(inner, isHydroxy) > 0 && 2 * std::ranges::count_if(inner, isCentre) >= std::ssize(inner);
}

bool Includes(const TSugarParentPresentation& whole, const TSugarParentPresentation& part)
{
    return std::ranges::all_of(part.Atoms(), [&](int atom) { return whole.Has(atom); });
}

/// They share a carbon, and are not one unit numbered from both ends.
bool Overlap(const TSugarParentPresentation& a, const TSugarParentPresentation& b)
{
    return a.SugarMask != b.SugarMask &&
           std::ranges::any_of(a.ChainAtoms, [&](const auto& carbon) { return b.Has(carbon.Atom); });
}

/// No charge, and no peroxide, disulfide or hydrazine.
bool HeteroAtomsFit(const TMolecule& structure, const TSugarParentPresentation& unit)
{
    return std::ranges::none_of(unit.Atoms(), [&](int atom) {
        return structure.AtomCharge(atom) != 0 || HasBondWhere(structure, atom, [&](const TNeighbourEntry& bond) {
                   return structure.AtomSymbol(atom) == "N"
                              ? structure.AtomSymbol(bond.Atom) == "N"
                              : IsSugarHeteroAtom(structure, atom) && IsSugarHeteroAtom(structure, bond.Atom);
               });
    });
}

/// The only other ring carbon that a unit may have is that of one cyclic acetal or orthoester.
bool RingCarbonsFit(const TMolecule& structure, const TSugarParentPresentation& unit)
{
    const std::vector<int> outside = RingCarbonsOutsideChain(structure, unit);
    if (outside.size() != 1)
        return outside.empty();
    int oxygens = 0;
    for (const TNeighbourEntry& bond : structure.Atom(outside.front()).Bonds()) {
        if (unit.Has(bond.Atom) && structure.AtomSymbol(bond.Atom) != "O")
            return false;
        oxygens += unit.Has(bond.Atom);
    }
    return oxygens == 2 || oxygens == 3;
}

/// An ester word needs an element locant only where the two chalcogens of its acid differ.
bool SettleEsters(const TMolecule& structure, TSugarParentPresentation& unit)
{
    int esters = 0;
    for (TMarkedLocant& locant : unit.Locants) {
        if (!IsEsterOxygen(structure, locant.Atom, unit))
            continue;
        ++esters;
        const TChainAtomPresentation& carboxyl = unit.ChainAtoms[locant.Number - 1];
        if (structure.AtomSymbol(locant.Atom) == "O" || std::ranges::max(carboxyl.AnalogueCounts) == 2)
            locant.SetMark(LocantMark::None);
    }
    return IsCASMode() || esters != 1 || unit.CountKind(TChainAtomKind::Carboxyl) == 1;
}

} // namespace

bool TSugarDetectMolecule::DetectCarbohydrates()
{
    if (!Preferences().NameCarbohydrates)
        return true;
    for (const TChain& chain : FindSugarChains()) {
        bool refused = false;
        std::optional<TSugarParentPresentation> unit = BuildSugarPresentation(*this, chain, refused);
        if (refused)
            return Refuse(Msg::CarbohydrateDerivative);
        if (!unit)
            continue;
        if (!Preferences().IgnoreStereo)
            PerceiveSugarConfiguration(*this, *unit);
        BuildSugarName(*this, *unit);
        CarbohydrateParents.push_back(std::move(*unit));
    }
    const auto isSupported = [this](TSugarParentPresentation& unit) {
        return HeteroAtomsFit(*this, unit) && RingCarbonsFit(*this, unit) && SettleEsters(*this, unit);
    };
    if (!ResolveOverlappingSugars() || !std::ranges::all_of(CarbohydrateParents, isSupported))
        return Refuse(Msg::CarbohydrateDerivative);
    RecomputeParentFreeFlags();
    return true;
}

TChains TSugarDetectMolecule::FindSugarChains()
{
    MaskSugarRingSystems();
    TChains chains;
    for (int atom = 1; atom <= Count(); ++atom)
        if (const int next = SingleChainNeighbour(atom))
            AppendAll(chains, EnumerateChainsFromBond({atom, BondOrder(atom, next), next}, true, TChainMode::CarbonOnly,
                                                      {.NoRevisit = true, .CutAtRingBorder = true}));
    std::erase_if(chains, [this](const TChain& chain) { return !IsCandidateChain(*this, chain); });
    std::ranges::fill(ChainFlags, true);
    return chains;
}

void TSugarDetectMolecule::MaskSugarRingSystems()
{
    std::ranges::fill(SkeletonFlags, true);
    std::ranges::fill(ChainFlags, true);
    for (const TRings& system : RingSystems)
        if (!std::ranges::all_of(system, [this](const TRing* ring) { return IsCyclicEther(*this, *ring); }))
            for (const TRing* ring : system)
                for (const int atom : ring->Atoms)
                    ChainFlags[atom] = false;
}

int TSugarDetectMolecule::SingleChainNeighbour(int atom) const
{
    const auto isFreeCarbon = [this](int other) { return AtomSymbol(other) == "C" && IsSkeletonAtom(other); };
    if (!isFreeCarbon(atom))
        return 0;
    std::vector<int> alike;
    std::vector<int> others;
    for (const TNeighbourEntry& bond : Atom(atom).Bonds())
        if (isFreeCarbon(bond.Atom))
            (Atom(bond.Atom).RingSystem == Atom(atom).RingSystem ? alike : others).push_back(bond.Atom);
    const std::vector<int>& neighbours = alike.empty() ? others : alike;
    return neighbours.size() == 1 ? neighbours.front() : 0;
}

bool TSugarDetectMolecule::ResolveOverlappingSugars()
{
    // Parts of longer units go first, so that none of them can put a whole unit out.
    const auto dropWhere = [this](const auto& beats) {
        const std::vector<TSugarParentPresentation> units = CarbohydrateParents;
        std::erase_if(CarbohydrateParents, [&](const TSugarParentPresentation& unit) {
            return std::ranges::any_of(units,
                                       [&](const auto& other) { return Overlap(other, unit) && beats(other, unit); });
        });
    };
    dropWhere(Includes);
    dropWhere([this](const auto& a, const auto& b) { return SugarPrecedes(*this, a, b); });

    for (const TSugarParentPresentation& a : CarbohydrateParents)
        for (const TSugarParentPresentation& b : CarbohydrateParents)
            if (Overlap(a, b) || (a.IsPrimaryParentForm() && b.IsPrimaryParentForm() && a.SugarMask != b.SugarMask))
                return false;
    return true;
}

bool TSugarDetectMolecule::GroupTouchesSugar(const TFunctionalGroup& group) const
{
    const auto touches = [&](const TSugarParentPresentation& unit, int atom) {
        return unit.Has(atom) ||
               (AtomSymbol(atom) == "N" && HasBondWhere(*this, atom, [&](const TNeighbourEntry& bond) {
                    return unit.FindChainAtom(bond.Atom) != nullptr;
                }));
    };
    for (const TSugarParentPresentation& unit : CarbohydrateParents)
        for (int atom = 1; atom <= group.Count(); ++atom)
            if (!group.IsGenericAtom(atom) && touches(unit, group.Target(atom)))
                return true;
    return false;
}

void TSugarDetectMolecule::DropGroupsOnSugarLinks()
{
    if (CarbohydrateParents.empty())
        return;
    const auto leadsIntoUnit = [this](const TNeighbourEntry& bond) {
        return !ChainFlags[bond.Atom] && IsSugarHeteroAtom(*this, bond.Atom, true);
    };
    RemoveGroups([&](const TFunctionalGroup& group) {
        return group.Code >= GroupCode::FirstPrincipal && group.Code <= GroupCode::Aldehyde &&
               std::ranges::any_of(group.Atoms(), [&](const TAtom& atom) {
                   return atom.Element.IsGeneric() && HasBondWhere(*this, group.Target(atom.Number), leadsIntoUnit);
               });
    });
}

void TSugarDetectMolecule::DropGroupsInSugars()
{
    if (!CarbohydrateParents.empty())
        RemoveGroups([this](const TFunctionalGroup& group) { return GroupTouchesSugar(group); });
}

TGroupSet TSugarDetectMolecule::GroupsOutsideSugars() const
{
    TGroupSet groups;
    for (const auto& group : DetectedGroups)
        if (group->Kind == TGroupKind::CompulsoryPrefix && !GroupTouchesSugar(*group))
            groups.push_back(group.get());
    return groups;
}

} // namespace qor::naming
