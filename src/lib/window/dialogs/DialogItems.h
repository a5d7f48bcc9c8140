#pragma once

#include "lib/window/dialogs/DialogResourceReader.h"
#include "lib/window/objects/WindowObject.h"

// Making and arranging the controls of a template, for dialogs and tab sheets alike.
namespace qor::window {

class TOWLGroupBox;
class TOWLImage;

/// Gives the window the template's caption, style, bounds and controls. False when the template is missing or an
/// item cannot be made; the items before that one stay.
bool BuildFromTemplate(TWindowObject& window, const TDialogResourceReader& reader);

/// Throws ECreateDialog for an unknown class.
void CreateDialogItemControl(gui::TControl& parent, const TDialogItem& item, const TDialogResourceReader& reader);
/// An image in the item's place; `type` is SS_ICON or SS_BITMAP.
TOWLImage& CreateItemImage(gui::TControl& parent, const TDialogItem& item, const TDialogResourceReader& reader,
                           std::uint32_t type, const system::TResourceId& name, int id);
/// Does nothing for a control without a parent.
void SetItemBounds(gui::TControl& control, const TDialogItem& item, const TDialogResourceReader& reader);

/// Lets each label and group box focus the input control that follows it.
void LinkItemLabels(gui::TControl& parent);
/// Groups the radio buttons, picks the default and cancel buttons, and puts group boxes behind what they hold.
void ArrangeDialogItems(gui::TControl& parent);
/// The smallest group box that overlaps the control.
TOWLGroupBox* FindEnclosingGroupBox(const gui::TControl& parent, const gui::TControl& control);
/// Edges included.
bool RectContains(const TRect& outer, const TRect& inner);

/// Leaves one stop for each radio group in the list from `first` on: its checked button, or else its first.
void ThinRadioTabStops(std::vector<gui::TControl*>& list, std::size_t first);

} // namespace qor::window
