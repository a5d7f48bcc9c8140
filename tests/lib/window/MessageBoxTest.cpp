#include "ScriptedUser.h"
#include "lib/core/Settings.h"
#include "lib/window/messages/MessageDialog.h"
#include "lib/window/messages/MessageText.h"
#include "lib/window/messages/MsgBoxShowingDialog.h"
#include "platform/gui/Clipboard.h"

#include <gmock/gmock.h>

namespace qor::window {
namespace {

using namespace gui;
using TStep = TScriptedUser::TStep;

constexpr char AnswersKey[] = "Common Settings\\Auto MessageBoxes\\Default Choices";

class MessageBoxes : public testing::Test
{
protected:
    ~MessageBoxes() override
    {
        ClearRememberedAnswers(false);
        SetShowingMode(TShowingMode::UseAnswers);
    }

    static int Ask() { return MessageDialogWithKey("Keep the stereo?", "", {Box::Question, Box::YesNoCancel}, "Key"); }
};

TStep Presses(int key)
{
    return [key](TDialog& dialog) { dialog.Perform(CM_DIALOGKEY, key); };
}

TStep Remembers(bool remember, int id)
{
    return [=](TDialog& dialog) {
        dialog.CheckDlgButton(TMessageDialog::IdRemember, remember);
        PostClick(dialog, id);
    };
}

TStep Reads(std::string text, int id)
{
    return [=](TDialog& dialog) {
        EXPECT_EQ(dialog.GetDlgItemText(TMessageDialog::IdText), text);
        PostClick(dialog, id);
    };
}

TEST_F(MessageBoxes, AnswerEnterAndEscapeWithTheirOwnButtons)
{
    const struct
    {
        TBoxOptions Options;
        int Enter, Escape;
    } cases[] = {
        {{}, Box::Cancel, Box::Cancel},
        {{Box::Help, Box::OK}, Box::OK, Box::OK},
        {{Box::YesNo}, Box::Yes, Box::No},
        {{Box::Abort, Box::Retry, Box::Ignore}, Box::Retry, Box::Abort},
        {{Box::Yes, Box::YesToAll | Box::Default, Box::NoToAll | Box::Escape}, Box::YesToAll, Box::NoToAll},
        {BoxOptionsFromStyle(MB_YESNOCANCEL | MB_DEFBUTTON2), Box::No, Box::Cancel},
    };
    for (const auto& [options, enter, escape] : cases) {
        TScriptedUser user{Presses(VK_RETURN), Presses(VK_ESCAPE), [](TDialog& dialog) { dialog.Perform(WM_CLOSE); }};
        EXPECT_EQ(MessageDialog({}, "Text", "", options), enter);
        EXPECT_EQ(MessageDialog({}, "Text", "", options), escape);
        EXPECT_EQ(MessageDialog({}, "Text", "", options), escape);
    }
}

TEST_F(MessageBoxes, StandInForTheBoxesOfTheCore)
{
    QorMsgBoxStartup();
    TScriptedUser user{Reads("Cannot load file caf\xE9.mol", IDOK), Reads("Delete 100%s?", IDNO)};
    LoadFileErrorBox("café.mol");
    EXPECT_EQ(ShowMessageBox({}, "", "Delete %s?", MB_YESNO, "100%s"), IDNO);
}

TEST_F(MessageBoxes, RememberAnAnswerButNeverActOnCancel)
{
    TScriptedUser user{Remembers(true, IDCANCEL), Remembers(true, IDNO)};
    EXPECT_EQ(Ask(), Box::Cancel);
    EXPECT_EQ(Ask(), Box::No);
    EXPECT_EQ(Ask(), Box::No);
}

TEST_F(MessageBoxes, OfferTheRememberedAnswerWhenTheModeShowsThem)
{
    core::RegWriteString(AnswersKey, "Key", "7 01-Jan-2001");
    SetShowingMode(TShowingMode::UseExceptToday);
    EXPECT_EQ(Ask(), Box::No);

    SetShowingMode(TShowingMode::ShowAll);
    TScriptedUser user{Presses(VK_RETURN), Remembers(false, IDYES)};
    EXPECT_EQ(Ask(), Box::No);
    TRememberedAnswer answer;
    EXPECT_TRUE(ReadRememberedAnswer("Key", answer));
    EXPECT_EQ(answer.Date, "01-Jan-2001");
    EXPECT_EQ(Ask(), Box::Yes);
    EXPECT_EQ(RememberedAnswerCount(), 0);
}

TEST_F(MessageBoxes, CountDownToTheDefaultButton)
{
    EXPECT_EQ(MessageDialog({}, "Text", "", {Box::CountDown, 1, Box::Yes, Box::No | Box::Default}), Box::No);

    TScriptedUser user{[](TDialog& dialog) {
        EXPECT_EQ(dialog.GetDlgItemText(TMessageDialog::IdTimeLeft), "Time left: 59:59");
        EXPECT_EQ(dialog.GetExStyle(), 0u) << "7200 has the bit of Box::Topmost";
        PostClick(dialog, IDOK);
    }};
    MessageDialog({}, "Text", "", {Box::CountDown, 7200, Box::OK});
}

TEST_F(MessageBoxes, WaitForTheUserOnceTheCountDownIsClicked)
{
    TMessageDialog dialog({}, "Text", "");
    TTimer longAfterZero{[&] { PostClick(dialog, IDNO); }};
    dialog.ApplyOptions({Box::CountDown, 1, Box::YesNo});
    dialog.OnShow = [&] {
        PostClick(dialog, TMessageDialog::IdTimeLeft);
        longAfterZero.Start(2800);
    };
    EXPECT_EQ(dialog.ExecuteModal(), Box::No);
}

TEST_F(MessageBoxes, CopyTheirText)
{
    TScriptedUser user{[](TDialog& dialog) {
        dialog.Perform(WM_SYSCOMMAND, TMessageDialog::CmCopyWholeMessage);
        EXPECT_EQ(GetClipboardData(CF_TEXT), "first line\r\nsecond\r\n");
        dialog.DlgItem<TOWLMemo>(TMessageDialog::IdText).Select(6, 4);
        dialog.Perform(WM_SYSCOMMAND, TMessageDialog::CmCopySelectedText);
        EXPECT_EQ(GetClipboardData(CF_TEXT), "line\r\n");
        PostClick(dialog, IDOK);
    }};
    MessageDialog({}, "first line\nsecond\n", "", {Box::OK});
}

TEST_F(MessageBoxes, KeepAllControlsApartAndOnTheScreen)
{
    const TStep checkLayout = [](TDialog& dialog) {
        EXPECT_LT(dialog.Width(), GetSystemMetrics(SM_CXSCREEN));
        EXPECT_LT(dialog.Height(), GetSystemMetrics(SM_CYSCREEN));
        for (const TControl* control : dialog.Controls()) {
            EXPECT_EQ(control->BoundsRect().Intersected(dialog.ClientRect()), control->BoundsRect());
            for (const TControl* other : dialog.Controls())
                EXPECT_TRUE(control == other || !control->BoundsRect().Intersects(other->BoundsRect()));
        }
        PostClick(dialog, IDCANCEL);
    };
    for (const std::string& text : {std::string(), std::string(9000, 'C'), std::string(200, '\n')}) {
        TScriptedUser user{checkLayout};
        QorMessageBox({}, text, "", {Box::YesNoCancel, Box::CountDown, 60}, 12, "Key");
    }
}

TEST_F(MessageBoxes, PreferencesClearAnswersAndSetTheMode)
{
    using TPreferences = TMsgBoxShowingDialog;
    core::RegWriteString(AnswersKey, "Old", "6 01-Jan-2001");
    core::RegWriteString(AnswersKey, "Older", "7 01-Jan-2000");
    WriteRememberedAnswer("New", IDYES);
    TScriptedUser user{
        Clicks(TPreferences::IdClearToday),
        Reads("Are you sure you want to delete today's default choices?", IDYES),
        Reads("All today's default choices have been cleared.", IDOK),
        Clicks(TPreferences::IdClearAll),
        Reads("Are you sure you want to delete 2 default choices?", IDNO),
        Clicks(TPreferences::IdFirstMode + 2),
        Clicks(IDOK),
    };
    ShowMessageBoxPreferences({});
    EXPECT_EQ(RememberedAnswerCount(), 2);
    EXPECT_EQ(core::RegReadIntDef("Common Settings\\Auto MessageBoxes", "Showing mode", -1), 2);
}

TEST(MessageText, HasOneKindOfLineBreak)
{
    EXPECT_EQ(NormalizeLineBreaks("a\r\nb\n\rc\n\nd\r", false), "a\r\nb\r\nc\r\n\r\nd");
    EXPECT_EQ(NormalizeLineBreaks("a\nb\r\n", true), "a b");
}

} // namespace
} // namespace qor::window
