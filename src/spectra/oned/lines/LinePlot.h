#pragma once

#include "platform/system/Points.h"

namespace qor::graphics {
class TGraphPort;
}

namespace qor::spectra {

class TGrSpectrum;

/// The data of a line spectrum, mapped onto its plot and cut at the plot's edges.
class TLinePlot
{
public:
    TLinePlot(const TGrSpectrum& spectrum, const TRect& plot);

    /// Gives the shown lines their sticks and marks.
    void LayoutLines() const;
    /// The sticks or the curve, and the integral. The spectrum's curve and integral must fit the plot.
    void Draw(graphics::TGraphPort& port) const;

private:
    int YOf(double height) const;
    double IntegralScale(double largest) const;
    void SelectPen(graphics::TGraphPort& port, std::uint8_t kind) const;
    void DrawSticks(graphics::TGraphPort& port) const;
    void DrawCurve(graphics::TGraphPort& port) const;
    void DrawStaircase(graphics::TGraphPort& port) const;
    void DrawCurveIntegral(graphics::TGraphPort& port) const;

    const TGrSpectrum& m_spectrum;
    TRect m_plot;
    double m_xScale = 0;
    double m_yScale = 0;
    int m_baselineY = 0;
};

} // namespace qor::spectra
