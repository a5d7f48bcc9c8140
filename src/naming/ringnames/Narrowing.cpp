#include "naming/ringnames/Narrowing.h"

#include "naming/atoms/Composition.h"
#include "naming/polycycles/KeepBest.h"
#include "naming/polycycles/RingLocants.h"
#include "naming/ringnames/HydroData.h"
#include "naming/ringnames/Unsaturation.h"
#include "naming/state/Progress.h"
#include "naming/text/LocantLists.h"

namespace qor::naming {

namespace {

/// Any list comes before none, and a short one before a long one.
bool IsLowerHydrogenList(const std::string& a, const std::string& b)
{
    if (a.empty() || b.empty())
        return !a.empty();
    const std::size_t countOfA = CodedLocants(a).size();
    const std::size_t countOfB = CodedLocants(b).size();
    return countOfA != countOfB ? countOfA < countOfB : LocantListLower(a, b);
}

bool MayGoOn(int step, int stepCount)
{
    return !NamingCancelFlag && (SearchProgressText == 0 || ContinueSearch(step, stepCount));
}

} // namespace

void KeepLowestHydroLocants(const TPolyCycleMolecule& system, TIUPACItemCollection& names, THydroCriterion criterion)
{
    if (!MayGoOn(0, names.Count()))
        return;
    if (criterion == THydroCriterion::Indicated) {
        HydroDetectionStep = 0;
        HydroDetectionStepCount = names.Count();
        for (TIUPACItem& item : names) {
            ++HydroDetectionStep;
            SetHydroData(system, item);
            if (!MayGoOn(HydroDetectionStep, names.Count()))
                return;
        }
    }
    const auto list = criterion == THydroCriterion::HydroPrefixes ? &TIUPACItem::ThirdList
                      : criterion == THydroCriterion::Added       ? &TIUPACItem::SecondStereoList
                                                                  : &TIUPACItem::FirstStereoList;
    KeepBest(names, list, IsLowerHydrogenList);
}

void KeepLowestDehydroLocants(const TPolyCycleMolecule& system, TIUPACItemCollection& names)
{
    if (HasDehydroSites(system))
        KeepBest(
            names, [&](const TIUPACItem& item) { return DehydroLocantsOf(system, item); }, IsLowerHydrogenList);
}

void KeepLowestHeteroLocants(const TPolyCycleMolecule& system, TIUPACItemCollection& names)
{
    if (!HasNonCarbonAtom(system.Atoms()))
        return;
    const auto heteros = [&](const TIUPACItem& item, THeteroOrder order) {
        return THeterosInfo(system.AtomInfosOf(item), order);
    };
    if (names.AllFlagged() && !system.HasSpiroAtoms())
        KeepSmallest(names, [&](const TIUPACItem& item) { return heteros(item, THeteroOrder::Seniority)[0].Locant; });
    for (const THeteroOrder order : {THeteroOrder::HeteroFirst, THeteroOrder::OniumAndValence})
        KeepBest(
            names, [&](const TIUPACItem& item) { return heteros(item, order); },
            std::mem_fn(&THeterosInfo::IsLowerThan));
}

void KeepLowestCationLocants(const TPolyCycleMolecule& system, TIUPACItemCollection& names)
{
    const auto heteros = [&](const TIUPACItem& item) {
        return THeterosInfo(system.AtomInfosOf(item), THeteroOrder::OniumFirst);
    };
    if (HasChargedHeteroAtom(system.Atoms()))
        KeepBest(names, heteros, std::mem_fn(&THeterosInfo::IsLowerThan));
}

void KeepLowestVonBaeyerUnsaturation(const TPolyCycleMolecule& system, TIUPACItemCollection& names)
{
    if (AllBondsSingle(system))
        return;
    for (TIUPACItem& item : names)
        SetVonBaeyerUnsaturation(system, item);
    for (const TNameLocantsBuilder builder : {UnsaturationLocantSet, DoubleBondOnlyLocantSet})
        KeepBest(
            names, [&](const TIUPACItem& item) { return builder(system, item); },
            std::mem_fn(&TDoubleLocants::IsLowerSet));
}

} // namespace qor::naming
