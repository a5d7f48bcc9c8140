#pragma once

#include "platform/gui/TextControls.h"

namespace qor::gui {

enum class TOwnerDraw
{
    None,
    Fixed,
    Variable
};

/// The items of a list or combo box. An index outside the list is ignored, or gives an empty answer.
///
/// Owner-drawn items are measured and drawn by the parent (WM_MEASUREITEM, WM_DRAWITEM), whose default handling runs
/// the control's own MeasureItem and DrawItem.
class TListControl : public TControl
{
public:
    explicit TListControl(TComponent* owner = nullptr);
    void Dispatch(TMessage& message) override;

    int Count() const { return static_cast<int>(m_items.size()); }
    std::string Item(int index) const;
    void SetItem(int index, std::string_view text);
    LPARAM ItemData(int index) const;
    void SetItemData(int index, LPARAM data);

    /// Answers the index, which in a sorted list is the item's place.
    int AddItem(std::string_view text, LPARAM data = 0);
    void InsertItem(int index, std::string_view text, LPARAM data = 0);
    void DeleteItem(int index);
    void ClearItems();

    /// Both ignore case and answer -1 for none. FindPrefix starts behind `after` and wraps round.
    int IndexOf(std::string_view text) const;
    int FindPrefix(std::string_view prefix, int after = -1) const;

    /// -1 for none. Setting it notifies nobody.
    int ItemIndex() const { return m_itemIndex; }
    virtual void SetItemIndex(int index);

    bool Sorted() const { return m_sorted; }
    void SetSorted(bool sorted);
    TOwnerDraw OwnerDraw() const { return m_ownerDraw; }
    void SetOwnerDraw(TOwnerDraw ownerDraw) { SetProperty(m_ownerDraw, ownerDraw); }

    /// That of the font until it is set; once set, fixed items are no longer measured.
    int ItemHeight() const;
    void SetItemHeight(int height) { SetProperty(m_itemHeight, height); }

    std::function<void(const DRAWITEMSTRUCT&)> OnDrawItem;

protected:
    struct TItem
    {
        std::string Text;
        LPARAM Data = 0;
        bool Selected = false;
        bool Checked = false;
    };

    virtual void DrawItem(const DRAWITEMSTRUCT& item);
    virtual void MeasureItem(MEASUREITEMSTRUCT& /*item*/) {}

    bool HasItem(int index) const { return index >= 0 && index < Count(); }
    std::vector<TItem>& Items() { return m_items; }
    const std::vector<TItem>& Items() const { return m_items; }
    void StoreItemIndex(int index) { m_itemIndex = index; }

private:
    friend class TItemModel;

    std::vector<TItem> m_items;
    TOwnerDraw m_ownerDraw = TOwnerDraw::None;
    int m_itemIndex = -1;
    int m_itemHeight = 0;
    bool m_sorted = false;
};

/// LBN_SELCHANGE becomes OnClick and LBN_DBLCLK OnDblClick.
class TListBox : public TListControl
{
public:
    explicit TListBox(TComponent* owner = nullptr);
    void Dispatch(TMessage& message) override;

    bool MultiSelect() const { return m_multiSelect; }
    void SetMultiSelect(bool multiSelect) { SetProperty(m_multiSelect, multiSelect); }
    bool ExtendedSelect() const { return m_extendedSelect; }
    void SetExtendedSelect(bool extended) { SetProperty(m_extendedSelect, extended); }
    int Columns() const { return m_columns; }
    void SetColumns(int columns) { SetProperty(m_columns, columns); }

    bool Selected(int index) const;
    void SetSelected(int index, bool selected);
    std::vector<int> SelectedIndexes() const;

    int TopIndex() const;
    void SetTopIndex(int index);
    TRect ItemRect(int index) const;

    /// -1 where there is no item.
    int ItemAtPos(TPoint point) const;

    // The list scrolls by whole items, and tabs have a fixed width, whatever these two say.
    bool IntegralHeight = false;
    int TabWidth = 0;

protected:
    void CreateParams(TCreateParams& params) override;
    std::unique_ptr<TPeer> MakePeer(const TCreateParams& params) override;
    void UpdatePeer() override;

private:
    void SelectionEdited();

    int m_columns = 0;
    bool m_multiSelect = false;
    bool m_extendedSelect = true;
};

class TCheckListBox : public TListBox
{
public:
    using TListBox::TListBox;

    bool Checked(int index) const;
    void SetChecked(int index, bool checked);

    TNotifyEvent OnClickCheck;
};

enum class TComboStyle
{
    DropDown,
    Simple,
    DropDownList
};

/// The height of a drop-down box is that of its field, whatever bounds it is given; the simple style keeps its list
/// open below the field. An edit field shows the text of an owner-drawn item.
class TComboBox : public TListControl
{
public:
    explicit TComboBox(TComponent* owner = nullptr);
    void Dispatch(TMessage& message) override;
    void SetBoundsRect(const TRect& bounds) override;
    void SetItemIndex(int index) override;

    TComboStyle ComboStyle() const { return m_style; }
    void SetComboStyle(TComboStyle style);
    TCharCase CharCase() const { return m_charCase; }
    void SetCharCase(TCharCase charCase) { SetProperty(m_charCase, charCase); }
    int MaxLength() const { return m_maxLength; }
    void SetMaxLength(int length) { SetProperty(m_maxLength, length); }
    void SetDropDownCount(int count) { SetProperty(m_dropDownCount, count); }

    bool DroppedDown() const;
    void SetDroppedDown(bool dropped);

    int SelStart() const;
    int SelLength() const;
    void Select(int start, int length);
    void SelectAll();

    /// After the user has typed or picked; a pick runs OnClick first.
    TNotifyEvent OnChange;
    TNotifyEvent OnDropDown;

protected:
    std::unique_ptr<TPeer> MakePeer(const TCreateParams& params) override;
    void UpdatePeer() override;
    virtual void Change();

private:
    bool HasEditField() const;
    void HandleCommand(int code);
    void ItemPicked(int index);
    void TextEdited(std::string text);

    TComboStyle m_style = TComboStyle::DropDown;
    TCharCase m_charCase = TCharCase::Normal;
    int m_maxLength = 0;
    int m_dropDownCount = 16;
    int m_fullHeight = 0;
};

} // namespace qor::gui
