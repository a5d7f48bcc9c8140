#include "naming/polycycles/AssemblyUnits.h"

#include "naming/atoms/Composition.h"
#include "naming/atoms/Valence.h"
#include "naming/polycycles/RingCriteria.h"
#include "naming/polycycles/RingLocants.h"
#include "naming/ringnames/Narrowing.h"
#include "naming/ringnames/RingPrefixes.h"
#include "naming/state/Preferences.h"

namespace qor::naming {

namespace {

template <class Narrow>
void NarrowUnits(TAnsParent& path, TAssemblyUnits units, Narrow narrow)
{
    for (std::size_t index = 0; index < units.size(); ++index)
        narrow(*units[index].System, path.UnitNames[index]);
}

/// Gives each junction its lowest locants and keeps the numberings that have them.
void SetAssemblyLocants(TAnsParent& path, TAssemblyUnits units)
{
    for (std::size_t index = 0; index < units.size(); ++index) {
        const TAssemblyUnit& unit = units[index];
        const auto lowest = LowestLocantPair(path.UnitNames[index], unit.Entry, unit.Exit);
        if (unit.Entry != 0)
            path[index - 1].RightLocant = lowest.first;
        if (unit.Exit != 0)
            path[index].LeftLocant = lowest.second;
        path.UnitNames[index].RemoveIf([&](const TIUPACItem& name) {
            return !name.MarkedLocantOfAtom(unit.Entry).SameKey(lowest.first) ||
                   !name.MarkedLocantOfAtom(unit.Exit).SameKey(lowest.second);
        });
    }
}

bool MayBeNamedAsRadicals(TAssemblyUnits units)
{
    const TPolyCycleMolecule& first = *units[0].System;
    return units.size() == 2 && first.IsVonBaeyerKind() && first.RingCount() == 1 &&
           (first.Kind != PolycycleKind::VonBaeyer || !HasNonCarbonAtom(first.Atoms()) ||
            OnlySiliconHeteroAtoms(first.Atoms()));
}

/// Two monocycles give one radical name.
bool UnitsAgree(const TAnsParent& path, TAssemblyUnits units)
{
    const auto agreeIn = [&](TNameLocantsBuilder locants) {
        return locants(*units[0].System, path.UnitNames[0][0]).Equals(locants(*units[1].System, path.UnitNames[1][0]));
    };
    return path[0].LeftLocant.SameKey(path[0].RightLocant) && agreeIn(UnsaturationLocantSet) &&
           agreeIn(DoubleBondOnlyLocantSet);
}

TAssemblyKind NumberVonBaeyerUnits(TAnsParent& path, TAssemblyUnits units)
{
    NarrowUnits(path, units, KeepLowestHeteroLocants);
    if (MayBeNamedAsRadicals(units)) {
        TAnsParent radicals = path;
        SetAssemblyLocants(radicals, units);
        NarrowUnits(radicals, units, KeepLowestVonBaeyerUnsaturation);
        if (UnitsAgree(radicals, units)) {
            path = std::move(radicals);
            return TAssemblyKind::Radical;
        }
        if (IsCASMode())
            return TAssemblyKind::Unset;
    }
    if (IsCASMode())
        NarrowUnits(path, units, KeepLowestVonBaeyerUnsaturation);
    SetAssemblyLocants(path, units);
    return TAssemblyKind::VonBaeyer;
}

TAssemblyKind NumberFusedUnits(TAnsParent& path, TAssemblyUnits units)
{
    // "bipiperidine" and "biindene" have no way to tell of a double bond between the units.
    if (std::ranges::any_of(path, [](const TAnsBond& bond) { return bond.JunctionBondOrder > 1; }))
        return TAssemblyKind::Unset;

    const bool saturated = IsNamedSaturated(*units[0].System);
    if (saturated || !IsCASMode()) {
        NarrowUnits(path, units, KeepLowestHeteroLocants);
        SetAssemblyLocants(path, units);
        return saturated ? TAssemblyKind::SaturatedFused : TAssemblyKind::Fused;
    }
    if (!UnifyIndicatedHydrogen(path, units))
        return TAssemblyKind::Unset;
    SetAssemblyLocants(path, units);
    NarrowUnits(path, units, [](const TPolyCycleMolecule& system, TIUPACItemCollection& names) {
        KeepLowestHydroLocants(system, names, THydroCriterion::Added);
    });
    return TAssemblyKind::Fused;
}

} // namespace

bool TAssemblyUnit::IsFullJunction(int atom) const
{
    const int junctions = int{atom == Entry} + int{atom == Exit};
    return atom != 0 && ChargeCorrectedValence(System->Atom(atom)) == System->NeighbourCount(atom) + junctions;
}

TAssemblyVerdict ClassifyAssembly(TAnsParent& path, TAssemblyUnits units)
{
    path.UnitNames.clear();
    for (const TAssemblyUnit& unit : units)
        path.UnitNames.push_back(unit.System->Names);

    const TPolyCycleMolecule& first = *units[0].System;
    if (IsBenzeneRing(first)) {
        SetAssemblyLocants(path, units);
        path.AssemblyKind = TAssemblyKind::Benzene;
    } else if (first.IsVonBaeyerKind() || first.IsMonocyclicSpiro()) {
        path.AssemblyKind = NumberVonBaeyerUnits(path, units);
    } else if (first.IsFusedKind()) {
        path.AssemblyKind = NumberFusedUnits(path, units);
    } else {
        return TAssemblyVerdict::Refused;
    }

    if (path.AssemblyKind == TAssemblyKind::Unset)
        return TAssemblyVerdict::Separate;
    return path.CombinationsWithinLimit() ? TAssemblyVerdict::Named : TAssemblyVerdict::Refused;
}

} // namespace qor::naming
