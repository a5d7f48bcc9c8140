#include "controls/pickers/PenCombos.h"

#include "controls/panels/PanelMessages.h"
#include "controls/values/ValueText.h"
#include "graphics/objects/ArrowStyle.h"
#include "lib/core/Numbers.h"
#include "lib/core/ResourceStrings.h"

#include <algorithm>

namespace qor::controls {

using namespace gui;
using namespace graphics;

namespace {

constexpr int PenWidths[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 10, 12, 16, 20, 24, 28, 32};
constexpr float QuartersPerPoint = 4;
constexpr int WidestArrowBody = 8;
constexpr int SingleTextId = 12040;
constexpr int SampleIndent = 2;

std::string PointsText(float points)
{
    return FormatValueWithUnit(points, TUnit::Point);
}

std::string WidthLabel(int width)
{
    if (width == MixedMarker)
        return {};
    return width == 0 ? core::LoadStringRes(MinimumTextId) : PointsText(static_cast<float>(width) / QuartersPerPoint);
}

} // namespace

void TPenStyleDI::DrawContents(TDCPort& port, const TRect& rect)
{
    if (Style == TLineStyle::None)
        return DrawEntryText(port, rect, core::LoadStringRes(NoneTextId), AlignCentre);
    const int y = rect.Centre().Y;
    port.Pen.SetStyle(Style);
    port.DrawLine({rect.Left + SampleIndent, y}, {rect.Right - SampleIndent, y});
}

TPenWidthDI::TPenWidthDI(int width) : TDlgDrawItem(width == MixedMarker), Width(width), Label(WidthLabel(width)) {}

void TPenWidthDI::DrawContents(TDCPort& port, const TRect& rect)
{
    constexpr int LabelChars = 8;
    const int thickness = core::TrueRound(port.FromPoints(static_cast<float>(Width) / QuartersPerPoint));
    DrawWidthEntry(port, rect, thickness, Label, LabelChars);
}

TArrowBodyDI::TArrowBodyDI(int kind, std::string label)
    : TDlgDrawItem(kind == MixedMarker), Kind(kind),
      Label(label.empty() ? PointsText(static_cast<float>(kind)) : std::move(label))
{}

void TArrowBodyDI::DrawContents(TDCPort& port, const TRect& rect)
{
    constexpr int SampleChars = 6;
    if (Kind <= 0)
        return DrawEntryText(port, rect, Label, AlignCentre);

    // Two lines a pixel apart would be one thick line.
    const int gap = std::max(core::TrueRound(port.FromPoints(static_cast<float>(Kind))), 2);
    const int top = rect.Top + (rect.Height() - gap) / 2;
    const int left = rect.Left + SampleIndent, right = left + SampleChars * port.Font.AverageCharWidth();
    for (const int y : {top, top + gap})
        port.DrawLine({left, y}, {right, y});
    DrawEntryText(port, {right + SampleIndent, rect.Top, rect.Right, rect.Bottom}, Label);
}

TPenStyleCombo::TPenStyleCombo(TControl* page, int id, bool withMixed) : TPDComboBox(page, id)
{
    using enum TLineStyle;
    if (withMixed)
        AddItem(std::make_unique<TPenStyleDI>(Mixed));
    for (const TLineStyle style : {None, Solid, Dash, Dot, DashDot, DashDotDot})
        AddItem(std::make_unique<TPenStyleDI>(style));
    FillList();
}

void TPenStyleCombo::SetStyle(TLineStyle style)
{
    if (style == TLineStyle::Mixed)
        return SelectFirst();
    for (int index = 0; index < Count(); ++index)
        if (ItemAt<TPenStyleDI>(index)->Style == style)
            SetItemIndex(index);
}

bool TPenStyleCombo::GetStyle(TLineStyle& style) const
{
    const auto* item = ItemAt<TPenStyleDI>(ItemIndex());
    if (item)
        style = item->Style;
    return item != nullptr;
}

TPenWidthCombo::TPenWidthCombo(TControl* page, int id, bool withMixed) : TPDComboBox(page, id)
{
    if (withMixed)
        AddItem(std::make_unique<TPenWidthDI>(MixedMarker));
    for (const int width : PenWidths)
        AddItem(std::make_unique<TPenWidthDI>(width));
    SetDropDownCount(static_cast<int>(DrawItems.size()));
    FillList();
}

void TPenWidthCombo::SetWidth(int width)
{
    if (width == MixedMarker)
        return SelectFirst();
    const auto distance = [width](std::int64_t listed) { return std::abs(listed - width); };
    const auto fromEnd = std::end(PenWidths) - std::ranges::min_element(PenWidths, {}, distance);
    SetItemIndex(Count() - static_cast<int>(fromEnd));
}

bool TPenWidthCombo::GetWidth(int& width) const
{
    const auto* item = ItemAt<TPenWidthDI>(ItemIndex());
    if (item)
        width = item->Width;
    return item != nullptr;
}

TArrowBodyCombo::TArrowBodyCombo(TControl* page, int id, bool withSingle, bool withMixed)
    : TPDComboBox(page, id), m_withSingle(withSingle), m_withMixed(withMixed)
{
    if (withMixed)
        AddItem(std::make_unique<TArrowBodyDI>(MixedMarker));
    if (withSingle)
        AddItem(std::make_unique<TArrowBodyDI>(0, core::LoadStringRes(SingleTextId)));
    for (int kind = 1; kind <= WidestArrowBody; ++kind)
        AddItem(std::make_unique<TArrowBodyDI>(kind));
    FillList();
}

void TArrowBodyCombo::ShowStyle(TGrArrowInfo& arrow)
{
    if (!m_withMixed || arrow.BodyWidth != MixedMarker)
        arrow.BodyWidth = std::clamp(arrow.BodyWidth, m_withSingle ? 0 : 1, WidestArrowBody);
    for (int index = 0; index < Count(); ++index)
        if (ItemAt<TArrowBodyDI>(index)->Kind == arrow.BodyWidth)
            SetItemIndex(index);
}

void TArrowBodyCombo::StoreStyle(TGrArrowInfo& arrow) const
{
    if (const auto* item = ItemAt<TArrowBodyDI>(ItemIndex()))
        arrow.BodyWidth = item->Kind;
}

} // namespace qor::controls
