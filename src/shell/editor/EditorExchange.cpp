// Importing and exporting through the registered filters.

#include "exchange/filters/Filter.h"
#include "exchange/filters/FilterDialogs.h"
#include "exchange/filters/PictureFilters.h"
#include "lib/core/Paths.h"
#include "lib/window/WaitCursor.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/system/CodePages.h"
#include "shell/editor/EditorStrings.h"
#include "shell/editor/ExtEditHandler.h"
#include "shell/res/Editor.rh"

namespace qor::shell {

using namespace exchange;
using namespace window;

namespace {

bool TryExport(TGrExpImpFilter& filter, const std::string& fileName)
{
    const TWaitCursor waitCursor;
    try {
        return filter.Export(fileName);
    } catch (const std::exception&) {
        // To the user it is one more file that cannot be written.
        return false;
    }
}

} // namespace

void TExtEditHandler::ExportDocument()
{
    EndTextEditing();
    std::string fileName = core::RemoveExtension(core::ExtractFileNameSafe(Document->FileName));
    if (TGrExpImpFilter* filter = ChooseExportFilter({}, fileName, IDS_EXPORT_TITLE, {}, TOPIC_EXCHANGE))
        ExportWith(*filter, fileName);
}

void TExtEditHandler::ExportToPDF()
{
    EndTextEditing();
    TPDFFilter filter(*this);
    std::string fileName = core::RemoveExtension(core::ExtractFileNameSafe(Document->FileName));
    if (ShowSaveFileDialog({}, fileName, IDS_HINT_EXPORT_PDF, TOPIC_EXCHANGE, filter.Description, filter.Mask))
        ExportWith(filter, fileName);
}

void TExtEditHandler::ExportWith(TGrExpImpFilter& filter, const std::string& fileName)
{
    const TExportKind kind = filter.ExportKind();
    if (kind == TExportKind::None)
        return;
    if (kind == TExportKind::Page && Picture->IsEmpty())
        ErrorMessageBox({}, "Nothing to Export", "There are no objects available for this operation");
    else if (!TryExport(filter, fileName) && filter.Message.empty())
        ErrorMessageBox({}, "Export Error", "Can't write to \"%s\"", system::FromUtf8(fileName));
}

void TExtEditHandler::ImportFile()
{
    std::string fileName;
    if (TGrExpImpFilter* filter = ChooseImportFilter({}, fileName, IDS_IMPORT_TITLE, TOPIC_EXCHANGE))
        ImportWith(*filter, fileName);
}

bool TExtEditHandler::ImportWith(TGrExpImpFilter& filter, const std::string& fileName)
{
    const TWaitCursor waitCursor;
    switch (filter.ImportKind()) {
    case TImportKind::IntoPage:
        filter.ImportIntoPage(fileName);
        return true;
    case TImportKind::Picture:
        return ImportPictureAsPage(filter.ImportPicture(fileName).get(),
                                   system::FromUtf8(core::ExtractFileNameSafe(fileName)));
    case TImportKind::Document:
        return AddLoadedDocument(filter.ImportDocument(fileName));
    default:
        return false;
    }
}

} // namespace qor::shell
