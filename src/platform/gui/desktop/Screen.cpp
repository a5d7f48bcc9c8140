#include "platform/gui/Screen.h"

#include "platform/gui/Control.h"
#include "platform/gui/drawing/Bitmaps.h"
#include "platform/gui/drawing/Fonts.h"
#include "platform/gui/toolkit/Convert.h"
#include "platform/gui/toolkit/Toolkit.h"

#include <QApplication>
#include <QScreen>

#include <map>

namespace qor::gui {
namespace {

constexpr int IconSize = 32, SmallIconSize = 16, CheckMarkSize = 14, DoubleClickDistance = 4;

struct TBrushCache : std::map<TSystemColor, HBRUSH>
{};

struct TIconCache : std::map<std::pair<const char*, int>, HICON>
{};

const QScreen& Screen()
{
    EnsureToolkit();
    return *QApplication::primaryScreen();
}

/// The source must live as long as the process: its address names it.
HICON CachedIcon(std::string_view svg, int size)
{
    HICON& icon = Immortal<TIconCache>()[{svg.data(), size}];
    if (!icon)
        icon = CreateSvgBitmap(svg, {size, size});
    return icon;
}

std::string_view SystemIconSource(TSystemIcon icon)
{
    switch (icon) {
    case IDI_HAND:
        return R"(<svg viewBox="0 0 32 32"><circle cx="16" cy="16" r="14" fill="#d13438"/>
            <path d="M11 11l10 10M21 11l-10 10" stroke="#fff" stroke-width="3" stroke-linecap="round"/></svg>)";
    case IDI_QUESTION:
        return R"(<svg viewBox="0 0 32 32"><circle cx="16" cy="16" r="14" fill="#2b6fc4"/>
            <path d="M11.5 12.5a4.5 4.5 0 1 1 6.6 4c-1.4.8-2.1 1.4-2.1 2.8" fill="none" stroke="#fff" stroke-width="2.8"
            stroke-linecap="round"/><circle cx="16" cy="24" r="1.8" fill="#fff"/></svg>)";
    case IDI_EXCLAMATION:
        return R"(<svg viewBox="0 0 32 32">
            <path d="M16 4.5L29 27H3z" fill="#f7b928" stroke="#f7b928" stroke-width="4" stroke-linejoin="round"/>
            <path d="M16 11v8" stroke="#33290a" stroke-width="3" stroke-linecap="round"/>
            <circle cx="16" cy="24" r="1.8" fill="#33290a"/></svg>)";
    default:
        return R"(<svg viewBox="0 0 32 32"><circle cx="16" cy="16" r="14" fill="#2b6fc4"/>
            <path d="M16 15v8.5" stroke="#fff" stroke-width="3" stroke-linecap="round"/>
            <circle cx="16" cy="9.5" r="2" fill="#fff"/></svg>)";
    }
}

} // namespace

int GetSystemMetrics(TSystemMetric metric)
{
    switch (metric) {
    case SM_CXSCREEN:
        return Screen().geometry().width();
    case SM_CYSCREEN:
        return Screen().geometry().height();
    case SM_CXVSCROLL:
    case SM_CYHSCROLL:
    case SM_CXHSCROLL:
    case SM_CYVSCROLL:
    case SM_CXHTHUMB:
    case SM_CYVTHUMB:
        return ScrollBarWidth;
    case SM_CYCAPTION:
        return CaptionHeight;
    case SM_CYMENU:
        return MenuBarHeight;
    case SM_CXBORDER:
    case SM_CYBORDER:
        return 1;
    case SM_CXDLGFRAME:
    case SM_CYDLGFRAME:
    case SM_CXFRAME:
    case SM_CYFRAME:
        return FrameWidth;
    case SM_CXICON:
    case SM_CYICON:
    case SM_CXCURSOR:
    case SM_CYCURSOR:
        return IconSize;
    case SM_CXSMICON:
    case SM_CYSMICON:
        return SmallIconSize;
    case SM_CXMENUCHECK:
    case SM_CYMENUCHECK:
        return CheckMarkSize;
    case SM_CXDOUBLECLK:
    case SM_CYDOUBLECLK:
        return DoubleClickDistance;
    }
    return 0;
}

TRect GetWorkArea()
{
    return SuiteRect(Screen().availableGeometry());
}

int GetDoubleClickTime()
{
    EnsureToolkit();
    return QApplication::doubleClickInterval();
}

int GetCaretBlinkTime()
{
    EnsureToolkit();
    return QApplication::cursorFlashTime() / 2;
}

COLORREF GetSysColor(TSystemColor color)
{
    switch (color) {
    case COLOR_ACTIVECAPTION:
    case COLOR_HIGHLIGHT:
        return RGB(0x2B, 0x6F, 0xC4);
    case COLOR_INACTIVECAPTION:
    case COLOR_3DLIGHT:
        return RGB(0xD9, 0xDC, 0xE1);
    case COLOR_CAPTIONTEXT:
    case COLOR_WINDOW:
    case COLOR_HIGHLIGHTTEXT:
    case COLOR_BTNHIGHLIGHT:
        return RGB(0xFF, 0xFF, 0xFF);
    case COLOR_WINDOWTEXT:
    case COLOR_BTNTEXT:
    case COLOR_INFOTEXT:
        return RGB(0, 0, 0);
    case COLOR_INACTIVECAPTIONTEXT:
    case COLOR_WINDOWFRAME:
    case COLOR_3DDKSHADOW:
        return RGB(0x5A, 0x60, 0x69);
    case COLOR_APPWORKSPACE:
        return RGB(0xA9, 0xAE, 0xB6);
    case COLOR_BTNFACE:
        return RGB(0xF0, 0xF0, 0xF0);
    case COLOR_BTNSHADOW:
        return RGB(0xB4, 0xB8, 0xBE);
    case COLOR_GRAYTEXT:
        return RGB(0x92, 0x96, 0x9C);
    case COLOR_INFOBK:
        return RGB(0xFF, 0xFE, 0xF2);
    }
    return 0;
}

HBRUSH GetSysColorBrush(TSystemColor color)
{
    HBRUSH& brush = Immortal<TBrushCache>()[color];
    if (!brush)
        brush = CreateSolidBrush(GetSysColor(color));
    return brush;
}

HBITMAP LoadBitmap(system::HMODULE module, const system::TResourceId& name)
{
    const auto svg = system::FindResource(module, name, system::RT_BITMAP);
    return svg ? CreateSvgBitmap(*svg) : HBITMAP{};
}

HICON LoadIcon(system::HMODULE module, const system::TResourceId& name, int size)
{
    const auto svg = system::FindResource(module, name, system::RT_ICON);
    return svg ? CachedIcon(*svg, size) : HICON{};
}

HICON LoadIcon(TSystemIcon icon)
{
    return CachedIcon(SystemIconSource(icon), IconSize);
}

void DrawCaption(HDC dc, const TRect& rect, std::string_view text, bool active)
{
    constexpr int Indent = 5;
    const TSavedDC saved(dc);
    FillRect(dc, rect, GetSysColor(active ? COLOR_ACTIVECAPTION : COLOR_INACTIVECAPTION));
    SelectObject(dc, TFont{.Bold = true}.Handle());
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, GetSysColor(active ? COLOR_CAPTIONTEXT : COLOR_INACTIVECAPTIONTEXT));
    DrawText(dc, text, rect.Inflated(-Indent, 0), DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
}

void DrawSizeGrip(HDC dc, const TRect& rect)
{
    constexpr int Rows = 3, Pitch = 4, Dot = 2;
    for (int row = 1; row <= Rows; ++row)
        for (int column = 1; row + column <= Rows + 1; ++column)
            FillRect(dc, TRect::At(rect.BottomRight() - TPoint{column * Pitch, row * Pitch}, {Dot, Dot}),
                     GetSysColor(COLOR_BTNSHADOW));
}

} // namespace qor::gui
