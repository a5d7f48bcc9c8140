#pragma once

#include "platform/gui/drawing/Handles.h"
#include "platform/system/Resources.h"

#include <string_view>

// What the desktop provides: its measures, colours, cursors and icons, and the look of its small parts.
namespace qor::gui {

/// Starts the toolkit unless it runs already. Without a display it draws off screen.
void EnsureToolkit();
bool HasDisplay();

enum TSystemMetric
{
    SM_CXSCREEN,
    SM_CYSCREEN,
    SM_CXVSCROLL,
    SM_CYHSCROLL,
    SM_CXHSCROLL,
    SM_CYVSCROLL,
    SM_CXHTHUMB,
    SM_CYVTHUMB,
    SM_CYCAPTION,
    SM_CYMENU,
    SM_CXBORDER,
    SM_CYBORDER,
    SM_CXDLGFRAME,
    SM_CYDLGFRAME,
    SM_CXFRAME,
    SM_CYFRAME,
    SM_CXICON,
    SM_CYICON,
    SM_CXSMICON,
    SM_CYSMICON,
    SM_CXCURSOR,
    SM_CYCURSOR,
    SM_CXMENUCHECK,
    SM_CYMENUCHECK,
    SM_CXDOUBLECLK,
    SM_CYDOUBLECLK
};

int GetSystemMetrics(TSystemMetric metric);

/// The screen without the desktop's panels.
TRect GetWorkArea();
int GetDoubleClickTime();
int GetCaretBlinkTime();

enum TSystemColor
{
    COLOR_ACTIVECAPTION,
    COLOR_INACTIVECAPTION,
    COLOR_CAPTIONTEXT,
    COLOR_INACTIVECAPTIONTEXT,
    COLOR_WINDOW,
    COLOR_WINDOWFRAME,
    COLOR_WINDOWTEXT,
    COLOR_APPWORKSPACE,
    COLOR_HIGHLIGHT,
    COLOR_HIGHLIGHTTEXT,
    COLOR_BTNFACE,
    COLOR_BTNSHADOW,
    COLOR_BTNHIGHLIGHT,
    COLOR_BTNTEXT,
    COLOR_GRAYTEXT,
    COLOR_3DDKSHADOW,
    COLOR_3DLIGHT,
    COLOR_INFOBK,
    COLOR_INFOTEXT
};

COLORREF GetSysColor(TSystemColor color);

/// Never to be deleted.
HBRUSH GetSysColorBrush(TSystemColor color);

using HCURSOR = THandle<struct CursorTag>;

inline constexpr HCURSOR IDC_ARROW{1}, IDC_IBEAM{2}, IDC_WAIT{3}, IDC_CROSS{4}, IDC_UPARROW{5}, IDC_SIZENWSE{6},
    IDC_SIZENESW{7}, IDC_SIZEWE{8}, IDC_SIZENS{9}, IDC_SIZEALL{10}, IDC_NO{11}, IDC_HAND{12}, IDC_APPSTARTING{13},
    IDC_HELP{14};

/// An SVG cursor, whose root element names its hot spot as data-hotspot="x y". Loaded once, and never freed.
HCURSOR LoadCursor(system::HMODULE module, const system::TResourceId& name);

/// Holds until the next WM_SETCURSOR is handled by default; none hides the cursor. Answers the previous one.
HCURSOR SetCursor(HCURSOR cursor);
HCURSOR GetCursor();
TPoint GetCursorPos();
void SetCursorPos(TPoint point);

/// An icon is a bitmap with transparency.
using HICON = HBITMAP;

/// The caller deletes it. None when the resource is missing.
HBITMAP LoadBitmap(system::HMODULE module, const system::TResourceId& name);

/// Loaded once for each size, and never to be deleted.
HICON LoadIcon(system::HMODULE module, const system::TResourceId& name, int size = 32);

enum TSystemIcon
{
    IDI_HAND = 32513,
    IDI_QUESTION,
    IDI_EXCLAMATION,
    IDI_ASTERISK
};

/// Never to be deleted.
HICON LoadIcon(TSystemIcon icon);

/// The band of a window that draws its own caption.
void DrawCaption(HDC dc, const TRect& rect, std::string_view text, bool active);

/// In the bottom right corner of the rectangle.
void DrawSizeGrip(HDC dc, const TRect& rect);

} // namespace qor::gui
