#pragma once

#include "graphics/objects/GraphStyle.h"
#include "graphics/ports/StyleRecords.h"

#include <compare>

namespace qor::graphics {

enum class TParAlignment : std::uint8_t
{
    /// Indents, the spacing rule and the tab origin are ignored.
    Plain,
    Left,
    Right,
    Centred,
    Justified,
    Mixed = MixedCode
};

enum class TSpacingRule : std::uint8_t
{
    Single = 1,
    OneAndAHalf,
    Double,
    AtLeast,
    Exactly,
    Percent,
    Mixed = MixedCode
};

/// How a paragraph is set. Lengths are logical units.
struct TGrParInfo
{
    TParAlignment Alignment = TParAlignment::Left;
    int LeftIndent = 0;
    int RightIndent = 0;
    /// Added to `LeftIndent` on the first line; may be negative.
    int FirstIndent = 0;
    int SpaceBefore = 0;
    int SpaceAfter = 0;
    TSpacingRule SpacingRule = TSpacingRule::Single;
    /// A length for `AtLeast` and `Exactly`, a percentage for `Percent`.
    int SpacingValue = 0;
    int TabStep = 150;

    friend constexpr auto operator<=>(const TGrParInfo&, const TGrParInfo&) = default;
};

inline constexpr TGrParInfo MixedParInfo{TParAlignment::Mixed, MixedMarker, MixedMarker,
                                         MixedMarker,          MixedMarker, MixedMarker,
                                         TSpacingRule::Mixed,  MixedMarker, MixedMarker};

/// The fields that differ become mixed.
void MergeParInfo(TGrParInfo& target, const TGrParInfo& source);
/// Copies the fields that are not mixed.
void ApplyParInfo(TGrParInfo& target, const TGrParInfo& source);
int CompareParInfo(const TGrParInfo& a, const TGrParInfo& b);
bool SameParInfo(const TGrParInfo& a, const TGrParInfo& b);
/// 16 bytes; lengths keep their low 16 bits.
void WriteParInfo(core::TBaseStream& stream, const TGrParInfo& info);
TGrParInfo ReadParInfo(core::TBaseStream& stream);

class TParStyle final : public TGraphStyle
{
public:
    /// Negative indents and spaces become 0, and the first line is kept inside the frame.
    explicit TParStyle(const TGrParInfo& info);
    explicit TParStyle(core::TBaseStream& stream);

    TGrParInfo Info;

    void WriteTo(core::TBaseStream& stream) const override;
    std::unique_ptr<TGraphStyle> Clone() const override;
    bool SameAs(const TGraphStyle& other) const override { return Compare(other) == 0; }
    int Compare(const TGraphStyle& other) const override;
};

} // namespace qor::graphics
