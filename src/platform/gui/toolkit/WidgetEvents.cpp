#include "platform/gui/toolkit/WidgetEvents.h"

#include "platform/gui/Help.h"
#include "platform/gui/Menus.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Window.h"
#include "platform/gui/toolkit/ControlAccess.h"
#include "platform/gui/toolkit/Peer.h"
#include "platform/gui/toolkit/TopLevel.h"

#include <QDropEvent>
#include <QHelpEvent>
#include <QMimeData>
#include <QToolTip>

namespace qor::gui {
namespace {

void RequestClose(HWND window)
{
    auto* form = FindControlAs<TForm>(window);
    const TMenuItem* close = form ? form->SystemMenu().FindCommand(SC_CLOSE) : nullptr;
    if (IsWindowEnabled(window) && (!form || (close && close->Enabled)))
        PostMessage(window, WM_SYSCOMMAND, SC_CLOSE);
}

bool ShowsHints(const TControl* control)
{
    return control && (control->ShowHint || ShowsHints(control->Parent()));
}

/// Rich text, so that the suite's text is never taken for markup.
QString HintMarkup(std::string_view text)
{
    return "<p style='white-space:pre'>" + QtText(text).toHtmlEscaped() + "</p>";
}

void ShowHint(HWND window, const QHelpEvent& event)
{
    const TControl& control = *FindControl(window);
    QWidget& client = PeerOf(window)->Client();
    THintInfo hint{control.Hint, SuitePoint(client.mapFromGlobal(event.globalPos())), control.ClientRect()};
    // A pop-up holds the capture all the while that it is open.
    const bool mouseIsFree = !GetCapture() || (GetCapture() == window && !control.Parent());
    const bool wanted = ShowsHints(&control) && mouseIsFree && IsWindowEnabled(GetTopLevelWindow(window));
    if (wanted && SendMessage(window, CM_HINTSHOW, 0, ToParam(&hint)) == 0 && !hint.Text.empty())
        QToolTip::showText(event.globalPos(), HintMarkup(hint.Text), &client, QtRect(hint.CursorRect));
    else
        QToolTip::hideText();
}

bool HandleDrop(HWND window, QDropEvent& event)
{
    TDroppedFiles files{
        {}, SuitePoint(PeerOf(window)->Client().mapFrom(&PeerOf(window)->Widget(), event.position().toPoint()))};
    for (const QUrl& url : event.mimeData()->urls())
        if (url.isLocalFile())
            files.Paths.push_back(url.toLocalFile().toStdString());
    if (files.Paths.empty() || !IsWindowEnabled(GetTopLevelWindow(window)))
        return false;
    event.setDropAction(Qt::CopyAction);
    event.accept();
    if (event.type() == QEvent::Drop)
        DeferFor(window, [window, files] { SendMessage(window, WM_DROPFILES, ToParam(&files)); });
    return true;
}

} // namespace

bool HandleWidgetEvent(HWND window, QWidget& receiver, QEvent& event)
{
    const bool isWholeWindow = &receiver == &PeerOf(window)->Widget();
    switch (event.type()) {
    case QEvent::Close:
        event.ignore();
        DeferFor(window, [window] { RequestClose(window); });
        return true;
    case QEvent::Move:
    case QEvent::Resize:
    case QEvent::WindowStateChange:
        if (receiver.isWindow() && event.spontaneous())
            DeferFor(window, [window] { FollowWindowManager(window); });
        return false;
    case QEvent::ToolTip:
        ShowHint(window, static_cast<QHelpEvent&>(event));
        return true;
    case QEvent::ContextMenu:
        return !IsWindowEnabled(GetTopLevelWindow(window));
    case QEvent::DragEnter:
    case QEvent::DragMove:
    case QEvent::Drop:
        return isWholeWindow && PeerOf(window)->AcceptsFiles && HandleDrop(window, static_cast<QDropEvent&>(event));
    default:
        return false;
    }
}

void ShowHintWindow(std::string_view text, TPoint point)
{
    EnsureToolkit();
    QToolTip::showText(QtPoint(point), HintMarkup(text));
}

void HideHintWindow()
{
    EnsureToolkit();
    QToolTip::hideText();
}

} // namespace qor::gui
