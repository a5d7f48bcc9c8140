#pragma once

#include "graphics/text/DrawText.h"
#include "graphics/text/MacroEditor.h"

namespace qor::graphics {

enum class TMarkupMode
{
    End,
    Normal,
    Superscript,
    Subscript,
    Symbol
};

/// The next character of a markup such as `CH_{3}^{+}` from `index` on, which moves past it. `$`, `^`, `_` and `}`
/// set the mode on the way and `{` is skipped. After the last character the mode becomes `End`.
char ScanMarkupChar(std::string_view markup, int& index, TMarkupMode& mode);

/// The fonts of a markup besides its base font. `InsertMarkup` derives those that it needs and finds empty.
/// They must outlive the text.
struct TMarkupFonts
{
    std::unique_ptr<TFontStyle> Superscript;
    std::unique_ptr<TFontStyle> Subscript;
    std::unique_ptr<TFontStyle> Symbol;
};

void InsertMarkup(TMacroEditor& editor, std::string_view markup, bool newParagraph, const TFontStyle& baseFont,
                  TMarkupFonts& fonts);

/// Types the characters `first` to `last`. Paragraphs start at the indexes in `breaks`, which is sorted, and CRs are
/// dropped; when it is null they start at the CRs.
void InsertTextWithBreaks(TMacroEditor& editor, std::string_view text, int first, int last,
                          const std::vector<int>* breaks);

/// A text box in stretch mode with a paragraph for each string, at the top left corner of the rectangle.
std::unique_ptr<TDrawText> TextObjectFromStrings(std::span<const std::string> strings, TBasePicture& picture,
                                                 const TRect& rect, const TGrParInfo& paragraph,
                                                 const TGrFontInfo& font);

/// Inserts a text that has styles of its own through the editor of the box's text.
void InsertTextIntoObject(std::unique_ptr<TFormatText> text, TDrawText& box, TMacroEditor& editor);

} // namespace qor::graphics
