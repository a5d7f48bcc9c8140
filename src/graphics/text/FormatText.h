#pragma once

#include "graphics/text/Paragraph.h"

#include <functional>
#include <optional>
#include <span>

namespace qor::core {
class TBaseStream;
}

namespace qor::graphics {

class TGrStyleCollection;

/// What the last editing primitive changed.
enum class TTextChange
{
    None,
    /// The paragraph has more or fewer lines, so everything below may have moved.
    LineCount,
    /// `ReflowLines` lines changed in place.
    Lines,
    /// Only the caret's line changed, at the end of its paragraph.
    CaretLine
};

/// Rich text: paragraphs of lines of runs, always laid out. The caret is the path of current items down to a
/// character. The text only refers to its styles, which must outlive it (but see `KeepStyles`).
class TFormatText : public TList<TParagraph>
{
public:
    /// One empty paragraph.
    TFormatText(const TParStyle& style, const TFontStyle& font, int width);
    /// A deep copy that shares the styles and has its caret in the same place.
    TFormatText(const TFormatText& source);
    /// Reads the "AFT" form, which names styles by their index in `styles`; throws `EFail` when it is malformed.
    TFormatText(core::TBaseStream& stream, std::span<const TGraphStyle* const> styles);

    /// Lines break at any character instead of after blanks.
    bool NoWordWrap = false;
    int ReflowLines = 0;
    TTextChange ChangeCode = TTextChange::None;
    int Resolution = 0;

    void Insert(std::unique_ptr<TParagraph> paragraph) final;

    /// For a text built with styles of its own: they are freed with the text and the last of its copies.
    void KeepStyles(std::shared_ptr<const TGrStyleCollection> styles) { m_keptStyles = std::move(styles); }

    TParagraph* CurrentParagraph() const { return Current(); }
    TFormatLine* CurrentLine() const { return CurrentParagraph()->Current(); }
    TFormatBlock* CurrentRun() const { return CurrentLine()->Current(); }
    char CurrentChar() const { return CurrentRun()->Current(); }
    const TParStyle& CurrentParStyle() const { return *CurrentParagraph()->Style; }
    /// The font of the character before the caret in its paragraph, else that of the caret's run.
    const TFontStyle& CaretFont() const;
    bool AtParagraphEnd() const { return CurrentParagraph()->CharsToEnd() == 0; }
    void GoStart();
    void GoEnd();

    bool IsEmpty() const;
    int Width() const { return m_width; }
    int MinWidth() const;
    /// The first character that is neither a space nor a tab.
    std::optional<char> FirstVisibleChar() const;
    void ForEachRun(const std::function<void(TFormatBlock&)>& visit) const;

    /// Inserts at the caret. A CR or LF becomes a character of the line.
    void InsertChars(std::string_view chars, const TFontStyle& font);
    /// Inserts at the caret, starting a paragraph at each line break.
    void InsertLines(std::string_view chars, const TFontStyle& font);
    /// Splits the paragraph at the caret, which goes to the start of the new one.
    void NewParagraph(const TParStyle& style, const TFontStyle& font);
    /// False unless the caret is at the end of a paragraph that has a successor.
    bool JoinNextParagraph(bool reflow);
    /// Deletes the next character, in whichever paragraph it lies; false when there is none.
    bool DeleteChar(bool reflow);
    /// `DeleteChar` for a range: only the `last` step wraps the paragraph again.
    bool RemoveChar(bool last);
    /// Wraps every paragraph again and answers the old width.
    int SetWidth(int width);
    /// Leaves the caret at the start of the text.
    void TrimTrailingEmptyParagraphs();

    /// Writes the "AFT" form.
    void Store(core::TBaseStream& stream, std::span<const TGraphStyle* const> styles) const;

    /// The characters, with CR LF between paragraphs.
    std::string PlainText() const;
    /// One line, with `${..}` around Symbol, `^{..}` superscript, `_{..}` subscript and `%{..}` italic runs.
    std::string Markup() const;
    /// `PlainText` and a zero byte.
    void WritePlain(core::TBaseStream& stream) const;
    /// `Markup` and a zero byte.
    void WriteMarkup(core::TBaseStream& stream) const;

private:
    bool SkipToChar();
    void NoteChange(int linesBefore);

    int m_width = 0;
    std::shared_ptr<const TGrStyleCollection> m_keptStyles;
};

/// Cuts a text at CR and LF. Two of them in a row are one break.
std::vector<std::string_view> SplitAtLineBreaks(std::string_view chars);

} // namespace qor::graphics
