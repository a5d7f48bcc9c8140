#include "shell/editor/ExtEditWnd.h"

#include "editor/InterfaceRequests.h"
#include "platform/gui/Clipboard.h"
#include "shell/editor/EditorCommands.h"
#include "shell/editor/ExtEditHandler.h"

namespace qor::shell {

using namespace gui;

std::unique_ptr<editor::TBaseEditHandler> TExtEditTable::CreateHandler()
{
    return std::make_unique<TExtEditHandler>(*this);
}

TExtEditHandler* TExtEditWnd::Handler() const
{
    return static_cast<TExtEditHandler*>(EditHandler());
}

editor::TEditTable& TExtEditWnd::CreateTable()
{
    return Make<TExtEditTable>(*this);
}

const window::THandlerTable& TExtEditWnd::Handlers() const
{
    // clang-format off
    static const window::THandlerTable table{TEditWnd::Handlers(), {
        {WM_DRAWCLIPBOARD, &TExtEditWnd::OnClipboardChanged},
        {WM_INITMENUPOPUP, &TExtEditWnd::OnInitMenuPopup},
    }};
    // clang-format on
    return table;
}

void TExtEditWnd::InitWindow()
{
    TEditWnd::InitWindow();
    SetClipboardViewer(Handle());
}

bool TExtEditWnd::CanClose()
{
    return !Handler() || Handler()->CanCloseAll();
}

void TExtEditWnd::OnClipboardChanged()
{
    if (Handler())
        Handler()->UpdateClipboardCommands();
}

void TExtEditWnd::OnInitMenuPopup(TMessage& message)
{
    TExtEditHandler* handler = Handler();
    const bool isSystemMenu = HIWORD(message.LParam) != 0;
    if (!handler || isSystemMenu)
        return;

    const int position = LOWORD(message.LParam);
    if (position == editor::MenuPosition::Edit)
        handler->SendInterfaceCommand(document::ifcEnableCommand, CM_EDIT_SELECTALL, !handler->Picture->IsEmpty());
    if (const document::TLocalHandler* mode = handler->ActiveHandler())
        mode->SendInterfaceCommand(editor::ifcMenuOpened, position);
}

} // namespace qor::shell
