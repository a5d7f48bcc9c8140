#include "graphics/ports/LineRoutines.h"

#include "graphics/geometry/Numbers.h"
#include "graphics/geometry/Outlines.h"
#include "graphics/geometry/Rects.h"
#include "platform/gui/drawing/DeviceContext.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace qor::graphics {

using namespace qor::gui;

namespace {

constexpr std::size_t MaxPolylinePoints = 128;
constexpr int LeastDashUnit = 2;

enum class TPhase
{
    Dash,
    Gap,
    Dot,
    LongDot
};

/// Draws a pattern along a walk, point by point, running on across corners.
class TDasher
{
public:
    TDasher(HDC dc, const TGrPenInfo& pen, std::span<const TPhase> pattern)
        : m_dc(dc), m_unit(std::max(pen.Width, LeastDashUnit)), m_pattern(pattern)
    {}

    void Draw(std::span<const TPoint> points)
    {
        for (std::size_t i = 1; i < points.size(); ++i) {
            MoveTo(m_dc, points[i - 1]);
            LineWalk(points[i - 1], points[i], [&](TPoint point) { Step(point); });
            if (Phase() == TPhase::Dash && m_count > 0)
                LineTo(m_dc, points[i]);
        }
    }

private:
    TPhase Phase() const { return m_pattern[m_phase]; }

    int PhaseLength() const
    {
        const int lengths[] = {3 * m_unit, 2 * m_unit, 1, 2};
        return lengths[static_cast<int>(Phase())];
    }

    void Step(TPoint point)
    {
        if (++m_count < PhaseLength())
            return;
        if (Phase() == TPhase::Gap)
            MoveTo(m_dc, point);
        else
            LineTo(m_dc, point);
        m_phase = (m_phase + 1) % m_pattern.size();
        m_count = 0;
    }

    HDC m_dc;
    int m_unit;
    std::span<const TPhase> m_pattern;
    std::size_t m_phase = 0;
    int m_count = 0;
};

void DrawPattern(HDC dc, const TGrPenInfo& pen, std::span<const TPoint> points, std::initializer_list<TPhase> pattern)
{
    TDasher(dc, pen, pattern).Draw(points);
}

TRect Normalized(TRect rect)
{
    NormalizeRect(rect);
    return rect;
}

} // namespace

void NoLine(HDC, const TGrPenInfo&, std::span<const TPoint>) {}

void PlainPolyline(HDC dc, const TGrPenInfo&, std::span<const TPoint> points)
{
    for (std::size_t first = 0; first + 1 < points.size(); first += MaxPolylinePoints - 1)
        Polyline(dc, points.subspan(first, std::min(MaxPolylinePoints, points.size() - first)));
}

void DashLine(HDC dc, const TGrPenInfo& pen, std::span<const TPoint> points)
{
    DrawPattern(dc, pen, points, {TPhase::Dash, TPhase::Gap});
}

void DotLine(HDC dc, const TGrPenInfo& pen, std::span<const TPoint> points)
{
    DrawPattern(dc, pen, points, {TPhase::Dot, TPhase::Gap});
}

void DashDotLine(HDC dc, const TGrPenInfo& pen, std::span<const TPoint> points)
{
    DrawPattern(dc, pen, points, {TPhase::Dash, TPhase::Gap, TPhase::Dot, TPhase::Gap});
}

void DashDotDotLine(HDC dc, const TGrPenInfo& pen, std::span<const TPoint> points)
{
    using enum TPhase;
    DrawPattern(dc, pen, points, {Dash, Gap, LongDot, Gap, LongDot, Gap});
}

TLineRoutine LineRoutineFor(const TGrPenInfo& pen)
{
    constexpr TLineRoutine Wide[] = {NoLine, PlainPolyline, DashLine, DotLine, DashDotLine, DashDotDotLine};
    const auto style = static_cast<std::size_t>(pen.Style);
    if (pen.Width == 0)
        return PlainPolyline;
    return style < std::size(Wide) ? Wide[style] : nullptr;
}

void LineWalk(TPoint from, TPoint to, const std::function<void(TPoint)>& step)
{
    constexpr int Fraction = 0xFFFFF;
    const std::int64_t width = std::abs(std::int64_t{to.X} - from.X);
    const std::int64_t height = std::abs(std::int64_t{to.Y} - from.Y);
    const TPoint alongX{to.X < from.X ? -1 : 1, 0};
    const TPoint alongY{0, to.Y < from.Y ? -1 : 1};
    const TPoint major = width > height ? alongX : alongY;
    const TPoint minor = width > height ? alongY : alongX;
    const std::int64_t length = std::max(width, height);

    step(from);
    if (length == 0)
        return;
    const int slope = RoundReal(static_cast<float>(double(std::min(width, height)) / double(length) * Fraction));
    int accumulator = 0;
    for (std::int64_t i = 0; i < length; ++i) {
        from += major;
        if ((accumulator += slope) > Fraction) {
            accumulator &= Fraction;
            from += minor;
        }
        step(from);
    }
}

std::vector<TPoint> RectanglePoints(const TRect& rect)
{
    const auto corners = RectToPolygon(rect);
    return {corners.begin(), corners.end()};
}

std::vector<TPoint> RoundRectPoints(const TRect& rect, int radiusX, int radiusY)
{
    return RoundRectToPolygon(Normalized(rect), std::abs(radiusX), std::abs(radiusY));
}

std::vector<TPoint> EllipsePoints(const TRect& rect)
{
    return EllipseToPolygon(Normalized(rect));
}

std::vector<TPoint> ArcPoints(const TRect& rect, TPoint start, TPoint end)
{
    constexpr double FullTurn = 2 * std::numbers::pi;
    constexpr int SegmentsPerTurn = 96;
    const double centreX = (double(rect.Left) + rect.Right) / 2;
    const double centreY = (double(rect.Top) + rect.Bottom) / 2;
    const double radiusX = std::abs(rect.Right - centreX);
    const double radiusY = std::abs(rect.Bottom - centreY);
    const auto angleOf = [&](TPoint point) {
        return std::atan2((centreY - point.Y) * radiusX, (point.X - centreX) * radiusY);
    };

    const double first = angleOf(start);
    const double difference = angleOf(end) - first;
    const double sweep = difference > 0 ? difference : difference + FullTurn;
    const int segments = std::max(1, static_cast<int>(std::ceil(sweep / FullTurn * SegmentsPerTurn)));
    std::vector<TPoint> points;
    for (int i = 0; i <= segments; ++i) {
        const double angle = first + sweep * i / segments;
        points.push_back({RealToIntClamped(static_cast<float>(centreX + radiusX * std::cos(angle))),
                          RealToIntClamped(static_cast<float>(centreY - radiusY * std::sin(angle)))});
    }
    return points;
}

} // namespace qor::graphics
