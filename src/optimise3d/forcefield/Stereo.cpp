#include "optimise3d/forcefield/Stereo.h"

namespace qor::optimise3d {
namespace {

using enum TAtomType;

/// Three bonds of length 1 span 0.77 at a tetrahedral centre.
constexpr double ClearVolume = 0.3;
constexpr double AmbiguousVolume = 0.01;

double Depth(TStereoMark mark)
{
    return mark == TStereoMark::Up ? -1 : mark == TStereoMark::Down ? 1 : 0;
}

bool HoldsItsHandedness(const TAtomRow& row)
{
    return row.Degree() == 4 ? TTypeSet{C3, Nam, S34, S46}.Has(row.Type)
                             : row.Degree() == 3 && TTypeSet{C3, S34, S44}.Has(row.Type);
}

TVectors BondDirections(const TWorkTables& tables, int centre)
{
    TVectors directions;
    for (const TRowNeighbour& neighbour : tables.NeighboursOf(centre))
        directions.push_back(Unit(tables.Coordinates[neighbour.Atom] - tables.Coordinates[centre]));
    return directions;
}

/// Of three or four bonds; it has the sign of the centre's first improper angle.
double SignedVolume(const TVectors& bonds, TVector centre = {})
{
    const TVector apex = bonds.size() == 4 ? bonds[3] : centre;
    return Dot(bonds[0] - apex, Cross(bonds[1] - apex, bonds[2] - apex));
}

double VolumeByWedges(const TAtomRow& row, TVectors bonds)
{
    // Two plain bonds drawn in line count as bent towards the wedge.
    constexpr double Lean = 0.02;
    TVector centre;
    for (std::size_t i = 0; i < bonds.size(); ++i) {
        const double depth = Depth(row.Neighbours[i].Mark);
        bonds[i] = Unit({bonds[i].X, bonds[i].Y, 0});
        centre -= Lean * std::abs(depth) * bonds[i];
        bonds[i].Z = depth;
    }
    return SignedVolume(bonds, centre);
}

/// A ring of fewer than eight atoms settles the configuration of a double bond by itself.
bool IsInSmallRing(const TWorkTables& tables, int b, int c)
{
    constexpr int LargestSmallRing = 7;
    std::vector<int> atomsOnPath(tables.AtomCount());
    atomsOnPath[b] = 1;
    std::vector<int> reached{b};
    for (std::size_t next = 0; next < reached.size() && atomsOnPath[reached[next]] < LargestSmallRing; ++next) {
        const int atom = reached[next];
        for (const TRowNeighbour& neighbour : tables.NeighboursOf(atom))
            if (atomsOnPath[neighbour.Atom] == 0 && !(atom == b && neighbour.Atom == c)) {
                atomsOnPath[neighbour.Atom] = atomsOnPath[atom] + 1;
                reached.push_back(neighbour.Atom);
            }
    }
    return atomsOnPath[c] != 0;
}

bool IsAboutStereoDoubleBond(const TWorkTables& tables, const TTorsionRecord& torsion)
{
    constexpr TTypeSet Trigonal{C2, Nim};
    const auto [a, b, c, d] = torsion.Atoms;
    return tables.BondOrderBetween(b, c) == TBondOrder::Double && Trigonal.Has(tables.TypeOf(b)) &&
           Trigonal.Has(tables.TypeOf(c)) && !IsInSmallRing(tables, b, c);
}

/// Whether the first atom stands off the axis b-c, on a side that it shares with no other neighbour of b.
bool HasOwnSide(const TWorkTables& tables, int a, int b, int c)
{
    constexpr double LeastSine = 0.1;
    const TVectors& at = tables.Coordinates;
    const auto side = [&](int atom) { return Cross(Unit(at[atom] - at[b]), Unit(at[c] - at[b])); };
    return Length(side(a)) > LeastSine && std::ranges::none_of(tables.NeighboursOf(b), [&](const TRowNeighbour& other) {
               return other.Atom != a && other.Atom != c && Dot(side(other.Atom), side(a)) > 0;
           });
}

bool IsCis(const TWorkTables& tables, const std::array<int, 4>& atoms)
{
    return std::abs(tables.Dihedral(atoms)) < 90;
}

} // namespace

int WedgeChirality(const TWorkTables& tables, int centre)
{
    const TAtomRow& row = tables.AtomRows[centre];
    const auto isWedge = [](const TRowNeighbour& neighbour) { return neighbour.Mark != TStereoMark::None; };
    if (!HoldsItsHandedness(row) || std::ranges::none_of(row.Neighbours, isWedge))
        return 0;
    const TVectors bonds = BondDirections(tables, centre);
    double volume = SignedVolume(bonds);
    if (std::abs(volume) < ClearVolume)
        volume = VolumeByWedges(row, bonds);
    return std::abs(volume) < AmbiguousVolume ? 0 : volume > 0 ? 1 : -1;
}

void LiftWedgedAtoms(TWorkTables& tables, double shareOfBond)
{
    TVectors& at = tables.Coordinates;
    for (int centre = 0; centre < tables.AtomCount(); ++centre)
        for (const TRowNeighbour& neighbour : tables.NeighboursOf(centre))
            at[neighbour.Atom].Z += Depth(neighbour.Mark) * shareOfBond * AtomDistance(at[centre], at[neighbour.Atom]);
}

TDrawnIsomer::TDrawnIsomer(const TWorkTables& tables)
{
    for (const TTorsionRecord& torsion : tables.TorsionTable) {
        const auto [a, b, c, d] = torsion.Atoms;
        if (IsAboutStereoDoubleBond(tables, torsion) && HasOwnSide(tables, a, b, c) && HasOwnSide(tables, d, c, b))
            m_doubleBonds.push_back({torsion.Atoms, IsCis(tables, torsion.Atoms)});
    }
}

bool TDrawnIsomer::IsKeptBy(const TWorkTables& tables) const
{
    for (int centre = 0; centre < std::ssize(tables.ChiralitySigns); ++centre)
        if (const int sign = tables.ChiralitySigns[centre];
            sign != 0 && sign * SignedVolume(BondDirections(tables, centre)) < ClearVolume)
            return false;
    return std::ranges::all_of(m_doubleBonds,
                               [&](const TDoubleBond& bond) { return IsCis(tables, bond.Atoms) == bond.Cis; });
}

} // namespace qor::optimise3d
