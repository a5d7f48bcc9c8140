#pragma once

#include "platform/gui/Types.h"

#include <memory>
#include <string>

namespace qor::core {
class TBaseStream;
}

// How things are stroked, filled and lettered. A field on which several selected objects disagree holds a mixed
// marker, and applying a record leaves such fields of the target alone.
namespace qor::graphics {

using gui::COLORREF;

constexpr std::int32_t MixedMarker = -32767;
constexpr std::uint8_t MixedCode = 255;
constexpr COLORREF MixedColor = 0x10000000;

constexpr COLORREF BlackColor = 0x000000;
constexpr COLORREF WhiteColor = 0xFFFFFF;

/// `Visible` occurs only in records that are applied: it shows what was invisible and changes nothing else.
enum class TLineStyle : std::uint8_t
{
    None,
    Solid,
    Dash,
    Dot,
    DashDot,
    DashDotDot,
    Visible = 254,
    Mixed = MixedCode
};
enum class TBrushKind : std::uint8_t
{
    None,
    Solid,
    Hatched,
    Gradient,
    Visible = 254,
    Mixed = MixedCode
};

enum class THatchStyle : std::uint8_t
{
    BackDiagonal,
    Cross,
    DiagonalCross,
    ForwardDiagonal,
    Horizontal,
    Vertical,
    Mixed = MixedCode
};

/// Named after where the base colour lies.
enum class TGradientDirection : std::uint8_t
{
    LeftToRight,
    RightToLeft,
    TopToBottom,
    BottomToTop,
    TopLeft,
    TopRight,
    BottomLeft,
    BottomRight,
    Mixed = MixedCode
};

// The style word has five 2-bit fields. The first four hold 0 off, 1 on, 2 mixed; both position bits mean mixed.
constexpr std::uint16_t FontBold = 0x0001;
constexpr std::uint16_t FontItalic = 0x0004;
constexpr std::uint16_t FontUnderline = 0x0010;
constexpr std::uint16_t FontStrikeOut = 0x0040;
constexpr std::uint16_t FontSuperscript = 0x0100;
constexpr std::uint16_t FontSubscript = 0x0200;
constexpr std::uint16_t FontPosition = FontSuperscript | FontSubscript;
constexpr std::uint16_t MixedFontStyle = 0x03AA;

struct TGrPenInfo
{
    std::int32_t Width = 0; ///< In the port's units; 0 is a hairline.
    TLineStyle Style = TLineStyle::Solid;
    COLORREF Color = BlackColor;

    friend bool operator==(const TGrPenInfo&, const TGrPenInfo&) = default;
};

struct TGrBrushInfo
{
    TBrushKind Kind = TBrushKind::Solid;
    COLORREF Color = WhiteColor;
    THatchStyle Hatch = THatchStyle::BackDiagonal;
    TGradientDirection GradientDirection = TGradientDirection::TopToBottom;
    std::int32_t GradientAmount = 0; ///< From -128, towards black, to 128, towards white.

    /// Compares all fields, whatever the kind; see `SameBrushInfo`.
    friend bool operator==(const TGrBrushInfo&, const TGrBrushInfo&) = default;
};

struct TGrFontInfo
{
    std::int32_t Size = 20; ///< Half points.
    std::uint16_t Style = 0;
    COLORREF Color = BlackColor;
    std::string Face = "Arial"; ///< Empty when mixed.

    friend bool operator==(const TGrFontInfo&, const TGrFontInfo&) = default;
};

inline constexpr TGrPenInfo DefaultPenInfo;
inline constexpr TGrBrushInfo DefaultBrushInfo;
inline const TGrFontInfo DefaultFontInfo;

inline constexpr TGrPenInfo MixedPenInfo{MixedMarker, TLineStyle::Mixed, MixedColor};
inline constexpr TGrBrushInfo MixedBrushInfo{TBrushKind::Mixed, MixedColor, THatchStyle::Mixed,
                                             TGradientDirection::Mixed, MixedMarker};
inline const TGrFontInfo MixedFontInfo{MixedMarker, MixedFontStyle, MixedColor, ""};

/// -1, 0 or 1. Brushes are compared by the fields that their kind uses.
int ComparePenInfo(const TGrPenInfo& a, const TGrPenInfo& b);
int CompareBrushInfo(const TGrBrushInfo& a, const TGrBrushInfo& b);
int CompareFontInfo(const TGrFontInfo& a, const TGrFontInfo& b);

bool SamePenInfo(const TGrPenInfo& a, const TGrPenInfo& b);
bool SameBrushInfo(const TGrBrushInfo& a, const TGrBrushInfo& b);
bool SameFontInfo(const TGrFontInfo& a, const TGrFontInfo& b);
/// The two need the same device font: colour does not count, and a superscript is as good as a subscript.
bool SameFontSelection(const TGrFontInfo& a, const TGrFontInfo& b);

void WritePenInfo(core::TBaseStream& stream, const TGrPenInfo& pen);
void WriteBrushInfo(core::TBaseStream& stream, const TGrBrushInfo& brush);
/// False when the face was cut to 255 characters.
bool WriteFontInfo(core::TBaseStream& stream, const TGrFontInfo& font);

TGrPenInfo ReadPenInfo(core::TBaseStream& stream);
/// The fields that the kind does not store come back mixed.
TGrBrushInfo ReadBrushInfo(core::TBaseStream& stream);
TGrFontInfo ReadFontInfo(core::TBaseStream& stream);

/// Marks the fields of `target` that differ from those of `other` as mixed.
void MergePenInfo(TGrPenInfo& target, const TGrPenInfo& other);
void MergeBrushInfo(TGrBrushInfo& target, const TGrBrushInfo& other);
void MergeFontInfo(TGrFontInfo& target, const TGrFontInfo& other);

/// Copies the fields of `source` that are not mixed.
void ApplyPenInfo(TGrPenInfo& target, const TGrPenInfo& source);
void ApplyBrushInfo(TGrBrushInfo& target, const TGrBrushInfo& source);
void ApplyFontInfo(TGrFontInfo& target, const TGrFontInfo& source);

std::unique_ptr<TGrPenInfo> NewPenInfo(TLineStyle style, std::int32_t width, COLORREF colour);
std::unique_ptr<TGrBrushInfo> NewBrushInfo(TBrushKind kind, COLORREF colour, THatchStyle hatch,
                                           TGradientDirection direction, std::int32_t amount);
std::unique_ptr<TGrFontInfo> NewFontInfo(std::int32_t size, std::uint16_t style, COLORREF colour, std::string face);

} // namespace qor::graphics
