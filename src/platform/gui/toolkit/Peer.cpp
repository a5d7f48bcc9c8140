#include "platform/gui/toolkit/Peer.h"

#include "platform/gui/drawing/QtDrawing.h"
#include "platform/gui/toolkit/ControlAccess.h"
#include "platform/gui/toolkit/Toolkit.h"

#include <QApplication>
#include <QScopedValueRollback>

#include <unordered_map>

namespace qor::gui {
namespace {

struct TWidgetTable : std::unordered_map<const QObject*, HWND>
{};

} // namespace

TPeer::TPeer(std::unique_ptr<QWidget> widget) : m_widget(widget.release()) {}

TPeer::~TPeer()
{
    if (!m_widget)
        return;
    Updating = true;
    Immortal<TWidgetTable>().erase(m_widget);
    m_widget->hide();
    m_widget->deleteLater();
}

void TPeer::Attach(HWND window, const TCreateParams& params, TPeer* parent)
{
    m_window = window;
    Params = params;
    Immortal<TWidgetTable>()[m_widget] = window;
    if (parent)
        m_widget->setParent(&parent->Client());
    m_widget->hide();
    if (!m_widget->testAttribute(Qt::WA_SetCursor))
        m_widget->setCursor(Qt::ArrowCursor);

    // The forms decide where the focus goes; Qt only shows it.
    m_widget->setFocusPolicy(Qt::NoFocus);
    Updating = false;
}

bool TPeer::HasCaption() const
{
    return m_widget->isWindow() && (Params.Style & WS_CAPTION) == WS_CAPTION;
}

QMargins TPeer::OuterMargins() const
{
    return HasCaption() ? QMargins(FrameWidth, FrameWidth + CaptionHeight, FrameWidth, FrameWidth) : QMargins();
}

void TPeer::Place(const TRect& bounds)
{
    QRect rect = QtRect(bounds).marginsRemoved(OuterMargins());
    const int least = m_widget->isWindow() ? 1 : 0;
    rect.setSize(rect.size().expandedTo({least, least}));
    if (m_widget->isWindow() && !IsSizeable())
        m_widget->setFixedSize(rect.size());
    m_widget->setGeometry(rect);
}

void TPeer::SetAppearance(const TFont& font, std::optional<COLORREF> color)
{
    const QScopedValueRollback quiet(Updating, true);
    QPalette palette = QApplication::palette();
    for (const auto group : {QPalette::Active, QPalette::Inactive}) {
        for (const auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText})
            palette.setColor(group, role, QtColor(font.Color));
        if (color)
            palette.setColor(group, BackgroundRole, QtColor(*color));
    }
    m_widget->setPalette(palette);
    m_widget->setAutoFillBackground(color && BackgroundRole == QPalette::Window);
    m_widget->setFont(ToQFont(font.Handle()));
}

TPeer* PeerOf(HWND window)
{
    const TControl* control = FindControl(window);
    return control ? TControlAccess::Peer(*control) : nullptr;
}

HWND WindowOfWidget(const QObject* widget)
{
    const auto& table = Immortal<TWidgetTable>();
    for (; widget && widget->isWidgetType(); widget = widget->parent()) {
        if (const auto found = table.find(widget); found != table.end())
            return found->second;
        if (static_cast<const QWidget*>(widget)->isWindow())
            break;
    }
    return {};
}

} // namespace qor::gui
