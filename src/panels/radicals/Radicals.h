#pragma once

#include "panels/radicals/RealStoreMolecule.h"
#include "platform/system/Points.h"

namespace qor::panels {

inline constexpr int RadicalsResourceType = 12004, RadicalsResource = 3983;
/// This plus a radical's identifier is the string with its short name.
inline constexpr int RadicalShortNames = 5400;
inline constexpr float RadicalBondLength = 1.05F;

/// A ready-made substituent, which attaches in the place of its atom "R", or a ring, which has none.
class TRadical : public TStoreMoleculeWithRealXY
{
public:
    TRadical(T2DCoordMolecule structure, int id, std::string name, TPoint gridPosition);
    /// Throws `EFail` when the stream is damaged.
    explicit TRadical(core::TBaseStream& stream);

    void WriteTo(core::TBaseStream& stream) const;

    /// "t-Bu", "CO2Et"; empty for one that is better known by its picture.
    std::string ShortName() const;

    TPoint GridPosition; ///< column and row in the table
    std::string Name;
    int Id = 0;
};

/// The caption of a box of the table.
struct TRadTextItem
{
    std::string Caption;
    TRect Cells; ///< columns and rows
};

using TRadText = std::vector<TRadTextItem>;

class TRadicals
{
public:
    TRadicals() = default;
    /// Throws `EFail` when the stream is damaged.
    explicit TRadicals(core::TBaseStream& stream);

    void WriteTo(core::TBaseStream& stream) const;

    /// In the order of their identifiers.
    const std::vector<TRadical>& Items() const { return m_items; }
    /// False when the identifier is taken.
    bool Add(TRadical radical);
    const TRadical* FindById(int id) const;

    TRadText Captions;

private:
    std::vector<TRadical> m_items;
};

/// The program's radicals, read on first use and kept; null when their resource is missing or damaged.
const TRadicals* LoadRadicals();
/// One of those; null for an unknown identifier.
const TRadical* TakeRadical(int id);

} // namespace qor::panels
