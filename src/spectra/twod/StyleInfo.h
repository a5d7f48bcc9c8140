#pragma once

#include "spectra/TriState.h"
#include "spectra/twod/model/Params.h"

#include <optional>

namespace qor::spectra {

class TD2GraphSpectrum;

/// The display settings of several two-dimensional spectra. What they disagree on is mixed, and is left alone when the
/// settings are applied.
struct TD2GraphSpectrumStyleInfo
{
    using TPen = std::optional<graphics::TGrPenInfo>;
    using TFont = std::optional<graphics::TGrFontInfo>;
    static constexpr int MixedContours = 1;

    /// One pair for each view; only their colours are shown.
    std::array<TSignPair<TPen>, ViewColorCount> LevelPens;
    TPen BackgroundPen;
    TPlotStyle PlotStyle = TPlotStyle::None;
    int Contours = 0;

    TTriState VerticalAxis = TTriState::Absent;
    TTriState HorizontalAxis = TTriState::Absent;
    TTriState Grid = TTriState::Absent;
    /// `ScalePlace` bits.
    std::uint8_t ScalePosition = 0;
    TPen RulerPen;
    TFont RulerFont;

    TTriState ShowVertTrace = TTriState::Absent;
    TTriState ShowHorzTrace = TTriState::Absent;
    TPen TracePen;

    TTriState ShowLabels = TTriState::Absent;
    TTriState ShowF1Position = TTriState::Absent;
    TTriState ShowF2Position = TTriState::Absent;
    TTriState ShowHeight = TTriState::Absent;
    TTriState ShowVolume = TTriState::Absent;
    TTriState ShowAssignments = TTriState::Absent;
    TTriState ShowAnnotations = TTriState::Absent;
    TSpectralUnit F1LabelUnits = TSpectralUnit::None;
    TSpectralUnit F2LabelUnits = TSpectralUnit::None;
    TPen LabelPen;
    TFont LabelFont;

    void Collect(const TD2GraphSpectrum& spectrum);
    void ApplyTo(TD2GraphSpectrum& spectrum) const;
};

} // namespace qor::spectra
