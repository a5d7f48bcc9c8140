#include "spectra/twod/view/Rendering.h"

#include <optional>

namespace qor::spectra {

using namespace graphics;
using namespace gui;

namespace {

constexpr int PaletteSize = 256;

/// A picture whose pixels only ever get stronger.
class TRasterCanvas
{
public:
    TRasterCanvas(const TD2BmpPalette& palette, TSize size)
        : m_dib(TDib::CreateSized(size.Width, size.Height, PaletteSize, palette.Colors())),
          m_rowBytes(DibRowBytes(size.Width, 8))
    {
        std::ranges::fill(m_dib.Bits(), palette.ZeroIndex());
        const COLORREF background = palette.Colors()[palette.ZeroIndex()];
        const auto square = [](int difference) { return difference * difference; };
        for (const COLORREF colour : palette.Colors())
            m_strengths.push_back(square(GetRValue(colour) - GetRValue(background)) +
                                  square(GetGValue(colour) - GetGValue(background)) +
                                  square(GetBValue(colour) - GetBValue(background)));
    }

    TDib Take() { return std::move(m_dib); }

    void Plot(int x, int y, std::uint8_t index)
    {
        if (x < 0 || y < 0 || x >= m_dib.Width() || y >= m_dib.Height())
            return;
        std::uint8_t& pixel = m_dib.Bits()[(m_dib.Height() - 1 - y) * m_rowBytes + x];
        if (m_strengths[index] > m_strengths[pixel])
            pixel = index;
    }

    /// Bresenham's line, with both ends.
    void Line(TPoint from, TPoint to, std::uint8_t index)
    {
        const int dx = std::abs(to.X - from.X), dy = std::abs(to.Y - from.Y);
        for (int error = dx - dy; Plot(from.X, from.Y, index), from != to;) {
            const int doubled = 2 * error;
            if (doubled > -dy) {
                error -= dy;
                from.X += from.X < to.X ? 1 : -1;
            }
            if (doubled < dx) {
                error += dx;
                from.Y += from.Y < to.Y ? 1 : -1;
            }
        }
    }

private:
    TDib m_dib;
    std::int64_t m_rowBytes;
    std::vector<int> m_strengths;
};

/// The pixels between four data points.
struct TCell
{
    TRect Box;
    int TopLeft = 0;
    int TopRight = 0;
    int BottomLeft = 0;
    int BottomRight = 0;
};

/// The pixels between two rows or two columns of a matrix.
struct TInterval
{
    int From = 0;
    int To = 0;
    int FirstPoint = 0;
    int SecondPoint = 0;
};

/// An interval that would get no pixel is merged into the next.
std::vector<TInterval> ShareOut(int pixels, int points)
{
    std::vector<TInterval> intervals;
    TInterval last;
    for (int point = 1; point < points; ++point)
        if (const int end = point * pixels / (points - 1); end > last.To)
            last = intervals.emplace_back(TInterval{last.To, end, last.SecondPoint, point});
    return intervals;
}

void ForEachCell(const TD2ShortIntMatrix& matrix, TSize size, auto visit)
{
    const auto columns = matrix.Cols() == 1 ? std::vector{TInterval{.To = 1}} : ShareOut(size.Width, matrix.Cols());
    for (const TInterval& row : ShareOut(size.Height, matrix.Rows()))
        for (const TInterval& column : columns)
            visit(TCell{{column.From, row.From, column.To, row.To},
                        matrix.ValueClamped(row.FirstPoint, column.FirstPoint),
                        matrix.ValueClamped(row.FirstPoint, column.SecondPoint),
                        matrix.ValueClamped(row.SecondPoint, column.FirstPoint),
                        matrix.ValueClamped(row.SecondPoint, column.SecondPoint)});
}

void FillCell(TRasterCanvas& canvas, const TCell& cell, std::span<const std::uint8_t> lookup)
{
    const int width = cell.Box.Width(), height = cell.Box.Height(), steps = std::max(width - 1, 1);
    for (int row = 1; row <= height; ++row) {
        const int left = cell.TopLeft + (cell.BottomLeft - cell.TopLeft) * row / height;
        const int right = cell.TopRight + (cell.BottomRight - cell.TopRight) * row / height;
        for (int column = 0; column < width; ++column)
            canvas.Plot(cell.Box.Left + column, cell.Box.Top + row - 1,
                        lookup[MaxIntensity + left + (right - left) * column / steps]);
    }
}

/// Where the edge between two corners passes the level.
std::optional<TPoint> Crossing(TPoint a, int valueA, TPoint b, int valueB, int level)
{
    if ((valueA < level) == (valueB < level))
        return std::nullopt;
    const auto along = [&](int from, int to) { return from + (to - from) * (level - valueA) / (valueB - valueA); };
    return TPoint{along(a.X, b.X), along(a.Y, b.Y)};
}

void DrawContour(TRasterCanvas& canvas, const TCell& cell, TD2BmpPalette::TLevel level)
{
    const TPoint topLeft = cell.Box.TopLeft(), topRight{cell.Box.Right, cell.Box.Top};
    const TPoint bottomLeft{cell.Box.Left, cell.Box.Bottom}, bottomRight = cell.Box.BottomRight();
    // Two edges cross or all four do; in this order a saddle joins left to top and right to bottom.
    std::optional<TPoint> start;
    for (const auto& point : {Crossing(topLeft, cell.TopLeft, bottomLeft, cell.BottomLeft, level.Intensity),
                              Crossing(topLeft, cell.TopLeft, topRight, cell.TopRight, level.Intensity),
                              Crossing(topRight, cell.TopRight, bottomRight, cell.BottomRight, level.Intensity),
                              Crossing(bottomLeft, cell.BottomLeft, bottomRight, cell.BottomRight, level.Intensity)}) {
        if (point && start)
            canvas.Line(*std::exchange(start, std::nullopt), *point, level.Index);
        else if (point)
            start = point;
    }
}

void DrawContours(TRasterCanvas& canvas, const TCell& cell, std::span<const TD2BmpPalette::TLevel> levels)
{
    const auto [lowest, highest] = std::minmax({cell.TopLeft, cell.TopRight, cell.BottomLeft, cell.BottomRight});
    for (auto level = std::ranges::upper_bound(levels, lowest, {}, &TD2BmpPalette::TLevel::Intensity);
         level != levels.end() && level->Intensity <= highest; ++level)
        DrawContour(canvas, cell, *level);
}

} // namespace

TDib RenderViews(std::span<const TD2OneBmpView> views, const TD2EnvParams& preferences, TSize size)
{
    const TD2BmpPalette palette(views, preferences);
    const TPlotStyle style = preferences.PlotStyle;
    TRasterCanvas canvas(palette, size);
    for (int view = 0; view < std::ssize(views); ++view) {
        const TD2ShortIntMatrix& matrix = *views[view].Matrix;
        if (style == TPlotStyle::Intensity) {
            const std::vector<std::uint8_t> lookup = palette.Lookup(view);
            ForEachCell(matrix, size, [&](const TCell& cell) { FillCell(canvas, cell, lookup); });
        } else if (style == TPlotStyle::Contours || style == TPlotStyle::GradedContours) {
            ForEachCell(matrix, size, [&](const TCell& cell) { DrawContours(canvas, cell, palette.Levels(view)); });
        }
    }
    return canvas.Take();
}

} // namespace qor::spectra
