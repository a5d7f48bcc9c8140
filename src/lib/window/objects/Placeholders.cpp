#include "lib/window/objects/Placeholders.h"

#include "lib/window/objects/WindowObject.h"
#include "platform/gui/Form.h"

namespace qor::window {

using namespace gui;

namespace {

void PutInPlaceOf(TControl& parent, TControl& control, TControl* old)
{
    TForm* form = parent.ParentForm();
    const bool wasActive = old && form && form->ActiveControl() == old;
    const int tabOrder = old ? old->TabOrder() : -1;
    TStaticText* label = FindLabelFor(&parent, old);

    RemoveChildWindow(&parent, old);
    AddChildWindow(&parent, &control);
    if (label)
        label->SetFocusControl(&control);
    if (!control.Parent())
        control.SetParent(&parent);
    if (tabOrder >= 0)
        control.SetTabOrder(tabOrder);
    if (wasActive)
        form->SetActiveControl(&control);
}

} // namespace

bool CopyPlaceholderProperties(TControl* target, const TControl* placeholder)
{
    if (!target || !placeholder)
        return false;
    target->SetBoundsRect(placeholder->BoundsRect());
    target->SetEnabled(placeholder->Enabled());
    target->SetVisible(placeholder->Visible());
    target->SetAlign(placeholder->Align());
    target->TabStop = placeholder->TabStop;
    target->HelpContext = placeholder->HelpContext;
    target->ShowHint = placeholder->ShowHint;
    target->Hint = placeholder->Hint;
    return true;
}

TStaticText* FindLabelFor(const TControl* parent, const TControl* control)
{
    if (!parent || !control)
        return nullptr;
    for (TControl* sibling : parent->Controls())
        if (auto* label = dynamic_cast<TStaticText*>(sibling); label && label->FocusControl() == control)
            return label;
    return nullptr;
}

bool ReplaceControl(TControl* parent, TControl* control, TControl* old)
{
    if (!parent || !control)
        return false;

    // A control that stands in for itself keeps its window and its place among the parent's controls.
    TWindowObject* ring = AsWindowObject(parent);
    TWindowObject* member = AsWindowObject(control);
    if (control == old && control->Parent() == parent && ring && member)
        member->JoinRing(*ring);
    else
        PutInPlaceOf(*parent, *control, old);

    BroadcastToControls(*parent, WM_CONTROLREPLACED, ToParam(old), ToParam(control));
    return true;
}

LRESULT BroadcastToControls(TControl& parent, unsigned message, WPARAM wParam, LPARAM lParam)
{
    TMessage record{message, wParam, lParam};
    parent.Broadcast(record);
    return record.Result;
}

void MoveToParentWindow(TControl& object, TControl* parent)
{
    TControl* oldParent = ParentOrOwnerWindow(&object);
    if (oldParent == parent)
        return;
    RemoveChildWindow(oldParent, &object);
    AddChildWindow(parent, &object);
}

} // namespace qor::window
