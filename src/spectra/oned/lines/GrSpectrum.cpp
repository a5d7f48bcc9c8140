#include "spectra/oned/lines/GrSpectrum.h"

#include "graphics/ports/GraphPort.h"
#include "spectra/oned/StyleEdits.h"
#include "spectra/oned/lines/Axes.h"
#include "spectra/oned/lines/LinePlot.h"
#include "spectra/oned/lines/MarkProcessor.h"

#include <algorithm>

namespace qor::spectra {

using namespace graphics;

namespace {

using TStyle = TGrSpectrumStyle;

template <class Record>
using TRole = std::pair<Record TStyle::*, int TGrSpectrum::*>;

constexpr std::array<TRole<TGrPenInfo>, 7> PenRoles{{{&TStyle::MainPen, &TGrSpectrum::PenIndex},
                                                     {&TStyle::Kind2Pen, &TGrSpectrum::Kind2Pen},
                                                     {&TStyle::Kind3Pen, &TGrSpectrum::Kind3Pen},
                                                     {&TStyle::AxisPen, &TGrSpectrum::AxisPen},
                                                     {&TStyle::LabelPen, &TGrSpectrum::LabelPen},
                                                     {&TStyle::GridPen, &TGrSpectrum::GridPen},
                                                     {&TStyle::IntegralPen, &TGrSpectrum::IntegralPen}}};
constexpr std::array<TRole<TGrFontInfo>, 2> FontRoles{
    {{&TStyle::LabelFont, &TGrSpectrum::FontIndex}, {&TStyle::AxisFont, &TGrSpectrum::AxisFont}}};
constexpr std::array Switches{std::pair(&TStyle::Multiplets, &TLineSpectrumData::ShowMultiplets),
                              std::pair(&TStyle::Integral, &TLineSpectrumData::ShowIntegral),
                              std::pair(&TStyle::Labels, &TLineSpectrumData::ShowLabels),
                              std::pair(&TStyle::Grid, &TLineSpectrumData::ShowGrid),
                              std::pair(&TStyle::VerticalAxis, &TLineSpectrumData::ShowVertAxis),
                              std::pair(&TStyle::HorizontalAxis, &TLineSpectrumData::ShowHorzAxis)};

constexpr TTriState StateOf(bool on)
{
    return on ? TTriState::On : TTriState::Off;
}

} // namespace

std::span<TSimVImpulse> TLineSpectrumData::ShownLines() const
{
    const int count = static_cast<int>(Lines.size()), first = std::clamp(First, 0, count);
    return std::span(Lines).subspan(first, std::clamp(Last + 1, first, count) - first);
}

TGrSpectrum::TGrSpectrum(TBasePicture* picture) : TExternGraphObject(TObjectType::NMRSpectrum, picture)
{
    const TStyle defaults;
    for (const auto& [record, index] : PenRoles)
        this->*index = AddPenStyle(defaults.*record);
    for (const auto& [record, index] : FontRoles)
        this->*index = AddFontStyle(defaults.*record);
}

TGrSpectrum::TGrSpectrum(const TGrSpectrum& source, TBasePicture* picture)
    : TExternGraphObject(source, picture), TLineSpectrumData(source)
{}

TGrSpectrum::TGrSpectrum(core::TBaseStream& stream, TBasePicture* picture)
    : TExternGraphObject(TObjectType::NMRSpectrum, stream, picture)
{}

std::unique_ptr<TGraphObject> TGrSpectrum::Clone(TBasePicture* picture) const
{
    return std::make_unique<TGrSpectrum>(*this, picture);
}

// Settings

TGrSpectrumStyle TGrSpectrum::GetStyle() const
{
    TStyle style;
    for (const auto& [record, index] : PenRoles)
        if (const TPenStyle* pen = PenStyleAt(this->*index))
            style.*record = pen->Info;
    for (const auto& [record, index] : FontRoles)
        if (const TFontStyle* font = FontStyleAt(this->*index))
            style.*record = font->Info();
    for (const auto& [state, on] : Switches)
        style.*state = StateOf(this->*on);
    style.Curve = StateOf(ShowCurve);
    return style;
}

void TGrSpectrum::ApplyStyle(TGrSpectrumStyle style)
{
    if (style.LabelFont.Color != MixedColor)
        style.LabelPen.Color = style.LabelFont.Color;
    TStyleEdits edits(*this);
    for (const auto& [record, index] : PenRoles)
        edits.ApplyPenRecord(this->*index, style.*record);
    for (const auto& [record, index] : FontRoles)
        edits.ApplyFontRecord(this->*index, style.*record);
    edits.Commit();
    for (const auto& [state, on] : Switches)
        this->*on = ApplyTriState(style.*state, this->*on);
    m_lastLabelRect = {};
}

void TGrSpectrum::SetStyleAttribute(const TStyleRecord& record)
{
    const auto* font = std::get_if<TGrFontInfo>(&record);
    if (!font) {
        TExternGraphObject::SetStyleAttribute(record);
        return;
    }
    TStyleEdits edits(*this);
    edits.ApplyFontRecord(FontIndex, {font->Size, 0, font->Color, font->Face});
    edits.ApplyPenRecord(LabelPen, {MixedMarker, TLineStyle::Mixed, font->Color});
    edits.Commit();
    m_lastLabelRect = {};
}

// Drawing

void TGrSpectrum::Revalidate()
{
    if (const TRect plot = TLineAxes(*this).Plot(); !plot.IsEmpty())
        UpdateShapes(plot);
}

void TGrSpectrum::UpdateShapes(const TRect& plot) const
{
    if (!ShowCurve)
        return;
    const int count = plot.Width() + 1;
    if (!CurvePoints || std::ssize(CurvePoints->Points) != count)
        CurvePoints = TRCPoints::Create(count, Lines, X, Y);
    if (ShowIntegral && (!Integral || std::ssize(Integral->Values) != count))
        Integral = TRealIntegral::Create(plot, Lines, X);
}

void TGrSpectrum::Draw(TGraphPort& port) const
{
    const TLineAxes axes(*this);
    const TRect plot = axes.Plot();
    if (!axes.Frame().Inflated(1, 1).Intersects(port.GetClipRect()))
        return;
    SelectStyle(port, AxisPen);
    if (plot.IsEmpty()) {
        port.DrawFrame(axes.Frame());
        return;
    }
    axes.Draw(port);

    UpdateShapes(plot);
    const TLinePlot lines(*this, plot);
    lines.LayoutLines();
    lines.Draw(port);
    DrawLabels(port, plot);
}

void TGrSpectrum::DrawLabels(TGraphPort& port, const TRect& plot) const
{
    SelectStyle(port, FontIndex);
    SelectStyle(port, LabelPen);
    if (ShowLabels) {
        if (std::exchange(m_lastLabelRect, plot) != plot) {
            const TFontStyle font(GetStyle().LabelFont, Resolution());
            TMarkProcessor(plot, {font.GetAverageCharWidth(), font.GetHeight()}).Process(ShownLines());
        }
        for (const TSimVImpulse& line : ShownLines())
            if (line.X >= plot.Left && line.X <= plot.Right)
                line.DrawLabel(port);
    }
    if (HasMultiplets && ShowMultiplets) {
        PlaceMultipletMarks(ShownLines(), port.Font.Height());
        for (const TSimVImpulse& line : ShownLines())
            line.DrawMark(port, plot);
    }
}

} // namespace qor::spectra
