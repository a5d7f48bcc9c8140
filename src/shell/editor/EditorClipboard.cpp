// Cut, Copy and the pastes.

#include "exchange/clipboard/Clipboard.h"
#include "lib/window/TitledBoxes.h"
#include "lib/window/WaitCursor.h"
#include "lib/window/messages/MessageBoxes.h"
#include "shell/editor/EditorCommands.h"
#include "shell/editor/EditorStrings.h"
#include "shell/editor/ExtEditHandler.h"

namespace qor::shell {

using namespace document;

namespace {

std::unique_ptr<TPicture> ReadClipboard(int command, const TRect& target)
{
    switch (command) {
    case CM_PASTE_SPECIAL:
        return exchange::PasteSpecialFromClipboard(target);
    case CM_PASTE_STRUCTURE:
        return exchange::PasteStructuresFromClipboard(target);
    case CM_PASTE_TABLE:
        return exchange::PasteTableFromClipboard(target);
    default:
        return exchange::PasteFromClipboard(target);
    }
}

} // namespace

bool TExtEditHandler::CopySelection()
{
    TLocalHandler* mode = ActiveHandler();
    if (!mode || mode->IsSelectionEmpty())
        return false;
    try {
        const window::TWaitCursor waitCursor;
        TPicture selection;
        mode->CopySelection(selection);
        if (selection.IsEmpty())
            return false;
        exchange::CopyToClipboard(selection);
    } catch (const std::exception&) {
        window::ErrorBox(IDS_COPY_FAILED);
        return false;
    }
    UpdateClipboardCommands();
    return true;
}

void TExtEditHandler::CutSelection()
{
    if (CopySelection())
        ActiveHandler()->DeleteSelected();
}

void TExtEditHandler::PasteFromClipboard(int command)
{
    try {
        const window::TWaitCursor waitCursor;
        const std::unique_ptr<TPicture> picture = ReadClipboard(command, Document->CurrentPage()->PrintableRect());
        if (!picture)
            return;
        if (picture->IsEmpty())
            window::WarningMessageBox({}, "Nothing to Paste", "There are no objects available for this operation");
        else if (command == CM_PASTE_IN_PLACE)
            PasteAsObjects(*picture);
        else
            PasteIntoMode(*picture);
    } catch (const std::exception&) {
        window::ErrorBox(IDS_PASTE_FAILED);
    }
}

} // namespace qor::shell
