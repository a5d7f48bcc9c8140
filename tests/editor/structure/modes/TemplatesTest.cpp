#include "ModeRig.h"
#include "document/editing/TemplateObjectInfo.h"
#include "editor/InterfaceRequests.h"

namespace qor::tests {
namespace {

class TemplateModes : public TModeTest
{
protected:
    void TakeTemplateAt(TRPoint point)
    {
        const std::string before = State();
        Choose(MolCommand::InstantTemplate);
        Click(point);
        ASSERT_EQ(Handler.CurrentCommand, MolCommand::PasteTemplate);
        ASSERT_EQ(State(), before);
    }

    TEdMol& Last() const { return *Handler.Structures().back(); }
};

TEST_F(TemplateModes, StampsFreelyBondedOrFused)
{
    Benzene();
    TakeTemplateAt({300, 300});
    ExpectUndoable("Paste Template", [&] { Click({900, 300}); });
    EXPECT_THAT(AtomAt(0, 1).Point(), Near({900, 300}));

    ExpectUndoable("Paste Template", [&] { Click({300, 510}); });
    EXPECT_EQ(Formula(), "C18H16");
    EXPECT_THAT(AtomAt(6).Point(), Near({300, 615}));

    Click({900, 510}, Shift);
    EXPECT_EQ(Structure(1).AtomCount(), 11);
    EXPECT_FALSE(Handler.HasSelection());
}

TEST_F(TemplateModes, FusesOnTheFreeSideOfEveryBond)
{
    Benzene(600, 500);
    TakeTemplateAt(BondAt(0).Middle());
    for (int bond = 0; bond < 6; ++bond) {
        Click(BondAt(bond).Middle());
        EXPECT_EQ(Structure().AtomCount(), 10) << bond;
        EXPECT_EQ(Structure().BondCount(), 11) << bond;
        EXPECT_TRUE(Structure().HasTypicalValences()) << bond;
        History.Undo();
    }
}

TEST_F(TemplateModes, TabStepsThroughOrientationsAndAMirrorImageKeepsItsConfiguration)
{
    Ethanol().BondAt(1)->SetKind(TBondKind::Wedge);
    TakeTemplateAt({300, 300});
    Hover({800, 700});
    Editor.KeyDown(gui::VK_TAB, 0);
    Click({800, 700});
    EXPECT_THAT(Last().AtomAt(2)->Point(), Near({618, 700}));
    EXPECT_EQ(Last().BondAt(1)->Kind, TBondKind::Hashed);
    History.Undo();

    std::set<std::string> results;
    for (int tabs = 0; tabs < 5; ++tabs) {
        Hover(AtomAt(2).Point());
        for (int i = 0; i < tabs; ++i)
            Editor.KeyDown(gui::VK_TAB, 0);
        Click(AtomAt(2).Point());
        results.insert(State());
        History.Undo();
    }
    EXPECT_EQ(results.size(), 4U);
}

TEST_F(TemplateModes, TabTurnsAFusedTemplateIntoABondedOne)
{
    Ethanol();
    TakeTemplateAt({300, 300});
    Hover({300, 300}, Shift);
    Editor.KeyDown(gui::VK_TAB, 0);
    Editor.LeftButtonDown({300, 300}, Shift | gui::MK_LBUTTON);
    Release({300, 300}, Shift);
    EXPECT_EQ(Structure().AtomCount(), 6);
}

TEST_F(TemplateModes, StampsWithoutAShadowAndNumbersOnFromTheHighestNumber)
{
    MolPref.TemplateShadow = false;
    Ethanol().AtomAt(1)->SetNumberText("7");
    TakeTemplateAt({300, 300});
    CurrentAtomStyle.Display.ShowNumbers = true;
    ExpectUndoable("Paste Template", [&] { Click({300, 300}); });
    CurrentAtomStyle.Display.ShowNumbers = false;

    std::vector<std::string> numbers;
    for (const auto& atom : Structure().Atoms())
        numbers.push_back(atom->NumberText);
    EXPECT_THAT(numbers, testing::ElementsAre("", "7", "", "8", "9", "10"));
}

TEST_F(TemplateModes, APastedStructureIsPlacedOnceAtItsOwnSize)
{
    TPicture clipboard;
    Ethanol().ScaleAndMove(2, {});
    clipboard.AppendCopiesOf(Picture());
    Repaint();
    ASSERT_TRUE(Handler.PasteFrom(clipboard));
    Click({300, 1000});
    EXPECT_EQ(History.UndoCaption(), "Paste Structure");
    EXPECT_EQ(Handler.CurrentCommand, MolCommand::SelectMove);
    EXPECT_NEAR(BondAt(0, 1).Length2D(), 210, 1);
}

TEST_F(TemplateModes, TheTemplateWindowHandsOverTheAtomThatWasClicked)
{
    using TInfo = std::unique_ptr<document::TTemplateObjectInfo>;
    struct TReceiver : document::TGraphInterface
    {
        bool HandleCommand(int code, document::TInterfaceArg, document::TInterfaceArg second) override
        {
            if (code == ifcTemplatePicked)
                Info = std::move(*second.As<TInfo>());
            return code == ifcTemplatePicked;
        }
        TInfo Info;
    };
    Editor.Interface = std::make_unique<TReceiver>();
    Ethanol();
    Repaint();
    Editor.SetActiveHandler(&Editor.AddLocalHandler(Handler.CreateTemplatePicker(Editor)));
    Hover(BondAt(0).Middle());
    Click(AtomAt(2).Point());

    Editor.SetActiveHandler(&Handler);
    Handler.PlaceTemplate(std::move(static_cast<TReceiver&>(*Editor.Interface).Info));
    Click({900, 700});
    EXPECT_THAT(AtomAt(2, 1).Point(), Near({900, 700}));
}

} // namespace
} // namespace qor::tests
