#include "graphics/ports/FillRoutines.h"

#include "graphics/geometry/Rects.h"
#include "lib/core/Numbers.h"
#include "platform/gui/drawing/DeviceContext.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

namespace qor::graphics {

using namespace qor::gui;
using core::TrueRound;

namespace {

constexpr int FullAmount = 128;
constexpr int MaxBands = 64;
constexpr int MaxChannel = 255;
constexpr COLORREF ColorFlags = 0xFF000000;

enum class TBands
{
    AcrossX,
    AcrossY,
    FromTopLeft,
    FromBottomLeft
};
enum class TStart
{
    BaseColor,
    ChangedColor
};

/// The bands of one gradient over a shape's bounding rectangle.
class TGradient
{
public:
    TGradient(const TGrBrushInfo& brush, const TRect& bounds, TBands bands, TStart start);

    /// Each band covers `span` steps, and those outside `clip` are skipped.
    void Draw(HDC dc, const TRect& clip, int span, TBlitMode stripeMode) const;

private:
    bool IsDiagonal() const { return m_bands == TBands::FromTopLeft || m_bands == TBands::FromBottomLeft; }
    COLORREF BandColor(int band) const;
    TRect Stripe(int from, int to) const;
    std::array<TPoint, 2> DiagonalEdge(int edge) const;
    std::vector<TPoint> DiagonalBand(int from, int to) const;

    TRect m_bounds;
    TBands m_bands;
    TColorChannels m_first;
    TColorChannels m_last;
    COLORREF m_flags = 0;
    int m_steps = 0;
};

TGradient::TGradient(const TGrBrushInfo& brush, const TRect& bounds, TBands bands, TStart start)
    : m_bounds(bounds), m_bands(bands), m_first(SplitColor(brush.Color)), m_last(m_first)
{
    m_steps = GradientEndColor(m_last, brush.GradientAmount);
    if (start == TStart::ChangedColor)
        std::swap(m_first, m_last);
    if (IsDiagonal()) {
        m_steps = std::max(2, TrueRound(std::min<double>(m_steps, std::hypot(bounds.Top, bounds.Bottom))));
        m_flags = brush.Color & ColorFlags;
    } else {
        m_steps = std::max(1, std::min(m_steps, bands == TBands::AcrossX ? bounds.Width() : bounds.Height()));
    }
}

COLORREF TGradient::BandColor(int band) const
{
    const auto mix = [&](int first, int last) { return TrueRound(first + double(last - first) * band / m_steps); };
    return m_flags |
           RGB(mix(m_first.Red, m_last.Red), mix(m_first.Green, m_last.Green), mix(m_first.Blue, m_last.Blue));
}

TRect TGradient::Stripe(int from, int to) const
{
    const auto edge = [&](int start, int length, int step) {
        return start + TrueRound(double(length) * step / m_steps);
    };
    const TRect& r = m_bounds;
    if (m_bands == TBands::AcrossX)
        return {edge(r.Left, r.Width(), from), r.Top, edge(r.Left, r.Width(), to), r.Bottom};
    return {r.Left, edge(r.Top, r.Height(), from), r.Right, edge(r.Top, r.Height(), to)};
}

// One end of an edge runs up the left side and then along the far side, the other along the near side and up the right.
std::array<TPoint, 2> TGradient::DiagonalEdge(int edge) const
{
    const double width = std::max(1, m_bounds.Width());
    const double height = std::max(1, m_bounds.Height());
    const int upSteps = std::clamp(TrueRound(width * m_steps / (height + width)), 1, m_steps - 1);
    const int alongSteps = m_steps - upSteps;
    const auto point = [&](int along, int up) {
        const double rise = std::clamp(up, 0, upSteps) * height / upSteps;
        return TPoint{TrueRound(m_bounds.Left + std::clamp(along, 0, alongSteps) * width / alongSteps),
                      TrueRound(m_bands == TBands::FromTopLeft ? m_bounds.Top + rise : m_bounds.Bottom - rise)};
    };
    return {point(edge - upSteps, edge), point(edge, edge - alongSteps)};
}

std::vector<TPoint> TGradient::DiagonalBand(int from, int to) const
{
    std::vector<TPoint> outline{DiagonalEdge(from)[0]};
    for (int edge = from; edge <= to; ++edge)
        outline.push_back(DiagonalEdge(edge)[1]);
    for (int edge = to; edge > from; --edge)
        outline.push_back(DiagonalEdge(edge)[0]);
    return outline;
}

void TGradient::Draw(HDC dc, const TRect& clip, int span, TBlitMode stripeMode) const
{
    for (int band = 0; band < (IsDiagonal() ? m_steps : m_steps + 1); ++band) {
        const TOwned brush{CreateSolidBrush(BandColor(band))};
        SelectObject(dc, brush.Get());
        if (IsDiagonal()) {
            const std::vector<TPoint> outline = DiagonalBand(band, band + span);
            TRect box;
            PointsBounds(outline, box);
            if (box.Intersects(clip))
                Polygon(dc, outline);
        } else if (const TRect stripe = Stripe(band, band + span); stripe.Intersects(clip)) {
            PatBlt(dc, stripe, stripeMode);
        }
    }
}

/// Confines bands to a shape without a clip: outside it the two passes cancel, inside the second replaces black.
void DrawByXor(HDC dc, const TGradient& gradient, const TRect& clip, std::span<const TPoint> shape)
{
    SetROP2(dc, R2_XORPEN);
    gradient.Draw(dc, clip, 1, PATINVERT);
    SetROP2(dc, R2_COPYPEN);
    SelectObject(dc, BLACK_BRUSH);
    Polygon(dc, shape);
    SetROP2(dc, R2_XORPEN);
    gradient.Draw(dc, clip, 1, PATINVERT);
}

void FillGradient(HDC dc, const TGrBrushInfo& brush, std::span<const TPoint> points, TGradientFamily family,
                  TBands bands, TStart start)
{
    const TSavedDC saved(dc);
    std::vector<TPoint> shape(points.begin(), points.end());
    const bool inPixels = family == TGradientFamily::Device && GetDeviceKind(dc) != TDeviceKind::Metafile;
    if (inPixels) {
        LPtoDP(dc, shape);
        SetMapping(dc, {});
    }
    TRect bounds;
    PointsBounds(shape, bounds);
    const TRect clip = inPixels ? GetClipBox(dc) : bounds;
    if (!bounds.Intersects(clip))
        return;

    const TGradient gradient(brush, bounds, bands, start);
    SelectObject(dc, NULL_PEN);
    SetSmoothing(dc, false);
    if (!IntersectClipPolygon(dc, shape))
        return DrawByXor(dc, gradient, clip, shape);
    // Each band reaches under the next, or a PDF viewer would show the paper between them.
    SetROP2(dc, R2_COPYPEN);
    gradient.Draw(dc, clip, 2, PATCOPY);
}

} // namespace

void NoFill(HDC, const TGrBrushInfo&, std::span<const TPoint>) {}

void PlainFill(HDC dc, const TGrBrushInfo&, std::span<const TPoint> points)
{
    const TSavedDC saved(dc);
    SelectObject(dc, NULL_PEN);
    Polygon(dc, points);
}

void GradientLeftToRight(HDC dc, const TGrBrushInfo& brush, std::span<const TPoint> points)
{
    FillGradient(dc, brush, points, TGradientFamily::Device, TBands::AcrossX, TStart::BaseColor);
}

void GradientRightToLeft(HDC dc, const TGrBrushInfo& brush, std::span<const TPoint> points)
{
    FillGradient(dc, brush, points, TGradientFamily::Device, TBands::AcrossX, TStart::ChangedColor);
}

void GradientTopToBottom(HDC dc, const TGrBrushInfo& brush, std::span<const TPoint> points)
{
    FillGradient(dc, brush, points, TGradientFamily::Device, TBands::AcrossY, TStart::BaseColor);
}

void GradientBottomToTop(HDC dc, const TGrBrushInfo& brush, std::span<const TPoint> points)
{
    FillGradient(dc, brush, points, TGradientFamily::Device, TBands::AcrossY, TStart::ChangedColor);
}

void GradientTopLeft(HDC dc, const TGrBrushInfo& brush, std::span<const TPoint> points)
{
    FillGradient(dc, brush, points, TGradientFamily::Device, TBands::FromTopLeft, TStart::BaseColor);
}

void GradientTopRight(HDC dc, const TGrBrushInfo& brush, std::span<const TPoint> points)
{
    FillGradient(dc, brush, points, TGradientFamily::Device, TBands::FromBottomLeft, TStart::ChangedColor);
}

void GradientBottomLeft(HDC dc, const TGrBrushInfo& brush, std::span<const TPoint> points)
{
    FillGradient(dc, brush, points, TGradientFamily::Device, TBands::FromBottomLeft, TStart::BaseColor);
}

void GradientBottomRight(HDC dc, const TGrBrushInfo& brush, std::span<const TPoint> points)
{
    FillGradient(dc, brush, points, TGradientFamily::Device, TBands::FromTopLeft, TStart::ChangedColor);
}

void LogicalGradientLeftToRight(HDC dc, const TGrBrushInfo& brush, std::span<const TPoint> points)
{
    FillGradient(dc, brush, points, TGradientFamily::Logical, TBands::AcrossX, TStart::BaseColor);
}

void LogicalGradientRightToLeft(HDC dc, const TGrBrushInfo& brush, std::span<const TPoint> points)
{
    FillGradient(dc, brush, points, TGradientFamily::Logical, TBands::AcrossX, TStart::ChangedColor);
}

void LogicalGradientTopToBottom(HDC dc, const TGrBrushInfo& brush, std::span<const TPoint> points)
{
    FillGradient(dc, brush, points, TGradientFamily::Logical, TBands::AcrossY, TStart::BaseColor);
}

void LogicalGradientBottomToTop(HDC dc, const TGrBrushInfo& brush, std::span<const TPoint> points)
{
    FillGradient(dc, brush, points, TGradientFamily::Logical, TBands::AcrossY, TStart::ChangedColor);
}

void LogicalGradientTopLeft(HDC dc, const TGrBrushInfo& brush, std::span<const TPoint> points)
{
    FillGradient(dc, brush, points, TGradientFamily::Logical, TBands::FromTopLeft, TStart::BaseColor);
}

void LogicalGradientTopRight(HDC dc, const TGrBrushInfo& brush, std::span<const TPoint> points)
{
    FillGradient(dc, brush, points, TGradientFamily::Logical, TBands::FromBottomLeft, TStart::ChangedColor);
}

void LogicalGradientBottomLeft(HDC dc, const TGrBrushInfo& brush, std::span<const TPoint> points)
{
    FillGradient(dc, brush, points, TGradientFamily::Logical, TBands::FromBottomLeft, TStart::BaseColor);
}

void LogicalGradientBottomRight(HDC dc, const TGrBrushInfo& brush, std::span<const TPoint> points)
{
    FillGradient(dc, brush, points, TGradientFamily::Logical, TBands::FromTopLeft, TStart::ChangedColor);
}

TFillRoutine FillRoutineFor(const TGrBrushInfo& brush, TGradientFamily family)
{
    constexpr TFillRoutine Gradients[][2] = {
        {GradientLeftToRight, LogicalGradientLeftToRight}, {GradientRightToLeft, LogicalGradientRightToLeft},
        {GradientTopToBottom, LogicalGradientTopToBottom}, {GradientBottomToTop, LogicalGradientBottomToTop},
        {GradientTopLeft, LogicalGradientTopLeft},         {GradientTopRight, LogicalGradientTopRight},
        {GradientBottomLeft, LogicalGradientBottomLeft},   {GradientBottomRight, LogicalGradientBottomRight},
    };
    const auto direction = static_cast<std::size_t>(brush.GradientDirection);
    switch (brush.Kind) {
    case TBrushKind::None:
        return NoFill;
    case TBrushKind::Solid:
    case TBrushKind::Hatched:
        return PlainFill;
    case TBrushKind::Gradient:
        return direction < std::size(Gradients) ? Gradients[direction][static_cast<int>(family)] : PlainFill;
    default:
        return nullptr;
    }
}

TColorChannels SplitColor(COLORREF colour)
{
    return {GetRValue(colour), GetGValue(colour), GetBValue(colour)};
}

COLORREF MakeColor(const TColorChannels& channels)
{
    return RGB(channels.Red, channels.Green, channels.Blue);
}

int GradientEndColor(TColorChannels& colour, int amount)
{
    const double share = double(std::clamp(amount, -FullAmount, FullAmount)) / FullAmount;
    int largestChange = 0;
    for (int* channel : {&colour.Red, &colour.Green, &colour.Blue}) {
        const int before = *channel;
        *channel = share < 0 ? TrueRound(before * (1 + share)) : before + TrueRound((MaxChannel - before) * share);
        largestChange = std::max(largestChange, std::abs(*channel - before));
    }
    return std::min(largestChange, MaxBands);
}

} // namespace qor::graphics
