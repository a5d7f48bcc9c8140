#include "graphics/text/MacroEditor.h"

#include "graphics/objects/FontStyle.h"
#include "platform/system/CodePages.h"

#include <cstdlib>
#include <utility>

namespace qor::graphics {

using system::IsCharAlphaNumeric;

namespace {

/// The position at which the paragraph with that index starts.
int ParagraphStart(const TFormatText& text, int index)
{
    int position = 0;
    for (int i = 0; i < index; ++i)
        position += text.At(i)->CharCount() + 1;
    return position;
}

int EndPosition(const TFormatText& text)
{
    return ParagraphStart(text, text.Count()) - 1;
}

/// The item that holds the character at `index`, or else the last; `index` is made relative to it.
template <typename Item>
Item* ItemHolding(const TList<Item>& items, int& index, int gapAfterItem)
{
    for (const auto& item : items) {
        const int length = item->CharCount() + gapAfterItem;
        if (index < length || items.IsLast(item.get()))
            return item.get();
        index -= length;
    }
    return nullptr;
}

const TFontStyle& FirstFont(const TParagraph& paragraph)
{
    return *paragraph.FirstData()->FirstData()->Font;
}

/// Inserts the part of `source` between two positions at the caret of `target`; calls `step` after each primitive.
void InsertRange(TFormatText& target, const TFormatText& source, int from, int to, const std::function<void()>& step)
{
    int position = 0;
    for (const auto& paragraph : source) {
        if (position > from && position <= to) {
            target.NewParagraph(*paragraph->Style, FirstFont(*paragraph));
            step();
        }
        for (const auto& line : *paragraph) {
            for (const auto& run : *line) {
                const int first = std::max(from - position, 0);
                const int last = std::min(to - position, run->CharCount());
                position += run->CharCount();
                if (first >= last)
                    continue;
                target.InsertChars(run->GetChars().substr(first, last - first), *run->Font);
                step();
            }
        }
        ++position;
    }
}

} // namespace

TMacroEditor::TMacroEditor(TFormatText& text, TEditHandler* handler)
    : Text(text), Handler(handler), m_anchor(CaretIndex()), m_caret(m_anchor)
{}

int TMacroEditor::CaretIndex() const
{
    return ParagraphStart(Text, Text.CurrentIndex()) + Text.CurrentParagraph()->CharsBeforeCaret();
}

TTextPos TMacroEditor::GetPosition() const
{
    return TTextIterator(Text).Position();
}

TTextPos TMacroEditor::PositionAt(int position) const
{
    int index = std::max(position, 0);
    TParagraph* paragraph = ItemHolding(Text, index, 1);
    TFormatLine* line = ItemHolding(*paragraph, index, 0);
    TFormatBlock* run = ItemHolding(*line, index, 0);
    return {paragraph, line, run, std::min(index, run->CharCount())};
}

void TMacroEditor::SeekText(int position)
{
    TTextIterator target(Text);
    target.SeekTo(PositionAt(position));
    target.Apply();
}

bool TMacroEditor::SetSelection(int anchor, int caret)
{
    if (std::min(anchor, caret) < 0 || std::max(anchor, caret) > LastPosition)
        return false;
    const int end = EndPosition(Text);
    m_anchor = std::min(anchor, end);
    m_caret = std::min(caret, end);
    if (CaretIndex() != m_caret)
        SeekText(m_caret);
    return true;
}

bool TMacroEditor::SetPosition(const TTextPos& position, bool extend)
{
    TTextIterator target(Text);
    target.SeekTo(position);
    target.Apply();
    const int caret = CaretIndex();
    return SetSelection(extend ? m_anchor : caret, caret);
}

/// Makes the selection follow the text's caret.
void TMacroEditor::Moved(bool extend)
{
    m_caret = CaretIndex();
    if (!extend)
        m_anchor = m_caret;
    m_pendingStyle = nullptr;
    m_goalColumn = NoGoalColumn;
}

int TMacroEditor::MoveRight(int count, bool extend)
{
    const int from = CaretIndex();
    const int steps = std::clamp(count, -from, EndPosition(Text) - from);
    if (steps != 0)
        SeekText(from + steps);
    Moved(extend);
    return std::abs(steps);
}

void TMacroEditor::MoveCaretTo(int position)
{
    MoveRight(position - CaretIndex());
}

bool TMacroEditor::MoveToLine(TFormatLine* line, bool extend)
{
    if (!line)
        return false;
    const int column = m_goalColumn == NoGoalColumn ? Text.CurrentLine()->CharsBeforeCaret() : m_goalColumn;
    TParagraph& paragraph = *Text.Seek(Text.IndexOf(line->Paragraph));
    paragraph.Seek(paragraph.IndexOf(line));
    // The end of a line that wraps is the start of the next.
    const int lastColumn = paragraph.IsLast(line) ? line->CharCount() : line->CharCount() - 1;
    line->GoToChar(std::min(column, lastColumn));
    Moved(extend);
    m_goalColumn = column;
    return true;
}

bool TMacroEditor::LineUp(bool extend)
{
    return MoveToLine(TLTextIterator(Text).PrevLine(), extend);
}

bool TMacroEditor::LineDown(bool extend)
{
    return MoveToLine(TLTextIterator(Text).NextLine(), extend);
}

void TMacroEditor::LineStart(bool extend)
{
    Text.CurrentLine()->GoStart();
    Moved(extend);
}

void TMacroEditor::LineEnd(bool extend)
{
    Text.CurrentLine()->GoEnd();
    Moved(extend);
}

void TMacroEditor::TextStart(bool extend)
{
    Text.GoStart();
    Moved(extend);
}

bool TMacroEditor::TextEnd(bool extend)
{
    return MoveRight(EndPosition(Text), extend) > 0;
}

bool TMacroEditor::WordLeft(bool extend)
{
    const std::string chars = Text.CurrentParagraph()->GetChars();
    const auto caret = chars.rend() - Text.CurrentParagraph()->CharsBeforeCaret();
    const auto wordStart =
        std::find_if_not(std::find_if(caret, chars.rend(), IsCharAlphaNumeric), chars.rend(), IsCharAlphaNumeric);
    MoveLeft(std::max(static_cast<int>(wordStart - caret), 1), extend);
    return caret != chars.rend();
}

void TMacroEditor::WordRight(bool extend)
{
    const std::string chars = Text.CurrentParagraph()->GetChars();
    const auto caret = chars.begin() + Text.CurrentParagraph()->CharsBeforeCaret();
    const auto nextWord =
        std::find_if(std::find_if_not(caret, chars.end(), IsCharAlphaNumeric), chars.end(), IsCharAlphaNumeric);
    MoveRight(std::max(static_cast<int>(nextWord - caret), 1), extend);
}

bool TMacroEditor::ParagraphUp(bool extend)
{
    if (MoveLeft(1, extend) == 0)
        return false;
    Text.CurrentParagraph()->GoStart();
    Moved(extend);
    return true;
}

void TMacroEditor::ParagraphDown(bool extend)
{
    MoveRight(Text.CurrentParagraph()->CharsToEnd() + 1, extend);
}

TMacroEditor::TNotice TMacroEditor::LastChange() const
{
    // The notice starts above the caret's line, which can be one line higher than the wrapping started.
    return {Text.ChangeCode, Text.ReflowLines + 1};
}

void TMacroEditor::Edited(const TNotice& notice)
{
    Moved(false);
    m_notice = notice;
    NotifyChanged();
}

void TMacroEditor::InsertText(std::string_view chars)
{
    const bool replaced = EraseSelection();
    Text.InsertChars(chars, InsertStyle());
    Edited(replaced ? TNotice{TTextChange::LineCount} : LastChange());
}

void TMacroEditor::InsertLines(std::string_view chars)
{
    EraseSelection();
    const int start = CaretIndex();
    Text.InsertLines(chars, InsertStyle());
    Edited({.Kind = TTextChange::LineCount, .Start = start});
}

void TMacroEditor::InsertParagraph()
{
    EraseSelection();
    Text.NewParagraph(Text.CurrentParStyle(), InsertStyle());
    Edited(LastChange());
}

void TMacroEditor::InsertFormattedText(const TFormatText& source, bool select)
{
    const bool forward = m_anchor < m_caret;
    TNotice notice{EraseSelection() ? TTextChange::LineCount : TTextChange::Lines};
    const int start = CaretIndex();
    notice.Start = start;
    InsertRange(Text, source, 0, EndPosition(source), [&] {
        notice.LineCount += Text.ReflowLines;
        if (Text.ChangeCode == TTextChange::LineCount)
            notice.Kind = TTextChange::LineCount;
    });

    Moved(false);
    if (select && forward)
        SetSelection(start, m_caret);
    else if (select)
        SetSelection(m_caret, start);
    m_notice = notice;
    NotifyChanged();
}

/// Deletes the character or the paragraph break after the caret.
bool TMacroEditor::DeleteOne()
{
    return Text.AtParagraphEnd() ? Text.JoinNextParagraph(true) : Text.DeleteChar(true);
}

int TMacroEditor::DeleteChars(int count)
{
    if (HasSelection()) {
        DeleteSelection();
        return 0;
    }

    const int wanted = count < 0 ? MoveLeft(-count) : count;
    int done = 0;
    while (done < wanted && DeleteOne())
        ++done;
    if (done > 0)
        Edited(done > 1 ? TNotice{TTextChange::LineCount} : LastChange());
    return done;
}

/// Sends no notice and keeps the font chosen for the next insertion; false without a selection.
bool TMacroEditor::EraseSelection()
{
    if (!HasSelection())
        return false;
    const int start = std::min(m_anchor, m_caret);
    SeekText(start);
    for (int left = std::abs(m_anchor - m_caret); left > 0; --left) {
        if (Text.AtParagraphEnd())
            Text.JoinNextParagraph(left == 1);
        else
            Text.RemoveChar(left == 1);
    }
    m_anchor = m_caret = start;
    return true;
}

void TMacroEditor::DeleteSelection()
{
    if (EraseSelection())
        Edited({TTextChange::LineCount});
}

std::unique_ptr<TFormatText> TMacroEditor::CopySelection() const
{
    const auto [from, to] = std::minmax(m_anchor, m_caret);
    const TTextPos first = PositionAt(from);
    auto copy = std::make_unique<TFormatText>(*first.Paragraph->Style, *first.Run->Font, Text.Width());
    InsertRange(*copy, Text, from, to, [] {});
    return copy;
}

void TMacroEditor::SetParagraphStyle(TParagraph& paragraph, const TParStyle& style)
{
    const int lines = paragraph.Count();
    const int height = paragraph.Height();
    paragraph.SetStyle(style);
    const bool inPlace = paragraph.Count() == lines && paragraph.Height() == height;
    m_notice = {inPlace ? TTextChange::Lines : TTextChange::LineCount, lines - 1,
                ParagraphStart(Text, Text.IndexOf(&paragraph))};
    NotifyChanged();
}

int TMacroEditor::SetWidth(int width)
{
    return width == Text.Width() ? width : Text.SetWidth(width);
}

TFormatLine* TMacroEditor::NoticeLine() const
{
    if (m_notice.Start)
        return PositionAt(*m_notice.Start).Line;
    TFormatLine* above = m_notice.Kind == TTextChange::CaretLine ? nullptr : TLTextIterator(Text).PrevLine();
    return above ? above : Text.CurrentLine();
}

void TMacroEditor::NotifyChanged()
{
    if (!NoticesOn || !Handler)
        return;
    TFormatLine* line = NoticeLine();
    const TTextPos start{line->Paragraph, line};
    switch (m_notice.Kind) {
    case TTextChange::LineCount:
        Handler->RangeChanged(start);
        break;
    case TTextChange::Lines:
        Handler->ParagraphsChanged(start, m_notice.LineCount);
        break;
    case TTextChange::CaretLine:
        Handler->ParagraphsChanged(start, 0);
        break;
    case TTextChange::None:
        break;
    }
}

} // namespace qor::graphics
