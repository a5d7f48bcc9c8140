#pragma once

#include "appbase/BaseToolWindow.h"
#include "appbase/associations/FileExtensions.h"

#include <chrono>

namespace qor::controls {
class TQorMainBar;
}

namespace qor::appbase {

class TVardexHandle;

/// The main window of a program of the suite: help menu, main bar, switching between tool windows, and closing in
/// agreement with the host. It stays hidden until a tool window is activated, which TQorManager::ActivateWindow does.
///
/// A subclass makes its tool windows in its constructor, or in OnCreated when they need MainProgramTool. Other programs
/// see those that it lists in ToolWindowCount and GetToolWindow.
class TBaseMainWindow : public window::TWindow, public hostlink::TProgramWindow
{
public:
    /// Ends the program unless the manager has been told the program's id.
    explicit TBaseMainWindow(std::string_view title);
    ~TBaseMainWindow() override;

    const window::THandlerTable& Handlers() const override;
    bool BuildWindow() override;
    void InitWindow() override;
    bool CanClose() override;
    bool CloseFromHost() override;

    const std::string& Title() const { return m_title; }
    /// Its only entry is the pop-up, which each RebuildMenu copies.
    gui::TMenuItem* HelpMenu() const { return m_helpMenu.get(); }
    /// Null until the window exists.
    controls::TQorMainBar* MainBar() const { return m_mainBar; }
    /// The editor of the drawing program; null in that program itself.
    TVardex* MainProgramTool() const { return m_mainProgramTool; }
    virtual std::unique_ptr<TVardex> CreateToolHandle(TVardexHandle& program, hostlink::TToolWindowId id);

    // Tool windows; each search may answer null.

    std::vector<TBaseToolWindow*> ToolWindows() const;
    TBaseToolWindow* ActiveToolWindow() const;
    TBaseToolWindow* FindToolWindowByHostId(hostlink::TToolWindowId id) const;
    TBaseToolWindow* FindToolWindowByName(std::string_view name) override;
    TBaseToolWindow* FirstToolWindow() override;
    void ActivateActiveToolWindow() const;
    void RebuildActiveToolWindowMenu() const;
    virtual void EnableActiveToolWindow(bool enable);

    // What the application asks

    /// While true, idle moments follow each other without a pause.
    virtual bool IsBusy() { return false; }
    /// When the first is true, the second sees each message and answers true to consume it.
    virtual bool HasMessageFilter() { return false; }
    virtual bool FilterMessage(gui::MSG& /*message*/) { return false; }

    // What other programs ask, besides the operations of TProgramWindow

    gui::HWND MainWindowHandle() const override { return ExistingHandle(); }
    system::TResourceId IconResource() const override;
    std::int64_t Version() const override;
    int MainBarHelpTopic() const override;
    com::TVariant GetExtraInfo(hostlink::TProgramId caller) override;
    /// A new automation object with the interface of that id; null for an unknown one.
    virtual com::TRef<com::IUnknown> CreateAutomationObject(std::string_view /*interfaceId*/) { return nullptr; }

    /// Whether the program declares file types, and the check of their associations.
    virtual bool HasFileTypes() const { return !FileExtensions().Items.empty(); }
    virtual void CheckFileAssociations(TAssociationCheck occasion) { appbase::CheckFileAssociations(occasion); }

    /// At start-up they show only unless the user has switched them off.
    void ShowTips(bool atStartUp);

    void WMCommand(gui::TMessage& message) override;
    void WMSize(gui::TMessage& message) override;
    virtual void WMActivate(gui::TMessage& message);
    virtual void WMIdleUpdate(gui::TMessage& message);
    void CmExit(gui::TMessage& message) override;

    int MenuHelpContext = 0; ///< the topic of pop-up menus that have none of their own

protected:
    /// Starts the drawing program as a tool of this one. Throws EFail.
    virtual void ConnectMainProgram();
    virtual void CreateMainBar();
    /// A dialog from `gui::Make`.
    virtual gui::TForm* CreateAboutDialog();

    virtual bool AcceptsDroppedFiles() const { return false; }
    /// Without folder and extension; empty when the program has no tips.
    virtual std::string GetTipsFileName() const { return {}; }
    virtual std::string GetBugReportAddress() const;
    virtual std::string SettingsName() const;

    // In the order of their calls. The first runs before the window exists.

    virtual void OnCreated() {}
    virtual void AfterProgramRegistered() {}
    virtual void AfterInitWindow() {}
    /// At most once a second, and only while there are messages.
    virtual void IdleTick();
    virtual void OnIdleTick() {}
    virtual void OnDestroying() {}

    void BeforeDestruction() override;

private:
    TBaseToolWindow* FindToolWindow(hostlink::TToolWindowId id) final { return FindToolWindowByHostId(id); }
    void RefreshCaption() final;
    void ReloadMainBar(hostlink::IQorMainBarCom& buttons) final;
    void SetMasterHelpTopic(int topic) final;

    void ArrangeClientArea();
    void MoveOwnedWindows(gui::TMessage& message);
    void WMActivateApp(gui::TMessage& message);
    void WMSwitchToolWindow(gui::TMessage& message);
    void WMInitMenuPopup(gui::TMessage& message);
    void WMChar(gui::TMessage& message);
    void WMDropFiles(gui::TMessage& message);
    void WarnLocked(const std::string& text, std::string_view answerKey) const;
    bool IsActive() const;
    void TickWhenDue();
    void RunStartUpSteps();

    void LoadHelpMenu();
    void LookUpCommandHelp(int command) const;
    void WMMenuSelect(gui::TMessage& message);
    void WMKeyDown(gui::TMessage& message);
    void CmAbout();
    void CmFileAssociations();
    void OpenWebPage(const std::string& address) const;
    void CmWebSite();

    std::string m_title;
    std::unique_ptr<TVardexHandle> m_mainProgram;
    TVardex* m_mainProgramTool = nullptr;
    controls::TQorMainBar* m_mainBar = nullptr;
    std::unique_ptr<gui::TMenuItem> m_helpMenu;
    std::unique_ptr<controls::TCommandHelper> m_commandHelp;
    TPoint m_lastPosition;
    std::chrono::steady_clock::time_point m_nextTick;
    bool m_ticking = false;
    bool m_closingFromHost = false;
    bool m_associationsChecked = false;
    bool m_tipsShown = false;
};

/// The main window of the program; null when it has none of this class.
TBaseMainWindow* BaseMainWindow();

} // namespace qor::appbase
