#pragma once

#include "graphics/ports/StyleRecords.h"
#include "spectra/TriState.h"

#include <optional>
#include <vector>

namespace qor::spectra {

class TGraphSpectrum;

enum class TLabelAnchor : std::uint8_t
{
    Top,
    Bottom,
    NearPeak,
    Absent = 254,
    Mixed = 255
};

enum class TLabelMode : std::uint8_t
{
    Horizontal,
    Vertical,
    Absent = 254,
    Mixed = 255
};

/// The display settings of several one-dimensional spectra. Applying them changes only what was edited.
struct TGraphSpectrumStyleInfo
{
    using TPen = std::optional<graphics::TGrPenInfo>;
    using TFont = std::optional<graphics::TGrFontInfo>;

    TTriState VerticalAxis = TTriState::Absent;
    TTriState HorizontalAxis = TTriState::Absent;
    TTriState Grid = TTriState::Absent;
    TTriState LabelsShown = TTriState::Absent;
    TLabelAnchor LabelAnchor = TLabelAnchor::Absent;
    TLabelMode LabelMode = TLabelMode::Absent;
    TTriState IntegralsShown = TTriState::Absent;
    TTriState HalfHeightShown = TTriState::Absent;

    TPen SpectrumPen;
    TPen LabelPen;
    TPen RulerPen;
    TPen IntegralPen;
    TPen PenA;
    TPen PenB;
    TPen GridPen;
    TFont LabelFont;
    TFont IntegralFont;
    TFont RulerFont;
    /// One for each curve.
    std::vector<graphics::TGrPenInfo> CurvePens;

    void CollectFrom(const TGraphSpectrum& spectrum);
    void ApplyTo(TGraphSpectrum& spectrum) const;
};

} // namespace qor::spectra
