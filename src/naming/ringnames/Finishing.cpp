#include "naming/ringnames/Finishing.h"

#include "naming/atoms/Composition.h"
#include "naming/ringnames/BridgedFused.h"
#include "naming/ringnames/HydroData.h"
#include "naming/ringnames/Unsaturation.h"
#include "naming/state/Preferences.h"
#include "naming/text/LocantLists.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"

#include <algorithm>

namespace qor::naming {

namespace {

std::string WithPrefix(const std::string& prefix, const std::string& name)
{
    return prefix + (!prefix.empty() && StartsWithLocantOrMark(name) ? "-" : "") + name;
}

std::string Multiplied(std::string_view locants, const char* word)
{
    return MultiplyingPrefix(static_cast<int>(CodedLocants(locants).size())) + word;
}

bool IsFullySaturated(const TPolyCycleMolecule& system, const TIUPACItem& item)
{
    const TBridgedFused* reading = ReadingOf(item);
    return AllBondsSingle(reading ? reading->FusedPart : system);
}

std::string CitedIndicatedHydrogen(const TPolyCycleMolecule& system, const TIUPACItem& item, THydrogenPart part)
{
    if (!IsCASMode() || !system.IsBridgedFusedKind())
        return item.FirstStereoList;
    if (part == THydrogenPart::None)
        return {};
    return TextBesideChar(part == THydrogenPart::BeforeBridges ? TTextSide::Before : TTextSide::After,
                          item.FirstStereoList, '-');
}

bool IsCation(const TAtom& atom)
{
    return atom.Element != "C" && atom.Charge == 1;
}

/// Trisiloxane and hexasilane, whose stems name the heteroatoms.
bool HasElementStem(const TPolyCycleMolecule& system)
{
    return system.Kind >= PolycycleKind::AlternatingVonBaeyer && system.Kind <= PolycycleKind::HomogeneousSpiro;
}

bool TakesLocantsInFront(const TPolyCycleMolecule& system, const TIUPACItem& item)
{
    using enum PolycycleKind;
    return Preferences().LocantsBeforeName && item.Monocycle && !item.Replacement &&
           system.Kind != AlternatingVonBaeyer && system.Kind != AlternatingSpiro &&
           !(system.Kind == VonBaeyer && HasNonCarbonAtom(system.Atoms()));
}

} // namespace

std::string AddHydroPrefix(const TPolyCycleMolecule& system, const TIUPACItem& item, int placeholder,
                           THydrogenPart part)
{
    std::string name = item.ComponentText;
    if (const std::string indicated = CitedIndicatedHydrogen(system, item, part); !indicated.empty())
        name.insert(0, LocantListText(indicated, true, placeholder) + '-');
    if (IsCASMode() || item.ThirdList.empty())
        return name;
    const std::string locants =
        IsFullySaturated(system, item) ? "" : LocantListText(item.ThirdList, false, placeholder) + '-';
    return WithPrefix(locants + Multiplied(item.ThirdList, "hydro"), name);
}

std::string AddDehydroPrefix(const TPolyCycleMolecule& system, const TIUPACItem& item, int placeholder)
{
    const std::string locants = HasDehydroSites(system) ? DehydroLocantsOf(system, item) : "";
    if (locants.empty())
        return item.ComponentText;
    return WithPrefix(LocantListText(locants, false, placeholder) + '-' + Multiplied(locants, "dehydro"),
                      item.ComponentText);
}

std::string AddReplacementPrefixes(const TPolyCycleMolecule& system, const TIUPACItem& item, int placeholder)
{
    std::string prefixes;
    if (HasNonCarbonAtom(system.Atoms()))
        THeterosInfo(system.AtomInfosOf(item), THeteroOrder::OniumLast)
            .ReplacementPrefixes(prefixes, placeholder, system.RingCount() == 1, system.Count());
    return WithPrefix(prefixes, item.ComponentText);
}

std::string AddNonstandardValences(const TPolyCycleMolecule& system, const TIUPACItem& item, int placeholder)
{
    if (!HasNonCarbonAtom(system.Atoms()))
        return item.ComponentText;
    const std::string lambdas =
        THeterosInfo(system.AtomInfosOf(item), THeteroOrder::OniumAndValence).LambdaLocants(placeholder);
    return lambdas.empty() ? item.ComponentText : lambdas + '-' + item.ComponentText;
}

std::string AddIumEnding(const TPolyCycleMolecule& system, const TIUPACItem& item, int placeholder)
{
    std::string name = item.ComponentText;
    if (std::ranges::none_of(system.Atoms(), IsCation))
        return name;
    const THeterosInfo heteros(system.AtomInfosOf(item), THeteroOrder::OniumFirst);
    int count = 0;
    const std::string locants = heteros.OniumLocants(count, placeholder);
    if (count == 1 && EndsWithVowel(name))
        name = ElideFinalLetter(name);
    if (count < heteros.Count() && !(IsCASMode() && CationsNeedNoLocants(system)))
        name += '-' + locants + '-';
    return name + MultiplyingPrefix(count) + "ium";
}

bool CationsNeedNoLocants(const TMolecule& system)
{
    return std::ranges::any_of(system.Atoms(), IsCation) &&
           std::ranges::none_of(system.Atoms(), [](const TAtom& atom) { return IsCation(atom) && atom.HCount == 0; });
}

void FinishFusedName(const TPolyCycleMolecule& system, TIUPACItem& item, int placeholder, bool withDehydro)
{
    std::string& name = item.ComponentText;
    if (name.empty())
        return;
    if (system.IsFusedKind()) {
        // A made component has its lambda marks among its own locants.
        const bool made = system.Kind == PolycycleKind::MadeMonocycle || system.Kind == PolycycleKind::MadeComponent;
        if (item.Replacement)
            name = AddReplacementPrefixes(system, item, placeholder);
        else if (IsCASMode() || !made || name.find("${l}") == std::string::npos)
            name = AddNonstandardValences(system, item, placeholder);
    }

    if (IsCASMode() && system.IsBridgedFusedKind() && ReadingOf(item)) {
        name = AddHydroPrefix(system, item, placeholder, THydrogenPart::AfterBridges);
        name = BridgePrefixes(system, item, *ReadingOf(item), TNumberedAtoms::System);
        name = AddHydroPrefix(system, item, placeholder, THydrogenPart::BeforeBridges);
    } else {
        name = AddHydroPrefix(system, item, placeholder);
    }

    if (withDehydro && !IsCASMode())
        name = AddDehydroPrefix(system, item, placeholder);
    if (system.IsFusedKind() && !item.Replacement)
        name = AddIumEnding(system, item, placeholder);
}

void FinishVonBaeyerName(const TPolyCycleMolecule& system, TIUPACItem& item, int placeholder, bool omitSingleLocant)
{
    std::string& name = item.ComponentText;
    if (name.empty())
        return;
    if (system.Kind == PolycycleKind::SpiroOfNonFused && !IsCASMode()) {
        name = AddReplacementPrefixes(system, item, placeholder);
        name = InsertUnsaturationEndings(item);
    }
    if (!system.IsVonBaeyerKind() && !system.IsMonocyclicSpiro())
        return;

    name = TakesLocantsInFront(system, item) ? PrefixUnsaturationLocants(item, omitSingleLocant)
                                             : InsertUnsaturationEndings(item, omitSingleLocant);
    if (HasElementStem(system)) {
        name = AddNonstandardValences(system, item, placeholder);
        name = AddIumEnding(system, item, placeholder);
    } else {
        name = AddReplacementPrefixes(system, item, placeholder);
    }
}

} // namespace qor::naming
