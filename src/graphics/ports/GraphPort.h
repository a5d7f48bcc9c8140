#pragma once

#include "graphics/ports/PortObjects.h"
#include "lib/core/BaseObject.h"
#include "platform/gui/drawing/Bitmaps.h"

#include <span>
#include <string_view>

namespace qor::graphics {

class TDib;

// What sort of device a port draws on: the bits of `TGraphPort::Kind`.
constexpr std::uint8_t PortKindDC = 0x01;
constexpr std::uint8_t PortKindWindow = 0x02;
constexpr std::uint8_t PortKindPrinter = 0x04;
constexpr std::uint8_t PortKindEditorScreen = 0x08;
constexpr std::uint8_t PortKindMetafile = 0x10;
constexpr std::uint8_t PortKindMeasuring = 0x20;

// An alignment byte is one horizontal value and one vertical value, or-ed.
constexpr std::uint8_t AlignLeft = 0x01;
constexpr std::uint8_t AlignRight = 0x02;
constexpr std::uint8_t AlignCentre = 0x03;
constexpr std::uint8_t AlignJustified = 0x04; ///< For `LayoutFormText` only.
constexpr std::uint8_t AlignTop = 0x10;
constexpr std::uint8_t AlignBottom = 0x20;
constexpr std::uint8_t AlignMiddle = 0x30;

/// Where the top-left corner of a block goes. Unknown values keep it at the left or top edge.
TPoint AlignInRect(const TRect& rect, TSize block, std::uint8_t alignment);

/// The surface that everything is drawn through. The base draws nothing.
///
/// The rectangles of figures include all four edges, and their corners may come in any order.
class TGraphPort : public core::TBaseObject
{
public:
    TGraphPort() = default;
    TGraphPort(const TGraphPort&) = delete;
    TGraphPort& operator=(const TGraphPort&) = delete;

    /// Logical units per inch.
    virtual int Resolution() const;
    virtual void ReservedHook(int) {}
    virtual TRect GetClipRect() const { return {}; }

    virtual void DrawLine(TPoint /*from*/, TPoint /*to*/) {}
    virtual void DrawPolyline(std::span<const TPoint>) {}
    virtual void DrawRectangle(const TRect&) {}
    virtual void DrawRoundRect(const TRect&, int /*radiusX*/, int /*radiusY*/) {}
    /// The outline is closed only when the last point repeats the first.
    virtual void DrawPolygon(std::span<const TPoint>) {}
    virtual void DrawEllipse(const TRect&) {}
    /// Runs counter-clockwise from the ray through `start` to the ray through `end`.
    virtual void DrawArc(const TRect&, TPoint /*start*/, TPoint /*end*/) {}

    /// The point is the top-left corner of the text's line.
    virtual void DrawTextAt(TPoint, std::string_view) {}
    virtual void DrawTextWidths(TPoint, std::string_view, std::span<const int> /*advances*/) {}
    virtual void DrawTextInRect(const TRect&, std::string_view, std::uint8_t /*alignment*/) {}

    // Form text: between `BeginFormText` and `EndFormText`, `WriteText` and `NewLine` collect runs in the current
    // font instead of drawing. The collected text can then be laid out, measured and drawn.
    virtual void BeginFormText() {}
    virtual void EndFormText() {}
    virtual void ClearFormText() {}
    virtual void DrawFormText(TPoint) {}
    /// (0, 0, width - 1, height - 1).
    virtual TRect GetFormTextRect() const { return {}; }
    virtual void DrawFormTextInRect(const TRect&, std::uint8_t /*alignment*/) {}
    virtual void WriteText(std::string_view) {}
    /// Lines break after a space or any of `breakCharacters`.
    virtual void LayoutFormText(std::uint8_t /*alignment*/, int /*width*/, std::string_view /*breakCharacters*/) {}
    virtual void NewLine() {}
    /// Where `WriteText` goes on outside form text; y is the baseline.
    virtual void SetTextPos(TPoint) {}
    virtual TPoint GetTextPos() const { return {}; }

    virtual void SelectDefaultPalette() {}
    virtual bool IsDirectColor() const { return false; }
    virtual void StretchDib(const TRect&, const TDib&, gui::HPALETTE) {}
    /// Draws rows 1:1. Pixels of up to 8 bits are indexes into the palette.
    virtual void DrawDibBits(gui::HPALETTE, TPoint, std::span<const std::uint8_t> /*rows*/,
                             const gui::BITMAPINFOHEADER&)
    {}

    /// Takes `gui::R2_COPYPEN` or `gui::R2_XORPEN` and returns the previous operation.
    virtual int SetRop(int) { return 0; }
    virtual int TextWidth(std::string_view text) { return Font.TextWidth(text); }

    // Each realises its object on the device and clears its `Changed`.
    virtual void ApplyPen() {}
    virtual void ApplyBrush() {}
    virtual void ApplyFont() {}
    virtual void ApplyTextColor() {}

    // For ports that can work both in logical units and in pixels.
    virtual void ToDevicePoints(std::span<TPoint>) {}
    virtual void ToLogicalPoints(std::span<TPoint>) {}
    virtual void UseDeviceUnits() {}
    virtual void UseLogicalUnits() {}

    /// Four lines: top, right, bottom, left.
    void DrawFrame(const TRect& rect);
    bool IsDCPort() const { return (Kind & PortKindDC) != 0; }
    const gui::TEXTMETRIC& TextMetrics() const { return Font.Metrics; }

    float ToInches(float length) const;
    float ToMillimetres(float length) const;
    float ToPoints(float length) const;
    float FromInches(float inches) const;
    float FromMillimetres(float millimetres) const;
    float FromPoints(float points) const;

    TPortPen Pen{this};
    TPortBrush Brush{this};
    TPortFont Font{this};
    std::uint8_t Kind = 0;
};

} // namespace qor::graphics
