#pragma once

#include "platform/gui/ListControls.h"

#include <QAbstractListModel>

class QListView;

namespace qor::gui {

/// The items of a list or combo box, as Qt's views read them.
class TItemModel : public QAbstractListModel
{
public:
    TItemModel(HWND window, QObject* parent) : QAbstractListModel(parent), m_window(window) {}

    /// Tells the views that the items may have changed.
    void Refresh();

    /// Has the view draw owner-drawn items through the control.
    void Serve(QListView& view);

    /// The record for drawing an item, without its place and state.
    DRAWITEMSTRUCT DrawRecord(int row) const;
    int RowHeight(int row) const;
    bool IsOwnerDrawn() const;
    HWND Window() const { return m_window; }

    int rowCount(const QModelIndex& parent = {}) const override { return parent.isValid() ? 0 : m_rows; }
    QVariant data(const QModelIndex& index, int role) const override;
    bool setData(const QModelIndex& index, const QVariant& value, int role) override;
    Qt::ItemFlags flags(const QModelIndex& index) const override;

private:
    HWND m_window;
    int m_rows = 0;
};

} // namespace qor::gui
