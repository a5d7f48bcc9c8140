#include "exchange/metafile/MetafileReader.h"

#include "graphics/geometry/Numbers.h"
#include "lib/core/MemStream.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace qor::exchange {

using namespace graphics;
using namespace gui;

enum class TMetafileReader::TFunction : std::uint16_t
{
    SaveDC = 0x001E,
    RestoreDC = 0x0127,
    SetMapMode = 0x0103,
    SetROP2 = 0x0104,
    SetTextColor = 0x0209,
    SetTextAlign = 0x012E,
    SetWindowOrg = 0x020B,
    OffsetWindowOrg = 0x020F,
    SetWindowExt = 0x020C,
    ScaleWindowExt = 0x0410,
    ScaleViewportExt = 0x0412,
    MoveTo = 0x0214,
    LineTo = 0x0213,
    Polyline = 0x0325,
    Polygon = 0x0324,
    PolyPolygon = 0x0538,
    Rectangle = 0x041B,
    RoundRect = 0x061C,
    Ellipse = 0x0418,
    Arc = 0x0817,
    PatBlt = 0x061D,
    TextOut = 0x0521,
    ExtTextOut = 0x0A32,
    Escape = 0x0626,
    CreatePen = 0x02FA,
    CreateBrush = 0x02FC,
    CreateFont = 0x02FB,
    CreatePalette = 0x00F7,
    CreateOldBrush = 0x00F8,
    CreateDibPatternBrush = 0x0142,
    CreatePatternBrush = 0x01F9,
    CreateBitmapIndirect = 0x02FD,
    CreateBitmap = 0x06FE,
    CreateRegion = 0x06FF,
    SelectObject = 0x012D,
    DeleteObject = 0x01F0
};

/// The parameters of one record; beyond its end they are zero. Most records list y before x.
class TMetafileReader::TRecord : public core::TFixedMemStream
{
public:
    using TFixedMemStream::TFixedMemStream;

    TPoint ReadReversedPoint()
    {
        const int y = ReadInt16();
        return {ReadInt16(), y};
    }

    TRect ReadReversedRect()
    {
        const TPoint far = ReadReversedPoint();
        const TPoint near = ReadReversedPoint();
        return {near.X, near.Y, far.X, far.Y};
    }

    /// None when the record does not hold so many.
    std::vector<TPoint> ReadPoints(int count)
    {
        std::vector<TPoint> points(CanRead(count, 2 * sizeof(std::int16_t)) ? count : 0);
        for (TPoint& point : points)
            point = {ReadInt16(), ReadInt16()};
        return points;
    }

    LOGPEN ReadPen();
    LOGBRUSH ReadBrush();
    LOGFONT ReadFont();
};

namespace {

constexpr std::int64_t RecordHeaderWords = 3;
constexpr std::int64_t LargestRecordBytes = 65535;
constexpr std::size_t MaxSavedStates = 1000;
constexpr COLORREF ColorBits = 0xFFFFFF;
constexpr double HalfPointsPerInch = 144;
constexpr int TextTabStep = 75;

// Far beyond any page, and small enough for the arithmetic of the objects.
constexpr double CoordinateReach = 100'000;
constexpr double LargestPenWidth = 1000;
constexpr double LargestFontSize = 2000;

int RoundWithin(double value, double limit)
{
    return RealToIntClamped(static_cast<float>(std::clamp(value, -limit, limit)));
}

/// A ratio with a zero on either side counts as 1.
double Ratio(int numerator, int denominator)
{
    return numerator != 0 && denominator != 0 ? static_cast<double>(numerator) / denominator : 1;
}

TGrPenInfo ToPenInfo(const LOGPEN& pen, double scale, int resolution)
{
    constexpr double TenthMillimetresPerInch = 254;
    constexpr std::array Styles{TLineStyle::Solid,      TLineStyle::Dash, TLineStyle::Dot,  TLineStyle::DashDot,
                                TLineStyle::DashDotDot, TLineStyle::None, TLineStyle::Solid};
    const double width = std::abs(pen.Width * scale) / resolution * TenthMillimetresPerInch;
    return {RoundWithin(width, LargestPenWidth), Styles[pen.Style], pen.Color};
}

TGrBrushInfo ToBrushInfo(const LOGBRUSH& brush)
{
    constexpr std::array Kinds{TBrushKind::Solid, TBrushKind::None, TBrushKind::Hatched};
    constexpr std::array Hatches{THatchStyle::Horizontal,   THatchStyle::Vertical, THatchStyle::ForwardDiagonal,
                                 THatchStyle::BackDiagonal, THatchStyle::Cross,    THatchStyle::DiagonalCross};
    return {Kinds[brush.Style], brush.Color, Hatches[brush.Hatch]};
}

TGrFontInfo ToFontInfo(const LOGFONT& font, double scale, int resolution)
{
    TGrFontInfo info;
    if (font.Height != 0) {
        const double size = std::abs(font.Height * scale) * HalfPointsPerInch / resolution;
        info.Size = std::max(RoundWithin(size, LargestFontSize), 1);
    }
    info.Style = (font.Weight != FW_NORMAL ? FontBold : 0) | (font.Italic ? FontItalic : 0) |
                 (font.Underline ? FontUnderline : 0) | (font.StrikeOut ? FontStrikeOut : 0);
    if (!font.FaceName.empty())
        info.Face = font.FaceName;
    return info;
}

TParAlignment ToAlignment(int textAlign)
{
    const int horizontal = textAlign & TA_CENTER;
    if (horizontal == TA_CENTER)
        return TParAlignment::Centred;
    return horizontal == TA_RIGHT ? TParAlignment::Right : TParAlignment::Left;
}

} // namespace

LOGPEN TMetafileReader::TRecord::ReadPen()
{
    const int style = ReadWord();
    const int width = ReadInt16();
    ReadInt16();
    return {style <= PS_INSIDEFRAME ? static_cast<TLogPenStyle>(style) : PS_SOLID, width, ReadCardinal() & ColorBits};
}

LOGBRUSH TMetafileReader::TRecord::ReadBrush()
{
    constexpr int PatternStyle = 3, DibPatternStyle = 5;
    const int style = ReadWord();
    if (style == PatternStyle || style == DibPatternStyle)
        return {BS_HATCHED, BlackColor, HS_CROSS};
    const COLORREF colour = ReadCardinal() & ColorBits;
    const int hatch = ReadWord();
    return {style <= BS_HATCHED ? static_cast<TLogBrushStyle>(style) : BS_SOLID, colour,
            hatch <= HS_DIAGCROSS ? static_cast<THatch>(hatch) : HS_BDIAGONAL};
}

LOGFONT TMetafileReader::TRecord::ReadFont()
{
    constexpr int MatchingHintBytes = 5;
    LOGFONT font{.Height = ReadInt16(), .Width = ReadInt16(), .Escapement = ReadInt16()};
    ReadInt16(); // the orientation
    font.Weight = ReadInt16();
    font.Italic = ReadBoolean();
    font.Underline = ReadBoolean();
    font.StrikeOut = ReadBoolean();
    ReadBytes(MatchingHintBytes);
    font.FaceName = ReadBytes(std::min<int>(BytesLeft(), MaxFaceLength)).c_str();
    return font;
}

void TGDIObjList::Add(TGDIObject object)
{
    if (!m_freed.empty())
        m_objects[m_freed.extract(m_freed.begin()).value()] = std::move(object);
    else if (m_objects.size() < m_slots)
        m_objects.push_back(std::move(object));
}

void TGDIObjList::Delete(std::size_t index)
{
    if (index >= m_objects.size())
        return;
    m_objects[index] = {};
    m_freed.insert(index);
}

TPoint TGDIState::Map(TPoint point) const
{
    return {RoundWithin((point.X + OffsetX) * ScaleX, CoordinateReach),
            RoundWithin((point.Y + OffsetY) * ScaleY, CoordinateReach)};
}

TRect TGDIState::Map(const TRect& rect) const
{
    const TPoint first = Map(rect.TopLeft());
    const TPoint second = Map(rect.BottomRight());
    return {first.X, first.Y, second.X, second.Y};
}

TSize TMetafileReader::TargetSize(const METAFILEPICT& metafile) const
{
    // By mapping mode, from the low metric one on.
    constexpr int FirstMode = 2;
    constexpr std::array<double, 7> UnitsPerInch{254, 2540, 100, 1000, 1440, 1, 2540};
    const bool scaled = metafile.MapMode >= FirstMode && metafile.MapMode <= MM_ANISOTROPIC;
    const double factor = scaled ? m_resolution / UnitsPerInch[metafile.MapMode - FirstMode] : 1;
    return {RoundWithin(std::abs(metafile.XExt * factor), CoordinateReach),
            RoundWithin(std::abs(metafile.YExt * factor), CoordinateReach)};
}

bool TMetafileReader::Read(const METAFILEPICT& metafile)
{
    const std::vector<std::uint8_t> bytes = GetMetaFileBits(metafile.Metafile);
    core::TFixedMemStream file(bytes.data(), static_cast<int>(bytes.size()));
    file.ReadWord(); // the type
    std::int64_t offset = file.ReadWord();
    file.ReadWord(); // the version
    const std::int64_t fileWords = file.ReadCardinal();
    m_objects = TGDIObjList(file.ReadWord());
    if (!file.IsOk() || 2 * fileWords > std::ssize(bytes))
        return false;

    m_figures.clear();
    m_states = {{.ViewportExt = TargetSize(metafile)}};
    while (offset < fileWords - RecordHeaderWords) {
        file.SeekTo(static_cast<int>(2 * offset));
        const std::int64_t words = file.ReadCardinal();
        const auto function = file.ReadValue<TFunction>();
        if (words < RecordHeaderWords || 2 * words > LargestRecordBytes)
            break;
        offset += words;
        if (offset > fileWords || m_states.size() > MaxSavedStates)
            return false;
        TRecord record(bytes.data() + file.GetPosition(), static_cast<int>(2 * (words - RecordHeaderWords)));
        for (const auto read :
             {&TMetafileReader::ReadSetting, &TMetafileReader::ReadMapping, &TMetafileReader::ReadObject,
              &TMetafileReader::ReadOutline, &TMetafileReader::ReadShape, &TMetafileReader::ReadText}) {
            if ((this->*read)(function, record))
                break;
        }
    }
    return true;
}

bool TMetafileReader::ReadSetting(TFunction function, TRecord& in)
{
    switch (function) {
    case TFunction::SaveDC:
        m_states.push_back(TGDIState(State()));
        break;
    case TFunction::RestoreDC:
        if (m_states.size() > 1)
            m_states.pop_back();
        break;
    case TFunction::SetROP2:
        if (const int rop = in.ReadInt16(); rop >= R2_BLACK && rop <= R2_WHITE)
            State().Rop = rop;
        break;
    case TFunction::SetTextColor:
        State().TextColor = in.ReadCardinal() & ColorBits;
        break;
    case TFunction::SetTextAlign:
        State().TextAlign = in.ReadWord();
        break;
    default:
        return false;
    }
    return true;
}

bool TMetafileReader::ReadMapping(TFunction function, TRecord& in)
{
    TGDIState& state = State();
    const auto readRatio = [&] {
        const int denominator = in.ReadInt16();
        return Ratio(in.ReadInt16(), denominator);
    };
    switch (function) {
    case TFunction::SetMapMode:
        state.MapMode = in.ReadInt16();
        break;
    case TFunction::SetWindowOrg:
        state.OffsetX = state.OffsetY = 0;
        [[fallthrough]];
    case TFunction::OffsetWindowOrg:
        state.OffsetY -= in.ReadInt16();
        state.OffsetX -= in.ReadInt16();
        break;
    case TFunction::SetWindowExt:
        if (const double height = in.ReadInt16(); height != 0)
            state.ScaleY = state.ViewportExt.Height / height;
        if (const double width = in.ReadInt16(); width != 0)
            state.ScaleX = state.ViewportExt.Width / width;
        break;
    case TFunction::ScaleWindowExt:
        state.ScaleY /= readRatio();
        state.ScaleX /= readRatio();
        break;
    case TFunction::ScaleViewportExt: {
        const double y = readRatio();
        const double x = readRatio();
        state.ViewportExt = {RoundWithin(state.ViewportExt.Width * x, CoordinateReach),
                             RoundWithin(state.ViewportExt.Height * y, CoordinateReach)};
        state.ScaleX *= x;
        state.ScaleY *= y;
        break;
    }
    default:
        return false;
    }
    return true;
}

bool TMetafileReader::ReadObject(TFunction function, TRecord& in)
{
    switch (function) {
    case TFunction::CreatePen:
        m_objects.Add(in.ReadPen());
        break;
    case TFunction::CreateBrush:
        m_objects.Add(in.ReadBrush());
        break;
    case TFunction::CreateFont:
        m_objects.Add(in.ReadFont());
        break;
    case TFunction::CreatePalette:
    case TFunction::CreateOldBrush:
    case TFunction::CreateDibPatternBrush:
    case TFunction::CreatePatternBrush:
    case TFunction::CreateBitmapIndirect:
    case TFunction::CreateBitmap:
    case TFunction::CreateRegion:
        m_objects.Add({});
        break;
    case TFunction::SelectObject:
        Select(m_objects.At(in.ReadWord()));
        break;
    case TFunction::DeleteObject:
        m_objects.Delete(in.ReadWord());
        break;
    default:
        return false;
    }
    return true;
}

void TMetafileReader::Select(const TGDIObject& object)
{
    if (const auto* pen = std::get_if<LOGPEN>(&object))
        State().Pen = *pen;
    else if (const auto* brush = std::get_if<LOGBRUSH>(&object))
        State().Brush = *brush;
    else if (const auto* font = std::get_if<LOGFONT>(&object))
        State().Font = *font;
}

bool TMetafileReader::ReadOutline(TFunction function, TRecord& in)
{
    switch (function) {
    case TFunction::MoveTo:
        State().Position = in.ReadReversedPoint();
        break;
    case TFunction::LineTo: {
        const TPoint to = in.ReadReversedPoint();
        AddPoints(TFigureKind::Polyline, {std::exchange(State().Position, to), to});
        break;
    }
    case TFunction::Polyline:
        AddPoints(TFigureKind::Polyline, in.ReadPoints(in.ReadWord()));
        break;
    case TFunction::Polygon:
        AddPoints(TFigureKind::Polygon, in.ReadPoints(in.ReadWord()));
        break;
    case TFunction::PolyPolygon: {
        std::vector<int> counts;
        for (int left = in.ReadWord(); left > 0 && in.IsOk(); --left)
            counts.push_back(in.ReadWord());
        for (const int count : counts)
            AddPoints(TFigureKind::Polygon, in.ReadPoints(count));
        break;
    }
    default:
        return false;
    }
    return true;
}

bool TMetafileReader::ReadShape(TFunction function, TRecord& in)
{
    switch (function) {
    case TFunction::Rectangle:
        AddFigure(TFigureKind::Rectangle, in.ReadReversedRect());
        break;
    case TFunction::Ellipse:
        AddFigure(TFigureKind::Ellipse, in.ReadReversedRect());
        break;
    case TFunction::RoundRect: {
        const TPoint corner = in.ReadReversedPoint();
        const auto [left, top, right, bottom] = in.ReadReversedRect();
        AddFigure(TFigureKind::RoundRect, {left, top, right - 1, bottom - 1}).CornerRadii = {corner.X / 2,
                                                                                             corner.Y / 2};
        break;
    }
    case TFunction::Arc: {
        const TPoint end = State().Map(in.ReadReversedPoint());
        const TPoint start = State().Map(in.ReadReversedPoint());
        AddFigure(TFigureKind::Arc, in.ReadReversedRect()).Points = {end, start};
        break;
    }
    case TFunction::PatBlt: {
        in.ReadCardinal(); // the operation
        const TPoint size = in.ReadReversedPoint();
        AddFigure(TFigureKind::Rectangle, TRect::At(in.ReadReversedPoint(), {size.X, size.Y})).Pen = {
            .Style = TLineStyle::None};
        break;
    }
    default:
        return false;
    }
    return true;
}

bool TMetafileReader::ReadText(TFunction function, TRecord& in)
{
    constexpr double TextOutAscent = 0.9, ExtTextOutAscent = 0.8;
    constexpr int CommentEscape = 15;
    switch (function) {
    case TFunction::TextOut: {
        const int count = in.ReadWord();
        std::string text = in.ReadBytes(count);
        in.ReadBytes(count % 2);
        AddText(in.ReadReversedPoint(), std::move(text), TextOutAscent);
        break;
    }
    case TFunction::ExtTextOut: {
        const TPoint at = in.ReadReversedPoint();
        const int count = in.ReadWord();
        if (in.ReadWord() != 0)
            in.ReadReversedRect();
        AddText(at, in.ReadBytes(count), ExtTextOutAscent);
        break;
    }
    case TFunction::Escape:
        if (in.ReadWord() == CommentEscape)
            AddFigure(TFigureKind::Comment).Bytes = in.ReadString();
        break;
    default:
        return false;
    }
    return true;
}

TGrListObject& TMetafileReader::AddFigure(TFigureKind kind, const TRect& rect)
{
    const TGDIState& state = State();
    return m_figures.emplace_back(
        TGrListObject{.Kind = kind,
                      .Pen = state.Pen ? ToPenInfo(*state.Pen, state.ScaleX, m_resolution) : DefaultPenInfo,
                      .Brush = state.Brush ? ToBrushInfo(*state.Brush) : DefaultBrushInfo,
                      .Rect = state.Map(rect),
                      .Rop = state.Rop});
}

void TMetafileReader::AddPoints(TFigureKind kind, const std::vector<TPoint>& points)
{
    if (kind == TFigureKind::Polyline && points.size() == 2) {
        AddFigure(TFigureKind::Line, {points[0].X, points[0].Y, points[1].X, points[1].Y});
    } else if (points.size() >= 2) {
        std::ranges::transform(points, std::back_inserter(AddFigure(kind).Points),
                               [this](TPoint point) { return State().Map(point); });
    }
}

/// `ascentShare` is the part of the font's height that is taken to lie above the baseline.
void TMetafileReader::AddText(TPoint at, std::string text, double ascentShare)
{
    text.resize(std::min(text.size(), text.find('\0')));
    if (text.empty())
        return;
    const TGDIState& state = State();
    TGrListObject& figure = AddFigure(TFigureKind::Text, TRect::At(at, {}));
    figure.Bytes = std::move(text);
    figure.Paragraph = {.Alignment = ToAlignment(state.TextAlign), .TabStep = TextTabStep};
    if (state.Font) {
        figure.Font = ToFontInfo(*state.Font, state.ScaleY, m_resolution);
        figure.Escapement = state.Font->Escapement;
    }
    figure.Font.Color = state.TextColor;

    const double height = std::round(figure.Font.Size / HalfPointsPerInch * m_resolution);
    if (const int vertical = state.TextAlign & TA_BASELINE; vertical != TA_TOP) {
        const double rise = vertical == TA_BASELINE ? ascentShare * height : height;
        figure.Rect = figure.Rect.Moved({0, -RoundWithin(rise, CoordinateReach)});
    }
}

} // namespace qor::exchange
