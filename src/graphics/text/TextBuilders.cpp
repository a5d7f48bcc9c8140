#include "graphics/text/TextBuilders.h"

#include "graphics/geometry/Rects.h"

namespace qor::graphics {

namespace {

/// Wide enough for no line to wrap.
constexpr int UnboundedWidth = INT16_MAX;

const TFontStyle& FontForMode(TMarkupMode mode, const TFontStyle& base, TMarkupFonts& fonts)
{
    const auto derive = [&base](std::unique_ptr<TFontStyle>& font, std::uint16_t style,
                                const std::string& face) -> const TFontStyle& {
        if (!font) {
            const TGrFontInfo info{base.Info().Size, style, base.Info().Color, face};
            font = std::make_unique<TFontStyle>(info, base.Resolution());
        }
        return *font;
    };
    switch (mode) {
    case TMarkupMode::Superscript:
        return derive(fonts.Superscript, FontSuperscript, base.Info().Face);
    case TMarkupMode::Subscript:
        return derive(fonts.Subscript, FontSubscript, base.Info().Face);
    case TMarkupMode::Symbol:
        return derive(fonts.Symbol, base.Info().Style, "Symbol");
    default:
        return base;
    }
}

} // namespace

char ScanMarkupChar(std::string_view markup, int& index, TMarkupMode& mode)
{
    while (index < std::ssize(markup)) {
        switch (const char character = markup[index++]) {
        case '$':
            mode = TMarkupMode::Symbol;
            break;
        case '^':
            mode = TMarkupMode::Superscript;
            break;
        case '_':
            mode = TMarkupMode::Subscript;
            break;
        case '}':
            mode = TMarkupMode::Normal;
            break;
        case '{':
            break;
        default:
            return character;
        }
    }
    mode = TMarkupMode::End;
    return '\0';
}

void InsertMarkup(TMacroEditor& editor, std::string_view markup, bool newParagraph, const TFontStyle& baseFont,
                  TMarkupFonts& fonts)
{
    if (newParagraph)
        editor.InsertParagraph();
    int index = 0;
    TMarkupMode mode = TMarkupMode::Normal;
    while (const char character = ScanMarkupChar(markup, index, mode)) {
        editor.SetInsertStyle(&FontForMode(mode, baseFont, fonts));
        editor.InsertText({&character, 1});
    }
}

void InsertTextWithBreaks(TMacroEditor& editor, std::string_view text, int first, int last,
                          const std::vector<int>* breaks)
{
    std::string pending;
    const auto flush = [&] {
        if (!pending.empty())
            editor.InsertText(std::exchange(pending, {}));
    };
    for (int i = std::max(first, 0); i <= last && i < std::ssize(text); ++i) {
        if (breaks ? std::ranges::binary_search(*breaks, i) : text[i] == '\r') {
            flush();
            const TFontStyle& font = editor.InsertStyle();
            editor.InsertParagraph();
            editor.SetInsertStyle(&font);
        }
        if (text[i] != '\r')
            pending += text[i];
    }
    flush();
}

std::unique_ptr<TDrawText> TextObjectFromStrings(std::span<const std::string> strings, TBasePicture& picture,
                                                 const TRect& rect, const TGrParInfo& paragraph,
                                                 const TGrFontInfo& font)
{
    const TParStyle parStyle(paragraph);
    const TFontStyle fontStyle(font, picture.Resolution());
    TFormatText text(parStyle, fontStyle, UnboundedWidth);
    for (const std::string& string : strings) {
        if (&string != strings.data())
            text.NewParagraph(parStyle, fontStyle);
        text.InsertChars(string, fontStyle);
    }
    return std::make_unique<TDrawText>(&picture, RectToRealRect(rect), text, true);
}

void InsertTextIntoObject(std::unique_ptr<TFormatText> text, TDrawText& box, TMacroEditor& editor)
{
    if (!text)
        return;
    text->ForEachRun([&box](TFormatBlock& run) { run.Font = &box.ShareFont(*run.Font); });
    for (const auto& paragraph : *text)
        paragraph->Style = &box.ShareParStyle(*paragraph->Style);
    editor.InsertFormattedText(*text, false);
}

} // namespace qor::graphics
