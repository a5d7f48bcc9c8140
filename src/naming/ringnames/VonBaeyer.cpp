#include "naming/ringnames/VonBaeyer.h"

#include "naming/atoms/Seniority.h"
#include "naming/polycycles/MainRing.h"
#include "naming/state/Messages.h"
#include "naming/state/Progress.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"
#include "naming/text/VonBaeyerDescriptors.h"

#include <algorithm>
#include <optional>

namespace qor::naming {

namespace {

/// The two elements of a system without carbon, the senior one first.
std::optional<std::pair<TElementCount, TElementCount>> TwoHeteroElements(const TMolecule& system)
{
    TElementCount first;
    TElementCount second;
    for (const TAtom& atom : system.Atoms()) {
        TElementCount& tally = first.Count == 0 || first.Element == atom.Element ? first : second;
        if (atom.Element == "C" || (tally.Count > 0 && tally.Element != atom.Element))
            return std::nullopt;
        tally = {atom.Element, tally.Count + 1};
    }
    if (second.Count == 0)
        return std::nullopt;
    if (HeteroAtomSeniority(second.Element) < HeteroAtomSeniority(first.Element))
        std::swap(first, second);
    return std::pair(first, second);
}

std::string StemName(const TPolyCycleMolecule& system)
{
    switch (system.Kind) {
    case PolycycleKind::AlternatingVonBaeyer:
        return AlternatingStemName(system);
    case PolycycleKind::HomogeneousVonBaeyer:
        return HomogeneousStemName(system);
    default:
        return NumeralName(system.Count(), false);
    }
}

TAtomLocants NumberAround(const TMainRing& ring, int atom, bool forwards)
{
    TAtomLocants locants{};
    for (int locant = 1; locant <= ring.Size(); ++locant) {
        locants[atom] = locant;
        atom = forwards ? ring.NextInCycle(atom) : ring.PreviousInCycle(atom);
    }
    return locants;
}

void AddMonocycleNames(const TPolyCycleMolecule& system, const TMainRing& ring, TIUPACItemCollection& names)
{
    const std::string name = "cyclo" + StemName(system);
    for (const bool forwards : {false, true})
        for (const int start : ring.Atoms)
            names.AddName(name, NumberAround(ring, start, forwards))->Monocycle = true;
}

/// Numbers from the start of the bridge, unless the smaller segment would come first. False when stopped.
bool AddBridgedVonBaeyerName(const TPolyCycleMolecule& system, const TMainRing& ring, const TBridge& mainBridge,
                             bool forwards, TIUPACItemCollection& names)
{
    const int firstWalked = forwards ? mainBridge.SecondSegment : mainBridge.FirstSegment;
    const int secondWalked = forwards ? mainBridge.FirstSegment : mainBridge.SecondSegment;
    if (firstWalked < secondWalked)
        return true;

    TAtomLocants locants = NumberAround(ring, mainBridge.StartAtom, forwards);
    int last = ring.Size();
    for (const TPathBond& bond : std::span(mainBridge.Bonds).first(mainBridge.AtomCount()))
        locants[bond.To] = ++last;
    T2ndBridgeCollection secondaryBridges(true);
    if (!FindSecondaryBridges(system, ring, mainBridge, locants, last, secondaryBridges))
        return false;
    // Index names need the size of the main ring to cite the bond that closes it.
    locants[0] = ring.Size();

    using std::to_string;
    std::string name = NumeralName(system.RingCount(), true) + "cyclo[" + to_string(firstWalked) + '.' +
                       to_string(secondWalked) + '.' + to_string(mainBridge.AtomCount());
    for (const TBridge& bridge : secondaryBridges)
        name += '.' + to_string(bridge.AtomCount()) + "^{" + to_string(bridge.EndLocant) + ',' +
                to_string(bridge.StartLocant) + '}';
    name += ']' + StemName(system);

    // The list only ever holds the best descriptor so far: a cage has thousands of worse ones.
    if (!names.IsEmpty() && VonBaeyerPreferred(names[0].ComponentText, name))
        return true;
    if (!names.IsEmpty() && VonBaeyerPreferred(name, names[0].ComponentText))
        names.Clear();
    names.AddName(name, locants);
    return true;
}

bool AddNamesOfMainRing(const TPolyCycleMolecule& system, const TMainRing& ring, TIUPACItemCollection& names)
{
    if (ring.MainBridges.empty())
        AddMonocycleNames(system, ring, names);
    for (TBridge bridge : ring.MainBridges)
        for (int end = 0; end < 2; ++end, bridge.Reverse())
            for (const bool forwards : {true, false})
                if (!AddBridgedVonBaeyerName(system, ring, bridge, forwards, names))
                    return false;
    return true;
}

} // namespace

TIUPACItemCollection VonBaeyerNames(TPolyCycleMolecule& system)
{
    TMainRings rings;
    if (!FindMainRings(system, rings) || !KeepBestMainRings(system, rings))
        return {};
    system.SetKind(IsHomogeneousHeterocycle(system)   ? PolycycleKind::HomogeneousVonBaeyer
                   : IsAlternatingHeterocycle(system) ? PolycycleKind::AlternatingVonBaeyer
                                                      : PolycycleKind::VonBaeyer);

    TIUPACItemCollection names;
    int step = 0;
    for (const TMainRing& ring : rings) {
        if (!NamingProgressCallback(Msg::CreatingPolycyclicName, ++step, static_cast<int>(rings.size())) ||
            !WithinTimeLimit()) {
            NamingCancelFlag = true;
            return {};
        }
        if (!AddNamesOfMainRing(system, ring, names))
            return {};
    }
    return names;
}

bool IsAlternatingHeterocycle(const TMolecule& system)
{
    const auto elements = TwoHeteroElements(system);
    if (!elements)
        return false;
    const TElementCode a = elements->first.Element;
    const TElementCode b = elements->second.Element;
    const auto hasNoLikeNeighbour = [&](const TAtom& atom) {
        return std::ranges::none_of(
            atom.Bonds(), [&](const TNeighbourEntry& bond) { return system.AtomSymbol(bond.Atom) == atom.Element; });
    };
    return (IsAlternatingPair(a, b) || IsAlternatingPair(b, a)) &&
           std::ranges::all_of(system.Atoms(), hasNoLikeNeighbour);
}

std::string AlternatingStemName(const TMolecule& system)
{
    const auto elements = TwoHeteroElements(system);
    if (!elements)
        return {};
    const auto& [senior, junior] = *elements;
    std::string stem = MultiplyingPrefix(junior.Count) + ReplacementPrefix(junior.Element);
    const std::string second = ReplacementPrefix(senior.Element);
    if (EndsWithVowel(stem) && StartsWithVowel(second))
        stem = ElideFinalLetter(stem);
    return ElideFinalLetter(stem + second) + "ane";
}

bool IsHomogeneousHeterocycle(const TMolecule& system)
{
    const TElementCode element = system.AtomSymbol(1);
    return system.Count() > 0 && element != "C" &&
           std::ranges::count(system.Atoms(), element, &TAtom::Element) == system.Count();
}

std::string HomogeneousStemName(const TMolecule& system)
{
    return MultiplyingPrefix(system.Count()) + ReplacementPrefix(system.AtomSymbol(1)) + "ne";
}

TElementCount MostSeniorHeteroElement(const TMolecule& system)
{
    TElementCount senior;
    for (const TAtom& atom : system.Atoms()) {
        if (atom.Element == senior.Element)
            ++senior.Count;
        else if (atom.Element != "C" && (senior.Count == 0 || PrecedesInPrefixList(atom.Element, senior.Element)))
            senior = {atom.Element, 1};
    }
    return senior;
}

} // namespace qor::naming
