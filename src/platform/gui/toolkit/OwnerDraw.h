#pragma once

#include "platform/gui/Messages.h"

class QPainter;

namespace qor::gui {

/// Has the control's parent draw `item.Rect`, and copies that to the widget. Fills in the control, its id and the DC.
void PaintOwnerDrawn(HWND window, DRAWITEMSTRUCT item, QPainter& painter);

/// Sends an owner-draw record to the parent, or for a control without one to itself.
void SendToOwner(HWND window, unsigned message, const void* record);

} // namespace qor::gui
