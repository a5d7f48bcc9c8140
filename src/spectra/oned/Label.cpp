#include "spectra/oned/Label.h"

#include "graphics/objects/FontStyle.h"
#include "graphics/ports/GraphPort.h"
#include "spectra/Geometry.h"
#include "spectra/oned/Records.h"

#include <algorithm>

namespace qor::spectra {

using namespace core;
using namespace graphics;
using namespace LabelFlag;

namespace {

constexpr float JustAbovePlot = -1, JustBelowPlot = PlotUnits + 1;
constexpr int QuarterTurn = 900;
/// How many of its own widths a label may stray from its anchor.
constexpr int Reach = 4;

} // namespace

TGraphLabel TGraphLabel::CreateFromStream(TBaseStream& stream)
{
    TGraphLabel label;
    stream.ReadByte();
    label.Flags = stream.ReadWord();
    ReadSingles(stream, {&label.Peak.X, &label.Peak.Y, &label.Anchor.X, &label.Anchor.Y, &label.BaseY, &label.Height});
    label.Text = stream.ReadPChar();
    label.ComputeDirection();
    return label;
}

void TGraphLabel::WriteTo(TBaseStream& stream) const
{
    stream.WriteByte(0);
    stream.WriteWord(Flags);
    WriteSingles(stream, {Peak.X, Peak.Y, Anchor.X, Anchor.Y, BaseY, Height});
    stream.WritePChar(Text);
}

void TGraphLabel::ComputeDirection()
{
    const int place = IsTextLabel() ? Flags & AnchorBits : AtPeak;
    if (place == AbovePlot || place == BelowPlot) {
        Anchor.Y = place == AbovePlot ? JustAbovePlot : JustBelowPlot;
        Direction = place == AbovePlot ? Up : Down;
    } else if (place == AtPeak) {
        Anchor.Y = std::clamp(Anchor.Y, JustAbovePlot, JustBelowPlot);
        Direction = BaseY >= Anchor.Y ? Up : Down;
    }
}

void TGraphLabel::MapTo(const TRRect& data)
{
    Placed = false;
    Box = Limits = {};
    PeakDev = PlotPoint(data, Peak);
    AnchorDev = PlotPoint(data, Anchor);
    BaseDevY = PlotY(data, BaseY);
}

void TGraphLabel::LayoutBox(const TRect& plot, const TFontStyle& font)
{
    if (Direction == Down && Anchor.Y < 0)
        AnchorDev.Y = plot.Top;
    if (Direction == Up && Anchor.Y > PlotUnits)
        AnchorDev.Y = plot.Bottom;
    Limits = plot;
    if (!IsShown())
        return;

    const auto setBox = [this](int left, int right, int near, int far) {
        Box = SpannedRect(AnchorDev + TPoint{left, -near * Direction}, AnchorDev + TPoint{right, -far * Direction});
    };
    const int line = font.GetHeight(), length = font.TextWidth(Text), mode = Flags & ModeBits;
    if (!IsTextLabel()) {
        setBox(0, 1, 0, line);
    } else if (mode == Beside) {
        setBox(-(length + line / 6 + font.GetAverageCharWidth()), 0, line / 2, line / 2 + line);
    } else if (mode == Vertical || mode == Centred) {
        const TSize size = mode == Vertical ? TSize{line, length} : TSize{length, line};
        setBox(-size.Width / 2, size.Width / 2, line, line + size.Height + line / 6);
        Limits.Left = std::max(Limits.Left, AnchorDev.X - Reach * size.Width);
        Limits.Right = std::min(Limits.Right, AnchorDev.X + Reach * size.Width);
    }
}

void TGraphLabel::Draw(const TRect& clip, TGraphPort& port) const
{
    if (!IsShown())
        return;
    if (!Placed || Text.empty() || (Flags & AnchorBits) != AtPeak || (Flags & KindBits) == TickOnly)
        DrawTick(clip, port);
    if (Placed && IsTextLabel())
        DrawText(port);
}

void TGraphLabel::DrawTick(const TRect& clip, TGraphPort& port) const
{
    const int step = port.Font.Height() / 4;
    const auto [x, y] = PeakDev;
    if (y > clip.Bottom || x < clip.Left || x > clip.Right)
        return;
    if (Height >= 0 && y - step >= clip.Top)
        port.DrawLine({x, y - step}, {x, std::max(y - 3 * step, clip.Top)});
    else if (Height < 0 && y + step >= clip.Top)
        port.DrawLine({x, y + step}, {x, std::min(y + 3 * step, clip.Bottom)});
}

void TGraphLabel::DrawText(TGraphPort& port) const
{
    const int step = port.Font.Height() / 4 * Direction, mode = Flags & ModeBits;
    const auto [x, y] = AnchorDev;
    if (mode == Beside) {
        const bool atLeft = Box.Left < x;
        const int middle = Box.Centre().Y, elbow = port.Font.AverageCharWidth();
        port.DrawPolyline(
            std::array<TPoint, 3>{{{x, y - step}, {x, middle}, {atLeft ? x - elbow : x + elbow, middle}}});
        port.DrawTextInRect(Box, Text, AlignMiddle | (atLeft ? AlignLeft : AlignRight));
    }
    if (mode != Vertical && mode != Centred)
        return;

    const int middle = Box.Left + Box.Width() / 2, end = Direction == Up ? Box.Bottom - 1 : Box.Top;
    port.DrawPolyline(std::array<TPoint, 4>{{{x, y - step}, {x, y - 2 * step}, {middle, y - 3 * step}, {middle, end}}});
    if (mode == Centred) {
        port.DrawTextInRect(Box, Text, AlignCentre | AlignMiddle);
        return;
    }
    port.Font.SetEscapement(Direction * QuarterTurn);
    port.DrawTextAt({Direction == Up ? Box.Left : Box.Right, end - Direction}, Text);
    port.Font.SetEscapement(0);
}

} // namespace qor::spectra
