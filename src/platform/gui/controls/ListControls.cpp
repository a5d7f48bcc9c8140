#include "platform/gui/ListControls.h"

#include "platform/gui/drawing/DeviceContext.h"
#include "platform/gui/drawing/Fonts.h"
#include "platform/gui/toolkit/ItemViews.h"
#include "platform/gui/toolkit/Peer.h"

#include <QListView>

#include <algorithm>

namespace qor::gui {
namespace {

constexpr int ItemPadding = 3;

std::string SortKey(std::string_view text)
{
    return system::AnsiLowerCase(text);
}

QListView& ViewOf(const TPeer& peer)
{
    return peer.As<QListView>();
}

QModelIndex IndexIn(const TPeer& peer, int row)
{
    return ViewOf(peer).model()->index(row, 0);
}

} // namespace

TListControl::TListControl(TComponent* owner) : TControl(owner)
{
    TabStop = true;
    SetColor(GetSysColor(COLOR_WINDOW));
}

void TListControl::Dispatch(TMessage& message)
{
    if (message.Msg == WM_GETDLGCODE)
        message.Result = DLGC_WANTARROWS | DLGC_WANTCHARS;
    else if (message.Msg == CN_DRAWITEM)
        DrawItem(*PointerFromParam<DRAWITEMSTRUCT>(message.LParam));
    else if (message.Msg == CN_MEASUREITEM)
        MeasureItem(*PointerFromParam<MEASUREITEMSTRUCT>(message.LParam));
    else
        TControl::Dispatch(message);
}

void TListControl::DrawItem(const DRAWITEMSTRUCT& item)
{
    const bool selected = item.ItemState & ODS_SELECTED;
    const TSavedDC saved(item.DC);
    FillRect(item.DC, item.Rect, selected ? GetSysColor(COLOR_HIGHLIGHT) : Color());
    SetTextColor(item.DC, GetSysColor(selected ? COLOR_HIGHLIGHTTEXT : Enabled() ? COLOR_WINDOWTEXT : COLOR_GRAYTEXT));
    SetBkMode(item.DC, TRANSPARENT);
    if (OnDrawItem)
        OnDrawItem(item);
    else
        DrawText(item.DC, Item(item.ItemID), item.Rect.Inflated(-ItemPadding, 0),
                 DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
}

std::string TListControl::Item(int index) const
{
    return HasItem(index) ? m_items[index].Text : std::string();
}

void TListControl::SetItem(int index, std::string_view text)
{
    if (HasItem(index))
        SetProperty(m_items[index].Text, std::string(text));
}

LPARAM TListControl::ItemData(int index) const
{
    return HasItem(index) ? m_items[index].Data : 0;
}

void TListControl::SetItemData(int index, LPARAM data)
{
    if (HasItem(index))
        SetProperty(m_items[index].Data, data);
}

int TListControl::AddItem(std::string_view text, LPARAM data)
{
    const auto key = [](const TItem& item) { return SortKey(item.Text); };
    const auto place = m_sorted ? std::ranges::upper_bound(m_items, SortKey(text), {}, key) : m_items.end();
    const int index = static_cast<int>(place - m_items.begin());
    InsertItem(index, text, data);
    return index;
}

void TListControl::InsertItem(int index, std::string_view text, LPARAM data)
{
    if (index < 0 || index > Count())
        index = Count();
    m_items.insert(m_items.begin() + index, {std::string(text), data});
    m_itemIndex += m_itemIndex >= index;
    PropertyChanged();
}

void TListControl::DeleteItem(int index)
{
    if (!HasItem(index))
        return;
    if (index == m_itemIndex)
        SetItemIndex(-1);
    m_items.erase(m_items.begin() + index);
    m_itemIndex -= m_itemIndex > index;
    PropertyChanged();
}

void TListControl::ClearItems()
{
    SetItemIndex(-1);
    m_items.clear();
    PropertyChanged();
}

int TListControl::IndexOf(std::string_view text) const
{
    const auto found = std::ranges::find(m_items, SortKey(text), [](const TItem& item) { return SortKey(item.Text); });
    return found == m_items.end() ? -1 : static_cast<int>(found - m_items.begin());
}

int TListControl::FindPrefix(std::string_view prefix, int after) const
{
    const std::string key = SortKey(prefix);
    for (int step = 1; step <= Count() && !key.empty(); ++step)
        if (const int index = (std::max(after, -1) + step) % Count(); SortKey(m_items[index].Text).starts_with(key))
            return index;
    return -1;
}

void TListControl::SetItemIndex(int index)
{
    SetProperty(m_itemIndex, HasItem(index) ? index : -1);
}

void TListControl::SetSorted(bool sorted)
{
    if (std::exchange(m_sorted, sorted) || !sorted || m_items.empty())
        return;
    const std::string current = Item(m_itemIndex);
    std::ranges::stable_sort(m_items, {}, [](const TItem& item) { return SortKey(item.Text); });
    m_itemIndex = m_itemIndex < 0 ? -1 : IndexOf(current);
    PropertyChanged();
}

int TListControl::ItemHeight() const
{
    return m_itemHeight > 0 ? m_itemHeight : GetTextExtent(Font().Handle(), "W").Height + ItemPadding;
}

TListBox::TListBox(TComponent* owner) : TListControl(owner)
{
    SetSize({121, 97});
}

void TListBox::Dispatch(TMessage& message)
{
    if (message.Msg == WM_SETFOCUS || message.Msg == WM_KILLFOCUS)
        NotifyCommand(message.Msg == WM_SETFOCUS ? LBN_SETFOCUS : LBN_KILLFOCUS);
    else if (message.Msg == CN_COMMAND && HIWORD(message.WParam) == LBN_SELCHANGE)
        Click();
    else if (message.Msg == CN_COMMAND && HIWORD(message.WParam) == LBN_DBLCLK && OnDblClick)
        OnDblClick();
    else
        TListControl::Dispatch(message);
}

bool TListBox::Selected(int index) const
{
    return HasItem(index) && (m_multiSelect ? Items()[index].Selected : index == ItemIndex());
}

void TListBox::SetSelected(int index, bool selected)
{
    if (m_multiSelect && HasItem(index))
        SetProperty(Items()[index].Selected, selected);
    else if (HasItem(index) && selected != Selected(index))
        SetItemIndex(selected ? index : -1);
}

std::vector<int> TListBox::SelectedIndexes() const
{
    std::vector<int> indexes;
    for (int index = 0; index < Count(); ++index)
        if (Selected(index))
            indexes.push_back(index);
    return indexes;
}

int TListBox::TopIndex() const
{
    return Peer() ? std::max(ViewOf(*Peer()).indexAt({0, 0}).row(), 0) : 0;
}

void TListBox::SetTopIndex(int index)
{
    Handle();
    ViewOf(*Peer()).scrollTo(IndexIn(*Peer(), index), QAbstractItemView::PositionAtTop);
}

TRect TListBox::ItemRect(int index) const
{
    if (!Peer() || !HasItem(index))
        return {};
    const QListView& view = ViewOf(*Peer());
    return SuiteRect(view.visualRect(IndexIn(*Peer(), index)).translated(view.viewport()->pos()));
}

int TListBox::ItemAtPos(TPoint point) const
{
    return Peer() ? ViewOf(*Peer()).indexAt(QtPoint(point) - ViewOf(*Peer()).viewport()->pos()).row() : -1;
}

void TListBox::CreateParams(TCreateParams& params)
{
    TListControl::CreateParams(params);
    params.ExStyle |= WS_EX_CLIENTEDGE;
}

std::unique_ptr<TPeer> TListBox::MakePeer(const TCreateParams&)
{
    auto peer = TPeer::Around<QListView>();
    QListView& view = ViewOf(*peer);
    auto& model = AddWidget<TItemModel>(ExistingHandle(), &view);
    peer->TakesFocus = true;
    peer->BackgroundRole = QPalette::Base;
    view.setModel(&model);
    model.Serve(view);
    peer->Connect(*view.selectionModel(), &QItemSelectionModel::selectionChanged, [this] { SelectionEdited(); });
    peer->Connect(view, &QListView::doubleClicked, [this] { Peer()->Defer([this] { NotifyCommand(LBN_DBLCLK); }); });
    return peer;
}

void TListBox::SelectionEdited()
{
    const QItemSelectionModel& selection = *ViewOf(*Peer()).selectionModel();
    for (int row = 0; row < Count(); ++row)
        Items()[row].Selected = selection.isRowSelected(row);
    const QModelIndexList rows = selection.selectedRows();
    StoreItemIndex(m_multiSelect ? selection.currentIndex().row() : rows.empty() ? -1 : rows.front().row());
    Peer()->Defer([this] { NotifyCommand(LBN_SELCHANGE); });
}

void TListBox::UpdatePeer()
{
    QListView& view = ViewOf(*Peer());
    static_cast<TItemModel*>(view.model())->Refresh();
    view.setSelectionMode(!m_multiSelect     ? QListView::SingleSelection
                          : m_extendedSelect ? QListView::ExtendedSelection
                                             : QListView::MultiSelection);
    view.setWrapping(m_columns > 0);
    view.setGridSize(m_columns > 0 ? QSize((Width() - 2 * view.frameWidth()) / m_columns - 1, ItemHeight()) : QSize());
    view.setHorizontalScrollBarPolicy(m_columns > 0 ? Qt::ScrollBarAsNeeded : Qt::ScrollBarAlwaysOff);

    QItemSelection selection;
    for (const int row : m_multiSelect ? SelectedIndexes() : std::vector{ItemIndex()})
        selection.select(IndexIn(*Peer(), row), IndexIn(*Peer(), row));
    view.selectionModel()->select(selection, QItemSelectionModel::ClearAndSelect);
    if (ItemIndex() >= 0 && ItemIndex() != view.currentIndex().row())
        view.selectionModel()->setCurrentIndex(IndexIn(*Peer(), ItemIndex()), QItemSelectionModel::NoUpdate);
    view.viewport()->update();
}

bool TCheckListBox::Checked(int index) const
{
    return HasItem(index) && Items()[index].Checked;
}

void TCheckListBox::SetChecked(int index, bool checked)
{
    if (HasItem(index))
        SetProperty(Items()[index].Checked, checked);
}

} // namespace qor::gui
