#include "optimise3d/forcefield/Parameters.h"

namespace qor::optimise3d {
namespace {

using enum TAtomType;

enum TBendClass
{
    TetrahedralCarbon = 1,
    Trigonal,
    ThreeRing,
    FourRing,
    Linear,
    TetrahedralHeteroatom,
    WideHeteroatom,
    NarrowHeteroatom,
    Thiol,
    Octahedral
};

constexpr TBendParameters Classes[] = {
    {60, 1.910612751, 361}, // 109.47 degrees
    {90, 2.094, 361},       // 119.98
    {60, 1.047198, 361},    // 60
    {30, 1.570797, 361},    // 90
    {200, 3.141594, 361},   // 180
    {50, 1.910612751, 361}, // 109.47
    {50, 2.094396, 165},    // 120
    {50, 1.82386985, 361},  // 104.5
    {50, 1.73660335, 361},  // 99.5
    {50, 1.570797, 155},    // 90
};

TBendClass BendClassOf(const TWorkTables& tables, int a, int vertex, int b)
{
    const auto closesFourRing = [&](const TRowNeighbour& c) { return c.Atom != vertex && tables.AreBonded(c.Atom, b); };
    const auto hasEnd = [&](TAtomType type) { return tables.TypeOf(a) == type || tables.TypeOf(b) == type; };

    if (tables.AreBonded(a, b))
        return ThreeRing;
    if (std::ranges::any_of(tables.NeighboursOf(a), closesFourRing))
        return FourRing;

    const TAtomType type = tables.TypeOf(vertex);
    if (TTypeSet{C2, CR, Nim, Npy, Nitr, Ofur, Sar, Nprl}.Has(type))
        return Trigonal;
    if (TTypeSet{C1, CC, Nazd}.Has(type))
        return Linear;
    if (type == O3 || type == Nam)
        return hasEnd(C2) || hasEnd(CR) ? WideHeteroatom : hasEnd(H) ? NarrowHeteroatom : TetrahedralHeteroatom;
    if (type == S22)
        return hasEnd(H) ? Thiol : NarrowHeteroatom;
    if (type == S24 || type == S44)
        return WideHeteroatom;
    if (type == S34 || type == S46)
        return NarrowHeteroatom;
    return type == S66 ? Octahedral : TetrahedralCarbon;
}

} // namespace

const TBendParameters& BendParameters(int bendClass)
{
    return Classes[bendClass - 1];
}

void AssignBendClasses(TWorkTables& tables)
{
    for (TAngleRecord& angle : tables.AngleTable)
        angle.BendClass = BendClassOf(tables, angle.Atoms[0], angle.Atoms[1], angle.Atoms[2]);
}

} // namespace qor::optimise3d
