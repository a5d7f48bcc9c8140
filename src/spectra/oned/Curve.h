#pragma once

#include "spectra/oned/PlotUnits.h"

#include <optional>
#include <vector>

namespace qor::core {
class TBaseStream;
}

namespace qor::graphics {
class TGraphPort;
}

namespace qor::spectra {

/// The nodes of a curve, in plot units.
using TSpVisNodesColl = std::vector<TRPoint>;
/// One visible piece of a line.
using TSpVisPointsColl = std::vector<TPoint>;

enum class TCurveKind : std::uint8_t
{
    Hidden,
    Sticks,
    Line,
    FittedLine,
    Dots,
    Crosses
};

/// One trace of a one-dimensional spectrum.
class TBaseSpCurve
{
public:
    TCurveKind Kind = TCurveKind::Hidden;
    /// A change shows after the next `SetFrame`.
    std::optional<TSpVisNodesColl> Nodes;

    void ReadFrom(core::TBaseStream& stream);
    /// Nodes are stored with 16 bits for each coordinate.
    void WriteTo(core::TBaseStream& stream) const;

    const TRRect& Frame() const { return m_frame; }
    /// Maps the nodes into the frame and clips a line to it.
    void SetFrame(const TRRect& frame);
    const std::vector<TSpVisPointsColl>& Pieces() const { return m_pieces; }
    /// Uses the port's pen.
    void Draw(graphics::TGraphPort& port) const;

private:
    void BuildPieces();
    void DrawSticks(graphics::TGraphPort& port) const;
    void DrawMarks(graphics::TGraphPort& port) const;

    TRRect m_frame = InitialFrame;
    std::vector<TPoint> m_devicePoints;
    std::vector<TSpVisPointsColl> m_pieces;
};

/// A curve as a spectrum object stores it.
struct TBaseSpectrum : TBaseSpCurve
{
    /// Kept for the program that made the spectrum.
    std::uint8_t Tag = 0;

    static TBaseSpectrum CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

} // namespace qor::spectra
