#include "Samples.h"
#include "document/editing/GrBaseHandler.h"
#include "document/editing/GraphObjSelector.h"
#include "document/editing/Lasso.h"
#include "document/editing/TemplateObjectInfo.h"
#include "document/editing/ViewPref.h"
#include "platform/gui/Keyboard.h"

#include <gmock/gmock.h>

namespace qor::document {
namespace {

using namespace graphics;
using testing::ElementsAre;
using TLog = std::vector<std::string>;

/// An editor whose window is a bitmap.
class TTestEditor : public TGrBaseHandler
{
public:
    TCanvas Canvas{{300, 300}};
    std::vector<TRect> Invalidated;
    std::vector<TRect> ZoomedTo;

    void OpenMarkPort() override { PrepareForXor(*(MarkPort = &Canvas.Port)); }
    void CloseMarkPort() override { MarkPort = nullptr; }
    void OpenTrackingMarkPort() override { OpenMarkPort(); }
    void CloseTrackingMarkPort() override { CloseMarkPort(); }
    void UpdateCursor() override {}
    void ZoomToRect(const TRect& rect) override { ZoomedTo.push_back(rect); }

    void BeginTracking() override
    {
        TGrBaseHandler::BeginTracking();
        PrepareForXor(*(FeedbackPort = &Canvas.Port));
    }

    void EndTracking() override
    {
        TGrBaseHandler::EndTracking();
        FeedbackPort = nullptr;
    }

    void InvalidateRect(const TRect& rect, bool /*erase*/) override
    {
        if (!AddToInvalidateBatch(rect))
            Invalidated.push_back(rect);
    }
};

class TLoggingMode : public TLocalHandler
{
public:
    TLoggingMode(TGrBaseHandler& editor, int id, TLog& log) : TLocalHandler(editor, id), m_log(log) {}

    TObjectList Selection;

    void Activate() override { Note("activate"); }
    void LeftButtonUp(TPoint, int) override { Note("up"); }
    void MouseMove(TPoint, int) override { Note("move"); }
    void HandOverSelection(TObjectList& objects) override { objects = Selection; }
    void TakeOverSelection(const TObjectList& objects) override { Selection = objects; }

    void Deactivate() override
    {
        Selection.clear();
        Note("deactivate");
    }

private:
    void Note(const std::string& event) { m_log.push_back(event + ' ' + std::to_string(CommandId)); }

    TLog& m_log;
};

class Editing : public testing::Test
{
protected:
    void SetUp() override { Editor.Initialize(); }
    void TearDown() override { ViewPref() = {}; }

    TLoggingMode& AddMode(int id)
    {
        return static_cast<TLoggingMode&>(Editor.AddLocalHandler(std::make_unique<TLoggingMode>(Editor, id, Log)));
    }

    bool ScreenIsBlank() const { return Editor.Canvas.Pixels() == m_blank; }

    TLog Log;
    TTestEditor Editor;

private:
    std::vector<std::uint8_t> m_blank = Editor.Canvas.Pixels();
};

TEST_F(Editing, InputReachesTheActiveModeOnlyWhileTheEditorIsActive)
{
    AddMode(1);
    EXPECT_TRUE(Editor.HandleCommand(1));
    Editor.LeftButtonUp({}, 0);
    Editor.Activate();
    Editor.LeftButtonUp({}, 0);
    EXPECT_THAT(Log, ElementsAre("activate 1", "up 1", "move 1"));
    EXPECT_FALSE(Editor.HandleCommand(2));
}

TEST_F(Editing, TheSelectionFollowsAChangeOfMode)
{
    TLoggingMode& first = AddMode(1);
    TLoggingMode& second = AddMode(2);
    Editor.Activate();
    Editor.SetActiveHandler(&second);
    second.Selection = {&AddRect(*Editor.Picture)};

    Editor.HandleCommand(ViewCommand::NextMode);
    Editor.SetActiveHandler(&first);
    EXPECT_THAT(Log, ElementsAre("activate 2", "deactivate 2", "activate 1"));
    EXPECT_THAT(first.Selection, ElementsAre(Editor.Picture->ObjectAt(0)));
}

TEST_F(Editing, ZoomBackRetracesTheViewsAndThenStepsOut)
{
    Editor.SetViewOrigin({70, 80});
    Editor.SetZoomValue(300);
    Editor.SetViewOrigin({0, 0});
    for (int i = 0; i < 3; ++i)
        Editor.ZoomIn();
    EXPECT_EQ(Editor.Zoom, 800);

    for (const int expected : {400, 300, 200, 150, 100, 50, 25, 10, 10}) {
        Editor.HandleCommand(ViewCommand::ZoomBack);
        EXPECT_EQ(Editor.Zoom, expected);
    }
    EXPECT_EQ(Editor.ViewOrigin, (TPoint{70, 80}));
}

TEST_F(Editing, TheZoomRectangleTakesOneDragOrClick)
{
    Editor.SetActiveHandler(&AddMode(1));
    Editor.Activate();
    const auto startDrag = [this](TPoint from, TPoint to) {
        Editor.HandleCommand(ViewCommand::ZoomRectangle);
        Editor.LeftButtonDown(from, 0);
        Editor.MouseMove(to, 0);
    };

    startDrag({200, 20}, {100, 100});
    EXPECT_FALSE(ScreenIsBlank());
    Editor.LeftButtonUp({50, 90}, 0);
    startDrag({20, 20}, {21, 21});
    Editor.LeftButtonUp({21, 21}, 0);
    startDrag({20, 20}, {90, 90});
    Editor.KeyDown(gui::VK_ESCAPE, 0);

    EXPECT_THAT(Editor.ZoomedTo, ElementsAre(TRect{50, 20, 200, 90}));
    EXPECT_EQ(Editor.Zoom, 400);
    EXPECT_FALSE(Editor.InZoomRectangleMode() || Editor.IsTracking());
    EXPECT_THAT(Log, ElementsAre("activate 1"));
    EXPECT_TRUE(ScreenIsBlank());
}

TEST_F(Editing, SnapsToTheNearestPointOfEachGrid)
{
    const struct
    {
        TGridMode Mode;
        TPoint From;
        TPoint To;
    } cases[] = {{TGridMode::Rectangular, {160, 440}, {300, 300}},
                 {TGridMode::TriangularRows, {100, 200}, {150, 260}},
                 {TGridMode::TriangularRows, {20, 140}, {0, 0}},
                 {TGridMode::TriangularColumns, {200, 100}, {260, 150}},
                 {TGridMode{9}, {7, 8}, {7, 8}}};
    ViewPref().Units = TUnit::Inch;
    ViewPref().GridStep = {1, 1};
    for (const auto& [mode, from, to] : cases) {
        ViewPref().GridMode = mode;
        for (const bool snapping : {false, true}) {
            ViewPref().SnapToGrid = snapping;
            TPoint point = from;
            Editor.SnapToGrid(point);
            EXPECT_EQ(point, snapping ? to : from);
        }
    }
}

TEST_F(Editing, NestedBatchesInvalidateOnce)
{
    Editor.BeginInvalidateBatch();
    Editor.InvalidateRect({0, 0, 10, 10}, false);
    Editor.BeginInvalidateBatch();
    Editor.InvalidateFromObject({50, 50, 60, 70}, nullptr);
    Editor.EndInvalidateBatch();
    Editor.EndInvalidateBatch();
    EXPECT_THAT(Editor.Invalidated, ElementsAre(TRect{0, 0, 60, 70}));
}

TEST_F(Editing, HandlesAreHitWhereTheyAreDrawn)
{
    using enum TObjectHandle;
    const TDrawRect& rect = AddRect(*Editor.Picture, {100, 100, 200, 160});
    Editor.DrawObjectHandles(rect);
    const std::pair<TPoint, TObjectHandle> cases[] = {
        {{91, 91}, TopLeft}, {{209, 169}, BottomRight}, {{206, 94}, TopRight}, {{94, 166}, BottomLeft},
        {{94, 130}, Left},   {{206, 130}, Right},       {{150, 94}, Top},      {{150, 166}, Bottom},
        {{150, 130}, Body},  {{90, 94}, None},          {{210, 166}, None}};
    for (const auto& [point, handle] : cases) {
        EXPECT_EQ(Editor.HitObjectHandle(rect, point, 3), handle);
        EXPECT_EQ(Editor.Canvas.PixelAt(point), handle > Body ? BlackColor : WhiteColor) << point.X << ' ' << point.Y;
    }
}

TEST_F(Editing, MarksAndHintsLeaveNothingBehind)
{
    const TDrawLine& line = Editor.Picture->Emplace<TDrawLine>(TRPoint(20, 20), TRPoint(200, 90), &BlackPen, nullptr);
    for (const bool blank : {false, true}) {
        Editor.DrawObjectSelection(line);
        Editor.DrawHandleMark({50, 200}, false);
        EXPECT_EQ(ScreenIsBlank(), blank);
    }

    Editor.TextMarker.SetText("dx:1");
    Editor.TextMarker.ShowAt({10, 10});
    Editor.TextMarker.SetText("dx:25");
    Editor.TextMarker.ShowAt({30, 30});
    EXPECT_FALSE(ScreenIsBlank());
    Editor.TextMarker.Hide();
    EXPECT_TRUE(ScreenIsBlank());

    ViewPref().InfoCursor = false;
    Editor.TextMarker.ShowAt({30, 30});
    EXPECT_TRUE(ScreenIsBlank());
    EXPECT_FALSE(Editor.MarkPort);
}

TEST_F(Editing, ATemplateOutlineIsErasedWhereItWasDrawn)
{
    TTemplateObjectInfo info(AddRect(*Editor.Picture, {20, 20, 90, 90}), {});
    Editor.Picture->Clear();
    Editor.BeginTracking();
    info.DrawOutline(*Editor.FeedbackPort);
    EXPECT_FALSE(ScreenIsBlank());
    info.Picture().MoveAll(30, 30);
    info.EraseOutline(*Editor.FeedbackPort);
    EXPECT_TRUE(ScreenIsBlank());
}

TEST_F(Editing, AListPortReplaysRangesWithTheirPens)
{
    Editor.BeginTracking();
    TListPort list;
    list.AttachScreenPort(Editor.FeedbackPort);
    list.Pen.SetColor(0x00FFFF);
    list.DrawLine({0, 10}, {100, 10});
    list.Pen.SetColor(0xFFFF00);
    list.DrawLine({0, 20}, {100, 20});

    list.ReplayRange(*Editor.FeedbackPort, 0, 1);
    list.DeleteRange(0, 1);
    EXPECT_EQ(Editor.Canvas.PixelAt({50, 20}), 0x0000FFU);
    list.ReplayTo(*Editor.FeedbackPort);
    EXPECT_TRUE(ScreenIsBlank());
}

TEST_F(Editing, AShrinkingBandDropsOnlyWhatItAdded)
{
    TGraphObjSelector selector(Editor, [] { return true; });
    TDrawRect& earlier = AddRect(*Editor.Picture, {200, 200, 250, 250});
    TDrawRect& banded = AddRect(*Editor.Picture, {20, 20, 90, 90});
    const auto dragTo = [&](const TRect& band) {
        selector.StartCandidates();
        for (TGraphObject* object : Editor.Picture->Objects)
            selector.SelectIfInside(*object, band, nullptr);
        selector.RedrawChangedMarks();
    };

    selector.Add(&earlier);
    selector.DrawSelectionMarks();
    selector.PutAside();
    dragTo({290, 290, 0, 0});
    EXPECT_THAT(selector.Objects(), ElementsAre(&banded));
    dragTo({10, 10, 0, 0});
    selector.BringBack();
    EXPECT_THAT(selector.Objects(), ElementsAre(&earlier));
    selector.DrawSelectionMarks();
    EXPECT_TRUE(ScreenIsBlank());
}

TEST_F(Editing, TheSelectorActsOnlyWhileEnabled)
{
    bool enabled = true;
    TGraphObjSelector selector(Editor, [&enabled] { return enabled; });
    TDrawRect& rect = AddRect(*Editor.Picture, {20, 0, 90, 10});
    selector.RestoreIndexes(TGraphObjSelector::TSet::Selected, {0, 5});
    selector.Flip({10, 0}, {20, 10});
    EXPECT_TRUE(Near(rect.GetExtent(), {10, 10, 20, 80}));

    enabled = false;
    EXPECT_TRUE(selector.DeleteSelected().IsEmpty());
    enabled = true;
    selector.SetHotObject(&rect);
    EXPECT_FALSE(selector.DeleteSelected().IsEmpty());
    EXPECT_TRUE(Editor.Picture->IsEmpty());
    EXPECT_FALSE(selector.HotObject());
}

TEST(Lasso, StaysClosedAsItGrows)
{
    TLasso lasso;
    lasso.Start();
    for (const TPoint point : {TPoint{0, 0}, {100, 0}, {0, 100}})
        lasso.AddPoint(point);
    EXPECT_THAT(lasso.Points(), ElementsAre(TPoint{0, 0}, TPoint{100, 0}, TPoint{0, 100}, TPoint{0, 0}));
    EXPECT_TRUE(lasso.Contains(TRect{10, 10, 40, 40}));
    EXPECT_FALSE(lasso.Contains(TRect{10, 10, 60, 60}));

    for (int i = 0; i < 10000; ++i)
        lasso.AddPoint({0, 100});
    EXPECT_EQ(lasso.Points().size(), TLasso::MaxPoints + 1U);
}

} // namespace
} // namespace qor::document
