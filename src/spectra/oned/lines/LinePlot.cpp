#include "spectra/oned/lines/LinePlot.h"

#include "graphics/ports/GraphPort.h"
#include "spectra/Geometry.h"
#include "spectra/oned/lines/GrSpectrum.h"

#include <algorithm>
#include <cmath>

namespace qor::spectra {

using namespace graphics;

namespace {

constexpr double IntegralHeadroom = 1.2;

double ScaleOf(int length, TValueRange range)
{
    return range.Span() != 0 ? length / range.Span() : 0;
}

/// A level stretch stays one segment.
void Extend(std::vector<TPoint>& line, TPoint point)
{
    if (line.size() >= 2 && line.back().Y == point.Y && line[line.size() - 2].Y == point.Y)
        line.back() = point;
    else
        line.push_back(point);
}

} // namespace

TLinePlot::TLinePlot(const TGrSpectrum& spectrum, const TRect& plot)
    : m_spectrum(spectrum), m_plot(plot), m_xScale(ScaleOf(plot.Width(), spectrum.X)),
      m_yScale(ScaleOf(plot.Height(), spectrum.Y)), m_baselineY(plot.Bottom + RoundToUnits(spectrum.Y.Low * m_yScale))
{}

/// `height` is in logical units above the baseline.
int TLinePlot::YOf(double height) const
{
    return std::clamp(m_baselineY - RoundToUnits(height), m_plot.Top, m_plot.Bottom);
}

double TLinePlot::IntegralScale(double largest) const
{
    return largest != 0 ? (m_baselineY - m_plot.Top) / (largest * IntegralHeadroom) : 0;
}

void TLinePlot::LayoutLines() const
{
    for (TSimVImpulse& line : m_spectrum.ShownLines()) {
        line.X = m_plot.Right - RoundToUnits((line.Position - m_spectrum.X.Low) * m_xScale);
        line.Top = YOf((m_spectrum.ShowCurve ? line.PeakHeight : line.Intensity) * m_yScale);
        line.Height = YOf(0) - line.Top;
        line.MarkY = line.Top + line.Height / 2;
        line.MarkHalfWidth = RoundToUnits(line.MultipletHalfWidth * m_xScale);
    }
}

void TLinePlot::Draw(TGraphPort& port) const
{
    SelectPen(port, LineKind::Solute);
    if (m_spectrum.ShowCurve)
        DrawCurve(port);
    else
        DrawSticks(port);
    if (!m_spectrum.ShowIntegral)
        return;
    m_spectrum.SelectStyle(port, m_spectrum.IntegralPen);
    if (m_spectrum.ShowCurve)
        DrawCurveIntegral(port);
    else
        DrawStaircase(port);
}

/// An unknown kind keeps the pen.
void TLinePlot::SelectPen(TGraphPort& port, std::uint8_t kind) const
{
    const std::array pens{m_spectrum.PenIndex, m_spectrum.PenIndex, m_spectrum.Kind2Pen, m_spectrum.Kind3Pen};
    if (const std::size_t choice = kind & LineKind::PenBits; choice < pens.size())
        m_spectrum.SelectStyle(port, pens[choice]);
}

void TLinePlot::DrawSticks(TGraphPort& port) const
{
    for (const TSimVImpulse& line : m_spectrum.ShownLines()) {
        SelectPen(port, line.Kind);
        if (line.X >= m_plot.Left && line.X <= m_plot.Right)
            port.DrawLine({line.X, line.Top}, {line.X, line.Top + line.Height});
    }
}

void TLinePlot::DrawCurve(TGraphPort& port) const
{
    const std::vector<TCurvePoint>& points = m_spectrum.CurvePoints->Points;
    std::vector<TPoint> run;
    int kind = points.back().Flags & LineKind::PenBits, x = m_plot.Left;
    SelectPen(port, kind);
    for (auto point = points.rbegin(); point != points.rend(); ++point) {
        if (const int next = point->Flags & LineKind::PenBits; next != kind) {
            port.DrawPolyline(run);
            run = {run.back()};
            kind = next;
            SelectPen(port, kind);
        }
        Extend(run, {x++, YOf(point->Value * m_yScale)});
    }
    port.DrawPolyline(run);
}

void TLinePlot::DrawStaircase(TGraphPort& port) const
{
    const auto lines = m_spectrum.ShownLines();
    double sum = 0, largest = 0;
    for (const TSimVImpulse& line : lines) {
        sum += line.Intensity;
        largest = std::max(largest, std::abs(sum));
    }

    std::vector<TPoint> steps{{m_plot.Left, YOf(0)}};
    sum = 0;
    for (auto line = lines.rbegin(); line != lines.rend(); ++line) {
        const int x = std::clamp(line->X, m_plot.Left, m_plot.Right);
        sum += line->Intensity;
        steps.push_back({x, steps.back().Y});
        steps.push_back({x, YOf(std::trunc(sum * IntegralScale(largest)))});
    }
    steps.push_back({m_plot.Right, steps.back().Y});
    port.DrawPolyline(steps);
}

void TLinePlot::DrawCurveIntegral(TGraphPort& port) const
{
    const double scale = IntegralScale(m_spectrum.Integral->LastValue());
    std::vector<TPoint> line;
    int x = m_plot.Left;
    for (const float value : m_spectrum.Integral->Values)
        Extend(line, {x++, YOf(value * scale)});
    port.DrawPolyline(line);
}

} // namespace qor::spectra
