#pragma once

#include <optional>
#include <string_view>
#include <variant>

// The control words that the RTF reader knows, and what they set. Lengths are twips.

namespace qor::exchange {

enum class TRTFDestination
{
    Text,
    Skip,
    FontTable,
    ColorTable
};

struct TRTFCharacterFormat
{
    int Bold = 0;
    int Underline = 0;
    int Italic = 0;
    int StrikeOut = 0;
    int Size = 24; ///< Half points.
    int Font = -1;
    int Color = -1;
    int Superscript = 0;
    int Subscript = 0;
};

struct TRTFParagraphFormat
{
    int LeftIndent = 0;
    int RightIndent = 0;
    int FirstIndent = 0;
    int Justification = 0; ///< Left, right, centred, justified.
    int SpaceBefore = 0;
    int SpaceAfter = 0;
};

/// What a group saves and restores.
struct TRTFState
{
    TRTFCharacterFormat Character;
    TRTFParagraphFormat Paragraph;
    TRTFDestination Destination = TRTFDestination::Text;
};

struct TRTFDocProp
{
    int PaperWidth = 12240;
    int LeftMargin = 1800;
    int RightMargin = 1800;
    int DefaultTab = 720;
    int DefaultFont = -1;
    // The entry of the colour table that is being read.
    int Red = 0;
    int Green = 0;
    int Blue = 0;
};

enum class TRTFSpecial
{
    Binary,
    Hexadecimal,
    Ignorable
};

enum class TRTFReset
{
    /// A property of the page or the section, which a text box does not have.
    Nothing,
    Character,
    Paragraph,
    Position
};

struct TRTFProperty
{
    std::variant<int TRTFCharacterFormat::*, int TRTFParagraphFormat::*, int TRTFDocProp::*, TRTFReset> Target;
    int Default = 0;
    /// The default holds whatever parameter the control word has.
    bool PassDefault = false;

    void Apply(std::optional<int> parameter, TRTFState& state, TRTFDocProp& document) const;
};

/// A control word stands for a character, starts a destination, sets a property or changes how the input is read.
using TRTFSymbol = std::variant<char, TRTFDestination, TRTFProperty, TRTFSpecial>;

/// Null for an unknown word.
const TRTFSymbol* FindRTFSymbol(std::string_view keyword);

} // namespace qor::exchange
