#include "spectra/twod/view/Labels.h"

#include "graphics/geometry/Rects.h"
#include "graphics/objects/FontStyle.h"
#include "graphics/ports/GraphPort.h"
#include "spectra/Geometry.h"

#include <algorithm>
#include <cmath>

namespace qor::spectra {

using namespace graphics;

namespace {

// Markers and leaders are measured in pixels of a screen with this resolution.
constexpr double NominalResolution = 98;
constexpr int MarkerHalfPixels = 2, LongestLeaderPixels = 30;

constexpr std::chrono::milliseconds PlacingTime{1000};
constexpr std::array<TPoint, 4> Directions{{{-1, -1}, {1, -1}, {-1, 1}, {1, 1}}};

bool Encloses(const TRect& outer, const TRect& inner)
{
    return outer.Intersected(inner) == inner;
}

} // namespace

void TD2AllLabels::Rebuild(const TRect& raster, std::vector<TD2Label> labels, const TFontStyle& font)
{
    const double scale = font.Resolution() / NominalResolution;
    m_markerHalfSize = RoundToUnits(MarkerHalfPixels * scale);
    m_longestLeader = LongestLeaderPixels * scale;
    m_raster = raster;
    m_labels = std::move(labels);
    std::ranges::sort(m_labels, {},
                      [](const TD2Label& label) { return std::pair(-std::abs(label.Value), label.PeakIndex); });

    const auto start = Clock();
    for (TD2Label& label : m_labels) {
        if (!label.Text.empty())
            Place(label, font);
        if (Clock() - start > PlacingTime)
            break;
    }
}

void TD2AllLabels::Place(TD2Label& label, const TFontStyle& font)
{
    std::array<std::pair<double, TPoint>, Directions.size()> sides;
    std::ranges::transform(Directions, sides.begin(), [&](TPoint direction) {
        return std::pair(Density(Quadrant(label.Anchor, direction)), direction);
    });
    std::ranges::stable_sort(sides, {}, [](const auto& side) { return side.first; });
    for (const auto& [density, direction] : sides) {
        label.Direction = direction;
        if (PlaceInQuadrant(label, font))
            return;
    }
    label.Box = {};
}

/// Moves the box away from the anchor until it is free.
bool TD2AllLabels::PlaceInQuadrant(TD2Label& label, const TFontStyle& font)
{
    const auto [dx, dy] = label.Direction;
    const int height = font.GetHeight(), gap = font.GetAverageCharWidth();
    const int width = font.TextWidth(label.Text) + height / 6 + gap;
    const TPoint corner = label.Anchor + TPoint{gap * dx, height * dy};
    const TRect quadrant = Quadrant(label.Anchor, label.Direction);

    for (label.Box = SpannedRect(corner, corner + TPoint{width * dx, height * dy});;
         label.Box = label.Box.Moved({0, dy})) {
        if (!Encloses(quadrant, label.Box) || CrossesEarlier(label) ||
            std::abs(LeaderEnd(label).Y - label.NearCorner().Y) > m_longestLeader)
            return false;
        if (!Overlaps(label))
            return true;
    }
}

TRect TD2AllLabels::Quadrant(TPoint anchor, TPoint direction) const
{
    return SpannedRect(
        anchor, {direction.X < 0 ? m_raster.Left : m_raster.Right, direction.Y < 0 ? m_raster.Top : m_raster.Bottom});
}

double TD2AllLabels::Density(const TRect& quadrant) const
{
    const auto count = std::ranges::count_if(m_labels, [&](const TD2Label& l) { return quadrant.Contains(l.Anchor); });
    return static_cast<double>(count) / std::max(static_cast<double>(quadrant.Width()) * quadrant.Height(), 1.0);
}

bool TD2AllLabels::Overlaps(const TD2Label& label) const
{
    const TRect box = label.Box.Inflated(1, 1), leader = LeaderRect(label), marker = MarkerRect(label);
    return std::ranges::any_of(m_labels, [&](const TD2Label& other) {
        if (&other == &label)
            return false;
        const TRect otherMarker = MarkerRect(other);
        if (box.Intersects(otherMarker.Inflated(1, 1)) || leader.Intersects(otherMarker))
            return true;
        return other.IsPlaced() && (box.Intersects(other.Box.Inflated(1, 1)) || LeaderRect(other).Intersects(marker));
    });
}

bool TD2AllLabels::CrossesEarlier(const TD2Label& label) const
{
    const TRect leader = LeaderRect(label);
    return std::any_of(m_labels.data(), &label, [&](const TD2Label& other) {
        return other.IsPlaced() && (SegmentTouchesRect(label.Anchor, label.NearCorner(), other.Box) ||
                                    SegmentTouchesRect(other.Anchor, other.NearCorner(), label.Box) ||
                                    leader.Intersects(LeaderRect(other)));
    });
}

TPoint TD2AllLabels::LeaderEnd(const TD2Label& label) const
{
    return label.Anchor + TPoint{m_markerHalfSize * label.Direction.X, m_markerHalfSize * label.Direction.Y};
}

TRect TD2AllLabels::LeaderRect(const TD2Label& label) const
{
    return SpannedRect(label.NearCorner(), LeaderEnd(label));
}

TRect TD2AllLabels::MarkerRect(const TD2Label& label) const
{
    return TRect::At(label.Anchor, {}).Inflated(m_markerHalfSize, m_markerHalfSize);
}

void TD2AllLabels::Draw(TGraphPort& port) const
{
    for (const TD2Label& label : m_labels) {
        port.DrawPolyline(RectToPolygon(MarkerRect(label)));
        if (!label.IsPlaced())
            continue;
        const bool atLeft = label.Direction.X < 0;
        const TPoint near = label.NearCorner(), far{atLeft ? label.Box.Left : label.Box.Right, near.Y};
        port.DrawPolyline(std::array{LeaderEnd(label), near, far});
        port.DrawTextInRect(label.Box, label.Text, AlignMiddle | (atLeft ? AlignLeft : AlignRight));
    }
}

} // namespace qor::spectra
