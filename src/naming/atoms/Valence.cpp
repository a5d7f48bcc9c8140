#include "naming/atoms/Valence.h"

#include "molecule/Elements.h"
#include "naming/atoms/ElementList.h"
#include "naming/state/Preferences.h"

#include <charconv>

namespace qor::naming {

using namespace molecule;

namespace {

constexpr int HighestValence = 7;

std::string_view ValencesText(TElementCode element)
{
    const TElement* record = TElementCollection::FindByCode(element);
    return record ? record->Valences : std::string_view();
}

/// Aromatic and coordinating ring bonds have no order of their own.
int RingBondOrder(const TNeighbourEntry& bond)
{
    const int kind = BondKind(bond.Bond);
    return kind >= RingSingle && kind <= RingTriple ? BondOrderOfCode(bond.Bond) : 0;
}

int CountedOxideValence(const TAtom& atom)
{
    return 2 * atom.Marks[OxideCountMark - 1];
}

bool HasNamingValence(const TAtom& atom)
{
    return ChargeCorrectedValence(atom) == NamingValence(atom.Element);
}

} // namespace

bool IsNonMetal(TElementCode element)
{
    return element.IsHydrogenIsotope() || IsChalcogenAtom(element, true) ||
           IsAnyOf(element, {"C", "B", "Si", "P", "As"});
}

bool IsMetal(TElementCode element)
{
    return !IsNonMetal(element) && !IsAnyOf(element, {"Ge", "Sn", "Pb", "Sb", "Bi"});
}

bool IsChalcogenAtom(TElementCode element, bool withNitrogenAndHalogens)
{
    return IsAnyOf(element, {"O", "S", "Se", "Te"}) ||
           (withNitrogenAndHalogens && (element == "N" || IsHalogenAtom(element)));
}

bool IsHalogenAtom(TElementCode element)
{
    return IsAnyOf(element, {"F", "Cl", "Br", "I"});
}

int StandardValence(TElementCode element)
{
    const std::string_view text = ValencesText(element);
    int valence = 0;
    std::from_chars(text.data(), text.data() + text.size(), valence);
    return valence;
}

int NamingValence(TElementCode element)
{
    if (IsAnyOf(element, {"Ge", "Sn", "Pb"}))
        return 4;
    return element == "Hg" ? 2 : StandardValence(element);
}

bool IsAllowedValence(TElementCode element, int valence)
{
    if (valence < 1 || valence > HighestValence)
        return false;
    // Borates, hexafluorosilicates and hexafluorophosphates, once their charge is counted.
    if ((element == "B" && valence == 5) || (element == "Si" && valence == 6) || (element == "P" && valence == 7))
        return true;
    // Every valence of the table is a single digit.
    return ValencesText(element).find(static_cast<char>('0' + valence)) != std::string_view::npos;
}

bool IsMonovalentElement(TElementCode element)
{
    return ValencesText(element) == "1";
}

int HeavyBondOrderSum(const TAtom& atom)
{
    int sum = 0;
    for (const TNeighbourEntry& bond : atom.Bonds())
        sum += BondOrderOfCode(bond.Bond);
    return sum;
}

int TotalBondOrderSum(const TAtom& atom)
{
    return HeavyBondOrderSum(atom) + atom.HCount;
}

int ChargeCorrectedValence(const TAtom& atom, bool metalsAddCharge)
{
    const bool add = metalsAddCharge && !IsNonMetal(atom.Element);
    return TotalBondOrderSum(atom) + (add ? atom.Charge : -atom.Charge);
}

bool IsOniumAtom(const TAtom& atom)
{
    return atom.Charge == 1 && TotalBondOrderSum(atom) == NamingValence(atom.Element) + 1;
}

bool IsHeteroRingAtom(const TAtom& atom)
{
    if (atom.Element == "C")
        return false;
    for (const TNeighbourEntry& bond : atom.Bonds())
        if (RingBondOrder(bond) > 0 || BondKind(bond.Bond) == RingCoordinating)
            return true;
    return false;
}

int ExocyclicValenceExcess(const TAtom& atom)
{
    if (!IsHeteroRingAtom(atom) || HasNamingValence(atom))
        return 0;
    int outside = ChargeCorrectedValence(atom);
    for (const TNeighbourEntry& bond : atom.Bonds())
        outside -= RingBondOrder(bond);
    return outside / 2 * 2 - CountedOxideValence(atom);
}

int ReducedValence(const TAtom& atom)
{
    return ChargeCorrectedValence(atom) - CountedOxideValence(atom) - ExocyclicValenceExcess(atom);
}

int LambdaValence(const TAtom& atom)
{
    if (!IsCASMode())
        return ChargeCorrectedValence(atom) - CountedOxideValence(atom);
    return HasNamingValence(atom) ? ChargeCorrectedValence(atom) : ReducedValence(atom);
}

} // namespace qor::naming
