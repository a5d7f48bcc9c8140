#include "lib/window/dialogs/Tabs.h"

#include "lib/window/objects/Placeholders.h"

namespace qor::window {

using namespace gui;

namespace {

constexpr TRect DefaultBounds{0, 0, 100, 100};

/// An owner that is no control at all only owns the object.
bool MustBeParent(const TComponent* owner)
{
    return !owner || dynamic_cast<const TControl*>(owner);
}

} // namespace

TTabSheetObject::TTabSheetObject(TComponent* owner) : TDialogOf(owner)
{
    SetTabVisible(false);
}

void TTabSheetObject::InitWindow()
{
    SetTabVisible(true);
    TDialogOf::InitWindow();
}

TOWLTabSheet::TOWLTabSheet(TComponent* owner) : TTabSheetObject(owner)
{
    if (MustBeParent(owner))
        CreateWithGeometry(owner, 0, DefaultBounds);
}

TOWLTabSheet::TOWLTabSheet(TControl* parent, int id, const TRect& bounds) : TTabSheetObject(parent)
{
    CreateWithGeometry(parent, id, bounds);
}

TOWLTabSheet::TOWLTabSheet(TCreateFromResource, TControl* parent, const system::TResourceId& name)
    : TTabSheetObject(parent)
{
    SetFlagBits(WindowFlag::CreateWithParent | WindowFlag::WindowObject);
    AddChildWindow(parent, this);
    LoadFromResource(name);
}

void TOWLTabSheet::SetPageControl(TPageControl* pageControl)
{
    MoveToParentWindow(*this, pageControl);
    TTabSheet::SetPageControl(pageControl);
}

void TOWLTabSheet::InitWindow()
{
    TTabSheetObject::InitWindow();
    ArrangeDialogItems(*this);
}

TPageControlObject::TPageControlObject(TComponent* owner) : TControlObject(owner)
{
    SetFlagBits(WindowFlag::CreateWithParent | WindowFlag::WindowObject);
}

TOWLPageControl::TOWLPageControl(TComponent* owner) : TPageControlObject(owner)
{
    if (MustBeParent(owner))
        CreateWithGeometry(owner, 0, DefaultBounds);
}

TOWLPageControl::TOWLPageControl(TControl* parent, int id, const TRect& bounds) : TPageControlObject(parent)
{
    CreateWithGeometry(parent, id, bounds);
}

void TOWLPageControl::InitWindow()
{
    TPageControlObject::InitWindow();
    ArrangeDialogItems(*this);
}

void TOWLPageControl::GetTabOrderList(std::vector<TControl*>& list)
{
    const std::size_t first = list.size();
    TPageControlObject::GetTabOrderList(list);
    ThinRadioTabStops(list, first);
}

} // namespace qor::window
