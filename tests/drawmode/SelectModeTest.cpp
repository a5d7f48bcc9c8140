#include "drawmode/EditingRig.h"
#include "drawmode/modes/ResizeFrame.h"
#include "drawmode/modes/SelectModeHandler.h"
#include "platform/gui/Keyboard.h"

#include <thread>

namespace qor::drawmode {
namespace {

using namespace document;
using namespace editor;
using gui::MK_CONTROL;
using gui::MK_SHIFT;

class SelectMode : public EditingRig
{
protected:
    int Gap() { return 2 * Editor.HitTolerance(); }
    int Selected() { return Handler.Selector().Count(); }
};

TEST_F(SelectMode, ClicksAndBandsSelect)
{
    AddShape({100, 100, 300, 200});
    AddShape({500, 100, 700, 200});
    Repaint();
    Tap({200, 150});
    Tap({600, 150}, MK_SHIFT);
    EXPECT_EQ(Selected(), 2);
    Tap({200, 150}, MK_SHIFT);
    EXPECT_EQ(Selected(), 1);

    // What was selected before a Shift band stays; what the band has added goes when it shrinks.
    Press({50, 50});
    for (const auto& [corner, count] : {std::pair{TPoint{60, 60}, 1}, {{400, 400}, 2}, {{150, 400}, 1}}) {
        Editor.MouseMove(corner, MK_SHIFT);
        EXPECT_EQ(Selected(), count);
        EXPECT_EQ(Debris(), 0);
    }
    Editor.LeftButtonUp({150, 400}, MK_SHIFT);
    Tap({900, 900});
    EXPECT_EQ(Selected(), 0);
    EXPECT_EQ(Debris(), 0);
    EXPECT_FALSE(History.CanUndo());
}

TEST_F(SelectMode, AnUnselectedObjectMovesOnlyAfterBeingHeld)
{
    AddShape({100, 100, 300, 200});
    Drag({200, 150}, {400, 350});
    EXPECT_EQ(Contents(), "3: 100 100 300 200;");
    Press({200, 150});
    std::this_thread::sleep_for(std::chrono::milliseconds(220));
    Editor.MouseMove({400, 350}, 0);
    Editor.LeftButtonUp({400, 350}, 0);
    EXPECT_EQ(Contents(), "3: 300 300 500 400;");
}

TEST_F(SelectMode, EachDragAndCommandIsOneStep)
{
    Select({&AddShape({100, 100, 300, 200})});
    ExpectOneStep("Move", [&] { Drag({200, 150}, {300, 450}); });
    ExpectOneStep("Stretch", [&] { Drag({400 + Gap(), 450}, {600 + Gap(), 470}); });
    ExpectOneStep("Duplicate", [&] { Drag({300, 450}, {300, 750}, MK_CONTROL); });
    EXPECT_EQ(Contents(), "3: 200 400 600 500;3: 200 700 600 800;");

    Tap({600 + Gap(), 750});
    ASSERT_EQ(Handler.CurrentCommandId(), ToolCommand::Rotate);
    ExpectOneStep("Rotate", [&] { Drag({600 + Gap(), 750}, {410, 500}, MK_SHIFT); });
    EXPECT_EQ(Contents(), "3: 200 400 600 500;3: 350 550 450 950;");

    // The members are not neighbours in the list.
    AddLine({50, 50}, {90, 90});
    Select({Picture().ObjectAt(2), Picture().ObjectAt(0)});
    ExpectOneStep("Group", [&] { Command(DrawCommand::Group); });
    ExpectOneStep("Ungroup", [&] { Command(DrawCommand::Ungroup); });
    ExpectOneStep("", [&] { Command(DrawCommand::SendToBack); });
    ExpectOneStep("Delete", [&] { Command(DrawCommand::Delete); });
    EXPECT_EQ(Picture().Count(), 1);
}

TEST_F(SelectMode, LeavingTheToolEndsItsDrag)
{
    Select({&AddShape({100, 100, 300, 200})});
    Press({200, 150});
    Editor.MouseMove({300, 150}, 0);
    Command(DrawCommand::Delete);
    Command(ToolCommand::Rotate);
    EXPECT_FALSE(Editor.IsTracking());
    EXPECT_FALSE(Top().Hidden);
    EXPECT_EQ(Contents(), "3: 200 100 400 200;");
    EXPECT_EQ(Debris(), 0);
}

TEST_F(SelectMode, SlowObjectsAreDraggedAsBoxes)
{
    struct TSlowRect : TDrawRect
    {
        using TDrawRect::TDrawRect;
        void DrawOutline(TGraphPort&) const override { std::this_thread::sleep_for(std::chrono::milliseconds(160)); }
    };
    Select({&AddShape<TSlowRect>({100, 100, 300, 200}), &AddLine({400, 100}, {400, 200})});
    Press({200, 150});
    Editor.MouseMove({250, 200}, 0);
    Editor.MouseMove({300, 250}, 0);
    EXPECT_EQ(Contents(), "3: 100 100 300 200;1: 400 100 400 200;");
    Editor.LeftButtonUp({300, 250}, 0);
    EXPECT_EQ(Contents(), "3: 200 200 400 300;1: 500 200 500 300;");
    EXPECT_EQ(Debris(), 0);
}

TEST_F(SelectMode, CtrlStepsDownThroughStackedObjects)
{
    for (int count = 0; count < 3; ++count)
        AddShape({100, 100, 300, 200});
    Editor.MouseMove({200, 150}, 0);
    for (const int index : {1, 0, 2}) {
        Editor.KeyUp(gui::VK_CONTROL, 0);
        EXPECT_EQ(dynamic_cast<TObjectHilighter&>(*Handler.Mode()).Highlighted(), Picture().ObjectAt(index));
    }
}

TEST_F(SelectMode, TheEraserDeletesAnObjectOrTheSelection)
{
    for (const float left : {100, 400, 700})
        AddShape({left, 100.0F, left + 200, 200.0F});
    Repaint();
    Command(ToolCommand::DeleteTool);
    ExpectOneStep("Delete", [&] { Tap({500, 150}); });
    Drag({50, 50}, {1000, 300});
    EXPECT_EQ(Picture().Count(), 2);
    Tap({200, 150});
    EXPECT_TRUE(Picture().IsEmpty());
    EXPECT_EQ(Handler.CurrentCommandId(), DrawCommand::Select);
    EXPECT_EQ(Debris(), 0);
}

TEST(ResizeFrame, FollowsHandleAndKeys)
{
    using enum TObjectHandle;
    const struct
    {
        TObjectHandle Handle;
        TRPoint To;
        int Keys;
        TRect Frame;
    } cases[]{
        {BottomRight, {1100, 100}, 0, {100, 100, 900, 700}}, {BottomRight, {600, 200}, MK_SHIFT, {100, 100, 600, 200}},
        {Right, {629, 0}, MK_SHIFT, {100, 100, 620, 400}},   {Top, {0, 50}, MK_CONTROL, {100, 50, 500, 450}},
        {Left, {500, 0}, 0, {499, 100, 500, 400}},           {Left, {600, 0}, 0, {600, 100, 500, 400}},
    };
    for (const auto& test : cases)
        EXPECT_EQ(graphics::RealRectToRect(ComputeResizeFrame({100, 100, 500, 400}, test.Handle, test.To, test.Keys)),
                  test.Frame)
            << test.To.X;
}

} // namespace
} // namespace qor::drawmode
