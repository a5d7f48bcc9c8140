#include "StructureRig.h"
#include "platform/gui/Keyboard.h"
#include "platform/gui/Screen.h"

namespace qor::tests {
namespace {

using MolHandler = TStructureTest;
namespace Cmd = MolCommand;

TEST_F(MolHandler, SnapsBondEndsToAnglesAndLengths)
{
    const struct
    {
        TPoint Arm;
        int Keys;
        bool Preference;
        int Command;
        TPoint Snapped;
    } cases[] = {
        {{104, -13}, 0, true, Cmd::DrawNormal, {105, 0}},
        {{104, -15}, 0, true, Cmd::DrawNormal, {101, -27}},
        {{160, 0}, 0, true, Cmd::DrawNormal, {210, 0}},
        {{-150, 3}, 0, true, Cmd::DrawNormal, {-105, 0}},
        {{150, 3}, gui::MK_SHIFT, true, Cmd::DrawNormal, {150, 3}},
        {{150, 3}, gui::MK_SHIFT, false, Cmd::DrawNormal, {105, 0}},
        {{150, 3}, gui::MK_SHIFT | gui::MK_CONTROL, true, Cmd::DrawNormal, {105, 0}},
        {{150, 3}, 0, true, Cmd::DrawChains, {150, 0}},
    };
    const TPoint anchor{500, 500};
    for (const auto& test : cases) {
        Handler.HandleCommand(test.Command);
        MolPref.FixedBondAngle = MolPref.FixedBondLength = test.Preference;
        Mode().KeyState = test.Keys;
        TPoint point = anchor + test.Arm;
        Mode().SnapBondEnd(anchor, point);
        EXPECT_EQ(point - anchor, test.Snapped) << &test - cases;
    }
}

TEST_F(MolHandler, RightClickLeadsToTheRelatedMode)
{
    const std::pair<int, int> cases[] = {{3100, 3110}, {3110, 3100}, {3101, 3102}, {3020, 3021}, {3043, 3042},
                                         {3035, 3043}, {3120, 3043}, {3124, 3127}, {3132, 3100}, {3153, 3154},
                                         {3154, 3148}, {3263, 3261}, {3276, 3265}, {3264, 3264}, {3090, 3090}};
    for (const auto& [from, to] : cases) {
        Handler.HandleCommand(from);
        Editor.RightButtonDown({10, 10}, gui::MK_RBUTTON);
        EXPECT_EQ(Handler.CurrentCommand, to) << from;
    }
}

TEST_F(MolHandler, KeepsTheModeDuringADragAndUnderATemporaryOne)
{
    Ethanol();
    Handler.SelectRange(0, 1);
    const TModeHandler* moving = &Mode();
    Repaint();

    Editor.BeginTracking();
    for (const int command : {Cmd::DrawNormal, Cmd::DeleteSelection, Cmd::FlipLeftToRight})
        Handler.HandleCommand(command);
    Editor.EndTracking();
    EXPECT_FALSE(History.CanUndo());

    Handler.HandleCommand(Cmd::UpdateFrom);
    EXPECT_EQ(Handler.CurrentCommand, Cmd::UpdateFrom);
    Handler.HandleCommand(Cmd::SelectMove);
    EXPECT_EQ(&Mode(), moving);
    EXPECT_EQ(Handler.CountSelectedAtoms(), 3);
    EXPECT_EQ(Debris(), 0);
}

TEST_F(MolHandler, OnlyLettersPickElementsAndOnlyWhileDrawing)
{
    const auto afterKey = [this](int key) {
        Editor.KeyDown(key, 0);
        return CurrentElement->Symbol;
    };
    EXPECT_EQ(afterKey('N'), "C");
    Handler.HandleCommand(Cmd::DrawNormal);
    EXPECT_EQ(afterKey('N'), "N");
    EXPECT_EQ(afterKey('L'), "Cl");
    EXPECT_EQ(afterKey('R'), "Br");
    for (const int key : {int('Q'), int('f'), int('s')})
        EXPECT_EQ(afterKey(key), "Br") << key;

    Handler.HandleCommand(Cmd::SelectMove);
    StructureHooks().ChooseElement = [] { return molecule::ElementIndexOfSymbol(std::string_view("S")); };
    Handler.HandleCommand(Cmd::PeriodicTable);
    EXPECT_EQ(CurrentElement->Symbol, "S");
    EXPECT_EQ(Handler.CurrentCommand, Cmd::DrawNormal);
}

TEST_F(MolHandler, EveryModeHasACursorOfItsOwnKind)
{
    Handler.OverSelection = true;
    for (int command = Cmd::IncrementCharge; command <= Cmd::UpdateFrom; ++command) {
        if (!Tools().HasMode(command) || !Handler.HandleCommand(command) || Handler.CursorId() == 0)
            continue;
        EXPECT_TRUE(gui::LoadCursor(system::ThisModule(), Handler.CursorId())) << command;
    }

    Handler.HandleCommand(Cmd::RotateResize);
    Handler.OverSelection = true;
    for (const auto& [point, cursor] : {std::pair<TPoint, int>{{100, 41}, 2016},
                                        {{100, 42}, 2011},
                                        {{-9, 0}, 2014},
                                        {{0, -9}, 2015},
                                        {{100, -41}, 2016}}) {
        Mode().CurrentPoint = point;
        EXPECT_EQ(Handler.CursorId(), cursor);
    }
    Mode().Cursor.Handle = 6;
    EXPECT_EQ(Handler.CursorId(), 2009);
}

TEST_F(MolHandler, HighlightsAndMarksLeaveTheScreenAsARepaintWould)
{
    TEdMol& ring = Benzene();
    Ethanol(700, 400);
    Repaint();
    const auto plain = Screen();

    const auto hover = [this](TRPoint point) {
        Editor.MouseMove(RealPointToPoint(point), 0);
        EXPECT_EQ(Debris(), 0);
    };
    for (const TRPoint point : {ring.AtomAt(0)->Point(), ring.BondAt(0)->Middle()}) {
        hover(point);
        EXPECT_NE(Screen(), plain);
    }

    Mode().BandAnchor = {250, 250};
    hover({10, 10});
    for (const TPoint corner : {TPoint{1000, 600}, {450, 400}}) {
        Mode().BandCorner = corner;
        Mode().SelectInBand();
        EXPECT_EQ(Debris(), 0);
    }
    EXPECT_EQ(Handler.CountSelected(TPartKind::Both), 3);

    hover(ring.AtomAt(2)->Point());
    hover(ring.AtomAt(1)->Point());
    EXPECT_TRUE(Handler.OverSelection && ring.BondAt(0)->HasState(StateBit::Marked));
    EXPECT_EQ(Handler.HotObject, nullptr);

    hover({10, 10});
    Handler.SelectNone();
    EXPECT_EQ(Screen(), plain);
}

TEST_F(MolHandler, ABandAddsToTheSelectionThatWasPutAside)
{
    TEdMol& ethanol = Ethanol();
    ethanol.AtomAt(0)->SetStateBits(StateBit::Selected);
    Handler.SaveSelection(TSaveSelection::PutAside);
    Handler.SelectInRect({350, 200, 420, 280});
    Handler.SaveSelection(TSaveSelection::BringBack);
    EXPECT_EQ(Handler.CountSelectedAtoms(), 2);
    EXPECT_EQ(Handler.FirstSelectedBondOfPicture(), ethanol.BondAt(0));
    EXPECT_FALSE(ethanol.HasStateBits(StateBit::Saved));
}

TEST_F(MolHandler, IdleWorkFindsRingsAndCrossings)
{
    TEdAtom& first = Atom("C", 300, 300);
    TEdBond& closure = *ConnectAtoms(first, Grow(Grow(first, "C", 0), "C", 120));
    TEdBond& across = *ConnectAtoms(Atom("C", 350, 250), Atom("C", 350, 330));
    Repaint();
    Handler.RequestRingRecompute();
    RunIdle();
    EXPECT_TRUE(closure.InRing);
    EXPECT_FALSE(across.InRing);
    EXPECT_EQ(Structure().BondAt(0)->Gaps.size(), 1U);
    EXPECT_EQ(Debris(), 0);

    Handler.SelectRange(1, 1);
    Handler.HandleCommand(Cmd::BondsToBack);
    RunIdle();
    EXPECT_EQ(across.Gaps.size(), 1U);
    EXPECT_TRUE(Structure().BondAt(0)->Gaps.empty());
    EXPECT_EQ(Debris(), 0);
}

TEST_F(MolHandler, PastesOnlyStructuresAndLetsThemKeepTheirStyles)
{
    Ethanol();
    AddShape({600, 600, 700, 700});
    TPicture mixed;
    TPicture structures;
    Handler.SelectRange(0, 1);
    Handler.CopySelection(structures);
    Handler.SelectRange(1, 1);
    Handler.CopySelection(mixed);
    EXPECT_EQ(mixed.Count(), 2);
    EXPECT_FALSE(Handler.PasteFrom(mixed));

    EXPECT_TRUE(Handler.PasteFrom(structures));
    EXPECT_EQ(Handler.CurrentCommand, Cmd::PasteTemplate);
    EXPECT_EQ(Handler.AnchorAtom, Structure(1).AtomAt(0));
    EXPECT_EQ(Handler.CountSelectedAtoms(), 3);
    EXPECT_TRUE(!Mode().Restyles && RestyleTemplates);
}

} // namespace
} // namespace qor::tests
