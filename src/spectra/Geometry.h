#pragma once

#include "lib/core/RealPoint.h"
#include "platform/system/Points.h"

namespace qor::spectra {

/// Rounds half away from zero. Stored data can map to anywhere, so the result is kept far outside the page but small
/// enough to add and subtract; NaN gives 0.
int RoundToUnits(double x);
TPoint RoundRealPoint(TRPoint point);
TRect RoundRealRect(const TRRect& rect);

/// The rectangle between two corners, with its sides in order.
TRect SpannedRect(TPoint a, TPoint b);

/// Cuts the segment to its part inside the rectangle. False, with the ends unchanged, when there is none.
bool ClipSegmentToRect(const TRect& rect, TPoint& p, TPoint& q);
/// A quick test: a segment that passes near a corner counts too.
bool SegmentTouchesRect(TPoint p, TPoint q, const TRect& rect);

} // namespace qor::spectra
