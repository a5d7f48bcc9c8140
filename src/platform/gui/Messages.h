#pragma once

#include "platform/gui/Types.h"

#include <string>
#include <vector>

namespace qor::gui {

/// A message under dispatch.
struct TMessage
{
    unsigned Msg = 0;
    WPARAM WParam = 0;
    LPARAM LParam = 0;
    LRESULT Result = 0;
    HWND Window; ///< the window that it was sent or posted to; none when a control was told to perform it
};

/// A message of the queue.
struct MSG
{
    HWND Window;
    unsigned Msg = 0;
    WPARAM WParam = 0;
    LPARAM LParam = 0;
    std::uint32_t Time = 0;
    TPoint Cursor;           ///< on the screen
    std::uint32_t Input = 0; ///< names the key or mouse event behind the message
};

constexpr int LOWORD(std::uintptr_t value)
{
    return static_cast<int>(value & 0xFFFF);
}
constexpr int HIWORD(std::uintptr_t value)
{
    return static_cast<int>(value >> 16 & 0xFFFF);
}
constexpr WPARAM MAKEWPARAM(int low, int high)
{
    return (low & 0xFFFFu) | (high & 0xFFFFu) << 16;
}
constexpr LPARAM MAKELPARAM(int low, int high)
{
    return static_cast<LPARAM>(MAKEWPARAM(low, high));
}

constexpr LPARAM ToParam(HWND window)
{
    return window.Value;
}
constexpr LPARAM ToParam(TPoint point)
{
    return MAKELPARAM(point.X, point.Y);
}
inline LPARAM ToParam(const void* pointer)
{
    return reinterpret_cast<LPARAM>(pointer);
}
constexpr HWND WindowFromParam(std::uintptr_t param)
{
    return {static_cast<std::uint32_t>(param)};
}
constexpr TPoint PointFromParam(LPARAM param)
{
    return {static_cast<std::int16_t>(LOWORD(param)), static_cast<std::int16_t>(HIWORD(param))};
}
template <typename T>
T* PointerFromParam(std::uintptr_t param)
{
    return reinterpret_cast<T*>(param);
}

inline constexpr unsigned WM_NULL = 0x00;
inline constexpr unsigned WM_CREATE = 0x01;
inline constexpr unsigned WM_DESTROY = 0x02;
inline constexpr unsigned WM_MOVE = 0x03;
inline constexpr unsigned WM_SIZE = 0x05;     ///< SIZE_ code; client width and height
inline constexpr unsigned WM_ACTIVATE = 0x06; ///< WA_ code; the other window
inline constexpr unsigned WM_SETFOCUS = 0x07;
inline constexpr unsigned WM_KILLFOCUS = 0x08;
inline constexpr unsigned WM_ENABLE = 0x0A;
inline constexpr unsigned WM_SETTEXT = 0x0C; ///< LParam: const std::string*
inline constexpr unsigned WM_GETTEXT = 0x0D; ///< LParam: std::string*
inline constexpr unsigned WM_PAINT = 0x0F;
inline constexpr unsigned WM_CLOSE = 0x10;
inline constexpr unsigned WM_QUIT = 0x12;
inline constexpr unsigned WM_ERASEBKGND = 0x14; ///< WParam: the value of the HDC
inline constexpr unsigned WM_SHOWWINDOW = 0x18;
inline constexpr unsigned WM_ACTIVATEAPP = 0x1C;
inline constexpr unsigned WM_CANCELMODE = 0x1F;
inline constexpr unsigned WM_SETCURSOR = 0x20;     ///< before each mouse message while nobody has the capture
inline constexpr unsigned WM_MOUSEACTIVATE = 0x21; ///< a frameless pop-up is asked once, before it first shows
inline constexpr unsigned WM_GETMINMAXINFO = 0x24; ///< LParam: MINMAXINFO*; asked before a sizeable window shows
inline constexpr unsigned WM_DRAWITEM = 0x2B;
inline constexpr unsigned WM_MEASUREITEM = 0x2C;
inline constexpr unsigned WM_DELETEITEM = 0x2D;
inline constexpr unsigned WM_SETFONT = 0x30;
inline constexpr unsigned WM_GETFONT = 0x31;
inline constexpr unsigned WM_COMPAREITEM = 0x39;
inline constexpr unsigned WM_WINDOWPOSCHANGED = 0x47; ///< no parameters
inline constexpr unsigned WM_HELP = 0x53;             ///< F1; climbs to the top-level window
inline constexpr unsigned WM_NCHITTEST = 0x84;        ///< answer HTCAPTION to be dragged; LParam: screen point
inline constexpr unsigned WM_GETDLGCODE = 0x87;
inline constexpr unsigned WM_NCLBUTTONDOWN = 0xA1;
inline constexpr unsigned WM_NCLBUTTONDBLCLK = 0xA3;
inline constexpr unsigned WM_NCRBUTTONDOWN = 0xA4;
inline constexpr unsigned BM_GETCHECK = 0xF0;
inline constexpr unsigned BM_SETCHECK = 0xF1;
inline constexpr unsigned BM_SETSTATE = 0xF3;
inline constexpr unsigned WM_KEYFIRST = 0x100;
inline constexpr unsigned WM_KEYDOWN = 0x100;
inline constexpr unsigned WM_KEYUP = 0x101;
inline constexpr unsigned WM_CHAR = 0x102; ///< WParam: a Windows-1252 code
inline constexpr unsigned WM_SYSKEYDOWN = 0x104;
inline constexpr unsigned WM_SYSKEYUP = 0x105;
inline constexpr unsigned WM_SYSCHAR = 0x106;
inline constexpr unsigned WM_KEYLAST = 0x108;
inline constexpr unsigned WM_INITDIALOG = 0x110;
inline constexpr unsigned WM_COMMAND = 0x111; ///< WParam: id and code (1 from an accelerator); LParam: the control
inline constexpr unsigned WM_SYSCOMMAND = 0x112;
inline constexpr unsigned WM_TIMER = 0x113;
inline constexpr unsigned WM_HSCROLL = 0x114; ///< WParam: SB_ code and position; LParam: the control, if any
inline constexpr unsigned WM_VSCROLL = 0x115;
inline constexpr unsigned WM_INITMENUPOPUP = 0x117;  ///< WParam: the TMenuItem* that opens; LParam: its position
inline constexpr unsigned WM_MENUSELECT = 0x11F;     ///< WParam: command and MF_ flags; LParam: the TMenuItem*
inline constexpr unsigned WM_CTLCOLORMSGBOX = 0x132; ///< standard controls take TControl::SetColor and never ask
inline constexpr unsigned WM_CTLCOLOREDIT = 0x133;
inline constexpr unsigned WM_CTLCOLORLISTBOX = 0x134;
inline constexpr unsigned WM_CTLCOLORBTN = 0x135;
inline constexpr unsigned WM_CTLCOLORDLG = 0x136;
inline constexpr unsigned WM_CTLCOLORSCROLLBAR = 0x137;
inline constexpr unsigned WM_CTLCOLORSTATIC = 0x138;
inline constexpr unsigned WM_MOUSEFIRST = 0x200;
inline constexpr unsigned WM_MOUSEMOVE = 0x200;
inline constexpr unsigned WM_LBUTTONDOWN = 0x201;
inline constexpr unsigned WM_LBUTTONUP = 0x202;
inline constexpr unsigned WM_LBUTTONDBLCLK = 0x203; ///< only for windows whose class has CS_DBLCLKS
inline constexpr unsigned WM_RBUTTONDOWN = 0x204;
inline constexpr unsigned WM_RBUTTONUP = 0x205;
inline constexpr unsigned WM_RBUTTONDBLCLK = 0x206;
inline constexpr unsigned WM_MBUTTONDOWN = 0x207;
inline constexpr unsigned WM_MBUTTONUP = 0x208;
inline constexpr unsigned WM_MBUTTONDBLCLK = 0x209;
inline constexpr unsigned WM_MOUSEWHEEL = 0x20A; ///< to the window under the mouse, then up; LParam: screen point
inline constexpr unsigned WM_MOUSELAST = 0x20A;
inline constexpr unsigned WM_CAPTURECHANGED = 0x215;
inline constexpr unsigned WM_DROPFILES = 0x233; ///< WParam: const TDroppedFiles*
inline constexpr unsigned WM_CUT = 0x300;
inline constexpr unsigned WM_COPY = 0x301;
inline constexpr unsigned WM_PASTE = 0x302;
inline constexpr unsigned WM_DRAWCLIPBOARD = 0x308;
inline constexpr unsigned WM_USER = 0x400;
inline constexpr unsigned DM_GETDEFID = WM_USER;
inline constexpr unsigned DM_SETDEFID = WM_USER + 1;

// Messages among the controls of a form.
inline constexpr unsigned CM_DIALOGKEY = 0xB005;  ///< a key that the focused control does not want; 1 takes it
inline constexpr unsigned CM_DIALOGCHAR = 0xB006; ///< a mnemonic; 1 takes it
inline constexpr unsigned CM_VISIBLECHANGED = 0xB00B;
inline constexpr unsigned CM_ENABLEDCHANGED = 0xB00C;
inline constexpr unsigned CM_TEXTCHANGED = 0xB012;
inline constexpr unsigned CM_MOUSEENTER = 0xB013;
inline constexpr unsigned CM_MOUSELEAVE = 0xB014;
inline constexpr unsigned CM_RELEASE = 0xB021;
inline constexpr unsigned CM_HINTSHOW = 0xB030; ///< LParam: THintInfo*; a result other than 0 shows nothing
inline constexpr unsigned CM_RECREATEWND = 0xB033;

// A parent's default handling hands a control's notification back to it under these numbers.
inline constexpr unsigned CN_BASE = 0xBC00;
inline constexpr unsigned CN_DRAWITEM = CN_BASE + WM_DRAWITEM;
inline constexpr unsigned CN_MEASUREITEM = CN_BASE + WM_MEASUREITEM;
inline constexpr unsigned CN_COMMAND = CN_BASE + WM_COMMAND;
inline constexpr unsigned CN_HSCROLL = CN_BASE + WM_HSCROLL;
inline constexpr unsigned CN_VSCROLL = CN_BASE + WM_VSCROLL;

// Notification codes of WM_COMMAND.
inline constexpr int BN_CLICKED = 0, STN_CLICKED = 0;
inline constexpr int EN_SETFOCUS = 0x100, EN_KILLFOCUS = 0x200, EN_CHANGE = 0x300;
inline constexpr int LBN_SELCHANGE = 1, LBN_DBLCLK = 2, LBN_SETFOCUS = 4, LBN_KILLFOCUS = 5;
inline constexpr int CBN_SELCHANGE = 1, CBN_SETFOCUS = 3, CBN_KILLFOCUS = 4, CBN_EDITCHANGE = 5, CBN_DROPDOWN = 7,
                     CBN_CLOSEUP = 8;

inline constexpr int SB_LINEUP = 0, SB_LINEDOWN = 1, SB_PAGEUP = 2, SB_PAGEDOWN = 3, SB_THUMBPOSITION = 4,
                     SB_THUMBTRACK = 5, SB_TOP = 6, SB_BOTTOM = 7, SB_ENDSCROLL = 8;
inline constexpr int SIZE_RESTORED = 0, SIZE_MINIMIZED = 1, SIZE_MAXIMIZED = 2;
inline constexpr int WA_INACTIVE = 0, WA_ACTIVE = 1;
inline constexpr int MA_ACTIVATE = 1, MA_NOACTIVATE = 3;
inline constexpr int HTCLIENT = 1, HTCAPTION = 2;
inline constexpr int SW_PARENTCLOSING = 1, SW_PARENTOPENING = 3;
inline constexpr int BST_UNCHECKED = 0, BST_CHECKED = 1, BST_INDETERMINATE = 2;
inline constexpr int MK_LBUTTON = 0x1, MK_RBUTTON = 0x2, MK_SHIFT = 0x4, MK_CONTROL = 0x8, MK_MBUTTON = 0x10;
inline constexpr int WHEEL_DELTA = 120;
inline constexpr int SC_SIZE = 0xF000, SC_MOVE = 0xF010, SC_MINIMIZE = 0xF020, SC_MAXIMIZE = 0xF030, SC_CLOSE = 0xF060,
                     SC_RESTORE = 0xF120, SC_TASKLIST = 0xF130;
inline constexpr int DLGC_WANTARROWS = 0x1, DLGC_WANTTAB = 0x2, DLGC_WANTALLKEYS = 0x4, DLGC_DEFPUSHBUTTON = 0x10,
                     DLGC_UNDEFPUSHBUTTON = 0x20, DLGC_WANTCHARS = 0x80, DLGC_BUTTON = 0x2000;
inline constexpr int IDOK = 1, IDCANCEL = 2, IDABORT = 3, IDRETRY = 4, IDIGNORE = 5, IDYES = 6, IDNO = 7, IDHELP = 9;

/// Bits in the LParam of a key message.
inline constexpr LPARAM KeyAltBit = 1 << 29, KeyRepeatBit = 1 << 30;

inline constexpr int ODT_LISTBOX = 2, ODT_COMBOBOX = 3, ODT_BUTTON = 4;
inline constexpr int ODS_SELECTED = 0x1, ODS_DISABLED = 0x4, ODS_FOCUS = 0x10, ODS_COMBOBOXEDIT = 0x1000;

/// Both owner-draw records name the control by id and by window, so no parent has to translate one into the other.
struct DRAWITEMSTRUCT
{
    int CtlType = 0;
    int CtlID = 0;
    int ItemID = -1;
    int ItemState = 0;
    HWND Item;
    HDC DC;
    TRect Rect;
    LPARAM ItemData = 0;
};

struct MEASUREITEMSTRUCT
{
    int CtlType = 0;
    int CtlID = 0;
    int ItemID = -1;
    int ItemHeight = 0;
    HWND Item;
    LPARAM ItemData = 0;
};

struct MINMAXINFO
{
    TSize MinTrackSize;
};

struct THintInfo
{
    std::string Text;
    TPoint CursorPos; ///< in the control's client area
    TRect CursorRect; ///< the hint goes when the mouse leaves this part of it
};

struct TDroppedFiles
{
    std::vector<std::string> Paths;
    TPoint Point; ///< in the client area of the window that accepts files
};

} // namespace qor::gui
