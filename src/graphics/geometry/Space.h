#pragma once

#include "graphics/geometry/Numbers.h"

// Atom coordinates in three dimensions.
namespace qor::graphics {

struct TRPoint3D
{
    float X = 0;
    float Y = 0;
    float Z = 0;

    friend constexpr bool operator==(const TRPoint3D&, const TRPoint3D&) = default;
};

/// Far outside every drawing; it marks absent coordinates.
inline constexpr float FarAway = 2147483648.0F;

inline constexpr TRPoint3D UndefinedPoint3D{-FarAway, -FarAway, -FarAway};

/// Starts inside out and grows to cover the points that it is shown.
struct TRBox3D
{
    float MinX = FarAway;
    float MinY = FarAway;
    float MaxX = -FarAway;
    float MaxY = -FarAway;
    float MinZ = FarAway;
    float MaxZ = -FarAway;
};

constexpr void SetUndefinedPoint3D(TRPoint3D& point)
{
    point = UndefinedPoint3D;
}
constexpr void ResetBounds3D(TRBox3D& box)
{
    box = {};
}
constexpr bool Bounds3DSet(const TRBox3D& box)
{
    return box.MaxX > -FarAway;
}
void ExtendBounds3D(TRBox3D& box, const TRPoint3D& point);

/// UndefinedPoint3D while the box is not set.
TRPoint3D Bounds3DCentre(const TRBox3D& box);

float Distance3D(const TRPoint3D& a, const TRPoint3D& b);

/// What CosAtVertex3D answers when a ray has no length.
inline constexpr float NoCosine = 10;

/// The cosine of the angle between the rays vertex->p and vertex->q.
float CosAtVertex3D(const TRPoint3D& p, const TRPoint3D& vertex, const TRPoint3D& q);

/// About the z axis, a positive angle turns the way RotatePointAbout does. The point stays when a and b coincide.
void RotateAboutAxis(const TRPoint3D& a, const TRPoint3D& b, TRPoint3D& point, float radians);
void HalfTurnAboutAxis(const TRPoint3D& a, const TRPoint3D& b, TRPoint3D& point);

} // namespace qor::graphics
