#include "lib/window/dialogs/DialogItems.h"

#include "lib/window/Errors.h"
#include "lib/window/controls/Buttons.h"
#include "lib/window/controls/GroupBox.h"
#include "lib/window/controls/ListControls.h"
#include "lib/window/controls/OWLControl.h"
#include "lib/window/controls/ScrollBar.h"
#include "lib/window/controls/TextControls.h"
#include "platform/system/CodePages.h"

namespace qor::window {

using namespace gui;

namespace {

constexpr std::uint32_t KindMask = 0xF;

using TItemMaker = void (*)(TControl& parent, const TDialogItem& item, const TDialogResourceReader& reader);

template <class Control>
void MakeItem(TControl& parent, const TDialogItem& item, const TDialogResourceReader& reader)
{
    Make<Control>(&parent, reader, item);
}

void MakeStatic(TControl& parent, const TDialogItem& item, const TDialogResourceReader& reader)
{
    if (const std::uint32_t kind = item.Style & KindMask; kind == SS_ICON || kind == SS_BITMAP)
        CreateItemImage(parent, item, reader, kind, item.Title, item.Id);
    else
        MakeItem<TOWLStatic>(parent, item, reader);
}

void MakePushButton(TControl& parent, const TDialogItem& item, const TDialogResourceReader& reader)
{
    constexpr std::uint32_t PictureOnly = 0x8000;
    constexpr int FirstButtonBitmap = 1000;
    if (item.Style & PictureOnly)
        CreateItemImage(parent, item, reader, SS_BITMAP, FirstButtonBitmap + item.Id, 0);
    else
        MakeItem<TOWLButton>(parent, item, reader);
}

void MakeButton(TControl& parent, const TDialogItem& item, const TDialogResourceReader& reader)
{
    switch (item.Style & KindMask) {
    case BS_CHECKBOX:
    case BS_AUTOCHECKBOX:
        return MakeItem<TOWLCheckBox>(parent, item, reader);
    case BS_RADIOBUTTON:
    case BS_AUTORADIOBUTTON:
        return MakeItem<TOWLRadioButton>(parent, item, reader);
    case BS_GROUPBOX:
        return MakeItem<TOWLGroupBox>(parent, item, reader);
    default:
        return MakePushButton(parent, item, reader);
    }
}

void MakeEdit(TControl& parent, const TDialogItem& item, const TDialogResourceReader& reader)
{
    (item.Style & ES_MULTILINE ? MakeItem<TOWLMemo> : MakeItem<TOWLEdit>)(parent, item, reader);
}

constexpr std::pair<std::string_view, TItemMaker> ItemMakers[] = {
    {"Static", MakeStatic},
    {"Button", MakeButton},
    {"Edit", MakeEdit},
    {"ListBox", MakeItem<TOWLListBox>},
    {"ComboBox", MakeItem<TOWLComboBox>},
    {"ScrollBar", MakeItem<TOWLScrollBar>},
    {"BorStatic", MakeStatic},
    {"BorBtn", MakePushButton},
    {"BorCheck", MakeItem<TOWLCheckBox>},
    {"BorRadio", MakeItem<TOWLRadioButton>},
    {"BorShade", MakeItem<TOWLGroupBox>},
};

template <class... Classes>
bool IsAnyOf(const TControl* control)
{
    return (dynamic_cast<const Classes*>(control) || ...);
}

/// The control that gets the focus in place of this one.
TControl* FocusTarget(TControl* control)
{
    if (const auto* label = dynamic_cast<TOWLStatic*>(control))
        return label->FocusControl();
    if (const auto* box = dynamic_cast<TOWLGroupBox*>(control))
        return box->LinkedControl();
    return control;
}

} // namespace

bool BuildFromTemplate(TWindowObject& window, const TDialogResourceReader& reader)
{
    window.SetButtonCommandFlag();
    if (!reader.IsLoaded())
        return false;

    TControl& control = window.AsControl();
    try {
        control.SetColor(GetSysColor(COLOR_BTNFACE));
        control.SetText(reader.Caption);
        window.SetStyle(reader.Style & ~(reader.Style & WS_CHILD ? WS_VISIBLE | WS_CAPTION : WS_VISIBLE));
        control.SetBoundsRect(reader.WindowBounds());
        for (const TDialogItem& item : reader.Items())
            CreateDialogItemControl(control, item, reader);
        LinkItemLabels(control);
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

void CreateDialogItemControl(TControl& parent, const TDialogItem& item, const TDialogResourceReader& reader)
{
    const std::string className = item.WindowClassText();
    for (const auto& [name, make] : ItemMakers)
        if (system::SameText(name, className))
            return make(parent, item, reader);
    throw ECreateDialog(className + ": is invalid Class Name. Cannot define standard class.");
}

TOWLImage& CreateItemImage(TControl& parent, const TDialogItem& item, const TDialogResourceReader& reader,
                           std::uint32_t type, const system::TResourceId& name, int id)
{
    auto& image = Make<TOWLImage>(&parent, id);
    image.SetParent(&parent);
    SetItemBounds(image, item, reader);

    // A template may leave the size to the picture.
    image.AutoSize = image.BoundsRect().IsEmpty();
    if (type == SS_ICON)
        image.AdoptIcon(LoadDialogIcon(reader, name));
    else
        image.AdoptBitmap(LoadDialogBitmap(reader, name));
    image.BringToFront();
    return image;
}

void SetItemBounds(TControl& control, const TDialogItem& item, const TDialogResourceReader& reader)
{
    if (control.Parent())
        control.SetBoundsRect(reader.ItemBounds(item.Bounds));
}

void LinkItemLabels(TControl& parent)
{
    // Backwards, so that a label before another takes over the other's control.
    const std::vector<TControl*>& controls = parent.Controls();
    for (std::size_t next = controls.size(); next-- > 1;) {
        TControl* target = FocusTarget(controls[next]);
        const bool isInput = IsAnyOf<TOWLEdit, TOWLMemo, TOWLListBox, TOWLComboBox>(target);
        if (auto* label = dynamic_cast<TOWLStatic*>(controls[next - 1]); label && isInput)
            label->SetFocusControl(target);
        else if (auto* box = dynamic_cast<TOWLGroupBox*>(controls[next - 1]))
            box->SetLinkedControl(isInput || IsAnyOf<TOWLRadioButton, TOWLCheckBox>(target) ? target : nullptr);
    }
}

} // namespace qor::window
