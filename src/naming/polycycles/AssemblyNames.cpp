#include "naming/polycycles/AssemblyUnits.h"
#include "naming/prefixes/Prefixes.h"
#include "naming/ringnames/Finishing.h"
#include "naming/ringnames/Unsaturation.h"
#include "naming/state/Preferences.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"

namespace qor::naming {

namespace {

/// The multiple bonds of all units are cited after the name of the whole: 1,1'-bi(cyclohexan)-2-ene.
bool CitesUnsaturationLast(const TAnsParent& path)
{
    return !IsCASMode() && path.AssemblyKind == TAssemblyKind::VonBaeyer;
}

/// The junction locants come with their added hydrogen: 1,1'(2H,2'H)-bipyridine.
bool CitesJunctionHydrogen(const TAnsParent& path)
{
    return IsCASMode() && path.AssemblyKind == TAssemblyKind::Fused;
}

std::string WithHyphenBeforeLocant(const std::string& name)
{
    return StartsWithLocantOrMark(name) ? '-' + name : name;
}

std::string RadicalName(const TAnsParent& path, const TPolyCycleMolecule& unit, const TIUPACItem& name)
{
    const bool saturated = AllBondsSingle(unit);
    const bool hetero = IsHeteroMonocycle(unit);
    const TRadicalOptions options{.WithAddedHydrogen = name.Numbered,
                                  .WithLocants = hetero || !saturated,
                                  .KeepAne = hetero && (!IsCASMode() || unit.Kind != PolycycleKind::VonBaeyer)};
    return SubstituentRadicalName(name, saturated ? TMarkedLocant() : path[0].LeftLocant, path[0].JunctionBondOrder,
                                  options);
}

/// What follows "bi" or "ter".
std::string UnitText(const TAnsParent& path, const TPolyCycleMolecule& unit, TIUPACItem name)
{
    if (path.AssemblyKind == TAssemblyKind::Benzene)
        return "phenyl";
    if (unit.IsFusedKind()) {
        name.SetStereoLists(IsCASMode() ? name.FirstStereoList : "", {}, {});
        FinishFusedName(unit, name, NoPlaceholder, false);
        return WithHyphenBeforeLocant(name.ComponentText);
    }
    if (CitesUnsaturationLast(path))
        name.SetLocantPairs({}, {});
    FinishVonBaeyerName(unit, name);
    const std::string text =
        path.AssemblyKind == TAssemblyKind::Radical ? RadicalName(path, unit, name) : name.ComponentText;
    return IsCASMode() ? WithHyphenBeforeLocant(text) : '(' + text + ')';
}

TIUPACItem AssemblyNameText(const TAnsParent& path, const TPolyCycleMolecule& unit, const TIUPACItem& candidate)
{
    // The index name of two unsaturated radicals has the junction locant in the radical.
    const bool unlocated = CitesJunctionHydrogen(path) ||
                           (IsCASMode() && path.AssemblyKind == TAssemblyKind::Radical && !AllBondsSingle(unit));
    TIUPACItem name((unlocated ? "" : path.LocantText() + '-') + AssemblyPrefix(path.UnitCount()) +
                    UnitText(path, unit, candidate));
    name.Numbered = true;
    return name;
}

void TakeUnitNumbering(const TAnsParent& path, TIUPACItem& name, const TAssemblyUnit& unit, int primes,
                       TIUPACItem candidate)
{
    for (int atom = 1; atom <= unit.System->Count(); ++atom) {
        name.AtomLocants.at(unit.AssemblyAtom[atom]) = candidate.AtomLocants.at(atom);
        const TMarkerItem* letter = candidate.Markers.Find(atom);
        if (std::string marker = (letter ? letter->Text : "") + std::string(primes, '\''); !marker.empty())
            name.AddMarker(unit.AssemblyAtom[atom], std::move(marker));
    }
    if (CitesUnsaturationLast(path)) {
        SetVonBaeyerUnsaturation(*unit.System, candidate);
        name.AppendLocantPairsFrom(candidate, primes);
    } else if (CitesJunctionHydrogen(path)) {
        name.AppendStereoListFrom(candidate, primes);
    }
}

void AddAssemblyUnsaturation(const TAnsParent& path, TIUPACItem& name)
{
    const auto [doubles, triples] = path.UnsaturationLocantSets(name);
    std::string& text = name.ComponentText;
    if ((doubles.IsEmpty() ? triples : doubles).Count() == 1 && EndsWithVowel(text))
        text = ElideFinalLetter(text);
    if (!doubles.IsEmpty())
        text += '-' + doubles.BuildText() + '-' + MultiplyingPrefix(doubles.Count()) +
                (triples.Count() == 1 ? "en" : "ene");
    if (!triples.IsEmpty())
        text += '-' + triples.BuildText() + '-' + MultiplyingPrefix(triples.Count()) + "yne";
}

void AddAssemblyIndicatedHydrogen(const TAnsParent& path, TAssemblyUnits units, TIUPACItem& name)
{
    const auto indicated = TMarkedLocants::CreateFromTokens(name.FirstStereoList);
    TMarkedLocants added = TMarkedLocants::CreateFromTokens(name.SecondStereoList);
    const auto withHydrogen = [&](const TMarkedLocant& locant, int atom) {
        TDoubleLocant junction{locant, std::nullopt};
        const auto hydrogen = std::ranges::find(added, locant.Primes, &TMarkedLocant::Primes);
        if (hydrogen != added.end() && units[locant.Primes].IsFullJunction(atom) &&
            !indicated.Contains({locant.Number, locant.Letter})) {
            junction.Second = *hydrogen;
            added.RemoveAt(static_cast<int>(hydrogen - added.begin()));
        }
        return junction;
    };

    std::vector<TDoubleLocant> junctions;
    for (std::size_t index = 0; index < path.size(); ++index) {
        junctions.push_back(withHydrogen(path[index].LeftLocant, units[index].Exit));
        junctions.push_back(withHydrogen(path[index].RightLocant, units[index + 1].Entry));
    }
    name.ComponentText.insert(0, TAnsParent::IndicatedHydrogenText(junctions) + '-');
}

} // namespace

TIUPACItemCollection AssemblyNames(const TAnsParent& path, TAssemblyUnits units)
{
    std::vector<TIUPACItem> names;
    for (const TIUPACItem& candidate : path.UnitNames[0]) {
        names.push_back(AssemblyNameText(path, *units[0].System, candidate));
        TakeUnitNumbering(path, names.back(), units[0], 0, candidate);
    }
    for (int unit = 1; unit < path.UnitCount(); ++unit)
        for (const TIUPACItem& name : std::exchange(names, {}))
            for (const TIUPACItem& candidate : path.UnitNames[unit])
                TakeUnitNumbering(path, names.emplace_back(name), units[unit], unit, candidate);

    TIUPACItemCollection result;
    for (TIUPACItem& name : names) {
        if (CitesUnsaturationLast(path))
            AddAssemblyUnsaturation(path, name);
        else if (CitesJunctionHydrogen(path))
            AddAssemblyIndicatedHydrogen(path, units, name);
        result.Add(std::move(name));
    }
    return result;
}

} // namespace qor::naming
