#include "naming/polycycles/SpiroSystem.h"

#include "naming/fused/IndicatedHydrogen.h"
#include "naming/polycycles/KeepBest.h"
#include "naming/polycycles/MonocyclicSpiro.h"
#include "naming/polycycles/RingCriteria.h"
#include "naming/polycycles/SpiroComponents.h"
#include "naming/ringnames/BridgedFused.h"
#include "naming/ringnames/FusionNames.h"
#include "naming/ringnames/VonBaeyer.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"
#include "naming/state/Progress.h"
#include "naming/text/VonBaeyerDescriptors.h"

#include <map>

namespace qor::naming {

namespace {

/// By fusion or after von Baeyer, and failing that as a bridged fused system.
TIUPACItemCollection NamesWithoutSpiroAtoms(TPolyCycleMolecule& system)
{
    if (bool byFusion = false; system.Classify(byFusion)) {
        if (!byFusion)
            return VonBaeyerNames(system);
        if (TIUPACItemCollection names = FusionNames(system); !names.IsEmpty() || NamingCancelFlag)
            return names;
        ErrorInfo.SetMessage(Msg::ComplexBridgedFused);
    }
    if (ErrorInfo.MessageId() != Msg::ComplexBridgedFused)
        return {};

    // Whether a cage looks fused depends on which of its equally small rings were found, and so on the atom order.
    // It must get the name that it would have got had it looked bridged.
    TIUPACItemCollection names =
        Preferences().AllowComplexBridgedFused ? BridgedFusedNames(system) : VonBaeyerNames(system);
    if (!names.IsEmpty())
        ErrorInfo.Clear();
    return names;
}

void KeepBestComponentNames(TPolyCycleMolecule& component)
{
    KeepBest(component.Names, &TIUPACItem::ComponentText, VonBaeyerPreferred);
    KeepSmallest(component.Names, &TIUPACItem::ComponentText);
    component.ComponentName = component.Names[0].ComponentText;
}

bool NameComponent(TPolyCycleMolecule& component)
{
    component.Names = NamesWithoutSpiroAtoms(component);
    if (component.Names.IsEmpty())
        return false;
    if (component.IsBridgedFusedKind() && (IsCASMode() || component.Readings.size() > 1))
        return Refuse(Msg::UnsupportedFragment);
    KeepBestComponentNames(component);
    return true;
}

/// Also leaves only those atoms open to hydro prefixes that a mancude component name covers.
void SetPolycyclicSpiroKind(TPolyCycleMolecule& system, const TSpiroSystemsList& components)
{
    bool anyFused = false;
    bool anyNonFused = false;
    system.FillAtomMarks(HydroMark, HydrogenExcluded);
    for (const auto& component : components) {
        const bool bridged = component->IsBridgedFusedKind();
        const bool fused = bridged || component->IsFusedKind();
        (fused ? anyFused : anyNonFused) = true;
        if (!fused || IsNamedSaturated(*component))
            continue;
        for (int atom = 1; atom <= component->Count(); ++atom)
            if (!bridged || component->Readings.front()->InFusedPart(atom))
                system.SetAtomMark(SystemAtomOf(*component, atom), HydroMark, 0);
    }
    system.SetKind(!anyFused     ? PolycycleKind::SpiroOfNonFused
                   : anyNonFused ? PolycycleKind::SpiroOfMixed
                                 : PolycycleKind::SpiroOfFused);
}

TIUPACItemCollection OneNameOfEachText(TIUPACItemCollection names)
{
    std::map<std::string, TIUPACItem, std::greater<>> byText;
    for (TIUPACItem& name : names)
        byText.try_emplace(std::string(name.ComponentText), std::move(name));
    names.Clear();
    for (auto& entry : byText)
        names.Add(std::move(entry.second));
    return names;
}

} // namespace

TIUPACItemCollection NameSpiroSystem(TPolyCycleMolecule& system, bool sorted)
{
    TSpiroSystemsList components;
    if (!FindSpiroComponents(system, components))
        return {};

    if (system.Kind == PolycycleKind::PolycyclicSpiro) {
        if (std::ranges::all_of(components, [](const auto& component) { return NameComponent(*component); })) {
            SetPolycyclicSpiroKind(system, components);
            system.SubSystems = std::move(components);
        }
        return {};
    }
    TIUPACItemCollection names =
        components.empty() ? NamesWithoutSpiroAtoms(system) : MonocyclicSpiroNames(system, components);
    return sorted ? OneNameOfEachText(std::move(names)) : std::move(names);
}

} // namespace qor::naming
