#include "document/model/GraphDocument.h"
#include "drawmode/ToolRig.h"
#include "drawmode/links/HTDialog.h"
#include "drawmode/links/HTPageDialog.h"
#include "drawmode/res/Links.rh"
#include "lib/core/ErrorBox.h"
#include "lib/window/ScopeExit.h"
#include "lib/window/ScriptedUser.h"

#include <gtest/gtest.h>

namespace qor::drawmode {
namespace {

using namespace document;
using window::TTransfer;

class LinkDialogs : public testing::Test
{
protected:
    void SetUp() override
    {
        m_boxes = std::exchange(core::MessageBoxProc, [this](std::uint32_t, std::string_view text, auto...) {
            m_complaint = text;
            return gui::IDOK;
        });
    }

    void TearDown() override { core::MessageBoxProc = m_boxes; }

    /// Answers the complaint, if any.
    std::string Confirm(window::TDialog& dialog)
    {
        if (dialog.CanClose())
            dialog.TransferData(TTransfer::FromControls);
        return std::exchange(m_complaint, {});
    }

private:
    core::TMessageBoxProc m_boxes;
    std::string m_complaint;
};

TEST_F(LinkDialogs, OnlyAnEnabledKindWithATargetIsAccepted)
{
    THTDialogOptions options(false, 2, nullptr);
    THTDialog dialog(nullptr, ~LinkKindBit(TLinkKind::Execute), "/talks/one/slides.vx2", false, options);
    dialog.BuildWindow();
    EXPECT_FALSE(dialog.DlgItem(IDC_GO_TO).Enabled());
    EXPECT_EQ(Confirm(dialog), "Name of the execution file should be specified.");
    EXPECT_EQ(options.Link.Kind, TLinkKind::GoToPage);

    dialog.SetDlgItemText(IDC_LINK_PROGRAM, "/talks/one/tools/plot");
    EXPECT_EQ(Confirm(dialog), "");
    EXPECT_EQ(options.Link.Kind, TLinkKind::Execute);
    EXPECT_EQ(options.Link.Target, "tools/plot");
}

TEST_F(LinkDialogs, PageOptionsAreCheckedAndStored)
{
    const auto document = TGraphDocument::CreateNamed("slides.vx2");
    THTPageOptions options(document.get());
    options.Zoom = 75;
    options.Effect = 7;
    THTPageDialog dialog(nullptr, *document->PictureAt(0), options);
    dialog.BuildWindow();
    EXPECT_EQ(dialog.GetDlgItemText(IDC_PAGE_ZOOM), "37.5%");

    dialog.SetDlgItemText(IDC_DELAY, "2.5");
    for (const auto& [text, zoom] :
         {std::pair{"37.5%", 75}, {"600%", 1000}, {"Page Width", -2}, {"fit all", 0}, {"100%", 200}}) {
        dialog.SetDlgItemText(IDC_PAGE_ZOOM, text);
        options.Zoom = 0;
        EXPECT_EQ(Confirm(dialog), zoom == 0 ? "Incorrect zoom choice" : "");
        EXPECT_EQ(options.Zoom, zoom);
    }
    EXPECT_EQ(options.Delay, 25);
    EXPECT_EQ(options.Effect, 0);

    dialog.ControlClicked(IDC_WAVE);
    EXPECT_EQ(Confirm(dialog), "Name of the sound file should be specified.");
}

using Links = ToolRig;

TEST_F(Links, OnlyAConfirmedChangeModifiesTheDocument)
{
    const auto boxes = std::exchange(core::MessageBoxProc, [](auto...) { return gui::IDYES; });
    const window::TScopeExit restore([&boxes] { core::MessageBoxProc = boxes; });
    const auto modifies = [this](int button, const std::function<void()>& open) {
        Editor.Document->Modified = false;
        const window::TScriptedUser user{window::Clicks(button)};
        open();
        return Editor.Document->Modified;
    };

    const auto pageOptions = [this] { Command(ToolCommand::PageOptions); };
    EXPECT_FALSE(modifies(gui::IDCANCEL, pageOptions));
    EXPECT_TRUE(modifies(gui::IDOK, pageOptions));

    const auto link = [this] {
        Editor.MouseMove({200, 150}, 0);
        Editor.DoubleClick({200, 150}, 0);
    };
    AddShape({100, 100, 300, 200});
    Command(ToolCommand::Links);
    EXPECT_FALSE(modifies(gui::IDCANCEL, link));
    EXPECT_TRUE(modifies(gui::IDOK, link));
    EXPECT_TRUE(Top().Link());
    EXPECT_TRUE(modifies(IDC_DESTROY, link));
    EXPECT_FALSE(Top().Link());
}

} // namespace
} // namespace qor::drawmode
