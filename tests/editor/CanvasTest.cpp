#include "controls/Messages.h"
#include "editor/CanvasRig.h"
#include "editor/canvas/ScreenSaver.h"
#include "platform/system/Time.h"

#include <gmock/gmock.h>

namespace qor::editor {
namespace {

using namespace document;
using namespace gui;

/// Drags a band with a hint beside it, and highlights the object under the mouse.
class TBandTool : public TLocalHandler
{
public:
    TBandTool(TGrBaseHandler& editor, bool buffered) : TLocalHandler(editor), m_buffered(buffered) {}

    void LeftButtonDown(TPoint point, int) override
    {
        Band = TRect::At(point, {});
        m_dragging = true;
        if (m_buffered) {
            const TRect all{0, 0, 3000, 3000};
            EditHandler().BeginBufferedTracking(&all);
        } else {
            EditHandler().BeginTracking();
            DrawFeedback(*EditHandler().FeedbackPort);
        }
    }

    void MouseMove(TPoint point, int) override
    {
        TGrBaseHandler& editor = EditHandler();
        Mouse = point;
        if (m_dragging) {
            DrawFeedback(*editor.FeedbackPort);
            Band = {Band.Left, Band.Top, point.X, point.Y};
            DrawFeedback(*editor.FeedbackPort);
            editor.TextMarker.SetText(std::to_string(Band.Width()));
            editor.TextMarker.ShowAt(point - TPoint{200, 100});
            editor.FlushTracking();
        } else if (const TGraphObject* object = editor.Picture->FindObjectAt(point, 5); object != m_hot) {
            DrawMarks();
            m_hot = object;
            DrawMarks();
        }
    }

    void LeftButtonUp(TPoint, int) override
    {
        if (!m_dragging)
            return;
        EditHandler().TextMarker.Hide();
        DrawFeedback(*EditHandler().FeedbackPort);
        m_dragging = false;
        EditHandler().EndTracking();
    }

    void DrawFeedback(TGraphPort& port) override
    {
        if (m_dragging)
            port.DrawFrame(Band);
    }

    void DrawMarks() override
    {
        if (m_hot)
            EditHandler().DrawObjectSelection(*m_hot);
    }

    void EraseFeedback(TGraphPort& port) override { DrawFeedback(port); }
    void MouseLeave() override { ++Leaves; }
    void KeyChar(int character, std::uint32_t) override { Typed += static_cast<char>(character); }

    TRect Band;
    TPoint Mouse;
    int Leaves = 0;
    std::string Typed;

private:
    bool m_buffered;
    bool m_dragging = false;
    const TGraphObject* m_hot = nullptr;
};

class Canvas : public testing::Test, public tests::TCanvasRig
{
public:
    Canvas()
    {
        for (int i = 0; i < 40; ++i) {
            AddShape<TDrawEllipse>({100 + 90 * i, 80 + 70 * i, 420 + 90 * i, 300 + 70 * i});
            AddLine({50, 100 + 97 * i}, {2400, 400 + 61 * i});
        }
        Repaint();
    }

    static bool WaitFor(const std::function<bool()>& condition, std::uint32_t milliseconds = 20000)
    {
        for (const auto start = system::GetTickCount(); !condition(); Settle()) {
            if (system::GetTickCount() - start > milliseconds)
                return false;
            WaitMessage(10);
        }
        return true;
    }

    static void Xdotool(const std::string& words) { ASSERT_EQ(std::system(("xdotool " + words).c_str()), 0); }

    /// Moves the real mouse to a point of the frame, and waits until the tool has seen a move.
    void MoveTo(TPoint point, const TBandTool& tool)
    {
        const TPoint before = tool.Mouse;
        // The window manager may still be placing the window.
        for (int attempt = 0; attempt < 20 && tool.Mouse == before; ++attempt) {
            const TPoint screen = Frame.ClientToScreen(point) + TPoint{attempt % 2, 0};
            Xdotool("mousemove " + std::to_string(screen.X) + " " + std::to_string(screen.Y));
            WaitFor([&] { return tool.Mouse != before; }, 1000);
        }
        ASSERT_NE(tool.Mouse, before);
    }

    void Click(TPoint pixel)
    {
        Table.Perform(WM_LBUTTONDOWN, MK_LBUTTON, ToParam(pixel));
        Table.Perform(WM_LBUTTONUP, 0, ToParam(pixel));
    }

    COLORREF PixelAt(TPoint pixel) { return GetPixel(TOwned{GetDC(Table.Handle())}.Get(), pixel); }
};

TEST_F(Canvas, ZoomIsKeptWithinItsLimitsAndSizesTheCanvas)
{
    for (const auto& [asked, kept, pixels] : {std::tuple{200, 200, 4512}, {10, 20, 451}, {5000, 1250, 28200}}) {
        Editor.ApplyZoomState({asked, {}});
        EXPECT_EQ(Editor.Zoom, kept);
        EXPECT_EQ(Table.BoundsRect().Size(), (TSize{pixels, pixels}));
    }
    Editor.ZoomToRect({500, 500, 500, 501});
    EXPECT_EQ(Editor.Zoom, 1000);
}

TEST_F(Canvas, ZoomingBackReturnsToTheEarlierView)
{
    Frame.Scroller()->ScrollTo(7, 12);
    Editor.ZoomInAt({2000, 3000});
    EXPECT_EQ(Editor.Zoom, 400);
    EXPECT_NEAR(Frame.VisibleRect().Centre().X, 2000, 50);
    EXPECT_NEAR(Frame.VisibleRect().Centre().Y, 3000, 50);

    EXPECT_TRUE(Frame.Perform(WM_COMMAND, ViewCommand::ZoomBack));
    EXPECT_EQ(Editor.Zoom, 200);
    EXPECT_EQ(Frame.Scroller()->Position(), (TPoint{7, 12}));
    Editor.ZoomBack();
    EXPECT_EQ(Editor.Zoom, 150);
    EXPECT_EQ(Debris(), 0);
}

TEST_F(Canvas, FitsThePageAndScrollsThingsIntoView)
{
    const TRect page = Table.GetPageRect();
    Editor.ZoomToFit(TZoomFit::Page);
    EXPECT_NEAR(Frame.VisibleRect().Height(), page.Bottom, page.Bottom / 10);
    Editor.ZoomToFit(TZoomFit::PageWidth);
    EXPECT_NEAR(Frame.VisibleRect().Width(), page.Right, page.Right / 10);

    Editor.SetZoomKeepView(200);
    for (const TPoint point : {TPoint{9000, 7000}, TPoint{300, 8000}, TPoint{5000, 400}}) {
        Editor.ScrollIntoView(TRect::At(point, {}).Inflated(120, 120));
        EXPECT_TRUE(Frame.VisibleRect().Contains(point));
    }
}

TEST_F(Canvas, TakesAllOfTheFreeRectangle)
{
    TRect free{10, 20, 600, 450};
    Frame.Perform(controls::WM_DOCK, 1, ToParam(&free));
    EXPECT_EQ(Frame.BoundsRect(), (TRect{10, 20, 600, 450}));
    EXPECT_EQ(free, TRect{});
    EXPECT_EQ(Debris(), 0);
}

TEST_F(Canvas, PaintsPageShadowSurroundAndGrid)
{
    Editor.Picture->Clear();
    ViewPref().GridShown = true;
    ViewPref().Units = graphics::TUnit::Inch;
    ViewPref().GridStep = {0.1, 0.1};
    Editor.SetZoomKeepView(50);
    Repaint();

    const TPoint corner = Editor.ToDevice(Table.GetPageRect().BottomRight() - TPoint{1, 1});
    EXPECT_EQ(PixelAt({corner.X - 3, 51}), CurrentPageColor);
    for (int y = 48; y < 56; ++y)
        EXPECT_EQ(PixelAt({corner.X, y}), 0U);
    EXPECT_EQ(PixelAt({corner.X + 4, 51}), 0x808080U);
    EXPECT_EQ(PixelAt({corner.X + 5, 51}), GetSysColor(COLOR_APPWORKSPACE));
    // A step of 2.4 pixels is thinned to every sixth point.
    EXPECT_EQ(PixelAt({72, 72}), 0U);
    EXPECT_EQ(PixelAt({60, 72}), CurrentPageColor);
}

TEST_F(Canvas, PiecemealPaintingEqualsOneRepaint)
{
    ViewPref().GridShown = true;
    for (const auto& [zoom, mode] : {std::pair{200, TGridMode::TriangularColumns},
                                     {53, TGridMode::TriangularRows},
                                     {730, TGridMode::Rectangular}}) {
        ViewPref().GridMode = mode;
        Editor.ApplyZoomState({zoom, {}});
        Repaint();
        for (const TPoint step : {TPoint{1, 0}, {0, 1}, {3, 2}, {-1, -1}, {0, 5}, {-2, -6}})
            Frame.Scroller()->ScrollBy(step.X, step.Y);
        EXPECT_EQ(Debris(), 0) << "scrolled at " << zoom;
        for (int i = 0; i < 30; ++i)
            Editor.InvalidateRect(TRect::At({37 * i, 29 * i}, {111, 83}));
        EXPECT_EQ(Debris(), 0) << "patched at " << zoom;
    }
}

TEST_F(Canvas, ScreenSaverPutsPixelsBack)
{
    const TRect area{30, 30, 200, 150};
    TScreenSaver saver(Table);
    saver.Save(area);
    FillRect(TOwned{GetDC(Table.Handle())}.Get(), area, RGB(255, 0, 0));
    saver.Restore();
    EXPECT_EQ(Debris(), 0);
}

TEST_F(Canvas, TwoQuickClicksInOnePlaceAreADoubleClick)
{
    struct TCounter : TLocalHandler
    {
        using TLocalHandler::TLocalHandler;
        void DoubleClick(TPoint, int) override { ++Count; }
        int Count = 0;
    };
    const auto& counter = Use<TCounter>();
    for (const TPoint pixel : {TPoint{50, 50}, {51, 50}, {51, 50}, {90, 50}})
        Click(pixel);
    EXPECT_EQ(counter.Count, 1);

    WaitFor([] { return false; }, 350);
    Click({90, 50});
    EXPECT_EQ(counter.Count, 1);
    Click({90, 50});
    EXPECT_EQ(counter.Count, 2);
}

TEST_F(Canvas, ThePointerFindsItsPointInTheFarCorner)
{
    auto& tool = Use<TBandTool>(false);
    Editor.ApplyZoomState({1000, {14100, 14100}});
    const TPoint corner = Frame.ScreenToClient(Table.ClientToScreen(Table.ClientRect().BottomRight()));
    ASSERT_TRUE(Frame.ClientRect().Contains(corner - TPoint{1, 1}));

    MoveTo(corner - TPoint{160, 80}, tool);
    EXPECT_NEAR(tool.Mouse.X, 14000, 1);
    EXPECT_NEAR(tool.Mouse.Y, 14050, 1);
    Editor.InvalidateRect(AddShape(TRRect(13990, 14040, 14010, 14060)).GetBounds());
    EXPECT_EQ(PixelAt(Table.ScreenToClient(GetCursorPos())), RGB(200, 225, 255));

    Table.Perform(WM_MOUSEMOVE, 0, ToParam(TPoint{30000, -20}));
    EXPECT_EQ(tool.Mouse, (TPoint{14099, 0}));
}

TEST_F(Canvas, HoveringDraggingAndAutoScrollLeaveNoDebris)
{
    // Scrolling paints strip by strip, and at some distances a lone antialiased pixel comes out a shade apart.
    // Left-over feedback would be whole lines.
    constexpr int SeamValues = 5 * 3;

    for (const bool buffered : {false, true}) {
        SCOPED_TRACE(buffered ? "buffered" : "direct");
        auto& tool = Use<TBandTool>(buffered);
        Editor.ApplyZoomState({200, {}});
        Repaint();
        const auto plain = Screen();
        for (const TPoint point : {TPoint{80, 60}, {200, 150}, {300, 250}})
            MoveTo(point, tool);
        EXPECT_NE(Screen(), plain);
        EXPECT_EQ(Debris(), 0);

        Xdotool("mousedown 1");
        ASSERT_TRUE(WaitFor([&] { return Editor.IsTracking(); }));
        MoveTo({400, 330}, tool);
        EXPECT_EQ(Debris(), 0);
        MoveTo({550, 420}, tool);
        EXPECT_TRUE(WaitFor([&] { return Frame.Scroller()->Position().Y >= 5; })) << "a resting mouse scrolls on";
        MoveTo({450, 350}, tool);
        EXPECT_LE(Debris(), SeamValues);
        EXPECT_EQ(tool.Leaves, 0);

        MoveTo({420, 300}, tool);
        Xdotool("mouseup 1");
        ASSERT_TRUE(WaitFor([&] { return !Editor.IsTracking(); }));
        EXPECT_LE(Debris(), SeamValues);
        EXPECT_FALSE(GetCapture());
    }
}

TEST_F(Canvas, TakesKeysAfterAClickAndNoticesTheMouseLeaving)
{
    auto& tool = Use<TBandTool>(false);
    MoveTo({123, 77}, tool);
    Xdotool("click 1");
    ASSERT_TRUE(WaitFor([&] { return Table.Focused(); }));
    Xdotool("key n click 5 mousemove 5 5");
    EXPECT_TRUE(WaitFor([&] { return tool.Leaves > 0; }));
    EXPECT_EQ(tool.Typed, "n");
    EXPECT_GT(Frame.Scroller()->Position().Y, 0) << "the wheel scrolls";
}

TEST_F(Canvas, HasAZoomCursor)
{
    MoveTo({140, 90}, Use<TBandTool>(false));
    Editor.HandleCommand(ViewCommand::ZoomRectangle);
    EXPECT_NE(GetCursor(), IDC_ARROW);
}

} // namespace
} // namespace qor::editor
