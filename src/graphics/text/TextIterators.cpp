#include "graphics/text/TextIterators.h"

#include "lib/core/Exceptions.h"

namespace qor::graphics {

namespace {

/// The list's current item, or its last one when it stands on the end marker.
template <typename Item>
TListIterator<Item> AtCurrentItem(const TList<Item>& list)
{
    if (list.Count() == 0)
        throw core::EFail("An empty part of a text cannot be walked");
    TListIterator<Item> items(list);
    if (!items.Current())
        items.Last();
    return items;
}

// The character iterators are all alike: `items` walks a container and `chars` the characters of its current item.

template <typename Item, typename Chars>
char EnterAtStart(Item* item, Chars& chars)
{
    chars = Chars(*item);
    return chars.First();
}

template <typename Item, typename Chars>
char EnterAtEnd(Item* item, Chars& chars)
{
    chars = Chars(*item);
    return chars.End();
}

/// Goes on through the following items when the step within the current one `reached` no character.
template <typename Item, typename Chars>
char ContinueForward(char reached, TListIterator<Item>& items, Chars& chars)
{
    while (reached == '\0' && !items.AtLast())
        reached = EnterAtStart(items.Next(), chars);
    return reached;
}

template <typename Item, typename Chars>
char StepBack(TListIterator<Item>& items, Chars& chars)
{
    char reached = chars.Prev();
    while (reached == '\0' && !items.AtFirst()) {
        EnterAtEnd(items.Prev(), chars);
        reached = chars.Prev();
    }
    return reached;
}

} // namespace

TTextIterator::TTextIterator(TFormatText& text)
    : m_text(&text), m_paragraphCount(text.Count()), m_paragraphs(AtCurrentItem(text)),
      m_lines(AtCurrentItem(*CurrentParagraph())), m_runs(AtCurrentItem(*CurrentLine())), m_chars(*CurrentRun())
{}

void TTextIterator::Sync()
{
    *this = TTextIterator(*m_text);
}

void TTextIterator::SeekTo(const TTextPos& position)
{
    const int paragraph = m_text->IndexOf(position.Paragraph);
    const int line = paragraph < 0 ? -1 : position.Paragraph->IndexOf(position.Line);
    const int run = line < 0 ? -1 : position.Line->IndexOf(position.Run);
    if (run < 0)
        return;
    EnterParagraph(m_paragraphs.Seek(paragraph));
    EnterLine(m_lines.Seek(line));
    EnterRun(m_runs.Seek(run));
    m_chars.Seek(position.Offset);
}

bool TTextIterator::Apply() const
{
    if (m_text->Count() != m_paragraphCount)
        return false;
    m_text->Seek(m_paragraphs.Index())->Seek(m_lines.Index())->Seek(m_runs.Index())->Seek(m_chars.Index());
    return true;
}

TParagraph* TTextIterator::EnterParagraph(TParagraph* reached)
{
    m_lines = TListIterator<TFormatLine>(*CurrentParagraph());
    FirstLine();
    return reached;
}

TFormatLine* TTextIterator::EnterLine(TFormatLine* reached)
{
    m_runs = TListIterator<TFormatBlock>(*CurrentLine());
    FirstRun();
    return reached;
}

TFormatBlock* TTextIterator::EnterRun(TFormatBlock* reached)
{
    EnterAtStart(CurrentRun(), m_chars);
    return reached;
}

TParagraph* TTextIterator::FirstParagraph()
{
    return EnterParagraph(m_paragraphs.First());
}

TParagraph* TTextIterator::NextParagraph()
{
    return m_paragraphs.AtLast() ? nullptr : EnterParagraph(m_paragraphs.Next());
}

TParagraph* TTextIterator::PrevParagraph()
{
    return EnterParagraph(m_paragraphs.Prev());
}

TParagraph* TTextIterator::LastParagraph()
{
    return EnterParagraph(m_paragraphs.Last());
}

TFormatLine* TTextIterator::FirstLine()
{
    return EnterLine(m_lines.First());
}

TFormatLine* TTextIterator::NextLine()
{
    return m_lines.AtLast() ? nullptr : EnterLine(m_lines.Next());
}

TFormatLine* TTextIterator::PrevLine()
{
    return EnterLine(m_lines.Prev());
}

TFormatLine* TTextIterator::LastLine()
{
    return EnterLine(m_lines.Last());
}

TFormatBlock* TTextIterator::FirstRun()
{
    return EnterRun(m_runs.First());
}

TFormatBlock* TTextIterator::NextRun()
{
    return m_runs.AtLast() ? nullptr : EnterRun(m_runs.Next());
}

TFormatBlock* TTextIterator::PrevRun()
{
    return EnterRun(m_runs.Prev());
}

TFormatBlock* TTextIterator::LastRun()
{
    return EnterRun(m_runs.Last());
}

void TTextIterator::ForEachParagraph(const std::function<void(TParagraph&)>& visit) const
{
    for (const auto& paragraph : *m_text)
        visit(*paragraph);
}

TCLineIterator::TCLineIterator(TFormatLine& line)
    : m_line(&line), m_runs(AtCurrentItem(line)), m_chars(*m_runs.Current())
{}

char TCLineIterator::First()
{
    return ContinueForward(EnterAtStart(m_runs.First(), m_chars), m_runs, m_chars);
}

char TCLineIterator::Next()
{
    return ContinueForward(m_chars.Next(), m_runs, m_chars);
}

char TCLineIterator::Prev()
{
    return StepBack(m_runs, m_chars);
}

char TCLineIterator::End()
{
    return EnterAtEnd(m_runs.Last(), m_chars);
}

char TCLineIterator::SkipToChar()
{
    return ContinueForward(m_chars.Current(), m_runs, m_chars);
}

void TCLineIterator::Apply() const
{
    m_line->Seek(m_runs.Index())->Seek(m_chars.Index());
}

TCParIterator::TCParIterator(TParagraph& paragraph)
    : m_paragraph(&paragraph), m_lines(AtCurrentItem(paragraph)), m_chars(*m_lines.Current())
{}

char TCParIterator::First()
{
    return ContinueForward(EnterAtStart(m_lines.First(), m_chars), m_lines, m_chars);
}

char TCParIterator::Next()
{
    return ContinueForward(m_chars.Next(), m_lines, m_chars);
}

char TCParIterator::Prev()
{
    return StepBack(m_lines, m_chars);
}

char TCParIterator::End()
{
    return EnterAtEnd(m_lines.Last(), m_chars);
}

char TCParIterator::SkipToChar()
{
    return ContinueForward(m_chars.SkipToChar(), m_lines, m_chars);
}

void TCParIterator::Apply() const
{
    m_paragraph->Seek(m_lines.Index());
    m_chars.Apply();
}

TCTextIterator::TCTextIterator(TFormatText& text)
    : m_text(&text), m_paragraphCount(text.Count()), m_paragraphs(AtCurrentItem(text)), m_chars(*m_paragraphs.Current())
{
    Start();
}

char TCTextIterator::Start()
{
    m_paragraphs = AtCurrentItem(*m_text);
    m_chars = TCParIterator(*m_paragraphs.Current());
    return ContinueForward(m_chars.SkipToChar(), m_paragraphs, m_chars);
}

char TCTextIterator::First()
{
    return ContinueForward(EnterAtStart(m_paragraphs.First(), m_chars), m_paragraphs, m_chars);
}

char TCTextIterator::Next()
{
    return ContinueForward(m_chars.Next(), m_paragraphs, m_chars);
}

char TCTextIterator::Prev()
{
    return StepBack(m_paragraphs, m_chars);
}

bool TCTextIterator::Apply() const
{
    if (m_text->Count() != m_paragraphCount)
        return false;
    m_text->Seek(m_paragraphs.Index());
    m_chars.Apply();
    return true;
}

TFormatLine* TLTextIterator::PrevLine()
{
    if (TFormatLine* line = m_position.PrevLine())
        return line;
    return m_position.PrevParagraph() ? m_position.LastLine() : nullptr;
}

TFormatLine* TLTextIterator::NextLine()
{
    if (TFormatLine* line = m_position.NextLine())
        return line;
    return m_position.NextParagraph() ? m_position.CurrentLine() : nullptr;
}

} // namespace qor::graphics
