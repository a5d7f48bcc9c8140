#include "exchange/builders/ReactionObjects.h"

#include "chemobjects/styles/Preferences.h"
#include "exchange/builders/TextObjects.h"
#include "graphics/units/Units.h"

namespace qor::exchange {

using namespace graphics;
using chemobjects::ReactPref;

namespace {

/// A head of `None` stays as the preferences have it.
struct TArrowForm
{
    std::uint8_t End = ArrowHead::None;
    std::uint8_t Start = ArrowHead::None;
    std::uint8_t StartOfSecondLine = ArrowHead::None;
    bool SingleLine = false;
};

/// One for each pair of an open and a filled kind.
constexpr std::array<TArrowForm, 6> ArrowForms{{
    {.End = ArrowHead::BothBarbs, .SingleLine = true},
    {.End = ArrowHead::Block},
    {.End = ArrowHead::BothBarbs, .Start = ArrowHead::BothBarbs, .SingleLine = true},
    {.End = ArrowHead::Block, .Start = ArrowHead::Block},
    {.End = ArrowHead::BothBarbs, .StartOfSecondLine = ArrowHead::BothBarbs},
    {.End = ArrowHead::UpperBarb, .StartOfSecondLine = ArrowHead::LowerBarb},
}};

bool IsOpenLine(TObjectType type)
{
    return type == TObjectType::Line || type == TObjectType::Polyline || type == TObjectType::Arc;
}

} // namespace

bool IsReactionArrow(const TGraphObject* object, bool anyHead)
{
    const auto* line = dynamic_cast<const TBaseDrawObject*>(object);
    if (!line || !IsOpenLine(line->TypeCode()) || !line->Arrow)
        return false;
    const TGrArrowInfo& arrow = line->Arrow->Info;
    return anyHead ? arrow.HasEndHead() || arrow.HasStartHead() : arrow.HasEndHead() != arrow.HasStartHead();
}

bool IsPlusSign(const TGraphObject* object)
{
    const auto* box = dynamic_cast<const TDrawText*>(object);
    return box && box->Text().FirstVisibleChar() == '+';
}

TGrArrowInfo ReactionArrowInfo(TReactionArrowKind kind)
{
    TGrArrowInfo arrow = ReactPref.Arrow;
    const auto number = static_cast<std::size_t>(kind);
    if (number / 2 >= ArrowForms.size())
        return arrow;

    const TArrowForm& form = ArrowForms[number / 2];
    const auto setHead = [&arrow, filled = number % 2 == 1](int slot, std::uint8_t shape) {
        if (shape != ArrowHead::None)
            arrow.Heads[slot] = filled ? shape | ArrowHead::Filled : shape;
    };
    setHead(ArrowSlot::EndFirstLine, form.End);
    setHead(ArrowSlot::StartFirstLine, form.Start);
    setHead(ArrowSlot::StartSecondLine, form.StartOfSecondLine);
    if (form.SingleLine)
        arrow.BodyWidth = 0;
    return arrow;
}

std::unique_ptr<document::TDrawLine> CreateReactionArrow(TBasePicture& picture, TRPoint start,
                                                         std::optional<TRPoint> end, TReactionArrowKind kind)
{
    const TPenStyle pen(ReactPref.Pen);
    const TArrowStyle arrow(ReactionArrowInfo(kind), LogicalResolution);
    const TRPoint preferredEnd{start.X + static_cast<float>(ReactPref.ArrowLength), start.Y};
    return std::make_unique<document::TDrawLine>(&picture, start, end.value_or(preferredEnd), &pen, &arrow);
}

std::unique_ptr<TDrawText> CreatePlusSign(TBasePicture& picture, TPoint centre)
{
    constexpr int Room = 100;
    auto sign = CreateTextObjectWithFont(&picture, "+", {centre.X, centre.Y, centre.X + Room, centre.Y + Room}, false,
                                         ReactPref.PlusFont);
    const TRRect frame = sign->GetFrame();
    sign->MoveBy(-frame.Width() / 2, -frame.Height() / 2);
    sign->Revalidate();
    return sign;
}

} // namespace qor::exchange
