#pragma once

#include "lib/core/RealPoint.h"
#include "platform/system/Points.h"

#include <span>
#include <vector>

// The small polygons around labels and bonds. A polygon is closed implicitly, and its edge e ends at vertex e.
// A fixed buffer of vertices that is not full ends at the first undefined point.
namespace qor::graphics {

/// The number of vertices in use in a fixed buffer.
int CountDefinedPoints(std::span<const TRPoint> buffer);

/// Fills a fixed buffer with as many of the points as fit, and answers how many those are.
/// Duplicates are a point that repeats the one before it and a last point that repeats the first.
int ToRealPolygon(std::span<const TPoint> points, std::span<TRPoint> buffer, bool removeDuplicates, bool reverse);

/// Keeps, at the front, the ends of the edges that have no vertex on their left as seen on the screen: for a
/// clockwise polygon, those on its convex hull. Answers how many vertices remain.
int KeepHullEdgeVertices(std::span<TRPoint> polygon);

/// The segments of a polyline, without those that have no length.
std::vector<TRRect> PolylineSegments(std::span<const TPoint> polyline);

/// Moves each end of a segment to where it crosses that end's outline, if it does.
void ClipSegmentBetweenOutlines(std::span<const TRRect> startOutline, std::span<const TRRect> endOutline,
                                TRRect& segment);

/// Where the corner goes when both its edges move by `distance` to their left as seen on the screen.
TRPoint OffsetCorner(TRPoint before, TRPoint corner, TRPoint after, float distance);

/// Moves the outline outward, or inward for a negative distance, whichever way round it runs.
void OffsetPolygon(std::span<TRPoint> polygon, float distance);

/// The outline grown by `distance`, with very sharp corners bevelled; empty for fewer than three vertices.
/// A counter-clockwise polygon is first reversed in place.
std::vector<TPoint> RoundedOffsetPolygon(std::span<TRPoint> polygon, float distance);

/// The common part of two convex polygons that run the same way round. Empty when there is none, and when the
/// boundaries touch in a way that leaves its outline open.
std::vector<TRPoint> PolygonIntersection(std::span<const TRPoint> a, std::span<const TRPoint> b);

} // namespace qor::graphics
