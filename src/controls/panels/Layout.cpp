#include "controls/panels/Layout.h"

#include "controls/panels/PanelMessages.h"
#include "platform/gui/Control.h"

#include <algorithm>
#include <vector>

namespace qor::controls {

using namespace gui;

namespace {

constexpr int NeighbourGap = 4;

std::vector<TControl*> LaidOutChildren(const TControl& window, bool visibleOnly)
{
    std::vector<TControl*> children = window.Controls();
    std::erase_if(children, [visibleOnly](const TControl* child) {
        return IsCaptionButtonId(child->WindowId()) || (visibleOnly && !child->Visible());
    });
    return children;
}

/// Moves the controls together, so that the first of them along that axis begins at the edge.
void MoveUpTo(const std::vector<TControl*>& controls, std::int32_t TPoint::*axis, int edge)
{
    if (controls.empty())
        return;
    const auto start = [axis](const TControl* control) { return control->BoundsRect().TopLeft().*axis; };
    TPoint shift;
    shift.*axis = edge - start(std::ranges::min(controls, {}, start));
    for (TControl* control : controls)
        control->SetPosition(control->BoundsRect().TopLeft() + shift);
}

} // namespace

TRect GetChildrenBounds(const TControl& window, bool visibleOnly)
{
    TRect bounds;
    for (const TControl* child : LaidOutChildren(window, visibleOnly))
        bounds = bounds.United(child->BoundsRect());
    return bounds;
}

void OffsetChildren(TControl& window, TPoint by, bool visibleOnly)
{
    for (TControl* child : LaidOutChildren(window, visibleOnly))
        child->SetPosition(child->BoundsRect().TopLeft() + by);
}

void CloseUpNeighbours(const TControl& child)
{
    TRect room = child.BoundsRect();
    room.Right += NeighbourGap;
    room.Bottom += NeighbourGap;

    std::vector<TControl*> below, right;
    for (TControl* sibling : LaidOutChildren(*child.Parent(), false)) {
        const TRect& rect = sibling->BoundsRect();
        if (sibling == &child || rect.IsEmpty())
            continue;
        if (rect.Top > room.Top && rect.Right >= room.Left && rect.Left <= room.Right)
            below.push_back(sibling);
        else if (rect.Left > room.Left && rect.Top <= room.Bottom && rect.Bottom >= room.Top)
            right.push_back(sibling);
    }
    MoveUpTo(below, &TPoint::Y, room.Bottom);
    MoveUpTo(right, &TPoint::X, room.Right);
}

void FitPageToContents(TControl& page, bool visibleOnly)
{
    TControl* container = page.Parent();
    const TRect contents = GetChildrenBounds(page, visibleOnly).Moved(page.BoundsRect().TopLeft());
    if (!container || contents.IsEmpty() || !page.HandleAllocated())
        return;

    const int margin = contents.Left;
    container->SetSize({contents.Right + margin, contents.Bottom + margin});
    SendToParent(*container, WM_CHILDRESIZED, 0, ToParam(container->ExistingHandle()));
    if (container->Parent())
        container->Parent()->Invalidate();
}

} // namespace qor::controls
