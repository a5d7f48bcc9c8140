// Setting pages up and printing them.

#include "editor/canvas/EditWnd.h"
#include "hostlink/Manager.h"
#include "lib/window/Application.h"
#include "lib/window/messages/MessageBoxes.h"
#include "lib/window/printing/QorPrinter.h"
#include "shell/editor/ExtEditHandler.h"
#include "shell/printing/DocPrintManager.h"
#include "shell/printing/PageSetup.h"

namespace qor::shell {

using namespace document;
using namespace window;

void TExtEditHandler::PrintDocument()
{
    EndTextEditing();
    TDocPrintManager manager(hostlink::QorManager()->GetFullTitle(), SharedPrinter());
    if (!manager.SetupDialog(Document->PageCount(), false))
        return;
    SendInterfaceCommand(ifcInvalidateCanvas);
    if (manager.PrintDocument(MainWindowHandle(), *Document, Document->FileName) == TPrintResult::Failed)
        ErrorMessageBox({}, "Print Error", "The document could not be printed on the %s printer.",
                        SharedPrinter().DeviceName());
}

void TExtEditHandler::PageSetup()
{
    graphics::TPageStruct layout = *PageLayout;
    const TPageSetupResult result = RunPageSetup(layout, SharedPrinter(), {.Section = EditorLayoutSection});
    if (result == TPageSetupResult::Cancelled)
        return;
    for (int index = 0; index < Document->PageCount(); ++index) {
        const bool applies = result == TPageSetupResult::WholeDocument || index == Document->CurrentPageIndex();
        if (applies && std::exchange(Document->PageAt(index)->Layout, layout) != layout)
            MarkModified();
    }
    Frame().SetZoom(Zoom, true);
    UpdatePageView();
}

void TExtEditHandler::PrinterSetup()
{
    SharedPrinter().Setup(OWLApplication()->GetMainWindow());
    SendInterfaceCommand(ifcInvalidateCanvas);
}

} // namespace qor::shell
