#pragma once

#include "graphics/text/CharList.h"

#include <vector>

namespace qor::graphics {

class TFontStyle;
class TFormatLine;

/// A run as it is drawn: tabs have become spaces and every character has its advance.
struct TGlyphs
{
    std::string Chars;
    std::vector<int> Widths;
    int Width = 0;
};

/// A run: characters of one line in one font.
class TFormatBlock : public TCharList
{
public:
    /// The caret ends up after the characters.
    explicit TFormatBlock(const TFontStyle& font, std::string_view chars = {});

    /// Set by the line that takes the run in.
    TFormatLine* Line = nullptr;
    /// Shared and never null. Assigning another does not wrap the text again.
    const TFontStyle* Font;

    void Insert(std::string_view chars) final;
    bool Delete(int count) final;

    /// Moves the characters from the caret on to the target's caret; false when the fonts differ.
    bool MoveTailTo(TFormatBlock& target);

    /// Valid until the run changes.
    std::string_view GetChars(bool fromStart = true) const { return Chars().substr(fromStart ? 0 : CurrentIndex()); }
    int CharCount() const { return Count(); }
    int Spaces() const { return m_spaces; }
    int Tabs() const { return m_tabs; }

    int CharWidth(char character) const;
    /// Tabs advance to their stops.
    int Width() const;
    int WidthWithoutSpaces() const;
    /// Where the first `count` characters end when the run starts at `x` within its line.
    int Advance(int x, int count) const;
    /// Where one character ends that starts at `x` within the line.
    int AdvanceOver(int x, char character) const;

    TGlyphs GetGlyphs() const;

private:
    void CountBlanks(std::string_view chars, int step);

    int m_spaces = 0;
    int m_tabs = 0;
};

} // namespace qor::graphics
