#include "naming/ringnames/HydroData.h"

#include "naming/atoms/Composition.h"
#include "naming/atoms/ElementList.h"
#include "naming/atoms/Valence.h"
#include "naming/ringnames/BridgedFused.h"
#include "naming/state/Preferences.h"
#include "naming/state/Progress.h"
#include "naming/tables/Replacements.h"

#include <algorithm>

namespace qor::naming {

namespace {

/// In an index name, the indicated hydrogen that is cited behind the bridges.
constexpr int InnerIndicatedHydrogen = 7;

THydroLocants LocantsOfClasses(const TAtomsInfo& positions)
{
    const TSortAtomsInfo sorted(positions);
    return {sorted.CodedLocantsOfSet({AtomClass::IndicatedHydrogen}),
            sorted.CodedLocantsOfSet({AtomClass::AddedHydrogen}), sorted.CodedLocantsOfSet({AtomClass::Hydro})};
}

bool IsIndicated(const TAtomInfo& position)
{
    return position.Class == AtomClass::IndicatedHydrogen;
}

/// The hydrogen of a bridged fused system is placed in several passes over its fused part.
class TBridgedHydrogen
{
public:
    TBridgedHydrogen(const TPolyCycleMolecule& system, const TIUPACItem& item)
        : m_system(system), m_reading(*ReadingOf(item)), m_part(m_reading.FusedPart),
          m_hydrogens(SaveHydrogenCounts(m_part))
    {
        m_part.ClearAtomMarks(HydroMark);
        const TAtomsInfo positions = system.AtomInfosOf(item);
        for (int atom = 1; atom <= m_part.Count(); ++atom)
            m_positions.push_back(positions[m_reading.SystemAtom(atom) - 1]);
    }

    THydroLocants Locants()
    {
        TAtomsInfo first = WithoutRequiredAtoms();
        const TAtomsInfo second = WithRequiredAtoms(first);
        const TAtomsInfo third = IsCASMode() ? WithBridgeheads(second) : m_positions;
        if (NamingCancelFlag)
            return {};

        for (std::size_t index = 0; index < first.size(); ++index) {
            if (IsIndicated(first[index]) && !IsIndicated(second[index]))
                first[index].Class = AtomClass::AddedHydrogen;
            else if (IsIndicated(third[index]))
                first[index].Class = InnerIndicatedHydrogen;
            else if (IsIndicated(second[index]))
                first[index].Class = AtomClass::IndicatedHydrogen;
        }
        THydroLocants locants = LocantsOfClasses(first);
        if (IsCASMode())
            locants.Indicated += '-' + TSortAtomsInfo(first).CodedLocantsOfSet({InnerIndicatedHydrogen});
        return locants;
    }

private:
    bool IsRequired(int atom) const
    {
        return m_system.AtomMark(m_reading.SystemAtom(atom), HydroMark) == HydrogenRequired;
    }

    bool IsBridgeheadWithoutHydrogen(int atom) const
    {
        const TAtom& whole = m_system.Atom(m_reading.SystemAtom(atom));
        return m_system.NeighbourCount(whole.Number) > m_part.NeighbourCount(atom) &&
               ChargeCorrectedValence(whole) == HeavyBondOrderSum(whole);
    }

    TAtomsInfo Detect() const
    {
        TAtomsInfo positions = m_positions;
        if (!NamingCancelFlag)
            DetermineIndicatedHydrogen(m_part, positions);
        return positions;
    }

    /// An atom that loses its hydrogen here can have no double bond, like the oxygen of a furan.
    TAtomsInfo WithoutRequiredAtoms()
    {
        for (int atom = 1; atom <= m_part.Count(); ++atom)
            if (IsRequired(atom) ||
                (IsBridgeheadWithoutHydrogen(atom) && CanTakeIndicatedHydrogen(m_reading.FusedPart, atom)))
                m_part.SetHydrogenCount(atom, 0);
        return Detect();
    }

    TAtomsInfo WithRequiredAtoms(const TAtomsInfo& first)
    {
        for (int atom = 1; atom <= m_part.Count(); ++atom) {
            if (IsRequired(atom))
                m_part.SetHydrogenCount(atom, m_hydrogens[atom]);
            if (IsRequired(atom) || IsIndicated(first[atom - 1]))
                m_part.SetAtomMark(atom, HydroMark, HydrogenRequired);
        }
        return Detect();
    }

    TAtomsInfo WithBridgeheads(const TAtomsInfo& second)
    {
        const bool noneIndicated = std::ranges::none_of(second, IsIndicated);
        for (int atom = 1; atom <= m_part.Count(); ++atom) {
            bool required = IsIndicated(second[atom - 1]);
            if (IsBridgeheadWithoutHydrogen(atom)) {
                m_part.SetHydrogenCount(atom, m_hydrogens[atom]);
                required = required || (noneIndicated && CanTakeIndicatedHydrogen(m_part, atom));
            }
            m_part.SetAtomMark(atom, HydroMark, required ? HydrogenRequired : 0);
        }
        const molecule::TOptionScope mode(RequiredHydrogenMode, true);
        return Detect();
    }

    const TPolyCycleMolecule& m_system;
    const TBridgedFused& m_reading;
    THydroDetectMolecule m_part;
    TAtomMap m_hydrogens;
    TAtomsInfo m_positions;
};

} // namespace

void SetHydroData(const TPolyCycleMolecule& system, TIUPACItem& item)
{
    if (!item.Numbered && !system.HasSpiroWithFusedParts())
        return;
    THydroLocants locants =
        system.IsBridgedFusedKind() ? BridgedFusedHydroLocants(system, item) : ItemHydroLocants(system, item);
    item.SetStereoLists(std::move(locants.Indicated), std::move(locants.Added), std::move(locants.Hydro));
}

THydroLocants ItemHydroLocants(const TPolyCycleMolecule& system, const TIUPACItem& item)
{
    if (!item.Numbered && !system.HasSpiroWithFusedParts())
        return {};
    if (AllBondsSingle(system) &&
        (NameImpliesSaturation(system) || IsReplacementTarget(ReplKind::SaturatedRing, item.ComponentText)))
        return {};
    TAtomsInfo positions = system.AtomInfosOf(item);
    return HydroLocantTexts(system, item, positions);
}

THydroLocants HydroLocantTexts(const TPolyCycleMolecule& system, const TIUPACItem& item, TAtomsInfo& positions)
{
    const bool assembly = system.IsAssemblyOfKindOneOrFour();
    const molecule::TOptionScope chainBondsStay(PolycycleCheckSwitch, assembly);
    if (IsCASMode() && (assembly || system.HasSpiroWithFusedParts())) {
        THydroDetectMolecule copy(system);
        const auto exclude = assembly ? MarkExcludedAtoms : MarkExcludedAtomsByNumbering;
        exclude(copy, item, item.FirstStereoList + ':' + item.SecondStereoList);
        DetermineIndicatedHydrogen(copy, positions);
    } else {
        DetermineIndicatedHydrogen(system, positions);
    }
    return NamingCancelFlag ? THydroLocants() : LocantsOfClasses(positions);
}

THydroLocants BridgedFusedHydroLocants(const TPolyCycleMolecule& system, const TIUPACItem& item)
{
    return system.IsBridgedFusedKind() && ReadingOf(item) ? TBridgedHydrogen(system, item).Locants() : THydroLocants();
}

bool NameImpliesSaturation(const TPolyCycleMolecule& system)
{
    constexpr int AzineSize = 6;
    if (system.Kind != PolycycleKind::MadeMonocycle)
        return false;
    if (Preferences().NewHantzschWidmanStems || system.Count() < AzineSize)
        return true;
    // The older stems have no saturated form for the larger nitrogen rings, nor for silin and its like.
    if (HasNitrogenAtom(system.Atoms()))
        return false;
    const THeterosInfo heteros(system.AtomInfosOf({}), THeteroOrder::SeniorityOnly);
    return system.Count() != AzineSize || heteros.IsEmpty() ||
           !IsAnyOf(heteros[heteros.Count() - 1].Element, {"Si", "Ge", "Sn", "Pb"});
}

bool IsHydroSiteOf(const TMolecule& system, int atom)
{
    return CanTakeIndicatedHydrogen(system, atom);
}

bool HasDehydroSites(const TMolecule& system)
{
    return std::ranges::any_of(system.Atoms(),
                               [&](const TAtom& atom) { return HasOnlyRingTripleBond(system, atom.Number); });
}

std::string DehydroLocantsOf(const TPolyCycleMolecule& system, const TIUPACItem& item)
{
    const TAtomsInfo positions = system.AtomInfosOf(item);
    const TBridgedFused* reading = ReadingOf(item);
    if (!reading)
        return TripleBondLocants(system, positions);
    TAtomsInfo fusedPositions;
    for (int atom = 1; atom <= reading->FusedPart.Count(); ++atom)
        fusedPositions.push_back(positions[reading->SystemAtom(atom) - 1]);
    return TripleBondLocants(reading->FusedPart, fusedPositions);
}

} // namespace qor::naming
