#include "naming/polycycles/AssemblyParent.h"

#include "naming/polycycles/RingLocants.h"

namespace qor::naming {

TAnsBond TAnsBond::CreateReversed() const
{
    return {RightAtom, LeftAtom, RightPart, LeftPart, JunctionBondOrder, RightLocant, LeftLocant};
}

bool TAnsBond::IsLowerLocantPair(const TAnsBond& other) const
{
    return LeftLocant.Equals(other.LeftLocant) ? RightLocant.IsLower(other.RightLocant)
                                               : LeftLocant.IsLower(other.LeftLocant);
}

std::string TAnsBond::LocantPairText() const
{
    return LeftLocant.IsEmpty() || RightLocant.IsEmpty() ? "" : LeftLocant.Text() + ',' + RightLocant.Text();
}

int TAnsBonds::BondCountAtPart(int part) const
{
    return static_cast<int>(std::ranges::count_if(*this, [&](const TAnsBond& bond) { return bond.HasPart(part); }));
}

bool TAnsBonds::IsEndBond(const TAnsBond& bond) const
{
    return BondCountAtPart(bond.LeftPart) == 1 || BondCountAtPart(bond.RightPart) == 1;
}

bool TAnsParent::SameBondSet(const TAnsParent& other) const
{
    return std::ranges::is_permutation(*this, other, &TAnsBond::SameParts);
}

bool TAnsParent::IsLowerPath(const TAnsParent& other) const
{
    for (std::size_t index = 0; index < std::min(size(), other.size()); ++index) {
        if (at(index).IsLowerLocantPair(other[index]))
            return true;
        if (other[index].IsLowerLocantPair(at(index)))
            return false;
    }
    return size() > other.size();
}

std::string TAnsParent::LocantText() const
{
    std::string text;
    for (const TAnsBond& bond : *this)
        text.append(text.empty() ? "" : ":").append(bond.LocantPairText());
    return text;
}

void TAnsParent::NumberUnits()
{
    int unit = 0;
    for (TAnsBond& bond : *this) {
        bond.LeftLocant.Primes = unit;
        bond.RightLocant.Primes = ++unit;
    }
}

TAtomSet TAnsParent::MarkParts() const
{
    TAtomSet parts(molecule::MaxAtoms + 1);
    for (const TAnsBond& bond : *this)
        parts.at(bond.LeftPart) = parts.at(bond.RightPart) = true;
    return parts;
}

bool TAnsParent::CombinationsWithinLimit() const
{
    int combinations = 1;
    for (const TIUPACItemCollection& names : UnitNames) {
        combinations *= names.Count();
        if (combinations > MaxCombinations)
            return false;
    }
    return true;
}

TAssemblyUnsaturation TAnsParent::UnsaturationLocantSets(const TIUPACItem& name) const
{
    TAssemblyUnsaturation sets{LocantsOfPairList(name.LocantPairs1), LocantsOfPairList(name.LocantPairs2)};
    for (const TAnsBond& bond : *this) {
        if (bond.JunctionBondOrder == 1)
            continue;
        const TAnsBond lowerFirst = bond.RightLocant.IsLower(bond.LeftLocant) ? bond.CreateReversed() : bond;
        (bond.JunctionBondOrder == 2 ? sets.Double : sets.Triple).Add({lowerFirst.LeftLocant, lowerFirst.RightLocant});
    }
    return sets;
}

std::string TAnsParent::IndicatedHydrogenText(std::span<const TDoubleLocant> junctions)
{
    std::string text;
    for (std::size_t index = 0; index + 1 < junctions.size(); index += 2) {
        const TDoubleLocant& left = junctions[index];
        const TDoubleLocant& right = junctions[index + 1];
        if (index > 0)
            text += ':';
        if (left.Second && right.Second)
            text += left.First->Text() + ',' + right.First->Text() + '(' + left.Second->Text() + "%{H}," +
                    right.Second->Text() + "%{H})";
        else
            text += LocantWithHydrogenText(left) + ',' + LocantWithHydrogenText(right);
    }
    return text;
}

std::string LocantWithHydrogenText(const TDoubleLocant& junction)
{
    return junction.First->Text() + (junction.Second ? '(' + junction.Second->Text() + "%{H})" : "");
}

} // namespace qor::naming
