// The main window's help menu, and the topic that F1 opens.

#include "appbase/BaseApp.h"
#include "appbase/BaseMainWindow.h"
#include "appbase/TipsDLL.h"
#include "appbase/about/AboutDialog.h"
#include "appbase/res/Commands.rh"
#include "controls/files/FileHelpers.h"
#include "controls/help/CommandHelp.h"
#include "hostlink/Manager.h"
#include "lib/core/AppSettings.h"
#include "lib/core/Paths.h"
#include "lib/window/Help.h"
#include "lib/window/menus/Menus.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/system/Process.h"

namespace qor::appbase {

using namespace gui;
using namespace window;
using hostlink::QorManager;

namespace {

constexpr const char* WebSiteAddress = "https://www.qorsoft.example/";
constexpr const char* BugReportAddress = "https://www.qorsoft.example/feedback";
constexpr std::string_view TipsSection = "TIPS";

bool CanOpenWebPages()
{
    std::string opener = "xdg-open";
    return controls::FindFileOnPath(opener);
}

} // namespace

void TBaseMainWindow::LoadHelpMenu()
{
    m_helpMenu = LoadMenuResource(system::ThisModule(), IDM_HELP);
    MenuDeleteItem(HelpMenu(), CM_INSTANT_HELP);
    MenuDeleteItem(HelpMenu(), CM_HOW_TO);
    if (!CanOpenWebPages())
        MenuDeleteItem(HelpMenu(), CM_WEB_SITE);
    m_helpMenu->FindCommand(CM_ABOUT)->Caption = "&About " + QorManager()->GetFullTitle() + "...";

    m_commandHelp = std::make_unique<controls::TCommandHelper>(IDH_MAIN_WINDOW);
    m_commandHelp->AddRange(hostlink::FirstSuiteCommand, hostlink::LastSuiteCommand, TOPIC_SUITE_MENU);
}

void TBaseMainWindow::LookUpCommandHelp(int command) const
{
    if (m_commandHelp->Lookup(command))
        return;
    if (const TBaseToolWindow* window = ActiveToolWindow(); window && window->CommandHelp())
        window->CommandHelp()->Lookup(command);
}

void TBaseMainWindow::WMMenuSelect(TMessage& message)
{
    const auto* item = PointerFromParam<const TMenuItem>(message.LParam);
    if (!item || !(HIWORD(message.WParam) & MF_POPUP))
        return LookUpCommandHelp(LOWORD(message.WParam));

    const TBaseToolWindow* window = ActiveToolWindow();
    const controls::TCommandHelper* windowHelp = window ? window->CommandHelp() : nullptr;
    if (!m_commandHelp->MenuLookup(item->Caption) && !(windowHelp && windowHelp->MenuLookup(item->Caption)))
        SetHelpContext(MenuHelpContext);
}

void TBaseMainWindow::WMKeyDown(TMessage& message)
{
    if (message.WParam == VK_F1)
        ShowCurrentHelp();
    else
        DefaultMessage(message);
}

TForm* TBaseMainWindow::CreateAboutDialog()
{
    return &Make<TAboutDialog>(this, QorManager()->EditionParameter());
}

void TBaseMainWindow::CmAbout()
{
    OWLApplication()->ExecDialogObject(CreateAboutDialog(), true);
}

std::string TBaseMainWindow::GetBugReportAddress() const
{
    return BugReportAddress;
}

void TBaseMainWindow::CmWebSite()
{
    OpenWebPage(WebSiteAddress);
}

void TBaseMainWindow::OpenWebPage(const std::string& address) const
{
    if (!system::ShellOpen(address))
        ErrorMessageBox(ExistingHandle(), m_title, "No web browser could be started for %s", address);
}

std::string TBaseMainWindow::SettingsName() const
{
    return QorManager()->Title();
}

void TBaseMainWindow::ShowTips(bool atStartUp)
{
    const std::string file = GetTipsFileName(), setting = SettingsName();
    bool showAtStartUp = setting.empty() || core::ReadSettingFlag(TipsSection, setting, true);
    if (file.empty() || (atStartUp && !showAtStartUp))
        return;
    const auto library = core::TryCreate<TTipsDLL>();
    if (!library)
        return;
    library->ShowTipsFile(Handle(), core::ForceExtension(file, "tdb"), showAtStartUp);
    if (!setting.empty())
        core::WriteSettingFlag(TipsSection, setting, showAtStartUp);
}

} // namespace qor::appbase
