#include "BandFrame.h"
#include "controls/drawing/BitMapDrawer.h"
#include "controls/drawing/SharedObjects.h"
#include "controls/help/CommandHelp.h"
#include "controls/toolbars/BMPButton.h"
#include "controls/toolbars/GraphToolBar.h"
#include "controls/toolbars/MultipleCheckButton.h"
#include "graphics/bitmaps/Dib.h"
#include "lib/core/Exceptions.h"
#include "lib/core/FileStream.h"
#include "lib/window/Help.h"
#include "lib/window/ProgramFiles.h"

#include <gmock/gmock.h>

namespace qor::controls {

namespace {

using namespace gui;
using testing::ElementsAre;
using testing::IsEmpty;

TToolButton& ButtonOf(TToolbar& bar, int commandId)
{
    return dynamic_cast<TToolButton&>(*bar.FindTool(commandId));
}

void ClickTool(TToolbar& bar, int commandId)
{
    ClickAt(bar, ButtonOf(bar, commandId).GetBounds().Centre());
}

TEST(ToolBar, PictureNumberGivesKindAndGroup)
{
    TBandFrame frame;
    TToolbar bar(&frame, TBarOrientation::Top, 1);
    std::vector<TToolKind> kinds;
    for (const auto& tool : bar.Tools())
        kinds.push_back(tool->Kind);
    using enum TToolKind;
    EXPECT_THAT(kinds, ElementsAre(PushButton, Separator, CheckButton, CheckButton, Spacer, GroupButton, GroupButton,
                                   GroupButton));
    EXPECT_EQ(bar.Tools()[1]->Width(), 8);
    EXPECT_EQ(bar.ToolBarHintText({10, 10}), "Turn 90\xB0");
    for (const auto& [command, group] : {std::pair{104, 1}, {105, 1}, {106, 2}})
        EXPECT_EQ(dynamic_cast<TGroupButton&>(ButtonOf(bar, command)).Group, group);
}

TEST(ToolBar, ClicksPostCommands)
{
    TBandFrame frame;
    TToolbar bar(&frame, TBarOrientation::Top, 1);
    frame.Open();
    for (const int command : {101, 102, 102, 104, 104, 106, 105})
        ClickTool(bar, command);
    EXPECT_THAT(frame.TakeCommands(), ElementsAre(101, 102, 10102, 104, 106, 105));
    EXPECT_FALSE(ButtonOf(bar, 104).Down());
    EXPECT_TRUE(ButtonOf(bar, 106).Down());

    bar.EnableTool(101, false);
    ClickTool(bar, 101);
    DragMouse(bar, ButtonOf(bar, 102).GetBounds().Centre(), {-5, -5});
    EXPECT_THAT(frame.TakeCommands(), IsEmpty());
    EXPECT_FALSE(ButtonOf(bar, 102).Down());
}

TEST(ToolBar, SurvivesLosingThePressedTool)
{
    TBandFrame frame;
    TToolbar bar(&frame, TBarOrientation::Top, 1);
    frame.Open();
    bar.Perform(WM_LBUTTONDOWN, 0, ToParam(TPoint{10, 10}));
    bar.RemoveToolRange(101, 2);
    bar.Perform(WM_LBUTTONUP, 0, ToParam(TPoint{10, 10}));
    EXPECT_THAT(frame.TakeCommands(), IsEmpty());
    EXPECT_FALSE(GetCapture());
    EXPECT_FALSE(bar.FindTool(102));
    EXPECT_TRUE(bar.FindTool(103));
}

TEST(ToolBar, WrapsWhenNarrowAndVanishesWhenEmpty)
{
    TBandFrame frame;
    TGraphToolBar bar(&frame, TBarOrientation::Top, 1);
    TRect wide{0, 10, 600, 400}, narrow{0, 10, 110, 400};
    bar.Perform(WM_DOCK, 1, ToParam(&wide));
    EXPECT_EQ(wide.Top, 10 + 33);
    bar.Perform(WM_DOCK, 1, ToParam(&narrow));
    EXPECT_EQ(bar.BoundsRect(), (TRect{0, 10, 110, 10 + 2 * 33}));
    EXPECT_EQ(ButtonOf(bar, 104).GetBounds().TopLeft(), (TPoint{2, 35}));

    bar.RemoveAllTools();
    const TRect before = wide;
    bar.Perform(WM_DOCK, 1, ToParam(&wide));
    EXPECT_EQ(wide, before);
    EXPECT_TRUE(bar.BoundsRect().IsEmpty());
}

TEST(ToolBar, ButtonShowsTheAlternativeChosenLast)
{
    TBandFrame frame;
    TGraphToolBar bar(&frame, TBarOrientation::Left, 2);
    bar.Show();
    frame.Open();
    ASSERT_EQ(bar.Tools().size(), 4u) << "the button without alternatives is left out";
    auto& button = dynamic_cast<TMultipleCheckButton&>(*bar.Tools()[1]);
    TPopUpToolBar& popUp = *button.PopUp();

    bar.CheckTool(111, true);
    ClickAt(bar, button.GetBounds().BottomRight() - TPoint{2, 2});
    PressKey(frame, VK_ESCAPE);
    EXPECT_FALSE(popUp.Visible());
    for (int round = 0; round < 2; ++round) {
        ClickAt(bar, button.GetBounds().BottomRight() - TPoint{2, 2});
        ASSERT_TRUE(popUp.Visible());
        EXPECT_GE(popUp.Width(), ButtonOf(popUp, 122).GetBounds().Right);
        ClickTool(popUp, 123);
        EXPECT_FALSE(popUp.Visible());
    }
    EXPECT_THAT(frame.TakeCommands(), ElementsAre(123));
    EXPECT_EQ(button.HelpText(), "Three");
    EXPECT_FALSE(ButtonOf(bar, 111).Down());

    bar.CheckTool(121, false);
    EXPECT_TRUE(button.Down());
    bar.CheckTool(122, true);
    EXPECT_EQ(button.CommandId(), 122);

    popUp.RemoveToolRange(121, 3);
    EXPECT_TRUE(popUp.FindTool(button.CommandId())) << "the last alternative stays";
}

TEST(ToolBar, FileButtonIsCroppedOrRefused)
{
    TBandFrame frame;
    TToolbar bar(&frame, TBarOrientation::Top, {});
    const std::string file = window::UniqueTempFileName("btn", "bmp");
    EXPECT_THROW(TBMPButton(bar, 1, file, ""), core::EFail);
    {
        core::TDosStream stream(file, core::TFileMode::Create);
        graphics::TDib::CreateSized(40, 30, 16).WriteBmp(stream);
    }
    EXPECT_EQ(TBMPButton(bar, 1, file, "", {24, 0}).Image()->Size(), (TSize{24, 30}));
}

TEST(BitMapDrawer, GroupsBySizeAndFillsBehindMaskedImages)
{
    const auto silverSquare = [](int side) {
        TOwned bitmap{CreateBitmap({side, side})};
        const TOwned dc{CreateCompatibleDC()};
        SelectObject(dc.Get(), bitmap.Get());
        FillRect(dc.Get(), {0, 0, side, side}, SilverColor);
        return bitmap;
    };
    TBitMapDrawer drawer;
    EXPECT_EQ(drawer.AddBitmapHandle(silverSquare(4), true), 0);
    EXPECT_EQ(drawer.AddBitmapHandle(silverSquare(5), true), 100000);
    EXPECT_EQ(drawer.AddBitmapHandle(silverSquare(4), false), 1);
    EXPECT_EQ(drawer.AddResource(77), TBitMapDrawer::NoImage);
    EXPECT_EQ(drawer.ImageWidth(200000), 0);

    const TOwned<HBITMAP> target = silverSquare(4);
    const TOwned dc{CreateCompatibleDC()};
    SelectObject(dc.Get(), target.Get());
    for (const auto& [image, colour] : {std::pair{0, RGB(255, 0, 0)}, {1, SilverColor}}) {
        drawer.Draw(dc.Get(), {}, image, RGB(255, 0, 0));
        EXPECT_EQ(GetPixel(dc.Get(), {1, 1}), colour);
    }
}

TEST(CommandHelp, FindsCommandsRangesAndMenusAlongTheChain)
{
    EXPECT_THROW(TCommandHelper(99), core::EFail);
    TCommandHelper help(1);
    help.AddRange(3400, 3499, 1018);
    help.Chain(std::make_unique<TCommandHelper>(2));
    for (const auto& [command, topic] :
         {std::pair{3035, 3}, {3500, 0}, {13035, 3}, {3400, 1018}, {13450, 0}, {3499, 1018}, {0xF120, 7}, {4000, 9}}) {
        EXPECT_EQ(help.Lookup(command), topic != 0) << command;
        EXPECT_EQ(window::GetHelpContext(), topic) << command;
    }
    EXPECT_TRUE(help.MenuLookup("&Help"));
    EXPECT_EQ(window::GetHelpContext(), 40);
    EXPECT_FALSE(help.MenuLookup("&help"));
}

} // namespace

} // namespace qor::controls
