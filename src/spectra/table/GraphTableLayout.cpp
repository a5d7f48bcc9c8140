// Measuring, resizing and drawing a table.

#include "graphics/geometry/Rects.h"
#include "graphics/ports/GraphInfoPort.h"
#include "graphics/units/Units.h"
#include "spectra/table/GraphTable.h"

#include <algorithm>
#include <cmath>

namespace qor::spectra {

using namespace graphics;

namespace {

constexpr char MarkupSign = '~';
constexpr double SpaceSize = LogicalSpaceSize;

int InSpace(double coordinate)
{
    return static_cast<int>(std::lround(std::clamp(coordinate, -SpaceSize, SpaceSize)));
}

/// The far edge of a side, which is cut where the logical space ends.
float FarEdge(float start, double length)
{
    return start + static_cast<float>(InSpace(std::min(length, std::max(SpaceSize - start, 0.0))));
}

/// False for a letter that means nothing.
bool ApplyMarkup(char letter, TPortFont& font)
{
    constexpr std::pair<char, std::uint16_t> Styles[] = {
        {'b', FontBold}, {'i', FontItalic}, {'u', FontSuperscript}, {'d', FontSubscript}, {'n', 0}};
    const auto* found = std::ranges::find(Styles, letter, &std::pair<char, std::uint16_t>::first);
    if (found == std::end(Styles))
        return false;
    if (found->second == 0)
        font.SetStyle(0);
    else
        font.AddStyle(found->second);
    return true;
}

void CollectCellText(TGraphPort& port, std::string_view text)
{
    port.BeginFormText();
    while (!text.empty()) {
        const std::string_view piece = text.substr(0, text.find(MarkupSign));
        if (!piece.empty())
            port.WriteText(piece);
        text.remove_prefix(std::min(piece.size() + 1, text.size()));
        if (!text.empty() && ApplyMarkup(text.front(), port.Font))
            text.remove_prefix(1);
    }
    port.EndFormText();
}

} // namespace

int TGraphTable::BlockCount() const
{
    return std::clamp(m_blockCount, 1, std::max(RowCount(), 1));
}

void TGraphTable::SetBlockCount(int count)
{
    m_blockCount = std::min(count, RowCount());
    Rect = NaturalRect();
}

int TGraphTable::CharacterWidth() const
{
    const TFontStyle* font = FontStyleAt(FontIndex);
    return font ? std::max(font->GetAverageCharWidth(), 1) : 1;
}

int TGraphTable::LineHeight() const
{
    constexpr int HeightWithoutFont = 10;
    const TFontStyle* font = FontStyleAt(FontIndex);
    if (!font)
        return HeightWithoutFont;
    TGraphInfoPort port(Resolution());
    port.Font.SetInfo(font->Info());
    int height = 1;
    for (const std::uint16_t style : {std::uint16_t{0}, FontSuperscript, FontSubscript}) {
        port.Font.SetStyle(style);
        height = std::max(height, port.Font.Height());
    }
    return height;
}

int TGraphTable::MarkupFreeWidth(std::string_view text) const
{
    std::string plain;
    for (std::size_t index = 0; index < text.size(); ++index) {
        if (text[index] == MarkupSign)
            ++index;
        else
            plain += text[index];
    }
    const TFontStyle* font = FontStyleAt(FontIndex);
    return font ? font->TextWidth(plain) : 0;
}

void TGraphTable::AutoFitColumns(int first, int last)
{
    constexpr int EmptyTitleWidth = 20, SpareCharacters = 3;
    if (last < 0 || last >= ColumnCount())
        last = ColumnCount() - 1;
    for (int column = std::max(first, 0); column <= last; ++column) {
        const std::string_view title = m_header.GetCell(column);
        int widest = title.empty() ? EmptyTitleWidth : MarkupFreeWidth(title);
        for (const TGrTableLine& row : m_rows)
            widest = std::max(widest, MarkupFreeWidth(row.GetCell(column)));
        SetColumnWidth(column, widest / CharacterWidth() + SpareCharacters);
    }
}

TRRect TGraphTable::NaturalRect() const
{
    const double width = BlockCount() * BlockPitch() - CharacterWidth();
    const double height = (RowsPerBlock() + 1.0) * LineHeight();
    return {Rect.Left, Rect.Top, FarEdge(Rect.Left, width), FarEdge(Rect.Top, height)};
}

void TGraphTable::FitFontToFrame()
{
    constexpr double Tolerance = 0.0001;
    constexpr double HalfPointsPerInch = 144, LargestSize = SpaceSize / LogicalResolution * HalfPointsPerInch;
    const TFontStyle* font = FontStyleAt(FontIndex);
    const TRRect natural = NaturalRect();
    // A table without columns has no width to compare with, and would lose its font size.
    if (!font || natural.Width() <= 0 || natural.Height() <= 0)
        return;
    const double scale =
        std::min(std::abs(double{Rect.Width()} / natural.Width()), std::abs(double{Rect.Height()} / natural.Height()));
    if (std::abs(scale - 1) <= Tolerance)
        return;
    TGrFontInfo info = font->Info();
    info.Size = static_cast<int>(std::fmin(std::fmax(info.Size * scale, 1), LargestSize));
    ReplaceFontStyle(info, FontIndex);
}

void TGraphTable::SetFrame(const TRRect& rect)
{
    Rect = rect;
    FitFontToFrame();
    Rect = NaturalRect();
    if (TRect kept = RealRectToRect(Rect); !ClampToLogicalSpace(kept)) {
        Rect = RectToRealRect(kept);
        FitFontToFrame();
        Rect = NaturalRect();
    }
}

void TGraphTable::Revalidate()
{
    NormalizeRealRect(Rect);
    SetFrame(Rect);
}

void TGraphTable::SetStyleAttribute(const TStyleRecord& record)
{
    TExternGraphObject::SetStyleAttribute(record);
    if (std::holds_alternative<TGrFontInfo>(record))
        SetFrame(NaturalRect());
}

void TGraphTable::Draw(TGraphPort& port) const
{
    for (const int style : {PenIndex, BrushIndex, FontIndex})
        SelectStyle(port, style);
    const int height = LineHeight();
    const int rowsPerBlock = RowsPerBlock();
    for (int block = 0; block < BlockCount(); ++block) {
        const double left = Rect.Left + block * BlockPitch();
        double top = Rect.Top;
        DrawLine(port, m_header, left, top, height);
        for (int row = block * rowsPerBlock; row < std::min((block + 1) * rowsPerBlock, RowCount()); ++row) {
            top += height;
            DrawLine(port, m_rows[row], left, top, height);
        }
    }
}

void TGraphTable::DrawLine(TGraphPort& port, const TGrTableLine& line, double left, double top, int height) const
{
    const double characterWidth = CharacterWidth();
    for (int column = 0; column < ColumnCount() && left < SpaceSize && top < SpaceSize; ++column) {
        const double right = left + m_header.Width(column) * characterWidth;
        const TRect cell{InSpace(left), InSpace(top), InSpace(right), InSpace(top + height)};
        port.DrawPolygon(RectToPolygon(cell));
        if (const std::string_view text = line.GetCell(column); !text.empty()) {
            CollectCellText(port, text);
            port.DrawFormTextInRect(cell, Alignment | AlignMiddle);
        }
        left = right;
    }
}

} // namespace qor::spectra
