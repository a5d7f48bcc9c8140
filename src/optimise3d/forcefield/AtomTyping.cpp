#include "optimise3d/forcefield/AtomTyping.h"

namespace qor::optimise3d {
namespace {

using enum TAtomType;

enum class THybridisationCode
{
    Saturated,
    DoubleBond,
    Cumulated,
    TripleBond,
    Aromatic,
    Overbonded
};

THybridisationCode HybridisationOf(const TAtomRow& row)
{
    using enum THybridisationCode;
    THybridisationCode result = Saturated;
    for (const TRowNeighbour& neighbour : row.Neighbours) {
        if (neighbour.Order == TBondOrder::Triple)
            return TripleBond;
        if (neighbour.Order == TBondOrder::Aromatic)
            return Aromatic;
        if (neighbour.Order == TBondOrder::Double) {
            if (result == DoubleBond)
                return Cumulated;
            result = DoubleBond;
        }
    }
    const int most = row.Element == TElementCode::Hydrogen ? 1 : row.Element == TElementCode::Carbon ? 4 : 8;
    return row.Degree() > most ? Overbonded : result;
}

/// In the order of `THybridisationCode`.
std::array<TAtomType, 5> TypesByHybridisation(TElementCode element, int degree)
{
    switch (element) {
    case TElementCode::Carbon:
        return {C3, C2, CC, C1, CR};
    case TElementCode::Oxygen:
        return {O3, O2, None, None, Ofur};
    case TElementCode::Sulfur:
        return {degree <= 2   ? S22
                : degree <= 4 ? S44
                              : S66,
                degree <= 1 ? S12 : S34, degree <= 2 ? S24 : S46, None, Sar};
    case TElementCode::Nitrogen:
        return {Nam, Nim, degree == 2 ? Nazd : Nitr, degree <= 1 ? Ntry : Nazd, Npy};
    default:
        const auto only = static_cast<TAtomType>(element);
        return {only, only, only, only, only};
    }
}

TAtomType AtomTypeOf(const TAtomRow& row)
{
    const THybridisationCode hybridisation = HybridisationOf(row);
    if (hybridisation == THybridisationCode::Overbonded)
        return None;
    return TypesByHybridisation(row.Element, row.Degree())[static_cast<int>(hybridisation)];
}

bool AreThreeBondsApart(const TWorkTables& tables, int a, int b, int avoided)
{
    for (const TRowNeighbour& c : tables.NeighboursOf(a))
        for (const TRowNeighbour& d : tables.NeighboursOf(b))
            if (c.Atom != avoided && d.Atom != avoided && tables.AreBonded(c.Atom, d.Atom))
                return true;
    return false;
}

bool IsInFiveRing(const TWorkTables& tables, int atom)
{
    for (const TRowNeighbour& a : tables.NeighboursOf(atom))
        for (const TRowNeighbour& b : tables.NeighboursOf(atom))
            if (a.Atom < b.Atom && AreThreeBondsApart(tables, a.Atom, b.Atom, atom))
                return true;
    return false;
}

} // namespace

TElementCode AssignElementCode(std::string_view symbol)
{
    using enum TElementCode;
    constexpr std::pair<std::string_view, TElementCode> Elements[] = {
        {"H", Hydrogen}, {"C", Carbon}, {"F", Fluorine}, {"Cl", Chlorine}, {"Br", Bromine},
        {"I", Iodine},   {"O", Oxygen}, {"S", Sulfur},   {"N", Nitrogen}};
    for (const auto& [known, code] : Elements)
        if (known == symbol)
            return code;
    return Unknown;
}

TErrorCode BuildAtomTable(TWorkTables& tables)
{
    if (tables.AtomCount() > MaxAtoms)
        return TErrorCode::TooManyAtoms;
    for (int atom = 0; atom < tables.AtomCount(); ++atom) {
        const TAtomType type = AtomTypeOf(tables.AtomRows[atom]);
        if (type == None)
            return TErrorCode::UnknownAtom;
        tables.AtomRows[atom].Type = type == Npy && IsInFiveRing(tables, atom) ? Nprl : type;
    }
    return TErrorCode::None;
}

} // namespace qor::optimise3d
