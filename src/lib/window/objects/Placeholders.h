#pragma once

#include "platform/gui/TextControls.h"

// A dialog's template holds plain items where the program later puts controls of its own.
namespace qor::window {

/// Copies bounds, state, alignment, help and hint. False when either is null.
bool CopyPlaceholderProperties(gui::TControl* target, const gui::TControl* placeholder);

/// The parent's label whose mnemonic focuses the control.
gui::TStaticText* FindLabelFor(const gui::TControl* parent, const gui::TControl* control);

/// Puts `control` at the end of the parent's ring and gives it the tab order, label and focus of `old`, which leaves
/// the parent but lives on. The two may be the same. False without a parent or a control.
bool ReplaceControl(gui::TControl* parent, gui::TControl* control, gui::TControl* old);

/// Offers a message to the parent's controls until one sets a result, and answers that.
gui::LRESULT BroadcastToControls(gui::TControl& parent, unsigned message, gui::WPARAM wParam, gui::LPARAM lParam);

/// Moves a window object from the ring of its present parent into that of another.
void MoveToParentWindow(gui::TControl& object, gui::TControl* parent);

} // namespace qor::window
