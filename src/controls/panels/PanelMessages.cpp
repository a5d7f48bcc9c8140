#include "controls/panels/PanelMessages.h"

#include "lib/window/WindowHelpers.h"
#include "platform/gui/Control.h"
#include "platform/gui/MessageQueue.h"

namespace qor::controls {

using namespace gui;

void SendToParent(const TControl& control, unsigned message, WPARAM wParam, LPARAM lParam)
{
    SendMessage(window::ControlHandle(control.Parent()), message, wParam, lParam);
}

void SendNotification(const TControl& control, int code)
{
    SendToParent(control, WM_COMMAND, MAKEWPARAM(control.WindowId(), code), ToParam(control.ExistingHandle()));
}

void PostNotification(const TControl& control, int code)
{
    if (const HWND parent = window::ControlHandle(control.Parent()))
        PostMessage(parent, WM_COMMAND, MAKEWPARAM(control.WindowId(), code), ToParam(control.ExistingHandle()));
}

void ReportEditEvent(const TControl& control, TEditEvent event)
{
    SendToParent(control, WM_VALUEEDITED, control.WindowId(), static_cast<LPARAM>(event));
}

} // namespace qor::controls
