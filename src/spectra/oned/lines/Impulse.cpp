#include "spectra/oned/lines/Impulse.h"

#include "graphics/ports/GraphPort.h"
#include "spectra/oned/Records.h"

#include <algorithm>

namespace qor::spectra {

using namespace core;
using namespace graphics;

namespace {

TSimVImpulse ReadMeasures(TBaseStream& stream)
{
    TSimVImpulse line;
    ReadSingles(stream, {&line.Position, &line.Intensity, &line.PeakHeight, &line.MultipletHalfWidth, &line.LineWidth});
    return line;
}

/// The distance of the mark from the baseline.
int MarkOffset(const TSimVImpulse& line)
{
    return line.Top + line.Height - line.MarkY;
}

bool MarksOverlap(const TSimVImpulse& a, const TSimVImpulse& b)
{
    return std::abs(a.X - b.X) < std::abs(a.MarkHalfWidth) + std::abs(b.MarkHalfWidth) &&
           std::abs(a.Height / 2 - b.Height / 2) < std::abs(a.Height / 4) + std::abs(b.Height / 4);
}

void PlaceMark(TSimVImpulse& line, std::span<TSimVImpulse* const> shorter, int fontHeight)
{
    int farthest = 0, nearest = line.Height;
    for (const TSimVImpulse* other : shorter) {
        if (!MarksOverlap(line, *other))
            continue;
        const int offset = MarkOffset(*other);
        if (std::abs(offset) > std::abs(farthest))
            farthest = offset;
        if (std::abs(offset) < std::abs(nearest))
            nearest = offset;
    }
    const int height = std::abs(line.Height);
    const auto offMiddle = [&](int offset) { return std::abs(std::abs(line.Height - offset) - height / 2); };
    const int beyond = farthest < 0 ? farthest - fontHeight : farthest + fontHeight;
    if (std::abs(MarkOffset(line)) < std::abs(beyond) && offMiddle(farthest) < offMiddle(nearest) &&
        3 * height > 4 * std::abs(beyond))
        line.MarkY = line.Top + line.Height - beyond;
}

} // namespace

TSimVImpulse TSimVImpulse::CreateFromStream(TBaseStream& stream)
{
    TSimVImpulse line = ReadMeasures(stream);
    line.Kind = stream.ReadByte();
    line.Text = stream.ReadPChar();
    return line;
}

TSimVImpulse TSimVImpulse::ReadOlderProtonForm(TBaseStream& stream)
{
    TSimVImpulse line = ReadMeasures(stream);
    line.Text = stream.ReadPChar();
    return line;
}

TSimVImpulse TSimVImpulse::ReadOlderCarbonForm(TBaseStream& stream)
{
    TSimVImpulse line;
    for (float* field : {&line.Position, &line.Intensity, &line.PeakHeight, &line.MultipletHalfWidth})
        *field = static_cast<float>(stream.ReadReal48());
    line.Text = stream.ReadPChar();
    line.Kind = stream.ReadByte() == LineKind::Solvent ? LineKind::Solvent : LineKind::Solute;
    line.LineWidth = 1;
    return line;
}

void TSimVImpulse::WriteTo(TBaseStream& stream) const
{
    WriteSingles(stream, {Position, Intensity, PeakHeight, MultipletHalfWidth, LineWidth});
    stream.WriteByte(Kind);
    stream.WritePChar(Text);
}

void TSimVImpulse::DrawLabel(TGraphPort& port) const
{
    if (!LabelShown || Text.empty())
        return;
    const bool leftIsNearer = std::abs(LabelBox.Left - X) < std::abs(LabelBox.Right - X);
    const int y = Intensity >= 0 ? LabelBox.Bottom : LabelBox.Top;
    const TPoint leaderEnd{leftIsNearer ? LabelBox.Left : LabelBox.Right, y};
    port.DrawTextInRect(LabelBox, Text, AlignCentre | AlignMiddle);
    port.DrawLine({X, Top}, leaderEnd);
    port.DrawLine({leftIsNearer ? LabelBox.Right : LabelBox.Left, y}, leaderEnd);
}

void TSimVImpulse::DrawMark(TGraphPort& port, const TRect& plot) const
{
    const int size = port.Font.Height();
    port.Brush.SetInvisible();
    if (const TRect circle = TRect::At({X, MarkY}, {}).Inflated(size / 5, size / 5); plot.Intersected(circle) == circle)
        port.DrawEllipse(circle);
    const int left = std::max(X - MarkHalfWidth, plot.Left), right = std::min(X + MarkHalfWidth, plot.Right);
    if (MarkHalfWidth <= size / 3 || left > right || MarkY < plot.Top || MarkY > plot.Bottom)
        return;

    port.DrawLine({left, MarkY}, {right, MarkY});
    for (const auto& [end, inward] : {std::pair(left, size), {right, -size}}) {
        if (end <= plot.Left || end >= plot.Right)
            continue;
        port.DrawLine({end, std::max(MarkY - size / 2, plot.Top)}, {end, std::min(MarkY + size / 2, plot.Bottom)});
        if (2 * MarkHalfWidth > 3 * size)
            for (const int spread : {size / 4, -size / 4})
                port.DrawLine({end, MarkY}, {end + inward, MarkY + spread});
    }
}

void PlaceMultipletMarks(std::span<TSimVImpulse> lines, int fontHeight)
{
    std::vector<TSimVImpulse*> order;
    for (TSimVImpulse& line : lines)
        order.push_back(&line);
    std::ranges::stable_sort(order, {}, [](const TSimVImpulse* line) { return std::abs(line->Height); });
    for (std::size_t index = 0; index < order.size(); ++index)
        PlaceMark(*order[index], std::span(order).first(index), fontHeight);
}

} // namespace qor::spectra
