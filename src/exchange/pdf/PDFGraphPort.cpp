#include "exchange/pdf/PDFGraphPort.h"

#include "exchange/pdf/PDFProcessor.h"
#include "graphics/bitmaps/Dib.h"
#include "graphics/geometry/Rects.h"
#include "graphics/ports/GraphInfoPort.h"
#include "lib/core/Numbers.h"

#include <algorithm>
#include <numeric>

namespace qor::exchange {

using namespace graphics;
using namespace gui;
using core::FormatRealAuto;
using core::TrueRound;

namespace {

constexpr double ScriptScale = 0.65;

std::string Length(double units, int decimals = 2)
{
    return FormatRealAuto(decimals, units * PointsPerUnit);
}

std::string Components(COLORREF colour)
{
    const auto component = [](int value) { return FormatRealAuto(3, value / 255.0) + ' '; };
    return component(GetRValue(colour)) + component(GetGValue(colour)) + component(GetBValue(colour));
}

std::string DashPattern(const TGrPenInfo& pen)
{
    // A hairline has the dashes of a pen as wide as a pixel of the screen.
    constexpr int HairlineWidth = 3;
    const int width = pen.Width > 0 ? pen.Width : HairlineWidth;
    const std::string gap = Length(2 * width);
    const std::string dash = Length(3 * width) + ' ' + gap;
    const std::string dot = "0 " + gap;
    switch (pen.Style) {
    case TLineStyle::Dash:
        return dash;
    case TLineStyle::Dot:
        return dot;
    case TLineStyle::DashDot:
        return dash + ' ' + dot;
    case TLineStyle::DashDotDot:
        return dash + ' ' + dot + ' ' + dot;
    default:
        return {};
    }
}

std::string ShowText(std::string_view text)
{
    std::string shown = "(";
    for (const char character : text) {
        if (character == '(' || character == ')' || character == '\\')
            shown += {'\\', character};
        else if (static_cast<unsigned char>(character) < ' ')
            shown += '\\' + core::ByteToOctal(character);
        else
            shown += character;
    }
    return shown + ") Tj";
}

bool IsWritable(const TDibView& dib)
{
    constexpr std::array Depths{1, 4, 8, 24, 32};
    const BITMAPINFOHEADER& header = dib.Header;
    return std::ranges::count(Depths, header.BitCount) > 0 && header.Width > 0 && header.Height != 0 &&
           DibRowBytes(header.Width, header.BitCount) * std::abs(header.Height) <= std::ssize(dib.Bits);
}

RGBQUAD PixelOf(const TDibView& dib, std::span<const std::uint8_t> row, std::size_t x)
{
    const unsigned depth = dib.Header.BitCount;
    const std::size_t byte = x * depth / 8;
    if (depth > 8)
        return {row[byte], row[byte + 1], row[byte + 2]};
    const unsigned index = (row[byte] >> (8 - depth - x * depth % 8)) & ((1U << depth) - 1);
    return index < dib.Colors.size() ? dib.Colors[index] : RGBQUAD{};
}

/// From the top row down.
std::string RgbBytes(const TDibView& dib)
{
    const int height = std::abs(dib.Header.Height);
    const std::int64_t rowBytes = DibRowBytes(dib.Header.Width, dib.Header.BitCount);
    std::string bytes;
    for (int y = 0; y < height; ++y) {
        const auto row = dib.Bits.subspan((dib.Header.Height > 0 ? height - 1 - y : y) * rowBytes);
        for (int x = 0; x < dib.Header.Width; ++x) {
            const RGBQUAD pixel = PixelOf(dib, row, x);
            bytes += {static_cast<char>(pixel.Red), static_cast<char>(pixel.Green), static_cast<char>(pixel.Blue)};
        }
    }
    return bytes;
}

} // namespace

std::string EncodeRunLengths(std::string_view bytes)
{
    constexpr std::size_t Longest = 128, ShortestRun = 3, RunBase = 257;
    constexpr char EndMarker = '\x80';
    const auto runAt = [&](std::size_t start) {
        const std::string_view rest = bytes.substr(start, Longest);
        return std::min(rest.find_first_not_of(rest[0]), rest.size());
    };

    std::string encoded;
    while (!bytes.empty()) {
        std::size_t count = runAt(0);
        if (count >= ShortestRun) {
            encoded += {static_cast<char>(RunBase - count), bytes[0]};
        } else {
            while (count < std::min(bytes.size(), Longest) && runAt(count) < ShortestRun)
                ++count;
            encoded.append(1, static_cast<char>(count - 1)).append(bytes.substr(0, count));
        }
        bytes.remove_prefix(count);
    }
    return encoded + EndMarker;
}

TPDFGraphPort::TPDFGraphPort(core::TBaseStream& stream, const TPDFFontsColl& fonts, int pageHeight)
    : TBaseExportPort(stream), m_fonts(fonts), m_pageHeight(pageHeight)
{
    // Round ends and corners, as on the screen.
    Write("1 J");
    Write("1 j");
}

void TPDFGraphPort::Write(const std::string& line)
{
    m_stream.WriteBytes(line + '\n');
}

void TPDFGraphPort::Set(std::string& last, std::string operation)
{
    if (operation != last)
        Write(last = std::move(operation));
}

std::string TPDFGraphPort::Point(double x, double y) const
{
    return Length(x) + ' ' + Length(m_pageHeight - y) + ' ';
}

void TPDFGraphPort::UsePen()
{
    Set(m_strokeColor, Components(Pen.Info.Color) + "RG");
    Set(m_lineWidth, Length(std::max(Pen.Info.Width, 0)) + " w");
    Set(m_dashes, '[' + DashPattern(Pen.Info) + "] 0 d");
}

void TPDFGraphPort::UseFill(COLORREF colour)
{
    Set(m_fillColor, Components(colour) + "rg");
}

void TPDFGraphPort::WritePath(std::span<const TPoint> points)
{
    for (char operation = 'm'; const TPoint point : points)
        Write(Point(point.X, point.Y) + std::exchange(operation, 'l'));
}

// Figures

void TPDFGraphPort::DrawLine(TPoint from, TPoint to)
{
    DrawPolyline(std::array{from, to});
}

void TPDFGraphPort::DrawPolyline(std::span<const TPoint> points)
{
    if (Pen.Info.Style == TLineStyle::None || points.size() < 2)
        return;
    UsePen();
    WritePath(points);
    Write("S");
}

void TPDFGraphPort::DrawPolygon(std::span<const TPoint> points)
{
    const bool filled = Brush.Info.Kind != TBrushKind::None;
    const bool stroked = Pen.Info.Style != TLineStyle::None;
    if ((!filled && !stroked) || points.size() < 2)
        return;
    if (filled)
        UseFill(Brush.Info.Color);
    if (stroked)
        UsePen();
    WritePath(points);
    Write(!filled ? "s" : stroked ? "b*" : "f*");
}

void TPDFGraphPort::DrawRectangle(const TRect& rect)
{
    DrawPolygon(
        std::array<TPoint, 4>{rect.TopLeft(), {rect.Right, rect.Top}, rect.BottomRight(), {rect.Left, rect.Bottom}});
}

void TPDFGraphPort::DrawRoundRect(const TRect& rect, int radiusX, int radiusY)
{
    DrawPolygon(RoundRectPoints(rect, radiusX, radiusY));
}

void TPDFGraphPort::DrawEllipse(const TRect& rect)
{
    DrawPolygon(EllipsePoints(rect));
}

void TPDFGraphPort::DrawArc(const TRect& rect, TPoint start, TPoint end)
{
    DrawPolyline(ArcPoints(rect, start, end));
}

// Bitmaps

void TPDFGraphPort::StretchDib(const TRect& rect, const TDib& dib, HPALETTE)
{
    WriteImage(rect, dib.View());
}

void TPDFGraphPort::DrawDibBits(HPALETTE palette, TPoint at, std::span<const std::uint8_t> rows,
                                const BITMAPINFOHEADER& header)
{
    std::vector<RGBQUAD> colors;
    std::ranges::transform(GetPaletteEntries(palette), std::back_inserter(colors), RGBQUAD::From);
    WriteImage(TRect::At(at, {header.Width, std::abs(header.Height)}), {header, colors, rows});
}

void TPDFGraphPort::WriteImage(const TRect& rect, const TDibView& dib)
{
    if (!IsWritable(dib))
        return;
    Write("q");
    Write(Length(rect.Width()) + " 0 0 " + Length(rect.Height()) + ' ' + Point(rect.Left, rect.Bottom) + "cm");
    Write("BI");
    Write("/W " + std::to_string(dib.Header.Width));
    Write("/H " + std::to_string(std::abs(dib.Header.Height)));
    for (const char* line : {"/BPC 8", "/CS /RGB", "/F [/RL]", "ID"})
        Write(line);
    Write(EncodeRunLengths(RgbBytes(dib)));
    Write("EI");
    Write("Q");
}

// Text

TPoint TPDFGraphPort::AlongText(TPoint at, double along, double down) const
{
    return at + TPoint{TrueRound(along * EscapementCos + down * EscapementSin),
                       TrueRound(down * EscapementCos - along * EscapementSin)};
}

double TPDFGraphPort::HorizontalScale(std::string_view text)
{
    if (Font.Width == 0)
        return 1;
    TGraphInfoPort plain(Resolution());
    plain.Font.SetInfo(Font.Info);
    const double plainWidth = plain.Font.TextWidth(text);
    const double scaledWidth = Font.TextWidth(text);
    return plainWidth > 0 && scaledWidth > 0 ? scaledWidth / plainWidth : 1;
}

void TPDFGraphPort::OutputText(HDC, TPoint at, std::string_view text, std::span<const int> advances)
{
    if (text.empty())
        return;
    ApplyFont();
    const TPDFFontItem* font = m_fonts.Find(Font.Info);
    const TPoint baseline = AlongText(at, 0, Font.Metrics.Ascent);
    const double scale = HorizontalScale(text);

    Write("BT");
    UseFill(Font.Info.Color);
    if (Font.Escapement == 0 && Font.Width == 0) {
        Write(Point(baseline.X, baseline.Y) + "Td");
    } else {
        std::string matrix;
        for (const double value :
             {scale * EscapementCos, scale * EscapementSin, -1.0 * EscapementSin, 1.0 * EscapementCos})
            matrix += FormatRealAuto(4, value) + ' ';
        Write(matrix + Point(baseline.X, baseline.Y) + "Tm");
    }
    const double halfPoints = Font.Info.Size * (Font.Info.Style & FontPosition ? ScriptScale : 1);
    const int size = std::max(TrueRound(halfPoints / 2 - 0.1), 1);
    Write((font ? font->ResourceName() : std::string(FallbackFontResource)) + ' ' + std::to_string(size) + " Tf");
    if (advances.size() < text.size())
        Write(ShowText(text));
    else
        WriteWords(text, advances, scale);
    Write("ET");

    if (font && Font.Info.Style & (FontUnderline | FontStrikeOut))
        DrawTextLines(*font, baseline,
                      advances.empty() ? Font.TextWidth(text) : std::reduce(advances.begin(), advances.end()));
}

/// The blanks before a word become one, which word spacing widens to their advances.
void TPDFGraphPort::WriteWords(std::string_view text, std::span<const int> advances, double scale)
{
    for (std::size_t position = 0; position < text.size();) {
        const std::size_t start = text.find_first_not_of(' ', position);
        if (start == std::string_view::npos)
            break;
        const std::size_t end = std::min(text.find(' ', start), text.size());
        const int gap = std::reduce(advances.begin() + position, advances.begin() + start);
        if (gap != 0)
            Set(m_wordSpacing, Length((gap - Font.TextWidth(" ")) / scale, 4) + " Tw");
        Write(ShowText(text.substr(0, end).substr(start > position ? start - 1 : start)));
        position = end;
    }
    Set(m_wordSpacing, "0 Tw");
}

void TPDFGraphPort::DrawTextLines(const TPDFFontItem& font, TPoint at, int width)
{
    const double scale = static_cast<double>(Font.Info.Size) / TPDFFontItem::MeasuringSize;
    const auto drawLine = [&](int thickness, int rise) {
        Pen.SetSolid(TrueRound(thickness * scale), Font.Info.Color);
        DrawLine(AlongText(at, 0, -rise * scale), AlongText(at, width, -rise * scale));
    };

    const TGrPenInfo pen = Pen.Info;
    Write("0 J");
    if (Font.Info.Style & FontUnderline)
        drawLine(font.Outline.UnderscoreSize, font.Outline.UnderscorePosition);
    if (Font.Info.Style & FontStrikeOut)
        drawLine(font.Outline.StrikeoutSize, font.Outline.StrikeoutPosition);
    Write("1 J");
    Pen.SetInfo(pen);
}

} // namespace qor::exchange
