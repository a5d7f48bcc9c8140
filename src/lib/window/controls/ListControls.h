#pragma once

#include "lib/window/controls/DialogControl.h"
#include "platform/gui/ListControls.h"

namespace qor::window {

using TItemTexts = std::vector<std::string>;

/// The transfer field of a list box. What it points to is the caller's.
struct [[gnu::packed]] TListBoxField
{
    const TItemTexts* Items = nullptr;
    int Selection = -1;                          ///< of a list with single selection
    std::vector<int>* SelectedIndexes = nullptr; ///< of one with multiple selection
};

class TOWLListBox : public TDialogControl<gui::TListBox>
{
public:
    TOWLListBox(gui::TControl* parent, int id, int x, int y, int width, int height);
    TOWLListBox(TCreateForItem, gui::TControl* parent, int id);
    TOWLListBox(gui::TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item);

    /// Answers the item's index.
    int AddString(std::string_view text) { return AddItem(text); }
    std::size_t TransferField(std::span<std::byte> field, TTransfer direction) override;

private:
    void StoreSelection(TListBoxField& field) const;
    void Fill(const TListBoxField& field);
};

/// Its transfer field is a `const TItemTexts*` and then a character array of the maximum length.
class TOWLComboBox : public TDialogControl<gui::TComboBox>
{
public:
    /// `comboStyle` holds `CBS_` bits. The box is sorted.
    TOWLComboBox(gui::TControl* parent, int id, int x, int y, int width, int height, std::uint32_t comboStyle,
                 int maxLength = 0);
    TOWLComboBox(TCreateForItem, gui::TControl* parent, int id, int maxLength = 0);
    TOWLComboBox(TCreateDetached, gui::TComponent* owner, int id);
    TOWLComboBox(gui::TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item);

    /// Selects the first item behind `after` that begins with the text, and answers its index or -1.
    int SelectString(std::string_view text, int after = -1);
    /// Selects the first item that begins with the text; failing that, shows the text itself, all selected.
    /// `TControl::SetText` sets the field without looking at the items.
    void SetText(std::string_view text);
    void SetEditSelection(int start, int end) { Select(start, end - start); }
    std::string GetItemText(int index) const { return Item(index); }

    /// Both answer the item's index; an index outside the list appends.
    int AddString(std::string_view text) { return AddItem(text); }
    int InsertString(std::string_view text, int index);

    std::size_t TransferField(std::span<std::byte> field, TTransfer direction) override;
};

TOWLComboBox* BindComboBox(gui::TComponent* parent, int id, int maxLength = 0);

} // namespace qor::window
