#include "platform/gui/toolkit/ItemViews.h"

#include "platform/gui/toolkit/OwnerDraw.h"
#include "platform/gui/toolkit/Peer.h"

#include <QListView>
#include <QStyledItemDelegate>

namespace qor::gui {
namespace {

class TItemDelegate : public QStyledItemDelegate
{
public:
    TItemDelegate(const TItemModel& model, QObject* parent) : QStyledItemDelegate(parent), m_model(model) {}

    void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override
    {
        if (!m_model.IsOwnerDrawn())
            return QStyledItemDelegate::paint(painter, option, index);
        DRAWITEMSTRUCT item = m_model.DrawRecord(index.row());
        item.ItemState = (option.state & QStyle::State_Selected ? ODS_SELECTED : 0) |
                         (option.state & QStyle::State_HasFocus ? ODS_FOCUS : 0);
        item.Rect = SuiteRect(option.rect);
        if (index.data(Qt::CheckStateRole).isValid()) {
            // The check box is the list's own; its owner draws the rest of the row.
            QStyledItemDelegate::paint(painter, option, index);
            QStyleOptionViewItem row = option;
            initStyleOption(&row, index);
            item.Rect.Left = row.widget->style()->subElementRect(QStyle::SE_ItemViewItemText, &row, row.widget).left();
        }
        PaintOwnerDrawn(m_model.Window(), item, *painter);
    }

    QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const override
    {
        return {QStyledItemDelegate::sizeHint(option, index).width(), m_model.RowHeight(index.row())};
    }

private:
    const TItemModel& m_model;
};

int TypeOf(HWND window)
{
    return FindControlAs<TComboBox>(window) ? ODT_COMBOBOX : ODT_LISTBOX;
}

} // namespace

void TItemModel::Refresh()
{
    const int rows = FindControlAs<TListControl>(m_window)->Count();
    if (rows > m_rows) {
        beginInsertRows({}, m_rows, rows - 1);
        m_rows = rows;
        endInsertRows();
    } else if (rows < m_rows) {
        beginRemoveRows({}, rows, m_rows - 1);
        m_rows = rows;
        endRemoveRows();
    }
}

void TItemModel::Serve(QListView& view)
{
    view.setItemDelegate(&AddWidget<TItemDelegate>(*this, &view));
    view.setEditTriggers(QAbstractItemView::NoEditTriggers);
    view.setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    view.setTextElideMode(Qt::ElideRight);
}

bool TItemModel::IsOwnerDrawn() const
{
    const auto* list = FindControlAs<TListControl>(m_window);
    return list && list->OwnerDraw() != TOwnerDraw::None;
}

DRAWITEMSTRUCT TItemModel::DrawRecord(int row) const
{
    const auto* list = FindControlAs<TListControl>(m_window);
    return {.CtlType = TypeOf(m_window), .ItemID = row, .ItemData = list ? list->ItemData(row) : 0};
}

int TItemModel::RowHeight(int row) const
{
    const auto* list = FindControlAs<TListControl>(m_window);
    if (!list)
        return 1;
    MEASUREITEMSTRUCT item{TypeOf(m_window), list->WindowId(), row, list->ItemHeight(), m_window, list->ItemData(row)};
    if (list->OwnerDraw() == TOwnerDraw::Variable ||
        (list->OwnerDraw() == TOwnerDraw::Fixed && list->m_itemHeight == 0))
        SendToOwner(m_window, WM_MEASUREITEM, &item);
    return std::max(item.ItemHeight, 1);
}

QVariant TItemModel::data(const QModelIndex& index, int role) const
{
    const auto* list = FindControlAs<TListControl>(m_window);
    if (list && (role == Qt::DisplayRole || role == Qt::EditRole))
        return QtText(list->Item(index.row()));
    if (const auto* checks = dynamic_cast<const TCheckListBox*>(list); checks && role == Qt::CheckStateRole)
        return checks->Checked(index.row()) ? Qt::Checked : Qt::Unchecked;
    return {};
}

bool TItemModel::setData(const QModelIndex& index, const QVariant& value, int role)
{
    auto* checks = FindControlAs<TCheckListBox>(m_window);
    if (!checks || role != Qt::CheckStateRole)
        return false;
    checks->SetChecked(index.row(), value.toInt() == Qt::Checked);
    if (checks->OnClickCheck)
        DeferFor(m_window, checks->OnClickCheck);
    return true;
}

Qt::ItemFlags TItemModel::flags(const QModelIndex& index) const
{
    return QAbstractListModel::flags(index) | Qt::ItemIsUserCheckable;
}

} // namespace qor::gui
