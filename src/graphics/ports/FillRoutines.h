#pragma once

#include "graphics/ports/StyleRecords.h"

#include <span>

// Devices know no gradient brushes. These routines fill a polygon, with bands of colour where the brush asks for it.
namespace qor::graphics {

using TFill = void(gui::HDC dc, const TGrBrushInfo& brush, std::span<const TPoint> points);
using TFillRoutine = TFill*;

TFill NoFill;
/// Fills with the selected brush and draws no outline.
TFill PlainFill;

// These lay their bands on device pixels and skip those outside the clip box.
TFill GradientLeftToRight;
TFill GradientRightToLeft;
TFill GradientTopToBottom;
TFill GradientBottomToTop;
TFill GradientTopLeft;
TFill GradientTopRight;
TFill GradientBottomLeft;
TFill GradientBottomRight;

// These stay in logical units, for metafiles and exported bitmaps.
TFill LogicalGradientLeftToRight;
TFill LogicalGradientRightToLeft;
TFill LogicalGradientTopToBottom;
TFill LogicalGradientBottomToTop;
TFill LogicalGradientTopLeft;
TFill LogicalGradientTopRight;
TFill LogicalGradientBottomLeft;
TFill LogicalGradientBottomRight;

enum class TGradientFamily
{
    Device,
    Logical
};

/// Null for a brush whose kind is only a marker.
TFillRoutine FillRoutineFor(const TGrBrushInfo& brush, TGradientFamily family);

struct TColorChannels
{
    int Red = 0;
    int Green = 0;
    int Blue = 0;
};

TColorChannels SplitColor(COLORREF colour);
COLORREF MakeColor(const TColorChannels& channels);

/// Moves the colour towards black (-128) or white (128) and returns the number of bands between the two.
int GradientEndColor(TColorChannels& colour, int amount);

} // namespace qor::graphics
