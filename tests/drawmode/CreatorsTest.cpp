#include "ToolRig.h"
#include "document/editing/TemplateObjectInfo.h"
#include "document/shapes/Frames.h"
#include "graphics/geometry/Angles.h"
#include "platform/gui/Keyboard.h"

#include <cmath>

namespace qor::drawmode {
namespace {

using namespace document;
using namespace graphics;
namespace DrawCommand = editor::DrawCommand;

using Creators = ToolRig;

TEST_F(Creators, EachDragMakesOneSelectedObjectAndOneUndoStep)
{
    using enum TObjectType;
    const std::pair<int, TObjectType> tools[] = {
        {ToolCommand::Line, Line},       {ToolCommand::Arc, Arc},
        {ToolCommand::Curve, Polyline},  {ToolCommand::Rectangle, Rectangle},
        {ToolCommand::Ellipse, Ellipse}, {ToolCommand::RoundedRectangle, RoundRect},
        {ToolCommand::Braces, Brackets}, {ToolCommand::OpenCallout, Callout},
    };
    for (const auto& [command, type] : tools) {
        SCOPED_TRACE(command);
        Command(command);
        const auto empty = Screen();
        Press({700, 600});
        Editor.MouseMove({300, 900}, gui::MK_LBUTTON);
        Editor.MouseMove({300, 300}, gui::MK_LBUTTON);
        EXPECT_TRUE(Screen() != empty);
        Editor.LeftButtonUp({300, 300}, 0);

        ASSERT_EQ(Picture().Count(), 1);
        EXPECT_EQ(Top().TypeCode(), type);
        EXPECT_TRUE(Top().IsSelected());
        EXPECT_EQ(Debris(), 0);
        EXPECT_EQ(History.UndoCaption(), "Draw");
        Undo();
        EXPECT_TRUE(Picture().IsEmpty());
    }
}

TEST_F(Creators, ToolStaysOnlyAfterAnObjectAndWhenTheUserWantsThat)
{
    Command(ToolCommand::Rectangle);
    const auto* tool = Handler.Mode();
    Command(ToolCommand::Rectangle);
    Drag({300, 300}, {300, 500});
    EXPECT_EQ(Handler.Mode(), tool);
    Drag({600, 300}, {606, 306});
    EXPECT_EQ(Handler.CurrentCommandId(), DrawCommand::Select);
    EXPECT_EQ(Picture().Count(), 1);

    ViewPref().KeepToolActive = false;
    Command(ToolCommand::Ellipse);
    Drag({600, 300}, {800, 500});
    EXPECT_EQ(Handler.CurrentCommandId(), DrawCommand::Select);
}

TEST_F(Creators, EscapeInADragLeavesNothing)
{
    Command(ToolCommand::Ellipse);
    Press({300, 300});
    Editor.MouseMove({600, 600}, gui::MK_LBUTTON);
    Editor.KeyDown(gui::VK_ESCAPE, 0);
    EXPECT_FALSE(Editor.IsTracking());
    EXPECT_TRUE(Picture().IsEmpty());
    EXPECT_EQ(Debris(), 0);
}

TEST_F(Creators, ShiftAndCtrlConstrainTheDrag)
{
    Command(ToolCommand::Line);
    for (const auto& [dragged, drawn] : {std::pair{52, 45}, {53, 60}, {-172, -165}}) {
        const TRPoint way(400 * std::cos(dragged * RadiansPerDegree), 400 * std::sin(dragged * RadiansPerDegree));
        Drag({600, 500}, TPoint{600, 500} + RealPointToPoint(way), gui::MK_SHIFT);
        const TRPoint line = Top<TDrawLine>().End() - Top<TDrawLine>().Start();
        EXPECT_NEAR(std::atan2(line.Y, line.X) / RadiansPerDegree, drawn, 0.2);
        EXPECT_NEAR(std::hypot(line.X, line.Y), 400, 1.5);
    }

    Command(ToolCommand::Rectangle);
    Drag({600, 500}, {317, 500}, gui::MK_SHIFT | gui::MK_CONTROL);
    EXPECT_EQ(Top().GetExtent(), TRRect(400, 300, 800, 700));
}

TEST_F(Creators, ArrowSwitchHoldsForTheLineToolsOnly)
{
    Command(ToolCommand::Rectangle);
    Command(ToolCommand::DrawArrow);
    EXPECT_EQ(Handler.CurrentCommandId(), ToolCommand::Line);

    Command(ToolCommand::Polyline);
    Click({300, 300});
    Click({600, 400});
    Command(ToolCommand::Rectangle);
    EXPECT_TRUE(Top().Arrow->Info.HasEndHead());
    EXPECT_EQ(Handler.CurrentCommandId(), ToolCommand::Rectangle);

    Command(ToolCommand::Line);
    Drag({300, 600}, {600, 600});
    EXPECT_FALSE(Top().Arrow->Info.HasEndHead());
}

TEST_F(Creators, FrameWrapsTheSelectionAndGoesBehindTheObjectUnderTheMouse)
{
    AddShape({300, 300, 400, 400});
    AddShape({600, 500, 700, 600});
    Handler.SelectRange(0, 2);
    Repaint();
    Command(ToolCommand::Brackets);
    Editor.MouseMove({350, 350}, 0);
    EXPECT_EQ(Debris(), 0);
    Click({650, 550});

    const auto* frame = dynamic_cast<TDrawBrackets*>(Picture().ObjectAt(1));
    ASSERT_TRUE(frame);
    EXPECT_LT(frame->GetFrame().Left, 300);
    EXPECT_GT(frame->GetFrame().Right, 700);
    EXPECT_EQ(Debris(), 0);
    Undo();
    EXPECT_EQ(Picture().ObjectAt(1)->TypeCode(), TObjectType::Rectangle);

    Drag({300, 800}, {700, 800});
    EXPECT_EQ(Picture().Count(), 2);
}

TEST_F(Creators, PolygonIsBuiltPointByPoint)
{
    Command(ToolCommand::Polygon);
    Click({300, 300});
    Drag({700, 300}, {800, 400});
    Click({900, 900});
    Command(DrawCommand::Delete);
    Editor.MouseMove({200, 500}, 0);
    EXPECT_EQ(Debris(), 0);
    Click({500, 700});
    Click({500, 700});
    Editor.DoubleClick({500, 700}, 0);

    const TGeomShape& chain = Top<TDrawPolygon>().Chain;
    ASSERT_EQ(chain.Count(), 3);
    EXPECT_TRUE(chain.IsClosed());
    EXPECT_EQ(chain.VertexAt(1)->OutgoingControl(), TRPoint(800, 400));
    EXPECT_EQ(chain.VertexAt(1)->IncomingControl(), TRPoint(600, 200));
    EXPECT_EQ(Debris(), 0);
}

TEST_F(Creators, UnfinishedPolylinesLeaveNothing)
{
    const std::function<void()> endings[] = {
        [this] {
            Click({300, 300});
            Editor.DoubleClick({300, 300}, 0);
        },
        [this] {
            Press({600, 400});
            for (int presses = 0; presses < 3; ++presses)
                Command(DrawCommand::Delete);
            Editor.MouseMove({700, 700}, gui::MK_LBUTTON);
            Editor.LeftButtonUp({700, 700}, 0);
        },
        [this] {
            Click({600, 400});
            Editor.ExternalNotice(nullptr);
        },
    };
    for (const auto& end : endings) {
        Command(ToolCommand::Polyline);
        Click({300, 300});
        end();
        Command(DrawCommand::Select);
        EXPECT_TRUE(Picture().IsEmpty());
        EXPECT_FALSE(Editor.IsTracking());
        EXPECT_EQ(Debris(), 0);
    }
}

TEST_F(Creators, TemplateIsTurnedAndDroppedAgainAndAgain)
{
    const TDrawRect original(nullptr, TRRect{0, 0, 200, 100}, &Handler.Pen, &Handler.Brush);
    Handler.PlaceTemplate(std::make_unique<TTemplateObjectInfo>(original, TPoint{100, 50}));
    Click({400, 400});
    EXPECT_EQ(Top().GetExtent(), TRRect(300, 350, 500, 450));

    Editor.MouseMove({700, 600}, 0);
    Editor.KeyDown(gui::VK_TAB, 0);
    EXPECT_EQ(Debris(), 0);
    Click({800, 600});
    EXPECT_EQ(Top().GetExtent(), TRRect(750, 500, 850, 700));
    EXPECT_EQ(History.UndoCount(), 2);
    EXPECT_EQ(Debris(), 0);
}

TEST_F(Creators, PasteDropsAllInOneStepAndReturnsToTheTool)
{
    TPicture pasted;
    Command(ToolCommand::Ellipse);
    EXPECT_FALSE(Handler.PasteFrom(pasted));
    Drag({100, 100}, {200, 200});
    for (const float left : {0.F, 200.F, 400.F})
        pasted.Emplace<TDrawRect>(TRRect{left, 0, left + 100, 100}, &Handler.Pen, &Handler.Brush);

    ASSERT_TRUE(Handler.PasteFrom(pasted));
    Click({600, 500});
    EXPECT_EQ(Handler.CurrentCommandId(), ToolCommand::Ellipse);
    EXPECT_EQ(Handler.Selector().Bounds(), TRRect(350, 450, 850, 550));
    EXPECT_EQ(History.UndoCaption(), "Paste");
    EXPECT_EQ(Debris(), 0);
    Undo();
    EXPECT_EQ(Picture().Count(), 1);

    Handler.PasteFrom(pasted);
    Handler.PasteFrom(pasted);
    Click({600, 500});
    EXPECT_EQ(Handler.CurrentCommandId(), DrawCommand::Select);
}

} // namespace
} // namespace qor::drawmode
