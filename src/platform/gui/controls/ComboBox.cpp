#include "platform/gui/ListControls.h"

#include "platform/gui/MessageQueue.h"
#include "platform/gui/drawing/Fonts.h"
#include "platform/gui/toolkit/ItemViews.h"
#include "platform/gui/toolkit/OwnerDraw.h"
#include "platform/gui/toolkit/Peer.h"
#include "platform/gui/toolkit/TextWidgets.h"

#include <QComboBox>
#include <QKeyEvent>
#include <QLineEdit>
#include <QListView>
#include <QScrollBar>
#include <QStylePainter>

namespace qor::gui {
namespace {

constexpr int FieldHeight = 21;

class TDropWidget : public QComboBox
{
public:
    std::function<void(int code)> OnNotify;

    /// The parent may fill the list first.
    void showPopup() override
    {
        DeferFor(Model().Window(), [self = QPointer(this)] {
            self->OnNotify(CBN_DROPDOWN);
            if (self)
                self->Drop();
        });
    }

    void hidePopup() override
    {
        if (view()->isVisible())
            DeferFor(Model().Window(), [this] { OnNotify(CBN_CLOSEUP); });
        QComboBox::hidePopup();
    }

protected:
    void paintEvent(QPaintEvent* event) override
    {
        if (!Model().IsOwnerDrawn() || isEditable())
            return QComboBox::paintEvent(event);
        QStylePainter painter(this);
        QStyleOptionComboBox option;
        initStyleOption(&option);
        painter.drawComplexControl(QStyle::CC_ComboBox, option);

        constexpr int Inset = 3;
        const QRect arrow = style()->subControlRect(QStyle::CC_ComboBox, &option, QStyle::SC_ComboBoxArrow, this);
        DRAWITEMSTRUCT item = Model().DrawRecord(currentIndex());
        item.ItemState = ODS_COMBOBOXEDIT | (hasFocus() ? ODS_FOCUS : 0);
        item.Rect = {Inset, Inset, arrow.left(), height() - Inset};
        PaintOwnerDrawn(Model().Window(), item, painter);
    }

private:
    const TItemModel& Model() const { return static_cast<const TItemModel&>(*model()); }

    /// The list grows to show its texts whole.
    void Drop()
    {
        constexpr int Widest = 500;
        if (!Model().IsOwnerDrawn())
            view()->setMinimumWidth(
                std::min(view()->sizeHintForColumn(0) + view()->verticalScrollBar()->sizeHint().width(), Widest));
        QComboBox::showPopup();
    }
};

/// An edit field over a list that is always open.
class TSimpleWidget : public QWidget
{
public:
    TSimpleWidget() : Line(AddWidget<QLineEdit>(this)), List(AddWidget<QListView>(this))
    {
        Line.setFocusPolicy(Qt::NoFocus);
        List.setFocusPolicy(Qt::NoFocus);
        setFocusProxy(&Line);
    }

    QLineEdit& Line;
    QListView& List;

protected:
    void resizeEvent(QResizeEvent*) override
    {
        Line.setGeometry(0, 0, width(), FieldHeight);
        List.setGeometry(0, FieldHeight + 1, width(), height() - FieldHeight - 1);
    }

    void keyPressEvent(QKeyEvent* event) override
    {
        const int key = event->key();
        const bool moves = key == Qt::Key_Up || key == Qt::Key_Down || key == Qt::Key_PageUp || key == Qt::Key_PageDown;
        (moves ? static_cast<QObject&>(List) : Line).event(event);
    }
};

TDropWidget* DropWidget(const TPeer* peer)
{
    return peer ? dynamic_cast<TDropWidget*>(&peer->Widget()) : nullptr;
}

QLineEdit* LineWidget(const TPeer* peer)
{
    if (const TDropWidget* drop = DropWidget(peer))
        return drop->lineEdit();
    return peer ? &peer->As<TSimpleWidget>().Line : nullptr;
}

} // namespace

TComboBox::TComboBox(TComponent* owner) : TListControl(owner)
{
    TComboBox::SetBoundsRect({0, 0, 145, FieldHeight});
}

void TComboBox::Dispatch(TMessage& message)
{
    switch (message.Msg) {
    case WM_SETFOCUS:
        if (GetKeyState(VK_LBUTTON) >= 0)
            SelectAll();
        return NotifyCommand(CBN_SETFOCUS);
    case WM_KILLFOCUS:
        return NotifyCommand(CBN_KILLFOCUS);
    case CN_COMMAND:
        return HandleCommand(HIWORD(message.WParam));
    case CM_TEXTCHANGED:
        if (Text() != Item(ItemIndex()))
            TListControl::SetItemIndex(HasEditField() ? -1 : IndexOf(Text()));
        return;
    default:
        TListControl::Dispatch(message);
    }
}

void TComboBox::HandleCommand(int code)
{
    if (code == CBN_SELCHANGE)
        Click();
    if (code == CBN_SELCHANGE || code == CBN_EDITCHANGE)
        Change();
    if (code == CBN_DROPDOWN && OnDropDown)
        OnDropDown();
}

void TComboBox::Change()
{
    if (OnChange)
        OnChange();
}

void TComboBox::SetBoundsRect(const TRect& bounds)
{
    if (bounds.Height() != Height())
        m_fullHeight = bounds.Height();
    TListControl::SetBoundsRect(
        TRect::At(bounds.TopLeft(), {bounds.Width(), m_style == TComboStyle::Simple ? bounds.Height() : FieldHeight}));
}

void TComboBox::SetItemIndex(int index)
{
    if (HasItem(index) || ItemIndex() >= 0)
        StoreText(Item(index));
    StoreItemIndex(HasItem(index) ? index : -1);
    PropertyChanged();
}

void TComboBox::SetComboStyle(TComboStyle style)
{
    if (std::exchange(m_style, style) == style)
        return;
    SetSize({Width(), m_fullHeight});
    RecreateWnd();
}

bool TComboBox::HasEditField() const
{
    return m_style != TComboStyle::DropDownList;
}

bool TComboBox::DroppedDown() const
{
    const TDropWidget* drop = DropWidget(Peer());
    return drop && drop->view()->isVisible();
}

void TComboBox::SetDroppedDown(bool dropped)
{
    if (TDropWidget* drop = DropWidget(Peer()))
        dropped ? drop->showPopup() : drop->hidePopup();
}

int TComboBox::SelStart() const
{
    return LineWidget(Peer()) ? SelectionStart(*LineWidget(Peer())) : 0;
}

int TComboBox::SelLength() const
{
    return LineWidget(Peer()) ? LineWidget(Peer())->selectionLength() : 0;
}

void TComboBox::Select(int start, int length)
{
    if (QLineEdit* line = LineWidget(Peer())) {
        line->setCursorPosition(start);
        line->setSelection(line->cursorPosition(), length);
    }
}

void TComboBox::SelectAll()
{
    Select(0, static_cast<int>(Text().size()));
}

void TComboBox::ItemPicked(int index)
{
    SetItemIndex(index);
    SelectAll();
    Peer()->Defer([this] { NotifyCommand(CBN_SELCHANGE); });
}

void TComboBox::TextEdited(std::string text)
{
    StoreText(std::move(text));
    StoreItemIndex(-1);
    Peer()->Defer([this] { NotifyCommand(CBN_EDITCHANGE); });
}

std::unique_ptr<TPeer> TComboBox::MakePeer(const TCreateParams&)
{
    auto peer = m_style == TComboStyle::Simple ? TPeer::Around<TSimpleWidget>() : TPeer::Around<TDropWidget>();
    auto& model = AddWidget<TItemModel>(ExistingHandle(), &peer->Widget());
    peer->TakesFocus = true;
    peer->BackgroundRole = QPalette::Base;
    if (TDropWidget* drop = DropWidget(peer.get())) {
        auto& view = AddWidget<QListView>();
        drop->setModel(&model);
        drop->setView(&view);
        drop->setEditable(HasEditField());
        drop->setInsertPolicy(QComboBox::NoInsert);
        drop->OnNotify = [this](int code) { NotifyCommand(code); };
        if (HasEditField())
            drop->setCompleter(nullptr);
        model.Serve(view);
        peer->Connect(*drop, &QComboBox::activated, [this, drop] { ItemPicked(drop->currentIndex()); });
    } else {
        QListView& view = peer->As<TSimpleWidget>().List;
        view.setModel(&model);
        model.Serve(view);
        peer->Connect(*view.selectionModel(), &QItemSelectionModel::currentChanged,
                      [this, &view] { ItemPicked(view.currentIndex().row()); });
    }
    if (QLineEdit* line = LineWidget(peer.get()))
        peer->Connect(*line, &QLineEdit::textEdited, [this, line] { TextEdited(TakeTypedText(*line, m_charCase)); });
    return peer;
}

void TComboBox::UpdatePeer()
{
    if (TDropWidget* drop = DropWidget(Peer())) {
        static_cast<TItemModel*>(drop->model())->Refresh();
        drop->setMaxVisibleItems(m_dropDownCount);
        if (drop->currentIndex() != ItemIndex())
            drop->setCurrentIndex(ItemIndex());
    } else {
        QListView& view = Peer()->As<TSimpleWidget>().List;
        static_cast<TItemModel*>(view.model())->Refresh();
        view.setCurrentIndex(view.model()->index(ItemIndex(), 0));
    }
    if (QLineEdit* line = LineWidget(Peer()))
        ShowLineText(*line, Text(), m_maxLength);
}

} // namespace qor::gui
