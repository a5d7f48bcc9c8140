#include "platform/gui/toolkit/OwnerDraw.h"

#include "platform/gui/Control.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/gui/drawing/Surface.h"
#include "platform/gui/toolkit/Convert.h"

namespace qor::gui {

void SendToOwner(HWND window, unsigned message, const void* record)
{
    const TControl* control = FindControl(window);
    if (control && control->Parent())
        SendMessage(control->Parent()->ExistingHandle(), message, control->WindowId(), ToParam(record));
    else
        SendMessage(window, CN_BASE + message, 0, ToParam(record));
}

void PaintOwnerDrawn(HWND window, DRAWITEMSTRUCT item, QPainter& painter)
{
    const TControl* control = FindControl(window);
    if (!control || item.Rect.IsEmpty())
        return;
    const auto surface = std::make_shared<TSurface>();
    surface->Cover(QtRect(item.Rect), painter.device()->devicePixelRatio(), QtColor(control->Color()));
    const TOwned dc{CreateSurfaceDC(surface)};
    SelectObject(dc.Get(), control->Font().Handle());
    item.CtlID = control->WindowId();
    item.Item = window;
    item.DC = dc.Get();
    item.ItemState |= control->Enabled() ? 0 : ODS_DISABLED;
    SendToOwner(window, WM_DRAWITEM, &item);
    surface->CopyTo(painter, QtRect(item.Rect));
}

} // namespace qor::gui
