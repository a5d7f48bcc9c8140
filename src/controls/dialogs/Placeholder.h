#pragma once

#include "lib/window/dialogs/DialogOf.h"
#include "lib/window/objects/Window.h"

namespace qor::controls {

/// Makes the window a child of the dialog, where the item with that id lies, and hides the item.
inline void CoverPlaceholder(window::TWindow& child, const gui::TControl* dialog, int id)
{
    gui::TControl& item = window::FindDialogItemControl(dialog, id);
    item.SetVisible(false);
    child.SetStyle(gui::WS_CHILD | gui::WS_VISIBLE);
    const TRect bounds = item.BoundsRect();
    child.SetBounds(bounds.Left, bounds.Top, bounds.Width(), bounds.Height());
}

} // namespace qor::controls
