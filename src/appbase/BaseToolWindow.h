#pragma once

#include "hostlink/ProgramWindow.h"
#include "lib/window/objects/Window.h"
#include "platform/gui/Menus.h"

namespace qor::controls {
class TCommandHelper;
}

namespace qor::appbase {

class TBaseMainWindow;
class TVardex;

/// A child that fills the main window above the main bar and gives it its menu. Of all tool windows of the running
/// programs one is active and visible; a new one is hidden. Make it with `gui::Make`.
class TBaseToolWindow : public window::TWindow, public hostlink::TProgramToolWindow
{
public:
    explicit TBaseToolWindow(TBaseMainWindow& mainWindow);
    ~TBaseToolWindow() override;

    const window::THandlerTable& Handlers() const override;
    void InitWindow() override;

    /// Null while that is being destroyed.
    TBaseMainWindow* MainWindow() const;

    /// By which other programs ask for the window.
    virtual std::string GetName() const { return {}; }
    /// What the main window's caption shows behind the title.
    virtual std::string GetDocumentTitle() const { return {}; }
    virtual void UpdateCaption();
    /// Null means the window itself.
    virtual gui::TControl* FocusControl() { return nullptr; }
    void TakeFocus();

    // Menu, accelerators and help

    gui::TMenuItem* WindowMenu() const { return m_menu.get(); }
    /// Takes effect with the next RebuildMenu. Answers the former menu.
    std::unique_ptr<gui::TMenuItem> SetWindowMenu(std::unique_ptr<gui::TMenuItem> menu);
    /// Ends the menu in the suite's and the help menu, and hands it to the main window.
    void RebuildMenu() override;
    /// Hands `Accelerators` to the application.
    virtual void MakeCurrent();

    /// An empty id leaves the window without command help.
    virtual void SetCommandHelp(const system::TResourceId& resource);
    virtual void AddCommandHelp(const system::TResourceId& resource);
    void AddCommandHelpRange(int firstId, int lastId, int helpContext);
    /// May be null.
    const controls::TCommandHelper* CommandHelp() const { return m_commandHelp.get(); }

    // Activation

    hostlink::TToolWindowId GetHostId() override;
    bool IsActiveAtHost();
    /// Deactivates whichever tool window is active, and takes its place.
    void Activate() override;
    void Deactivate() override;
    /// `program` is the one that wants the switch.
    virtual bool CanActivate(hostlink::TProgramId /*program*/) { return true; }
    virtual void ActivateFromHost(hostlink::TProgramId program);
    void ShowAndFocus();
    /// Brings menu, accelerators, caption and main bar up to date.
    void RunActivationSteps();

    /// Since it was last shown.
    bool IsPainted() const { return m_painted; }

    void WMCommand(gui::TMessage& message) override;
    void WMPaint(gui::TMessage& message) override;
    virtual void WMActivate(gui::TMessage& message);
    virtual void WMIdleUpdate(gui::TMessage& message);

    gui::HACCEL Accelerators = nullptr;

protected:
    virtual void AfterCreate() {}
    virtual void BeforeDestroy() {}
    virtual void OnActivated() { RunActivationSteps(); }
    virtual void OnDeactivated() {}

    void BeforeDestruction() override;

private:
    bool CommandEnabled(std::uint32_t program) final { return CanActivate(program); }
    void ExecuteCommand(std::uint32_t program) final { ActivateFromHost(program); }

    void WMDock(gui::TMessage& message);
    void AppendSharedMenus(const TBaseMainWindow& mainWindow);
    void InsertFileAssociationsItem();

    hostlink::TToolWindowId m_hostId = 0;
    std::unique_ptr<gui::TMenuItem> m_menu;
    std::unique_ptr<controls::TCommandHelper> m_commandHelp;
    bool m_painted = false;
    bool m_rebuildingMenu = false;
    bool m_passingIdleOn = false;
};

/// A tool window that takes structures from the editor of the drawing program.
class TWithEditWindow : public TBaseToolWindow
{
public:
    TWithEditWindow(TBaseMainWindow& mainWindow, TVardex* editor) : TBaseToolWindow(mainWindow), m_editor(editor) {}

    /// May be null.
    TVardex* Editor() const { return m_editor; }

private:
    TVardex* m_editor = nullptr;
};

} // namespace qor::appbase
