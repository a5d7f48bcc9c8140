#include "namingdialog/NameInfoDialog.h"

#include "TestPaths.h"
#include "naming/state/ErrorInfo.h"
#include "naming/tables/DataFile.h"
#include "platform/gui/Application.h"
#include "platform/gui/Form.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Window.h"
#include "platform/system/File.h"
#include "support/ScratchFolder.h"

#include <gtest/gtest.h>

namespace qor::naming {
namespace {

/// Presses Escape in the dialog as soon as that disables it.
class TParent : public gui::TForm
{
public:
    void Dispatch(gui::TMessage& message) override
    {
        if (message.Msg == gui::WM_ENABLE && message.WParam == 0) {
            WasDisabled = true;
            if (Cancels)
                gui::PostMessage(gui::GetActiveWindow(), gui::WM_KEYDOWN, gui::VK_ESCAPE);
        }
        TForm::Dispatch(message);
    }

    bool Cancels = false;
    bool WasDisabled = false;
};

TEST(NameInfoDialog, HoldsItsParentAndStopsTheRunOnEscape)
{
    const tests::TScratchFolder folder;
    const std::string path = folder / "methane.mol";
    system::WriteWholeFile(path, "\n\n\n  1  0  0  0  0  0  0  0  0  0999 V2000\n"
                                 "    0.0000    0.0000    0.0000 C   0  0\nM  END\n");
    SetDataFolder(QOR_SUITE_DIR);
    TParent parent;
    parent.Show();

    EXPECT_EQ(NameWithProgress(path, parent.Handle()).Names[0].Name, "methane");
    EXPECT_TRUE(parent.WasDisabled);

    parent.Cancels = true;
    EXPECT_EQ(NameWithProgress(path, parent.Handle()).Error, MessageText(Msg::TerminatedByUser));
    EXPECT_TRUE(gui::IsWindowEnabled(parent.Handle()));
}

} // namespace
} // namespace qor::naming
