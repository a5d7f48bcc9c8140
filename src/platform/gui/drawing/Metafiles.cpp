#include "platform/gui/drawing/Metafiles.h"

#include "platform/gui/drawing/Bitmaps.h"
#include "platform/gui/drawing/Context.h"
#include "platform/gui/drawing/Fonts.h"
#include "platform/gui/drawing/MetafileRecords.h"
#include "platform/gui/drawing/ObjectTable.h"

#include <cstring>
#include <variant>

namespace qor::gui {
namespace {

using TBytes = std::span<const std::uint8_t>;

auto& Metafiles()
{
    return Immortal<TObjectTable<HMETAFILE, std::vector<std::uint8_t>>>();
}

/// Reads values in turn; beyond the end they are zero.
class TReader
{
public:
    explicit TReader(TBytes bytes) : m_bytes(bytes) {}

    std::size_t Left() const { return m_bytes.size(); }

    TBytes Bytes(std::size_t count)
    {
        const TBytes taken = m_bytes.first(std::min(count, Left()));
        m_bytes = m_bytes.subspan(taken.size());
        return taken;
    }

    template <typename T>
    T Value()
    {
        T value{};
        std::ranges::copy(Bytes(sizeof value), reinterpret_cast<std::uint8_t*>(&value));
        return value;
    }

    int Byte() { return Value<std::uint8_t>(); }
    int Short() { return Value<std::int16_t>(); }
    std::size_t Word() { return Value<std::uint16_t>(); }
    std::uint32_t Long() { return Value<std::uint32_t>(); }

    TPoint ReversedPoint()
    {
        const int y = Short();
        return {Short(), y};
    }

    TSize ReversedSize()
    {
        const TPoint size = ReversedPoint();
        return {size.X, size.Y};
    }

    TRect ReversedRect()
    {
        const TPoint far = ReversedPoint();
        const TPoint near = ReversedPoint();
        return {near.X, near.Y, far.X, far.Y};
    }

    TRect SizeAndCorner()
    {
        const TSize size = ReversedSize();
        return TRect::At(ReversedPoint(), size);
    }

    std::vector<TPoint> Points()
    {
        const std::size_t count = Word();
        std::vector<TPoint> points(std::min(count, Left() / 4));
        for (TPoint& point : points)
            point = {Short(), Short()};
        return points;
    }

    std::string Text(std::size_t count)
    {
        const TBytes text = Bytes(count);
        Bytes(count % 2);
        return {text.begin(), text.end()};
    }

private:
    TBytes m_bytes;
};

template <typename Enum>
Enum InRange(int value, Enum last)
{
    return static_cast<Enum>(value >= 0 && value <= last ? value : 0);
}

HPEN ReadPen(TReader& in)
{
    const TLogPenStyle style = InRange(in.Short() & 0x0F, PS_INSIDEFRAME);
    const int width = in.Short();
    in.Short();
    return CreatePen(style, width, in.Long());
}

HBRUSH ReadBrush(TReader& in)
{
    return CreateBrushIndirect({InRange(in.Short(), BS_HATCHED), in.Long(), InRange(in.Short(), HS_DIAGCROSS)});
}

HFONT ReadFont(TReader& in)
{
    constexpr std::size_t MatchingHintBytes = 5;
    LOGFONT font{.Height = in.Short(), .Width = in.Short(), .Escapement = in.Short()};
    in.Short();
    font.Weight = in.Short();
    font.Italic = in.Byte();
    font.Underline = in.Byte();
    font.StrikeOut = in.Byte();
    in.Bytes(MatchingHintBytes);
    font.FaceName = in.Text(MetaFaceBytes).c_str();
    return CreateFontIndirect(font);
}

class TPlayer
{
public:
    explicit TPlayer(HDC dc) : m_dc(dc) {}

    ~TPlayer()
    {
        for (; m_saves > 0; --m_saves)
            RestoreDC(m_dc);
    }

    void Play(TMetaFunction function, TReader in)
    {
        if (!PlaySetting(function, in) && !PlayObject(function, in))
            PlayDrawing(function, in);
    }

private:
    struct TFreeSlot
    {};
    struct TUnusedObject
    {};
    using TObject = std::variant<TFreeSlot, TUnusedObject, TOwned<HPEN>, TOwned<HBRUSH>, TOwned<HFONT>>;

    bool PlaySetting(TMetaFunction function, TReader& in);
    bool PlayObject(TMetaFunction function, TReader& in);
    void PlayDrawing(TMetaFunction function, TReader& in);
    void PlayExtText(TReader& in);
    void PlayDib(TReader& in);
    void Add(TObject object);
    void Select(const TObject& object);

    HDC m_dc;
    int m_saves = 0;
    std::vector<TObject> m_objects;
};

bool TPlayer::PlaySetting(TMetaFunction function, TReader& in)
{
    switch (function) {
    case TMetaFunction::SaveDC:
        SaveDC(m_dc);
        ++m_saves;
        break;
    case TMetaFunction::RestoreDC:
        if (m_saves > 0) {
            RestoreDC(m_dc);
            --m_saves;
        }
        break;
    case TMetaFunction::SetBkMode:
        SetBkMode(m_dc, in.Short());
        break;
    case TMetaFunction::SetBkColor:
        SetBkColor(m_dc, in.Long());
        break;
    case TMetaFunction::SetROP2:
        SetROP2(m_dc, in.Short());
        break;
    case TMetaFunction::SetTextAlign:
        SetTextAlign(m_dc, in.Short());
        break;
    case TMetaFunction::SetTextColor:
        SetTextColor(m_dc, in.Long());
        break;
    case TMetaFunction::SetWindowOrg:
        SetWindowOrg(m_dc, in.ReversedPoint());
        break;
    case TMetaFunction::SetWindowExt:
        SetWindowExt(m_dc, in.ReversedSize());
        break;
    case TMetaFunction::IntersectClipRect:
        IntersectClipRect(m_dc, in.ReversedRect());
        break;
    default:
        return false;
    }
    return true;
}

void TPlayer::Add(TObject object)
{
    const auto free =
        std::ranges::find_if(m_objects, [](const TObject& slot) { return std::holds_alternative<TFreeSlot>(slot); });
    (free == m_objects.end() ? m_objects.emplace_back() : *free) = std::move(object);
}

void TPlayer::Select(const TObject& object)
{
    std::visit(
        [this](const auto& owned) {
            if constexpr (requires { owned.Get(); })
                SelectObject(m_dc, owned.Get());
        },
        object);
}

bool TPlayer::PlayObject(TMetaFunction function, TReader& in)
{
    switch (function) {
    case TMetaFunction::CreatePen:
        Add(TOwned(ReadPen(in)));
        break;
    case TMetaFunction::CreateBrush:
        Add(TOwned(ReadBrush(in)));
        break;
    case TMetaFunction::CreateFont:
        Add(TOwned(ReadFont(in)));
        break;
    case TMetaFunction::CreatePalette:
    case TMetaFunction::CreatePatternBrush:
    case TMetaFunction::CreateDibPatternBrush:
    case TMetaFunction::CreateRegion:
        Add(TUnusedObject{});
        break;
    case TMetaFunction::SelectObject:
        if (const std::size_t slot = in.Word(); slot < m_objects.size())
            Select(m_objects[slot]);
        break;
    case TMetaFunction::DeleteObject:
        if (const std::size_t slot = in.Word(); slot < m_objects.size())
            m_objects[slot] = TFreeSlot{};
        break;
    default:
        return false;
    }
    return true;
}

void TPlayer::PlayDrawing(TMetaFunction function, TReader& in)
{
    switch (function) {
    case TMetaFunction::MoveTo:
        return MoveTo(m_dc, in.ReversedPoint());
    case TMetaFunction::LineTo:
        return LineTo(m_dc, in.ReversedPoint());
    case TMetaFunction::Polyline:
        return Polyline(m_dc, in.Points());
    case TMetaFunction::Polygon:
        return Polygon(m_dc, in.Points());
    case TMetaFunction::Rectangle:
        return Rectangle(m_dc, in.ReversedRect());
    case TMetaFunction::Ellipse:
        return Ellipse(m_dc, in.ReversedRect());
    case TMetaFunction::RoundRect: {
        const TSize corner = in.ReversedSize();
        return RoundRect(m_dc, in.ReversedRect(), corner);
    }
    case TMetaFunction::Arc: {
        const TPoint end = in.ReversedPoint();
        const TPoint start = in.ReversedPoint();
        return Arc(m_dc, in.ReversedRect(), start, end);
    }
    case TMetaFunction::PatBlt: {
        const auto mode = static_cast<TBlitMode>(in.Long());
        return PatBlt(m_dc, in.SizeAndCorner(), mode);
    }
    case TMetaFunction::TextOut: {
        const std::string text = in.Text(in.Word());
        return TextOut(m_dc, in.ReversedPoint(), text);
    }
    case TMetaFunction::ExtTextOut:
        return PlayExtText(in);
    case TMetaFunction::StretchDib:
        return PlayDib(in);
    default:
        return;
    }
}

void TPlayer::PlayExtText(TReader& in)
{
    constexpr std::size_t OptionsWithRectangle = 0x06;
    const TPoint at = in.ReversedPoint();
    const std::size_t count = in.Word();
    if (in.Word() & OptionsWithRectangle)
        in.ReversedRect();
    const std::string text = in.Text(count);
    std::vector<int> advances;
    while (in.Left() >= 2)
        advances.push_back(in.Short());
    TextOut(m_dc, at, text, advances);
}

void TPlayer::PlayDib(TReader& in)
{
    constexpr std::size_t ModeAndUsageBytes = 6;
    in.Bytes(ModeAndUsageBytes);
    TRect from = in.SizeAndCorner();
    const TRect target = in.SizeAndCorner();
    const auto header = in.Value<BITMAPINFOHEADER>();
    if (header.Size != sizeof header || header.Compression != 0 || header.Height > CoordinateRange)
        return;
    const std::size_t tableSize = header.BitCount > 8 ? 0 : 1 << header.BitCount;
    std::vector<RGBQUAD> colors(header.ClrUsed ? std::min<std::size_t>(header.ClrUsed, in.Left()) : tableSize);
    for (RGBQUAD& colour : colors)
        colour = in.Value<RGBQUAD>();
    if (header.Height > 0)
        from = from.Moved({0, header.Height - from.Bottom - from.Top});
    StretchDIBits(m_dc, target, {header, colors, in.Bytes(in.Left())}, from);
}

/// Gives the context the state that a metafile expects at its start, mapped onto `target`.
void StartPlaying(TContext& context, const TRect& target)
{
    const QRect pixels = context.ToPixels(target);
    const TSize size{pixels.width(), pixels.height()};
    const TDrawState& outer = context.State;
    context.State = {.Smooth = outer.Smooth,
                     .Mapping = {MM_ANISOTROPIC, {}, size, {pixels.x(), pixels.y()}, size},
                     .Playing = true,
                     .Clip = outer.Clip,
                     .ClipPolygons = outer.ClipPolygons,
                     .ClipStamp = outer.ClipStamp};
}

} // namespace

HMETAFILE SetMetaFileBits(TBytes bytes)
{
    constexpr std::size_t LastType = 2;
    TReader header(bytes);
    if (bytes.size() < 2 * MetaHeaderWords || header.Word() > LastType || header.Word() != MetaHeaderWords)
        return {};
    return Metafiles().Add({bytes.begin(), bytes.end()});
}

std::vector<std::uint8_t> GetMetaFileBits(HMETAFILE metafile)
{
    return Metafiles().FindOr(metafile, {});
}

void DeleteObject(HMETAFILE metafile)
{
    Metafiles().Remove(metafile);
}

void PlayMetaFile(HDC dc, HMETAFILE metafile, const TRect& target)
{
    TContext* context = FindContext(dc);
    const auto* bytes = Metafiles().Find(metafile);
    if (!context || !bytes || context->ToPixels(target).isEmpty())
        return;
    const TSavedDC saved(dc);
    StartPlaying(*context, target);
    TPlayer player(dc);
    TReader file(TBytes(*bytes).subspan(2 * MetaHeaderWords));
    for (std::size_t words = file.Long(); words >= RecordHeaderWords; words = file.Long()) {
        const auto function = static_cast<TMetaFunction>(file.Word());
        if (function == TMetaFunction::End)
            break;
        player.Play(function, TReader(file.Bytes(2 * (words - RecordHeaderWords))));
    }
}

} // namespace qor::gui
