#include "platform/gui/drawing/Bitmaps.h"

#include "platform/gui/Screen.h"
#include "platform/gui/drawing/ObjectTable.h"
#include "platform/gui/drawing/QtDrawing.h"
#include "platform/gui/drawing/SurfaceContext.h"

#include <QGuiApplication>
#include <QSvgRenderer>

namespace qor::gui {
namespace {

constexpr double MaxBitmapPixels = 256e6;
constexpr int MaxBitmapSide = 32767;
constexpr int DisabledOpacityPercent = 38;

auto& Bitmaps()
{
    return Immortal<TObjectTable<HBITMAP, std::shared_ptr<TSurface>>>();
}

std::shared_ptr<TSurface> FindBitmap(HBITMAP bitmap)
{
    return Bitmaps().FindOr(bitmap, nullptr);
}

HBITMAP AddBitmap(QImage image, TSize size, double ratio)
{
    return image.isNull() ? HBITMAP{} : Bitmaps().Add(std::make_shared<TSurface>(std::move(image), size, ratio));
}

double ScreenPixelRatio()
{
    EnsureToolkit();
    return qGuiApp->devicePixelRatio();
}

QImage BlankImage(TSize size, double ratio, QImage::Format format)
{
    const QSizeF pixels = QSizeF(size.Width, size.Height) * ratio;
    if (pixels.isEmpty() || pixels.width() * pixels.height() > MaxBitmapPixels ||
        std::max(pixels.width(), pixels.height()) > MaxBitmapSide)
        return {};
    QImage image(pixels.toSize(), format);
    image.fill(image.hasAlphaChannel() ? Qt::transparent : Qt::black);
    return image;
}

bool IsKnownDepth(int bitCount)
{
    return bitCount == 1 || bitCount == 4 || bitCount == 8 || bitCount == 24 || bitCount == 32;
}

/// Finds the rows of a device-independent bitmap from the top, and knows whether they are all there.
struct TRowLayout
{
    explicit TRowLayout(const BITMAPINFOHEADER& header)
        : Stride(DibRowBytes(header.Width, header.BitCount)), Height(std::abs(std::int64_t{header.Height})),
          BottomUp(header.Height > 0)
    {}

    bool FitsIn(std::size_t bytes) const { return Stride > 0 && Height > 0 && Height <= std::int64_t(bytes) / Stride; }
    std::size_t Offset(int y) const { return (BottomUp ? Height - 1 - y : y) * Stride; }

    std::int64_t Stride;
    std::int64_t Height;
    bool BottomUp;
};

/// How far an indexed pixel lies above the low end of its byte.
int ShiftOf(int x, int bitCount)
{
    return 8 - bitCount - x * bitCount % 8;
}

QRgb ReadPixel(const TDibView& dib, const std::uint8_t* row, int x)
{
    const int bitCount = dib.Header.BitCount;
    const std::uint8_t* pixel = row + std::size_t(x) * bitCount / 8;
    if (bitCount > 8)
        return qRgb(pixel[2], pixel[1], pixel[0]);
    const std::size_t index = *pixel >> ShiftOf(x, bitCount) & ((1 << bitCount) - 1);
    const RGBQUAD colour = index < dib.Colors.size() ? dib.Colors[index] : RGBQUAD{};
    return qRgb(colour.Red, colour.Green, colour.Blue);
}

QImage Decode(const TDibView& dib)
{
    const TRowLayout layout(dib.Header);
    if (!IsKnownDepth(dib.Header.BitCount) || !layout.FitsIn(dib.Bits.size()))
        return {};
    QImage image = BlankImage({dib.Header.Width, static_cast<int>(layout.Height)}, 1, QImage::Format_RGB32);
    for (int y = 0; y < image.height(); ++y) {
        const std::uint8_t* row = &dib.Bits[layout.Offset(y)];
        auto* pixels = reinterpret_cast<QRgb*>(image.scanLine(y));
        for (int x = 0; x < dib.Header.Width; ++x)
            pixels[x] = ReadPixel(dib, row, x);
    }
    return image;
}

/// Remembers its answers: a drawing has few colours and very many pixels.
class TColorMatcher
{
public:
    explicit TColorMatcher(std::span<const RGBQUAD> colors)
    {
        for (const RGBQUAD& colour : colors)
            m_entries.push_back(colour.Color());
    }

    int IndexOf(QRgb pixel)
    {
        const auto [known, isNew] = m_known.try_emplace(pixel);
        if (isNew)
            known->second = NearestColorIndex(m_entries, RGB(qRed(pixel), qGreen(pixel), qBlue(pixel)));
        return known->second;
    }

private:
    std::vector<COLORREF> m_entries;
    std::unordered_map<QRgb, int> m_known;
};

void WritePixel(std::uint8_t* row, int x, int bitCount, QRgb value, TColorMatcher& matcher)
{
    std::uint8_t* pixel = row + std::size_t(x) * bitCount / 8;
    if (bitCount <= 8) {
        *pixel |= matcher.IndexOf(value) << ShiftOf(x, bitCount);
        return;
    }
    pixel[0] = qBlue(value);
    pixel[1] = qGreen(value);
    pixel[2] = qRed(value);
}

QImage Greyed(const QImage& source)
{
    QImage image = source.convertToFormat(QImage::Format_ARGB32);
    for (int y = 0; y < image.height(); ++y) {
        for (QRgb& pixel : std::span(reinterpret_cast<QRgb*>(image.scanLine(y)), image.width())) {
            const int grey = qGray(pixel);
            pixel = qRgba(grey, grey, grey, qAlpha(pixel) * DisabledOpacityPercent / 100);
        }
    }
    return image;
}

QRect PartOf(const QRect& whole, const TRect& part)
{
    return part.IsEmpty() ? whole : QRect(part.Left, part.Top, part.Width(), part.Height()) & whole;
}

} // namespace

HBITMAP CreateCompatibleBitmap(HDC dc, TSize size)
{
    const auto* context = FindContextOf<TSurfaceContext>(dc);
    double ratio = 1;
    if (context && context->Surface())
        ratio = context->Surface()->PixelRatio();
    else if (context || !dc)
        ratio = ScreenPixelRatio();
    return AddBitmap(BlankImage(size, ratio, QImage::Format_RGB32), size, ratio);
}

HBITMAP CreateBitmap(TSize size)
{
    return AddBitmap(BlankImage(size, 1, QImage::Format_RGB32), size, 1);
}

HBITMAP CreateDIBitmap(const TDibView& dib)
{
    return CreateBitmapFromQImage(Decode(dib));
}

HBITMAP CreateSvgBitmap(std::string_view svg, TSize size)
{
    const double ratio = ScreenPixelRatio();
    QSvgRenderer renderer(QByteArray(svg.data(), std::ssize(svg)));
    if (!renderer.isValid())
        return {};
    if (size.Width <= 0 || size.Height <= 0)
        size = {renderer.defaultSize().width(), renderer.defaultSize().height()};
    QImage image = BlankImage(size, ratio, QImage::Format_ARGB32_Premultiplied);
    if (!image.isNull()) {
        QPainter painter(&image);
        renderer.render(&painter);
    }
    return AddBitmap(std::move(image), size, ratio);
}

HBITMAP CreateImageBitmap(std::string_view file)
{
    const std::size_t start = file.find_first_not_of(" \t\r\n\xEF\xBB\xBF");
    if (start != file.npos && file[start] == '<')
        return CreateSvgBitmap(file);
    EnsureToolkit();
    return CreateBitmapFromQImage(QImage::fromData(QByteArrayView(file.data(), std::ssize(file))));
}

HBITMAP CreateBitmapFromQImage(QImage image)
{
    const QSize size = image.deviceIndependentSize().toSize();
    const double ratio = image.devicePixelRatio();
    image.convertTo(image.hasAlphaChannel() ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32);
    return AddBitmap(std::move(image), {size.width(), size.height()}, ratio);
}

QImage ToQImage(HBITMAP bitmap)
{
    const auto surface = FindBitmap(bitmap);
    if (!surface)
        return {};
    QImage image = surface->Image().copy();
    image.setDevicePixelRatio(surface->PixelRatio());
    return image;
}

HBITMAP CopyBitmap(HBITMAP bitmap)
{
    return CreateBitmapFromQImage(ToQImage(bitmap));
}

void DeleteObject(HBITMAP bitmap)
{
    Bitmaps().Remove(bitmap);
}

HBITMAP SelectObject(HDC dc, HBITMAP bitmap)
{
    auto* context = FindContextOf<TSurfaceContext>(dc);
    return context && context->Kind() == TDeviceKind::Memory ? context->Select(bitmap, FindBitmap(bitmap)) : HBITMAP{};
}

TSize GetBitmapSize(HBITMAP bitmap)
{
    const auto surface = FindBitmap(bitmap);
    return surface ? TSize{surface->Area().width(), surface->Area().height()} : TSize{};
}

bool GetDIBits(HBITMAP bitmap, const BITMAPINFOHEADER& header, std::span<const RGBQUAD> colors,
               std::span<std::uint8_t> bits)
{
    const TRowLayout layout(header);
    const TSize size = GetBitmapSize(bitmap);
    if (!IsKnownDepth(header.BitCount) || !layout.FitsIn(bits.size()) || size.Width != header.Width ||
        size.Height != layout.Height)
        return false;

    const QImage image = ToQImage(bitmap).scaled(size.Width, size.Height, {}, Qt::SmoothTransformation);
    TColorMatcher matcher(
        colors.first(header.BitCount > 8 ? 0 : std::min<std::size_t>(colors.size(), 1 << header.BitCount)));
    for (int y = 0; y < size.Height; ++y) {
        std::uint8_t* row = &bits[layout.Offset(y)];
        std::fill_n(row, layout.Stride, 0);
        const auto* pixels = reinterpret_cast<const QRgb*>(image.constScanLine(y));
        for (int x = 0; x < size.Width; ++x)
            WritePixel(row, x, header.BitCount, pixels[x], matcher);
    }
    return true;
}

void StretchDIBits(HDC dc, const TRect& target, const TDibView& dib, const TRect& from)
{
    TContext* context = FindContext(dc);
    if (!context)
        return;
    const QImage image = Decode(dib);
    context->Image(context->ToPixels(target), image, PartOf(image.rect(), from), SRCCOPY);
}

void DrawBitmap(HDC dc, TPoint at, HBITMAP bitmap, TBitmapLook look)
{
    DrawBitmap(dc, TRect::At(at, GetBitmapSize(bitmap)), bitmap, {}, look);
}

void DrawBitmap(HDC dc, const TRect& target, HBITMAP bitmap, const TRect& from, TBitmapLook look)
{
    TContext* context = FindContext(dc);
    const auto surface = FindBitmap(bitmap);
    if (!context || !surface)
        return;
    const QRect pixels = surface->ToImage(PartOf(surface->Area(), from));
    if (look == TBitmapLook::Disabled)
        context->Image(context->ToPixels(target), Greyed(surface->Image().copy(pixels)), {QPoint(), pixels.size()},
                       SRCCOPY);
    else
        context->Image(context->ToPixels(target), surface->Image(), pixels, SRCCOPY);
}

} // namespace qor::gui
