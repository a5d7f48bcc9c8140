#pragma once

#include "lib/window/dialogs/DialogItems.h"

namespace qor::window {

/// Throws ECreateDialog without a parent or without such an item.
gui::TControl& FindDialogItemControl(const gui::TControl* parent, int id);

/// What dialogs and tab sheets share: they are built from a template, and reach their items by id.
template <class Base>
class TDialogOf : public Base
{
public:
    bool LoadFromTemplate(const TDialogResourceReader& reader) { return BuildFromTemplate(*this, reader); }

    /// The item with that id: `DlgItem<TOWLListBox>(IdList)`. Throws when it is missing or of another class.
    template <class Control = gui::TControl>
    Control& DlgItem(int id) const
    {
        return dynamic_cast<Control&>(FindDialogItemControl(this, id));
    }

    std::string GetDlgItemText(int id) const { return DlgItem(id).Text(); }
    void SetDlgItemText(int id, std::string_view text) { DlgItem(id).SetText(text); }
    void EnableDlgItem(int id, bool enable) { DlgItem(id).SetEnabled(enable); }
    void ShowDlgItem(int id, bool show) { DlgItem(id).SetVisible(show); }

    /// For check boxes and radio buttons.
    bool IsDlgButtonChecked(int id) const { return DlgItem(id).Perform(gui::BM_GETCHECK) == gui::BST_CHECKED; }
    void CheckDlgButton(int id, bool check) { DlgItem(id).Perform(gui::BM_SETCHECK, check); }

    void GetTabOrderList(std::vector<gui::TControl*>& list) override
    {
        const std::size_t first = list.size();
        Base::GetTabOrderList(list);
        ThinRadioTabStops(list, first);
    }

protected:
    using Base::Base;
};

} // namespace qor::window
