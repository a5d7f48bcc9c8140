#include "graphics/text/Paragraph.h"

#include "graphics/text/FormatText.h"

#include <cmath>

namespace qor::graphics {

namespace {

int WidthBetweenIndents(const TGrParInfo& info, int width)
{
    return info.Alignment == TParAlignment::Plain ? width : width - info.LeftIndent - info.RightIndent;
}

} // namespace

TParagraph::TParagraph(const TParStyle& style, const TFontStyle& font, int width)
    : Style(&style), m_availWidth(width - style.Info.LeftIndent - style.Info.RightIndent)
{
    Append(std::make_unique<TFormatLine>(font));
}

TParagraph::TParagraph(const TParagraph& source) : TList(), Style(source.Style), m_availWidth(source.m_availWidth)
{
    for (const auto& line : source)
        Append(std::make_unique<TFormatLine>(*line));
    Seek(source.CurrentIndex());
}

void TParagraph::Insert(std::unique_ptr<TFormatLine> line)
{
    line->Paragraph = this;
    TList::Insert(std::move(line));
}

int TParagraph::Height() const
{
    int height = IsPlain() ? 0 : Info().SpaceBefore + Info().SpaceAfter;
    for (const auto& line : *this)
        height += line->SpacedHeight();
    return height;
}

int TParagraph::Width() const
{
    int width = 0;
    for (const auto& line : *this)
        width = std::max(width, line->Measure() + line->FirstIndent());
    return IsPlain() ? width : width + Info().LeftIndent + Info().RightIndent;
}

int TParagraph::MinWidth() const
{
    const TFormatBlock& run = *FirstData()->FirstData();
    return run.CharWidth(run.CharAt(0)) + Info().LeftIndent + Info().FirstIndent + Info().RightIndent;
}

int TParagraph::AverageCharWidth() const
{
    double sum = 0;
    for (const auto& line : *this)
        sum += line->AverageCharWidth();
    return static_cast<int>(std::lround(sum / Count()));
}

int TParagraph::CharCount() const
{
    int count = 0;
    for (const auto& line : *this)
        count += line->CharCount();
    return count;
}

std::string TParagraph::GetChars() const
{
    std::string chars;
    for (const auto& line : *this)
        chars += line->GetChars();
    return chars;
}

int TParagraph::CharsBeforeCaret() const
{
    int count = Current() ? Current()->CharsBeforeCaret() : 0;
    for (int i = 0; i < CurrentIndex(); ++i)
        count += At(i)->CharCount();
    return count;
}

void TParagraph::GoStart()
{
    First()->GoStart();
}

void TParagraph::GoEnd()
{
    Seek(Count() - 1)->GoEnd();
}

void TParagraph::GoToChar(int index)
{
    for (TFormatLine* line = First(); line; line = Next()) {
        const int count = line->CharCount();
        if (index < count) {
            line->GoToChar(index);
            return;
        }
        index -= count;
    }
    GoEnd();
}

void TParagraph::InsertLine(std::unique_ptr<TFormatLine> carrier)
{
    const int charsFromEnd = CharsToEnd();
    int linesPassed = 0;
    for (auto overflow = Current()->InsertAndWrap(std::move(carrier)); overflow; ++linesPassed) {
        if (TFormatLine* next = Next()) {
            next->GoStart();
            overflow = next->InsertAndWrap(std::move(overflow));
        } else {
            overflow = Append(std::move(overflow)).Wrap();
        }
    }

    if (charsFromEnd > 0 || linesPassed > 0) {
        Reflow(charsFromEnd, linesPassed);
    } else if (Text) {
        Text->ChangeCode = TTextChange::CaretLine;
        Text->ReflowLines = 0;
    }
    if (Text)
        Text->ReflowLines = std::max(Text->ReflowLines, linesPassed + 1);
}

bool TParagraph::DeleteChar(bool reflow)
{
    const int charsFromEnd = CharsToEnd() - 1;
    if (charsFromEnd < 0)
        return false;

    GoToChar(CharsBeforeCaret());
    Current()->Current()->DeleteCurrent();
    Current()->RemoveEmptyRun();
    if (charsFromEnd == 0 && Text)
        Text->ChangeCode = TTextChange::CaretLine;
    if (reflow)
        Reflow(charsFromEnd, 0);
    return true;
}

std::unique_ptr<TFormatLine> TParagraph::CutTail()
{
    const TFontStyle& typingFont = *Current()->Current()->Font;
    auto tail = std::make_unique<TFormatLine>();
    Current()->MoveTailTo(*tail);
    if (Current()->Count() > 0)
        Next();
    while (auto line = Delete()) {
        line->GoStart();
        line->MoveTailTo(*tail);
    }
    if (Count() == 0)
        Append(std::make_unique<TFormatLine>(typingFont));
    // What is left of a word that was cut may fit on the line above.
    GoEnd();
    Reflow(0, 0);
    return tail;
}

/// Merges each line after `from` into the one above and breaks that again; answers the number of merges.
/// After `leastMerges` it stops at a line that comes out as it went in, since nothing below can change.
int TParagraph::MergeLines(int from, int leastMerges)
{
    int merges = 0;
    int upper = from;
    while (auto lower = DeleteAt(upper + 1)) {
        const int charsTaken = lower->CharCount();
        At(upper)->GoEnd();
        auto overflow = At(upper)->InsertAndWrap(std::move(lower));
        ++merges;
        if (!overflow)
            continue;
        if (InsertAt(++upper, std::move(overflow)).CharCount() == charsTaken && merges >= leastMerges)
            return merges;
    }
    while (auto overflow = LastData()->Wrap())
        Append(std::move(overflow));
    return merges;
}

void TParagraph::Reflow(int charsFromEnd, int linesBack)
{
    // The line above may now have room for the first word of the changed one.
    const int merges = MergeLines(std::max(CurrentIndex() - linesBack - 1, 0), linesBack + 2);
    if (Text)
        Text->ReflowLines = merges;
    GoToChar(CharCount() - charsFromEnd);
}

void TParagraph::ReflowAll()
{
    const int caret = CharsBeforeCaret();
    MergeLines(0, Count());
    GoToChar(caret);
}

void TParagraph::SetWidth(int width)
{
    m_availWidth = WidthBetweenIndents(Info(), width);
    ReflowAll();
}

void TParagraph::SetStyle(const TParStyle& style)
{
    Style = &style;
    if (Text && !IsPlain())
        m_availWidth = WidthBetweenIndents(Info(), Text->Width());
    m_availWidth = std::max(m_availWidth, 1);
    ReflowAll();
}

} // namespace qor::graphics
