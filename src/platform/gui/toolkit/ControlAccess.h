#pragma once

#include "platform/gui/Form.h"

namespace qor::gui {

/// What the window functions and the toolkit may do to a control, and its users may not.
struct TControlAccess
{
    static TPeer* Peer(const TControl& control) { return control.m_peer.get(); }
    static void UpdateShowing(TControl& control) { control.UpdateShowing(); }

    /// Takes bounds that the widget has already, or has just been given, and tells the control.
    static void AdoptBounds(TControl& control, const TRect& bounds);
    static void ClientAreaChanged(TControl& control, TSize oldSize);
    static void AdoptWindowState(TForm& form, TWindowState state) { form.m_windowState = state; }

    /// Makes the control its form's active one, with the exit and enter events.
    static void NoteFocus(TControl& control);
};

// The table of windows.
HWND RegisterWindow(TControl& control);
void UnregisterWindow(HWND window);

/// Makes the next window that is registered the one that stands for the program.
void ReserveApplicationWindow();

} // namespace qor::gui
