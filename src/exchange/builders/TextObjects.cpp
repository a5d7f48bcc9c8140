#include "exchange/builders/TextObjects.h"

#include "exchange/builders/ImportedObjects.h"
#include "graphics/geometry/Rects.h"
#include "graphics/text/MacroEditor.h"
#include "graphics/units/Units.h"

#include <deque>

namespace qor::exchange {

using namespace graphics;

namespace {

constexpr TGrParInfo ParagraphInfo{.TabStep = 75};
constexpr std::string_view Marks = "$%^_";
constexpr char SymbolMark = '$';

void ApplyMark(char mark, TGrFontInfo& font)
{
    if (mark == SymbolMark)
        font.Face = "Symbol";
    else
        font.Style = mark == '%' ? FontItalic : mark == '^' ? FontSuperscript : FontSubscript;
}

/// `fonts` takes the styles that the text refers to.
void InsertRuns(TFormatText& text, std::string_view markup, const TGrFontInfo& baseFont, std::deque<TFontStyle>& fonts)
{
    std::size_t position = 0;
    std::string run;
    for (TGrFontInfo font = baseFont; ReadMarkupRun(markup, position, run, font); font = baseFont)
        if (!run.empty())
            text.InsertLines(run, fonts.emplace_back(font, LogicalResolution));
}

} // namespace

bool ReadMarkupRun(std::string_view text, std::size_t& position, std::string& run, TGrFontInfo& font)
{
    run.clear();
    if (position >= text.size())
        return false;

    const std::string_view rest = text.substr(position);
    const char first = rest[0];
    const char second = rest.size() > 1 ? rest[1] : '\0';
    font.Style = 0;
    if (second == '{' && Marks.find(first) != std::string_view::npos) {
        ApplyMark(first, font);
        run = rest.substr(2, rest.substr(2).find('}'));
        position = std::min(position + run.size() + std::string_view("^{}").size(), text.size());
    } else if (first == SymbolMark && second != '\0') {
        if (second != SymbolMark)
            ApplyMark(first, font);
        run = second;
        position += 2;
    } else {
        run = rest.substr(0, rest.find_first_of(Marks, 1));
        position += run.size();
    }
    return !run.empty() || position < text.size();
}

std::unique_ptr<TDrawText> CreateTextObjectWithFont(TBasePicture* picture, std::string_view text, const TRect& rect,
                                                    bool markup, const TGrFontInfo& font)
{
    if (!picture || text.empty())
        return nullptr;

    const TParStyle paragraph(ParagraphInfo);
    std::deque<TFontStyle> fonts;
    TFormatText formatted(paragraph, fonts.emplace_back(font, LogicalResolution), rect.Width());
    if (markup)
        InsertRuns(formatted, text, font, fonts);
    else
        TMacroEditor(formatted).InsertLines(text);

    return MakeFittedTextBox(*picture, formatted, RectToRealRect(rect).TopLeft());
}

std::unique_ptr<TDrawText> CreateTextObject(TBasePicture* picture, std::string_view text, const TRect& rect,
                                            bool markup, int fontSize)
{
    TGrFontInfo font = DefaultFontInfo;
    font.Size = fontSize;
    return CreateTextObjectWithFont(picture, text, rect, markup, font);
}

} // namespace qor::exchange
