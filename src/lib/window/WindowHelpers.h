#pragma once

#include "platform/gui/Control.h"
#include "platform/gui/Window.h"

namespace qor::window {

/// The window when it exists already; none for null.
gui::HWND ControlHandle(const gui::TControl* control);

void CenterWindowByHandle(gui::HWND window);
/// Never to be deleted.
gui::HBRUSH ButtonFaceBrush();
/// 0 for WM_CTLCOLORMSGBOX up to 6 for WM_CTLCOLORSTATIC; -1 for other messages.
int CtlColorKind(const gui::TMessage& message);

/// `command` is an SW_ value. The control needs no window yet.
void ShowFormByCommand(gui::TControl& control, int command);
/// Answers whether the window was visible.
bool ShowWindowOrControl(gui::HWND window, int command);
/// A call that shows or hides the window does nothing else.
bool SetControlWindowPos(gui::HWND window, gui::HWND insertAfter, int x, int y, int width, int height, unsigned flags);
void SetWindowPlacementFor(gui::HWND window, const gui::WINDOWPLACEMENT& placement);

/// The number of the message that asks a program to disable (WParam 0) or enable (1) all its windows.
unsigned EnableDisableMessage();

/// What disabling answers: this call did it, or they were disabled before. 0 means that there is no such window.
inline constexpr int DisabledToken = 1, AlreadyDisabledToken = 2;

/// Asks the program whose application window this is; any other window is disabled alone.
int DisableProgramWindows(gui::HWND window);
/// Undoes the call that gave the token, when that changed anything.
void EnableProgramWindows(gui::HWND window, int token);
int DisableApplicationWindows();
void EnableApplicationWindows(int token);

} // namespace qor::window
