#pragma once

namespace qor::controls {

/// A band takes its strip out of the free rectangle (LParam: TRect*). With WParam 1 it also moves there.
inline constexpr unsigned WM_DOCK = 0x500;
/// Accepted and ignored by tool bars.
inline constexpr unsigned WM_DOCKDONE = 0x501;
/// To a tool bar: the button with the command in LParam went down in the group in WParam.
inline constexpr unsigned WM_GROUPCHANGED = 0x502;
/// To the main window: the mouse is over the command in WParam, or over none.
inline constexpr unsigned WM_COMMANDHELP = 0x556;
/// Posted to a frame by a band that needs another size.
inline constexpr unsigned WM_REDOCK = 0x600;
/// A line control (WParam: its window) has taken the keyboard focus, and no longer needs it.
inline constexpr unsigned WM_LINEFOCUSTAKEN = 0x601, WM_LINEFOCUSFREED = 0x602;
/// A request to the editor; WParam says which.
inline constexpr unsigned WM_EDITORREQUEST = 0x603;

/// The requests of the palette line (LParam: the colour) and of the page box (LParam: the page's index).
inline constexpr int RequestRightColor = 1, RequestLeftColor = 2, RequestRightNoColor = 5, RequestLeftNoColor = 6,
                     RequestPageSelected = 9;

/// From a pop-up list to its owner. A pick has its value in LParam; the answer 1 to a right pick closes the list.
inline constexpr unsigned WM_LISTCLOSED = 0x40A, WM_LISTPICK = 0x40B, WM_LISTRIGHTPICK = 0x40C;
/// Closes a pop-up list.
inline constexpr unsigned WM_CLOSELIST = 100;

/// To a ruler. WParam: the high byte for the horizontal line, the low one for the vertical; LParam: paint at once.
inline constexpr unsigned WM_REFRESHRULER = 0xAF15;

/// What a check button adds to its command when it goes up.
inline constexpr int UncheckCommandOffset = 10000;

} // namespace qor::controls
