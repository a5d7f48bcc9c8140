#include "lib/window/Application.h"

#include "lib/core/ErrorBox.h"
#include "lib/window/Errors.h"
#include "lib/window/Help.h"
#include "lib/window/ProgramFiles.h"
#include "lib/window/WindowHelpers.h"
#include "lib/window/dialogs/Dialog.h"
#include "platform/gui/Application.h"
#include "platform/gui/MessageQueue.h"

#include <gmock/gmock.h>

#include <set>

namespace qor::window {
namespace {

using namespace gui;
using testing::ElementsAre;

class TCountingApplication : public TOWLApplication
{
public:
    TCountingApplication() : TOWLApplication("Test") {}

    bool PreprocessMessage(MSG& message) override
    {
        Seen += message.Msg == WM_USER;
        return false;
    }

    /// Whether a posted message passes the hook.
    bool SeesMessages()
    {
        Seen = 0;
        PostMessage(GetMainWindow()->Handle(), WM_USER);
        Application().ProcessMessages();
        return Seen > 0;
    }

    int Seen = 0;
};

class TFailingDialog : public TDialog
{
public:
    explicit TFailingDialog(TComponent* owner) : TDialog(CreateEmpty, owner, "Failing") {}
    void InitWindow() override { throw std::runtime_error("no"); }
};

struct ApplicationObject : testing::Test
{
    ApplicationObject() { Main.Show(); }
    ~ApplicationObject() override { core::MessageBoxProc = m_usualBox; }

    void RecordBoxes()
    {
        core::MessageBoxProc = [this](std::uint32_t, std::string_view text, std::string_view caption, unsigned) {
            Boxes.push_back(std::string{caption} + ": " + std::string{text});
            return IDYES;
        };
    }

    std::unique_ptr<TCountingApplication> App = CreateApplication<TCountingApplication>();
    TWindowsObject& Main = *App->GetMainWindow();
    std::vector<std::string> Boxes;

private:
    core::TMessageBoxProc m_usualBox = core::MessageBoxProc;
};

TEST_F(ApplicationObject, OnlyTheFirstDisablingCountsAndOnlyItsTokenEnables)
{
    const int first = DisableApplicationWindows();
    const int second = DisableApplicationWindows();
    EXPECT_THAT((std::vector{first, second}), ElementsAre(DisabledToken, AlreadyDisabledToken));
    EnableApplicationWindows(second);
    EXPECT_FALSE(Main.Enabled());
    EnableApplicationWindows(first);
    EXPECT_TRUE(Main.Enabled());

    // A window that does not know the message is disabled alone.
    EXPECT_EQ(DisableProgramWindows(Main.Handle()), DisabledToken);
    EXPECT_FALSE(Main.Enabled());
    EnableProgramWindows(Main.Handle(), DisabledToken);
    EXPECT_TRUE(Main.Enabled());
    EXPECT_EQ(DisableProgramWindows({}), 0);
}

TEST_F(ApplicationObject, NestedModalDialogsBlockTheirOwnersUntilEachEnds)
{
    auto& outer = Make<TDialog>(CreateEmpty, &Main, "Outer");
    PostCall([&] {
        EXPECT_FALSE(Main.Enabled());
        EXPECT_FALSE(App->SeesMessages());
        TDialog inner{CreateEmpty, &outer, "Inner"};
        PostCall([&] {
            EXPECT_FALSE(outer.Enabled());
            SendMessage(inner.Handle(), WM_CLOSE);
        });
        EXPECT_EQ(inner.ExecuteModal(), IDCANCEL);
        EXPECT_TRUE(outer.Enabled());
        EXPECT_FALSE(Main.Enabled());
        outer.EndModalRun(100);
    });
    EXPECT_EQ(App->ExecDialog(outer), 100);
    EXPECT_TRUE(Main.Enabled());
    EXPECT_TRUE(App->SeesMessages());
    EXPECT_EQ(Main.ChildAt(1), nullptr);
}

TEST_F(ApplicationObject, ADialogThatThrowsIsFreedAndFreesItsOwner)
{
    gui::SetFocus(Main.Handle());
    EXPECT_THROW(App->ExecDialog(Make<TFailingDialog>(&Main)), std::runtime_error);
    EXPECT_TRUE(Main.Enabled());
    EXPECT_TRUE(Main.Focused());
    EXPECT_TRUE(App->SeesMessages());
    EXPECT_EQ(Main.ChildAt(1), nullptr);
}

TEST_F(ApplicationObject, ANegativeResultIsReportedAndCancels)
{
    RecordBoxes();
    auto& dialog = Make<TDialog>(CreateEmpty, &Main, "Odd");
    PostCall([&] { dialog.EndModalRun(-3); });
    EXPECT_EQ(App->ExecDialog(dialog), IDCANCEL);
    EXPECT_EQ(App->ExecDialogObject(nullptr, true), IDCANCEL);
    EXPECT_THAT(Boxes, ElementsAre("Application Error: Error code = -3. Continue?"));
}

TEST_F(ApplicationObject, AFailedStartIsShownAndNothingRuns)
{
    struct TBrokenApplication : TOWLApplication
    {
        using TOWLApplication::TOWLApplication;
        void MakeMainWindow() override { SetMainWindow(&Make<TFailingDialog>(nullptr)); }
    };

    App.reset();
    const auto broken = std::make_unique<TBrokenApplication>("Broken");
    RecordBoxes();
    broken->StartInstance();
    broken->Run();
    EXPECT_EQ(broken->Status, -1);
    EXPECT_EQ(broken->GetMainWindow(), nullptr);
    EXPECT_THAT(Boxes, ElementsAre("Cannot start application: no"));
}

TEST_F(ApplicationObject, ForgetsWindowsThatEndAndRefusesPlainForms)
{
    TForm plain;
    EXPECT_THROW(App->SetMainWindow(&plain), EInvalidMainWindow);
    App->SetActivePanel(&Make<TWindowsObject>(&Main));
    Main.Free();
    EXPECT_EQ(App->GetMainWindow(), nullptr);
    EXPECT_EQ(App->ActivePanel(), nullptr);
}

TEST_F(ApplicationObject, ShowingAWindowByPositionDoesNotMoveIt)
{
    Main.Hide();
    Main.SetBounds(10, 20, 300, 200);
    EXPECT_TRUE(SetControlWindowPos(Main.Handle(), {}, 50, 50, 90, 90, SWP_SHOWWINDOW));
    EXPECT_EQ(Main.BoundsRect(), (TRect{10, 20, 310, 220}));
    SetControlWindowPos(Main.Handle(), {}, 50, 50, GetSystemMetrics(SM_CXSCREEN), 90, SWP_NOMOVE | SWP_NOZORDER);
    EXPECT_EQ(Main.Left(), 10);
    CenterWindowByHandle(Main.Handle());
    EXPECT_EQ(Main.Left(), 0);
    EXPECT_TRUE(ShowWindowOrControl(Main.Handle(), SW_HIDE));
    EXPECT_FALSE(Main.Visible());
}

TEST(Help, NeedsAFile)
{
    SetSecondaryHelpContext(12);
    EXPECT_FALSE(ShowCurrentHelp());
    EXPECT_FALSE(ShowHelpTopic(nullptr, 12));
}

TEST(ProgramFiles, TemporaryNamesDifferWithinOneMillisecond)
{
    std::set<std::string> names;
    for (int i = 0; i < 5000; ++i)
        ASSERT_TRUE(names.insert(UniqueTempFileName("document", "temporary")).second);
    EXPECT_THAT(names.begin()->substr(TempFolder().size()), testing::MatchesRegex("doc[0-9A-F]{16}\\.tem"));
}

} // namespace
} // namespace qor::window
