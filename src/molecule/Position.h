#pragma once

namespace qor::molecule {

/// The length of a bond in molfiles.
inline constexpr double StandardMolFileBond = 1.33;

/// Where an atom is drawn; y points down.
struct TPosition2D
{
    float X = 0;
    float Y = 0;

    friend constexpr bool operator==(TPosition2D, TPosition2D) = default;
};

/// Where an atom is in space; y points down and z at the viewer.
struct TPosition
{
    float X = 0;
    float Y = 0;
    float Z = 0;

    friend constexpr bool operator==(TPosition, TPosition) = default;
};

} // namespace qor::molecule
