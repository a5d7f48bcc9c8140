#include "graphics/text/FormatText.h"

#include "graphics/objects/FontStyle.h"
#include "graphics/text/TextIterators.h"

#include <utility>

namespace qor::graphics {

std::vector<std::string_view> SplitAtLineBreaks(std::string_view chars)
{
    constexpr std::string_view Breaks = "\r\n";
    std::vector<std::string_view> pieces;
    for (std::size_t cut = chars.find_first_of(Breaks); cut != chars.npos; cut = chars.find_first_of(Breaks)) {
        pieces.push_back(chars.substr(0, cut));
        chars.remove_prefix(cut + 1);
        if (chars.starts_with('\r') || chars.starts_with('\n'))
            chars.remove_prefix(1);
    }
    pieces.push_back(chars);
    return pieces;
}

TFormatText::TFormatText(const TParStyle& style, const TFontStyle& font, int width)
    : Resolution(font.Resolution()), m_width(width)
{
    Append(std::make_unique<TParagraph>(style, font, width));
}

TFormatText::TFormatText(const TFormatText& source)
    : TList(), NoWordWrap(source.NoWordWrap), Resolution(source.Resolution), m_width(source.m_width),
      m_keptStyles(source.m_keptStyles)
{
    for (const auto& paragraph : source)
        Append(std::make_unique<TParagraph>(*paragraph));
    Seek(source.CurrentIndex());
}

void TFormatText::Insert(std::unique_ptr<TParagraph> paragraph)
{
    paragraph->Text = this;
    TList::Insert(std::move(paragraph));
}

const TFontStyle& TFormatText::CaretFont() const
{
    TCParIterator before(*CurrentParagraph());
    return before.Prev() ? before.CurrentFont() : *CurrentRun()->Font;
}

void TFormatText::GoStart()
{
    First()->GoStart();
}

void TFormatText::GoEnd()
{
    Seek(Count() - 1)->GoEnd();
}

bool TFormatText::IsEmpty() const
{
    return std::all_of(begin(), end(), [](const auto& paragraph) { return paragraph->CharCount() == 0; });
}

int TFormatText::MinWidth() const
{
    int width = 0;
    for (const auto& paragraph : *this)
        width = std::max(width, paragraph->MinWidth());
    return width;
}

std::optional<char> TFormatText::FirstVisibleChar() const
{
    std::optional<char> first;
    ForEachRun([&first](const TFormatBlock& run) {
        const std::size_t visible = run.GetChars().find_first_not_of(" \t");
        if (!first && visible != std::string_view::npos)
            first = run.GetChars()[visible];
    });
    return first;
}

void TFormatText::ForEachRun(const std::function<void(TFormatBlock&)>& visit) const
{
    for (const auto& paragraph : *this) {
        for (const auto& line : *paragraph) {
            for (const auto& run : *line)
                visit(*run);
        }
    }
}

void TFormatText::NoteChange(int linesBefore)
{
    if (CurrentParagraph()->Count() != linesBefore)
        ChangeCode = TTextChange::LineCount;
    else if (ChangeCode != TTextChange::CaretLine)
        ChangeCode = TTextChange::Lines;
}

void TFormatText::InsertChars(std::string_view chars, const TFontStyle& font)
{
    ChangeCode = TTextChange::None;
    const int lines = CurrentParagraph()->Count();
    CurrentParagraph()->InsertLine(std::make_unique<TFormatLine>(font, chars));
    NoteChange(lines);
}

void TFormatText::InsertLines(std::string_view chars, const TFontStyle& font)
{
    bool first = true;
    for (const std::string_view piece : SplitAtLineBreaks(chars)) {
        if (!std::exchange(first, false))
            NewParagraph(CurrentParStyle(), font);
        InsertChars(piece, font);
    }
}

void TFormatText::NewParagraph(const TParStyle& style, const TFontStyle& font)
{
    auto tail = CurrentParagraph()->CutTail();
    TParagraph& paragraph = InsertAt(CurrentIndex() + 1, std::make_unique<TParagraph>(style, font, m_width));
    paragraph.InsertLine(std::move(tail));
    paragraph.GoStart();
    ChangeCode = TTextChange::LineCount;
}

bool TFormatText::JoinNextParagraph(bool reflow)
{
    if (!AtParagraphEnd() || !PeekNext())
        return false;

    const auto next = DeleteAt(CurrentIndex() + 1);
    TParagraph& paragraph = *Prev();
    const int joint = paragraph.CharCount();
    if (next->CharCount() > 0) {
        while (auto line = next->DeleteAt(0))
            paragraph.Append(std::move(line));
    }
    paragraph.GoToChar(joint);
    // The lines taken over were wrapped for other indents, so none of them can be trusted.
    if (reflow)
        paragraph.ReflowAll();
    ChangeCode = TTextChange::LineCount;
    return true;
}

/// Moves the caret on to the next real character; false when none follows.
bool TFormatText::SkipToChar()
{
    TCTextIterator position(*this);
    return position.Current() != '\0' && position.Apply();
}

bool TFormatText::DeleteChar(bool reflow)
{
    ChangeCode = TTextChange::None;
    if (!SkipToChar())
        return false;
    const int lines = CurrentParagraph()->Count();
    CurrentParagraph()->DeleteChar(reflow);
    NoteChange(lines);
    return true;
}

bool TFormatText::RemoveChar(bool last)
{
    if (!SkipToChar())
        return false;
    CurrentRun()->DeleteCurrent();
    CurrentLine()->RemoveEmptyRun();
    if (last)
        CurrentParagraph()->ReflowAll();
    return true;
}

int TFormatText::SetWidth(int width)
{
    for (const auto& paragraph : *this)
        paragraph->SetWidth(width);
    return std::exchange(m_width, width);
}

void TFormatText::TrimTrailingEmptyParagraphs()
{
    while (Count() > 1 && LastData()->CharCount() == 0)
        DeleteAt(Count() - 1);
    GoStart();
}

} // namespace qor::graphics
