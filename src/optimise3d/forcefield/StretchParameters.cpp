#include "optimise3d/forcefield/Parameters.h"

namespace qor::optimise3d {
namespace {

using enum TAtomType;

constexpr TBondOrder Single = TBondOrder::Single;
constexpr TBondOrder Double = TBondOrder::Double;
constexpr TBondOrder Triple = TBondOrder::Triple;
constexpr TBondOrder Aromatic = TBondOrder::Aromatic;
constexpr TEnumSet<TBondOrder> AnyOrder{Single, Double, Triple, Aromatic};

struct TPartner
{
    TTypeSet Types;
    TStretchParameters Stretch;
};

/// A bond is listed under the later of its two types.
struct TStretchRow
{
    TAtomType Type;
    TEnumSet<TBondOrder> Orders;
    std::initializer_list<TPartner> Partners;
};

constexpr TStretchParameters ToHydrogen{1.10, 330};
constexpr TStretchParameters Hydroxyl{0.96, 330};

// type, bond orders, then for each group of partners the length and, unless it is the usual one, the force constant
// clang-format off
const TStretchRow Rows[] = {
    {C2, {Single, Triple}, {{{C3}, {1.51}}, {{C2}, {1.47}}}},
    {C2, {Double, Aromatic}, {{{C3}, {1.51}}, {{C2}, {1.34, 600}}}},
    {CR, {Single, Triple}, {{{C3}, {1.51}}, {{C2, CR}, {1.47}}}},
    {CR, {Double, Aromatic}, {{{C3}, {1.51}}, {{C2, CR}, {1.38, 600}}}},
    {C1, {Single}, {{{C3}, {1.45}}, {{C2, CR}, {1.43}}, {{C1}, {1.38}}}},
    {C1, {Double, Aromatic}, {{{C3}, {1.45}}, {{C2, CR}, {1.43}}}},
    {C1, {Triple}, {{{C3}, {1.45}}, {{C2, CR}, {1.43}}, {{C1}, {1.21, 600}}}},
    {CC, {Single, Triple}, {{{C3}, {1.51}}, {{C2, CR}, {1.47}}, {{CC}, {1.36, 600}}}},
    {CC, {Double, Aromatic}, {{{C3}, {1.51}}, {{C2, CR, CC}, {1.36, 600}}}},
    {F, AnyOrder, {{{C3}, {1.36}}, {{C2, CR}, {1.33}}, {{C1}, {1.27}}, {{F}, {1.28}}}},
    {Cl, AnyOrder, {{{C3}, {1.77}}, {{C2, CR}, {1.72}}, {{C1, F}, {1.63}}, {{Cl}, {1.98}}}},
    {Br, AnyOrder, {{{C3}, {1.94}}, {{C2, CR}, {1.88}}, {{C1}, {1.80}}, {{F}, {1.78}}, {{Cl}, {2.13}},
        {{Br}, {2.28}}}},
    {I, AnyOrder, {{{C3}, {2.15}}, {{C2, CR}, {2.09}}, {{C1}, {1.99}}, {{F}, {1.97}}, {{Cl}, {2.32}}, {{Br}, {2.47}},
        {{I}, {2.66}}}},
    {O3, AnyOrder, {{{C3}, {1.42, 400}}, {{C2, CR}, {1.36, 400}}, {{C1}, {1.31, 400}}, {{F}, {1.30, 400}},
        {{Cl}, {1.65, 400}}, {{Br}, {1.80, 400}}, {{I}, {1.99, 400}}, {{O3}, {1.48, 400}}}},
    {O2, AnyOrder, {{{C2, CR}, {1.21, 600}}, {{CC}, {1.16, 600}}}},
    {S12, {Double, Aromatic}, {{{C2, CR, CC}, {1.61, 600}}, {{O2}, {1.44, 600}}, {{S12}, {1.90, 600}}}},
    {S22, {Single}, {{{C3}, {1.81, 450}}, {{C2}, {1.73, 450}}, {{CR}, {1.75, 450}}, {{C1}, {1.68, 450}},
        {{F}, {1.56, 450}}, {{Cl}, {2.01, 450}}, {{Br}, {2.21, 450}}, {{I}, {2.37, 450}}, {{O3}, {1.66, 450}},
        {{S22}, {2.02, 450}}}},
    {S24, {Single, Triple}, {{{C3}, {1.81, 450}}, {{C2}, {1.73, 450}}, {{CR}, {1.75, 450}}, {{C1}, {1.68, 450}},
        {{F}, {1.56, 450}}, {{Cl}, {2.01, 450}}, {{Br}, {2.21, 450}}, {{I}, {2.37, 450}}, {{O3}, {1.66, 450}},
        {{S22}, {2.02, 450}}}},
    {S24, {Double, Aromatic}, {{{C2, CR, CC}, {1.61, 600}}, {{O2}, {1.44, 600}}, {{S12, S24}, {1.90, 600}}}},
    {S34, {Single}, {{{C3}, {1.81, 450}}, {{C2}, {1.73, 450}}, {{CR}, {1.75, 450}}, {{C1}, {1.68, 450}},
        {{F}, {1.56, 450}}, {{Cl}, {2.01, 450}}, {{Br}, {2.21, 450}}, {{I}, {2.37, 450}}, {{O3}, {1.66, 450}},
        {{S22, S34}, {2.02, 450}}}},
    {S34, {Double, Aromatic}, {{{C2, CR, CC}, {1.61, 600}}, {{O2}, {1.44, 600}}, {{S12, S24, S34}, {1.90, 600}}}},
    {S44, {Single}, {{{C3}, {1.81, 450}}, {{C2}, {1.73, 450}}, {{CR}, {1.75, 450}}, {{C1}, {1.68, 450}},
        {{F}, {1.56, 450}}, {{Cl}, {2.01, 450}}, {{Br}, {2.21, 450}}, {{I}, {2.37, 450}}, {{O3}, {1.66, 450}},
        {{S22, S34, S44}, {2.02, 450}}}},
    {S46, {Single}, {{{C3}, {1.81, 450}}, {{C2}, {1.73, 450}}, {{CR}, {1.75, 450}}, {{C1}, {1.68, 450}},
        {{F}, {1.56, 450}}, {{Cl}, {2.01, 450}}, {{Br}, {2.21, 450}}, {{I}, {2.37, 450}}, {{O3}, {1.66, 450}},
        {{S22, S34, S44, S46}, {2.02, 450}}}},
    {S46, {Double, Aromatic}, {{{C2, CR, CC}, {1.61, 600}}, {{O2}, {1.44, 600}}, {{S12, S24, S34, S46}, {1.90, 600}}}},
    {S66, {Single}, {{{C3}, {1.81, 450}}, {{C2}, {1.73, 450}}, {{CR}, {1.75, 450}}, {{C1}, {1.68, 450}},
        {{F}, {1.56, 450}}, {{Cl}, {2.01, 450}}, {{Br}, {2.21, 450}}, {{I}, {2.37, 450}}, {{O3}, {1.66, 450}},
        {{S22, S34, S44, S46, S66}, {2.02, 450}}}},
    {Nam, {Single}, {{{C3}, {1.47, 450}}, {{C2}, {1.38, 450}}, {{CR}, {1.41, 450}}, {{C1}, {1.30, 450}},
        {{F}, {1.37, 450}}, {{Cl}, {1.75, 450}}, {{Br}, {1.90, 450}}, {{I}, {2.09, 450}}, {{O3}, {1.46, 450}},
        {{S22, S34, S44, S46, S66}, {1.64, 450}}, {{Nam}, {1.42, 450}}}},
    {Nam, {Double}, {{{C3}, {1.47, 450}}, {{C2}, {1.38, 450}}, {{CR}, {1.41, 450}}, {{O3}, {1.46, 450}},
        {{O2}, {1.22, 600}}, {{S12, S24, S34, S46}, {1.58, 600}}, {{Nam}, {1.25, 600}}}},
    {Nam, {Triple, Aromatic}, {{{C3}, {1.47, 450}}, {{C2}, {1.38, 450}}, {{CR}, {1.41, 450}}, {{O3}, {1.46, 450}}}},
    {Nim, {Single}, {{{C3, C2, CR}, {1.47}}, {{C1}, {1.30, 450}}, {{CC}, {1.30, 600}}, {{F}, {1.37, 450}},
        {{Cl}, {1.75, 450}}, {{Br}, {1.90, 450}}, {{I}, {2.09, 450}}, {{O3}, {1.33, 450}},
        {{S22, S34, S44, S46, S66}, {1.64, 450}}, {{Nam, Nim}, {1.42, 450}}}},
    {Nim, {Double}, {{{C3, C1}, {1.47}}, {{C2, CR, CC}, {1.30, 600}}, {{O3}, {1.33, 450}}, {{O2}, {1.22, 600}},
        {{S12, S24, S34, S46}, {1.58, 600}}, {{Nam, Nim}, {1.25, 600}}}},
    {Nim, {Triple}, {{{C3, C2, CR, C1}, {1.47}}, {{CC}, {1.30, 600}}, {{O3}, {1.33, 450}}}},
    {Nim, {Aromatic}, {{{C3, C1}, {1.47}}, {{C2, CR, CC}, {1.30, 600}}, {{O3}, {1.33, 450}}}},
    {Npy, {Single}, {{{CR}, {1.47}}, {{C1}, {1.30, 450}}, {{F}, {1.37, 450}}, {{Cl}, {1.75, 450}}, {{Br}, {1.90, 450}},
        {{I}, {2.09, 450}}, {{S22, S34, S44, S46, S66}, {1.64, 450}}, {{Nam, Nim, Npy}, {1.42, 450}}}},
    {Npy, {Double}, {{{CR}, {1.38, 600}}, {{O2}, {1.22, 600}}, {{S12, S24, S34, S46}, {1.58, 600}},
        {{Nam, Nim, Npy}, {1.25, 600}}}},
    {Npy, {Triple}, {{{CR}, {1.47}}, {{Npy}, {1.30, 600}}}},
    {Npy, {Aromatic}, {{{CR}, {1.38, 600}}, {{Npy}, {1.30, 600}}}},
    {Ntry, {Single}, {{{C1}, {1.30, 450}}, {{F}, {1.37, 450}}, {{Cl}, {1.75, 450}}, {{Br}, {1.90, 450}},
        {{I}, {2.09, 450}}, {{S22, S34, S44, S46, S66}, {1.64, 450}}, {{Nam, Nim, Npy, Ntry}, {1.42, 450}}}},
    {Ntry, {Double}, {{{C1}, {1.16, 600}}, {{O2}, {1.22, 600}}, {{S12, S24, S34, S46}, {1.58, 600}},
        {{Nam, Nim, Npy, Ntry}, {1.25, 600}}}},
    {Ntry, {Triple, Aromatic}, {{{C1}, {1.16, 600}}, {{Ntry}, {1.13, 600}}}},
    {Nazd, {Single}, {{{C1}, {1.30, 450}}, {{F}, {1.37, 450}}, {{Cl}, {1.75, 450}}, {{Br}, {1.90, 450}},
        {{I}, {2.09, 450}}, {{S22, S34, S44, S46, S66}, {1.64, 450}}, {{Nam, Nim, Npy, Ntry, Nazd}, {1.42, 450}}}},
    {Nazd, {Double}, {{{O2}, {1.22, 600}}, {{S12, S24, S34, S46}, {1.58, 600}},
        {{Nam, Nim, Npy, Ntry, Nazd}, {1.25, 600}}}},
    {Nitr, {Single}, {{{C3}, {1.50}}, {{C2}, {1.47}}, {{CR}, {1.47, 450}}, {{C1}, {1.30, 450}}, {{CC}, {1.34, 600}},
        {{F}, {1.37, 450}}, {{Cl}, {1.75, 450}}, {{Br}, {1.90, 450}}, {{I}, {2.09, 450}}, {{O3}, {1.26}},
        {{S22, S34, S44, S46, S66}, {1.64, 450}}, {{Nam, Nim, Npy, Ntry, Nazd, Nitr}, {1.42, 450}}}},
    {Nitr, {Double}, {{{C3}, {1.50}}, {{C2, CC}, {1.34, 600}}, {{CR}, {1.47, 450}}, {{O3}, {1.26}},
        {{O2}, {1.22, 600}}, {{S12, S24, S34, S46}, {1.58, 600}}, {{Nam, Nim, Npy, Ntry, Nazd, Nitr}, {1.25, 600}}}},
    {Nitr, {Triple}, {{{C3}, {1.50}}, {{C2}, {1.47}}, {{CR}, {1.47, 450}}, {{CC}, {1.34, 600}}, {{O3}, {1.26}}}},
    {Nitr, {Aromatic}, {{{C3}, {1.50}}, {{C2, CC}, {1.34, 600}}, {{CR}, {1.47, 450}}, {{O3}, {1.26}}}},
    {Ofur, {Single}, {{{C3}, {1.42, 400}}, {{C2, CR}, {1.36, 400}}, {{C1}, {1.31, 400}}, {{F}, {1.30, 400}},
        {{Cl}, {1.65, 400}}, {{Br}, {1.80, 400}}, {{I}, {1.99, 400}}, {{O3, O2, Ofur}, {1.48, 400}},
        {{S22, S34, S44, S46, S66}, {1.66, 450}}, {{Nam, Nim, Npy, Ntry, Nazd, Nitr}, {1.46, 450}}}},
    {Ofur, {Double, Aromatic}, {{{C2, CR}, {1.21, 600}}, {{CC, O2, Ofur}, {1.16, 600}},
        {{S22, S34, S44, S46, S66}, {1.44, 600}}, {{Nam, Nim, Npy, Ntry, Nazd, Nitr}, {1.22, 600}}}},
    {Sar, {Single}, {{{C3}, {1.81, 450}}, {{C2}, {1.73, 450}}, {{CR}, {1.75, 450}}, {{C1}, {1.68, 450}},
        {{F}, {1.51, 450}}, {{Cl}, {2.01, 450}}, {{Br}, {2.21, 450}}, {{I}, {2.37, 450}},
        {{O3, O2, Ofur}, {1.66, 400}}, {{S22, S34, S44, S46, S66, Sar}, {2.02, 450}},
        {{Nam, Nim, Npy, Ntry, Nazd, Nitr}, {1.64, 450}}}},
    {Sar, {Double, Aromatic}, {{{C2, CR, CC}, {1.61, 600}}, {{O2, Ofur}, {1.44, 600}},
        {{S22, S34, S44, S46, S66, Sar}, {1.90, 600}}, {{Nam, Nim, Npy, Ntry, Nazd, Nitr}, {1.58, 600}}}},
    {Nprl, {Single}, {{{C3, C2, CR}, {1.47, 450}}, {{C1}, {1.30, 450}}, {{F}, {1.37, 450}}, {{Cl}, {1.75, 450}},
        {{Br}, {1.90, 450}}, {{I}, {2.09, 450}}, {{O3, O2, Ofur}, {1.33, 450}},
        {{S22, S34, S44, S46, S66, Sar}, {1.64, 450}}, {{Nam, Nim, Npy, Ntry, Nazd, Nitr, Nprl}, {1.42, 450}}}},
    {Nprl, {Double, Aromatic}, {{{C2, CR, CC}, {1.34, 600}}, {{O2, Ofur}, {1.22, 600}},
        {{S22, S34, S44, S46, S66, Sar}, {1.58, 600}}, {{Nam, Nim, Npy, Ntry, Nazd, Nitr, Nprl}, {1.25, 600}}}},
};
// clang-format on

TStretchParameters StretchBetween(TAtomType earlier, TAtomType later, TBondOrder order)
{
    if (earlier == H)
        return later == O3 ? Hydroxyl : ToHydrogen;
    for (const TStretchRow& row : Rows)
        if (row.Type == later && row.Orders.Has(order))
            for (const TPartner& partner : row.Partners)
                if (partner.Types.Has(earlier))
                    return partner.Stretch;
    return {};
}

} // namespace

void AssignStretchParameters(TWorkTables& tables)
{
    for (TBondRecord& bond : tables.BondTable) {
        const auto [earlier, later] = std::minmax({tables.TypeOf(bond.First), tables.TypeOf(bond.Second)});
        bond.Stretch = StretchBetween(earlier, later, bond.Order);
    }
}

} // namespace qor::optimise3d
