#pragma once

#include "controls/panels/DrawItems.h"

namespace qor::controls {

class TCheckMarkLBItem : public TDlgDrawItem
{
public:
    virtual std::string GetText() const { return {}; }
    virtual bool IsChecked() const { return false; }
    /// True when the check has changed.
    virtual bool ToggleCheck() { return false; }

    void DrawContents(graphics::TDCPort& port, const TRect& rect) override;
};

/// A list of `TCheckMarkLBItem`s. A click on an entry's box toggles it, and so does the space bar.
class TCheckMarkListBox : public TPDListBox
{
public:
    using TPDListBox::TPDListBox;

    virtual bool ToggleItem(TCheckMarkLBItem& item);
    int CheckedCount() const;
    TCheckMarkLBItem* SelectedItem() const { return ItemAt<TCheckMarkLBItem>(ItemIndex()); }
    /// Selects the first entry for an item that is not listed. The parent hears of it later.
    void SelectItem(const TCheckMarkLBItem* item);

protected:
    void MouseUp(gui::TMouseButton button, TPoint point) override;
    void KeyPress(char& key) override;
};

} // namespace qor::controls
