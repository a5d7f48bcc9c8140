#pragma once

#include "TestPaths.h"
#include "hostlink/Manager.h"
#include "hostlink/Startup.h"
#include "lib/core/Startup.h"
#include "platform/gui/Application.h"
#include "platform/gui/Menus.h"
#include "platform/gui/MessageQueue.h"
#include "shell/editor/ExtEditHandler.h"
#include "shell/startup/Program.h"
#include "shell/startup/VdEditWindow.h"
#include "shell/startup/VdMainWindow.h"

#include <gtest/gtest.h>

namespace qor::shell {

/// The whole program inside the test's process, with the real host. Each test starts with one empty document.
class RunningEditor : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        if (s_application)
            return;
        core::QorSysStartup();
        ASSERT_TRUE(hostlink::RunHostRegServer(QOR_SUITE_DIR "/bridgeon"));
        s_link = std::make_unique<hostlink::THostLink>();
        ASSERT_TRUE(*s_link);
        SetUpProgramIdentity();
        ASSERT_TRUE((*s_link)->RegisterProgram());
        StartUpEditor();
        s_application = window::CreateApplication<TMyApp>((*s_link)->GetFullTitle());
    }

    void TearDown() override
    {
        for (int left = Handler().Documents.Count(); left > 0; --left)
            Handler().CloseDocument(Handler().Documents[0]);
    }

    static TVdBaseMainWindow& MainWindow() { return static_cast<TVdBaseMainWindow&>(*s_application->GetMainWindow()); }
    static TVdBaseEditWindow& EditWindow() { return MainWindow().GetEditorToolWindow(); }
    static TExtEditHandler& Handler() { return EditWindow().EditHandler(); }
    /// Null when the menu has none.
    static const gui::TMenuItem* MenuItem(int command) { return EditWindow().WindowMenu()->FindCommand(command); }

    static void Command(int command)
    {
        gui::PostMessage(MainWindow().Handle(), gui::WM_COMMAND, command);
        gui::Application().ProcessMessages();
    }

private:
    /// A process links to the host only once, so the program runs until the last suite has ended.
    struct TShutDown : testing::Environment
    {
        void TearDown() override
        {
            s_application.reset();
            s_link.reset();
        }
    };

    static inline const auto* const s_shutDown =
        testing::AddGlobalTestEnvironment(std::make_unique<TShutDown>().release());
    static inline std::unique_ptr<hostlink::THostLink> s_link;
    static inline std::unique_ptr<TMyApp> s_application;
};

} // namespace qor::shell
