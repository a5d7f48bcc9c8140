#include "controls/dialogs/InputDialog.h"
#include "controls/dialogs/QorDialog.h"
#include "lib/core/ErrorBox.h"
#include "lib/window/ScopeExit.h"
#include "lib/window/ScriptedUser.h"
#include "platform/gui/Buttons.h"
#include "platform/gui/Panels.h"

#include <gmock/gmock.h>

namespace qor::controls {
namespace {

using namespace gui;
using testing::ElementsAre;

class TFilledEdit : public TEdit
{
public:
    using TEdit::TEdit;

    void Dispatch(TMessage& message) override
    {
        if (message.Msg == WM_VALIDATECONTROL)
            message.Result = Text().empty();
        else
            TEdit::Dispatch(message);
    }
};

class TSampleForm : public TQorDialog
{
public:
    TSampleForm()
    {
        Edit.SetParent(this);
        Panel.SetParent(this);
        for (const auto& [button, kind] : {std::pair{&Ok, TButtonKind::OK}, {&Help, TButtonKind::Help}}) {
            button->SetKind(kind);
            button->SetParent(&Panel);
        }
    }

    void TransferValues(bool toControls) override { Events.push_back(toControls ? "filled" : "read"); }

    int RunWith(std::function<void()> user)
    {
        PostCall(std::move(user));
        return ShowModal();
    }

    TFilledEdit Edit{this};
    TPanel Panel{this};
    TBitBtn Ok{this};
    TBitBtn Help{this};
    std::vector<std::string> Events;
};

TEST(FormDialog, AControlThatObjectsKeepsItOpen)
{
    static int complaints = 0;
    const window::TScopeExit restore{[former = core::MessageBoxProc] { core::MessageBoxProc = former; }};
    core::MessageBoxProc = [](auto, auto, auto, auto) { return ++complaints; };

    TSampleForm form;
    const int result = form.RunWith([&] {
        form.Ok.SetFocus();
        form.Ok.Click();
        EXPECT_EQ(form.ModalResult, 0);
        EXPECT_EQ(form.ActiveControl(), &form.Edit);
        EXPECT_THAT(form.Events, ElementsAre("filled"));

        form.Edit.SetText("benzene");
        form.Perform(CM_DIALOGKEY, VK_RETURN);
        EXPECT_EQ(form.ActiveControl(), &form.Ok);
    });
    EXPECT_EQ(result, IDOK);
    EXPECT_EQ(complaints, 1);
    EXPECT_THAT(form.Events, ElementsAre("filled", "read"));
    EXPECT_FALSE(form.Help.Visible());
}

TEST(FormDialog, EscapeReadsNothingAndItCanRunAgain)
{
    TSampleForm form;
    form.Edit.SetText("benzene");
    EXPECT_EQ(form.RunWith([&] { form.Perform(CM_DIALOGKEY, VK_ESCAPE); }), IDCANCEL);
    EXPECT_EQ(form.RunWith([&] { form.Ok.Click(); }), IDOK);
    EXPECT_THAT(form.Events, ElementsAre("filled", "filled", "read"));
}

TEST(InputDialog, OnlyOKChangesTheText)
{
    std::string text = "old";
    for (const int button : {IDCANCEL, IDOK}) {
        const window::TScriptedUser user{[button](window::TDialog& dialog) {
            EXPECT_EQ(dialog.GetDlgItemText(TInputDialog::IdInput), "old");
            dialog.SetDlgItemText(TInputDialog::IdInput, "much too long");
            window::PostClick(dialog, button);
        }};
        EXPECT_EQ(TInputDialog(nullptr, "Rename", "&Name:", text, 5).ExecuteModal(), button);
    }
    EXPECT_EQ(text, "much");
}

} // namespace
} // namespace qor::controls
