#include "graphics/text/FormatBlock.h"

#include "graphics/objects/FontStyle.h"
#include "graphics/text/FormatLine.h"

namespace qor::graphics {

TFormatBlock::TFormatBlock(const TFontStyle& font, std::string_view chars) : Font(&font)
{
    Insert(chars);
}

void TFormatBlock::Insert(std::string_view chars)
{
    chars = chars.substr(0, chars.find('\0')); // 0 is what the end marker reads as
    CountBlanks(chars, 1);
    TCharList::Insert(chars);
}

bool TFormatBlock::Delete(int count)
{
    CountBlanks(GetChars(false).substr(0, count), -1);
    return TCharList::Delete(count);
}

void TFormatBlock::CountBlanks(std::string_view chars, int step)
{
    m_spaces += step * static_cast<int>(std::ranges::count(chars, ' '));
    m_tabs += step * static_cast<int>(std::ranges::count(chars, '\t'));
}

bool TFormatBlock::MoveTailTo(TFormatBlock& target)
{
    if (target.Font != Font)
        return false;
    target.Insert(GetChars(false));
    Delete(Count());
    return true;
}

int TFormatBlock::CharWidth(char character) const
{
    return character == '\0' ? 0 : Font->CharWidth(character);
}

int TFormatBlock::AdvanceOver(int x, char character) const
{
    if (character == '\t' && Line && Line->HasTabStops())
        return Line->NextTabStop(x);
    return x + CharWidth(character);
}

int TFormatBlock::Advance(int x, int count) const
{
    for (const char character : Chars().substr(0, count))
        x = AdvanceOver(x, character);
    return x;
}

int TFormatBlock::Width() const
{
    const int start = m_tabs > 0 && Line ? Line->RunStart(*this) : 0;
    return Advance(start, Count()) - start;
}

int TFormatBlock::WidthWithoutSpaces() const
{
    return Font->TextWidth(Chars()) - m_spaces * CharWidth(' ');
}

TGlyphs TFormatBlock::GetGlyphs() const
{
    const bool justified = Line && Line->ComputeJustification();
    int tabsAhead = Line ? Line->TabsFrom(*this) : 0;
    const int start = tabsAhead > 0 ? Line->RunStart(*this) : 0;

    TGlyphs glyphs{std::string(Chars())};
    glyphs.Widths.reserve(glyphs.Chars.size());
    for (char& character : glyphs.Chars) {
        const int x = start + glyphs.Width;
        const bool stretched = justified && character == ' ' && tabsAhead == 0;
        glyphs.Widths.push_back(stretched ? Line->JustifyWidth : AdvanceOver(x, character) - x);
        glyphs.Width += glyphs.Widths.back();
        if (character == '\t') {
            character = ' ';
            --tabsAhead;
        }
    }

    if (justified && Line->IsLast(this)) {
        for (int i = Count() - 1; CharAt(i) == ' '; --i)
            glyphs.Widths[i] = CharWidth(' ');
    }
    return glyphs;
}

} // namespace qor::graphics
