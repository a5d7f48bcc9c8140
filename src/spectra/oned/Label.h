#pragma once

#include "spectra/oned/PlotUnits.h"

#include <string>

namespace qor::core {
class TBaseStream;
}

namespace qor::graphics {
class TFontStyle;
class TGraphPort;
} // namespace qor::graphics

namespace qor::spectra {

/// The four fields of a label's flags, each with its values. The first is `ShownBits`.
namespace LabelFlag {
inline constexpr std::uint16_t Shown = 0x0001;
inline constexpr std::uint16_t ModeBits = 0x00F0, Vertical = 0x0010, Beside = 0x0020, Centred = 0x0030;
inline constexpr std::uint16_t AnchorBits = 0x0F00, AbovePlot = 0x0100, BelowPlot = 0x0200, AtPeak = 0x0300;
inline constexpr std::uint16_t KindBits = 0xF000, TickOnly = 0x1000, WithText = 0x2000;
} // namespace LabelFlag

/// The tick over a peak and its text.
struct TGraphLabel
{
    static constexpr int NoStyle = -1;
    static constexpr int Up = 1, Down = -1;

    std::uint16_t Flags = 0;
    // In plot units. The leader starts at the anchor and points away from `BaseY`.
    TRPoint Peak;
    TRPoint Anchor;
    float BaseY = 0;
    /// The greater its magnitude, the earlier the label is placed.
    float Height = 0;
    std::string Text;
    /// The label's own font among the styles of its spectrum.
    int StyleIndex = NoStyle;

    // Found by the layout.
    int Direction = Up;
    TPoint PeakDev{};
    TPoint AnchorDev{};
    int BaseDevY = 0;
    bool Placed = false;
    TRect Box{};
    /// Where the box may go.
    TRect Limits{};

    static TGraphLabel CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    bool IsShown() const { return (Flags & ShownBits) != 0; }
    bool IsTextLabel() const { return !Text.empty() && (Flags & LabelFlag::KindBits) == LabelFlag::WithText; }

    /// Also moves the anchor to where the flags want it.
    void ComputeDirection();
    void MapTo(const TRRect& data);
    /// Puts the box where it would be without neighbours.
    void LayoutBox(const TRect& plot, const graphics::TFontStyle& font);
    /// Uses the port's pen and font.
    void Draw(const TRect& clip, graphics::TGraphPort& port) const;

private:
    void DrawTick(const TRect& clip, graphics::TGraphPort& port) const;
    void DrawText(graphics::TGraphPort& port) const;
};

} // namespace qor::spectra
