#pragma once

#include "molecule/ElementCode.h"
#include "viewer3d/render/Palette.h"

namespace qor::viewer3d {

/// Entry 0 serves unknown symbols; the others follow the element table.
inline constexpr int ElementEntryCount = 121;
using TColourTable = std::array<TColour, ElementEntryCount>;
/// In hundredths of an ångström.
using TRadiusTable = std::array<std::uint16_t, ElementEntryCount>;
inline constexpr int SmallestRadiusEntry = 1, LargestRadiusEntry = 999;
inline constexpr double RadiusEntriesPerAngstrom = 100;

int EntryOf(molecule::TElementCode element);

/// Starts with the standard values.
struct TElementTables
{
    TElementTables();

    TColourTable Colours{};
    TRadiusTable Radii{};
};

/// What all models of the program share. Assigning `{}` restores it.
struct TDisplayDefaults
{
    TElementTables Elements;  ///< of a new model
    float BallFactor = 0.25f; ///< the size of the balls among sticks, against that of space-filling ones
};

TDisplayDefaults& DisplayDefaults();

} // namespace qor::viewer3d
