#pragma once

#include "platform/gui/drawing/Objects.h"

#include <optional>
#include <span>

// The state of a device context and the figures that it draws. Coordinates are logical unless a comment says
// otherwise. A call on a null or deleted context does nothing and answers zero.
namespace qor::gui {

/// A memory context, which draws into the bitmap selected into it and measures text without one.
HDC CreateCompatibleDC(HDC like = {});

enum class TDeviceKind
{
    None,
    Window,
    Memory,
    Printer,
    Metafile
};
TDeviceKind GetDeviceKind(HDC dc);

enum TDeviceCap
{
    HORZSIZE, ///< Millimetres.
    VERTSIZE,
    HORZRES, ///< Pixels; on a printer, of the printable area.
    VERTRES,
    BITSPIXEL,
    LOGPIXELSX,
    LOGPIXELSY,
    PHYSICALWIDTH,
    PHYSICALHEIGHT,
    PHYSICALOFFSETX,
    PHYSICALOFFSETY
};

constexpr int ScreenPixelsPerInch = 96;

/// A null context stands for the screen.
int GetDeviceCaps(HDC dc, TDeviceCap cap);

/// Pushes the selected objects, colours, modes, mapping and clip.
void SaveDC(HDC dc);
/// Pops what the last `SaveDC` pushed.
void RestoreDC(HDC dc);

/// Restores the context's state at the end of the scope.
class TSavedDC
{
public:
    explicit TSavedDC(HDC dc) : m_dc(dc) { SaveDC(dc); }
    TSavedDC(const TSavedDC&) = delete;
    TSavedDC& operator=(const TSavedDC&) = delete;
    ~TSavedDC() { RestoreDC(m_dc); }

private:
    HDC m_dc;
};

// Selecting and setting return what was there before.
HPEN SelectObject(HDC dc, HPEN pen);
HBRUSH SelectObject(HDC dc, HBRUSH brush);
HFONT SelectObject(HDC dc, HFONT font);
HBITMAP SelectObject(HDC dc, HBITMAP bitmap);
HPALETTE SelectPalette(HDC dc, HPALETTE palette);

// How pens and brushes combine with what is there. Printers always copy.
constexpr int R2_BLACK = 1;
constexpr int R2_NOT = 6;
constexpr int R2_XORPEN = 7;
constexpr int R2_MASKPEN = 9;
constexpr int R2_NOTXORPEN = 10;
constexpr int R2_NOP = 11;
constexpr int R2_COPYPEN = 13;
constexpr int R2_MERGEPEN = 15;
constexpr int R2_WHITE = 16;

// Whether the background colour shows behind text and between hatch lines.
constexpr int TRANSPARENT = 1;
constexpr int OPAQUE = 2;

int SetROP2(HDC dc, int rop);
int GetROP2(HDC dc);
int SetBkMode(HDC dc, int mode);
int GetBkMode(HDC dc);
COLORREF SetBkColor(HDC dc, COLORREF colour);
COLORREF GetBkColor(HDC dc);
COLORREF SetTextColor(HDC dc, COLORREF colour);
COLORREF GetTextColor(HDC dc);

/// Figures drawn with `R2_COPYPEN` are antialiased unless this is switched off, as it must be for figures that
/// abut or that are erased by drawing them again in the background colour.
bool SetSmoothing(HDC dc, bool smooth);

constexpr int MM_TEXT = 1;
constexpr int MM_ISOTROPIC = 7;
constexpr int MM_ANISOTROPIC = 8;

/// device = (logical - WindowOrg) * ViewportExt / WindowExt + ViewportOrg; `MM_TEXT` ignores the extents.
/// A metafile context records its window and leaves points as they are.
struct TMapping
{
    int Mode = MM_TEXT;
    TPoint WindowOrg;
    TSize WindowExt{1, 1};
    TPoint ViewportOrg;
    TSize ViewportExt{1, 1};

    friend bool operator==(const TMapping&, const TMapping&) = default;
};

TMapping GetMapping(HDC dc);
/// An extent of zero is taken as 1.
void SetMapping(HDC dc, const TMapping& mapping);
void SetMapMode(HDC dc, int mode);
void SetWindowOrg(HDC dc, TPoint origin);
void SetWindowExt(HDC dc, TSize extent);
void SetViewportOrg(HDC dc, TPoint origin);
void SetViewportExt(HDC dc, TSize extent);

TPoint LPtoDP(HDC dc, TPoint point);
TPoint DPtoLP(HDC dc, TPoint point);
TRect LPtoDP(HDC dc, const TRect& rect);
TRect DPtoLP(HDC dc, const TRect& rect);
void LPtoDP(HDC dc, std::span<TPoint> points);
void DPtoLP(HDC dc, std::span<TPoint> points);

/// The smallest rectangle around all that can be drawn on.
TRect GetClipBox(HDC dc);
/// The same in device pixels.
TRect GetDeviceClipBox(HDC dc);
/// Replaces the clip by a rectangle in device pixels, or removes it. A window's paint area still applies.
void SelectClipRect(HDC dc, const std::optional<TRect>& deviceRect);
void IntersectClipRect(HDC dc, const TRect& rect);
void ExcludeClipRect(HDC dc, const TRect& rect);
/// Metafiles cannot record this and answer false.
bool IntersectClipPolygon(HDC dc, std::span<const TPoint> points);

// Thin lines leave out their last pixel; closed figures leave out their right and bottom edges.
void MoveTo(HDC dc, TPoint point);
void LineTo(HDC dc, TPoint point);
void Polyline(HDC dc, std::span<const TPoint> points);
void Polygon(HDC dc, std::span<const TPoint> points);
/// Without a pen it comes out one more pixel narrower and lower.
void Rectangle(HDC dc, const TRect& rect);
/// `corner` is the size of the ellipse that rounds the corners.
void RoundRect(HDC dc, const TRect& rect, TSize corner);
void Ellipse(HDC dc, const TRect& rect);
/// Runs counter-clockwise from the ray through `start` to the ray through `end`.
void Arc(HDC dc, const TRect& rect, TPoint start, TPoint end);

void FillRect(HDC dc, const TRect& rect, HBRUSH brush);
void FillRect(HDC dc, const TRect& rect, COLORREF colour);
/// A border of one logical unit just inside the rectangle.
void FrameRect(HDC dc, const TRect& rect, COLORREF colour);
void InvertRect(HDC dc, const TRect& rect);
/// A dotted frame that a second call removes.
void DrawFocusRect(HDC dc, const TRect& rect);

constexpr COLORREF CLR_INVALID = 0xFFFFFFFF;

void SetPixel(HDC dc, TPoint point, COLORREF colour);
/// `CLR_INVALID` where the context has no pixel.
COLORREF GetPixel(HDC dc, TPoint point);

/// How a block of pixels combines with what is there.
enum TBlitMode : std::uint32_t
{
    SRCCOPY = 0x00CC0020,
    SRCPAINT = 0x00EE0086,
    SRCAND = 0x008800C6,
    SRCINVERT = 0x00660046,
    NOTSRCCOPY = 0x00330008,
    PATCOPY = 0x00F00021,
    PATINVERT = 0x005A0049,
    DSTINVERT = 0x00550009,
    BLACKNESS = 0x00000042,
    WHITENESS = 0x00FF0062
};

/// Fills with the selected brush; `mode` is one of those that need no source.
void PatBlt(HDC dc, const TRect& rect, TBlitMode mode);
void BitBlt(HDC dc, const TRect& target, HDC source, TPoint from, TBlitMode mode = SRCCOPY);
void StretchBlt(HDC dc, const TRect& target, HDC source, const TRect& from, TBlitMode mode = SRCCOPY);

} // namespace qor::gui
