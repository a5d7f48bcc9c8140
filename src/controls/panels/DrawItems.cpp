#include "controls/panels/DrawItems.h"

#include "controls/drawing/Look.h"
#include "controls/panels/PanelMessages.h"
#include "controls/popups/ListWindows.h"
#include "lib/core/ResourceStrings.h"

#include <algorithm>

namespace qor::controls {

using namespace gui;
using namespace graphics;

namespace {

constexpr int DialogFontHalfPoints = 16;
constexpr int EntryIndent = 2;
constexpr int ComboTextLimit = 10;

void UseInterfaceFace(TGraphPort& port, std::uint16_t style)
{
    port.Font.AllowAnyFont();
    port.Font.Define("MS Sans Serif", DialogFontHalfPoints, style, BlackColor);
}

} // namespace

void UseDialogFont(TGraphPort& port)
{
    UseInterfaceFace(port, 0);
}

void UseBoldDialogFont(TGraphPort& port)
{
    UseInterfaceFace(port, FontBold);
}

std::string MixedText()
{
    return core::LoadStringRes(MixedTextId);
}

std::string OwnText()
{
    return core::LoadStringRes(OwnTextId);
}

void TDlgDrawItem::Draw(TDCPort& port, const DRAWITEMSTRUCT& item)
{
    const bool selected = item.ItemState & ODS_SELECTED;
    const bool enabled = !(item.ItemState & ODS_DISABLED);
    const COLORREF ink = selected ? WhiteColor : enabled ? BlackColor : Look().DisabledText;
    FillRect(port.DC, item.Rect, !selected ? Look().Paper : enabled ? Look().Accent : Look().StrongEdge);
    port.Pen.SetSolid(0, ink);
    port.Font.SetColor(ink);
    if (Mixed)
        DrawEntryText(port, item.Rect, MixedText(), AlignCentre);
    else
        DrawContents(port, item.Rect);
}

void DrawEntryText(TDCPort& port, const TRect& rect, std::string_view text, std::uint8_t alignment)
{
    const TSize size{port.TextWidth(text), port.Font.Height()};
    port.DrawTextAt(AlignInRect(rect.Inflated(-EntryIndent, 0), size, alignment | AlignMiddle), text);
}

void DrawWidthEntry(TDCPort& port, const TRect& rect, int thickness, std::string_view label, int labelChars)
{
    const int column = rect.Right - labelChars * port.Font.AverageCharWidth();
    thickness = std::max(thickness, 1);
    const int top = rect.Top + (rect.Height() - thickness) / 2;
    if (const TRect bar{rect.Left + EntryIndent, top, column - EntryIndent, top + thickness}; !bar.IsEmpty())
        FillRect(port.DC, bar, port.Pen.Info.Color);
    DrawEntryText(port, {std::max(column, rect.Left), rect.Top, rect.Right, rect.Bottom}, label);
}

TPDComboBox::TPDComboBox(TControl* parent, int id) : TDrawItemBox(parent, id, ComboTextLimit)
{
    SetComboStyle(TComboStyle::DropDownList);
}

} // namespace qor::controls
