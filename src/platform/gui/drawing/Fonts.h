#pragma once

#include "platform/gui/drawing/Handles.h"

#include <array>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Fonts and text. Text is Windows-1252, or the Symbol encoding in that face. Measures are logical units and are
// unhinted, so they are the same on every device and at every zoom.
namespace qor::gui {

constexpr int FW_NORMAL = 400;
constexpr int FW_BOLD = 700;

constexpr std::uint8_t ANSI_CHARSET = 0;
constexpr std::uint8_t DEFAULT_CHARSET = 1;
constexpr std::uint8_t SYMBOL_CHARSET = 2;

constexpr std::uint8_t OUT_TT_PRECIS = 4;
constexpr std::uint8_t OUT_TT_ONLY_PRECIS = 7;
constexpr std::uint8_t DRAFT_QUALITY = 1;

constexpr std::uint8_t TMPF_VECTOR = 0x02;
constexpr std::uint8_t TMPF_TRUETYPE = 0x04;

/// The longest face name that a font record keeps.
constexpr std::size_t MaxFaceLength = 31;

struct LOGFONT
{
    int Height = 0;     ///< Negative: the size of the em. Positive: the height of a line.
    int Width = 0;      ///< The average character width to stretch to; 0 for the natural one.
    int Escapement = 0; ///< Tenths of a degree, counter-clockwise.
    int Weight = FW_NORMAL;
    bool Italic = false;
    bool Underline = false;
    bool StrikeOut = false;
    std::uint8_t CharSet = DEFAULT_CHARSET;
    std::uint8_t OutPrecision = 0;
    std::uint8_t Quality = 0;
    std::string FaceName; ///< "MS Sans Serif", "Helv", "System" and the empty name give the interface font.

    friend bool operator==(const LOGFONT&, const LOGFONT&) = default;
};

struct TEXTMETRIC
{
    int Height = 0;
    int Ascent = 0;
    int Descent = 0;
    int InternalLeading = 0;
    int ExternalLeading = 0;
    int AveCharWidth = 0;
    int MaxCharWidth = 0;
    int Weight = 0;
    bool Italic = false;
    std::uint8_t PitchAndFamily = 0; ///< `TMPF_` bits; the interface font has none.
    std::uint8_t CharSet = 0;
};

/// Vertical measures point up from the baseline.
struct OUTLINETEXTMETRIC
{
    TEXTMETRIC TextMetrics;
    int Ascent = 0;
    int Descent = 0; ///< Negative.
    int CapHeight = 0;
    TRect FontBox; ///< Its top is the greater.
    int UnderscoreSize = 0;
    int UnderscorePosition = 0;
    int StrikeoutSize = 0;
    int StrikeoutPosition = 0;
};

using TCharWidths = std::array<int, 256>;

HFONT CreateFontIndirect(const LOGFONT& font);
LOGFONT GetObject(HFONT font);

/// The installed scalable families, sorted, with "Arial", "Courier New", "Symbol" and "Times New Roman" always there.
std::vector<std::string> EnumFontFamilies();

// Measures of the selected font.
TEXTMETRIC GetTextMetrics(HDC dc);
std::optional<OUTLINETEXTMETRIC> GetOutlineTextMetrics(HDC dc);
TCharWidths GetCharWidths(HDC dc);
/// The width is the sum of the characters' widths.
TSize GetTextExtent(HDC dc, std::string_view text);
TSize GetTextExtent(HFONT font, std::string_view text);

// Which point of the text `TextOut` is given.
constexpr int TA_LEFT = 0;
constexpr int TA_RIGHT = 2;
constexpr int TA_CENTER = 6;
constexpr int TA_TOP = 0;
constexpr int TA_BOTTOM = 8;
constexpr int TA_BASELINE = 24;

int SetTextAlign(HDC dc, int alignment);

/// Draws one line, whatever the raster operation. `advances` is empty or has one entry for each character.
void TextOut(HDC dc, TPoint at, std::string_view text, std::span<const int> advances = {});

constexpr unsigned DT_LEFT = 0;
constexpr unsigned DT_TOP = 0;
constexpr unsigned DT_CENTER = 0x1;
constexpr unsigned DT_RIGHT = 0x2;
constexpr unsigned DT_VCENTER = 0x4;
constexpr unsigned DT_BOTTOM = 0x8;
constexpr unsigned DT_WORDBREAK = 0x10;
constexpr unsigned DT_SINGLELINE = 0x20;
constexpr unsigned DT_NOCLIP = 0x100;
constexpr unsigned DT_CALCRECT = 0x400;
constexpr unsigned DT_NOPREFIX = 0x800;
constexpr unsigned DT_EDITCONTROL = 0x2000; ///< Breaks a word that is wider than the rectangle.
constexpr unsigned DT_END_ELLIPSIS = 0x8000;

/// Lays text out in a rectangle and returns the size that it takes; with `DT_CALCRECT` nothing is drawn.
TSize DrawText(HDC dc, std::string_view text, const TRect& rect, unsigned format);

} // namespace qor::gui
