#pragma once

#include "platform/system/Points.h"

#include <chrono>
#include <functional>
#include <string>
#include <vector>

namespace qor::graphics {
class TFontStyle;
class TGraphPort;
} // namespace qor::graphics

namespace qor::spectra {

/// The marker of a peak and its text.
struct TD2Label
{
    int PeakIndex = 0;
    /// The peak's height; the greater its magnitude, the earlier the label is placed.
    float Value = 0;
    TPoint Anchor;
    std::string Text;
    /// Empty while the text has no place.
    TRect Box;
    /// The side of the anchor that the box is on: -1 or 1 for each axis.
    TPoint Direction{1, 1};

    bool IsPlaced() const { return !Box.IsEmpty(); }
    /// The corner of the box that the leader runs to.
    TPoint NearCorner() const
    {
        return {Direction.X > 0 ? Box.Left : Box.Right, Direction.Y > 0 ? Box.Top : Box.Bottom};
    }
};

/// Places labels near their peaks, clear of other labels, markers and leaders.
class TD2AllLabels
{
public:
    using TClock = std::function<std::chrono::steady_clock::time_point()>;

    /// Labels that have not had their turn after a second stay without a place.
    TClock Clock = std::chrono::steady_clock::now;

    /// The markers are sized for the font's resolution.
    void Rebuild(const TRect& raster, std::vector<TD2Label> labels, const graphics::TFontStyle& font);
    /// Uses the port's pen and font.
    void Draw(graphics::TGraphPort& port) const;

    /// Highest peak first.
    const std::vector<TD2Label>& Items() const { return m_labels; }

private:
    void Place(TD2Label& label, const graphics::TFontStyle& font);
    bool PlaceInQuadrant(TD2Label& label, const graphics::TFontStyle& font);
    TRect Quadrant(TPoint anchor, TPoint direction) const;
    double Density(const TRect& quadrant) const;
    bool Overlaps(const TD2Label& label) const;
    bool CrossesEarlier(const TD2Label& label) const;
    TPoint LeaderEnd(const TD2Label& label) const;
    TRect LeaderRect(const TD2Label& label) const;
    TRect MarkerRect(const TD2Label& label) const;

    std::vector<TD2Label> m_labels;
    TRect m_raster;
    int m_markerHalfSize = 0;
    double m_longestLeader = 0;
};

} // namespace qor::spectra
