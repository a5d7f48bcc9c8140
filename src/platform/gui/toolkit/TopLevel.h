#pragma once

// Top-level windows, and the activation and focus that go with them.

#include "platform/gui/Form.h"

class QDialog;
class QWidget;

namespace qor::gui {

void ShowTopLevel(TControl& control);
void HideTopLevel(TControl& control);
void ApplyWindowState(TForm& form);
void SetTopMost(HWND window, bool topMost);

/// Keeps a widget that is about to be shown above a window.
void SetTransientOwner(QWidget& widget, HWND owner);

/// Runs one of Qt's dialogs modally while the program's windows go on painting, and answers its result.
int RunDialog(QDialog& dialog, HWND owner);

/// Takes over the place, size and state that the user has given the window.
void FollowWindowManager(HWND window);

/// Moves the window with the mouse until the left button is released.
void DragWindow(HWND window, TPoint from);

void WatchActivation();

/// The user has turned to the window. When that is disabled, the dialog that disables it comes forward instead.
void ActivateByUser(HWND window);

/// Takes activation, focus and capture away from a window that is hidden or ends. The window itself is not told.
void WithdrawInput(HWND window);

} // namespace qor::gui
