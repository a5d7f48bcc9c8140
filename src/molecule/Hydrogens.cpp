#include "molecule/Hydrogens.h"

#include "molecule/Elements.h"

#include <algorithm>
#include <cstdlib>

namespace qor::molecule {
namespace {

/// What a charge does to the number of bonds that an atom forms.
enum class TChargeEffect
{
    EitherTakes,   ///< CH3+ and CH3-
    PositiveTakes, ///< BH4-
    PositiveAdds   ///< NH4+
};

struct TValenceRule
{
    int Valence = 0;
    TChargeEffect Effect = TChargeEffect::PositiveAdds;
    int MaxDegree = 0;
};

bool IsOneOf(const TElement& element, std::initializer_list<TElementCode> codes)
{
    return std::ranges::find(codes, element.Code()) != codes.end();
}

bool IsBetween(const TElement& element, TElementCode first, TElementCode last)
{
    return element.Number >= ElementNumberOfSymbol(first) && element.Number <= ElementNumberOfSymbol(last);
}

bool IsHighlyCoordinated(const TElement& element)
{
    return IsBetween(element, "Ba", "Yb") || IsBetween(element, "Ra", "No");
}

TValenceRule RuleFor(const TElement& element, int bonds)
{
    using enum TChargeEffect;
    if (IsOneOf(element, {"C"}))
        return {4, EitherTakes, 4};
    if (IsOneOf(element, {"O"}))
        return {2, PositiveAdds, 4};
    if (IsOneOf(element, {"N", "P", "As"})) {
        const int maxDegree = element.Code() == "N" ? 4 : 6;
        return bonds > 4 ? TValenceRule{5, PositiveTakes, maxDegree} : TValenceRule{3, PositiveAdds, maxDegree};
    }
    if (IsOneOf(element, {"H", "D", "T"}))
        return {1, PositiveTakes, 4};
    if (IsOneOf(element, {"B"}))
        return {3, PositiveTakes, 6};
    if (IsOneOf(element, {"F"}))
        return {1, PositiveAdds, 4};
    if (IsOneOf(element, {"S", "Se", "Te"}))
        return bonds > 5 ? TValenceRule{6, PositiveTakes, 6} : TValenceRule{bonds > 3 ? 4 : 2, PositiveAdds, 6};
    if (IsOneOf(element, {"Cl", "Br", "I"}))
        return bonds > 6 ? TValenceRule{7, PositiveTakes, 8}
                         : TValenceRule{bonds > 4 ? 5 : (bonds > 2 ? 3 : 1), PositiveAdds, 8};
    return {4, PositiveTakes, element.Code() == "Si" ? 6 : 8};
}

int FreeValence(const TValenceRule& rule, int bonds, int charge)
{
    const int taken = rule.Effect == TChargeEffect::EitherTakes     ? std::abs(charge)
                      : rule.Effect == TChargeEffect::PositiveTakes ? charge
                                                                    : -charge;
    return rule.Valence - bonds - taken;
}

/// Sets the hydrogens, and the charge if there is no other way and it need not be kept. False when the atom fails.
bool TryValence(TAtom& atom, const TValenceRule& rule, int bonds, bool keepCharge)
{
    constexpr int MaxHydrogens = 8;
    int hydrogens = FreeValence(rule, bonds, atom.FormalCharge());
    if (hydrogens < 0 && !keepCharge) {
        atom.Charge = rule.Effect == TChargeEffect::PositiveAdds ? bonds - rule.Valence : rule.Valence - bonds;
        hydrogens = FreeValence(rule, bonds, atom.Charge);
    }
    atom.HCount = std::clamp(hydrogens, 0, MaxHydrogens);
    return atom.HCount == hydrogens;
}

} // namespace

bool IsMetalElement(const TElement& element)
{
    return !IsOneOf(element, {"C", "O",  "N",  "H",  "D",  "T",  "B",  "F",  "Si", "P",
                              "S", "Cl", "Ge", "As", "Se", "Br", "Sn", "Te", "I",  "Pb"});
}

bool TreatAsMetal(const TElement& element, int bondOrderSum)
{
    if (IsOneOf(element, {"Si"}))
        return bondOrderSum > 4;
    if (IsOneOf(element, {"Ge", "Sn", "Pb"}))
        return bondOrderSum != 3 && bondOrderSum != 4;
    return IsMetalElement(element);
}

int FirstPositiveOxidationState(const TElement& element)
{
    for (const int state : element.OxidationStateList())
        if (state > 0)
            return state;
    return 0;
}

bool ComputeImplicitHydrogens(TAtom& atom)
{
    const TElement* element = TElementCollection::FindByCode(atom.Element);
    if (!element)
        return false;
    atom.HCount = 0;
    if (IsMetalElement(*element)) {
        const int maxDegree = IsBetween(*element, "He", "Li")   ? 4
                              : IsBetween(*element, "Ne", "Mg") ? 6
                              : IsHighlyCoordinated(*element)   ? 10
                                                                : 8;
        return AtomRecordDegree(atom) <= maxDegree;
    }
    const int used = AtomValence(atom);
    for (const int valence : element->ValenceList())
        if (valence >= used) {
            atom.HCount = valence - used;
            return true;
        }
    return false;
}

bool AssignHydrogens(TAtom& atom, int& valence, bool keepCharge)
{
    valence = 0;
    atom.HCount = 0;
    if (!keepCharge)
        atom.Charge = 0;
    const TElement* element = TElementCollection::FindByCode(atom.Element);
    if (!element)
        return false;

    const int bonds = BondOrderSum(atom) + (atom.IsRadical() ? 1 : 0);
    if (TreatAsMetal(*element, bonds)) {
        valence = FirstPositiveOxidationState(*element);
        if (!keepCharge)
            atom.Charge = valence - bonds;
        const int maxDegree = IsBetween(*element, "He", "Li") ? 6 : IsHighlyCoordinated(*element) ? 10 : 8;
        return AtomRecordDegree(atom) <= maxDegree;
    }

    const TValenceRule rule = RuleFor(*element, bonds);
    valence = rule.Valence;
    const bool fits = TryValence(atom, rule, bonds, keepCharge);
    const int maxFoundCharge = atom.Element == "N" && rule.Valence == 5 ? 0 : 1;
    return fits && AtomRecordDegree(atom) <= rule.MaxDegree && (keepCharge || std::abs(atom.Charge) <= maxFoundCharge);
}

bool AssignHydrogensKeepCharge(TAtom& atom, int* valence)
{
    int unwanted = 0;
    return AssignHydrogens(atom, valence ? *valence : unwanted, true);
}

} // namespace qor::molecule
