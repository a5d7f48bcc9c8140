#include "viewer3d/dialogs/ColorDialog.h"

#include "platform/gui/Panels.h"
#include "platform/gui/Screen.h"
#include "platform/gui/TextControls.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/gui/drawing/Fonts.h"
#include "viewer3d/res/Viewer.rh"

namespace qor::viewer3d {

using namespace gui;

namespace {

constexpr std::pair<const char*, COLORREF> NamedColours[ColourCount] = {
    {"Black", RGB(0, 0, 0)},   {"Blue", RGB(0, 0, 255)},     {"Red", RGB(255, 0, 0)},    {"White", RGB(255, 255, 255)},
    {"Green", RGB(0, 255, 0)}, {"Yellow", RGB(255, 255, 0)}, {"Cyan", RGB(0, 255, 255)}, {"Magenta", RGB(255, 0, 255)}};

constexpr TSize BoxSize{120, 22};
constexpr int RightColumn = 138;

} // namespace

TColor8ComboBox::TColor8ComboBox(TComponent* owner) : TComboBox(owner)
{
    SetComboStyle(TComboStyle::DropDownList);
    SetOwnerDraw(TOwnerDraw::Fixed);
    for (const auto& [name, value] : NamedColours)
        AddItem(name, value);
}

void TColor8ComboBox::DrawItem(const DRAWITEMSTRUCT& item)
{
    const bool selected = (item.ItemState & ODS_SELECTED) != 0;
    const TRect& area = item.Rect;
    FillRect(item.DC, area, GetSysColor(selected ? COLOR_HIGHLIGHT : COLOR_WINDOW));
    if (!HasItem(item.ItemID))
        return;

    const TRect swatch{area.Left + 2, area.Top + 2, area.Left + 24, area.Bottom - 2};
    FillRect(item.DC, swatch, static_cast<COLORREF>(ItemData(item.ItemID)));
    FrameRect(item.DC, swatch, GetSysColor(COLOR_WINDOWTEXT));
    SetTextColor(item.DC, GetSysColor(selected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT));
    SetBkMode(item.DC, TRANSPARENT);
    DrawText(item.DC, Item(item.ItemID), {swatch.Right + 4, area.Top, area.Right, area.Bottom},
             DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
}

TColorDialog::TColorDialog() : TElementDialog("Colors", {288, 223}, TOPIC_COLORS, "colors")
{
    auto& picture = Add<TGroupBox>(*this, {10, 8}, {268, 86}, "Picture");
    m_bkColorBox = &AddPicker(picture, 22, "&Background:", m_choice.Background);
    m_selColorBox = &AddPicker(picture, 52, "&Selection:", m_choice.Selection);

    auto& elements = Add<TGroupBox>(*this, {10, 100}, {268, 80}, "&Elements");
    m_elemBox = &Add<TComboBox>(elements, {10, 22}, BoxSize);
    m_elemBox->SetComboStyle(TComboStyle::DropDownList);
    m_elemBox->OnChange = [this] { ShowElementColour(); };
    m_elemColorBox = &Add<TColor8ComboBox>(elements, {RightColumn, 22}, BoxSize);
    m_elemColorBox->OnChange = [this] { m_choice.Elements[SelectedEntry(*m_elemBox)] = m_elemColorBox->Colour(); };
    AddSortCheck(elements, {10, 52}, *m_elemBox);

    AddStandardButtons({24, 189}, {87, 0}).SetDefault(true);
}

TColor8ComboBox& TColorDialog::AddPicker(TControl& group, int top, std::string_view label, TColour& target)
{
    auto& caption = Add<TStaticText>(group, {10, top + 4}, {BoxSize.Width, 16}, label);
    auto& picker = Add<TColor8ComboBox>(group, {RightColumn, top}, BoxSize);
    picker.OnChange = [&] { target = picker.Colour(); };
    caption.SetFocusControl(&picker);
    return picker;
}

void TColorDialog::ShowElementColour()
{
    m_elemColorBox->SetColour(m_choice.Elements[SelectedEntry(*m_elemBox)]);
}

bool TColorDialog::Execute(TColourTable& elements, TColour& background, TColour& selection)
{
    m_choice = m_original = {elements, background, selection};
    m_bkColorBox->SetColour(background);
    m_selColorBox->SetColour(selection);
    m_elemBox->SetItemIndex(-1);
    FillElements(*m_elemBox);
    ShowElementColour();
    SetActiveControl(m_bkColorBox);
    if (ShowModal() != IDOK || !IsChanged())
        return false;
    elements = m_choice.Elements;
    background = m_choice.Background;
    selection = m_choice.Selection;
    return true;
}

} // namespace qor::viewer3d
