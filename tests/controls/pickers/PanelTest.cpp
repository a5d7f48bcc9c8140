#include "controls/panels/GrPanel.h"
#include "controls/panels/Pages.h"
#include "platform/gui/Application.h"

#include <gtest/gtest.h>

namespace qor::controls {
namespace {

class TPage : public TGrPanelSubDlg
{
public:
    TPage(gui::TControl* panel, gui::TControl* parent) : TGrPanelSubDlg(panel, parent, "PickerPage") {}

    void Activated() override { ++Activations; }
    bool CanLeave() override { return MayLeave; }

    int Activations = 0;
    bool MayLeave = true;
};

class Panel : public testing::Test
{
protected:
    static constexpr int IdPages = 101, IdBelow = 60, IdBeside = 61, IdWideEdit = 102;

    void ExpectSnugAround(const gui::TControl& container)
    {
        EXPECT_EQ(container.BoundsRect().TopLeft(), (TPoint{ContentMargin, Window.CaptionHeight() + ContentMargin}));
        EXPECT_EQ(Window.DlgItem(IdBelow).Top(), container.BoundsRect().Bottom + 4);
        EXPECT_EQ(Window.DlgItem(IdBeside).Left(), container.BoundsRect().Right + 4);
        EXPECT_EQ(Window.Width(), Window.DlgItem(IdBeside).BoundsRect().Right + ContentMargin);
        EXPECT_EQ(Window.Height(), Window.DlgItem(IdBelow).BoundsRect().Bottom + ContentMargin);
    }

    TGrPanel Window{nullptr, "PickerPanel", PanelStyle::All};
};

TEST_F(Panel, FollowsThePageThatItShows)
{
    auto& pages = gui::Make<TGrSubDlgControl>(&Window, IdPages);
    auto& large = gui::Make<TPage>(&Window, &pages);
    auto& small = gui::Make<TPage>(&Window, &pages);
    small.ShowDlgItem(IdWideEdit, false);
    pages.AddPage(&large, "Large");
    pages.AddPage(&small, "Small");
    window::CreateWindowObject(&Window, true);
    EXPECT_EQ(large.Activations, 1);
    ExpectSnugAround(pages);

    const TSize before = pages.BoundsRect().Size();
    large.MayLeave = false;
    pages.SelectPage(1);
    EXPECT_EQ(pages.ActivePage(), &large);
    large.MayLeave = true;
    for (const int index : {-1, 2, 0, 1, 1})
        pages.SelectPage(index);
    EXPECT_EQ(large.Activations, 1);
    EXPECT_EQ(small.Activations, 1);
    EXPECT_LT(pages.Width(), before.Width);
    EXPECT_LT(pages.Height(), before.Height);
    ExpectSnugAround(pages);
}

TEST_F(Panel, StaysRolledUpWhileItsPageChangesSize)
{
    auto& container = gui::Make<TOnePageControl>(&Window, IdPages);
    auto& page = gui::Make<TPage>(&Window, &container);
    container.SetPage(&page);
    window::CreateWindowObject(&Window, true);
    ExpectSnugAround(container);

    Window.ControlClicked(IdPanelRollUp);
    page.ShowDlgItem(IdWideEdit, false);
    FitPageToContents(page);
    EXPECT_EQ(Window.Height(), Window.CaptionHeight());
    Window.Perform(gui::WM_SYSCOMMAND, gui::SC_MAXIMIZE);
    ExpectSnugAround(container);
}

} // namespace
} // namespace qor::controls
