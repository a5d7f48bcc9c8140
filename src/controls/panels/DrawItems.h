#pragma once

#include "graphics/ports/DCPort.h"
#include "lib/window/controls/ListControls.h"

#include <memory>
#include <string>
#include <vector>

namespace qor::controls {

/// The interface font in black.
void UseDialogFont(graphics::TGraphPort& port);
void UseBoldDialogFont(graphics::TGraphPort& port);

/// The texts that stand for differing values, and for each object's own.
std::string MixedText();
std::string OwnText();

/// An entry of an owner-drawn list or combo box, kept as its item data. The box's dialog or page draws it.
class TDlgDrawItem : public core::TBaseObject
{
public:
    explicit TDlgDrawItem(bool mixed = false) : Mixed(mixed) {}

    virtual void Draw(graphics::TDCPort& port, const gui::DRAWITEMSTRUCT& item);
    /// The background is drawn, and pen and font have the colour of the text.
    virtual void DrawContents(graphics::TDCPort& /*port*/, const TRect& /*rect*/) {}

    const bool Mixed; ///< shows "Mixed" in place of its contents
};

/// Draws one line of text, centred between the top and the bottom of an entry. `alignment` is the horizontal one.
void DrawEntryText(graphics::TDCPort& port, const TRect& rect, std::string_view text,
                   std::uint8_t alignment = graphics::AlignLeft);
/// Draws a sample line of that thickness in the pen's colour, and the label in a column `labelChars` wide at the right.
void DrawWidthEntry(graphics::TDCPort& port, const TRect& rect, int thickness, std::string_view label, int labelChars);

/// A box that owns its draw items. It is owner-drawn and unsorted, whatever its placeholder was.
template <class Base>
class TDrawItemBox : public Base
{
public:
    void InitWindow() override
    {
        Base::InitWindow();
        FillList();
    }

    /// The entry appears with the next `FillList`.
    TDlgDrawItem& AddItem(std::unique_ptr<TDlgDrawItem> item) { return *DrawItems.emplace_back(std::move(item)); }

    /// Frees the item, and takes its entry out at once.
    void RemoveItem(const TDlgDrawItem* item)
    {
        this->DeleteItem(IndexOfItem(item));
        std::erase_if(DrawItems, [item](const auto& owned) { return owned.get() == item; });
    }

    void RemoveAllItems()
    {
        this->ClearItems();
        DrawItems.clear();
    }

    /// Lists the items anew; the selected one stays selected.
    void FillList()
    {
        const TDlgDrawItem* selected = ItemAt(this->ItemIndex());
        this->ClearItems();
        for (const auto& item : DrawItems)
            Base::AddItem(EntryText(*item), gui::ToParam(item.get()));
        this->SetItemIndex(IndexOfItem(selected));
    }

    /// Null where the list has no entry.
    template <class Item = TDlgDrawItem>
    Item* ItemAt(int index) const
    {
        return static_cast<Item*>(gui::PointerFromParam<TDlgDrawItem>(this->ItemData(index)));
    }

    /// -1 for an item that is not listed.
    int IndexOfItem(const TDlgDrawItem* item) const
    {
        for (int index = 0; index < this->Count(); ++index)
            if (ItemAt(index) == item)
                return index;
        return -1;
    }

    /// Whoever frees an item here fills the list again before anything is painted.
    std::vector<std::unique_ptr<TDlgDrawItem>> DrawItems;

protected:
    template <typename... Arguments>
    explicit TDrawItemBox(Arguments... arguments) : Base(window::CreateForItem, arguments...)
    {
        this->SetSorted(false);
        this->SetOwnerDraw(gui::TOwnerDraw::Fixed);
    }

    /// What an edit field shows for the item, and what typed letters search for.
    virtual std::string EntryText(const TDlgDrawItem&) const { return " "; }
};

class TPDComboBox : public TDrawItemBox<window::TOWLComboBox>
{
public:
    TPDComboBox(gui::TControl* parent, int id);
};

class TPDListBox : public TDrawItemBox<window::TOWLListBox>
{
public:
    TPDListBox(gui::TControl* parent, int id) : TDrawItemBox(parent, id) {}
};

} // namespace qor::controls
