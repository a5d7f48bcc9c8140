#pragma once

#include <array>
#include <cmath>

namespace qor::optimise3d {

// The force field's parameters were fitted with these roundings.
inline constexpr double RadiansPerDegree = 0.0174533;
inline constexpr double DegreesPerRadian = 57.2958;

/// A length, or a product of lengths, that is too small to divide by.
inline constexpr double Vanishing = 1e-12;

/// In ångström. On the page x points right, y down and z away from the viewer.
struct TVector
{
    double X = 0;
    double Y = 0;
    double Z = 0;

    friend constexpr TVector operator+(TVector a, TVector b) { return {a.X + b.X, a.Y + b.Y, a.Z + b.Z}; }
    friend constexpr TVector operator-(TVector a, TVector b) { return {a.X - b.X, a.Y - b.Y, a.Z - b.Z}; }
    friend constexpr TVector operator*(double factor, TVector a) { return {factor * a.X, factor * a.Y, factor * a.Z}; }
    constexpr TVector operator-() const { return {-X, -Y, -Z}; }
    constexpr TVector& operator+=(TVector other) { return *this = *this + other; }
    constexpr TVector& operator-=(TVector other) { return *this = *this - other; }
};

constexpr double Dot(TVector a, TVector b)
{
    return a.X * b.X + a.Y * b.Y + a.Z * b.Z;
}

constexpr TVector Cross(TVector a, TVector b)
{
    return {a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X};
}

inline double Length(TVector a)
{
    return std::sqrt(Dot(a, a));
}

/// The vector at length 1, or `fallback` when it has no direction.
inline TVector Unit(TVector a, TVector fallback = {})
{
    const double length = Length(a);
    return length > Vanishing ? (1 / length) * a : fallback;
}

inline double AtomDistance(TVector a, TVector b)
{
    return Length(b - a);
}

/// In radians; a cosine beyond 1 or -1 counts as that.
double ArcCosine(double cosine);
/// In degrees.
double BondAngle(TVector a, TVector vertex, TVector c);
/// In degrees, positive when b-a turns clockwise onto c-d as seen from b. 0 when three of the atoms are in line.
double DihedralAngle(TVector a, TVector b, TVector c, TVector d);

// The derivatives of the two angles, in radians, by each position. Zero where the angle has no plane.

std::array<TVector, 3> BendGradient(TVector a, TVector vertex, TVector c);
std::array<TVector, 4> TorsionGradient(TVector a, TVector b, TVector c, TVector d);

} // namespace qor::optimise3d
