#pragma once

#include "graphics/objects/ArrowStyle.h"
#include "graphics/objects/ParStyle.h"
#include "graphics/ports/StyleRecords.h"

#include <optional>
#include <variant>

// The styles of a version-1 document.

namespace qor::exchange {

struct TTextStyle
{
    graphics::TGrFontInfo Font;
    graphics::TGrParInfo Paragraph;
};

struct TRPTObjectStyles
{
    std::optional<graphics::TGrPenInfo> Pen;
    std::optional<graphics::TGrBrushInfo> Brush;
    std::optional<TTextStyle> Text;
};

/// The styles that later objects can name by their index.
class TRPTStyleTable
{
public:
    /// A byte of flags and the styles that it announces, each behind an index when they are `shared`.
    TRPTObjectStyles Read(core::TBaseStream& stream, bool shared);

private:
    template <typename Style>
    std::optional<Style> ReadOne(core::TBaseStream& stream, bool shared, Style (*define)(core::TBaseStream&));

    std::vector<std::variant<graphics::TGrPenInfo, graphics::TGrBrushInfo, TTextStyle>> m_shared;
};

graphics::TGrArrowInfo ReadRPTArrow(core::TBaseStream& stream);

} // namespace qor::exchange
