#pragma once

#include "platform/gui/drawing/Handles.h"

#include <span>
#include <vector>

// Pens, brushes and palettes. The numbers are those that metafiles store.
namespace qor::gui {

/// Dashes apply to pens one pixel wide only. An inside-frame pen keeps a closed figure within its rectangle.
enum TLogPenStyle
{
    PS_SOLID,
    PS_DASH,
    PS_DOT,
    PS_DASHDOT,
    PS_DASHDOTDOT,
    PS_NULL,
    PS_INSIDEFRAME
};
enum TLogBrushStyle
{
    BS_SOLID,
    BS_NULL,
    BS_HATCHED
};
enum THatch
{
    HS_HORIZONTAL,
    HS_VERTICAL,
    HS_FDIAGONAL,
    HS_BDIAGONAL,
    HS_CROSS,
    HS_DIAGCROSS
};

struct LOGPEN
{
    TLogPenStyle Style = PS_SOLID;
    int Width = 0; ///< In logical units; 0 is one pixel at any scale.
    COLORREF Color = 0;

    friend bool operator==(const LOGPEN&, const LOGPEN&) = default;
};

struct LOGBRUSH
{
    TLogBrushStyle Style = BS_SOLID;
    COLORREF Color = 0;
    THatch Hatch = HS_HORIZONTAL;

    friend bool operator==(const LOGBRUSH&, const LOGBRUSH&) = default;
};

HPEN CreatePenIndirect(const LOGPEN& pen);
HPEN CreatePen(TLogPenStyle style, int width, COLORREF colour);
HBRUSH CreateBrushIndirect(const LOGBRUSH& brush);
HBRUSH CreateSolidBrush(COLORREF colour);
HBRUSH CreateHatchBrush(THatch hatch, COLORREF colour);

/// An unknown handle gives the null pen or brush.
LOGPEN GetObject(HPEN pen);
LOGBRUSH GetObject(HBRUSH brush);

// The stock objects, which always exist.
constexpr HPEN BLACK_PEN{1};
constexpr HPEN WHITE_PEN{2};
constexpr HPEN NULL_PEN{3};
constexpr HBRUSH WHITE_BRUSH{1};
constexpr HBRUSH BLACK_BRUSH{2};
constexpr HBRUSH NULL_BRUSH{3};
constexpr HBRUSH GRAY_BRUSH{4};
constexpr HBRUSH LTGRAY_BRUSH{5};
constexpr HFONT SYSTEM_FONT{1}; ///< The interface font.

/// Every device shows true colour, so a palette is only a table for `PALETTEINDEX` colours and indexed pixels.
HPALETTE CreatePalette(std::span<const COLORREF> entries);
std::vector<COLORREF> GetPaletteEntries(HPALETTE palette);
int GetNearestPaletteIndex(HPALETTE palette, COLORREF colour);

/// The colour that the selected palette holds at `index`.
constexpr COLORREF PALETTEINDEX(int index)
{
    return 0x01000000 | static_cast<COLORREF>(index & 0xFFFF);
}

} // namespace qor::gui
