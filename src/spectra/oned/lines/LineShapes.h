#pragma once

#include "spectra/oned/lines/Impulse.h"

// The curve that a line spectrum computes from its lines, and the integral of that curve.
namespace qor::spectra {

struct TValueRange
{
    float Low = 0;
    float High = 0;

    double Span() const { return static_cast<double>(High) - Low; }
};

struct TCurvePoint
{
    /// The point holds the top of a line.
    static constexpr std::uint8_t TopFlag = 0x10;

    float Value = 0;
    /// Also the kinds of all lines that reach the point.
    std::uint8_t Flags = 0;
};

/// One point for each unit of the plot's width, from its right edge.
struct TRCPoints
{
    std::vector<TCurvePoint> Points;

    /// Each line is a Lorentzian; `heights` says how far its wings are worth following.
    static TRCPoints Create(int count, const TImpulseCollection& lines, TValueRange positions, TValueRange heights);
    static TRCPoints CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

/// One value for each unit of the plot's width, from its left edge.
struct TRealIntegral
{
    TRect Rect;
    std::vector<float> Values;

    static TRealIntegral Create(const TRect& plot, const TImpulseCollection& lines, TValueRange positions);
    static TRealIntegral CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    float LastValue() const { return Values.empty() ? 0 : Values.back(); }
};

} // namespace qor::spectra
