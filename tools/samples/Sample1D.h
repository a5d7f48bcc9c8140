#pragma once

#include "document/model/Picture.h"
#include "lib/core/Numbers.h"
#include "spectra/oned/GraphSpectrum.h"
#include "spectra/oned/lines/GrSpectrum.h"

#include <cmath>
#include <numbers>

// Made-up spectra of ethyl acetate.
namespace qor::spectra {

struct TSampleMultiplet
{
    const char* Name;
    /// In ppm.
    double Shift;
    int Protons;
    std::vector<double> Pattern;
};

inline const std::array<TSampleMultiplet, 3> SampleMultiplets{{{"OCH2 (q)", 4.12, 2, {0.125, 0.375, 0.375, 0.125}},
                                                               {"CH3CO (s)", 2.05, 3, {1}},
                                                               {"CH3 (t)", 1.26, 3, {0.25, 0.5, 0.25}}}};
inline constexpr double SampleWidthInPpm = 5, SampleCoupling = 0.05, SampleHalfWidth = 0.005, SampleRegion = 0.17;
inline constexpr float SampleBaseline = 98, SampleUnitsPerProton = 32;

inline float SampleX(double shift)
{
    return static_cast<float>(PlotUnits * (1 - shift / SampleWidthInPpm));
}

/// The shift and the share of protons of each line.
inline std::vector<TRPoint> SampleLines(const TSampleMultiplet& multiplet)
{
    std::vector<TRPoint> lines;
    double shift = multiplet.Shift - SampleCoupling * static_cast<double>(multiplet.Pattern.size() - 1) / 2;
    for (const double share : multiplet.Pattern) {
        lines.emplace_back(shift, share * multiplet.Protons);
        shift += SampleCoupling;
    }
    return lines;
}

inline TBaseSpectrum SampleCurve(int nodes)
{
    TBaseSpectrum curve;
    curve.Kind = TCurveKind::Line;
    curve.Nodes.emplace();
    for (int node = 0; node < nodes; ++node) {
        const double shift = SampleWidthInPpm * node / (nodes - 1);
        double height = 0;
        for (const TSampleMultiplet& multiplet : SampleMultiplets)
            for (const auto [centre, protons] : SampleLines(multiplet))
                height += protons / (1 + std::pow((shift - centre) / SampleHalfWidth, 2));
        curve.Nodes->emplace_back(SampleX(shift), SampleBaseline - SampleUnitsPerProton * height);
    }
    return curve;
}

inline TGrIntCurve SampleIntegral(const TSampleMultiplet& multiplet, int nodes)
{
    constexpr int Foot = 85, RisePerProton = 14;
    TGrIntCurve curve;
    curve.Kind = TCurveKind::Line;
    curve.Value = static_cast<float>(multiplet.Protons);
    curve.LabelFrom = SampleX(multiplet.Shift + SampleRegion);
    curve.LabelTo = SampleX(multiplet.Shift - SampleRegion);
    curve.Nodes.emplace();
    for (int node = 0; node < nodes; ++node) {
        const double along = static_cast<double>(node) / (nodes - 1);
        const double shift = multiplet.Shift + SampleRegion * (1 - 2 * along);
        double passed = 0;
        for (const auto [centre, protons] : SampleLines(multiplet))
            passed += protons * (0.5 + std::atan((centre - shift) / SampleHalfWidth) / std::numbers::pi);
        curve.Nodes->emplace_back(PlotUnits * along, PlotUnits * (1 - passed / multiplet.Protons));
    }
    curve.SetFrame({curve.LabelFrom, Foot - RisePerProton * multiplet.Protons, curve.LabelTo, Foot});
    return curve;
}

inline TGraphLabelList SampleLabels()
{
    using namespace LabelFlag;
    TGraphLabelList labels;
    labels.Flags = Shown | Vertical | AbovePlot | WithText;
    for (const TSampleMultiplet& multiplet : SampleMultiplets) {
        labels.Regions.Items.push_back(
            {multiplet.Name, SampleX(multiplet.Shift + SampleRegion), SampleX(multiplet.Shift - SampleRegion)});
        for (const auto [shift, protons] : SampleLines(multiplet)) {
            const TRPoint peak{SampleX(shift), SampleBaseline - SampleUnitsPerProton * protons};
            labels.Items.push_back(
                {labels.Flags, peak, peak, SampleBaseline, protons, core::RealToStrFmt(-1, 2, shift)});
            labels.Items.back().ComputeDirection();
        }
    }
    return labels;
}

inline TGraphSpectrum& AddSampleProtonSpectrum(document::TPicture& picture, int nodes = 4001)
{
    auto& spectrum = picture.Emplace<TGraphSpectrum>();
    spectrum.Rect = {100, 100, 2200, 1000};
    spectrum.Margins = {0, 5, 0, 5};
    spectrum.SpectrumPen = spectrum.PenIndex = spectrum.AddPenStyle({.Width = 2, .Color = 0x803000});
    spectrum.CurvePens = {spectrum.SpectrumPen};
    spectrum.IntegralPen = spectrum.AddPenStyle({.Width = 2, .Color = 0x2020C0});
    for (int* pen : {&spectrum.RulerPen, &spectrum.LabelPen})
        *pen = spectrum.AddPenStyle({.Width = 2});
    spectrum.GridPen = spectrum.AddPenStyle(TSpRuller().GridPen);
    spectrum.IntegralFont = spectrum.AddFontStyle({.Size = 16, .Color = 0x2020C0});
    spectrum.LabelFont = spectrum.FontIndex = spectrum.AddFontStyle({.Size = 16});
    spectrum.RulerFont = spectrum.AddFontStyle({.Size = 18});

    spectrum.Ruler.emplace().SetFlags(0, RulerFlag::HorizontalAxis);
    spectrum.Ruler->HighX = SampleWidthInPpm;
    spectrum.Ruler->HighY = 1;
    spectrum.Ruler->XCaption = "Chemical shift (ppm)";
    spectrum.Curves = {SampleCurve(nodes)};
    spectrum.Labels = SampleLabels();
    spectrum.Integrals.emplace().Frame = {0, 0, PlotUnits, PlotUnits};
    for (const TSampleMultiplet& multiplet : SampleMultiplets)
        spectrum.Integrals->Curves.push_back(SampleIntegral(multiplet, nodes / 20 + 2));
    return spectrum;
}

inline TGrSpectrum& AddSampleCarbonSpectrum(document::TPicture& picture)
{
    auto& spectrum = picture.Emplace<TGrSpectrum>();
    spectrum.Rect = {100, 1050, 2200, 1750};
    spectrum.X = spectrum.XAxis = {0, 190};
    spectrum.Y = spectrum.YAxis = {0, 1.4F};
    spectrum.Lines = {{14.2F, 0.9F, 0.9F, 3, 0.64F, LineKind::Solute, "CH3"},
                      {21, 0.7F, 0.7F, 3, 0.64F, LineKind::Solute, "CH3CO"},
                      {60.5F, 1, 1, 4, 0.64F, LineKind::Solute, "OCH2"},
                      {77.2F, 0.5F, 0.5F, 0, 0.64F, LineKind::Solvent, "CDCl3"},
                      {171.4F, 0.35F, 0.35F, 7, 0.64F, LineKind::Solute, "C=O"}};
    spectrum.Last = static_cast<int>(spectrum.Lines.size()) - 1;
    spectrum.ShowLabels = spectrum.HasKind2 = spectrum.HasMultiplets = true;
    return spectrum;
}

} // namespace qor::spectra
