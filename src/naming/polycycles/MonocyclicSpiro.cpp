#include "naming/polycycles/MonocyclicSpiro.h"

#include "naming/fused/IndicatedHydrogen.h"
#include "naming/polycycles/KeepBest.h"
#include "naming/polycycles/RingLocants.h"
#include "naming/polycycles/SpiroComponents.h"
#include "naming/ringnames/VonBaeyer.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Progress.h"
#include "naming/text/Numerals.h"
#include "naming/text/VonBaeyerDescriptors.h"

namespace qor::naming {

namespace {

using molecule::TAtomPath;

constexpr int MaxNumberings = 16000;

/// The atoms of a ring by their numbers in the system, once around in each direction; both end with `from`.
std::array<TAtomPath, 2> WaysAround(const TMolecule& ring, int from)
{
    TAtomPath forward;
    int atom = IndexOfOriginalAtom(ring, from);
    for (int step = 0; step < ring.Count(); ++step) {
        atom = ring.Rings[0].NextInCycle(atom);
        forward.push_back(SystemAtomOf(ring, atom));
    }
    TAtomPath backward = forward;
    std::reverse(backward.begin(), backward.end() - 1);
    return {backward, forward};
}

/// Walks around the outline of a union of rings. All variants of a walk have numbered the same atoms.
class TSpiroNumbering
{
public:
    TSpiroNumbering(const TPolyCycleMolecule& system, const TSpiroSystemsList& components)
        : m_system(system), m_components(components)
    {}

    /// Adds items whose text is what stands between the brackets.
    bool NumberFromTerminalRing(const TPolyCycleMolecule& ring, TIUPACItemCollection& names) const
    {
        const int spiroAtom = SystemAtomOf(ring, SpiroAtomsOf(ring).front());
        for (const TAtomPath& way : WaysAround(ring, spiroAtom)) {
            TIUPACItemCollection variants;
            if (!WalkComponent(ring, way, 0, variants) || !ContinueAtSpiroAtom(ring, spiroAtom, variants) ||
                !Collect(variants, names))
                return false;
        }
        return true;
    }

private:
    bool IsSpiroAtom(int atom) const { return m_system.AtomMark(atom, SpiroAtomMark) == 1; }

    static bool Collect(TIUPACItemCollection& variants, TIUPACItemCollection& all)
    {
        all.MoveItemsFrom(variants);
        if (all.Count() > MaxNumberings)
            return Refuse(Msg::TooManySpiroNumberings);
        return ContinueSearch(Msg::CreatingPolycyclicName, all.Count(), MaxNumberings);
    }

    /// Goes around the next ring by the shorter way to a spiro atom, or by both when they are equal.
    bool ContinueAtSpiroAtom(const TPolyCycleMolecule& from, int spiroAtom, TIUPACItemCollection& variants) const
    {
        const TPolyCycleMolecule& ring = *ComponentBeyond(m_components, from, spiroAtom);
        const auto both = WaysAround(ring, spiroAtom);
        std::vector ways(both.begin(), both.end());
        KeepSmallest(ways, [&](const TAtomPath& way) {
            return std::ranges::find_if(way, [&](int atom) { return IsSpiroAtom(atom); }) - way.begin();
        });

        const TIUPACItemCollection before = std::exchange(variants, {});
        for (const TAtomPath& way : ways) {
            TIUPACItemCollection walked = before;
            if (!WalkComponent(ring, way, before[0].HighestLocant(m_system.Count()), walked) ||
                !Collect(walked, variants))
                return false;
        }
        return true;
    }

    /// Cites each stretch between spiro atoms, and on the way numbers the rings beyond all but the last of them.
    bool WalkComponent(const TPolyCycleMolecule& ring, const TAtomPath& way, int lastLocant,
                       TIUPACItemCollection& variants) const
    {
        const bool superscripts = m_components.size() > 3;
        TAtomLocants stretch{};
        int count = 0;
        for (const int atom : way) {
            stretch.at(atom) = ++lastLocant;
            if (!IsSpiroAtom(atom)) {
                ++count;
                continue;
            }
            variants.AppendComponentText(std::to_string(std::exchange(count, 0)), std::exchange(stretch, {}), atom,
                                         m_system.Count(), superscripts);
            if (atom != way.back() && !ContinueAtSpiroAtom(ring, atom, variants))
                return false;
            lastLocant = variants[0].HighestLocant(m_system.Count());
        }
        return true;
    }

    const TPolyCycleMolecule& m_system;
    const TSpiroSystemsList& m_components;
};

std::string SpiroStem(const TPolyCycleMolecule& system)
{
    if (system.Kind == PolycycleKind::AlternatingSpiro)
        return AlternatingStemName(system);
    return system.Kind == PolycycleKind::HomogeneousSpiro ? HomogeneousStemName(system)
                                                          : NumeralName(system.Count(), false);
}

void KeepBestSpiroNumberings(const TPolyCycleMolecule& system, TIUPACItemCollection& names)
{
    KeepBest(names, &TIUPACItem::ComponentText,
             [](const std::string& a, const std::string& b) { return a != b && BracketNumbersLower(a, b, true); });
    KeepLowestLocants(names, [&](const TIUPACItem& name) { return SpiroAtomLocants(system, name); });
}

} // namespace

TIUPACItemCollection MonocyclicSpiroNames(const TPolyCycleMolecule& system, const TSpiroSystemsList& components)
{
    std::vector<const TPolyCycleMolecule*> terminals;
    for (const auto& component : components)
        if (IsTerminalComponent(*component))
            terminals.push_back(component.get());
    KeepSmallest(terminals, &TPolyCycleMolecule::Count);

    TIUPACItemCollection names;
    for (const TPolyCycleMolecule* ring : terminals)
        if (!TSpiroNumbering(system, components).NumberFromTerminalRing(*ring, names))
            return {};

    const std::string opening = MultiplyingPrefix(system.CountSpiroAtoms()) + "spiro[";
    const std::string closing = "]" + SpiroStem(system);
    for (TIUPACItem& name : names)
        name.ComponentText.insert(0, opening).append(closing);
    KeepBestSpiroNumberings(system, names);
    return names;
}

} // namespace qor::naming
