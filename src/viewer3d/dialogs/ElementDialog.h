#pragma once

#include "controls/dialogs/QorDialog.h"
#include "platform/gui/Buttons.h"
#include "platform/gui/ListControls.h"

namespace qor::viewer3d {

/// What the dialogs for radii and colours share: a list of the elements in either order, and a warning before changes
/// are thrown away.
class TElementDialog : public controls::TQorDialog
{
public:
    bool CloseQuery() override;

protected:
    /// `subject` is what the warning calls the things that were changed.
    TElementDialog(std::string_view caption, TSize clientSize, int topic, std::string subject);

    virtual bool IsChanged() const = 0;
    virtual std::string ElementText(int entry) const;

    template <class Control>
    Control& Add(gui::TControl& parent, TPoint at, TSize size, std::string_view text = {})
    {
        auto& control = gui::Make<Control>(this);
        control.SetParent(&parent);
        control.SetBoundsRect(TRect::At(at, size));
        control.SetText(text);
        return control;
    }

    gui::TBitBtn& AddButton(TPoint at, std::string_view text, int modalResult = 0);
    /// OK, Cancel and Help, each `step` from the one before. Answers the first.
    gui::TBitBtn& AddStandardButtons(TPoint at, TPoint step);
    void AddSortCheck(gui::TControl& parent, TPoint at, gui::TListControl& list);

    /// Keeps the selected element selected.
    void FillElements(gui::TListControl& list) const;
    /// The selected element's entry in the tables.
    static int SelectedEntry(const gui::TListControl& list);

private:
    std::string m_subject;
    bool m_alphabetical = false;
};

} // namespace qor::viewer3d
