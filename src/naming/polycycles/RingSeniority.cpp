#include "naming/polycycles/RingSeniority.h"

#include "naming/atoms/Composition.h"
#include "naming/fused/TableMolecule.h"
#include "naming/polycycles/KeepBest.h"
#include "naming/polycycles/RingCriteria.h"
#include "naming/ringnames/BridgedFused.h"
#include "naming/ringnames/RingPrefixes.h"
#include "naming/state/Preferences.h"
#include "naming/text/LocantLists.h"

// Every step answers whether it has settled the choice.
namespace qor::naming {

namespace {

template <class Criterion, class Better = std::greater<>>
bool KeepExtremeParts(TPolySelectItems& items, Criterion criterion, Better better = {})
{
    return KeepBest(
        items, [&](const TPolySelectItem& item) { return std::invoke(criterion, *item.Part); }, better);
}

/// Drops nothing when no part matches.
template <class Predicate>
bool KeepMatchingParts(TPolySelectItems& items, Predicate predicate)
{
    return KeepExtremeParts(items, [&](const TPolyCycleMolecule& part) { return int{predicate(part)}; });
}

/// Keeps of each part the names with the lowest key, and then the parts with the lowest.
template <class KeyOf, class Lower>
bool KeepLowestNames(TPolySelectItems& items, KeyOf keyOf, Lower lower)
{
    const auto lowestKey = [&](TPolySelectItem& item) {
        const auto keyOfName = [&](const TIUPACItem& name) { return keyOf(*item.Part, name); };
        KeepBest(item.NameCopies, keyOfName, lower);
        return keyOfName(item.NameCopies.IsEmpty() ? TIUPACItem() : item.NameCopies[0]);
    };
    return KeepBest(items, lowestKey, lower);
}

bool IsHeterocycle(const TPolyCycleMolecule& part)
{
    return HasNonCarbonAtom(part.Atoms());
}

bool AnyHeteroPart(const TPolySelectItems& items)
{
    return std::ranges::any_of(items, [](const TPolySelectItem& item) { return IsHeterocycle(*item.Part); });
}

bool HasRingNitrogen(const TMolecule& structure)
{
    return std::ranges::any_of(structure.Atoms(),
                               [](const TAtom& atom) { return atom.Element == "N" && RecordHasRingBond(atom); });
}

bool KeepHeterocycles(TPolySelectItems& items)
{
    for (const TPolySelectItem& item : items)
        if (IsHeterocycle(*item.Part))
            item.Part->ComponentName = TRingCompareMolecule(*item.Part).HeteroCode;
    return KeepMatchingParts(items, IsHeterocycle);
}

bool KeepLargerRings(TPolySelectItems& items)
{
    std::vector<int> largest;
    for (const TPolySelectItem& item : items)
        largest = std::max(largest, RingSizes(*item.Part));
    return KeepMatchingParts(items, [&](const TPolyCycleMolecule& part) {
        const std::vector<int> sizes = RingSizes(part);
        return sizes.empty() || sizes == largest;
    });
}

bool KeepSeniorHeteroCode(TPolySelectItems& items)
{
    return KeepExtremeParts(items, &TPolyCycleMolecule::ComponentName, HeteroCodeSenior);
}

bool KeepLowestCandidateHeteroLocants(TPolySelectItems& items, THeteroOrder order)
{
    return KeepLowestNames(
        items,
        [&](const TPolyCycleMolecule& part, const TIUPACItem& name) {
            return THeterosInfo(part.AtomInfosOf(name), order);
        },
        [](const THeterosInfo& a, const THeterosInfo& b) { return a.IsLowerThan(b); });
}

bool KeepLowestCandidateHeteroLocants(TPolySelectItems& items)
{
    return KeepLowestCandidateHeteroLocants(items, THeteroOrder::HeteroFirst) ||
           KeepLowestCandidateHeteroLocants(items, THeteroOrder::OniumAndValence);
}

bool KeepMostUnsaturated(TPolySelectItems& items, bool bridgedReadingSelection)
{
    return KeepExtremeParts(items, [&](const TPolyCycleMolecule& part) {
        return std::pair(MultipleBondCount(part, false, bridgedReadingSelection),
                         MultipleBondCount(part, true, bridgedReadingSelection));
    });
}

/// Less indicated hydrogen comes first, so that lists of different lengths are ordered too.
bool KeepLowestIndicatedHydrogen(TPolySelectItems& items)
{
    return KeepLowestNames(
        items, [](const TPolyCycleMolecule&, const TIUPACItem& name) { return name.FirstStereoList; },
        [](const std::string& a, const std::string& b) {
            const auto counts = std::pair(CodedLocants(a).size(), CodedLocants(b).size());
            return counts.first != counts.second ? counts.first < counts.second : LocantListLower(a, b);
        });
}

bool KeepLowestBridgeheadKey(TPolySelectItems& items)
{
    return KeepLowestNames(
        items, [](const TPolyCycleMolecule&, const TIUPACItem& name) { return BridgeheadLocantKey(name); },
        std::less());
}

bool KeepLeastHydrogenated(TPolySelectItems& items, bool bridgedReadingSelection)
{
    const auto hydrogenation = [&](const TPolyCycleMolecule& part) {
        return std::pair(IsNamedSaturated(part), MultipleBondCount(part, true, bridgedReadingSelection));
    };
    return KeepExtremeParts(items, hydrogenation, std::less());
}

bool ApplyCasCriteria(TPolySelectItems& items, bool bridgedReadingSelection)
{
    if (KeepMatchingParts(items, HasAtomMarkOne))
        return true;
    const bool hetero = AnyHeteroPart(items);
    if ((hetero && (KeepHeterocycles(items) || KeepMatchingParts(items, HasNitrogenCode))) ||
        KeepExtremeParts(items, RingCountByDegrees) ||
        (RingCountByDegrees(*items[0].Part) == 1 && KeepExtremeParts(items, RingAtomCount)) ||
        KeepExtremeParts(items, KindRank))
        return true;

    const bool vonBaeyer = items[0].Part->IsVonBaeyerKind();
    const bool fused = items[0].Part->IsFusedKind();
    const bool assembly = items[0].Part->IsRingAssemblyKind();
    return KeepLargerRings(items) || KeepExtremeParts(items, RingAtomCount) ||
           (vonBaeyer && (KeepExtremeParts(items, FusionAtomCountCriterion) || KeepLowestBridgeheadKey(items))) ||
           (hetero && (KeepSeniorHeteroCode(items) || KeepLowestCandidateHeteroLocants(items))) ||
           KeepMostUnsaturated(items, bridgedReadingSelection) || (fused && KeepLowestIndicatedHydrogen(items)) ||
           ((fused || assembly) && KeepLeastHydrogenated(items, bridgedReadingSelection)) ||
           (assembly && KeepLowestLocantParts(items, AssemblyJunctionLocants));
}

void KeepSeniorFusedParts(TPolyCycleMolecule& system)
{
    TPolySelectItems items;
    for (const auto& reading : system.Readings)
        items.emplace_back(reading->FusedPart);
    if (IsCASMode())
        ApplyCasCriteria(items, true);
    else
        RingSeniority(items, system);
    std::erase_if(system.Readings, [&](const auto& reading) {
        return std::ranges::count(items, &reading->FusedPart, &TPolySelectItem::Part) == 0;
    });
}

/// The multiple bonds in and to the bridges, and the double bonds among them.
std::pair<int, int> BridgeUnsaturation(const TMolecule& system, const TBridgedFused& reading)
{
    std::pair<int, int> counts;
    for (int atom = 1; atom <= system.Count(); ++atom) {
        for (const TNeighbourEntry& bond : system.Atom(atom).Bonds()) {
            if (bond.Atom < atom || (reading.InFusedPart(atom) && reading.InFusedPart(bond.Atom)))
                continue;
            const int order = system.BondOrder(atom, bond.Atom);
            counts.first += order > 1;
            counts.second += order == 2;
        }
    }
    return counts;
}

} // namespace

bool RingSeniority(TPolySelectItems& items, const TMolecule& structure)
{
    if (items.size() < 2)
        return true;
    const bool hetero = AnyHeteroPart(items);
    const auto keepSeniorElement = [&] {
        return HasRingNitrogen(structure) ? KeepMatchingParts(items, HasNitrogenCode)
                                          : KeepExtremeParts(items, FirstHeteroSeniority, std::less());
    };
    const auto keepRichestInHeteroAtoms = [&] {
        return KeepExtremeParts(items, HeteroAtomCount) || KeepExtremeParts(items, HeteroCodeLength) ||
               KeepSeniorHeteroCode(items);
    };
    return (hetero && (KeepHeterocycles(items) || keepSeniorElement())) ||
           KeepExtremeParts(items, RingCountByDegrees) || KeepExtremeParts(items, RingAtomCount) ||
           KeepLargerRings(items) || (hetero && keepRichestInHeteroAtoms()) || KeepExtremeParts(items, KindRank) ||
           (hetero && KeepLowestCandidateHeteroLocants(items)) || KeepMostUnsaturated(items, false) ||
           (items[0].Part->IsFusedKind() && KeepLowestIndicatedHydrogen(items)) ||
           (items[0].Part->IsRingAssemblyKind() && KeepLowestLocantParts(items, AssemblyJunctionLocants));
}

bool CasRingSeniority(TPolySelectItems& items)
{
    return ApplyCasCriteria(items, false);
}

bool KeepSeniorRingSystems(TPolySelectItems& items, const TMolecule& structure)
{
    return IsCASMode() ? CasRingSeniority(items) : RingSeniority(items, structure);
}

void SelectBridgedFusedReading(TPolyCycleMolecule& system)
{
    const auto sumOverBridges = [](auto measure) {
        return [measure](const std::unique_ptr<TBridgedFused>& reading) {
            int sum = 0;
            for (const TBridgeChain& bridge : reading->Bridges)
                sum += measure(bridge);
            return sum;
        };
    };
    const auto atoms = sumOverBridges([](const TBridgeChain& bridge) { return bridge.AtomCount(true); });
    const auto heteroAtoms =
        sumOverBridges([&](const TBridgeChain& bridge) { return CountHeteroAtomsOfBridge(system, bridge); });

    if (KeepSmallest(system.Readings, atoms) || (!IsCASMode() && KeepLargest(system.Readings, heteroAtoms)))
        return;
    KeepSeniorFusedParts(system);
    KeepLargest(system.Readings, [](const auto& reading) { return reading->Bridges.size(); });
    KeepSmallest(system.Readings, [&](const auto& reading) { return BridgeUnsaturation(system, *reading); });
}

} // namespace qor::naming
