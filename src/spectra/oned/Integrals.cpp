#include "spectra/oned/Integrals.h"

#include "graphics/geometry/Rects.h"
#include "graphics/objects/FontStyle.h"
#include "graphics/ports/GraphPort.h"
#include "lib/core/Numbers.h"
#include "spectra/RoundFraction.h"
#include "spectra/oned/Records.h"

#include <algorithm>

namespace qor::spectra {

using namespace core;
using namespace graphics;
using namespace IntegralFlag;

namespace {

constexpr int Decimals = 2;

struct TIntLabelPlace
{
    float Value = 0;
    std::string Text;
    TRect Box;
};

void DrawBracket(TGraphPort& port, const TRect& area, int from, int to)
{
    const int height = port.Font.Height(), bottom = area.Bottom - height / 3;
    const int left = std::max(from, area.Left), right = std::min(to, area.Right);
    port.Brush.SetSolid(WhiteColor);
    port.DrawRectangle({left, bottom - height / 6, right, bottom});
    for (const int end : {from, to})
        if (end >= left && end <= right)
            port.DrawLine({end, bottom}, {end, bottom - 2 * (height / 3)});
}

TIntLabelPlace PlaceValue(TGraphPort& port, const TRect& area, int centre, float value)
{
    std::string text = RealToStrFmt(-1, Decimals, RoundFraction(Decimals, value));
    const TSize size{port.TextWidth(text), port.Font.Height()};
    const int left = std::min(std::max(centre - size.Width / 2, area.Left), area.Right - size.Width);
    return {value, std::move(text), TRect::At({left, area.Bottom - 2 * size.Height}, size)};
}

void ShowLabels(TGraphPort& port, const TRect& area, std::vector<TIntLabelPlace> places)
{
    std::ranges::stable_sort(places, std::greater{}, &TIntLabelPlace::Value);
    std::vector<TRect> taken;
    for (const TIntLabelPlace& place : places) {
        const auto overlaps = [&place](const TRect& box) { return box.Intersects(place.Box); };
        if (place.Box.Width() >= area.Width() || std::ranges::any_of(taken, overlaps))
            continue;
        taken.push_back(place.Box);
        port.DrawTextInRect(place.Box, place.Text, AlignCentre | AlignMiddle);
    }
}

} // namespace

TGrIntCurve TGrIntCurve::CreateFromStream(TBaseStream& stream)
{
    TGrIntCurve curve;
    curve.ReadFrom(stream);
    stream.ReadByte();
    ReadSingles(stream, {&curve.Value, &curve.LabelFrom, &curve.LabelTo});
    return curve;
}

void TGrIntCurve::WriteTo(TBaseStream& stream) const
{
    TBaseSpCurve::WriteTo(stream);
    stream.WriteByte(0);
    WriteSingles(stream, {Value, LabelFrom, LabelTo});
}

TGrSpIntegral TGrSpIntegral::CreateFromStream(TBaseStream& stream)
{
    TGrSpIntegral integrals;
    stream.ReadByte();
    integrals.Flags = stream.ReadWord();
    integrals.Frame = ReadFiniteRect(stream);
    integrals.Area = ReadFiniteRect(stream);
    integrals.Curves = ReadRecords(stream, TGrIntCurve::CreateFromStream);
    return integrals;
}

void TGrSpIntegral::WriteTo(TBaseStream& stream) const
{
    stream.WriteByte(0);
    stream.WriteWord(Flags);
    stream.WriteValue(Frame);
    stream.WriteValue(Area);
    WriteRecords(stream, Curves);
}

void TGrSpIntegral::Layout(TRRect& rect, const TFontStyle* font)
{
    Area = rect;
    if (!(Flags & Shown) || !font)
        return;
    const float height = IntToReal(font->GetHeight());
    for (bool* room : {&BracketRoom, &LabelRoom}) {
        *room = !(Flags & NoBrackets) && rect.Height() / 2 > height;
        if (*room)
            rect.Bottom -= height;
    }
}

void TGrSpIntegral::SetFrame(const TRRect& plot)
{
    // Squeezed into a plot without area, the curves could never find their places again.
    if (plot.Width() <= 0 || plot.Height() <= 0)
        return;
    const double scaleX = Frame.Width() != 0 ? plot.Width() / Frame.Width() : 1;
    const double scaleY = Frame.Height() != 0 ? plot.Height() / Frame.Height() : 1;
    const auto mapped = [&](TRPoint corner) {
        return TRPoint(plot.Left + (corner.X - Frame.Left) * scaleX, plot.Top + (corner.Y - Frame.Top) * scaleY);
    };
    for (TGrIntCurve& curve : Curves) {
        const TRRect& old = curve.Frame();
        curve.SetFrame(plot == Frame ? old : TRRect(mapped(old.TopLeft()), mapped(old.BottomRight())));
    }
    Frame = plot;
}

void TGrSpIntegral::Draw(TGraphPort& port) const
{
    if (!(Flags & Shown) || Area.Width() <= 0 || Area.Height() <= 0)
        return;
    const TRect area = RoundRealRect(Area);
    std::vector<TIntLabelPlace> places;
    for (const TGrIntCurve& curve : Curves) {
        if (!(Flags & NoCurves))
            curve.Draw(port);
        const auto [from, to] = std::minmax({PlotX(Frame, curve.LabelFrom), PlotX(Frame, curve.LabelTo)});
        if (!BracketRoom || (Flags & NoBrackets) || to < area.Left || from > area.Right)
            continue;
        DrawBracket(port, area, from, to);
        places.push_back(PlaceValue(port, area, RoundToUnits((from + to) / 2.0), curve.Value));
    }
    if (LabelRoom)
        ShowLabels(port, area, std::move(places));
}

} // namespace qor::spectra
