#pragma once

#include "spectra/oned/Curve.h"

namespace qor::graphics {
class TFontStyle;
}

namespace qor::spectra {

namespace IntegralFlag {
inline constexpr std::uint16_t Shown = 1;
inline constexpr std::uint16_t NoBrackets = 2;
inline constexpr std::uint16_t NoCurves = 4;
} // namespace IntegralFlag

/// The step over one integrated region. Its frame lies inside the plot.
struct TGrIntCurve : TBaseSpCurve
{
    float Value = 0;
    // The region, in plot units.
    float LabelFrom = 0;
    float LabelTo = 0;

    static TGrIntCurve CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

/// The integrals of a spectrum, with a bracket and a value under each.
struct TGrSpIntegral
{
    std::vector<TGrIntCurve> Curves;
    std::uint16_t Flags = IntegralFlag::Shown;
    bool LabelRoom = true;
    bool BracketRoom = true;
    /// The plot that the curves' frames refer to.
    TRRect Frame = InitialFrame;
    /// The plot and the two strips below it.
    TRRect Area = InitialFrame;

    static TGrSpIntegral CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    /// Takes the strips for brackets and values off the rectangle.
    void Layout(TRRect& rect, const graphics::TFontStyle* font);
    /// The curves keep their places relative to the plot.
    void SetFrame(const TRRect& plot);
    /// Uses the port's pen and font. Of two values that would overlap, the larger is printed.
    void Draw(graphics::TGraphPort& port) const;
};

} // namespace qor::spectra
