#include "lib/window/controls/ListControls.h"

#include "lib/window/controls/TransferFields.h"

namespace qor::window {

using namespace gui;

namespace {

void ReplaceItems(TListControl& list, const TItemTexts* texts)
{
    list.ClearItems();
    if (!texts)
        return;
    for (const std::string& text : *texts)
        list.AddItem(text);
}

} // namespace

TOWLListBox::TOWLListBox(TControl* parent, int id, int x, int y, int width, int height) : TDialogControl(parent)
{
    Place(parent, id, TRect::At({x, y}, {width, height}), WS_GROUP | WS_TABSTOP);
}

TOWLListBox::TOWLListBox(TCreateForItem, TControl* parent, int id) : TDialogControl(parent)
{
    TakeOver<TOWLListBox>(parent, id, [this](const TOWLListBox& placeholder) {
        SetSorted(placeholder.Sorted());
        SetMultiSelect(placeholder.MultiSelect());
        SetExtendedSelect(placeholder.ExtendedSelect());
        SetOwnerDraw(placeholder.OwnerDraw());
        SetColumns(placeholder.Columns());
        IntegralHeight = placeholder.IntegralHeight;
    });
}

TOWLListBox::TOWLListBox(TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item)
    : TDialogControl(parent)
{
    LoadFromItem(item, reader);
}

std::size_t TOWLListBox::TransferField(std::span<std::byte> field, TTransfer direction)
{
    return TransferValue<TListBoxField>(
        field, direction, [this](TListBoxField& value) { StoreSelection(value); },
        [this](const TListBoxField& value) { Fill(value); });
}

void TOWLListBox::StoreSelection(TListBoxField& field) const
{
    if (!MultiSelect())
        field.Selection = ItemIndex();
    else if (field.SelectedIndexes)
        *field.SelectedIndexes = SelectedIndexes();
}

void TOWLListBox::Fill(const TListBoxField& field)
{
    ReplaceItems(*this, field.Items);
    SetItemIndex(MultiSelect() ? -1 : field.Selection);
    if (MultiSelect() && field.SelectedIndexes) {
        for (const int index : *field.SelectedIndexes)
            SetSelected(index, true);
    }
}

TOWLComboBox::TOWLComboBox(TControl* parent, int id, int x, int y, int width, int height, std::uint32_t comboStyle,
                           int maxLength)
    : TDialogControl(parent)
{
    Place(parent, id, TRect::At({x, y}, {width, height}),
          WS_VSCROLL | WS_GROUP | WS_TABSTOP | CBS_SORT | CBS_AUTOHSCROLL | comboStyle);
    SetMaxLength(maxLength);
}

TOWLComboBox::TOWLComboBox(TCreateForItem, TControl* parent, int id, int maxLength) : TDialogControl(parent)
{
    TakeOver<TOWLComboBox>(parent, id, [this](const TOWLComboBox& placeholder) {
        SetComboStyle(placeholder.ComboStyle());
        SetSorted(placeholder.Sorted());
        SetBoundsRect(placeholder.BoundsRect()); // the style decides on the height
    });
    SetMaxLength(maxLength);
}

TOWLComboBox::TOWLComboBox(TCreateDetached, TComponent* owner, int id) : TDialogControl(CreateDetached, owner, id) {}

TOWLComboBox::TOWLComboBox(TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item)
    : TDialogControl(parent)
{
    LoadFromItem(item, reader);
}

int TOWLComboBox::SelectString(std::string_view text, int after)
{
    // Every item begins with the empty text, but a caller who passes it wants an empty field.
    const int index = text.empty() ? -1 : FindPrefix(text, after);
    if (index >= 0)
        SetItemIndex(index);
    return index;
}

void TOWLComboBox::SetText(std::string_view text)
{
    if (SelectString(text) >= 0)
        return;
    const std::string shown(text); // `text` may be the field's own
    SetItemIndex(-1);
    TControl::SetText(shown);
    SetEditSelection(0, static_cast<int>(shown.size()));
}

int TOWLComboBox::InsertString(std::string_view text, int index)
{
    if (index < 0 || index > Count())
        return AddItem(text);
    InsertItem(index, text);
    return index;
}

std::size_t TOWLComboBox::TransferField(std::span<std::byte> field, TTransfer direction)
{
    const std::size_t itemsSize = TransferValue<const TItemTexts*>(
        field, direction, [](const TItemTexts*) {}, [this](const TItemTexts* items) { ReplaceItems(*this, items); });
    return itemsSize + TransferText(*this, field.subspan(std::min(itemsSize, field.size())), MaxLength(), direction);
}

TOWLComboBox* BindComboBox(TComponent* parent, int id, int maxLength)
{
    auto* control = Bind<TOWLComboBox>(parent, id);
    if (control)
        control->SetMaxLength(maxLength);
    return control;
}

} // namespace qor::window
