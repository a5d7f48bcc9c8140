#pragma once

#include <cstdint>
#include <initializer_list>

namespace qor::optimise3d {

/// Each element is numbered as its first atom type.
enum class TElementCode
{
    Unknown = 0,
    Hydrogen = 1,
    Carbon = 3,
    Fluorine = 11,
    Chlorine = 12,
    Bromine = 13,
    Iodine = 14,
    Oxygen = 15,
    Sulfur = 17,
    Nitrogen = 24
};

/// The atom types of the force field. Those of sulfur are named after their neighbour count and valence.
enum class TAtomType
{
    None = 0,
    H = 1,
    C3 = 3, ///< Single bonds only.
    C2,     ///< One double bond.
    CR,     ///< Aromatic.
    C1,     ///< A triple bond.
    CC,     ///< Cumulated double bonds.
    F = 11,
    Cl,
    Br,
    I,
    O3, ///< Single bonds only.
    O2, ///< A double bond.
    S12,
    S22,
    S24,
    S34,
    S44,
    S46,
    S66,
    Nam,  ///< Amine.
    Nim,  ///< Imine.
    Npy,  ///< Aromatic, as in pyridine.
    Ntry, ///< Nitrile.
    Nazd, ///< Linear, as in the middle of an azide.
    Nitr, ///< Nitro.
    Ofur, ///< Aromatic.
    Sar,  ///< Aromatic.
    Nprl  ///< Aromatic, as in pyrrole.
};

enum class TBondOrder
{
    None,
    Single,
    Double,
    Triple,
    Aromatic
};

/// A set of enumerators below 64.
template <typename Enum>
class TEnumSet
{
public:
    constexpr TEnumSet(std::initializer_list<Enum> members)
    {
        for (const Enum member : members)
            m_bits |= Bit(member);
    }

    constexpr bool Has(Enum member) const { return (m_bits & Bit(member)) != 0; }

private:
    static constexpr std::uint64_t Bit(Enum member) { return std::uint64_t{1} << static_cast<int>(member); }

    std::uint64_t m_bits = 0;
};

using TTypeSet = TEnumSet<TAtomType>;

} // namespace qor::optimise3d
