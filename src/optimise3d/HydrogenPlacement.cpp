#include "optimise3d/HydrogenPlacement.h"

#include "optimise3d/forcefield/WireFrame.h"

namespace qor::optimise3d {
namespace {

using enum TAtomType;

/// Numbered by the directions that the shape has for bonds and lone pairs.
enum class TShape
{
    Linear = 2,
    Trigonal = 3,
    Tetrahedral = 4
};

/// The angle from the x axis, up to a full turn.
double Azimuth(double x, double y)
{
    constexpr double FullTurn = 6.28319;
    if (x == 0 && y == 0)
        return 0;
    const double angle = ArcCosine(x / std::hypot(x, y));
    return y < 0 ? FullTurn - angle : angle;
}

/// Axes of which the third points along a bond.
class TBondFrame
{
public:
    explicit TBondFrame(TVector bond)
    {
        const double theta = ArcCosine(Unit(bond).Z);
        const double phi = Azimuth(bond.X, bond.Y);
        m_x = {std::cos(theta) * std::cos(phi), std::cos(theta) * std::sin(phi), -std::sin(theta)};
        m_y = {-std::sin(phi), std::cos(phi), 0};
    }

    TVector Offset(TVector local) const { return local.X * m_x + local.Y * m_y + local.Z * Cross(m_x, m_y); }
    /// How far the offset is turned about the bond.
    double TurnOf(TVector offset) const { return Azimuth(Dot(offset, m_x), Dot(offset, m_y)); }

private:
    TVector m_x;
    TVector m_y;
};

TShape ShapeOf(const TWorkTables& tables, int atom)
{
    const TAtomRow& row = tables.AtomRows[atom];
    const int ligands = row.Degree() + row.Hydrogens;
    if (ligands >= 4)
        return TShape::Tetrahedral;
    switch (row.Type) {
    case C1:
    case Ntry:
        return TShape::Linear;
    case C3:
        return row.Charge < 0 ? TShape::Tetrahedral : TShape::Trigonal;
    case Nam:
        return tables.HasNeighbourOfType(atom, {CR, Npy, C2, Nim}) ? TShape::Trigonal : TShape::Tetrahedral;
    case O3:
    case S22:
    case S34:
        return ligands == 3 ? TShape::Tetrahedral : TShape::Trigonal;
    default:
        return TShape::Trigonal;
    }
}

TVector NormalTo(TVector u, TVector v)
{
    return Unit(Cross(u, v), TBondFrame(u).Offset({0, 1, 0}));
}

/// The direction away from two bonds, in their plane.
TVector AwayFromMidpoint(TVector u, TVector v)
{
    return Unit(-(u + v), TBondFrame(u).Offset({1, 0, 0}));
}

TVector AwayFromCentroid(const TVectors& bonds)
{
    return Unit(-(bonds[0] + bonds[1] + bonds[2]), NormalTo(bonds[0], bonds[1]));
}

TVectors TetrahedralPair(TVector u, TVector v)
{
    const TVector outwards = std::cos(0.955568) * AwayFromMidpoint(u, v);
    const TVector sideways = std::cos(0.615229) * NormalTo(u, v);
    return {outwards + sideways, outwards - sideways};
}

TVectors TetrahedralStar(TVector bond)
{
    const TBondFrame frame(bond);
    return {frame.Offset({0.943, 0, -0.333}), frame.Offset({-0.471, 0.817, -0.333}),
            frame.Offset({-0.471, -0.817, -0.333})};
}

/// The turn about its only bond at which the atom's first hydrogen eclipses the last substituent of the other end.
double EclipsedTurn(const TWorkTables& tables, int atom, const TBondFrame& frame)
{
    constexpr double QuarterTurn = 1.570797;
    const TCumuleneChain chain = FollowCumuleneChain(tables, atom, tables.NeighboursOf(atom).front().Atom);
    double turn = 0;
    for (const TRowNeighbour& substituent : tables.NeighboursOf(chain.FarEnd))
        if (substituent.Atom != chain.LastLink)
            turn = frame.TurnOf(tables.Coordinates[substituent.Atom] - tables.Coordinates[chain.FarEnd]);
    return chain.Length % 2 == 1 ? turn + QuarterTurn : turn;
}

TVectors TrigonalPair(const TWorkTables& tables, int atom, TVector bond)
{
    const TBondFrame frame(bond);
    const double turn = EclipsedTurn(tables, atom, frame);
    const double x = 0.866 * std::cos(turn);
    const double y = 0.866 * std::sin(turn);
    return {frame.Offset({x, y, -0.5}), frame.Offset({-x, -y, -0.5})};
}

/// The offsets from the atom at which its shape has room.
TVectors FreePlaces(const TWorkTables& tables, int atom)
{
    TVectors bonds;
    for (const TRowNeighbour& neighbour : tables.NeighboursOf(atom))
        bonds.push_back(tables.Coordinates[neighbour.Atom] - tables.Coordinates[atom]);
    const TShape shape = ShapeOf(tables, atom);
    if (bonds.empty() || std::ssize(bonds) >= static_cast<int>(shape))
        return {};

    if (shape == TShape::Linear)
        return {-bonds[0]};
    if (shape == TShape::Trigonal)
        return bonds.size() == 1 ? TrigonalPair(tables, atom, bonds[0])
                                 : TVectors{AwayFromMidpoint(bonds[0], bonds[1])};
    if (bonds.size() == 1)
        return TetrahedralStar(bonds[0]);
    return bonds.size() == 2 ? TetrahedralPair(bonds[0], bonds[1]) : TVectors{AwayFromCentroid(bonds)};
}

} // namespace

void PlaceImplicitHydrogens(TWorkTables& tables, int atom)
{
    for (const TVector offset : FreePlaces(tables, atom))
        if (tables.AtomRows[atom].Hydrogens > 0)
            tables.AppendHydrogen(atom, tables.Coordinates[atom] + offset);
}

} // namespace qor::optimise3d
