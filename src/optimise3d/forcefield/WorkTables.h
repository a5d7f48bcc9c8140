#pragma once

#include "optimise3d/Geometry.h"
#include "optimise3d/forcefield/AtomType.h"

#include <algorithm>
#include <vector>

namespace qor::optimise3d {

/// A vector for each atom: positions, a gradient or a search direction.
using TVectors = std::vector<TVector>;

/// Where a wedge says that the neighbour lies. The atom at its wide end has no mark.
enum class TStereoMark
{
    None,
    Up,
    Down
};

struct TRowNeighbour
{
    int Atom = 0;
    TBondOrder Order = TBondOrder::Single;
    TStereoMark Mark = TStereoMark::None;
};

struct TAtomRow
{
    int Degree() const { return static_cast<int>(Neighbours.size()); }

    TElementCode Element = TElementCode::Unknown;
    TAtomType Type = TAtomType::None;
    int Hydrogens = 0; ///< Those still to be placed.
    int Charge = 0;
    std::vector<TRowNeighbour> Neighbours;
};

struct TStretchParameters
{
    double Length = 1.53;
    double ForceConstant = 235.5;
};

struct TBondRecord
{
    int First = 0; ///< The lower index.
    int Second = 0;
    TBondOrder Order = TBondOrder::Single;
    TStretchParameters Stretch = {};
};

struct TAngleRecord
{
    std::array<int, 3> Atoms{}; ///< The vertex is in the middle.
    int BendClass = 0;
};

enum class TTorsionKind
{
    Excluded,
    Ordinary,
    OddCumulene, ///< Across an odd number of cumulated carbons.
    EvenCumulene
};

struct TTorsionRecord
{
    std::array<int, 4> Atoms{};
    TTorsionKind Kind = TTorsionKind::Ordinary;
    double Divisor = 1;   ///< How many torsions share the barrier.
    int TorsionClass = 0; ///< 0 for no term.
};

/// The centre, then three of its neighbours.
using TImproperRecord = std::array<int, 4>;
inline constexpr int ImpropersOfFourNeighbours = 6;
inline constexpr int ImpropersOfThreeNeighbours = 3;

/// The contact code of atoms that are one or two bonds apart.
inline constexpr std::uint8_t NoContact = 0;

/// All that one run works on. Atoms are indexed from 0.
struct TWorkTables
{
    int AtomCount() const { return static_cast<int>(AtomRows.size()); }
    TAtomType TypeOf(int atom) const { return AtomRows[atom].Type; }
    const std::vector<TRowNeighbour>& NeighboursOf(int atom) const { return AtomRows[atom].Neighbours; }

    TBondOrder BondOrderBetween(int a, int b) const
    {
        const auto found = std::ranges::find(NeighboursOf(a), b, &TRowNeighbour::Atom);
        return found == NeighboursOf(a).end() ? TBondOrder::None : found->Order;
    }
    bool AreBonded(int a, int b) const { return BondOrderBetween(a, b) != TBondOrder::None; }
    bool HasNeighbourOfType(int atom, TTypeSet types) const
    {
        return std::ranges::any_of(NeighboursOf(atom), [&](auto& other) { return types.Has(TypeOf(other.Atom)); });
    }
    double Dihedral(const std::array<int, 4>& atoms) const
    {
        const auto [a, b, c, d] = atoms;
        return DihedralAngle(Coordinates[a], Coordinates[b], Coordinates[c], Coordinates[d]);
    }

    /// Makes an atom of one of the parent's implicit hydrogens. The tables of terms do not follow.
    void AppendHydrogen(int parent, TVector position)
    {
        AtomRows[parent].Neighbours.push_back({AtomCount()});
        --AtomRows[parent].Hydrogens;
        AtomRows.push_back({.Element = TElementCode::Hydrogen, .Type = TAtomType::H, .Neighbours = {{parent}}});
        Coordinates.push_back(position);
    }

    std::vector<TAtomRow> AtomRows;
    TVectors Coordinates;

    std::vector<TBondRecord> BondTable;
    std::vector<TAngleRecord> AngleTable;
    std::vector<TTorsionRecord> TorsionTable;
    std::vector<TImproperRecord> ImproperTable; ///< Those of one centre follow each other.
    std::vector<std::uint8_t> ContactCodes;     ///< For the pairs (0, 1), (0, 2), ... (1, 2), (1, 3), ...
    /// For each atom the sign that its first improper angle must have; 0 where the drawing leaves it open.
    std::vector<int> ChiralitySigns;
};

} // namespace qor::optimise3d
