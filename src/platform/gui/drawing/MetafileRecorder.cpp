#include "platform/gui/drawing/Bitmaps.h"
#include "platform/gui/drawing/Context.h"
#include "platform/gui/drawing/MetafileRecords.h"
#include "platform/gui/drawing/Metafiles.h"
#include "platform/gui/drawing/Typeface.h"

#include <QPainter>

#include <bitset>
#include <cstring>
#include <numeric>

namespace qor::gui {
namespace {

constexpr int MaxValue = 32767;
constexpr int MemoryMetafile = 1;
constexpr int MetafileVersion = 0x0300;
/// A pen, a brush, a font and the one that replaces either.
constexpr std::size_t ObjectSlots = 4;

class TWords
{
public:
    TWords& Add(std::initializer_list<int> values)
    {
        for (const int value : values)
            m_words.push_back(static_cast<std::uint16_t>(std::clamp(value, -MaxValue, MaxValue)));
        return *this;
    }

    TWords& AddLong(std::size_t value)
    {
        m_words.insert(m_words.end(), {static_cast<std::uint16_t>(value), static_cast<std::uint16_t>(value >> 16)});
        return *this;
    }

    TWords& AddBytes(const void* bytes, std::size_t count)
    {
        const std::size_t start = m_words.size();
        m_words.resize(start + (count + 1) / 2);
        std::copy_n(static_cast<const char*>(bytes), count, reinterpret_cast<char*>(m_words.data() + start));
        return *this;
    }

    TWords& Add(const TWords& other) { return AddBytes(other.m_words.data(), 2 * other.Size()); }
    TWords& AddReversed(QPoint point) { return Add({point.y(), point.x()}); }
    TWords& AddReversed(const QRect& rect)
    {
        return AddReversed(rect.bottomRight() + QPoint(1, 1)).AddReversed(rect.topLeft());
    }
    TWords& AddSizeAndCorner(const QRect& rect) { return Add({rect.height(), rect.width(), rect.y(), rect.x()}); }

    std::size_t Size() const { return m_words.size(); }
    std::span<const std::uint8_t> Bytes() const
    {
        return {reinterpret_cast<const std::uint8_t*>(m_words.data()), 2 * Size()};
    }

    friend bool operator==(const TWords&, const TWords&) = default;

private:
    std::vector<std::uint16_t> m_words;
};

/// The picture on white, as a 24-bit device-independent bitmap.
TWords PackedDib(const QImage& image, const QRect& from)
{
    QImage flat(from.size(), QImage::Format_RGB32);
    flat.fill(Qt::white);
    QPainter(&flat).drawImage(QPoint(), image, from);
    flat.convertTo(QImage::Format_BGR888);

    const BITMAPINFOHEADER header{.Width = flat.width(), .Height = flat.height(), .BitCount = 24};
    TWords dib;
    dib.AddBytes(&header, sizeof header);
    std::vector<std::uint8_t> row(DibRowBytes(header.Width, header.BitCount));
    for (int y = flat.height() - 1; y >= 0; --y) {
        std::copy_n(flat.constScanLine(y), 3 * flat.width(), row.begin());
        dib.AddBytes(row.data(), row.size());
    }
    return dib;
}

/// Writes a setting or an object only when a figure needs it and it differs from the last one written.
class TRecordingContext : public TContext
{
public:
    TDeviceKind Kind() const override { return TDeviceKind::Metafile; }
    QRect Bounds() const override { return {QPoint(-MaxValue, -MaxValue), QPoint(MaxValue, MaxValue)}; }

    void Polyline(std::span<const TPoint> points) override;
    void Polygon(std::span<const TPoint> points) override;
    void Figure(const TFigureSpec& figure) override;
    void Text(TPoint at, std::string_view text, std::span<const int> advances) override;
    void Fill(const QRect& rect, const LOGBRUSH& brush, TBlitMode mode) override;
    void Image(const QRect& target, const QImage& image, const QRect& from, TBlitMode mode) override;

    HMETAFILE Finish();

private:
    void Record(TMetaFunction function, const TWords& parameters = {});
    void RecordDrawing(TMetaFunction function, const TWords& parameters, const QRect& area);
    void RecordPoints(TMetaFunction function, std::span<const TPoint> points);
    bool Changes(TMetaFunction function, const TWords& parameters);
    void Set(TMetaFunction function, const TWords& parameters);
    void Select(TMetaFunction create, const TWords& parameters);
    void UseWindow();
    void UseBackground();
    void UsePen();
    void UseBrush(const LOGBRUSH& brush);
    void UseFont();
    int ScaledX(double length) const { return ToCoordinate(length * std::abs(Scale().x())); }
    int ScaledY(double length) const { return ToCoordinate(length * std::abs(Scale().y())); }

    TWords m_records;
    std::size_t m_longestRecord = 0;
    std::map<TMetaFunction, TWords> m_written;
    std::map<TMetaFunction, int> m_selectedSlots;
    std::bitset<ObjectSlots> m_usedSlots;
};

void TRecordingContext::Record(TMetaFunction function, const TWords& parameters)
{
    const std::size_t size = RecordHeaderWords + parameters.Size();
    m_records.AddLong(size).Add({static_cast<int>(function)}).Add(parameters);
    m_longestRecord = std::max(m_longestRecord, size);
}

void TRecordingContext::RecordDrawing(TMetaFunction function, const TWords& parameters, const QRect& area)
{
    UseWindow();
    if (!State.Clip || ClipBox().contains(area))
        return Record(function, parameters);
    Record(TMetaFunction::SaveDC);
    Record(TMetaFunction::IntersectClipRect, TWords().AddReversed(ClipBox()));
    Record(function, parameters);
    Record(TMetaFunction::RestoreDC, TWords().Add({-1}));
}

void TRecordingContext::RecordPoints(TMetaFunction function, std::span<const TPoint> points)
{
    points = points.first(std::min<std::size_t>(points.size(), MaxValue));
    TWords parameters;
    parameters.Add({static_cast<int>(points.size())});
    QRect area;
    for (const TPoint point : points) {
        const QPoint pixel = ToPixel(point);
        parameters.Add({pixel.x(), pixel.y()});
        area |= QRect(pixel, pixel);
    }
    RecordDrawing(function, parameters, area);
}

bool TRecordingContext::Changes(TMetaFunction function, const TWords& parameters)
{
    return std::exchange(m_written[function], parameters) != parameters;
}

void TRecordingContext::Set(TMetaFunction function, const TWords& parameters)
{
    if (Changes(function, parameters))
        Record(function, parameters);
}

// A new object takes the lowest free slot of the player's table.
void TRecordingContext::Select(TMetaFunction create, const TWords& parameters)
{
    if (!Changes(create, parameters))
        return;
    int slot = 0;
    while (m_usedSlots[slot])
        ++slot;
    m_usedSlots.set(slot);
    Record(create, parameters);
    Record(TMetaFunction::SelectObject, TWords().Add({slot}));
    const auto [selected, isFirst] = m_selectedSlots.try_emplace(create, slot);
    if (!isFirst) {
        Record(TMetaFunction::DeleteObject, TWords().Add({selected->second}));
        m_usedSlots.reset(std::exchange(selected->second, slot));
    }
}

void TRecordingContext::UseWindow()
{
    const auto isOwn = [](const TDrawState& state) { return !state.Playing; };
    const TMapping& mapping =
        (isOwn(State) ? State : *std::find_if(SavedStates.rbegin(), SavedStates.rend(), isOwn)).Mapping;
    if (mapping == TMapping{})
        return;
    Set(TMetaFunction::SetMapMode, TWords().Add({MM_ANISOTROPIC}));
    Set(TMetaFunction::SetWindowOrg, TWords().Add({mapping.WindowOrg.Y, mapping.WindowOrg.X}));
    if (mapping.WindowExt != TMapping{}.WindowExt)
        Set(TMetaFunction::SetWindowExt, TWords().Add({mapping.WindowExt.Height, mapping.WindowExt.Width}));
}

void TRecordingContext::UseBackground()
{
    UseWindow();
    Set(TMetaFunction::SetBkMode, TWords().Add({State.BkMode}));
    Set(TMetaFunction::SetBkColor, TWords().AddLong(Resolve(State.BkColor)));
}

void TRecordingContext::UsePen()
{
    UseBackground();
    Set(TMetaFunction::SetROP2, TWords().Add({State.Rop}));
    Select(TMetaFunction::CreatePen,
           TWords().Add({State.Pen.Style, ScaledX(State.Pen.Width), 0}).AddLong(Resolve(State.Pen.Color)));
}

void TRecordingContext::UseBrush(const LOGBRUSH& brush)
{
    UseBackground();
    Select(TMetaFunction::CreateBrush, TWords().Add({brush.Style}).AddLong(Resolve(brush.Color)).Add({brush.Hatch}));
}

void TRecordingContext::UseFont()
{
    UseBackground();
    Set(TMetaFunction::SetTextColor, TWords().AddLong(Resolve(State.TextColor)));
    Set(TMetaFunction::SetTextAlign, TWords().Add({State.TextAlign}));

    const LOGFONT& font = Font().Record;
    const std::uint8_t flags[] = {
        font.Italic, font.Underline, font.StrikeOut, Font().Metrics.CharSet, font.OutPrecision, 0, font.Quality, 0};
    std::string face = font.FaceName;
    face.resize(MetaFaceBytes);
    TWords parameters;
    parameters.Add({-ScaledY(Font().Em), ScaledX(font.Width), font.Escapement, font.Escapement, font.Weight});
    Select(TMetaFunction::CreateFont, parameters.AddBytes(flags, sizeof flags).AddBytes(face.data(), face.size()));
}

void TRecordingContext::Polyline(std::span<const TPoint> points)
{
    UsePen();
    RecordPoints(TMetaFunction::Polyline, points);
}

void TRecordingContext::Polygon(std::span<const TPoint> points)
{
    UsePen();
    UseBrush(State.Brush);
    RecordPoints(TMetaFunction::Polygon, points);
}

void TRecordingContext::Figure(const TFigureSpec& figure)
{
    constexpr TMetaFunction Functions[] = {TMetaFunction::Rectangle, TMetaFunction::RoundRect, TMetaFunction::Ellipse,
                                           TMetaFunction::Arc};
    UsePen();
    UseBrush(State.Brush);
    TWords parameters;
    if (figure.Kind == TFigure::RoundRect)
        parameters.Add({ScaledY(figure.Corner.Height), ScaledX(figure.Corner.Width)});
    if (figure.Kind == TFigure::Arc)
        parameters.AddReversed(ToPixel(figure.End)).AddReversed(ToPixel(figure.Start));
    const QRect rect = ToPixels(figure.Rect);
    RecordDrawing(Functions[static_cast<int>(figure.Kind)], parameters.AddReversed(rect), rect);
}

void TRecordingContext::Text(TPoint at, std::string_view text, std::span<const int> advances)
{
    UseFont();
    text = text.substr(0, MaxValue);
    const int count = static_cast<int>(text.size());
    const int width = advances.empty() ? Font().TextWidth(text) : std::accumulate(advances.begin(), advances.end(), 0);
    const QRect area = ToPixels(TRect::At(at, {width, Font().Metrics.Height}));
    TWords parameters;
    if (advances.empty()) {
        parameters.Add({count}).AddBytes(text.data(), count).AddReversed(ToPixel(at));
        return RecordDrawing(TMetaFunction::TextOut, parameters, area);
    }
    parameters.AddReversed(ToPixel(at)).Add({count, 0}).AddBytes(text.data(), count);
    for (const int advance : advances.first(count))
        parameters.Add({ScaledX(advance)});
    RecordDrawing(TMetaFunction::ExtTextOut, parameters, area);
}

void TRecordingContext::Fill(const QRect& rect, const LOGBRUSH& brush, TBlitMode mode)
{
    UseBrush(brush);
    RecordDrawing(TMetaFunction::PatBlt, TWords().AddLong(mode).AddSizeAndCorner(rect), rect);
}

void TRecordingContext::Image(const QRect& target, const QImage& image, const QRect& from, TBlitMode mode)
{
    constexpr int RgbColors = 0;
    if (from.isEmpty())
        return;
    TWords parameters;
    parameters.AddLong(mode).Add({RgbColors}).AddSizeAndCorner({QPoint(), from.size()}).AddSizeAndCorner(target);
    RecordDrawing(TMetaFunction::StretchDib, parameters.Add(PackedDib(image, from)), target);
}

HMETAFILE TRecordingContext::Finish()
{
    if (m_records.Size() == 0)
        UseWindow();
    Record(TMetaFunction::End);
    TWords file;
    file.Add({MemoryMetafile, MetaHeaderWords, MetafileVersion}).AddLong(MetaHeaderWords + m_records.Size());
    file.Add({ObjectSlots}).AddLong(m_longestRecord).Add({0});
    return SetMetaFileBits(file.Add(m_records).Bytes());
}

} // namespace

HDC CreateMetaFile()
{
    return AddContext(std::make_unique<TRecordingContext>());
}

HMETAFILE CloseMetaFile(HDC dc)
{
    auto* context = FindContextOf<TRecordingContext>(dc);
    if (!context)
        return {};
    const HMETAFILE metafile = context->Finish();
    DeleteDC(dc);
    return metafile;
}

} // namespace qor::gui
