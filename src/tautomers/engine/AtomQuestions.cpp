#include "tautomers/engine/TautomerMolecule.h"

namespace qor::tautomers {

using namespace molecule;

int TTautUtilMolecule::BondOrderBetween(int a, int b) const
{
    const int code = NeighbourBond(a, b);
    return code == NoBond || BondKind(code) == AromaticBond ? 0 : BondValence(code);
}

int TTautUtilMolecule::DoubleBondCount(int atom) const
{
    return static_cast<int>(std::ranges::count_if(BondsOf(atom), IsDoubleBondKind, &TNeighbourEntry::Bond));
}

bool TTautUtilMolecule::HasOnlySingleBonds(int atom) const
{
    return std::ranges::all_of(
        BondsOf(atom), [](const TNeighbourEntry& bond) { return bond.Bond == RingSingle || bond.Bond == ChainSingle; });
}

int TTautUtilMolecule::DoubleBondedCarbon(int atom) const
{
    return FirstNeighbourThat(atom, [&](int other) { return IsDoubleBond(atom, other) && Is(other, "C"); });
}

int TTautUtilMolecule::UniqueDoubleBondPartner(int atom) const
{
    if (DoubleBondCount(atom) != 1)
        return 0;
    return FirstNeighbourThat(atom, [&](int other) { return IsDoubleBond(atom, other); });
}

int TTautUtilMolecule::FirstNeighbourOutside(int atom, std::initializer_list<int> skipped) const
{
    return FirstNeighbourThat(atom, [&](int other) { return std::ranges::count(skipped, other) == 0; });
}

bool TTautUtilMolecule::IsAnyOf(int atom, std::initializer_list<TElementCode> elements) const
{
    return std::ranges::find(elements, AtomSymbol(atom)) != elements.end();
}

bool TTautUtilMolecule::AtomIs(int atom, TElementCode element, int charge, int valence) const
{
    return Is(atom, element) && AtomCharge(atom) == charge && ValenceInUse(atom) == valence;
}

bool TTautUtilMolecule::IsTautomerElement(int atom) const
{
    return atom <= 0 || IsAnyOf(atom, {"C", "O", "N", "P", "S", "F", "Cl", "Br", "I", "B", "Si", "As", "Se", "Te"});
}

bool TTautUtilMolecule::IsHeteroSubstituent(int atom) const
{
    return IsNeutralOxygenOrSulfur(atom) || IsNeutralNitrogen(atom) ||
           (IsAnyOf(atom, {"F", "Cl", "Br", "I"}) && AtomCharge(atom) == 0 && ValenceInUse(atom) == 1);
}

bool TTautUtilMolecule::IsNOxideCation(int atom) const
{
    return Is(atom, "N") && AtomCharge(atom) == 1 &&
           FirstNeighbourThat(atom, [&](int other) { return AtomIs(other, "O", -1, 1) || AtomIs(other, "N", -1, 2); });
}

bool TTautUtilMolecule::IsNitrosoNitrogen(int atom) const
{
    return IsNeutralNitrogen(atom) && !AtomHasAromaticBond(atom) && FirstNeighbourThat(atom, [&](int other) {
               return IsDoubleBond(atom, other) && IsTautomerElement(other) && ValenceInUse(other) == 2;
           });
}

bool TTautUtilMolecule::HasNitrosoNeighbour(int atom) const
{
    return FirstNeighbourThat(atom, [&](int other) { return IsNitrosoNitrogen(other); }) != 0;
}

bool TTautUtilMolecule::IsAcceptorAtom(int from, int atom) const
{
    if (AtomType(atom) == TAtomType::HighValent)
        return true;
    if (!Is(atom, "C"))
        return false;
    int singlyBonded = 0;
    int doublyBonded = 0;
    for (const TNeighbourEntry& bond : BondsOf(atom)) {
        if (bond.Atom == from || IsCoordinatingBondKind(bond.Bond))
            continue;
        if (IsTripleBondKind(bond.Bond))
            return Is(bond.Atom, "N");
        if (std::exchange(IsDoubleBondKind(bond.Bond) ? doublyBonded : singlyBonded, bond.Atom) != 0)
            return false;
    }
    return doublyBonded != 0 && IsTautomerElement(doublyBonded) && !IsCarbonLike(doublyBonded) &&
           IsTautomerElement(singlyBonded);
}

bool TTautUtilMolecule::IsConjugatedAcceptor(int from, int atom) const
{
    if (IsAcceptorAtom(from, atom))
        return true;
    if (from <= 0 || !Is(atom, "C"))
        return false;
    TAtomSet reached = NewAtomSet();
    reached[from] = reached[atom] = true;
    std::vector<int> front{atom};
    for (std::size_t i = 0; i < front.size(); ++i) {
        const int near = front[i];
        if (!Is(near, "C"))
            return false;
        const int far = FirstNeighbourThat(near, [&](int other) { return BondOrderBetween(near, other) > 1; });
        if (!Is(far, "C") || std::exchange(reached[far], true))
            continue;
        for (const TNeighbourEntry& bond : BondsOf(far)) {
            if (!IsSingleBondKind(bond.Bond) || std::exchange(reached[bond.Atom], true))
                continue;
            if (IsAcceptorAtom(far, bond.Atom))
                return true;
            front.push_back(bond.Atom);
        }
    }
    return false;
}

TAtomType TTautUtilMolecule::ClassifyAtom(int atom) const
{
    const int valence = ValenceInUse(atom);
    const bool neutral = AtomCharge(atom) == 0;
    if (neutral && valence == 3 && IsAnyOf(atom, {"N", "P", "As"})) {
        const auto withdraws = [&](const TNeighbourEntry& bond) { return IsConjugatedAcceptor(atom, bond.Atom); };
        if (std::ranges::count_if(BondsOf(atom), withdraws) >= 2)
            return TAtomType::Imide;
        return Is(atom, "N") ? TAtomType::Nitrogen : TAtomType::Phosphorus;
    }
    if (neutral && valence == 2 && IsAnyOf(atom, {"O", "S", "Se", "Te"}))
        return Is(atom, "O") ? TAtomType::Oxygen : Is(atom, "S") ? TAtomType::Sulfur : TAtomType::Nitrogen;
    if (IsNeutralCarbon(atom))
        return TAtomType::Carbon;
    const auto electronegative = [&](int other) { return IsAnyOf(other, {"O", "N", "S"}); };
    if (valence >= 4 && !IsAnyOf(atom, {"C", "Si"}) && FirstNeighbourThat(atom, electronegative))
        return TAtomType::HighValent;
    return TAtomType::Other;
}

} // namespace qor::tautomers
