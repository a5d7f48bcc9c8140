#pragma once

#include "platform/gui/Screen.h"

#include <memory>
#include <string_view>

namespace qor::gui {

/// An icon in the notification area. A click posts the window the message, with WM_LBUTTONDOWN, WM_LBUTTONDBLCLK or
/// WM_RBUTTONDOWN in LParam.
class TTrayIcon
{
public:
    TTrayIcon(HWND window, unsigned message, HICON icon, std::string_view tip);
    ~TTrayIcon();

private:
    struct TState;
    std::unique_ptr<TState> m_state;
};

} // namespace qor::gui
