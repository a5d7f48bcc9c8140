#pragma once

#include "graphics/objects/GraphObject.h"

#include <optional>

namespace qor::drawmode {

/// The bits of a style mask, by which panels and dialogs choose the groups that concern them.
namespace StylePart {
inline constexpr int Pen = 1, Brush = 2, Font = 4, Paragraph = 8, Arrow = 16;
inline constexpr int All = 31;
} // namespace StylePart

/// A named set of style records. They may hold mixed markers.
class TDrStyleGroup
{
public:
    TDrStyleGroup() = default;
    /// The caller tests the stream afterwards.
    explicit TDrStyleGroup(core::TBaseStream& stream);

    std::optional<graphics::TGrPenInfo> Pen;
    std::optional<graphics::TGrBrushInfo> Brush;
    std::optional<graphics::TGrFontInfo> Font;
    std::optional<graphics::TGrParInfo> Paragraph;
    std::optional<graphics::TGrArrowInfo> Arrow;
    /// Empty for a group without a name, which is never listed or found.
    std::string Name;
    /// Comes with the program; not stored.
    bool System = false;

    /// The mask of the records that are present.
    int ContentFlags() const;
    /// Drops the records that are not in the mask.
    void KeepOnly(int mask);
    /// In the order in which they are applied.
    std::vector<graphics::TStyleRecord> Records() const;
    void WriteTo(core::TBaseStream& stream) const;
};

} // namespace qor::drawmode
