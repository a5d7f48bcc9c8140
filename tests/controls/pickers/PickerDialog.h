#pragma once

#include "controls/panels/GrDialog.h"
#include "platform/gui/Application.h"

#include <gmock/gmock.h>

namespace qor::controls {

/// A dialog with one item of each kind, which records what its controls report.
class TPickerDialog : public TGrModalDialog
{
public:
    static constexpr int IdEdit = 101, IdCombo = 102, IdPlace = 103;

    TPickerDialog() : TGrModalDialog(nullptr, "PickerDialog") {}

    /// Puts a control in the item's place and builds the dialog.
    template <class Control>
    Control& With(int id, auto... arguments)
    {
        auto& control = gui::Make<Control>(this, id, arguments...);
        BuildWindow();
        return control;
    }

    void SelectionChanged(int) override { ++Selections; }
    void ControlClicked(int) override { ++Clicks; }
    void ValueChanged(int) override { ++Changes; }

    int Selections = 0;
    int Clicks = 0;
    int Changes = 0;
};

/// Changes the text behind the control's back, as typing does.
inline void Type(gui::TControl& control, std::string_view text)
{
    control.SetText(text);
    if (dynamic_cast<gui::TComboBox*>(&control))
        SendNotification(control, gui::CBN_EDITCHANGE);
}

} // namespace qor::controls
