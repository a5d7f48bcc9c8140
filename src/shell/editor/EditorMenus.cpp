// The editor's menu, and the states of its commands.

#include "appbase/Messages.h"
#include "controls/lines/LineControls.h"
#include "controls/menus/MenuSearch.h"
#include "lib/core/Strings.h"
#include "lib/window/Application.h"
#include "lib/window/menus/Menus.h"
#include "shell/editor/DocumentNames.h"
#include "shell/editor/EditBaseInter.h"
#include "shell/editor/EditorCommands.h"
#include "shell/editor/EditorStrings.h"
#include "shell/editor/ExtEditHandler.h"

namespace qor::shell {

using namespace document;
using namespace gui;
using namespace window;
using core::LoadStringRes;

namespace {

constexpr int MaxEntryLength = 30;
/// Its tool shows whether the selection is a group; the menu has an item of the same id, which takes no check mark.
constexpr int GroupCommand = 788;

TMenuItem* FindItem(const TMenuItem* menu, int command)
{
    return menu ? menu->FindCommand(command) : nullptr;
}

TMenuItem* FindPopup(const TMenuItem* menu, std::string_view word)
{
    return menu ? MenuSubMenuAt(menu, controls::FindMenuItemByCaption(*menu, word)) : nullptr;
}

void SetCaption(const TMenuItem* menu, int command, std::string caption)
{
    if (TMenuItem* item = FindItem(menu, command))
        item->Caption = std::move(caption);
}

/// "&3 name", with no mnemonic in the name.
std::string NumberedEntry(int number, std::string_view name)
{
    std::string caption = '&' + std::to_string(number) + ' ';
    for (const char character : name)
        caption.append(character == '&' ? 2 : 1, character);
    return caption;
}

/// The entries of a range of commands stand at the end of their pop-up, behind a separator.
void ReplaceEntries(TMenuItem& popup, int firstCommand, int lastCommand, const std::vector<std::string>& captions)
{
    for (int command = firstCommand; command <= lastCommand; ++command)
        MenuDeleteItem(&popup, command);
    if (captions.empty())
        RemoveTrailingSeparator(&popup);
    else
        controls::AppendMenuSeparator(popup);
    for (int command = firstCommand; const std::string& caption : captions)
        MenuAppendItem(&popup, MF_STRING, command++, caption);
}

} // namespace

std::optional<bool> TEditBaseInter::HandleMenuCode(int code, TArg first, TArg second)
{
    switch (code) {
    case ifcCheckCommand:
        return CheckCommand(first.Int(), second.Bool());
    case ifcEnableMenuCommand:
        MenuEnableItem(m_menu.get(), first.Int(), second.Bool() ? MF_ENABLED : MF_GRAYED);
        [[fallthrough]];
    case ifcEnableCommand:
        return EnableCommand(first.Int(), second.Bool());
    case ifcSetMenuId:
        m_modeId = first.Int();
        SendToFrame(appbase::WM_REBUILDMENU);
        break;
    case ifcGetMenu:
        *first.As<std::unique_ptr<TMenuItem>>() = BuildMenu();
        break;
    case ifcGetFrameMenu:
        *first.As<TMenuItem*>() = FrameMenu();
        break;
    case ifcMergeMenu:
        return MergeMenu(first.As<TMenuItem>());
    case ifcSetAccelerators:
        SetAccelerators(first.As<const std::vector<TAccelerator>>());
        break;
    case ifcGetAccelerators:
        *first.As<HACCEL>() = m_accelerators;
        break;
    case ifcSetUndoText:
    case ifcSetRedoText:
        SetHistoryText(code, first.As<const char>());
        break;
    case ifcUpdateFileMenu:
        UpdateFileMenu();
        break;
    case ifcUpdateDocumentsMenu:
        UpdateDocumentsMenu();
        break;
    default:
        return std::nullopt;
    }
    return true;
}

TMenuItem* TEditBaseInter::FrameMenu() const
{
    return PointerFromParam<TMenuItem>(SendToFrame(appbase::WM_GETWINDOWMENU));
}

bool TEditBaseInter::CheckCommand(int command, bool checked) const
{
    if (command == GroupCommand)
        return true;
    if (TMenuItem* item = FindItem(FrameMenu(), command))
        item->Checked = checked;
    return m_controlLine.CheckCommand(command, checked);
}

bool TEditBaseInter::EnableCommand(int command, bool enabled) const
{
    if (TMenuItem* item = FindItem(FrameMenu(), command))
        item->Enabled = enabled;
    return m_controlLine.EnableCommand(command, enabled);
}

std::unique_ptr<TMenuItem> TEditBaseInter::BuildMenu()
{
    std::unique_ptr<TMenuItem> menu = TQorMenuItem::CreateCopy(*m_menu);
    if (const TLocalHandler* mode = m_handler.FindLocalHandler(m_modeId))
        mode->SendInterfaceCommand(editor::ifcAddMenuItems, menu.get());
    for (const auto& popup : menu->Items()) {
        TidySeparators(popup.get());
        popup->Visible = popup->Count() > 0;
    }
    return menu;
}

bool TEditBaseInter::MergeMenu(const TMenuItem* menu)
{
    if (!dynamic_cast<const TQorMenuItem*>(menu))
        return false;
    for (const auto& item : menu->Items()) {
        std::unique_ptr<TQorMenuItem> copy = CloneMenuItem(item.get());
        if (!copy)
            continue;
        int position = controls::FindMenuItemByCaption(*m_menu, controls::StripAccelerator(copy->Caption));
        if (position == MenuNotFound)
            position = m_menu->Count();
        else
            m_menu->Remove(position);
        m_menu->Insert(position, std::move(copy));
    }
    SendToFrame(appbase::WM_REBUILDMENU);
    return true;
}

void TEditBaseInter::SetAccelerators(HACCEL table)
{
    if (TOWLApplication* application = OWLApplication(); application && application->Accelerators == m_accelerators)
        application->Accelerators = table;
    m_accelerators = table;
}

void TEditBaseInter::SetHistoryText(int code, const char* actionName) const
{
    const bool isUndo = code == ifcSetUndoText;
    editor::TUndoTexts texts;
    texts.Button = isUndo ? "Undo" : "Redo";
    if (actionName && *actionName)
        texts.Button += std::string(" ") + actionName;
    texts.Menu = '&' + texts.Button;

    (isUndo ? m_undoButton : m_redoButton)->SetHintText(texts.Button);
    SendToMode(code, &texts);
    SetCaption(FrameMenu(), isUndo ? CM_EDIT_UNDO : CM_EDIT_REDO,
               texts.Menu + (isUndo ? "\tAlt+BkSp" : "\tShift+Alt+BkSp"));
}

void TEditBaseInter::UpdateFileMenu()
{
    const TMenuItem* menu = FrameMenu();
    const TGraphDocument& document = *m_handler.Document;
    const bool embedded = IsEmbedded(document);
    SetCaption(menu, CM_FILE_SAVE, LoadStringRes(embedded ? IDS_MENU_UPDATE : IDS_MENU_SAVE));
    SetCaption(menu, CM_FILE_SAVEAS, LoadStringRes(embedded ? IDS_MENU_SAVE_COPY : IDS_MENU_SAVE_AS));
    SetCaption(menu, CM_FILE_CLOSE,
               embedded ? LoadStringRes(IDS_MENU_RETURN) + ' ' + DisplayName(document) + "\tCtrl+F4"
                        : LoadStringRes(IDS_MENU_CLOSE));
}

void TEditBaseInter::UpdateDocumentsMenu()
{
    std::vector<std::string> captions;
    for (int index = 0; index < m_handler.Documents.Count(); ++index) {
        const TGraphDocument& document = *m_handler.Documents[index];
        const std::string prefix = IsEmbedded(document) ? LoadStringRes(IDS_OBJECT_IN) + ' ' : "";
        captions.push_back(NumberedEntry(index + 1, prefix + core::ShortenPath(DisplayName(document), MaxEntryLength)));
        m_recentFiles.Remove(document.FileName);
    }

    if (TMenuItem* popup = FindPopup(FrameMenu(), "Documents")) {
        ReplaceEntries(*popup, CM_DOCUMENT_FIRST, CM_DOCUMENT_LAST, captions);
        MenuCheckItem(popup, CM_DOCUMENT_FIRST + m_handler.IndexOfDocument(m_handler.Document), MF_CHECKED);
    }
    UpdateRecentEntries();
}

void TEditBaseInter::UpdateRecentEntries() const
{
    TMenuItem* popup = FindPopup(FrameMenu(), "File");
    if (!popup)
        return;
    std::vector<std::string> captions;
    for (int number = 0; const std::string& name : m_recentFiles.Names())
        captions.push_back(NumberedEntry(number++, core::UpperCaseStr(core::ShortenPath(name, MaxEntryLength))));
    ReplaceEntries(*popup, CM_RECENT_FIRST, CM_RECENT_LAST, captions);
}

} // namespace qor::shell
