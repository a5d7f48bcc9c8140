#include "platform/gui/toolkit/MenuWidgets.h"

#include "platform/gui/Form.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/toolkit/CanvasPeer.h"
#include "platform/gui/toolkit/Toolkit.h"
#include "platform/gui/toolkit/TopLevel.h"

#include <QApplication>
#include <QKeyEvent>

#include <set>

namespace qor::gui {
namespace {

struct TMenuBars : std::set<TMenuBarWidget*>
{};

bool IsEnabled(const TMenuItem& item)
{
    return item.Enabled && (!item.Action || item.Action->Enabled);
}

bool OpensMenu(const TMenuItem& item)
{
    return item.Count() > 0 || item.Command == TMenuItem::PopupCommand;
}

void PostChoice(HWND window, TMenuItem& item)
{
    if (item.Command != 0) {
        PostMessage(window, WM_COMMAND, MAKEWPARAM(item.Command, 0));
        return;
    }
    Defer([handle = item.Handle()] {
        if (TMenuItem* chosen = TMenuItem::FromHandle(handle))
            chosen->Click();
    });
}

void ReportHighlight(HWND window, const TMenuItem& item)
{
    const unsigned flags =
        (OpensMenu(item) ? MF_POPUP : 0) | (IsEnabled(item) ? 0 : MF_GRAYED) | (item.Checked ? MF_CHECKED : 0);
    SendMessage(window, WM_MENUSELECT, MAKEWPARAM(item.Command, static_cast<int>(flags)), ToParam(&item));
}

void AddAction(QWidget& host, HWND window, const TMenuItem& item, const TMenuChoice& onChoice)
{
    const bool popup = OpensMenu(item) && !item.IsSeparator();
    QAction& action =
        popup ? *AddWidget<TMenuWidget>(window, item, onChoice, &host).menuAction() : AddWidget<QAction>(&host);
    action.setText(item.IsSeparator() ? QString() : QtText(item.Caption));
    action.setSeparator(item.IsSeparator());
    action.setEnabled(IsEnabled(item));
    action.setCheckable(item.Checked || (item.Action && item.Action->Checked));
    action.setChecked(action.isCheckable());
    if (item.Default) {
        QFont bold = host.font();
        bold.setBold(true);
        action.setFont(bold);
    }
    const auto withItem = [handle = item.Handle()](TMenuChoice call) {
        return [handle, call = std::move(call)] {
            if (TMenuItem* live = TMenuItem::FromHandle(handle))
                call(*live);
        };
    };
    QObject::connect(&action, &QAction::hovered, &host,
                     withItem([window](TMenuItem& live) { ReportHighlight(window, live); }));
    if (!popup)
        QObject::connect(&action, &QAction::triggered, &host, withItem(onChoice));
    host.addAction(&action);
}

void FillActions(QWidget& host, HWND window, const TMenuItem* menu, const TMenuChoice& onChoice)
{
    for (QAction* action : host.actions()) {
        host.removeAction(action);
        (action->parent() == &host ? action : action->parent())->deleteLater();
    }
    if (menu)
        for (const auto& item : menu->Items())
            if (item->Visible)
                AddAction(host, window, *item, onChoice);
}

/// A dialog, for one, can be neither minimised nor maximised.
void EnableWindowStateItems(TForm& form)
{
    const std::uint32_t style = GetWindowStyle(form.Handle());
    const TWindowState state = form.WindowState();
    const std::pair<int, bool> items[] = {{SC_RESTORE, state != TWindowState::Normal},
                                          {SC_MINIMIZE, (style & WS_MINIMIZEBOX) != 0},
                                          {SC_MAXIMIZE, (style & WS_MAXIMIZEBOX) && state != TWindowState::Maximized}};
    for (const auto& [command, enabled] : items)
        if (TMenuItem* item = form.SystemMenu().FindCommand(command))
            item->Enabled = enabled;
}

} // namespace

TMenuWidget::TMenuWidget(HWND window, const TMenuItem& menu, TMenuChoice onChoice, QWidget* parent)
    : QMenu(parent), m_window(window), m_menu(menu.Handle()), m_onChoice(std::move(onChoice))
{
    if (parent)
        connect(this, &QMenu::aboutToShow, this, &TMenuWidget::Fill);
}

void TMenuWidget::Fill()
{
    if (const TMenuItem* menu = TMenuItem::FromHandle(m_menu))
        SendMessage(m_window, WM_INITMENUPOPUP, ToParam(menu), menu->Parent() ? menu->Parent()->IndexOf(*menu) : 0);
    FillActions(*this, m_window, TMenuItem::FromHandle(m_menu), m_onChoice);
}

/// F1 asks for help on the highlighted item.
void TMenuWidget::keyPressEvent(QKeyEvent* event)
{
    if (event->key() != Qt::Key_F1)
        return QMenu::keyPressEvent(event);
    while (QWidget* popup = QApplication::activePopupWidget())
        popup->close();
    PostMessage(m_window, WM_KEYDOWN, VK_F1, 1);
}

TMenuBarWidget::TMenuBarWidget(HWND window, QWidget* parent) : QMenuBar(parent), m_window(window)
{
    Immortal<TMenuBars>().insert(this);
}

TMenuBarWidget::~TMenuBarWidget()
{
    Immortal<TMenuBars>().erase(this);
}

void TMenuBarWidget::SetMenu(std::uint32_t menu)
{
    m_menu = menu;
    Sync();
}

void TMenuBarWidget::Sync()
{
    const TMenuItem* menu = TMenuItem::FromHandle(m_menu);
    std::string wanted;
    if (menu)
        for (const auto& item : menu->Items())
            if (item->Visible)
                wanted += std::to_string(item->Handle()) + (IsEnabled(*item) ? '+' : '-') + item->Caption;
    if (wanted == m_shown || QApplication::activePopupWidget())
        return;
    m_shown = wanted;
    FillActions(*this, m_window, menu, [window = m_window](TMenuItem& item) { PostChoice(window, item); });
}

void TMenuBarWidget::Open(int character)
{
    Sync();
    for (QAction* action : actions()) {
        if (!action->isEnabled() || (character && !IsAccel(character, SuiteText(action->text()))))
            continue;
        if (action->parent() == this)
            return action->trigger();
        setActiveAction(action);
        if (auto* menu = qobject_cast<QMenu*>(action->parent())) {
            QKeyEvent first(QEvent::KeyPress, Qt::Key_Down, Qt::NoModifier);
            QCoreApplication::sendEvent(menu, &first);
        }
        return;
    }
}

void SyncMenuBars()
{
    for (TMenuBarWidget* bar : Immortal<TMenuBars>())
        bar->Sync();
}

void OpenMenuBar(HWND window, int character)
{
    if (const TCanvasPeer* canvas = CanvasOf(window); canvas && canvas->MenuBar())
        canvas->MenuBar()->Open(character);
}

void OpenSystemMenu(HWND window)
{
    auto* form = FindControlAs<TForm>(window);
    if (!form || !(GetWindowStyle(window) & WS_SYSMENU))
        return;
    EnableWindowStateItems(*form);
    if (const int command = TrackPopupMenu(form->SystemMenu(), TPM_RETURNCMD, form->ClientToScreen({}), window))
        PostMessage(window, WM_SYSCOMMAND, command);
}

int TrackPopupMenu(TMenuItem& menu, unsigned flags, TPoint point, HWND window)
{
    EnsureToolkit();
    ReleaseCapture();
    std::uint32_t chosen = 0;
    TMenuWidget widget(window, menu, [&chosen](TMenuItem& item) { chosen = item.Handle(); });
    widget.Fill();
    if (widget.isEmpty())
        return 0;

    const QSize size = widget.sizeHint();
    point.X -= flags & TPM_RIGHTALIGN ? size.width() : flags & TPM_CENTERALIGN ? size.width() / 2 : 0;
    point.Y -= flags & TPM_BOTTOMALIGN ? size.height() : 0;
    widget.popup(QtPoint(point));
    PumpWhile([&widget] { return widget.isVisible(); });

    TMenuItem* item = TMenuItem::FromHandle(chosen);
    if (flags & TPM_RETURNCMD)
        return item ? item->Command : 0;
    if (item && item->Command == 0)
        item->Click();
    else if (item)
        PostChoice(window, *item);
    return 1;
}

} // namespace qor::gui
