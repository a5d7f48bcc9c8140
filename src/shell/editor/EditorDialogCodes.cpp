// The codes of the editor's interface that run a small dialog.

#include "lib/core/AppSettings.h"
#include "lib/core/ResourceStrings.h"
#include "panels/dialogs/EditorDialogs.h"
#include "shell/editor/EditBaseInter.h"
#include "shell/editor/ExtEditHandler.h"

namespace qor::shell {

using namespace document;

namespace {

constexpr int MaxNameLength = 254;

bool AskNameSetting(editor::TNameRequest& request)
{
    const std::string key = core::LoadStringRes(request.KeyId);
    request.Text = core::ReadSettingStringApp(key, {});
    panels::TEnterQorNameDlg dialog(core::LoadStringRes(request.CaptionId), request.DialogParameter, MaxNameLength,
                                    request.Text);
    if (dialog.ExecuteModal() != gui::IDOK)
        return false;
    core::WriteSettingStringApp(key, request.Text);
    return true;
}

} // namespace

std::optional<bool> TEditBaseInter::HandleDialogCode(int code, TArg first, TArg /*second*/)
{
    switch (code) {
    case ifcRenamePage:
        RenamePage();
        return true;
    case ifcPageColor:
        ChoosePageColor();
        return true;
    case ifcAskNameSetting:
        return first.Bool() && AskNameSetting(*first.As<editor::TNameRequest>());
    default:
        return std::nullopt;
    }
}

void TEditBaseInter::RenamePage()
{
    TDocumentPage& page = *m_handler.Document->CurrentPage();
    std::string name = page.Name;
    if (panels::TStringEditDlg(panels::RenamePageDialog).Execute(name))
        m_handler.SetPageName(page, std::move(name));
}

void TEditBaseInter::ChoosePageColor()
{
    TDocumentPage& page = *m_handler.Document->CurrentPage();
    gui::COLORREF colour = page.BackgroundColor;
    if (panels::TPageColorDlg(colour).ExecuteModal() != gui::IDOK || colour == page.BackgroundColor)
        return;
    CurrentPageColor = page.BackgroundColor = colour;
    m_handler.MarkModified();
    HandleCommand(ifcInvalidateCanvas, true, {});
}

} // namespace qor::shell
