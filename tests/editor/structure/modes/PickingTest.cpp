#include "ModeRig.h"
#include "chemobjects/editing/Selection.h"

namespace qor::tests {
namespace {

class PickModes : public TModeTest
{
protected:
    int Selected() const { return Handler.CountSelectedAtoms(); }
    /// Beside a corner of the selection: -1 is left or top.
    TRPoint HandleAt(int x, int y)
    {
        const int margin = 2 * Editor.HitTolerance();
        const TRect frame = SelectionFrames(Picture()).front().Frame.Inflated(margin, margin);
        return {frame.Left + frame.Width() * (x + 1) / 2, frame.Top + frame.Height() * (y + 1) / 2};
    }
};

TEST_F(PickModes, ClicksAndBandsSelect)
{
    Ethanol();
    Benzene(800, 300);
    Repaint();
    const auto after = [&](TRPoint point, int keys = 0) {
        Click(point, keys);
        return Selected();
    };
    EXPECT_EQ(after(AtomAt(0).Point()), 1);
    EXPECT_EQ(after(BondAt(1, 1).Middle(), Shift), 3);
    EXPECT_EQ(after(AtomAt(0).Point(), Shift), 2);
    EXPECT_EQ(after({390, 420}), 0);
    EXPECT_EQ(after({390, 420}), 3);
    EXPECT_EQ(after({390, 420}, Shift), 0);
    EXPECT_EQ(after({300, 1100}), 9);

    Drag({150, 150}, {420, 400});
    EXPECT_EQ(Selected(), 2);
    Drag({650, 200}, {1000, 380}, Shift);
    EXPECT_EQ(Selected(), 5);
    EXPECT_FALSE(History.CanUndo());
}

TEST_F(PickModes, DragsMoveCopyAndMerge)
{
    Ethanol();
    Repaint();
    Click({390, 420});
    ExpectUndoable("Move", [&] { Drag({300, 300}, {500, 330}, Shift); });
    EXPECT_THAT(AtomAt(0).Point(), Near({500, 300}));

    ExpectUndoable("Move", [&] { Drag({500, 300}, {500, 700}, Ctrl); });
    EXPECT_THAT(AtomAt(0).Point(), Near({500, 300}));
    EXPECT_THAT(AtomAt(0, 1).Point(), Near({500, 700}));

    ExpectUndoable("Move", [&] { Drag({500, 700}, AtomAt(2).Point() + TRPoint{6, 4}); });
    EXPECT_EQ(Handler.StructureCount(), 1);
    EXPECT_EQ(Formula(), "C3H8O2");
}

TEST_F(PickModes, ADragOfOneAtomOrOfADrawingLeavesTheRest)
{
    Benzene();
    AddShape({700, 300, 900, 500});
    Repaint();
    ExpectUndoable("Move", [&] { Drag({300, 300}, {300, 200}); });
    EXPECT_THAT(AtomAt(0).Point(), Near({300, 200}));
    ExpectUndoable("Move", [&] { Drag({800, 400}, {850, 600}); });
    EXPECT_THAT(Picture().ObjectAt(1)->GetExtent().TopLeft(), Near({750, 500}));
    EXPECT_THAT(AtomAt(3).Point(), Near({300, 510}));
}

TEST_F(PickModes, HeldArrowKeysAreOneStep)
{
    Ethanol();
    Repaint();
    Click({390, 420});
    ExpectUndoable("Move", [&] {
        Editor.KeyDown(gui::VK_RIGHT, 0);
        Editor.KeyDown(gui::VK_RIGHT, gui::KeyRepeatBit);
        Editor.KeyDown(gui::VK_DOWN, 0);
        Editor.KeyUp(gui::VK_RIGHT, 0);
        Editor.KeyDown(gui::VK_DOWN, gui::KeyRepeatBit);
        Editor.KeyUp(gui::VK_DOWN, 0);
        EXPECT_EQ(Debris(), 0);
    });
    EXPECT_THAT(AtomAt(0).Point(), Near({310, 310}));
}

TEST_F(PickModes, RotatesAboutAPlacedCentreInSteps)
{
    Ethanol(500, 500);
    Choose(MolCommand::RotateResize);
    Click({590, 620});
    Click({500, 700}, Ctrl);
    ExpectUndoable("Rotate", [&] { Drag({500, 500}, {300, 690}, Shift); });
    EXPECT_THAT(AtomAt(0).Point(), Near({300, 700}));

    Click({500, 700});
    EXPECT_EQ(Handler.Mode->CursorState().Centre, Handler.SelectionBounds().Centre());
    Choose(MolCommand::SelectMove);
}

TEST_F(PickModes, HandlesResizeMirrorAndStretch)
{
    Benzene(500, 400);
    Choose(MolCommand::RotateResize);
    Click({700, 500});
    const auto resize = [&](int x, int y, float factor, int keys) {
        const TRPoint handle = HandleAt(x, y);
        Hover(handle, keys);
        const TRPoint centre = graphics::PointToRealPoint(Handler.Mode->CursorState().Centre);
        ExpectUndoable("Resize", [&] { Drag(handle, centre + (handle - centre) * factor, keys); });
    };
    resize(1, 1, 2, 0);
    EXPECT_NEAR(BondAt(1).Length2D(), 210, 2);

    const TRPoint middle = Structure().GetAtomExtent().Centre();
    resize(1, 1, -0.5, Ctrl);
    EXPECT_THAT(AtomAt(0).Point(), Near(middle + TRPoint{0, 105}, 4));

    resize(1, 0, 1.51F, Shift);
    EXPECT_NEAR(Structure().GetAtomExtent().Width(), 273, 2);
    EXPECT_NEAR(Structure().GetAtomExtent().Height(), 210, 2);
}

TEST_F(PickModes, RotatesInSpaceAboutTheCentreOrABond)
{
    Benzene();
    Choose(MolCommand::Rotate3D);
    const float width = Structure().GetAtomExtent().Width();
    ExpectUndoable("3D Rotation", [&] { Drag({300, 300}, {450, 300}); });
    EXPECT_NEAR(Structure().GetAtomExtent().Width(), width * std::cos(1), 1);
    History.Undo();

    Click(BondAt(1).Middle(), Ctrl);
    const TRPoint onAxis = AtomAt(1).Point();
    Drag({300, 300}, {100, 200});
    EXPECT_THAT(AtomAt(1).Point(), Near(onAxis));
    EXPECT_GT(std::abs(AtomAt(4).Z), 100);
    EXPECT_NEAR(BondAt(0).Length3D(), 105, 1);
    Choose(MolCommand::SelectMove);
}

TEST_F(PickModes, DeletesWhatIsClickedOrTheSelection)
{
    Benzene();
    Choose(MolCommand::Delete);
    ExpectUndoable("Delete", [&] { Click(BondAt(1).Middle()); });
    EXPECT_EQ(Formula(), "C6H8");
    Drag({100, 200}, {500, 400});
    EXPECT_EQ(Structure().AtomCount(), 6);
    ExpectUndoable("Delete", [&] { Click({300, 300}); });
    EXPECT_EQ(Structure().AtomCount(), 3);
}

TEST_F(PickModes, FlipsAboutTheBondThatIsClicked)
{
    Ethanol(400, 400);
    Choose(MolCommand::BondHorizontal);
    ExpectUndoable("Set Bond Horizontally", [&] { Click(BondAt(0).Middle()); });
    EXPECT_NEAR(AtomAt(0).Y, AtomAt(1).Y, 0.1);

    Choose(MolCommand::FlipOnBond);
    Handler.SelectNone();
    const float below = AtomAt(2).Y - AtomAt(1).Y;
    Click(BondAt(0).Middle());
    EXPECT_NEAR(AtomAt(2).Y - AtomAt(1).Y, -below, 0.1);
    EXPECT_EQ(Selected(), 0);
}

} // namespace
} // namespace qor::tests
