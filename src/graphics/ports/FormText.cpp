#include "graphics/ports/FormText.h"

#include "graphics/ports/GraphPort.h"
#include "lib/core/Numbers.h"

#include <algorithm>

namespace qor::graphics {
namespace {

using TCells = std::span<TCharCell>;

/// Until it is laid out, a longer text goes on in a new line.
constexpr std::size_t CharactersPerStep = 255;

bool IsInk(const TCharCell& cell)
{
    return cell.Char != ' ';
}

int NaturalWidth(TCells cells)
{
    int width = 0;
    for (const TCharCell& cell : cells)
        width += cell.Advance;
    return width;
}

TCells WithoutTrailingSpaces(TCells cells)
{
    return {cells.begin(), std::find_if(cells.rbegin(), cells.rend(), IsInk).base()};
}

TRect InclusiveRect(int top, int width, int height)
{
    return {0, top, width - 1, top + height - 1};
}

void MeasureLine(TParLine& line, int top)
{
    line.Width = 0;
    line.Ascent = line.Style->Ascent;
    line.Descent = line.Style->Descent;
    line.Height = line.Style->Height + 1;
    for (const TCharCell& cell : line.Cells) {
        line.Width += cell.Adjusted;
        line.Ascent = std::max(line.Ascent, cell.Style->Ascent);
        line.Descent = std::max(line.Descent, cell.Style->Descent);
        line.Height = std::max(line.Height, cell.Style->Height);
    }
    line.Bounds = InclusiveRect(top, line.Width, line.Height);
}

void MeasureParagraph(TFormText::TParagraph& paragraph, int top)
{
    paragraph.Width = paragraph.Height = 0;
    for (TParLine& line : paragraph.Lines) {
        MeasureLine(line, top + paragraph.Height);
        paragraph.Width = std::max(paragraph.Width, line.Width);
        paragraph.Height += line.Height;
    }
    paragraph.Bounds = InclusiveRect(top, paragraph.Width, paragraph.Height);
}

void Append(TParLine& line, TCells cells)
{
    for (TCharCell cell : cells) {
        cell.Adjusted = cell.Advance;
        line.Cells.push_back(cell);
    }
}

void Wrap(std::vector<TParLine>& lines, int width, std::string_view breakCharacters)
{
    std::vector<TCharCell> cells;
    for (const TParLine& line : lines)
        cells.insert(cells.end(), line.Cells.begin(), line.Cells.end());
    lines = {TParLine{lines.front().Style}};

    const auto endsWord = [&](const TCharCell& cell) {
        return !IsInk(cell) || breakCharacters.find(cell.Char) != breakCharacters.npos;
    };
    int lineWidth = 0;
    for (auto start = cells.begin(); start != cells.end();) {
        const auto end = std::find_if(start, cells.end() - 1, endsWord) + 1;
        const TCells word(start, end);
        const int wordWidth = NaturalWidth(word);
        // A word is either one space, which may hang over the edge, or starts with ink.
        if (lineWidth != 0 && lineWidth + wordWidth > width && IsInk(word.front())) {
            lines.push_back({word.front().Style});
            lineWidth = 0;
        }
        Append(lines.back(), word);
        lineWidth += wordWidth;
        start = end;
    }
}

/// Shares `extra` out among the spaces in proportion to their widths, carrying the rounding from right to left.
void StretchSpaces(TCells cells, int extra)
{
    int spaces = 0;
    for (const TCharCell& cell : cells)
        spaces += IsInk(cell) ? 0 : cell.Advance;
    float carry = 0;
    for (auto cell = cells.rbegin(); cell != cells.rend() && spaces != 0; ++cell) {
        if (IsInk(*cell))
            continue;
        const auto exact = static_cast<float>(double(cell->Advance) * (extra + spaces) / spaces + carry);
        cell->Adjusted = core::TrueRound(exact);
        carry = exact - static_cast<float>(cell->Adjusted);
    }
}

void AlignLine(TParLine& line, std::uint8_t alignment, int width, bool isLast)
{
    const TCells visible = WithoutTrailingSpaces(line.Cells);
    const int natural = NaturalWidth(visible);
    line.Bounds.Left = AlignInRect({0, 0, width, 0}, {natural, 0}, alignment).X;
    line.Bounds.Right = line.Bounds.Left + line.Width;
    if (alignment == AlignJustified && !isLast && natural != 0 && natural < width) {
        line.Bounds.Right = width;
        StretchSpaces(visible, width - natural);
    }
}

void AlignParagraph(TFormText::TParagraph& paragraph, std::uint8_t alignment, int width)
{
    TRect& bounds = paragraph.Bounds;
    for (TParLine& line : paragraph.Lines) {
        AlignLine(line, alignment, width, &line == &paragraph.Lines.back());
        const bool isFirst = &line == &paragraph.Lines.front();
        bounds.Left = isFirst ? line.Bounds.Left : std::min(bounds.Left, line.Bounds.Left);
        bounds.Right = isFirst ? line.Bounds.Right : std::max(bounds.Right, line.Bounds.Right);
    }
}

} // namespace

std::vector<TSubString> TParLine::Runs() const
{
    std::vector<TSubString> runs;
    const TSubStrStyle* style = nullptr;
    for (const TCharCell& cell : Cells) {
        if (std::exchange(style, cell.Style) != cell.Style)
            runs.push_back(
                {.Font = style->Font, .Height = style->Height, .Ascent = style->Ascent, .Descent = style->Descent});
        runs.back().Text += cell.Char;
        runs.back().Advances.push_back(cell.Adjusted);
        runs.back().Width += cell.Adjusted;
    }
    return runs;
}

void TFormText::Clear()
{
    m_lines.clear();
    m_paragraphs.clear();
    m_styles.clear();
    m_size = {};
    m_paragraphOpen = false;
    m_collecting = true;
}

const TSubStrStyle* TFormText::StyleOf(TPortFont& font)
{
    // Realising comes first, because it may replace the face.
    const int ascent = font.Ascent();
    const auto known = std::ranges::find(m_styles, font.Info, &TSubStrStyle::Font);
    if (known != m_styles.end())
        return &*known;
    m_styles.push_back({font.Info, ascent, font.Descent(), font.Height(), font.ScaledHeight()});
    return &m_styles.back();
}

void TFormText::OpenParagraph(const TSubStrStyle* style)
{
    if (!std::exchange(m_paragraphOpen, true))
        m_paragraphs.push_back({{TParLine{style}}});
}

void TFormText::AddText(std::string_view text, TPortFont& font)
{
    if (!m_collecting || text.empty())
        return;
    const TSubStrStyle* style = StyleOf(font);
    OpenParagraph(style);
    std::vector<int> advances;
    font.GetTextWidths(text, advances);
    std::vector<TParLine>& lines = m_paragraphs.back().Lines;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (i > 0 && i % CharactersPerStep == 0)
            lines.push_back({style});
        lines.back().Cells.push_back({text[i], advances[i], advances[i], style});
    }
}

void TFormText::NewParagraph(TPortFont& font)
{
    if (!m_collecting)
        return;
    OpenParagraph(StyleOf(font));
    m_paragraphOpen = false;
}

void TFormText::EndCollecting()
{
    m_collecting = false;
    Measure();
}

void TFormText::Measure()
{
    m_size = {};
    m_lines.clear();
    for (TParagraph& paragraph : m_paragraphs) {
        MeasureParagraph(paragraph, m_size.Height);
        m_size = {std::max(m_size.Width, paragraph.Width), m_size.Height + paragraph.Height};
        for (const TParLine& line : paragraph.Lines) {
            if (!m_collecting)
                m_lines.push_back(&line);
        }
    }
}

void TFormText::Layout(std::uint8_t alignment, int width, std::string_view breakCharacters)
{
    if (m_collecting)
        return;
    for (TParagraph& paragraph : m_paragraphs)
        Wrap(paragraph.Lines, width, breakCharacters);
    Measure();
    if (alignment < AlignLeft || alignment > AlignJustified)
        return;
    for (TParagraph& paragraph : m_paragraphs)
        AlignParagraph(paragraph, alignment, width);
}

TRect TFormText::GetTextRect() const
{
    return m_collecting ? TRect{} : InclusiveRect(0, Width(), Height());
}

const TParLine* TFormText::LineAt(int index) const
{
    return index >= 0 && index < LineCount() ? m_lines[index] : nullptr;
}

TRect TFormText::LineRect(int index) const
{
    const TParLine* line = LineAt(index);
    return line ? line->Bounds : TRect{};
}

std::optional<TLineInfo> TFormText::LineInfo(int index) const
{
    const TParLine* line = LineAt(index);
    if (!line)
        return {};
    return TLineInfo{line->Height, line->Width, line->Bounds.Left, line->Bounds.Top, line->Ascent, line->Descent};
}

int TFormText::RunCount(int line) const
{
    return LineAt(line) ? static_cast<int>(LineAt(line)->Runs().size()) : 0;
}

std::optional<TSubString> TFormText::RunAt(int line, int run) const
{
    if (run < 0 || run >= RunCount(line))
        return {};
    return LineAt(line)->Runs()[run];
}

} // namespace qor::graphics
