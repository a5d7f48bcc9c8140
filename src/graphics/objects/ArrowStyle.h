#pragma once

#include "graphics/objects/GraphStyle.h"
#include "graphics/ports/StyleRecords.h"
#include "lib/core/RealPoint.h"
#include "platform/system/Points.h"

#include <array>
#include <compare>
#include <span>

namespace qor::graphics {

class TGeomShape;
class TGraphPort;

/// A head is a shape, with `Filled` added for a solid one. The upper side is on the left of someone walking from the
/// start of the line to its end, for the heads at both ends.
namespace ArrowHead {
inline constexpr std::uint8_t None = 0;
inline constexpr std::uint8_t UpperBarb = 1;
inline constexpr std::uint8_t BothBarbs = 2;
inline constexpr std::uint8_t LowerBarb = 3;
/// Spans both lines of a double body.
inline constexpr std::uint8_t Block = 4;
inline constexpr std::uint8_t ShapeMask = 0x0F;
inline constexpr std::uint8_t Filled = 0x10;
inline constexpr std::uint8_t Mixed = MixedCode;
} // namespace ArrowHead

/// Indexes of `TGrArrowInfo::Heads`. The first line is the upper one; the second exists only in a double body.
namespace ArrowSlot {
inline constexpr int EndFirstLine = 0;
inline constexpr int EndSecondLine = 1;
inline constexpr int StartFirstLine = 2;
inline constexpr int StartSecondLine = 3;
} // namespace ArrowSlot

/// Sizes are points.
struct TGrArrowInfo
{
    std::array<std::uint8_t, 4> Heads{};
    /// 0 is a single line; otherwise the distance between two.
    int BodyWidth = 0;
    /// Along the shaft.
    int HeadWidth = 8;
    /// From the shaft out to the end of a barb.
    int HeadHeight = 2;

    bool HasEndHead() const { return Heads[ArrowSlot::EndFirstLine] || Heads[ArrowSlot::EndSecondLine]; }
    bool HasStartHead() const { return Heads[ArrowSlot::StartFirstLine] || Heads[ArrowSlot::StartSecondLine]; }

    friend constexpr auto operator<=>(const TGrArrowInfo&, const TGrArrowInfo&) = default;
};

inline constexpr TGrArrowInfo MixedArrowInfo{
    {ArrowHead::Mixed, ArrowHead::Mixed, ArrowHead::Mixed, ArrowHead::Mixed}, MixedMarker, MixedMarker, MixedMarker};

/// The fields that differ become mixed.
void MergeArrowInfo(TGrArrowInfo& target, const TGrArrowInfo& other);
/// Copies the fields that are not mixed.
void ApplyArrowInfo(TGrArrowInfo& target, const TGrArrowInfo& source);
int CompareArrowInfo(const TGrArrowInfo& a, const TGrArrowInfo& b);
/// The four heads, then the three sizes in 16 bits each.
void WriteArrowInfo(core::TBaseStream& stream, const TGrArrowInfo& info);
TGrArrowInfo ReadArrowInfo(core::TBaseStream& stream);

class TArrowStyle final : public TGraphStyle
{
public:
    TArrowStyle(const TGrArrowInfo& info, int resolution);
    explicit TArrowStyle(core::TBaseStream& stream);

    TGrArrowInfo Info;

    int Resolution() const { return m_resolution; }

    /// Draws body and heads along a polyline with the port's pen, sized by `scale`. Changes the port's brush.
    void Draw(TGraphPort& port, std::span<const TPoint> path, float scale = 1) const;
    /// The distance between the two lines, in logical units.
    float BodyWidth(float scale = 1) const { return ToLogical(Info.BodyWidth, scale); }
    /// How far the drawing can stand out from its path, in logical units and without the pen.
    float Overhang(float scale = 1) const;
    /// The unit vector out of the chain at one end, seen from one head length along it.
    TRPoint HeadDirection(const TGeomShape& chain, bool atEnd, int penWidth) const;

    void WriteTo(core::TBaseStream& stream) const override;
    std::unique_ptr<TGraphStyle> Clone() const override;
    bool SameAs(const TGraphStyle& other) const override { return Compare(other) == 0; }
    int Compare(const TGraphStyle& other) const override;
    void SetResolution(int resolution) override { m_resolution = resolution; }

private:
    float ToLogical(int points, float scale) const;

    int m_resolution = 0;
};

} // namespace qor::graphics
