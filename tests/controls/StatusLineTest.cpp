#include "BandFrame.h"
#include "controls/bands/PageBox.h"
#include "controls/bands/Rulers.h"
#include "controls/lines/DocumentControls.h"
#include "controls/lines/LineToolBar.h"
#include "controls/lines/PaletteLine.h"
#include "controls/popups/ColorSelector.h"
#include "controls/popups/FloatListBox.h"
#include "document/editing/GraphInterface.h"
#include "lib/window/Application.h"

#include <gmock/gmock.h>

namespace qor::controls {

namespace {

using namespace gui;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

struct TRecordingInterface : document::TGraphInterface
{
    using TCall = std::array<int, 3>;

    bool HandleCommand(int code, document::TInterfaceArg first, document::TInterfaceArg second) override
    {
        Last = {code, first.Int(), second.Int()};
        return true;
    }

    TCall Last{};
};

struct StatusLine : testing::Test
{
    template <typename Control, typename... Arguments>
    Control& Add(Arguments&&... arguments)
    {
        auto& control = Make<Control>(std::forward<Arguments>(arguments)...);
        Line.InsertLeft(-1, &control);
        return control;
    }

    TRecordingInterface Editor;
    TBandFrame Frame;
    TStatusLine Line{&Frame, TDockSide::Bottom};
};

TEST_F(StatusLine, PlacesGroupsAndGrowsForATallerControl)
{
    auto& field = Add<TFileNameControl>(Line, "/home/a:b/Test.vx2");
    auto& right = Make<TSLTextButton>(&Line, &Line, "Right", 7);
    Line.InsertRight(5, &right);
    Frame.Open();
    EXPECT_EQ(field.Text(), "Test.vx2");
    EXPECT_EQ(right.BoundsRect().Right, Line.Width() - TStatusLine::FrameWidth);
    EXPECT_EQ(Line.FillControl()->BoundsRect().Right, right.Left());

    const int oldHeight = Line.Height();
    auto& tools = Add<TSLToolBarControl>(&Line, &Line, 1);
    field.SetText(std::string(30, 'W'));
    Application().ProcessMessages();
    EXPECT_GT(Line.Height(), oldHeight);
    EXPECT_EQ(tools.Left(), TStatusLine::FrameWidth + field.NeededWidth());

    ClickAt(tools.Bar);
    ClickAt(right);
    DragMouse(right, {3, 3}, {-3, 3});
    EXPECT_TRUE(Line.EnableCommand(7, false));
    ClickAt(right);
    EXPECT_THAT(Frame.TakeCommands(), ElementsAre(101, 7));

    Line.DeleteControl(&tools);
    Application().ProcessMessages();
    EXPECT_EQ(Line.Height(), oldHeight);
    EXPECT_FALSE(Line.CheckCommand(102, true));
}

TEST_F(StatusLine, ZoomReadsNumbersAndNamedEntries)
{
    auto& zoom = Add<TSLZoomControl>(Line, Editor);
    Frame.Open();
    const auto type = [&](const char* text) {
        zoom.Combo.TControl::SetText(text);
        zoom.Combo.Perform(WM_KEYDOWN, VK_RETURN);
        return std::exchange(Editor.Last, {});
    };
    EXPECT_THAT(type("250"), ElementsAre(30, 500, 0));
    EXPECT_THAT(type("800"), ElementsAre(30, 1000, 0));
    EXPECT_THAT(type("37.5%"), ElementsAre(30, 75, 0));
    EXPECT_THAT(type("12,5"), ElementsAre(30, 25, 0));
    zoom.SetZoom(75);
    for (int round = 0; round < 2; ++round)
        EXPECT_THAT(type("Fit All"), ElementsAre(30, 0, 4));
    for (const char* refused : {"", "large", "1.2.3"}) {
        EXPECT_THAT(type(refused), ElementsAre(0, 0, 0));
        EXPECT_EQ(zoom.Combo.Text(), "37.5%");
    }
}

TEST_F(StatusLine, AcceleratorsComeBackWhateverTheOrder)
{
    window::TOWLApplication application("Test");
    auto& zoom = Add<TSLZoomControl>(Line, Editor);
    Frame.Open();
    zoom.Combo.Perform(CN_COMMAND, MAKEWPARAM(0, CBN_SETFOCUS));
    EXPECT_TRUE(application.AcceleratorsOff);
    {
        const TAcceleratorPause activePanel;
        zoom.Combo.Perform(CN_COMMAND, MAKEWPARAM(0, CBN_KILLFOCUS));
        EXPECT_TRUE(application.AcceleratorsOff);
    }
    EXPECT_FALSE(application.AcceleratorsOff);
}

TEST_F(StatusLine, PageSelectorStepsAndPicksFromItsList)
{
    auto& pages = Add<TSLPageSelector>(Line, Editor, 566, 567);
    Frame.Open();
    pages.SetPages(std::vector<std::string>(12, "Page"), 11);
    EXPECT_EQ(pages.PageNumber.Text(), "Page 12/12");
    ClickAt(pages.PreviousButton);
    ClickAt(pages.NextButton);
    EXPECT_THAT(Frame.TakeCommands(), ElementsAre(567));

    ClickAt(pages.PageNumber);
    TFloatListBox* list = pages.PageNumber.ListBox;
    ASSERT_TRUE(list);
    EXPECT_EQ(list->TopIndex(), 2);
    ClickAt(*list, list->ItemRect(4).Centre());
    EXPECT_THAT(Editor.Last, ElementsAre(32, 10, 4));
    EXPECT_FALSE(pages.PageNumber.ListBox);
    EXPECT_FALSE(GetCapture());
}

TEST(PaletteLine, PostsTheColoursOfCellsAndSelector)
{
    ASSERT_EQ(LinePalette().Count(), 28);
    ASSERT_EQ(SelectorPalette().Count(), 256);
    TBandFrame frame;
    TPaletteLine line(&frame);
    frame.Open();
    ClickAt(line.PaletteControl);
    line.PaletteControl.Perform(WM_RBUTTONDOWN, 0, ToParam(TPoint{2 * line.PaletteControl.NeededHeight(), 3}));

    ClickAt(line.MoreButton);
    ClickAt(*line.MoreButton.Selector, {-10, -10});
    EXPECT_FALSE(line.MoreButton.Selector) << "a click outside closes it";
    ClickAt(line.MoreButton);
    TColorSelector& selector = *line.MoreButton.Selector;
    ClickAt(selector, selector.CellRect(SelectorPalette().IndexOfColor(RGB(255, 0, 0))).Centre());
    EXPECT_THAT(frame.Requests,
                ElementsAre(Pair(6, 0), Pair(1, LinePalette().ColorAt(1).Color), Pair(2, RGB(255, 0, 0))));
}

TEST(PaletteLine, SelectorGivesWayToEscapeMenusAndDialogs)
{
    TBandFrame frame;
    TPaletteLine line(&frame);
    frame.Open();
    const std::function<void()> interruptions[] = {[&] { PressKey(frame, VK_ESCAPE); },
                                                   [&] { PressKey(frame, VK_MENU, WM_SYSKEYDOWN); },
                                                   [] { SendMessage(GetCapture(), WM_CANCELMODE); }};
    for (const auto& interrupt : interruptions) {
        ClickAt(line.MoreButton);
        ASSERT_TRUE(line.MoreButton.Selector);
        interrupt();
        EXPECT_FALSE(line.MoreButton.Selector);
        EXPECT_FALSE(GetCapture());
    }
    EXPECT_THAT(frame.Requests, IsEmpty());
}

TEST(IndexList, FindsCellsAndTheMixedRow)
{
    TBandFrame frame;
    const TCustomIndexListWnd grid(&frame, true, 0, {15, 15}, 5, 2);
    EXPECT_EQ(grid.Rows, 3);
    EXPECT_EQ(grid.IndexAt({5, 5}), TCustomIndexListWnd::MixedIndex);
    EXPECT_EQ(grid.IndexAt({grid.Width() - 1, grid.Height() - 30}), 3);
    EXPECT_EQ(grid.IndexAt({grid.Width() - 5, grid.Height() - 5}), 4);
    EXPECT_EQ(grid.IndexAt({5, grid.Height() + 5}), -1);
}

TEST(Ruler, LabelsFollowUnitAndZoom)
{
    using enum graphics::TUnit;
    struct TCase
    {
        graphics::TUnit Unit;
        int Span;
        TRulerScale::TLabel ThirdLabel;
    };
    for (const auto& [unit, span, label] : {TCase{Inch, 4512, {"1", 1, 2}},
                                            {Inch, 9024, {"", 3, 4}},
                                            {Inch, 0, {"120"}},
                                            {Millimetre, 4512, {"30"}},
                                            {Centimetre, 1128, {"15"}},
                                            {Point, 4512, {"150"}}}) {
        const TRulerScale scale(unit, span, 33);
        EXPECT_EQ(scale.LabelOf(3 * scale.TicksPerLabel), label) << span;
    }
}

TEST(PageBox, KeepsTheNewestRecentPages)
{
    TWinPageInfo fixed("Rings", TPageKind::Fixed, 0), newer("Sugars", TPageKind::Recent, 7),
        older("Steroids", TPageKind::Recent, 3), unlisted("Terpenes", TPageKind::Unlisted, 0);
    TBandFrame frame;
    TWinPageBox box(&frame, {&fixed, &newer, &older, &unlisted}, 18, 2, 2);
    frame.Open();
    box.Select(&unlisted);
    EXPECT_THAT(box.RecentPages(), ElementsAre(&newer, &unlisted));
    EXPECT_EQ(older.Kind, TPageKind::Unlisted);

    ClickAt(box, box.TabRect(&unlisted).Centre());
    EXPECT_THAT(frame.Requests, IsEmpty());
    ClickAt(box, box.TabRect(&newer).Centre());
    EXPECT_THAT(frame.Requests, ElementsAre(Pair(9, 1)));
}

} // namespace

} // namespace qor::controls
