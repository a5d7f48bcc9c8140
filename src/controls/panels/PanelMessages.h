#pragma once

// How the controls of a dialog, panel or page talk to it.

#include "platform/gui/Types.h"

#include <cstdint>

namespace qor::gui {
class TControl;
}

namespace qor::controls {

/// To a dialog or panel: the child in LParam has changed its size. Without one, a panel only fits itself.
inline constexpr unsigned WM_CHILDRESIZED = 0x465;
/// To the focused control of a panel: Enter was pressed.
inline constexpr unsigned WM_TAKETYPEDTEXT = 0x469;
/// From a panel edit (WParam: its id); it arrives as `ValueChanged`.
inline constexpr unsigned WM_VALUECHANGED = 0x4C8;
/// From a spin button to its edit; WParam is the number of steps.
inline constexpr unsigned WM_STEPUP = 0x4C9, WM_STEPDOWN = 0x4CA;
/// From a control of the structure pages: its value is to be read. WParam: its id; LParam: a `TEditEvent`.
inline constexpr unsigned WM_VALUEEDITED = 1227;
/// Posted to the main window when the active panel rolls up or unrolls.
inline constexpr unsigned WM_PANELROLLED = 0x602;

enum class TEditEvent
{
    FocusLost,
    Confirmed,
    Stepped
};

/// The notification codes that arrive as `ControlClicked` and `SelectionChanged`.
inline constexpr int NotifyClicked = 0, NotifySelected = 1;

/// Each object of the selection keeps its own size, width or amount.
inline constexpr std::int32_t OwnMarker = 32767;
/// The strings "Own", "None" and "min".
inline constexpr int OwnTextId = 8210, NoneTextId = 12091, MinimumTextId = 12092;

// Each does nothing while the control's parent has no window.
void SendToParent(const gui::TControl& control, unsigned message, gui::WPARAM wParam, gui::LPARAM lParam = 0);
void SendNotification(const gui::TControl& control, int code);
void PostNotification(const gui::TControl& control, int code);
void ReportEditEvent(const gui::TControl& control, TEditEvent event);

} // namespace qor::controls
