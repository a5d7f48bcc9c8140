#include "drawmode/modes/HTLinkHandler.h"

#include "controls/MainWindow.h"
#include "drawmode/links/HTDialog.h"

namespace qor::drawmode {

using namespace document;

void THTLinkHandler::DoubleClick(TPoint /*point*/, int /*keys*/)
{
    TGraphObject* object = Highlighted();
    if (!object)
        return;
    TGraphDocument& document = *EditHandler().Document;
    const THTLink* link = THTLink::Of(*object);
    THTDialogOptions options =
        link ? THTDialogOptions(*link)
             : THTDialogOptions(false, document.CurrentPageIndex(), document.CurrentPage()->Options.get());
    const int answer =
        THTDialog(controls::ApplicationMainWindow(), 0, document.FileName, link != nullptr, options).ExecuteModal();
    if (answer != gui::IDOK && answer != THTDialog::DestroyLink)
        return;
    object->SetLink(answer == gui::IDOK ? &options.Link : nullptr);
    document.Modified = true;
    EditHandler().SendInterfaceCommand(ifcUpdateModifiedMark);
}

} // namespace qor::drawmode
