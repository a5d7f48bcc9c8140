#pragma once

#include "document/model/Picture.h"
#include "spectra/twod/GraphSpectrum.h"

#include <cmath>

namespace qor::spectra {

struct TSamplePeak
{
    /// In ppm, across and down.
    TRPoint At;
    float Height;
};

/// A diagonal with two positive and two negative cross peaks, between 0 and 8 ppm.
inline constexpr std::array<TSamplePeak, 8> SamplePeaks{{{{7.2, 7.2}, 1},
                                                         {{4.1, 4.1}, 0.9F},
                                                         {{2.3, 2.3}, 0.8F},
                                                         {{1.2, 1.2}, 0.95F},
                                                         {{4.1, 1.2}, 0.5F},
                                                         {{1.2, 4.1}, 0.5F},
                                                         {{7.2, 2.3}, -0.4F},
                                                         {{2.3, 7.2}, -0.4F}}};

inline TD2OneBmpView SampleView(int points)
{
    auto matrix = std::make_shared<TD2ShortIntMatrix>(points, points);
    matrix->MaxValue = MaxIntensity;
    for (int row = 0; row < points; ++row)
        for (int col = 0; col < points; ++col) {
            double sum = 0;
            for (const auto& [at, height] : SamplePeaks)
                sum += height * std::exp(-40 * (std::pow(8 - 8.0 * col / (points - 1) - at.X, 2) +
                                                std::pow(8.0 * row / (points - 1) - at.Y, 2)));
            matrix->Cell(row, col) = static_cast<std::int16_t>(sum * MaxIntensity);
        }
    TD2OneBmpView view{matrix, {}};
    view.Threshold.SetLowFraction(0.02F);
    view.Threshold.SetHighFraction(0.8F);
    return view;
}

inline void AddSampleTraces(TD2GraphSpectrum& spectrum, int points)
{
    spectrum.HorzTrace.Nodes = {TTraceDirection::Horizontal, {}};
    spectrum.VertTrace.Nodes = {TTraceDirection::Vertical, {}};
    for (int node = 0; node < points; ++node) {
        const double share = 100.0 * node / (points - 1);
        double depth = 95;
        for (const auto& [at, height] : SamplePeaks)
            depth -= at.X == at.Y ? 85 * height / (1 + 200 * std::pow(0.08 * share - at.X, 2)) : 0;
        spectrum.HorzTrace.Nodes->Points.emplace_back(100 - share, depth);
        spectrum.VertTrace.Nodes->Points.emplace_back(depth, share);
    }
    spectrum.ShowHorzTrace = spectrum.ShowVertTrace = true;
}

inline void AddSampleNotes(TD2GraphObjectsHandler& handler)
{
    handler.Peaks.emplace();
    for (const auto& [at, height] : SamplePeaks)
        handler.Peaks->Add({at.Y, at.X, at.Y, at.X, height, TD2RealIntInfo{0, 3 * height, {}}});

    TD2NPeak2Atoms assignment{1, {}};
    assignment.Atoms.Add(4);
    handler.Assignments.emplace().Set1.Peak2Atoms.Add(assignment);
    handler.Assignments->Set1.Atom2Peaks.Add({4, "H4", {}});

    TD2SubArea area;
    for (const TRPoint corner : {TRPoint(9, 4), {6, 4}, {6, 5.5}, {9, 5.5}})
        area.Outline.AddOutlinePoint(corner);
    handler.Annotations.emplace().Areas.Add(area);
    handler.Annotations->AreaTexts.Add({0, "no NOE"});
    handler.Annotations->PeakTexts.Add({1, "NOE"});
}

inline TD2GraphSpectrum& AddSampleSpectrum(document::TPicture& picture, int points = 200)
{
    auto& spectrum = picture.Emplace<TD2GraphSpectrum>();
    spectrum.Rect = {50, 50, 1250, 1250};
    spectrum.DataRect = spectrum.Handler.DataRect = {8, 0, 0, 8};
    spectrum.Ruler.HighX = spectrum.Ruler.HighY = 8;
    spectrum.UnitCaptions = true;
    spectrum.Raster.SetViews({SampleView(points)});
    AddSampleTraces(spectrum, 2 * points);
    AddSampleNotes(spectrum.Handler);
    using enum TSharedShow;
    for (const TSharedShow bit : {Labels, F1Position, F2Position, Assignments, Annotations})
        spectrum.SharedShow.Show(bit, true);
    spectrum.ApplyShowSettings();
    return spectrum;
}

} // namespace qor::spectra
