#pragma once

// Internal to the platform layer: the stored form of a metafile. It is a sequence of 16-bit words, and most records
// list their coordinates in reverse, y before x.

#include <cstddef>
#include <cstdint>

namespace qor::gui {

/// Type, header size, version, total size (two words), object count, longest record (two words), reserved.
constexpr std::size_t MetaHeaderWords = 9;
/// Size (two words) and function.
constexpr std::size_t RecordHeaderWords = 3;
constexpr std::size_t MetaFaceBytes = 32;

enum class TMetaFunction : std::uint16_t
{
    End = 0x0000,
    SaveDC = 0x001E,
    CreatePalette = 0x00F7,
    SetBkMode = 0x0102,
    SetMapMode = 0x0103,
    SetROP2 = 0x0104,
    RestoreDC = 0x0127,
    SelectObject = 0x012D,
    SetTextAlign = 0x012E,
    CreateDibPatternBrush = 0x0142,
    DeleteObject = 0x01F0,
    CreatePatternBrush = 0x01F9,
    SetBkColor = 0x0201,
    SetTextColor = 0x0209,
    SetWindowOrg = 0x020B,
    SetWindowExt = 0x020C,
    LineTo = 0x0213,
    MoveTo = 0x0214,
    CreatePen = 0x02FA,
    CreateFont = 0x02FB,
    CreateBrush = 0x02FC,
    Polygon = 0x0324,
    Polyline = 0x0325,
    IntersectClipRect = 0x0416,
    Ellipse = 0x0418,
    Rectangle = 0x041B,
    TextOut = 0x0521,
    RoundRect = 0x061C,
    PatBlt = 0x061D,
    CreateRegion = 0x06FF,
    Arc = 0x0817,
    ExtTextOut = 0x0A32,
    StretchDib = 0x0F43
};

} // namespace qor::gui
