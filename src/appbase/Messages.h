#pragma once

namespace qor::appbase {

/// To a tool window: RebuildMenu.
inline constexpr unsigned WM_REBUILDMENU = 0x551;
/// At each idle moment to the main window, which passes it to the active tool window, and that to its children.
inline constexpr unsigned WM_IDLEUPDATE = 0x552;
/// To the window with the mouse capture, before a key press or a command is handled.
inline constexpr unsigned WM_INTERRUPTCAPTURE = 0x553;
/// The main window answers its help menu, a gui::TMenuItem*.
inline constexpr unsigned WM_GETHELPMENU = 0x554;
/// To a tool window. LParam: the number of a command help resource.
inline constexpr unsigned WM_SETCOMMANDHELP = 0x55A, WM_ADDCOMMANDHELP = 0x55B;
/// To a tool window. WParam: the first and the last command; LParam: their help topic.
inline constexpr unsigned WM_ADDCOMMANDHELPRANGE = 0x55C;
/// A tool window answers its menu, a gui::TMenuItem*.
inline constexpr unsigned WM_GETWINDOWMENU = 0x564;
/// The main window answers its TVardex*, which is null in the drawing program itself.
inline constexpr unsigned WM_GETMAINPROGRAMTOOL = 0x565;
/// To the visible children of the main window, with the parameters of WM_DROPFILES.
inline constexpr unsigned WM_FILESDROPPED = 0x5E3;

} // namespace qor::appbase
