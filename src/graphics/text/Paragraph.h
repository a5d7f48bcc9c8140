#pragma once

#include "graphics/objects/ParStyle.h"
#include "graphics/text/FormatLine.h"

namespace qor::graphics {

class TFormatText;

/// A paragraph of a formatted text: at least one line, wrapped to the available width.
class TParagraph : public TList<TFormatLine>
{
public:
    /// One line with one empty run in the font.
    TParagraph(const TParStyle& style, const TFontStyle& font, int width);
    /// The copy belongs to no text yet.
    TParagraph(const TParagraph& source);

    /// Shared and never null. Assigning another does not wrap the lines again; `SetStyle` does.
    const TParStyle* Style;
    /// Set by the text that takes the paragraph in.
    TFormatText* Text = nullptr;

    void Insert(std::unique_ptr<TFormatLine> line) final;

    const TGrParInfo& Info() const { return Style->Info; }
    /// A plain paragraph ignores its indents and spacing.
    bool IsPlain() const { return Info().Alignment == TParAlignment::Plain; }
    int AvailWidth() const { return m_availWidth; }

    int Height() const;
    int Width() const;
    /// The narrowest layout width at which the first character still fits.
    int MinWidth() const;
    int AverageCharWidth() const;

    int CharCount() const;
    std::string GetChars() const;
    int CharsBeforeCaret() const;
    int CharsToEnd() const { return CharCount() - CharsBeforeCaret(); }
    void GoStart();
    void GoEnd();
    /// Puts the caret before that character; between two lines it stands at the start of the second.
    void GoToChar(int index);

    /// Inserts the carrier's runs at the caret, which ends up after them.
    void InsertLine(std::unique_ptr<TFormatLine> carrier);
    /// Deletes the character that the caret stands before; false at the end of the paragraph.
    bool DeleteChar(bool reflow);
    /// Takes out everything from the caret on.
    std::unique_ptr<TFormatLine> CutTail();

    /// Wraps again after a change of the current line and the `linesBack` before it, only as far as lines change,
    /// and puts the caret `charsFromEnd` before the end.
    void Reflow(int charsFromEnd, int linesBack);
    void ReflowAll();
    void SetWidth(int width);
    void SetStyle(const TParStyle& style);

private:
    int MergeLines(int from, int leastMerges);

    int m_availWidth;
};

} // namespace qor::graphics
