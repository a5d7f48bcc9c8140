#pragma once

#include "graphics/text/TextBuilders.h"

#include <gtest/gtest.h>

namespace qor::graphics {

/// Texts in a fixed-pitch font, so that widths can be given in characters.
class TTextFixture : public testing::Test
{
protected:
    static TFontStyle Font(std::uint16_t style) { return {{20, style, BlackColor, "Courier New"}, 300}; }

    /// A text with room for just that many characters on a line.
    TFormatText Text(std::string_view chars, int columns = 80, const TGrParInfo& info = {})
    {
        TFormatText text(Styles.Add(TParStyle(info)), Plain, columns * Cell + 1);
        text.InsertLines(chars, Plain);
        return text;
    }

    /// The characters, with | between lines and / between paragraphs.
    static std::string Layout(const TFormatText& text)
    {
        std::string layout;
        for (const auto& paragraph : text) {
            for (const auto& line : *paragraph)
                layout += line->GetChars() + (paragraph->IsLast(line.get()) ? '/' : '|');
        }
        layout.pop_back();
        return layout;
    }

    TGrStyleCollection Styles;
    const TFontStyle Plain = Font(0);
    const TFontStyle Italic = Font(FontItalic);
    const TFontStyle Subscript = Font(FontSubscript);
    const int Cell = Plain.CharWidth('m');
};

} // namespace qor::graphics
