#pragma once

#include "lib/window/Application.h"
#include "lib/window/objects/Window.h"

namespace qor::appbase {

/// The application object of a program of the suite. The subclass makes a TBaseMainWindow in MakeMainWindow; the main
/// block first sets up a hostlink::THostLink, then calls `CreateApplication`.
class TBaseApp : public window::TOWLApplication
{
public:
    /// The bitmap 0 is no splash window.
    TBaseApp(std::string_view title, int splashBitmapId);
    ~TBaseApp() override;

    void StartInstance() override;
    bool IdleAction() override;
    bool PreprocessMessage(gui::MSG& message) override;
    int ExecDialogObject(gui::TForm* dialog, bool free) override;

    /// Also has the host close the splash window of any other program.
    void CloseSplash();
    void FreeSplash();

    /// Whether the program was told not to show its window yet.
    bool NoRestore() const { return m_noRestore; }

protected:
    /// Null when none can be made.
    virtual std::unique_ptr<window::TWindow> CreateSplashWindow(int bitmapId);

private:
    void ShowSplash();
    bool FilterKeyDown(const gui::MSG& message);

    int m_splashBitmapId = 0;
    std::unique_ptr<window::TWindow> m_splash;
    bool m_noRestore = false;
    bool m_firstIdle = true;
    bool m_showingTechAbout = false;
};

/// Called during an idle update, it asks for another one before the program sleeps.
void RequestMoreIdle();

/// While one exists, a modal step runs: the Exit command is ignored, and the start-up questions wait.
class TBusyScope
{
public:
    TBusyScope() { ++s_depth; }
    ~TBusyScope() { --s_depth; }
    TBusyScope(const TBusyScope&) = delete;
    TBusyScope& operator=(const TBusyScope&) = delete;

    static bool IsOpen() { return s_depth > 0; }

private:
    static inline int s_depth = 0;
};

} // namespace qor::appbase
