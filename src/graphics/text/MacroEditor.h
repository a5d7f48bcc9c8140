#pragma once

#include "graphics/text/TextIterators.h"

namespace qor::graphics {

/// Told which part of a text has to be repainted.
class TEditHandler
{
public:
    virtual ~TEditHandler() = default;

    /// The line at `start` and the `moreLines` after it, as far as the text has them.
    virtual void ParagraphsChanged(const TTextPos& /*start*/, int /*moreLines*/) {}
    /// Everything from `start` to the end of the text.
    virtual void RangeChanged(const TTextPos& /*start*/) {}
    virtual void AllChanged() {}
};

/// Edits a formatted text through a selection. A position counts the characters before it and one for each paragraph
/// break. With `extend`, a movement leaves the anchor where it is.
///
/// The fonts and paragraph styles that are passed in go into the text as they are and must outlive it.
class TMacroEditor
{
public:
    static constexpr int LastPosition = 65535;

    /// Starts at the text's caret. Owns neither the text nor the handler.
    explicit TMacroEditor(TFormatText& text, TEditHandler* handler = nullptr);

    TFormatText& Text;
    TEditHandler* Handler;
    bool NoticesOn = true;

    int Anchor() const { return m_anchor; }
    int Caret() const { return m_caret; }
    bool HasSelection() const { return m_anchor != m_caret; }
    /// False, and no change, when either is negative or beyond `LastPosition`.
    bool SetSelection(int anchor, int caret);

    /// The position of the text's own caret.
    int CaretIndex() const;
    /// The text's own caret. Like every `TTextPos`, it is valid until the text changes.
    TTextPos GetPosition() const;
    TTextPos AnchorPos() const { return HasSelection() ? PositionAt(m_anchor) : GetPosition(); }
    TTextPos PositionAt(int position) const;
    bool SetPosition(const TTextPos& position, bool extend);

    /// Each answers how far it got; a negative count goes the other way.
    int MoveLeft(int count, bool extend = false) { return MoveRight(-count, extend); }
    int MoveRight(int count, bool extend = false);
    void MoveCaretTo(int position);
    /// False when there is no such line. The column is remembered across shorter lines.
    bool LineUp(bool extend = false);
    bool LineDown(bool extend = false);
    void LineStart(bool extend = false);
    void LineEnd(bool extend = false);
    void TextStart(bool extend = false);
    /// False when the caret already was there.
    bool TextEnd(bool extend = false);
    /// False at the start of a paragraph, from where it goes to the end of the one before.
    bool WordLeft(bool extend = false);
    void WordRight(bool extend = false);
    /// False at the start of the text.
    bool ParagraphUp(bool extend = false);
    void ParagraphDown(bool extend = false);

    /// The font of the next insertion, until the caret moves; null for the caret's font.
    void SetInsertStyle(const TFontStyle* font) { m_pendingStyle = font; }
    const TFontStyle& InsertStyle() const { return m_pendingStyle ? *m_pendingStyle : Text.CaretFont(); }

    // Each insertion replaces the selection.
    /// A CR or LF becomes a character of the line.
    void InsertText(std::string_view chars);
    /// Starts a paragraph at each line break.
    void InsertLines(std::string_view chars);
    void InsertParagraph();
    /// `source` must be another text.
    void InsertFormattedText(const TFormatText& source, bool select);

    /// Deletes forward, or backward for a negative count, and answers how many went.
    /// With a selection it deletes that instead and answers 0.
    int DeleteChars(int count);
    void DeleteSelection();
    /// The copy shares the text's styles.
    std::unique_ptr<TFormatText> CopySelection() const;

    void SetParagraphStyle(TParagraph& paragraph, const TParStyle& style);
    /// Answers the old width. Sends no notice.
    int SetWidth(int width);

    /// Sends the notice for the last change.
    void NotifyChanged();

private:
    static constexpr int NoGoalColumn = -1;

    struct TNotice
    {
        TTextChange Kind = TTextChange::None;
        int LineCount = 0;
        /// A position on the first line that changed; without one the notice starts at or just above the caret's.
        std::optional<int> Start;
    };

    void SeekText(int position);
    void Moved(bool extend);
    bool MoveToLine(TFormatLine* line, bool extend);
    bool DeleteOne();
    bool EraseSelection();
    void Edited(const TNotice& notice);
    TNotice LastChange() const;
    TFormatLine* NoticeLine() const;

    const TFontStyle* m_pendingStyle = nullptr;
    int m_goalColumn = NoGoalColumn;
    int m_anchor = 0;
    int m_caret = 0;
    TNotice m_notice;
};

} // namespace qor::graphics
