#include "ModeRig.h"

namespace qor::tests {
namespace {

using DrawingModes = TModeTest;
using enum TBondKind;

TEST_F(DrawingModes, DrawsEthanolWithSnappedDragsAndClicks)
{
    Choose(MolCommand::DrawNormal);
    ExpectUndoable("Draw", [&] { Drag({300, 300}, {398, 248}); });
    EXPECT_THAT(AtomAt(1).Point(), Near({391, 247.5}));
    ExpectUndoable("Draw", [&] { Click(AtomAt(1).Point()); });
    EXPECT_EQ(Formula(), "C3H8");

    Editor.KeyDown('O', 0);
    ExpectUndoable("Draw", [&] { Click(AtomAt(2).Point()); });
    EXPECT_EQ(Formula(), "C2H6O");
    ExpectUndoable("Draw", [&] { Click({800, 600}); });
    EXPECT_EQ(Structure(1).AtomCount(), 1);
}

TEST_F(DrawingModes, ClicksCycleABondWithinTheValencesUnlessShiftIsHeld)
{
    Grow(*Ethanol().AtomAt(1), "C", -90);
    Choose(MolCommand::DrawNormal);
    for (const auto& [keys, kind] :
         {std::tuple{0, Double}, {0, Single}, {Shift, Double}, {Shift, Triple}, {0, Single}}) {
        ExpectUndoable("Change Bond", [&, keys = keys] { Click(BondAt(0).Middle(), keys); });
        EXPECT_EQ(BondAt(0).Kind, kind);
    }
}

TEST_F(DrawingModes, ADragToAnAtomJoinsStructuresOrStepsTheBond)
{
    Ethanol();
    Atom("N", 700, 600);
    Choose(MolCommand::DrawNormal);
    ExpectUndoable("Draw", [&] { Drag({700, 600}, {300, 300}); });
    EXPECT_EQ(Handler.StructureCount(), 1);
    ExpectUndoable("Draw", [&] { Drag({700, 600}, {300, 300}); });
    EXPECT_EQ(Formula(), "C2H5NO");
    ExpectUndoable("Draw", [&] { Drag({300, 700}, {300, 300}); });
    EXPECT_EQ(Handler.StructureCount(), 1);
}

TEST_F(DrawingModes, AClickOnASaturatedAtomLeavesNoUndoStep)
{
    TEdAtom& centre = Atom("C", 400, 400);
    for (const int degrees : {0, 90, 180, 270})
        Grow(centre, "C", degrees);
    for (const int tool : {MolCommand::DrawNormal, MolCommand::DrawChains}) {
        Choose(tool);
        Click({400, 400});
        EXPECT_FALSE(History.CanUndo());
    }
}

TEST_F(DrawingModes, OnlyAWedgeStartsAtTheAtomPressedOn)
{
    Ethanol();
    Choose(MolCommand::DrawUpStereo);
    Drag(AtomAt(1).Point(), AtomAt(1).Point() + TRPoint{0, -105});
    EXPECT_EQ(BondAt(2).Kind, Wedge);
    EXPECT_EQ(&BondAt(2).Atom1(), &AtomAt(1));
    Choose(MolCommand::DrawDownStereo);
    Drag(AtomAt(1).Point(), AtomAt(1).Point() + TRPoint{0, 105});
    EXPECT_EQ(BondAt(3).Kind, Hashed);
    EXPECT_EQ(&BondAt(3).Atom2(), &AtomAt(1));
}

TEST_F(DrawingModes, ContinuousClicksMakeARingOneUndoStepEach)
{
    Choose(MolCommand::DrawContinuous);
    for (const TRPoint point : {TRPoint{300, 300}, {600, 300}, {450, 550}, {300, 300}})
        Click(point);
    EXPECT_EQ(Formula(), "C3H6");
    EXPECT_EQ(History.UndoCount(), 4);

    // A neighbour is bonded already, and only becomes the chain's end.
    Click({600, 300});
    EXPECT_EQ(History.UndoCount(), 4);
    EXPECT_EQ(Handler.Mode->ChainEnd(), &AtomAt(1));

    History.Undo();
    EXPECT_EQ(Formula(), "C3H8");
    Click({900, 700});
    EXPECT_EQ(Handler.StructureCount(), 2);
    Click({900, 700});
    EXPECT_EQ(Structure(1).AtomCount(), 2);
    EXPECT_EQ(Handler.Mode->ChainEnd(), nullptr);
}

TEST_F(DrawingModes, AChainGrowsShrinksAndSwapsSides)
{
    Choose(MolCommand::DrawChains);
    ExpectUndoable("Draw", [&] {
        Press({200, 400});
        Pull({900, 400});
        EXPECT_EQ(Editor.TextMarker.Text(), "C   9");
        Pull({500, 400});
        EXPECT_THAT(AtomAt(1).Point(), Near({291, 347.5}));
        Editor.KeyDown(gui::VK_TAB, 0);
        Release({500, 400});
    });
    EXPECT_EQ(Formula(), "C5H12");
    EXPECT_THAT(AtomAt(1).Point(), Near({291, 452.5}));
    EXPECT_FALSE(Handler.HasSelection());

    ExpectUndoable("Draw", [&] { Drag(AtomAt(4).Point(), AtomAt(4).Point() + TRPoint{0, 200}); });
    ExpectUndoable("Draw", [&] { Click(AtomAt(1).Point()); });
    EXPECT_EQ(Formula(), "C9H20");
}

} // namespace
} // namespace qor::tests
