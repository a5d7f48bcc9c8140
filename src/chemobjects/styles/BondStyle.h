#pragma once

#include "graphics/objects/GraphStyle.h"
#include "graphics/ports/StyleRecords.h"

#include <array>

namespace qor::chemobjects {

/// How a bond is drawn. Wedges are narrow, and arrows start, at the bond's first atom.
enum class TBondKind : std::uint8_t
{
    Single = 1,
    Double,
    Triple,
    Wedge,
    Hashed,
    Coordinating,
    Undefined,
    Aromatic ///< Only until `ResolveAromaticBonds`; it uses the pen of single bonds.
};

inline constexpr int BondPenCount = 7;
inline constexpr unsigned AllBondKinds = 0x7F;

constexpr int PenIndex(TBondKind kind)
{
    return kind == TBondKind::Aromatic ? 0 : static_cast<int>(kind) - 1;
}

constexpr unsigned KindBit(TBondKind kind)
{
    return 1U << PenIndex(kind);
}

/// Indexes of `TBondStyle::Values`. A shift is how much shorter a side line is at each end.
namespace BondValue {
inline constexpr int DoubleDistance = 0;
inline constexpr int DoubleShift = 1;
inline constexpr int TripleDistance = 2;
inline constexpr int TripleShift = 3;
inline constexpr int WedgeWidth = 4;
inline constexpr int HashedWidth = 5;
inline constexpr int HashedStep = 6;
inline constexpr int HeadLength = 7;
inline constexpr int HeadWidth = 8;
inline constexpr int UndefinedWidth = 9;
inline constexpr int UndefinedStep = 10;
inline constexpr int Count = 11;
} // namespace BondValue

using TBondValues = std::array<int, BondValue::Count>;

/// Logical units.
inline constexpr TBondValues DefaultBondValues{18, 10, 16, 10, 14, 18, 10, 24, 16, 16, 10};
inline constexpr int DefaultBondPenWidth = 3;

class TBondStyle final : public graphics::TGraphStyle
{
public:
    TBondStyle();
    explicit TBondStyle(core::TBaseStream& stream);

    std::array<graphics::TGrPenInfo, BondPenCount> Pens;
    TBondValues Values = DefaultBondValues;

    graphics::TGrPenInfo& Pen(TBondKind kind) { return Pens[PenIndex(kind)]; }
    const graphics::TGrPenInfo& Pen(TBondKind kind) const { return Pens[PenIndex(kind)]; }

    void SetColor(graphics::COLORREF colour);
    /// For single, double, triple and coordinating bonds; shifts and arrowhead follow the spacing.
    void SetSpacing(int penWidth, int spacing);
    /// For wedge, hashed and undefined bonds.
    void SetWedge(int penWidth, int wedgeWidth, int hashSpacing);
    /// With pen widths and values multiplied; mixed values stay.
    [[nodiscard]] TBondStyle Scaled(double factor) const;

    void WriteTo(core::TBaseStream& stream) const override;
    std::unique_ptr<TGraphStyle> Clone() const override;
    bool SameAs(const TGraphStyle& other) const override { return Compare(other) == 0; }
    int Compare(const TGraphStyle& other) const override;
};

/// How bonds cross in one picture. All instances are equal, so `picture.FindEqualStyle(TIntersectStyle())` finds
/// the picture's own, which exists while the picture has structures.
class TIntersectStyle final : public graphics::TGraphStyle
{
public:
    /// With the values of the preferences.
    TIntersectStyle();
    explicit TIntersectStyle(core::TBaseStream& stream);

    bool Enabled = true;
    int WhiteSpace = 0;

    void WriteTo(core::TBaseStream& stream) const override;
    std::unique_ptr<TGraphStyle> Clone() const override;
};

} // namespace qor::chemobjects
