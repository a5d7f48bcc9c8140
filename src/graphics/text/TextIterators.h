#pragma once

#include "graphics/text/FormatText.h"

// Iterators keep a position of their own and move the text's caret only in `Apply`. All start at the caret.
// None may be used after lines or runs were added or removed.
namespace qor::graphics {

/// A place in a text. Without a run it stands for the start of the line.
struct TTextPos
{
    TParagraph* Paragraph = nullptr;
    TFormatLine* Line = nullptr;
    TFormatBlock* Run = nullptr;
    int Offset = -1;

    friend bool operator==(const TTextPos&, const TTextPos&) = default;
};

/// Walks the four levels of a text. A move on one level restarts those below at their first elements. A `Next`
/// that finds nothing answers null and keeps the position; a `Prev` that finds nothing only restarts the levels below.
class TTextIterator
{
public:
    explicit TTextIterator(TFormatText& text);

    /// Goes back to the text's caret.
    void Sync();
    /// Does nothing unless paragraph, line and run are given and each belongs to the level above.
    void SeekTo(const TTextPos& position);
    /// Moves the text's caret here; false when paragraphs came or went since `Sync`.
    bool Apply() const;

    TParagraph* FirstParagraph();
    TParagraph* NextParagraph();
    TParagraph* PrevParagraph();
    TParagraph* LastParagraph();
    TFormatLine* FirstLine();
    TFormatLine* NextLine();
    TFormatLine* PrevLine();
    TFormatLine* LastLine();
    TFormatBlock* FirstRun();
    TFormatBlock* NextRun();
    TFormatBlock* PrevRun();
    TFormatBlock* LastRun();
    char FirstChar() { return m_chars.First(); }
    char NextChar() { return m_chars.Next(); }
    char PrevChar() { return m_chars.Prev(); }
    char EndChar() { return m_chars.End(); }

    TParagraph* CurrentParagraph() const { return m_paragraphs.Current(); }
    TFormatLine* CurrentLine() const { return m_lines.Current(); }
    TFormatBlock* CurrentRun() const { return m_runs.Current(); }
    char CurrentChar() const { return m_chars.Current(); }
    TTextPos Position() const { return {CurrentParagraph(), CurrentLine(), CurrentRun(), m_chars.Index()}; }

    void ForEachParagraph(const std::function<void(TParagraph&)>& visit) const;
    void ForEachRun(const std::function<void(TFormatBlock&)>& visit) const { m_text->ForEachRun(visit); }

private:
    TParagraph* EnterParagraph(TParagraph* reached);
    TFormatLine* EnterLine(TFormatLine* reached);
    TFormatBlock* EnterRun(TFormatBlock* reached);

    TFormatText* m_text;
    int m_paragraphCount;
    TListIterator<TParagraph> m_paragraphs;
    TListIterator<TFormatLine> m_lines;
    TListIterator<TFormatBlock> m_runs;
    TCharListIterator m_chars;
};

/// Steps through the characters of a line. Each move answers the character reached, or 0 when there is none.
class TCLineIterator
{
public:
    /// Throws `EFail` for a line without runs.
    explicit TCLineIterator(TFormatLine& line);

    char First();
    char Next();
    char Prev();
    char End();
    /// From the end of a run to the next character, when one follows.
    char SkipToChar();
    void Apply() const;

    char Current() const { return m_chars.Current(); }
    const TFontStyle& CurrentFont() const { return *m_runs.Current()->Font; }

private:
    TFormatLine* m_line;
    TListIterator<TFormatBlock> m_runs;
    TCharListIterator m_chars;
};

/// The same through a paragraph.
class TCParIterator
{
public:
    explicit TCParIterator(TParagraph& paragraph);

    char First();
    char Next();
    char Prev();
    char End();
    char SkipToChar();
    void Apply() const;

    char Current() const { return m_chars.Current(); }
    const TFontStyle& CurrentFont() const { return m_chars.CurrentFont(); }

private:
    TParagraph* m_paragraph;
    TListIterator<TFormatLine> m_lines;
    TCLineIterator m_chars;
};

/// The same through a whole text. A paragraph break is no character.
class TCTextIterator
{
public:
    explicit TCTextIterator(TFormatText& text);

    /// To the first character at or after the text's caret.
    char Start();
    char First();
    char Next();
    char Prev();
    /// False when paragraphs came or went since the iterator was made.
    bool Apply() const;

    char Current() const { return m_chars.Current(); }
    const TFontStyle& CurrentFont() const { return m_chars.CurrentFont(); }

private:
    TFormatText* m_text;
    int m_paragraphCount;
    TListIterator<TParagraph> m_paragraphs;
    TCParIterator m_chars;
};

/// Steps through the lines of a text, across paragraphs.
class TLTextIterator
{
public:
    explicit TLTextIterator(TFormatText& text) : m_position(text) {}

    /// Null at the first line of the text.
    TFormatLine* PrevLine();
    /// Null at the last.
    TFormatLine* NextLine();

private:
    TTextIterator m_position;
};

} // namespace qor::graphics
