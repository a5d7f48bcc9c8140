#include "shell/templates/InterWithTemplWnd.h"

#include "controls/settings/ViewPrefSettings.h"
#include "document/editing/InterfaceCodes.h"
#include "document/editing/ViewPref.h"
#include "editor/InterfaceRequests.h"
#include "exchange/filters/FilterDialogs.h"
#include "lib/window/ProgramFiles.h"
#include "lib/window/messages/MessageBoxes.h"
#include "panels/preferences/PrefEditDlg.h"
#include "shell/editor/ExtEditHandler.h"
#include "shell/templates/TemplateOrganizer.h"
#include "shell/templates/TemplateWindow.h"

namespace qor::shell {

using namespace document;

TInterWithTemplWnd::TInterWithTemplWnd(TExtEditHandler& handler)
    : TEditBaseInter(handler), m_templates(window::ProgramDirectory(), ViewPref().PrivateDir)
{}

bool TInterWithTemplWnd::HandleCommand(int code, TInterfaceArg first, TInterfaceArg second)
{
    if (code == ifcOpenTemplateWindow)
        OpenTemplateWindow();
    else if (code == ifcTemplateOrganizer)
        OpenTemplateDocument(RunTemplateOrganizer(nullptr, m_templates).value_or(""));
    else if (code == ifcSaveUserTemplate)
        SaveUserTemplate();
    else if (code == ifcPreferences)
        RunPreferences();
    else
        return TEditBaseInter::HandleCommand(code, first, second);
    return true;
}

void TInterWithTemplWnd::OpenTemplateWindow()
{
    TTemplateChoice choice = RunTemplateWindow(EditHandler(), m_templates);
    OpenTemplateDocument(choice.FileToOpen);
    if (choice.Object) {
        EditHandler().SetActiveHandler(choice.Mode);
        EditHandler().HandOverTemplate(std::move(choice.Object));
    }
}

void TInterWithTemplWnd::OpenTemplateDocument(const std::string& fileName) const
{
    if (!fileName.empty())
        EditHandler().OpenRecentFile(fileName);
}

void TInterWithTemplWnd::SaveUserTemplate()
{
    TGraphDocument* document = EditHandler().Document;
    if (document->Kind == TDocumentKind::New && !EditHandler().SaveDocumentAs(document))
        return;
    TTemplateName names{.File = document->FileName};
    if (!AskTemplateName(nullptr, TTemplateDlgMode::Save, names))
        return;
    if (!EditHandler().WriteDocument(*EditHandler().Document, names.File))
        return window::SaveFileErrorBox(names.File);
    EditHandler().RefreshAll();
    m_templates.AddUserTemplate(names.Name, names.File);
    ReportConfigWritten(m_templates.WriteConfig(), m_templates);
}

void TInterWithTemplWnd::RunPreferences()
{
    const TViewPref old = ViewPref();
    if (panels::TPrefEditDlg(nullptr, *this).ExecuteModal() != gui::IDOK)
        return;
    controls::SaveViewPref();
    if (ViewPref().PrivateDir != old.PrivateDir) {
        ReportConfigWritten(m_templates.SetPrivateFolder(ViewPref().PrivateDir), m_templates);
        for (const auto& mode : EditHandler().LocalHandlers())
            mode->SendInterfaceCommand(editor::ifcPrivateFolderChanged, old.PrivateDir.c_str());
    }
    if (ViewPref().DefaultDir != old.DefaultDir)
        exchange::SetImportFolder(ViewPref().DefaultDir);
    EditHandler().UpdateViewCommands();
}

} // namespace qor::shell
