#include "panels/atombar/ElementImage.h"

#include "controls/drawing/Look.h"
#include "molecule/Elements.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/gui/drawing/Fonts.h"

namespace qor::panels {

using namespace controls;
using namespace gui;

namespace {

constexpr TSize ImageSize{24, 24}, MarkSize{4, 4};
constexpr TPoint IsotopeMarkAt{1, 2}, ChargeMarkAt{19, 2}, RadicalMarkAt{20, 11};
constexpr int SymbolHeight = 20, MarkedSymbolHeight = 17;
constexpr COLORREF Navy = 0x800000, Maroon = 0x000080;

void DrawElement(HDC dc, const TRect& rect, std::string_view symbol, TElementMarks marks, COLORREF textColour,
                 COLORREF markColour)
{
    const bool marked = marks.Isotope || marks.Radical || marks.ChargeOrValence;
    const TOwned font{CreateFontIndirect(
        {.Height = marked ? MarkedSymbolHeight : SymbolHeight, .Weight = FW_BOLD, .FaceName = "Times New Roman"})};
    SelectObject(dc, font.Get());
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, textColour);
    DrawText(dc, symbol, rect.Moved({0, marked ? 1 : 0}), DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOCLIP);

    for (const auto& [shown, at] : {std::pair{marks.Isotope, IsotopeMarkAt},
                                    {marks.ChargeOrValence, ChargeMarkAt},
                                    {marks.Radical, RadicalMarkAt}})
        if (shown)
            FillRect(dc, TRect::At(rect.TopLeft() + at, MarkSize), markColour);
}

} // namespace

TToolImage ElementImage(const molecule::TElement& element, TElementMarks marks)
{
    return AddToolImage(ImageSize, [&element, marks](HDC dc, const TRect& rect, bool checked, bool enabled) {
        if (enabled)
            DrawElement(dc, rect, element.Symbol, marks, checked ? Maroon : Navy, checked ? Navy : Maroon);
        else
            DrawElement(dc, rect, element.Symbol, marks, Look().DisabledText, Look().DisabledText);
    });
}

} // namespace qor::panels
