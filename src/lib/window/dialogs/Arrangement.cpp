#include "lib/window/controls/Buttons.h"
#include "lib/window/controls/GroupBox.h"
#include "lib/window/controls/OWLControl.h"
#include "lib/window/dialogs/Dialog.h"

namespace qor::window {

using namespace gui;

namespace {

template <class Class>
std::vector<Class*> OfClass(std::span<TControl* const> controls)
{
    std::vector<Class*> found;
    for (TControl* control : controls)
        if (auto* typed = dynamic_cast<Class*>(control))
            found.push_back(typed);
    return found;
}

void MoveIntoGroupBox(TControl& image, TOWLGroupBox& box)
{
    image.SetPosition(box.ScreenToClient(image.ClientToScreen({})));
    image.SetParent(&box);
}

/// The last button that is marked for the role; failing that the last with the usual result, or the first with the
/// result that may stand in for it.
TBitBtn* ButtonForRole(const TControl& parent, bool (*isMarked)(const TBitBtn&), int usualResult, int standInResult)
{
    TBitBtn* chosen = nullptr;
    for (TBitBtn* button : OfClass<TBitBtn>(parent.Controls())) {
        const bool byResult = (button->ModalResult == usualResult && (!chosen || !isMarked(*chosen))) ||
                              (button->ModalResult == standInResult && !chosen);
        if (button->Enabled() && (byResult || isMarked(*button)))
            chosen = button;
    }
    return chosen;
}

void ChooseDefaultAndCancel(TControl& parent)
{
    const auto isDefault = [](const TBitBtn& button) { return button.Default(); };
    if (TBitBtn* button = ButtonForRole(parent, isDefault, IDOK, IDYES))
        button->SetDefault(true);

    const auto isCancel = [](const TBitBtn& button) { return button.Cancel; };
    if (TBitBtn* button = ButtonForRole(parent, isCancel, IDCANCEL, IDNO))
        button->Cancel = true;
    else if (auto* dialog = dynamic_cast<TDialog*>(&parent))
        dialog->EscapeCloses = true;
}

/// Inner boxes go first, so that outer ones end up behind them.
void SendGroupBoxesBack(std::vector<TOWLGroupBox*> boxes)
{
    while (!boxes.empty()) {
        auto innermost = boxes.begin();
        for (auto box = innermost + 1; box != boxes.end(); ++box)
            if (RectContains((*innermost)->BoundsRect(), (*box)->BoundsRect()))
                innermost = box;
        (*innermost)->SendToBack();
        boxes.erase(innermost);
    }
}

/// Of the buttons that can take the focus, the checked one or else the first.
TOWLRadioButton* TabStopOfGroup(const std::vector<TOWLRadioButton*>& buttons, const TOWLRadioButton& member)
{
    TOWLRadioButton* stop = nullptr;
    for (TOWLRadioButton* button : buttons) {
        const bool candidate =
            button->Parent() == member.Parent() && button->Group == member.Group && button->CanFocus();
        if (candidate && (!stop || (button->GetChecked() && !stop->GetChecked())))
            stop = button;
    }
    return stop;
}

} // namespace

bool RectContains(const TRect& outer, const TRect& inner)
{
    return inner.Left >= outer.Left && inner.Top >= outer.Top && inner.Right <= outer.Right &&
           inner.Bottom <= outer.Bottom;
}

TOWLGroupBox* FindEnclosingGroupBox(const TControl& parent, const TControl& control)
{
    const auto area = [](const TControl& box) { return box.Width() * box.Height(); };
    TOWLGroupBox* smallest = nullptr;
    for (TOWLGroupBox* box : OfClass<TOWLGroupBox>(parent.Controls()))
        if (box->BoundsRect().Intersects(control.BoundsRect()) && (!smallest || area(*box) < area(*smallest)))
            smallest = box;
    return smallest;
}

void ArrangeDialogItems(TControl& parent)
{
    for (TOWLRadioButton* button : OfClass<TOWLRadioButton>(parent.Controls()))
        button->Group = FindEnclosingGroupBox(parent, *button);
    for (TOWLImage* image : OfClass<TOWLImage>(parent.Controls()))
        if (TOWLGroupBox* box = FindEnclosingGroupBox(parent, *image))
            MoveIntoGroupBox(*image, *box);
    ChooseDefaultAndCancel(parent);
    SendGroupBoxesBack(OfClass<TOWLGroupBox>(parent.Controls()));
}

void ThinRadioTabStops(std::vector<TControl*>& list, std::size_t first)
{
    const auto buttons = OfClass<TOWLRadioButton>(std::span{list}.subspan(first));
    for (TOWLRadioButton* button : buttons) {
        // Unchecking a button clears its tab stop, which would shut out a group without a choice.
        if (button->GetChecked() || button == TabStopOfGroup(buttons, *button))
            button->TabStop = true;
        else
            std::erase(list, button);
    }
}

} // namespace qor::window
