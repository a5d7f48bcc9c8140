#include "graphics/text/TextPainter.h"

#include "graphics/geometry/Angles.h"
#include "graphics/geometry/Points.h"
#include "graphics/objects/FontStyle.h"
#include "graphics/ports/GraphPort.h"
#include "graphics/text/FormatText.h"

#include <limits>

namespace qor::graphics {

namespace {

/// Walks down a text in its own, unstretched units.
class TTextPainter
{
public:
    TTextPainter(TGraphPort& port, const TTextAxes& axes, std::optional<TRPoint> stretch)
        : m_port(port), m_axes(axes), m_stretched(stretch.has_value()), m_scale(stretch.value_or(TRPoint(1, 1)))
    {}

    void DrawStraight(const TFormatText& text)
    {
        m_axes = {m_axes.Origin};
        // A port that only records has no clip box.
        if (const TRect clip = m_port.GetClipRect(); clip != TRect{}) {
            m_clipTop = IntToReal(clip.Top);
            m_clipBottom = IntToReal(clip.Bottom) + 1;
        }
        DrawRotated(text, 0);
    }

    void DrawRotated(const TFormatText& text, int angle)
    {
        m_port.Font.SetEscapement(angle);
        for (const auto& paragraph : text)
            DrawParagraph(*paragraph);
        m_port.Font.SetEscapement(0);
        m_port.Font.SetWidth(0);
    }

private:
    TRPoint OnPage(int x, int y) const { return m_axes.At(IntToReal(x) * m_scale.X, IntToReal(y) * m_scale.Y); }

    void DrawParagraph(const TParagraph& paragraph)
    {
        const int bottom = m_y + paragraph.Height();
        if (!paragraph.IsPlain())
            m_y += paragraph.Info().SpaceBefore;
        if (OnPage(0, bottom).Y >= m_clipTop) {
            for (int i = 0; i < paragraph.Count() && OnPage(0, m_y).Y <= m_clipBottom; ++i)
                DrawLine(*paragraph.At(i));
        }
        m_y = bottom;
    }

    void DrawLine(const TFormatLine& line)
    {
        m_y += line.SpacedHeight();
        const int baseline = m_y - line.MaxDescent();
        int x = line.Indent();
        for (const auto& run : line)
            x += DrawRun(*run, OnPage(x, baseline - run->Font->GetAscent()));
    }

    /// Answers the run's width.
    int DrawRun(const TFormatBlock& run, TRPoint topLeft)
    {
        if (run.CharCount() == 0)
            return 0;
        TGlyphs glyphs = run.GetGlyphs();
        if (m_stretched)
            Stretch(*run.Font, glyphs.Widths);
        else
            run.Font->SelectInto(m_port);
        m_port.DrawTextWidths(RealPointToPoint(topLeft), glyphs.Chars, glyphs.Widths);
        return glyphs.Width;
    }

    void Stretch(const TFontStyle& font, std::vector<int>& widths)
    {
        const auto scaled = [](int value, float scale) { return RealToIntClamped(IntToReal(value) * scale); };
        TGrFontInfo info = font.Info();
        info.Size = std::max(scaled(info.Size, m_scale.Y), 1);
        m_port.Font.SetInfo(info);
        m_port.Font.SetWidth(scaled(font.GetAverageCharWidth(), m_scale.X));

        // Positions are rounded rather than widths, or a long run would drift into the next.
        int end = 0;
        for (int& width : widths) {
            const int start = std::exchange(end, end + width);
            width = scaled(end, m_scale.X) - scaled(start, m_scale.X);
        }
    }

    TGraphPort& m_port;
    TTextAxes m_axes;
    bool m_stretched;
    TRPoint m_scale;
    float m_clipTop = std::numeric_limits<float>::lowest();
    float m_clipBottom = std::numeric_limits<float>::max();
    int m_y = 0;
};

} // namespace

int TextAngle(const TTextAxes& axes)
{
    return RealToIntClamped(TenthsPerDegree * AngleBetweenVectors({1, 0}, axes.X));
}

void DrawFormatText(TGraphPort& port, const TFormatText& text, const TTextAxes& axes, std::optional<TRPoint> stretch)
{
    TTextPainter painter(port, axes, stretch);
    if (const int angle = TextAngle(axes); angle != 0)
        painter.DrawRotated(text, angle);
    else
        painter.DrawStraight(text);
}

} // namespace qor::graphics
