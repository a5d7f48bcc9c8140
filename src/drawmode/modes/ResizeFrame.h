#pragma once

#include "document/editing/GrBaseHandler.h"

namespace qor::drawmode {

/// Where a handle belongs on a frame; the centre for `Body` and `None`.
TRPoint HandlePoint(const TRRect& frame, document::TObjectHandle handle);
/// From the centre towards the handle; -1, 0 or 1 on each axis.
TPoint HandleDirection(document::TObjectHandle handle);
bool IsCornerHandle(document::TObjectHandle handle);

/// The frame that results when the handle's point of `start` is dragged to `point`; it is inside out when mirrored.
/// Ctrl keeps the centre in place. Shift frees a corner from the proportions, and moves an edge in steps of 5 %.
TRRect ComputeResizeFrame(const TRRect& start, document::TObjectHandle handle, TRPoint point, int keys);

} // namespace qor::drawmode
