#pragma once

#include "exchange/cdx/Figures.h"

#include <map>

// The records of a CHM file. In memory its lengths are logical units and its font sizes half points.

namespace qor::exchange {

inline constexpr char ChmSignature = 'V';
inline constexpr char OldestChmVersion = 'Y';
inline constexpr char NewestChmVersion = 'a';

/// The colours of the file's own table follow black and white.
inline constexpr int FirstTableColor = 2;

struct TMemAtom
{
    static constexpr int Removed = 0, Plain = 7, ReversedLabel = 9;

    TPoint Position;
    std::string Label;
    int Kind = Plain;
    int Color = 0;
};

struct TMemBond
{
    static constexpr int RemovedDisplay = 255;

    int First = 0;
    int Second = 0;
    int Order = 1;
    int Display = 1;
    int Color = 0;
};

/// Also every other figure that two points define.
struct TArrowMem
{
    int Type = 0;
    TPoint Point1;
    TPoint Point2;
    int Color = 0;
};

struct TSplineMem
{
    std::vector<TRPoint> Points;
    unsigned Flags = 0;
    int Color = 0;
};

/// A style run.
struct TCSDesc
{
    int Start = 0;
    int FontId = 0;
    unsigned Face = 0;
    int Size = 0;
    int Color = 0;
};

/// A caption, or the style of an atom's label.
struct TStoreTextMem
{
    std::string Chars;
    std::vector<TCSDesc> Runs;
    TRect Rect;
    int Angle = 0; ///< Degrees.
    TPoint Position;
    int Justification = 0;
    int LineHeight = 0;
    int Atom = -1;
};

struct TChmFile
{
    /// Throws when the bytes are no CHM file of a known version.
    static TChmFile Read(std::string_view bytes);
    /// In the newest version, without arrows, splines and free captions. False when the format cannot count so much.
    bool Write(core::TBaseStream& stream) const;

    /// Black for an index beyond the table.
    gui::COLORREF ColorAt(int index) const;
    std::string FaceOf(int fontId) const;

    std::vector<TMemAtom> Atoms;
    std::vector<TMemBond> Bonds;
    std::vector<TArrowMem> Arrows;
    std::vector<TSplineMem> Splines;
    std::vector<TStoreTextMem> Texts;
    std::map<int, std::string> Fonts;
    std::vector<gui::COLORREF> Colors;
    TRect Page;
    TLineSettings Settings;
    /// For the labels that have no style of their own.
    TCSDesc LabelFont{.FontId = 0x7FFF, .Size = 20};
};

} // namespace qor::exchange
