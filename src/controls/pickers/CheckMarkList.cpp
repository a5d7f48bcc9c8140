#include "controls/pickers/CheckMarkList.h"

#include "controls/drawing/Look.h"
#include "controls/panels/PanelMessages.h"

#include <algorithm>

namespace qor::controls {

using namespace gui;
using namespace graphics;

namespace {

/// The check box stands in the middle of a column twice as wide as the entry is high.
TRect CheckColumn(const TRect& entry)
{
    return TRect::At(entry.TopLeft(), {2 * entry.Height(), entry.Height()});
}

TRect CheckArea(const TRect& entry)
{
    return CheckColumn(entry).Inflated(-entry.Height() / 2, 0);
}

void DrawCheckMark(TDCPort& port, const TRect& box)
{
    constexpr int Inset = 3, Thickness = 2;
    const TRect inside = box.Inflated(-Inset, -Inset);
    const TPoint strokes[] = {
        {inside.Left, inside.Centre().Y}, {inside.Centre().X - 1, inside.Bottom - 1}, {inside.Right - 1, inside.Top}};
    port.Pen.SetSolid(Thickness, Look().Accent);
    port.DrawPolyline(strokes);
}

} // namespace

void TCheckMarkLBItem::DrawContents(TDCPort& port, const TRect& rect)
{
    const TRect column = CheckColumn(rect);
    const TRect box = CheckArea(rect).Inflated(-1, -1);
    FillRect(port.DC, column, Look().Paper);
    FrameRect(port.DC, box, Look().QuietText);

    const std::string text = GetText();
    if (text.empty())
        return;
    if (IsChecked())
        DrawCheckMark(port, box);
    DrawEntryText(port, {column.Right, rect.Top, rect.Right, rect.Bottom}, text);
}

bool TCheckMarkListBox::ToggleItem(TCheckMarkLBItem& item)
{
    const bool changed = item.ToggleCheck();
    if (changed)
        PropertyChanged();
    return changed;
}

int TCheckMarkListBox::CheckedCount() const
{
    const auto isChecked = [](const auto& item) { return static_cast<const TCheckMarkLBItem&>(*item).IsChecked(); };
    return static_cast<int>(std::ranges::count_if(DrawItems, isChecked));
}

void TCheckMarkListBox::SelectItem(const TCheckMarkLBItem* item)
{
    SetItemIndex(std::max(IndexOfItem(item), 0));
    PostNotification(*this, NotifySelected);
}

void TCheckMarkListBox::MouseUp(TMouseButton button, TPoint point)
{
    TPDListBox::MouseUp(button, point);
    if (button == TMouseButton::Left && SelectedItem() && CheckArea(ItemRect(ItemIndex())).Contains(point))
        ToggleItem(*SelectedItem());
}

void TCheckMarkListBox::KeyPress(char& key)
{
    TPDListBox::KeyPress(key);
    if (key == ' ' && SelectedItem()) {
        key = 0;
        ToggleItem(*SelectedItem());
    }
}

} // namespace qor::controls
