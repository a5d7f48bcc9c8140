#pragma once

#include "platform/gui/Types.h"

class QEvent;
class QWidget;

namespace qor::gui {

/// The events of a window's widgets other than input: closing, moving, tooltips and drops. True swallows the event.
bool HandleWidgetEvent(HWND window, QWidget& receiver, QEvent& event);

} // namespace qor::gui
