#pragma once

#include "graphics/ports/StyleRecords.h"
#include "spectra/twod/model/RegistryObject.h"
#include "spectra/twod/model/Units.h"

#include <array>

// The display settings of a two-dimensional spectrum.
namespace qor::spectra {

enum class TSharedShow : std::uint32_t
{
    Labels = 0x10, ///< With them the markers and the marked areas.
    Height = 0x20,
    Volume = 0x40,
    F1Position = 0x200,
    F2Position = 0x400,
    Assignments = 0x800,
    Grid = 0x1000,
    Annotations = 0x2000
};

/// Which labels and marks are shown.
struct TD2SharedShowParams
{
    /// From the user's preferences, to which it writes each change.
    static TD2SharedShowParams Create();

    std::uint32_t Mask = 0;
    bool AutoSave = false;

    bool Shows(TSharedShow bit) const { return (Mask & static_cast<std::uint32_t>(bit)) != 0; }
    void Show(TSharedShow bit, bool on);
    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

enum class TScale : std::uint32_t
{
    Vertical = 2,
    Horizontal = 4
};

/// The bits of `TD2IndividualShowParams::ScalePosition`.
namespace ScalePlace {
inline constexpr std::uint8_t Right = 1;
inline constexpr std::uint8_t Left = 2;
inline constexpr std::uint8_t Top = 4;
inline constexpr std::uint8_t Bottom = 8;
/// Only in collected settings.
inline constexpr std::uint8_t Mixed = 16;
} // namespace ScalePlace

/// The scales and their units.
class TD2IndividualShowParams final : public TD2BaseRegistryObject
{
public:
    std::uint32_t ShowMask = 30;
    TSpectralUnit HorzSpectrumUnits = TSpectralUnit::Ppm;
    TSpectralUnit VertSpectrumUnits = TSpectralUnit::Ppm;
    TSpectralUnit HorzFIDUnits = TSpectralUnit::Seconds;
    TSpectralUnit VertFIDUnits = TSpectralUnit::Seconds;
    TSpectralUnit HorzCalcSpectrumUnits = TSpectralUnit::Ppm;
    TSpectralUnit VertCalcSpectrumUnits = TSpectralUnit::Ppm;
    std::uint8_t ScalePosition = ScalePlace::Right | ScalePlace::Bottom;
    std::uint8_t StructurePosition = 1;

    bool Shows(TScale scale) const { return (ShowMask & static_cast<std::uint32_t>(scale)) != 0; }
    void Show(TScale scale, bool on);
    bool ScalesAt(std::uint8_t place) const { return (ScalePosition & place) != 0; }
    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

private:
    std::vector<TD2RegistryParam> RegisterParams() override;
};

/// `None` and `Mixed` occur only in collected settings.
enum class TPlotStyle : std::uint8_t
{
    None,
    Intensity,
    Contours,
    GradedContours,
    Mixed
};

/// Something that the negative and the positive intensities each have.
template <typename Value>
struct TSignPair
{
    Value Negative{};
    Value Positive{};

    friend bool operator==(const TSignPair&, const TSignPair&) = default;
};

inline constexpr int ViewColorCount = 10;

/// Colours, fonts, pens and contours.
class TD2EnvParams final : public TD2BaseRegistryObject
{
public:
    using TViewColors = TSignPair<gui::COLORREF>;
    static constexpr int SmallFontSize = 16;

    TD2EnvParams();

    std::array<TViewColors, ViewColorCount> ViewColors;
    gui::COLORREF BackgroundColor = graphics::WhiteColor;
    TPlotStyle PlotStyle = TPlotStyle::Intensity;
    graphics::TGrFontInfo LabelFont{.Size = SmallFontSize};
    graphics::TGrPenInfo LabelLinePen;
    graphics::TGrFontInfo ScaleFont{.Size = SmallFontSize};
    graphics::TGrPenInfo ScaleLinePen;
    graphics::TGrPenInfo CurveLinePen;
    graphics::TGrFontInfo AtomFont;
    graphics::TGrFontInfo NumberFont{.Size = SmallFontSize, .Color = 0xFF0000};
    graphics::TGrPenInfo BondPen;
    /// Light and dark for positive, negative and zero, then the background. Documents do not hold them.
    std::array<gui::COLORREF, 7> Colors3D{0xFF0000, 0x800000, 0x0000FF, 0x000080, 0xC0C0C0, 0x808080, 0xFFFFFF};
    TSpectralUnit F1LabelUnits = TSpectralUnit::Ppm;
    TSpectralUnit F2LabelUnits = TSpectralUnit::Ppm;
    /// The shares of the spectrum's smaller side that the traces take.
    float VertCurveWidth = 0.15F;
    float HorzCurveWidth = 0.15F;
    float PhaseCurveWidth = 0.15F;
    int Contours = 6;

    /// A view that has no colours of its own takes those of the first.
    const TViewColors& ColorsOfView(int view) const { return ViewColors[view < ViewColorCount ? view : 0]; }
    /// From 1 to 255, whatever `Contours` holds.
    int LevelCount() const;
    /// The two give the same raster.
    bool SameAs(const TD2EnvParams& other) const;

    /// Fields that an older form lacks stay as they are.
    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

private:
    std::vector<TD2RegistryParam> RegisterParams() override;
    void ReadTracesAndViews(core::TBaseStream& stream);
};

/// The part of the intensity range that a view shows.
class TD2ThresholdParams
{
public:
    float LowFraction() const { return m_low; }
    float HighFraction() const { return m_high; }
    /// Both keep the fraction within 0 and 1; a tiny one becomes 0.
    void SetLowFraction(float fraction);
    void SetHighFraction(float fraction);

    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

private:
    float m_low = 0;
    float m_high = 0;
};

} // namespace qor::spectra
