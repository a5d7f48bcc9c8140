// What each command of the editor does, and when it is available.

#include "chemobjects/model/Structures.h"
#include "document/editing/ViewPref.h"
#include "editor/undo/ActionList.h"
#include "exchange/clipboard/Clipboard.h"
#include "lib/window/WaitCursor.h"
#include "shell/editor/DocumentNames.h"
#include "shell/editor/EditorCommands.h"
#include "shell/editor/ExtEditHandler.h"
#include "shell/editor/StructToText.h"
#include "shell/editor/TextToStruct.h"

#include <map>

namespace qor::shell {

using namespace document;

bool TExtEditHandler::HandleCommand(int command)
{
    using TSelf = TExtEditHandler;
    // clang-format off
    static const std::map<int, void (*)(TSelf&)> commands{
        {CM_FILE_NEW,          [](TSelf& self) { self.NewDocument(false); }},
        {CM_FILE_OPEN,         [](TSelf& self) { self.OpenWithDialog(); }},
        {CM_FILE_CLOSE,        [](TSelf& self) { self.AskCloseCurrent(); }},
        {CM_FILE_SAVE,         [](TSelf& self) { self.SaveDocument(self.Document); }},
        {CM_FILE_SAVEAS,       [](TSelf& self) { self.SaveDocumentAs(self.Document); }},
        {CM_FILE_SAVEALL,      [](TSelf& self) { self.SaveAll(); }},
        {CM_FILE_EXPORT,       [](TSelf& self) { self.ExportDocument(); }},
        {CM_FILE_IMPORT,       [](TSelf& self) { self.ImportFile(); }},
        {CM_FILE_EXPORT_PDF,   [](TSelf& self) { self.ExportToPDF(); }},
        {CM_FILE_PRINT,        [](TSelf& self) { self.PrintDocument(); }},
        {CM_FILE_PAGE_SETUP,   [](TSelf& self) { self.PageSetup(); }},
        {CM_FILE_PRINTER_SETUP, [](TSelf& self) { self.PrinterSetup(); }},

        {CM_EDIT_UNDO,         [](TSelf& self) { self.StepHistory(false); }},
        {CM_EDIT_REDO,         [](TSelf& self) { self.StepHistory(true); }},
        {CM_EDIT_CUT,          [](TSelf& self) { self.CutSelection(); }},
        {CM_EDIT_COPY,         [](TSelf& self) { self.CopySelection(); }},
        {CM_EDIT_PASTE,        [](TSelf& self) { self.PasteFromClipboard(CM_EDIT_PASTE); }},
        {CM_PASTE_IN_PLACE,    [](TSelf& self) { self.PasteFromClipboard(CM_PASTE_IN_PLACE); }},
        {CM_PASTE_SPECIAL,     [](TSelf& self) { self.PasteFromClipboard(CM_PASTE_SPECIAL); }},
        {CM_PASTE_STRUCTURE,   [](TSelf& self) { self.PasteFromClipboard(CM_PASTE_STRUCTURE); }},
        {CM_PASTE_TABLE,       [](TSelf& self) { self.PasteFromClipboard(CM_PASTE_TABLE); }},
        {CM_EDIT_SELECTALL,    [](TSelf& self) { self.SelectAll(); }},
        {CM_INSERT_OBJECT,     [](TSelf& self) { self.InsertOleObject(); }},

        {CM_PAGE_NEW,          [](TSelf& self) { self.AddPage(); }},
        {CM_PAGE_RENAME,       [](TSelf& self) { self.SendInterfaceCommand(ifcRenamePage); }},
        {CM_PAGE_DELETE,       [](TSelf& self) { self.DeleteCurrentPage(); }},
        {CM_PAGE_COLOR,        [](TSelf& self) { self.SendInterfaceCommand(ifcPageColor); }},
        {CM_PAGE_PREVIOUS,     [](TSelf& self) { self.PageCommand(TPageMove::Previous); }},
        {CM_PAGE_NEXT,         [](TSelf& self) { self.PageCommand(TPageMove::Next); }},
        {CM_PAGE_FIRST,        [](TSelf& self) { self.PageCommand(TPageMove::First); }},
        {CM_PAGE_LAST,         [](TSelf& self) { self.PageCommand(TPageMove::Last); }},

        {CM_TEMPLATE_WINDOW,    [](TSelf& self) { self.SendInterfaceCommand(ifcOpenTemplateWindow); }},
        {CM_TEMPLATE_ORGANIZER, [](TSelf& self) { self.SendInterfaceCommand(ifcTemplateOrganizer); }},
        {CM_TEMPLATE_SAVE,      [](TSelf& self) { self.SendInterfaceCommand(ifcSaveUserTemplate); }},

        {CM_PREFERENCES,       [](TSelf& self) { self.SendInterfaceCommand(ifcPreferences); }},
        {CM_SHOW_GRID,         [](TSelf& self) { self.ToggleViewOption(CM_SHOW_GRID); }},
        {CM_SNAP_ON_GRID,      [](TSelf& self) { self.ToggleViewOption(CM_SNAP_ON_GRID); }},
        {CM_SHOW_PALETTE,      [](TSelf& self) { self.ToggleViewOption(CM_SHOW_PALETTE); }},

        {CM_DOCUMENT_NEXT,     [](TSelf& self) { self.SwitchToDocument(self.IndexOfDocument(self.Document) + 1); }},
        {CM_DOCUMENT_PREVIOUS, [](TSelf& self) { self.SwitchToDocument(self.IndexOfDocument(self.Document) - 1); }},
        {CM_DOCUMENT_CLOSEALL, [](TSelf& self) { self.CloseAll(); }},

        {CM_NAME_FROM_STRUCTURE,   [](TSelf& self) { TStruct2NameConverter(self).Run(); }},
        {CM_SMILES_FROM_STRUCTURE, [](TSelf& self) { TStruct2SMILESConverter(self).Run(); }},
        {CM_STRUCTURE_FROM_NAME,   StructureFromName},
        {CM_STRUCTURE_FROM_SMILES, StructureFromSmiles},
    };
    // clang-format on

    // A key pressed in the middle of a drag must not take away what is being dragged.
    if (IsTracking())
        return TBaseEditHandler::HandleCommand(command);

    if (const auto found = commands.find(command); found != commands.end())
        found->second(*this);
    else if (command >= CM_DOCUMENT_FIRST && command <= CM_DOCUMENT_LAST)
        SwitchToDocument(command - CM_DOCUMENT_FIRST);
    else if (command >= CM_RECENT_FIRST && command <= CM_RECENT_LAST)
        TakeRecentFile(command - CM_RECENT_FIRST);
    else
        return TBaseEditHandler::HandleCommand(command);
    return true;
}

void TExtEditHandler::StepHistory(bool forwards)
{
    editor::TBaseActionInfo* record = forwards ? m_actions->NextRedo() : m_actions->NextUndo();
    if (!record)
        return;
    ExternalNotice(record);

    const window::TWaitCursor waitCursor;
    if (forwards)
        m_actions->Redo();
    else
        m_actions->Undo();
    ActionsChanged();
    UpdateClipboardCommands();
}

void TExtEditHandler::TakeRecentFile(int index)
{
    std::string fileName;
    if (CheckRoomForDocument() && SendInterfaceCommand(ifcTakeRecentFile, index, &fileName))
        OpenRecentFile(fileName);
}

void TExtEditHandler::ToggleViewOption(int command)
{
    TViewPref& view = ViewPref();
    if (command == CM_SHOW_GRID) {
        view.GridShown = !view.GridShown;
        SendInterfaceCommand(ifcInvalidateCanvas);
    } else if (command == CM_SNAP_ON_GRID) {
        view.SnapToGrid = !view.SnapToGrid;
    } else {
        SendInterfaceCommand(ifcShowPaletteLine, !view.PaletteShown);
    }
    UpdateViewCommands();
}

// Command states

void TExtEditHandler::EnableCommand(int command, bool enabled) const
{
    // The interface of a mode passes it on to the editor's, but a mode need not have one.
    const TLocalHandler* mode = ActiveHandler();
    if (mode && mode->Interface)
        mode->SendInterfaceCommand(ifcEnableCommand, command, enabled);
    else
        SendInterfaceCommand(ifcEnableCommand, command, enabled);
}

void TExtEditHandler::UpdateClipboardCommands()
{
    const exchange::TPasteFormats formats = exchange::ClipboardPasteFormats();
    for (const int command : {CM_EDIT_PASTE, CM_PASTE_IN_PLACE, CM_PASTE_SPECIAL})
        EnableCommand(command, formats != 0);
    EnableCommand(CM_PASTE_STRUCTURE, exchange::CanPasteStructures(formats));
    EnableCommand(CM_PASTE_TABLE, (formats & exchange::pfText) != 0);

    const bool hasSelection = ActiveHandler() && !ActiveHandler()->IsSelectionEmpty();
    for (const int command : {CM_EDIT_CUT, CM_EDIT_COPY, CM_EDIT_DELETE})
        EnableCommand(command, hasSelection);

    const bool hasStructure = Picture && chemobjects::PictureHasMolecule(*Picture);
    EnableCommand(CM_SMILES_FROM_STRUCTURE, hasStructure);
    EnableCommand(CM_NAME_FROM_STRUCTURE, hasStructure);
}

void TExtEditHandler::UpdatePageCommands()
{
    EnableCommand(CM_PAGE_NEW, !IsEmbedded(*Document) && Document->PageCount() < TGraphDocument::MaxPages);
    for (const int command : {CM_PAGE_PREVIOUS, CM_PAGE_FIRST})
        EnableCommand(command, !Document->IsFirstPage());
    for (const int command : {CM_PAGE_NEXT, CM_PAGE_LAST})
        EnableCommand(command, !Document->IsLastPage());
    SendInterfaceCommand(ifcUpdatePageSelector);
}

void TExtEditHandler::UpdateDocumentCommands()
{
    SendInterfaceCommand(ifcUpdateDocumentsMenu);
    for (const int command : {CM_FILE_NEW, CM_FILE_OPEN})
        EnableCommand(command, CanAddDocument());
    for (const int command : {CM_DOCUMENT_NEXT, CM_DOCUMENT_PREVIOUS})
        EnableCommand(command, Documents.Count() > 1);
    SendInterfaceCommand(ifcUpdateFileMenu);
    SendInterfaceCommand(ifcUpdateFileName);
    SendInterfaceCommand(ifcUpdateModifiedMark);
}

void TExtEditHandler::UpdateUndoCommands()
{
    EnableCommand(CM_EDIT_UNDO, m_actions->CanUndo());
    EnableCommand(CM_EDIT_REDO, m_actions->CanRedo());
    SendInterfaceCommand(ifcSetUndoText, m_actions->UndoCaption().c_str());
    SendInterfaceCommand(ifcSetRedoText, m_actions->RedoCaption().c_str());
}

void TExtEditHandler::UpdateViewCommands()
{
    SendInterfaceCommand(ifcCheckCommand, CM_SHOW_GRID, ViewPref().GridShown);
    SendInterfaceCommand(ifcCheckCommand, CM_SNAP_ON_GRID, ViewPref().SnapToGrid);
    SendInterfaceCommand(ifcCheckCommand, CM_SHOW_PALETTE, ViewPref().PaletteShown);
}

void TExtEditHandler::RefreshAll()
{
    UpdateUndoCommands();
    UpdatePageCommands();
    UpdateViewCommands();
    UpdateDocumentCommands();
    UpdateClipboardCommands();
}

} // namespace qor::shell
