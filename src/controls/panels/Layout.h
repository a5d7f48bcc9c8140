#pragma once

#include "platform/system/Points.h"

namespace qor::gui {
class TControl;
}

namespace qor::controls {

/// The ids of a panel's caption buttons. They are reserved in every panel and page, and take no part in any layout.
inline constexpr int IdPanelClose = 50, IdPanelHelp = 51, IdPanelRollUp = 52;

constexpr bool IsCaptionButtonId(int id)
{
    return id >= IdPanelClose && id <= IdPanelRollUp;
}

/// Between the controls of a panel or page and its edge.
inline constexpr int ContentMargin = 4;

/// In the window's client area; empty when there is no such child.
TRect GetChildrenBounds(const gui::TControl& window, bool visibleOnly);
void OffsetChildren(gui::TControl& window, TPoint by, bool visibleOnly);

/// Moves the siblings below the child, and those to its right, up to a small gap from it.
void CloseUpNeighbours(const gui::TControl& child);

/// Sizes the page's container to the page's controls, and sends the container's parent WM_CHILDRESIZED.
void FitPageToContents(gui::TControl& page, bool visibleOnly = true);

} // namespace qor::controls
