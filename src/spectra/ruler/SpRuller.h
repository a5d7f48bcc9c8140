#pragma once

#include "graphics/ports/StyleRecords.h"
#include "lib/core/RealPoint.h"

namespace qor::graphics {
class TFontStyle;
class TGraphPort;
} // namespace qor::graphics

namespace qor::spectra {

namespace RulerFlag {
inline constexpr std::uint16_t VerticalAxis = 0x0001;
inline constexpr std::uint16_t HorizontalAxis = 0x0002;
inline constexpr std::uint16_t Unused = 0x0004;
inline constexpr std::uint16_t Grid = 0x0008;
inline constexpr std::uint16_t GrowsRight = 0x0010;
/// Stored as the opposite of `GrowsRight`; drawing does not test it.
inline constexpr std::uint16_t GrowsLeft = 0x0020;
inline constexpr std::uint16_t GrowsDown = 0x0040;
inline constexpr std::uint16_t WiderVerticalStrip = 0x0100;
inline constexpr std::uint16_t TallerHorizontalStrip = 0x0200;
inline constexpr std::uint16_t AxisAtRight = 0x1000;
inline constexpr std::uint16_t AxisAtTop = 0x2000;
} // namespace RulerFlag

/// The next of 0.01, 0.05, 0.1, 0.5 ... 100 and the multiples of 1000.
double NiceStepUp(double step);

/// How an axis is divided. Every fifth tick is longer and every tenth has a label.
struct TRulerScale
{
    double MinorStep = 0;
    /// Logical units for one unit of value.
    double Scale = 0;
    int Decimals = 0;
};

/// The two value axes of a spectrum. The owner calls `Layout`, then `SetPlotRect`, then `Draw`.
class TSpRuller
{
public:
    TSpRuller() = default;
    explicit TSpRuller(core::TBaseStream& stream);

    float LowX = 0;
    float HighX = 0;
    float LowY = 0;
    float HighY = 0;
    /// Characters reserved for the labels of the vertical axis.
    int Digits = 5;
    std::string XCaption;
    std::string YCaption;
    graphics::TGrPenInfo GridPen{0, graphics::TLineStyle::Dot, 0xC0C0C0};
    /// The plot and the strips of both axes.
    TRRect Area{0, 0, 10, 10};
    TRRect PlotRect{0, 0, 10, 10};

    /// The captions are stored apart, where the owner wants them.
    void WriteTo(core::TBaseStream& stream) const;
    void ReadCaptions(core::TBaseStream& stream);
    void WriteCaptions(core::TBaseStream& stream) const;

    std::uint16_t Flags() const { return m_flags; }
    bool Has(std::uint16_t flag) const { return (m_flags & flag) != 0; }
    void SetFlags(std::uint16_t mask, std::uint16_t value) { m_flags = value | (m_flags & ~mask); }

    /// 0 for a strip that would take more than half of `Area`.
    int XAxisHeight(const graphics::TFontStyle& font) const;
    int YAxisWidth(const graphics::TFontStyle& font) const;
    bool XCaptionFits(const graphics::TFontStyle& font) const;
    bool YCaptionFits(const graphics::TFontStyle& font) const;

    /// Takes the strips off the rectangle. Without a font there are none.
    void Layout(TRRect& rect, const graphics::TFontStyle* font);
    void SetPlotRect(const TRRect& rect) { PlotRect = rect; }
    /// Uses the port's pen and font. An axis whose range is empty or reversed has no ticks.
    void Draw(graphics::TGraphPort& port) const;

    /// `high` must be above `low`; `spacing` is the least distance of labels.
    static TRulerScale ComputeScale(int from, int to, double low, double high, double spacing);

private:
    std::uint16_t m_flags = 0;
};

} // namespace qor::spectra
