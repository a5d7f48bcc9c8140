#include "naming/ringnames/BridgedFused.h"

#include "naming/assembly/PartAtoms.h"
#include "naming/atoms/Composition.h"
#include "naming/polycycles/KeepBest.h"
#include "naming/polycycles/RingSeniority.h"
#include "naming/ringnames/BridgeNames.h"
#include "naming/ringnames/BridgeReadings.h"
#include "naming/ringnames/Finishing.h"
#include "naming/state/Preferences.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"

#include <algorithm>

namespace qor::naming {

namespace {

void Merge(TMarkedLocants& locants, const TMarkedLocants& more, bool asOneSet)
{
    for (const TMarkedLocant& locant : more)
        asOneSet ? locants.Add(locant) : locants.PushLast(locant);
}

/// The locants of the bridgeheads in one numbering of a reading. Each has the bridge atom as its `Atom`.
struct TBridgeheads
{
    const TMolecule& System;
    const TIUPACItem& Item;
    const TBridgedFused& Reading;
    TNumberedAtoms Numbered = TNumberedAtoms::System;

    /// Single bonds first, unless `asOneSet`.
    TMarkedLocants BridgeAtomLocants(int atom, bool asOneSet) const
    {
        TMarkedLocants locants;
        for (const int order : {1, 2, 3}) {
            TMarkedLocants ofOrder;
            for (const TNeighbourEntry& bond : System.Atom(atom).Bonds())
                if (Reading.InFusedPart(bond.Atom) && molecule::BondOrderOfCode(bond.Bond) == order) {
                    TMarkedLocant locant = Item.MarkedLocantOfAtom(
                        Numbered == TNumberedAtoms::System ? bond.Atom : Reading.FusedAtom(bond.Atom));
                    locant.Atom = atom;
                    ofOrder.Add(locant);
                }
            Merge(locants, ofOrder, asOneSet);
        }
        return locants;
    }

    /// Along the bridge, unless `asOneSet` or its direction does not matter.
    TMarkedLocants BridgeLocants(const TBridgeChain& bridge, bool asOneSet = false) const
    {
        asOneSet = asOneSet || bridge.Symmetric;
        TMarkedLocants locants;
        for (const int atom : bridge.Atoms())
            Merge(locants, BridgeAtomLocants(atom, asOneSet), asOneSet);
        return locants;
    }

    /// "1,4:5,8"
    std::string LocantText(std::span<const TBridgeChain> equalBridges) const
    {
        TSuperLocants sets;
        for (const TBridgeChain& bridge : equalBridges)
            sets.Add(BridgeLocants(bridge));
        std::string text;
        for (const TMarkedLocants& set : sets)
            text += (text.empty() ? "" : ":") + set.BuildText();
        return text;
    }
};

void KeepLowestBridgeLocants(const TMolecule& system, TBridgedFused& reading, bool asOneSet)
{
    const auto locants = [&](const TIUPACItem& item) {
        return AllBridgeLocants(system, item, reading, asOneSet, TNumberedAtoms::FusedPart);
    };
    KeepBest(reading.FusedPart.Names, locants, std::mem_fn(&TMarkedLocants::IsLowerSet));
}

/// The bridge on the highest bridgehead comes first, and each is numbered from its higher bridgehead.
void NumberBridgeAtoms(const TMolecule& system, TIUPACItem& item, const TBridgedFused& reading)
{
    std::vector<std::pair<TMarkedLocants, std::vector<int>>> bridges;
    for (const TBridgeChain& bridge : reading.Bridges)
        bridges.emplace_back(TBridgeheads{system, item, reading}.BridgeLocants(bridge, true), bridge.Atoms());
    if (bridges.size() == 2 && bridges[1].first.IsHigherFromEnd(bridges[0].first))
        std::swap(bridges[0], bridges[1]);

    int last = item.HighestLocant(system.Count());
    for (auto& [bridgeheads, atoms] : bridges) {
        if (bridgeheads[bridgeheads.Count() - 1].Atom != atoms.front())
            std::ranges::reverse(atoms);
        for (const int atom : atoms)
            item.AtomLocants[atom] = ++last;
    }
}

/// From a name of the fused part.
TIUPACItem BridgedName(const TMolecule& system, const TBridgedFused& reading, TIUPACItem fused)
{
    const TPolyCycleMolecule& part = reading.FusedPart;
    if (fused.Replacement) {
        fused.SetComponentText(AddReplacementPrefixes(part, fused));
    } else {
        fused.SetComponentText(AddNonstandardValences(part, fused));
        fused.SetComponentText(AddIumEnding(part, fused));
    }

    TIUPACItem item(IsCASMode() ? fused.ComponentText
                                : BridgePrefixes(system, fused, reading, TNumberedAtoms::FusedPart));
    item.Numbered = true;
    item.Reference = &reading;
    for (int atom = 1; atom <= part.Count(); ++atom)
        item.AtomLocants[reading.SystemAtom(atom)] = fused.AtomLocants[atom];
    item.AddMarkersRenumbered(reading.AtomMap, 1, fused.Markers);
    NumberBridgeAtoms(system, item, reading);
    return item;
}

} // namespace

int TBridgedFused::SystemAtom(int fusedAtom) const
{
    return NthPositionOf(AtomMap, 1, fusedAtom);
}

int TBridgedFused::FusedAtom(int systemAtom) const
{
    return static_cast<int>(std::count(AtomMap.begin() + 1, AtomMap.begin() + systemAtom + 1, 1));
}

TIUPACItemCollection BridgedFusedNames(TPolyCycleMolecule& system)
{
    system.Readings = FindBridgedFusedReadings(system);
    if (system.Readings.empty())
        return {};
    if (system.Readings.size() > 1)
        SelectBridgedFusedReading(system);
    system.SetKind(PolycycleKind::BridgedFused);

    TIUPACItemCollection names;
    for (const auto& reading : system.Readings) {
        KeepLowestBridgeLocants(system, *reading, true);
        if (!BridgesIdentical(system, *reading))
            KeepLowestBridgeLocants(system, *reading, false);
        for (const TIUPACItem& fused : reading->FusedPart.Names)
            names.Add(BridgedName(system, *reading, fused));
    }
    return names;
}

TMarkedLocants AllBridgeLocants(const TMolecule& system, const TIUPACItem& item, const TBridgedFused& reading,
                                bool asOneSet, TNumberedAtoms numbered)
{
    const TBridgeheads bridgeheads{system, item, reading, numbered};
    TMarkedLocants locants;
    for (const TBridgeChain& bridge : reading.Bridges)
        Merge(locants, bridgeheads.BridgeLocants(bridge, asOneSet), asOneSet);
    return locants;
}

std::string BridgePrefixes(const TMolecule& system, const TIUPACItem& item, const TBridgedFused& reading,
                           TNumberedAtoms numbered)
{
    const TBridgeheads bridgeheads{system, item, reading, numbered};
    std::string prefixes;
    std::string name = item.ComponentText;
    for (auto first = reading.Bridges.begin(); first != reading.Bridges.end();) {
        const std::string& word = first->Name;
        const auto last =
            std::find_if(first, reading.Bridges.end(), [&](const TBridgeChain& bridge) { return bridge.Name != word; });
        const int count = static_cast<int>(last - first);
        const std::string head = bridgeheads.LocantText({first, last}) + '-' +
                                 (word.starts_with('(') ? GroupMultiplyingPrefix(count) : MultiplyingPrefix(count));
        if (IsCASMode() && word == "imino" && !HasNitrogenAtom(reading.FusedPart.Atoms()))
            name = (count == 1 && EndsWithVowel(name) ? ElideFinalLetter(name) : name) + '-' + head + "imine";
        else
            prefixes += (prefixes.empty() ? "" : "-") + head + word;
        first = last;
    }
    return prefixes + (!prefixes.empty() && StartsWithLocantOrMark(name) ? "-" : "") + name;
}

int CountHeteroAtomsOfBridge(const TMolecule& system, const TBridgeChain& bridge)
{
    return static_cast<int>(
        std::ranges::count_if(bridge.Atoms(), [&](int atom) { return system.AtomSymbol(atom) != "C"; }));
}

} // namespace qor::naming
