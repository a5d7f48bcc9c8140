#include "graphics/geometry/Space.h"

#include "graphics/geometry/Angles.h"

#include <algorithm>
#include <cmath>

namespace qor::graphics {
namespace {

struct TVector3D
{
    double X = 0;
    double Y = 0;
    double Z = 0;

    static TVector3D Between(const TRPoint3D& from, const TRPoint3D& to)
    {
        return {double{to.X} - from.X, double{to.Y} - from.Y, double{to.Z} - from.Z};
    }

    bool IsZero() const { return std::max({std::abs(X), std::abs(Y), std::abs(Z)}) < Epsilon; }
    double Dot(const TVector3D& v) const { return X * v.X + Y * v.Y + Z * v.Z; }
    double Length() const { return std::sqrt(Dot(*this)); }
    TVector3D Cross(const TVector3D& v) const { return {Y * v.Z - Z * v.Y, Z * v.X - X * v.Z, X * v.Y - Y * v.X}; }
    TVector3D operator+(const TVector3D& v) const { return {X + v.X, Y + v.Y, Z + v.Z}; }
    TVector3D operator*(double factor) const { return {X * factor, Y * factor, Z * factor}; }

    TRPoint3D From(const TRPoint3D& origin) const
    {
        return {static_cast<float>(origin.X + X), static_cast<float>(origin.Y + Y), static_cast<float>(origin.Z + Z)};
    }
};

} // namespace

void ExtendBounds3D(TRBox3D& box, const TRPoint3D& point)
{
    const auto cover = [](float& low, float& high, float value) {
        low = RealMin(low, value);
        high = RealMax(high, value);
    };
    cover(box.MinX, box.MaxX, point.X);
    cover(box.MinY, box.MaxY, point.Y);
    cover(box.MinZ, box.MaxZ, point.Z);
}

TRPoint3D Bounds3DCentre(const TRBox3D& box)
{
    if (!Bounds3DSet(box))
        return UndefinedPoint3D;
    return {(box.MinX + box.MaxX) / 2, (box.MinY + box.MaxY) / 2, (box.MinZ + box.MaxZ) / 2};
}

float Distance3D(const TRPoint3D& a, const TRPoint3D& b)
{
    return static_cast<float>(TVector3D::Between(a, b).Length());
}

float CosAtVertex3D(const TRPoint3D& p, const TRPoint3D& vertex, const TRPoint3D& q)
{
    const TVector3D u = TVector3D::Between(vertex, p);
    const TVector3D v = TVector3D::Between(vertex, q);
    return u.IsZero() || v.IsZero() ? NoCosine : static_cast<float>(u.Dot(v) / (u.Length() * v.Length()));
}

void RotateAboutAxis(const TRPoint3D& a, const TRPoint3D& b, TRPoint3D& point, float radians)
{
    const TVector3D way = TVector3D::Between(a, b);
    if (way.IsZero())
        return;
    // Rodrigues' formula.
    const TVector3D axis = way * (1 / way.Length());
    const TVector3D arm = TVector3D::Between(a, point);
    const double cosine = std::cos(double{radians});
    const double sine = std::sin(double{radians});
    point = (arm * cosine + arm.Cross(axis) * sine + axis * (axis.Dot(arm) * (1 - cosine))).From(a);
}

void HalfTurnAboutAxis(const TRPoint3D& a, const TRPoint3D& b, TRPoint3D& point)
{
    RotateAboutAxis(a, b, point, static_cast<float>(Pi));
}

} // namespace qor::graphics
