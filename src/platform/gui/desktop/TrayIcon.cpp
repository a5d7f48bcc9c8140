#include "platform/gui/TrayIcon.h"

#include "platform/gui/MessageQueue.h"
#include "platform/gui/drawing/QtDrawing.h"
#include "platform/gui/toolkit/Convert.h"

#include <QSystemTrayIcon>

namespace qor::gui {

struct TTrayIcon::TState
{
    QSystemTrayIcon Icon;
};

TTrayIcon::TTrayIcon(HWND window, unsigned message, HICON icon, std::string_view tip)
{
    EnsureToolkit();
    m_state = std::make_unique<TState>();
    QSystemTrayIcon& tray = m_state->Icon;
    tray.setIcon(QPixmap::fromImage(ToQImage(icon)));
    tray.setToolTip(QtText(tip));
    QObject::connect(&tray, &QSystemTrayIcon::activated, [window, message](QSystemTrayIcon::ActivationReason reason) {
        const unsigned click = reason == QSystemTrayIcon::Context       ? WM_RBUTTONDOWN
                               : reason == QSystemTrayIcon::DoubleClick ? WM_LBUTTONDBLCLK
                                                                        : WM_LBUTTONDOWN;
        PostMessage(window, message, 0, click);
    });
    tray.show();
}

TTrayIcon::~TTrayIcon() = default;

} // namespace qor::gui
