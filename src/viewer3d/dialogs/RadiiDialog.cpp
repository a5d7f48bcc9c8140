#include "viewer3d/dialogs/RadiiDialog.h"

#include "controls/dialogs/InputDialog.h"
#include "lib/core/Numbers.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/gui/Panels.h"
#include "platform/gui/Screen.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/gui/drawing/Fonts.h"
#include "viewer3d/res/Viewer.rh"

#include <algorithm>
#include <cmath>

namespace qor::viewer3d {

using namespace gui;

namespace {

std::string RadiusText(int radius)
{
    return core::RealToStrFmt(0, 2, radius / RadiusEntriesPerAngstrom);
}

/// The name on the left, and what follows the tab on the right.
void DrawLine(const DRAWITEMSTRUCT& item, std::string_view line)
{
    const bool selected = (item.ItemState & ODS_SELECTED) != 0;
    FillRect(item.DC, item.Rect, GetSysColor(selected ? COLOR_HIGHLIGHT : COLOR_WINDOW));
    SetTextColor(item.DC, GetSysColor(selected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT));
    SetBkMode(item.DC, TRANSPARENT);
    const std::size_t tab = line.find('\t');
    const TRect area = item.Rect.Inflated(-4, 0);
    DrawText(item.DC, line.substr(0, tab), area, DT_SINGLELINE | DT_VCENTER);
    DrawText(item.DC, line.substr(tab + 1), area, DT_SINGLELINE | DT_VCENTER | DT_RIGHT);
}

} // namespace

std::optional<int> ParseRadius(std::string_view text)
{
    double radius = 0;
    if (!core::StrToRealChecked(text, radius))
        return std::nullopt;
    return static_cast<int>(
        std::nearbyint(std::clamp<double>(radius * RadiusEntriesPerAngstrom, SmallestRadiusEntry, LargestRadiusEntry)));
}

TRadiiDialog::TRadiiDialog() : TElementDialog("Atomic Radii", {300, 258}, TOPIC_RADII, "radii")
{
    auto& group = Add<TGroupBox>(*this, {10, 8}, {190, 240}, "Radii in \xC5");
    m_elemList = &Add<TListBox>(group, {10, 22}, {170, 184});
    m_elemList->SetOwnerDraw(TOwnerDraw::Fixed);
    m_elemList->SetItemHeight(18);
    m_elemList->OnDrawItem = [this](const DRAWITEMSTRUCT& item) { DrawLine(item, m_elemList->Item(item.ItemID)); };
    m_elemList->OnDblClick = [this] { EditBtnClick(); };
    AddSortCheck(group, {10, 213}, *m_elemList);

    TBitBtn& edit = AddButton({210, 15}, "&Edit...");
    edit.SetDefault(true);
    edit.OnClick = [this] { EditBtnClick(); };
    AddStandardButtons({210, 159}, {0, 32});
}

bool TRadiiDialog::Execute(TRadiusTable& radii)
{
    m_radii = m_original = radii;
    m_elemList->SetItemIndex(-1);
    FillElements(*m_elemList);
    SetActiveControl(m_elemList);
    if (ShowModal() != IDOK || !IsChanged())
        return false;
    radii = m_radii;
    return true;
}

std::string TRadiiDialog::ElementText(int entry) const
{
    return TElementDialog::ElementText(entry) + '\t' + RadiusText(m_radii[entry]);
}

void TRadiiDialog::EditBtnClick()
{
    constexpr int TextSize = 20;
    const int entry = SelectedEntry(*m_elemList);
    std::string text = RadiusText(m_radii[entry]);
    if (entry == 0 || controls::TInputDialog(this, "Change Radius", "Radius:", text, TextSize).ExecuteModal() != IDOK)
        return;
    if (const auto radius = ParseRadius(text)) {
        m_radii[entry] = static_cast<std::uint16_t>(*radius);
        m_elemList->SetItem(m_elemList->ItemIndex(), ElementText(entry));
    } else {
        window::ErrorMessageBox(Handle(), "Error", "Invalid value");
    }
}

} // namespace qor::viewer3d
