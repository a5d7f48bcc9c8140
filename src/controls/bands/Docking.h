#pragma once

#include "platform/gui/Messages.h"

namespace qor::controls {

/// The edge of the free rectangle at which a band lies.
enum class TEdge
{
    Top,
    Bottom,
    Left,
    Right
};

/// Cuts a strip off the rectangle and answers it.
TRect TakeBand(TRect& free, TEdge edge, int thickness);

/// The rectangle of a WM_DOCK.
inline TRect& FreeRectOf(const gui::TMessage& message)
{
    return *gui::PointerFromParam<TRect>(message.LParam);
}

} // namespace qor::controls
