#pragma once

#include "graphics/ports/StyleRecords.h"

#include <functional>
#include <span>
#include <vector>

// Devices dash only hairlines. These routines stroke with the selected pen and make the dashes of wide ones.
namespace qor::graphics {

using TLineRoutine = void (*)(gui::HDC dc, const TGrPenInfo& pen, std::span<const TPoint> points);

void NoLine(gui::HDC dc, const TGrPenInfo& pen, std::span<const TPoint> points);
void PlainPolyline(gui::HDC dc, const TGrPenInfo& pen, std::span<const TPoint> points);
void DashLine(gui::HDC dc, const TGrPenInfo& pen, std::span<const TPoint> points);
void DotLine(gui::HDC dc, const TGrPenInfo& pen, std::span<const TPoint> points);
void DashDotLine(gui::HDC dc, const TGrPenInfo& pen, std::span<const TPoint> points);
void DashDotDotLine(gui::HDC dc, const TGrPenInfo& pen, std::span<const TPoint> points);

/// Null for a wide pen whose style is only a marker.
TLineRoutine LineRoutineFor(const TGrPenInfo& pen);

/// Visits every point of a digital line, both ends included.
void LineWalk(TPoint from, TPoint to, const std::function<void(TPoint)>& step);

// Figures as polygons, for the line and fill routines.
std::vector<TPoint> RectanglePoints(const TRect& rect);
std::vector<TPoint> RoundRectPoints(const TRect& rect, int radiusX, int radiusY);
std::vector<TPoint> EllipsePoints(const TRect& rect);
std::vector<TPoint> ArcPoints(const TRect& rect, TPoint start, TPoint end);

} // namespace qor::graphics
