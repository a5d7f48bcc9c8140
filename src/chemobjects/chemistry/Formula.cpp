#include "chemobjects/chemistry/Formula.h"

#include "chemobjects/labels/Shorthand.h"
#include "chemobjects/model/Structures.h"
#include "lib/core/Numbers.h"

#include <algorithm>
#include <numeric>

namespace qor::chemobjects {

using molecule::TElementCollection;

namespace {

struct TNuclide
{
    std::string_view Symbol;
    double Mass;
};

/// The usual labels, from the 2020 Atomic Mass Evaluation. Any other isotope weighs its mass number.
constexpr TNuclide Nuclides[] = {
    {"H", 1.007825},  {"H", 2.014102},  {"H", 3.016049},  {"B", 10.01294},  {"B", 11.00931}, {"C", 11.01143},
    {"C", 13.00335},  {"C", 14.00324},  {"N", 13.00574},  {"N", 14.00307},  {"N", 15.00011}, {"O", 15.00307},
    {"O", 15.99491},  {"O", 16.99913},  {"O", 17.99916},  {"F", 18.00094},  {"F", 18.99840}, {"P", 30.97376},
    {"P", 31.97391},  {"P", 32.97173},  {"S", 31.97207},  {"S", 33.96787},  {"S", 34.96903}, {"Cl", 34.96885},
    {"Cl", 36.96590}, {"Br", 78.91834}, {"Br", 80.91629}, {"Tc", 98.90625}, {"I", 122.9056}, {"I", 124.9046},
    {"I", 130.9061}};

double MassOf(const TEdAtom& atom)
{
    if (atom.Isotope == NoIsotope)
        return atom.Element->Mass;
    for (const auto& [symbol, mass] : Nuclides)
        if (symbol == atom.Element->Symbol && core::TrueRound(mass) == atom.Isotope)
            return mass;
    return atom.Isotope;
}

const std::vector<const TElement*>& FormulaOrder()
{
    static const auto order = [] {
        std::vector<const TElement*> elements;
        for (const TElement& element : TElementCollection::All())
            elements.push_back(&element);
        std::ranges::sort(elements, {}, [](const TElement* element) {
            constexpr std::string_view First = "CHDT";
            return std::pair(element->Symbol.size() == 1 ? First.find(element->Symbol) : First.npos, element->Symbol);
        });
        return elements;
    }();
    return order;
}

void Add(TGrossFormula& formula, const TElement& element, double mass, int hydrogens)
{
    const TElement& hydrogen = TElementCollection::Hydrogen();
    ++formula.Counts[FormulaSlotOf(element)];
    formula.Masses[FormulaSlotOf(element)] += mass;
    formula.Counts[FormulaSlotOf(hydrogen)] += hydrogens;
    formula.Masses[FormulaSlotOf(hydrogen)] += hydrogens * hydrogen.Mass;
}

void Add(TGrossFormula& formula, const TEdAtom& atom)
{
    formula.Charge += atom.Charge;
    const auto fragment = atom.LabelFragment();
    if (!fragment)
        return Add(formula, *atom.Element, atom.IsRealAtom() ? MassOf(atom) : 0, atom.HCount);
    for (const auto& [element, charge, hydrogens] : fragment->Atoms) {
        Add(formula, *element, element->Mass, hydrogens);
        formula.Charge += charge;
    }
}

void Add(TGrossFormula& formula, const TEdMol& structure)
{
    // Each atom starts as a fragment, and each bond between two fragments makes them one.
    std::vector<int> leaders(structure.AtomCount());
    std::iota(leaders.begin(), leaders.end(), 0);
    const auto leaderOf = [&](int atom) {
        while (leaders[atom] != atom)
            atom = leaders[atom] = leaders[leaders[atom]];
        return atom;
    };
    const auto counts = [&](const TEdAtom& atom) { return !formula.OfSelection || atom.IsSelected(); };
    for (const auto& bond : structure.Bonds())
        if (counts(bond->Atom1()) && counts(bond->Atom2())) {
            const int leader = leaderOf(bond->Atom1().Index());
            leaders[leaderOf(bond->Atom2().Index())] = leader;
        }
    for (const auto& atom : structure.Atoms())
        if (counts(*atom)) {
            Add(formula, *atom);
            formula.StructureCount += leaders[atom->Index()] == atom->Index();
        }
}

TGrossFormula FormulaOf(const document::TPicture& picture, bool ofSelection)
{
    TGrossFormula formula{.OfSelection = ofSelection};
    for (const TEdMol* structure : StructuresOf(picture))
        Add(formula, *structure);
    return formula;
}

} // namespace

int FormulaSlotOf(const TElement& element)
{
    const auto found = std::ranges::find(FormulaOrder(), &element);
    return &element == &molecule::BendPointElement ? BendPointSlot : static_cast<int>(found - FormulaOrder().begin());
}

double TGrossFormula::Weight() const
{
    return std::accumulate(Masses.begin(), Masses.end(), 0.0);
}

TGrossFormula CountElementsAndMasses(const TEdMol& structure)
{
    TGrossFormula formula;
    Add(formula, structure);
    return formula;
}

TGrossFormula CountElementsAndMasses(const document::TPicture& picture)
{
    return FormulaOf(picture, false);
}

TGrossFormula ComputeGrossFormula(const document::TPicture& picture)
{
    const TGrossFormula selected = FormulaOf(picture, true);
    return selected.StructureCount > 0 ? selected : FormulaOf(picture, false);
}

std::string GrossFormulaText(const TElementCounts& counts)
{
    std::string text;
    for (int slot = 0; slot <= UnknownGroupSlot; ++slot) {
        if (counts[slot] > 0)
            text.append(" ").append(slot == UnknownGroupSlot ? "R" : FormulaOrder()[slot]->Symbol);
        if (counts[slot] > 1)
            text += std::to_string(counts[slot]);
    }
    return text;
}

std::string CompositionText(const TGrossFormula& formula)
{
    std::string text;
    for (int slot = 0; slot < UnknownGroupSlot; ++slot)
        if (formula.Masses[slot] > 0)
            text.append(text.empty() ? "" : " ")
                .append(FormulaOrder()[slot]->Symbol)
                .append("(" + core::RealToStrFmt(-1, 2, 100 * formula.Masses[slot] / formula.Weight()) + "%)");
    return text;
}

std::string WeightText(double weight)
{
    return core::RealToStrFmt(-1, 3, weight);
}

std::string CountText(const TGrossFormula& formula)
{
    std::string text = "Fragments: " + std::to_string(formula.StructureCount);
    if (formula.Charge != 0)
        text += (formula.Charge > 0 ? "  Charge: +" : "  Charge: ") + std::to_string(formula.Charge);
    return text;
}

} // namespace qor::chemobjects
