#include "platform/gui/toolkit/CanvasPeer.h"

#include "platform/gui/MessageQueue.h"
#include "platform/gui/drawing/Surface.h"
#include "platform/gui/toolkit/ControlAccess.h"
#include "platform/gui/toolkit/MenuWidgets.h"
#include "platform/gui/toolkit/ScrollWidget.h"
#include "platform/gui/toolkit/Toolkit.h"

#include <QPaintEvent>
#include <QPainter>

namespace qor::gui {
namespace {

class TFrameWidget : public QWidget
{
public:
    bool Bordered = false;

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter painter(this);
        painter.fillRect(rect(), QtColor(GetSysColor(Bordered ? COLOR_BTNSHADOW : COLOR_BTNFACE)));
        if (Bordered)
            painter.fillRect(rect().adjusted(1, 1, -1, -1), QtColor(GetSysColor(COLOR_BTNFACE)));
    }
};

class TSurfaceWidget : public QWidget
{
public:
    TSurfaceWidget(QWidget* parent, std::shared_ptr<TSurface> surface) : QWidget(parent), m_surface(std::move(surface))
    {
        setAttribute(Qt::WA_OpaquePaintEvent);
        setAttribute(Qt::WA_InputMethodEnabled);
        setMouseTracking(true);
    }

protected:
    void paintEvent(QPaintEvent* event) override
    {
        QPainter painter(this);
        for (const QRect& rect : event->region())
            m_surface->CopyTo(painter, rect);

        // The window has come to a screen of another resolution.
        if (const HWND window = WindowOfWidget(this); m_surface->PixelRatio() != devicePixelRatio())
            DeferFor(window, [window] { CoverVisibleAreas(*FindControl(window)); });
    }

private:
    std::shared_ptr<TSurface> m_surface;
};

/// What the parents leave of a widget. Windows that lie over it do not count, so that its pixels survive them.
QRect VisibleRect(const QWidget& widget)
{
    QRect rect = widget.rect();
    QPoint offset;
    for (const QWidget* inner = &widget; !inner->isWindow(); inner = inner->parentWidget()) {
        offset += inner->pos();
        rect &= inner->parentWidget()->rect().translated(-offset);
    }
    return rect;
}

} // namespace

TCanvasPeer::TCanvasPeer() : TPeer(std::make_unique<TFrameWidget>()), m_surface(std::make_shared<TSurface>())
{
    m_client = &AddWidget<TSurfaceWidget>(&Widget(), m_surface);
    m_surface->OnChanged = [this] {
        QMetaObject::invokeMethod(
            &Context, [this] { Present(); }, Qt::QueuedConnection);
    };
}

TCanvasPeer::~TCanvasPeer()
{
    m_surface->OnChanged = [] {};
}

int TCanvasPeer::BorderWidth() const
{
    const bool framed = (Params.Style & (WS_CAPTION | WS_THICKFRAME)) || (Params.ExStyle & WS_EX_CLIENTEDGE);
    return framed && !HasCaption() ? 1 : 0;
}

QMargins TCanvasPeer::ClientMargins() const
{
    return OuterMargins() + BorderWidth() +
           QMargins(0, m_menuBar ? MenuBarHeight : 0, ShowsScrollBar(SB_VERT) ? ScrollBarWidth : 0,
                    ShowsScrollBar(SB_HORZ) ? ScrollBarWidth : 0);
}

void TCanvasPeer::Arrange(TSize windowSize)
{
    const QMargins margins = ClientMargins();
    const QPoint origin(margins.left() - OuterMargins().left(), margins.top() - OuterMargins().top());
    const QRect client(origin, QSize(windowSize.Width, windowSize.Height).shrunkBy(margins).expandedTo({0, 0}));
    m_client->setGeometry(client);
    As<TFrameWidget>().Bordered = BorderWidth() > 0;
    if (m_menuBar)
        m_menuBar->setGeometry(BorderWidth(), BorderWidth(), windowSize.Width - 2 * margins.left(), MenuBarHeight);

    const QRect places[] = {{client.left(), client.bottom() + 1, client.width(), ScrollBarWidth},
                            {client.right() + 1, client.top(), ScrollBarWidth, client.height()}};
    for (const int bar : {SB_HORZ, SB_VERT}) {
        if (TScrollWidget* widget = m_scrollBars[bar]) {
            widget->setGeometry(places[bar]);
            widget->setVisible(ShowsScrollBar(bar));
        }
    }
}

void TCanvasPeer::CoverVisibleArea(bool showing, COLORREF background)
{
    const QRect area = showing ? VisibleRect(Client()) : QRect();
    if (area == m_surface->Area() && m_surface->PixelRatio() == Client().devicePixelRatio())
        return;
    const QRegion uncovered = m_surface->Cover(area, Client().devicePixelRatio(), QtColor(background));
    Validate(m_invalid - area);
    Invalidate(uncovered, true);
}

void TCanvasPeer::Invalidate(const QRegion& region, bool erase)
{
    const QRegion seen = region & m_surface->Area();
    if (seen.isEmpty())
        return;
    m_invalid += seen;
    m_erase |= erase;
    RequestPaint(Window());
}

void TCanvasPeer::Validate(const QRegion& region)
{
    m_invalid -= region;
    if (!m_invalid.isEmpty())
        return;
    m_erase = false;
    CancelPaint(Window());
}

void TCanvasPeer::Present()
{
    m_client->update(m_surface->TakeChanged());
}

void TCanvasPeer::SetMenu(std::uint32_t menu)
{
    const bool hadMenu = m_menuBar;
    const TSize oldSize = GetClientRect(Window()).Size();
    if (menu && !m_menuBar)
        m_menuBar = &AddWidget<TMenuBarWidget>(Window(), &Widget());
    if (!m_menuBar)
        return;
    m_menuBar->SetMenu(menu);
    m_menuBar->setVisible(menu != 0);
    if (!menu)
        std::exchange(m_menuBar, nullptr)->deleteLater();
    if (hadMenu != (menu != 0))
        FrameChanged(oldSize);
}

bool TCanvasPeer::ShowsScrollBar(int bar) const
{
    return LastPosition(m_scrollInfo[bar]) > m_scrollInfo[bar].Min;
}

SCROLLINFO TCanvasPeer::ScrollInfo(int bar) const
{
    SCROLLINFO info = m_scrollInfo[bar];
    info.TrackPos = m_scrollBars[bar] ? m_scrollBars[bar]->TrackPosition() : info.Pos;
    return info;
}

void TCanvasPeer::SetScrollInfo(int bar, const SCROLLINFO& info)
{
    const bool showed = ShowsScrollBar(bar);
    const TSize oldSize = GetClientRect(Window()).Size();
    m_scrollInfo[bar] = info;
    m_scrollInfo[bar].Pos = std::clamp(info.Pos, info.Min, LastPosition(info));

    TScrollWidget*& widget = m_scrollBars[bar];
    if (!widget && ShowsScrollBar(bar)) {
        widget = &AddWidget<TScrollWidget>(Window(), [window = Window(), bar](int code, int position) {
            SendMessage(window, bar == SB_HORZ ? WM_HSCROLL : WM_VSCROLL, MAKEWPARAM(code, position));
        });
        widget->setOrientation(bar == SB_HORZ ? Qt::Horizontal : Qt::Vertical);
        widget->setParent(&Widget());
    }
    if (widget)
        widget->SetInfo(m_scrollInfo[bar]);
    if (showed != ShowsScrollBar(bar))
        FrameChanged(oldSize);
}

void TCanvasPeer::FrameChanged(TSize oldClientSize)
{
    TControlAccess::ClientAreaChanged(*FindControl(Window()), oldClientSize);
}

TCanvasPeer* CanvasOf(HWND window)
{
    TPeer* peer = PeerOf(window);
    return peer ? peer->AsCanvas() : nullptr;
}

void CoverVisibleAreas(const TControl& control)
{
    if (TCanvasPeer* canvas = CanvasOf(control.ExistingHandle()))
        canvas->CoverVisibleArea(control.Showing(), control.Color());
    for (const TControl* child : control.Controls())
        CoverVisibleAreas(*child);
}

} // namespace qor::gui
