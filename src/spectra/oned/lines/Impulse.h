#pragma once

#include "platform/system/Points.h"

#include <span>
#include <string>
#include <vector>

namespace qor::core {
class TBaseStream;
}

namespace qor::graphics {
class TGraphPort;
}

namespace qor::spectra {

/// The low bits of a line's kind choose its pen.
namespace LineKind {
inline constexpr std::uint8_t Solute = 1, Solvent = 2, Overlapped = 3;
inline constexpr std::uint8_t PenBits = 0x0F;
} // namespace LineKind

/// One line of a line spectrum.
struct TSimVImpulse
{
    float Position = 0;
    /// The height of the stick and the area under the curve.
    float Intensity = 0;
    /// The height of the curve.
    float PeakHeight = 0;
    float MultipletHalfWidth = 0;
    /// The full width at half height.
    float LineWidth = 0;
    std::uint8_t Kind = LineKind::Solute;
    std::string Text;

    // Found by the layout. `Top + Height` is the baseline.
    int X = 0;
    int Top = 0;
    int Height = 0;
    TRect LabelBox{};
    bool LabelShown = false;
    int MarkY = 0;
    int MarkHalfWidth = 0;

    static TSimVImpulse CreateFromStream(core::TBaseStream& stream);
    static TSimVImpulse ReadOlderProtonForm(core::TBaseStream& stream);
    static TSimVImpulse ReadOlderCarbonForm(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    // Both use the port's pen and font.
    void DrawLabel(graphics::TGraphPort& port) const;
    void DrawMark(graphics::TGraphPort& port, const TRect& plot) const;
};

/// Ordered by position.
using TImpulseCollection = std::vector<TSimVImpulse>;

/// Moves the marks of overlapping multiplets apart; they start at the middle of their sticks.
void PlaceMultipletMarks(std::span<TSimVImpulse> lines, int fontHeight);

} // namespace qor::spectra
