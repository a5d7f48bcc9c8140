#pragma once

#include "platform/gui/Messages.h"
#include "platform/gui/Styles.h"

#include <string>
#include <string_view>
#include <vector>

// Windows by handle. Every window belongs to a TControl, which these functions keep in step. A dead handle is
// harmless. Those marked "any program" also reach the windows of the suite's other running programs.
namespace qor::gui {

bool IsWindow(HWND window); ///< any program

/// The parent of a child window, the owner of a top-level one.
HWND GetParent(HWND window);
HWND GetTopLevelWindow(HWND window);
bool IsChild(HWND parent, HWND window);

/// Direct children, in the order of their parent's controls.
std::vector<HWND> ChildWindows(HWND parent);
std::vector<HWND> TopLevelWindows();

/// The deepest visible window of this program at a point of the screen.
HWND WindowFromPoint(TPoint point);

HWND GetDlgItem(HWND parent, int id);
int GetDlgCtrlID(HWND window);
LRESULT SendDlgItemMessage(HWND parent, int id, unsigned message, WPARAM wParam = 0, LPARAM lParam = 0);

std::string GetWindowText(HWND window);
void SetWindowText(HWND window, std::string_view text);
std::string GetClassName(HWND window);
std::uint32_t GetWindowStyle(HWND window);

/// Whether the window belongs to another running program of the suite.
bool IsForeignWindow(HWND window);

/// The window of the TApplication in the program that the window belongs to.
HWND ApplicationWindowOf(HWND window);

// Geometry. The rectangle of a framed window includes a frame of the sizes that GetSystemMetrics reports.

TRect GetWindowRect(HWND window); ///< on the screen
TRect GetClientRect(HWND window);
TPoint ClientToScreen(HWND window, TPoint point);
TPoint ScreenToClient(HWND window, TPoint point);

inline constexpr HWND HWND_TOP{0}, HWND_BOTTOM{1}, HWND_TOPMOST{2}, HWND_NOTOPMOST{3};
inline constexpr unsigned SWP_NOSIZE = 0x1, SWP_NOMOVE = 0x2, SWP_NOZORDER = 0x4, SWP_NOACTIVATE = 0x10,
                          SWP_SHOWWINDOW = 0x40, SWP_HIDEWINDOW = 0x80;

bool SetWindowPos(HWND window, HWND insertAfter, int x, int y, int width, int height, unsigned flags);
void MoveWindow(HWND window, const TRect& bounds);

inline constexpr int SW_HIDE = 0, SW_SHOWNORMAL = 1, SW_SHOWMINIMIZED = 2, SW_SHOWMAXIMIZED = 3, SW_SHOWNOACTIVATE = 4,
                     SW_SHOW = 5, SW_MINIMIZE = 6, SW_SHOWMINNOACTIVE = 7, SW_SHOWNA = 8, SW_RESTORE = 9;

/// Answers whether the window was visible. Any program.
bool ShowWindow(HWND window, int command);
bool IsWindowVisible(HWND window); ///< any program
bool IsIconic(HWND window);        ///< any program
bool IsZoomed(HWND window);        ///< any program

struct WINDOWPLACEMENT
{
    int ShowCmd = SW_SHOWNORMAL;
    TRect NormalPosition;
};

WINDOWPLACEMENT GetWindowPlacement(HWND window);
void SetWindowPlacement(HWND window, const WINDOWPLACEMENT& placement);

// Input.

/// Answers whether the window was disabled. A disabled top-level window keeps its look. Any program.
bool EnableWindow(HWND window, bool enable);
bool IsWindowEnabled(HWND window); ///< any program

/// Disables every enabled, visible top-level window but one, and answers them.
std::vector<HWND> DisableTaskWindows(HWND except = {});
void EnableTaskWindows(const std::vector<HWND>& windows);

HWND GetFocus();
HWND SetFocus(HWND window);
HWND GetActiveWindow();
HWND SetActiveWindow(HWND window);
bool SetForegroundWindow(HWND window); ///< any program

HWND GetCapture();
HWND SetCapture(HWND window);
void ReleaseCapture();

/// Makes the window receive WM_DROPFILES.
void DragAcceptFiles(HWND window, bool accept);

// Painting. Only self-painted windows can be drawn on; each child has pixels of its own.

/// No window gives a context that is good for measuring.
HDC GetDC(HWND window);
void ReleaseDC(HWND window, HDC dc);

struct PAINTSTRUCT
{
    HDC DC;
    TRect Paint;
};

/// Clips to the invalid part, erases it where that was asked for, and makes it valid.
HDC BeginPaint(HWND window, PAINTSTRUCT& paint);
void EndPaint(HWND window, const PAINTSTRUCT& paint);

void InvalidateRect(HWND window, const TRect* rect = nullptr, bool erase = true);
void ValidateRect(HWND window, const TRect* rect = nullptr);
TRect GetUpdateRect(HWND window);

/// Paints what is invalid in the window and its children, and puts it on the screen at once.
void UpdateWindow(HWND window);

/// Moves the children and repaints the window.
void ScrollWindow(HWND window, int dx, int dy);

// Scroll bars: a window's own two, or a TScrollBar.

inline constexpr int SB_HORZ = 0, SB_VERT = 1, SB_CTL = 2;

struct SCROLLINFO
{
    int Min = 0;
    int Max = 0;
    int Page = 0; ///< the position stops at Max - Page + 1
    int Pos = 0;
    int TrackPos = 0; ///< where the user holds the thumb
};

SCROLLINFO GetScrollInfo(HWND window, int bar);

/// A window's own bar shows while there is something to scroll.
void SetScrollInfo(HWND window, int bar, const SCROLLINFO& info);
void SetScrollPos(HWND window, int bar, int position);

} // namespace qor::gui
