#pragma once

#include "platform/system/Points.h"

namespace qor::graphics {
class TGraphPort;
}

namespace qor::spectra {

class TGrSpectrum;

/// The axes of a line spectrum, and the plot that they leave of its frame.
class TLineAxes
{
public:
    explicit TLineAxes(const TGrSpectrum& spectrum);

    /// Of a frame larger than any page, the top left part.
    const TRect& Frame() const { return m_frame; }
    TRect Plot() const { return {m_corner.X + 1, m_frame.Top, m_frame.Right, m_corner.Y - 1}; }
    /// Uses the port's pen. An axis whose range is empty or reversed has no ticks.
    void Draw(graphics::TGraphPort& port) const;

private:
    void DrawHorizontal(graphics::TGraphPort& port) const;
    void DrawVertical(graphics::TGraphPort& port) const;
    void DrawGridLine(graphics::TGraphPort& port, TPoint from, TPoint to) const;

    const TGrSpectrum& m_spectrum;
    TRect m_frame;
    /// The room for one value.
    TSize m_label;
    /// Where the two strips meet the plot.
    TPoint m_corner;
};

} // namespace qor::spectra
