#include "ModeRig.h"
#include "editor/structure/modes/clicking/QueryInputDialog.h"

namespace qor::tests {
namespace {

using ClickModes = TModeTest;

TEST_F(ClickModes, ChargesStepWithinTheValenceUnlessShiftIsHeld)
{
    Grow(Atom("N", 300, 300), "C", 0);
    Choose(MolCommand::IncrementCharge);
    ExpectUndoable("Increment Charge", [&] { Click({300, 300}); });
    EXPECT_EQ(AtomAt(0).HCount, 3);
    for (const int charge : {2, 3, 4, 0}) {
        Click({300, 300}, Shift);
        EXPECT_EQ(AtomAt(0).Charge, charge);
    }
    Choose(MolCommand::DecrementCharge);
    for (const int charge : {-1, -2, 0}) {
        Click({300, 300});
        EXPECT_EQ(AtomAt(0).Charge, charge);
    }
}

TEST_F(ClickModes, RadicalsStepAndRadicalIonsToggle)
{
    using enum TRadicalKind;
    Atom("C", 300, 300).SetCharge(1);
    for (const auto& [tool, radical, charge] : {std::tuple{MolCommand::Radical, Doublet, 0},
                                                {MolCommand::Radical, Singlet, 0},
                                                {MolCommand::Radical, Triplet, 0},
                                                {MolCommand::Radical, None, 0},
                                                {MolCommand::RadicalCation, Doublet, 1},
                                                {MolCommand::RadicalAnion, Doublet, -1},
                                                {MolCommand::RadicalAnion, None, 0}}) {
        Choose(tool);
        Click({300, 300});
        EXPECT_EQ(std::pair(AtomAt(0).Radical, AtomAt(0).Charge), std::pair(radical, charge));
    }
}

TEST_F(ClickModes, ARingThatLosesItsCircleGetsItBackOnUndo)
{
    Benzene();
    Handler.HandleCommand(MolCommand::ShowAromaticity);
    ASSERT_EQ(Structure().Circles().size(), 1U);
    Choose(MolCommand::DrawNormal);
    ExpectUndoable("Draw", [&] { Click(BondAt(0).Middle()); });
    EXPECT_TRUE(Structure().Circles().empty());
}

TEST_F(ClickModes, LabelsAreSetEditedAndExpanded)
{
    Ethanol();
    Choose(MolCommand::RGroupLabels.First + 3);
    Click(AtomAt(2).Point());
    EXPECT_EQ(AtomAt(2).LabelText, "R3");

    std::string proposed;
    TEditLabelResult answer = TEditLabelResult::Insert;
    StructureHooks().EditLabel = [&](std::string& text, bool) {
        proposed = std::exchange(text, "COOH");
        return answer;
    };
    Choose(MolCommand::EditLabel);
    Click(AtomAt(2).Point());
    EXPECT_EQ(proposed, "R3");
    EXPECT_EQ(History.UndoCaption(), "Edit Label");

    answer = TEditLabelResult::Expand;
    ExpectUndoable("Expand Shorthand Formulae", [&] { Click(AtomAt(2).Point()); });
    EXPECT_EQ(Formula(), "C3H6O2");
    answer = TEditLabelResult::Cancel;
    Click({800, 800});
    EXPECT_EQ(Handler.StructureCount(), 1);
}

TEST_F(ClickModes, AtomPropertiesApplyOnlyOnOk)
{
    Ethanol();
    Choose(MolCommand::AtomProperties);
    for (const auto& [answer, isotope] : {std::pair{TAtomPropsResult::Cancel, NoIsotope}, {TAtomPropsResult::Ok, 13}}) {
        StructureHooks().EditAtomProperties = [answer = answer](TEdAtom& atom) {
            atom.SetIsotope(13);
            return answer;
        };
        Click(AtomAt(1).Point());
        EXPECT_EQ(AtomAt(1).Isotope, isotope);
    }
    EXPECT_EQ(History.UndoCount(), 1);
}

TEST_F(ClickModes, APropertyButtonAppliesToItsOwnElementAndUpdateFromPicksOneObject)
{
    struct TPanels : document::TGraphInterface
    {
        bool HandleCommand(int code, document::TInterfaceArg first, document::TInterfaceArg second) override
        {
            if (code == micAtomPropertiesAtom)
                *second.As<TEdAtom*>() = Model;
            else if (code == micPanelUpdateFrom)
                Picked = first.As<TGraphObject>();
            return true;
        }
        TEdAtom* Model = nullptr;
        TGraphObject* Picked = nullptr;
    };
    Handler.Interface = std::make_unique<TPanels>();
    auto& panels = static_cast<TPanels&>(*Handler.Interface);
    Ethanol();
    panels.Model = &Atom("C", 900, 900);
    panels.Model->SetIsotope(13);

    Choose(MolCommand::AtomPropertyButtons.First);
    Click(AtomAt(2).Point());
    EXPECT_EQ(History.UndoCount(), 0);
    Click(AtomAt(1).Point());
    EXPECT_EQ(AtomAt(1).Isotope, 13);
    EXPECT_EQ(History.UndoCaption(), "Change Atom");

    Choose(MolCommand::UpdateFrom);
    Click(BondAt(0).Middle());
    EXPECT_EQ(panels.Picked, &Structure());
    EXPECT_EQ(Handler.CurrentCommand, MolCommand::AtomPropertyButtons.First);
}

TEST_F(ClickModes, ManualNumbersCountOnAndUndoTakesTheNumberBack)
{
    Ethanol();
    StructureHooks().EditManualNumbering = [](TManualNumOptions& options) {
        options.TextAfter = "'";
        return true;
    };
    Choose(MolCommand::ManualNumbering);
    Click(AtomAt(0).Point());
    Click(AtomAt(1).Point());
    History.Undo();
    Click(AtomAt(2).Point());
    EXPECT_EQ(AtomAt(0).NumberText + AtomAt(1).NumberText + AtomAt(2).NumberText, "1'2'");
}

TEST_F(ClickModes, ChangePositionMovesHydrogensAndSecondLines)
{
    Grow(Grow(Grow(Atom("O", 300, 300), "C", 180), "C", 120, TBondKind::Double), "C", 180);
    Choose(MolCommand::ChangePosition);
    Click(AtomAt(1).Point());
    Click(BondAt(0).Middle());
    EXPECT_FALSE(History.CanUndo());

    Click(AtomAt(0).Point());
    EXPECT_EQ(AtomAt(0).HydrogenSide(), THydrogenPosition::Left);
    std::set<TDoubleBondPosition> seen;
    for (int i = 0; i < 3; ++i) {
        Click(BondAt(1).Middle());
        seen.insert(BondAt(1).Position);
    }
    EXPECT_EQ(seen.size(), 3U);
}

TEST_F(ClickModes, QueryToolsMarkOnlyTheirKindOfPart)
{
    Ethanol();
    Choose(MolCommand::QueryAtoms.First + 2);
    for (const char* mark : {"H0", ""}) {
        Click(AtomAt(1).Point());
        Click(BondAt(0).Middle());
        EXPECT_EQ(AtomAt(1).NumberText, mark);
    }
    Choose(MolCommand::QueryBonds.First + 2);
    Click(BondAt(0).Middle());
    EXPECT_EQ(BondAt(0).QueryText, "S/D");
    EXPECT_EQ(History.UndoCount(), 3);
}

TEST(AtomLists, TakeElementsOtherThanHydrogen)
{
    EXPECT_EQ(LabelOfAtomList("C, n;CL.", false), "[C,N,Cl]");
    EXPECT_EQ(LabelOfAtomList("C O", true), "not[C,O]");
    for (const char* list : {"C H", "C Xx", "Carbon", " ;", ""})
        EXPECT_EQ(LabelOfAtomList(list, false), "") << list;
    EXPECT_EQ(AtomListOfLabel("not[C,N]"), "C,N");
}

TEST_F(ClickModes, ReactionObjectsArePlacedAndAClickRemovesThem)
{
    Choose(MolCommand::ReactionArrows.First + 1);
    ExpectUndoable("Create Object", [&] { Drag({300, 300}, {700, 300}); });
    EXPECT_NEAR(Picture().ObjectAt(0)->GetExtent().Width(), 400, 1);
    Choose(MolCommand::ReactionPlus);
    Click({500, 300});
    EXPECT_EQ(Picture().Count(), 2);

    Choose(MolCommand::ReactionArrows.Last);
    ExpectUndoable("Delete Object", [&] { Click({500, 300}); });
    EXPECT_EQ(Picture().ObjectAt(0)->TypeCode(), graphics::TObjectType::Text);
}

} // namespace
} // namespace qor::tests
