#include "spectra/oned/lines/Axes.h"

#include "graphics/geometry/Rects.h"
#include "graphics/ports/GraphPort.h"
#include "lib/core/Numbers.h"
#include "spectra/Geometry.h"
#include "spectra/oned/lines/GrSpectrum.h"
#include "spectra/ruler/SpRuller.h"

#include <algorithm>
#include <cmath>

namespace qor::spectra {

using namespace graphics;

namespace {

constexpr int LargestFrame = 16000;
constexpr int CharactersPerLabel = 5;
/// Each axis is a double line.
constexpr int LineGap = 8;

struct TAxisTick
{
    /// From the low end of the axis.
    int Distance = 0;
    bool Longer = false;
    /// Empty for a tick without one.
    std::string Label;
};

std::vector<TAxisTick> AxisTicks(TValueRange range, int length, double spacing)
{
    constexpr int TicksPerLabel = 10, TicksPerLongerTick = 5;
    constexpr double SmallestLabelStep = 0.1, Slack = 1e-3, MostTicks = 20000;
    if (range.Span() <= 0)
        return {};
    const int gaps = std::max(RoundToUnits(length / std::max(spacing, 1.0)), 2);
    const double labelStep = std::max(NiceStepUp(range.Span() / gaps), SmallestLabelStep);
    const double step = labelStep / TicksPerLabel;
    const double first = std::ceil(range.Low / step - Slack), last = std::floor(range.High / step + Slack);

    std::vector<TAxisTick> ticks;
    for (int index = 0; index <= std::min(last - first, MostTicks); ++index) {
        const double number = first + index, value = number * step;
        const bool labelled = std::fmod(number, TicksPerLabel) == 0;
        ticks.push_back({RoundToUnits((value - range.Low) * length / range.Span()),
                         std::fmod(number, TicksPerLongerTick) == 0,
                         labelled ? core::RealToStrFmt(-1, labelStep < 1 ? 1 : 0, value) : ""});
    }
    return ticks;
}

} // namespace

TLineAxes::TLineAxes(const TGrSpectrum& spectrum) : m_spectrum(spectrum), m_frame(RoundRealRect(spectrum.Rect))
{
    NormalizeRect(m_frame);
    m_frame.Right = std::min(m_frame.Right, m_frame.Left + LargestFrame);
    m_frame.Bottom = std::min(m_frame.Bottom, m_frame.Top + LargestFrame);
    const TFontStyle font(spectrum.GetStyle().AxisFont, spectrum.Resolution());
    m_label = {CharactersPerLabel * font.GetAverageCharWidth(), font.GetHeight()};
    m_corner = {m_frame.Left, m_frame.Bottom};
    if (spectrum.ShowVertAxis || spectrum.ShowHorzAxis)
        m_corner += {m_label.Width + m_label.Width / 5 + LineGap, -(m_label.Height + m_label.Height / 2 + LineGap)};
}

void TLineAxes::Draw(TGraphPort& port) const
{
    m_spectrum.SelectStyle(port, m_spectrum.AxisFont);
    if (m_spectrum.ShowHorzAxis)
        DrawHorizontal(port);
    if (m_spectrum.ShowVertAxis)
        DrawVertical(port);
}

void TLineAxes::DrawHorizontal(TGraphPort& port) const
{
    const auto [width, height] = m_label;
    const TRect plot = Plot();
    const int outer = m_corner.Y + LineGap;
    port.DrawLine({m_corner.X - 1, m_corner.Y}, {m_frame.Right, m_corner.Y});
    port.DrawLine({m_corner.X - (m_spectrum.ShowVertAxis ? LineGap : 0), outer}, {m_frame.Right, outer});
    for (const auto& [distance, longer, label] : AxisTicks(m_spectrum.XAxis, plot.Width(), 1.5 * width)) {
        if (distance <= 0 || distance >= plot.Width())
            continue;
        const int x = plot.Right - distance;
        port.DrawLine({x, outer}, {x, outer + height / (!label.empty() ? 2 : longer ? 3 : 4)});
        if (label.empty())
            continue;
        const int centre = std::min(x, m_frame.Right - port.TextWidth(label) / 2);
        port.DrawTextInRect(TRect::At({centre - width / 2, outer + height / 2}, m_label), label,
                            AlignCentre | AlignMiddle);
        DrawGridLine(port, {x, plot.Bottom}, {x, plot.Top});
    }
}

void TLineAxes::DrawVertical(TGraphPort& port) const
{
    const auto [width, height] = m_label;
    const TRect plot = Plot();
    const int outer = m_corner.X - LineGap, strip = m_corner.X - m_frame.Left;
    port.DrawLine({m_corner.X - 1, plot.Top}, {m_corner.X - 1, m_corner.Y});
    port.DrawLine({outer, plot.Top}, {outer, m_corner.Y + (m_spectrum.ShowHorzAxis ? LineGap : 0)});
    for (const auto& [distance, longer, label] : AxisTicks(m_spectrum.YAxis, plot.Height(), width)) {
        const int y = plot.Bottom - distance;
        if (y > plot.Top + 2)
            port.DrawLine({outer, y}, {outer - (!label.empty() ? strip - strip / 4 : width / (longer ? 5 : 8)), y});
        if (label.empty())
            continue;
        port.DrawTextInRect({m_frame.Left + 2, y, m_corner.X - width / 5, y + height}, label,
                            AlignCentre | AlignMiddle);
        DrawGridLine(port, {plot.Left, y}, {plot.Right, y});
    }
}

void TLineAxes::DrawGridLine(TGraphPort& port, TPoint from, TPoint to) const
{
    if (!m_spectrum.ShowGrid)
        return;
    m_spectrum.SelectStyle(port, m_spectrum.GridPen);
    port.DrawLine(from, to);
    m_spectrum.SelectStyle(port, m_spectrum.AxisPen);
}

} // namespace qor::spectra
