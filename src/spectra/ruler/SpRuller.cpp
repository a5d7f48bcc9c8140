#include "spectra/ruler/SpRuller.h"

#include "graphics/geometry/Numbers.h"
#include "graphics/objects/FontStyle.h"
#include "graphics/objects/GraphObject.h"
#include "graphics/ports/GraphPort.h"
#include "lib/core/Numbers.h"
#include "lib/core/Stream.h"
#include "spectra/Geometry.h"

#include <algorithm>
#include <cmath>

namespace qor::spectra {

using namespace core;
using namespace graphics;
using namespace RulerFlag;

namespace {

constexpr std::uint8_t StoredVersion = 1;
constexpr int TicksPerLabel = 10, TicksPerMiddleTick = 5;
constexpr int CharactersPerLabel = 5;
constexpr int QuarterTurn = 900;

struct TTick
{
    double Value = 0;
    /// Empty for a tick without one.
    std::string Label;
    int Length = 0;
};

/// One drawing of a ruler.
class TRulerPainter
{
public:
    TRulerPainter(const TSpRuller& ruler, TGraphPort& port) : m_ruler(ruler), m_port(port) {}

    void Draw()
    {
        DrawAxisLines();
        if (m_ruler.HighX > m_ruler.LowX)
            DrawHorizontalTicks();
        if (m_stripHeight > 0 && m_ruler.XCaptionFits(m_font))
            DrawXCaption();
        const bool captioned = m_stripWidth > 0 && m_ruler.YCaptionFits(m_font);
        if (m_ruler.HighY > m_ruler.LowY)
            DrawVerticalTicks(captioned ? m_textHeight : 0);
        if (captioned)
            DrawYCaption();
    }

private:
    void DrawAxisLines()
    {
        if (m_stripHeight > 0)
            m_port.DrawLine({m_atRight ? m_area.Left : m_axisX, m_axisY},
                            {m_atRight ? m_axisX : m_area.Right, m_axisY});
        if (m_stripWidth > 0)
            m_port.DrawLine({m_axisX, m_atTop ? m_axisY : m_area.Top}, {m_axisX, m_atTop ? m_area.Bottom : m_axisY});
    }

    std::vector<TTick> Ticks(const TRulerScale& scale, double low, double high, int labelledLength) const
    {
        // The ends are singles, so one that is meant to lie on a tick may miss it by a little.
        constexpr double Slack = 1e-3;
        constexpr double MostTicks = 20000;
        const double first = std::ceil(low / scale.MinorStep - Slack),
                     last = std::floor(high / scale.MinorStep + Slack);
        std::vector<TTick> ticks;
        for (int index = 0; index <= std::min(last - first, MostTicks); ++index) {
            const double number = first + index, value = number * scale.MinorStep;
            if (std::fmod(number, TicksPerLabel) == 0)
                ticks.push_back({value, RealToStrFmt(-1, scale.Decimals, value), labelledLength});
            else
                ticks.push_back({value, {}, std::fmod(number, TicksPerMiddleTick) == 0 ? m_middleTick : m_minorTick});
        }
        return ticks;
    }

    void DrawHorizontalTicks()
    {
        const double low = m_ruler.LowX, high = m_ruler.HighX;
        const TRulerScale scale = TSpRuller::ComputeScale(m_plot.Left, m_plot.Right, low, high, m_labelWidth * 1.5);
        for (const TTick& tick : Ticks(scale, low, high, m_textHeight / 2)) {
            const double along = (tick.Value - low) * scale.Scale;
            const int x = RoundToUnits(m_ruler.Has(GrowsRight) ? m_plot.Left + along : m_plot.Right - along);
            if (!tick.Label.empty())
                DrawGridLine({x, m_plot.Top}, {x, m_plot.Bottom - 1});
            if (m_stripHeight == 0)
                continue;
            const int end = m_atTop ? m_axisY - tick.Length : m_axisY + tick.Length;
            m_port.DrawLine({x, m_axisY}, {x, end});
            DrawLabel(x, m_atTop ? end + 1 - m_textHeight : end - 1, tick.Label);
        }
    }

    void DrawVerticalTicks(int captionWidth)
    {
        const double low = m_ruler.LowY, high = m_ruler.HighY;
        const TRulerScale scale = TSpRuller::ComputeScale(m_plot.Top, m_plot.Bottom, low, high, m_labelWidth);
        const int left = m_atRight ? m_axisX + m_minorTick : m_area.Left + captionWidth + 2;
        const int right = m_atRight ? m_area.Right - captionWidth - 2 : m_axisX - m_minorTick;
        for (const TTick& tick : Ticks(scale, low, high, m_labelWidth)) {
            const int along = RoundToUnits((high - tick.Value) * scale.Scale);
            const int y = m_ruler.Has(GrowsDown) ? m_plot.Bottom - along : m_plot.Top + along;
            if (!tick.Label.empty())
                DrawGridLine({m_plot.Left + 1, y}, {m_plot.Right, y});
            if (m_stripWidth == 0)
                continue;
            m_port.DrawLine({m_axisX, y}, {m_atRight ? m_axisX + tick.Length : m_axisX - tick.Length, y});
            DrawLabel(left + (right - left) / 2, y + m_textHeight > m_area.Bottom ? y - m_textHeight : y, tick.Label);
        }
    }

    void DrawGridLine(TPoint from, TPoint to)
    {
        if (!m_ruler.Has(Grid))
            return;
        const TGrPenInfo axisPen = m_port.Pen.Info;
        m_port.Pen.SetInfo(m_ruler.GridPen);
        m_port.DrawLine(from, to);
        m_port.Pen.SetInfo(axisPen);
    }

    /// Keeps the label inside the area.
    void DrawLabel(int centre, int top, const std::string& label)
    {
        const int width = m_font.TextWidth(label);
        if (!label.empty() && width <= m_area.Width() && m_textHeight <= m_area.Height())
            m_port.DrawTextAt({std::clamp(centre - width / 2 - 1, m_area.Left, m_area.Right - width), top}, label);
    }

    void DrawXCaption()
    {
        const int ticksAndLabels = m_textHeight / 2 + m_textHeight - 1;
        TRect strip = m_area;
        if (m_atTop)
            strip.Bottom = m_axisY - ticksAndLabels;
        else
            strip.Top = m_axisY + ticksAndLabels;
        m_port.DrawTextInRect(strip, m_ruler.XCaption, AlignCentre | AlignMiddle);
    }

    void DrawYCaption()
    {
        const int left = m_atRight ? m_area.Right - m_textHeight : m_area.Left;
        m_port.Font.SetEscapement(QuarterTurn);
        m_port.DrawTextAt({left + 1, (m_font.TextWidth(m_ruler.YCaption) + m_area.Top + m_area.Bottom) / 2},
                          m_ruler.YCaption);
        m_port.Font.SetEscapement(0);
    }

    const TSpRuller& m_ruler;
    TGraphPort& m_port;
    const TFontStyle m_font{m_port.Font.Info, m_port.Resolution()};
    const int m_textHeight = m_font.GetHeight();
    const int m_labelWidth = CharactersPerLabel * m_font.GetAverageCharWidth();
    const int m_minorTick = RoundToUnits(m_textHeight * 0.25);
    const int m_middleTick = RoundToUnits(m_textHeight * 0.4);
    const int m_stripHeight = m_ruler.XAxisHeight(m_font);
    const int m_stripWidth = m_ruler.YAxisWidth(m_font);
    const TRect m_area = RoundRealRect(m_ruler.Area);
    const TRect m_plot = RoundRealRect(m_ruler.PlotRect);
    const bool m_atRight = m_ruler.Has(AxisAtRight);
    const bool m_atTop = m_ruler.Has(AxisAtTop);
    /// Where the two axis lines run.
    const int m_axisX = m_atRight ? m_area.Right - m_stripWidth + 1 : m_area.Left + m_stripWidth - 1;
    const int m_axisY = m_atTop ? m_area.Top + m_stripHeight - 1 : m_area.Bottom - m_stripHeight + 1;
};

} // namespace

double NiceStepUp(double step)
{
    constexpr double Thousand = 1000;
    for (const double nice : {0.01, 0.05, 0.1, 0.5, 1.0, 5.0, 10.0, 50.0, 100.0})
        if (step <= nice)
            return nice;
    return (std::trunc(step / Thousand) + 1) * Thousand;
}

TSpRuller::TSpRuller(TBaseStream& stream)
{
    const std::uint8_t version = stream.ReadByte();
    m_flags = stream.ReadWord() & ~Unused;
    for (float* end : {&LowX, &HighX, &LowY, &HighY})
        *end = ReadFiniteSingle(stream);
    if (version != 0)
        Digits = std::max(stream.ReadInt16(), 0);
}

void TSpRuller::WriteTo(TBaseStream& stream) const
{
    stream.WriteByte(StoredVersion);
    stream.WriteWord(m_flags);
    for (const float end : {LowX, HighX, LowY, HighY})
        stream.WriteSingle(end);
    stream.WriteInt16(Digits);
}

void TSpRuller::ReadCaptions(TBaseStream& stream)
{
    XCaption = stream.ReadPChar();
    YCaption = stream.ReadPChar();
}

void TSpRuller::WriteCaptions(TBaseStream& stream) const
{
    stream.WritePChar(XCaption);
    stream.WritePChar(YCaption);
}

int TSpRuller::XAxisHeight(const TFontStyle& font) const
{
    const int line = font.GetHeight(), ticks = line / 2 + 1;
    int height = Has(TallerHorizontalStrip) ? ticks : 0;
    if (Has(HorizontalAxis))
        height += line + ticks + (XCaption.empty() ? 0 : line);
    return 2.0 * height > Area.Height() ? 0 : height;
}

int TSpRuller::YAxisWidth(const TFontStyle& font) const
{
    const int line = font.GetHeight(), ticks = line / 2 + 1;
    double width = Has(WiderVerticalStrip) ? ticks : 0;
    if (Has(VerticalAxis))
        width += static_cast<double>(font.GetAverageCharWidth()) * Digits + ticks + (YCaption.empty() ? 0 : line);
    return 2 * width > Area.Width() ? 0 : RoundToUnits(width);
}

bool TSpRuller::XCaptionFits(const TFontStyle& font) const
{
    return Has(HorizontalAxis) && !XCaption.empty() && Area.Width() > 2.0 * font.TextWidth(XCaption);
}

bool TSpRuller::YCaptionFits(const TFontStyle& font) const
{
    return Has(VerticalAxis) && !YCaption.empty() && Area.Height() > 2.0 * font.TextWidth(YCaption);
}

void TSpRuller::Layout(TRRect& rect, const TFontStyle* font)
{
    Area = rect;
    if (!font)
        return;
    const float width = IntToReal(YAxisWidth(*font)), height = IntToReal(XAxisHeight(*font));
    if (Has(AxisAtRight))
        rect.Right -= width;
    else
        rect.Left += width;
    if (Has(AxisAtTop))
        rect.Top += height;
    else
        rect.Bottom -= height;
}

TRulerScale TSpRuller::ComputeScale(int from, int to, double low, double high, double spacing)
{
    constexpr int FewestGaps = 3;
    const int gaps = std::max(RoundToUnits((to - from) / std::max(spacing, 1.0)), FewestGaps);
    const double labelStep = NiceStepUp((high - low) / gaps);
    return {labelStep / TicksPerLabel, (to - from) / (high - low), labelStep < 0.1 ? 2 : labelStep < 1 ? 1 : 0};
}

void TSpRuller::Draw(TGraphPort& port) const
{
    TRulerPainter(*this, port).Draw();
}

} // namespace qor::spectra
