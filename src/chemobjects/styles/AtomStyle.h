#pragma once

#include "graphics/objects/GraphStyle.h"
#include "graphics/ports/StyleRecords.h"

#include <array>

namespace qor::chemobjects {

/// The parts of an atom's label, in the order of `TAtomStyle::Fonts`.
enum class TLabelPart : std::uint8_t
{
    Symbol,
    Hydrogen,
    HydrogenIndex,
    Valence,
    Charge,
    Isotope,
    Numbering
};

inline constexpr int LabelPartCount = 7;
inline constexpr unsigned AllLabelParts = 0x7F;

constexpr unsigned PartBit(TLabelPart part)
{
    return 1U << static_cast<int>(part);
}

/// Indexes of `TAtomStyle::Offsets`.
namespace LabelOffset {
inline constexpr int HydrogenIndex = 0; ///< Below the baseline.
inline constexpr int Valence = 1;       ///< This and the next two: above the baseline.
inline constexpr int Isotope = 2;
inline constexpr int Charge = 3;
inline constexpr int NumberingX = 4; ///< Right and down from the freest place beside the atom.
inline constexpr int NumberingY = 5;
inline constexpr int Count = 6;
} // namespace LabelOffset

/// The style word of a label font that leaves bold and italic as each atom has them.
inline constexpr std::uint16_t KeepAtomFontStyle = 0xFFFF;

/// `KeepAtomFontStyle` when bold or italic is mixed; otherwise just those two fields.
std::uint16_t NormalizeAtomFontStyle(std::uint16_t style);

/// Copies the fields of a label font that are not mixed.
void ApplyLabelFont(graphics::TGrFontInfo& target, const graphics::TGrFontInfo& source);
/// Marks the fields that differ as mixed.
void MergeLabelFont(graphics::TGrFontInfo& target, const graphics::TGrFontInfo& other);

struct TAtomDisplay
{
    bool ValenceAfterH = false;
    bool ChargeAfterH = true;
    bool ShowAllCarbons = false;
    bool ShowTerminalCarbons = true;
    // These five are what a new atom starts with; from then on it has its own.
    bool ShowHydrogens = true;
    bool ShowValence = false;
    bool ShowZeroCharge = false;
    bool ShowIsotope = false;
    bool ShowNumbers = false;
    bool CrossOutInvalid = true;

    friend constexpr auto operator<=>(const TAtomDisplay&, const TAtomDisplay&) = default;
};

class TAtomStyle final : public graphics::TGraphStyle
{
public:
    TAtomStyle();
    explicit TAtomStyle(core::TBaseStream& stream);

    std::array<graphics::TGrFontInfo, LabelPartCount> Fonts;
    std::array<int, LabelOffset::Count> Offsets{9, 15, 15, 15, 0, 0}; ///< Logical units.
    TAtomDisplay Display;

    graphics::TGrFontInfo& Font(TLabelPart part) { return Fonts[static_cast<int>(part)]; }
    const graphics::TGrFontInfo& Font(TLabelPart part) const { return Fonts[static_cast<int>(part)]; }

    /// Gives all seven fonts the fields that are not mixed.
    void SetFontAll(const graphics::TGrFontInfo& font);
    void SetFontAll(std::string_view face);
    /// Half points. The offsets follow the size of the symbol.
    void SetSizes(int symbolSize, int indexSize, int numberingSize);
    /// With font sizes and offsets multiplied; mixed values stay.
    [[nodiscard]] TAtomStyle Scaled(double factor) const;

    void WriteTo(core::TBaseStream& stream) const override;
    std::unique_ptr<TGraphStyle> Clone() const override;
    bool SameAs(const TGraphStyle& other) const override { return Compare(other) == 0; }
    int Compare(const TGraphStyle& other) const override;
};

/// The colours and style words of the seven fonts, for drawing a label highlighted or greyed.
struct TLabelFontColours
{
    std::array<graphics::COLORREF, LabelPartCount> Colors{};
    std::array<std::uint16_t, LabelPartCount> Styles{};
};

TLabelFontColours SaveLabelFontColours(const TAtomStyle& style);
void RestoreLabelFontColours(TAtomStyle& style, const TLabelFontColours& colours);

} // namespace qor::chemobjects
