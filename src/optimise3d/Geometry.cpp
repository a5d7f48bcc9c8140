#include "optimise3d/Geometry.h"

#include <algorithm>

namespace qor::optimise3d {
namespace {

/// The three bonds of a dihedral angle and the normals of its two planes.
struct TDihedralFrame
{
    TDihedralFrame(TVector a, TVector b, TVector c, TVector d) : First(b - a), Axis(c - b), Last(d - c) {}

    bool HasPlanes() const
    {
        constexpr double SquaredSineInLine = 2e-9;
        const double limit = SquaredSineInLine * Dot(Axis, Axis);
        return Dot(NearNormal, NearNormal) > limit * Dot(First, First) &&
               Dot(FarNormal, FarNormal) > limit * Dot(Last, Last);
    }

    TVector First;
    TVector Axis;
    TVector Last;
    TVector NearNormal = Cross(First, Axis);
    TVector FarNormal = Cross(Axis, Last);
};

double AngleBetween(TVector u, TVector v)
{
    const double lengths = std::sqrt(Dot(u, u) * Dot(v, v));
    return lengths > 0 ? ArcCosine(Dot(u, v) / lengths) * DegreesPerRadian : 0;
}

} // namespace

double ArcCosine(double cosine)
{
    constexpr double HalfTurn = 3.14159;
    const double x = std::clamp(cosine, -1.0, 1.0);
    if (x == 0)
        return HalfTurn / 2;
    return std::atan(std::sqrt(1 - x * x) / x) + (x < 0 ? HalfTurn : 0);
}

double BondAngle(TVector a, TVector vertex, TVector c)
{
    return AngleBetween(a - vertex, c - vertex);
}

double DihedralAngle(TVector a, TVector b, TVector c, TVector d)
{
    const TDihedralFrame frame(a, b, c, d);
    if (!frame.HasPlanes())
        return 0;
    const double angle = AngleBetween(frame.NearNormal, frame.FarNormal);
    return Dot(frame.First, frame.FarNormal) < 0 ? -angle : angle;
}

std::array<TVector, 3> BendGradient(TVector a, TVector vertex, TVector c)
{
    const TVector u = a - vertex;
    const TVector v = c - vertex;
    const double sine = Length(Cross(u, v));
    if (sine < Vanishing)
        return {};
    const double cosine = Dot(u, v);
    const TVector byA = (1 / sine) * (cosine / Dot(u, u) * u - v);
    const TVector byC = (1 / sine) * (cosine / Dot(v, v) * v - u);
    return {byA, -(byA + byC), byC};
}

// Taken from the normals rather than from the cosine, so that it holds at 0 and 180 degrees too.
std::array<TVector, 4> TorsionGradient(TVector a, TVector b, TVector c, TVector d)
{
    const TDihedralFrame frame(a, b, c, d);
    if (!frame.HasPlanes())
        return {};
    const double axisSquared = Dot(frame.Axis, frame.Axis);
    const double axisLength = std::sqrt(axisSquared);
    const TVector byA = -axisLength / Dot(frame.NearNormal, frame.NearNormal) * frame.NearNormal;
    const TVector byD = axisLength / Dot(frame.FarNormal, frame.FarNormal) * frame.FarNormal;
    const TVector lever =
        Dot(frame.Last, frame.Axis) / axisSquared * byD - Dot(frame.First, frame.Axis) / axisSquared * byA;
    return {byA, lever - byA, -lever - byD, byD};
}

} // namespace qor::optimise3d
