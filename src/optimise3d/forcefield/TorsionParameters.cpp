#include "optimise3d/forcefield/Parameters.h"

namespace qor::optimise3d {
namespace {

using enum TAtomType;

constexpr int NoTerm = 0;
constexpr int PlainSingleBond = 1;
constexpr int DoubleBond = 2;
constexpr int OddCumulene = 5;
constexpr int EvenCumulene = 6;

// barrier, multiplier, periodicity, phase
constexpr TTorsionParameters Classes[] = {
    {0.157, 9, 3, 0.0},     // 1
    {15.0, 4, 2, 1.5708},   // 2
    {0.01, 6, 6, 0.0},      // 3
    {10.0, 4, 2, 1.5708},   // 4
    {15.0, 4, 2, 3.141594}, // 5
    {15.0, 4, 2, 1.570797}, // 6
    {0.157, 6, 3, 1.5708},  // 7
    {0.157, 3, 3, 0.0},     // 8
    {1.0, 2, 2, 1.5708},    // 9
    {0.5, 2, 2, 0.0},       // 10
    {0.922, 2, 2, 0.0},     // 11
    {1.7, 2, 2, 0.0},       // 12
    {0.33, 3, 3, 0.0},      // 13
    {0.5, 4, 2, 1.5708},    // 14
    {0.5, 4, 2, 0.523599},  // 15
    {0.157, 6, 3, 0.0},     // 16
    {0.5, 4, 6, 1.5708},    // 17
    {0.157, 2, 3, 0.0},     // 18
    {0.157, 4, 3, 0.0},     // 19
    {3.0, 4, 2, 1.5708},    // 20
    {0.157, 3, 3, 1.5708},  // 21
    {0.5, 1, 2, 1.5708},    // 22
    {0.157, 2, 3, 1.5708},  // 23
    {1.0, 1, 2, 1.5708},    // 24
    {0.5, 2, 2, 1.5708},    // 25
};

struct TSingleBondClass
{
    int Class;
    std::initializer_list<std::array<TAtomType, 2>> Bonds; ///< In either direction.
};

// clang-format off
const TSingleBondClass SingleBonds[] = {
    {3, {{C3, CR}, {C3, Nitr}, {CR, O3}, {CR, S22}, {CR, S46}, {O3, Npy}, {O3, Nitr}, {O3, Ofur}, {O3, Sar},
        {S22, Npy}, {S22, Nitr}, {S22, Ofur}, {S22, Sar}, {S34, Npy}, {S34, Nitr}, {S34, Ofur}, {S34, Sar}, {S46, Npy},
        {S46, Nitr}, {S46, Ofur}, {S46, Sar}, {Nam, Nitr}}},
    {7, {{C3, C2}, {C2, S46}}},
    {8, {{C3, O3}, {O3, S46}}},
    {9, {{H, Nprl}, {C3, Nprl}, {C2, O3}, {C2, S22}, {C2, Nim}, {C2, Nprl}, {CR, Nim}, {CR, Nprl}, {CC, Nprl},
        {F, Nprl}, {Cl, Nprl}, {Br, Nprl}, {I, Nprl}, {O3, Nprl}, {S22, Nprl}, {S24, Nprl}, {S34, Nprl}, {S46, Nprl},
        {Nam, Nprl}, {Nim, Npy}, {Nim, Ofur}, {Nim, Sar}, {Nim, Nprl}, {Nitr, Nprl}}},
    {10, {{O3, O3}}},
    {11, {{O3, S22}}},
    {12, {{S22, S22}}},
    {13, {{C3, S22}, {S22, S46}}},
    {14, {{C2, C2}, {C2, Nitr}, {CR, Nitr}, {Nitr, Nitr}}},
    {15, {{C2, CR}, {C2, Npy}, {C2, Ofur}, {C2, Sar}, {CR, CR}, {CR, Npy}, {CR, Ofur}, {CR, Sar}, {Npy, Npy},
        {Npy, Ofur}, {Npy, Sar}, {Npy, Nprl}, {Ofur, Ofur}, {Ofur, Sar}, {Ofur, Nprl}, {Sar, Sar}, {Sar, Nprl},
        {Nprl, Nprl}}},
    {16, {{C3, S34}, {C3, Nam}, {S34, S46}, {S46, Nam}}},
    {17, {{C2, S34}, {CR, S34}}},
    {18, {{O3, S34}, {O3, Nam}, {S22, S34}, {S22, Nam}}},
    {19, {{S34, S34}, {S34, Nam}, {Nam, Nam}}},
    {20, {{C2, Nam}, {CR, Nam}, {Nam, Npy}, {Nam, Ofur}, {Nam, Sar}}},
    {21, {{C3, Nim}, {S46, Nim}}},
    {22, {{O3, Nim}, {S22, Nim}}},
    {23, {{S34, Nim}, {Nam, Nim}}},
    {24, {{Nim, Nim}}},
    {25, {{Nim, Nitr}}},
};
// clang-format on

int SingleBondClass(TAtomType b, TAtomType c)
{
    for (const TSingleBondClass& row : SingleBonds)
        for (const auto [first, second] : row.Bonds)
            if ((first == b && second == c) || (first == c && second == b))
                return row.Class;
    return PlainSingleBond;
}

int TorsionClassOf(const TWorkTables& tables, const TTorsionRecord& torsion)
{
    constexpr TTypeSet WithoutTorsion{C1, O2, S12, S44, S66, Ntry, Nazd};
    if (torsion.Kind == TTorsionKind::Excluded)
        return NoTerm;
    if (torsion.Kind != TTorsionKind::Ordinary)
        return torsion.Kind == TTorsionKind::OddCumulene ? OddCumulene : EvenCumulene;

    const TAtomType b = tables.TypeOf(torsion.Atoms[1]);
    const TAtomType c = tables.TypeOf(torsion.Atoms[2]);
    const TBondOrder order = tables.BondOrderBetween(torsion.Atoms[1], torsion.Atoms[2]);
    if (WithoutTorsion.Has(b) || WithoutTorsion.Has(c) || order == TBondOrder::Triple)
        return NoTerm;
    return order == TBondOrder::Single ? SingleBondClass(b, c) : DoubleBond;
}

} // namespace

const TTorsionParameters& TorsionParameters(int torsionClass)
{
    return Classes[torsionClass - 1];
}

void AssignTorsionClasses(TWorkTables& tables)
{
    for (TTorsionRecord& torsion : tables.TorsionTable)
        torsion.TorsionClass = TorsionClassOf(tables, torsion);
}

} // namespace qor::optimise3d
