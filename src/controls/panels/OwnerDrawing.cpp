#include "controls/panels/OwnerDrawing.h"

#include "lib/window/HandlerTable.h"
#include "platform/gui/Buttons.h"
#include "platform/gui/TextControls.h"
#include "platform/gui/Window.h"

namespace qor::controls {

using namespace gui;
using namespace window;

namespace {

constexpr int EntryPadding = 3;

/// Labels report their clicks too, and so do buttons whose state the program sets.
bool IsUserClick(const TControl* sender)
{
    const auto* button = dynamic_cast<const TButtonControl*>(sender);
    return !(button && button->ClicksDisabled) && !dynamic_cast<const TStaticText*>(sender);
}

} // namespace

void TControlHost::RouteNotification(const TMessage& message)
{
    const int id = CommandId(message);
    const HWND sender = SenderWindow(message);
    if (NotifyCode(message) == NotifySelected && sender) {
        SelectionChanged(id);
    } else if (NotifyCode(message) == NotifyClicked && sender && IsUserClick(FindControl(sender))) {
        TControl* item = FindControl(GetDlgItem(Port.Control->ExistingHandle(), id));
        // A dialog that refuses OK leaves the focus on what is to be corrected.
        if (item && id != IDOK && item->Showing() && item->CanFocus())
            item->SetFocus();
        ControlClicked(id);
    }
}

void TControlHost::DrawEntry(const DRAWITEMSTRUCT& item)
{
    const bool isEntry = item.CtlType == ODT_LISTBOX || item.CtlType == ODT_COMBOBOX;
    if (item.CtlID == 0 || !isEntry || item.ItemData == 0 || item.ItemData == -1)
        return;

    const TSavedDC saved(item.DC);
    IntersectClipRect(item.DC, item.Rect);
    Port.SetClipToClient(false);
    {
        const graphics::TPortAttachment attachment(Port, item.DC);
        PreparePort();
        PointerFromParam<TDlgDrawItem>(item.ItemData)->Draw(Port, item);
    }
    Port.SetClipToClient(true);
}

void TControlHost::MeasureEntry(MEASUREITEMSTRUCT& item)
{
    PreparePort();
    item.ItemHeight = Port.Font.Height() + EntryPadding;
}

} // namespace qor::controls
