#include "../editor/structure/StructureRig.h"
#include "PrivateFolder.h"
#include "panels/styles/PnlHandler.h"

namespace qor::tests {
namespace {

using namespace panels;
using testing::ElementsAre;
using testing::HasSubstr;

struct Styles : TStructureTest
{
    Styles() { Restart(); }
    ~Styles() override
    {
        Controller.reset();
        ResetCurrentStyles();
        Answer = gui::IDOK;
    }

    static void ResetCurrentStyles()
    {
        CurrentAtomStyle = {};
        CurrentBondStyle = {};
        CurrentBondLength = {};
    }

    void Restart()
    {
        Controller.reset();
        ResetCurrentStyles();
        Controller.emplace(Handler);
    }

    TPnlStyler& Styler() { return Controller->Styler; }
    int& Length() { return Controller->Actor.BondLength.Length; }

    TPrivateFolder Folder;
    std::optional<TPnlHandler> Controller;
};

TEST_F(Styles, NormalIsWhatTheEditorHasBuiltInAndIsNotSavedAgain)
{
    EXPECT_EQ(Styler().DefaultName(), "Normal");
    EXPECT_TRUE(Styler().MakeStyleRecord().SameAs({}));
    Controller->AutoSave();
    EXPECT_EQ(Styler().UserLibrary()->Count(), 0);
    for (const TNamedRecHead& head : Styler().StandardLibrary()->Heads())
        EXPECT_TRUE(Styler().LoadStyle(head.Name)) << head.Name;
}

TEST_F(Styles, SavingAndDeletingAskAndSpareTheStandardStyles)
{
    EXPECT_FALSE(Styler().SaveStyle(" normal ") || Styler().DeleteStyle("Normal") || Styler().DeleteStyle("unknown"));
    EXPECT_THAT(Messages, ElementsAre("\" normal \" is a system style", "\"Normal\" is a system style"));

    Answer = gui::IDNO;
    EXPECT_FALSE(Styler().SaveStyle("Mine"));
    Answer = gui::IDYES;
    EXPECT_TRUE(Styler().SaveStyle("Mine") && Styler().SaveStyle("Other"));
    Length() = 77;
    EXPECT_TRUE(Styler().SaveStyle("MINE"));
    EXPECT_THAT(Messages.back(), HasSubstr("Overwrite the existing style\n\"MINE\""));
    EXPECT_TRUE(Styler().DeleteStyle("other"));

    Restart();
    EXPECT_TRUE(Styler().LoadStyle("Mine"));
    EXPECT_EQ(Length(), 77);
    EXPECT_FALSE(Styler().LoadStyle("Other"));
}

TEST_F(Styles, ChangedCurrentStylesComeBackInTheNextRun)
{
    CurrentAtomStyle.SetFontAll("Courier New");
    Controller->AutoSave();
    Restart();
    EXPECT_EQ(Styler().DefaultName(), "_____AUTOSAVE_____");
    EXPECT_EQ(CurrentAtomStyle.Fonts[0].Face, "Courier New");
    EXPECT_THAT(Messages, ElementsAre());

    for (const auto& [answer, length] : {std::pair{gui::IDNO, StandardBondLength}, {gui::IDYES, 60}}) {
        CurrentBondLength.Length = 60;
        Answer = answer;
        Controller->AutoSave();
        Restart();
        EXPECT_EQ(CurrentBondLength.Length, length);
    }
}

TEST_F(Styles, ADamagedUserLibraryIsReportedAndLeftAlone)
{
    Folder.Write("UserStl.vx", "(C) Qor VA\2\1 cut short");
    Restart();
    EXPECT_THAT(Messages, ElementsAre("File \"UserStl.vx\" is probably corrupted"));
    Answer = gui::IDYES;
    EXPECT_FALSE(Styler().SaveStyle("Mine"));
    EXPECT_EQ(Folder.Read("UserStl.vx"), "(C) Qor VA\2\1 cut short");
}

TEST_F(Styles, ApplyRestylesAndScalesTheSelectionAsOneStep)
{
    Ethanol(600, 600);
    Ethanol(1200, 600);
    Handler.SelectRange(0, 1);
    const std::string drawn = State();
    Controller->ApplyClicked();
    EXPECT_EQ(State(), drawn);

    Styler().LoadStyle("Poster");
    ExpectUndoable("Apply Style", [&] { Controller->ApplyClicked(); });
    EXPECT_EQ(Formula(), " C4 H12 O2");
    EXPECT_EQ(Structure(0).AtomAt(2)->Style().Fonts[0].Size, 48);
    EXPECT_NEAR(Structure(0).BondAt(0)->Length2D(), 183, 0.5);
    EXPECT_NEAR(Structure(0).GetAtomExtent().Centre().X, Structure(1).GetAtomExtent().Centre().X - 600, 0.5);
    EXPECT_NEAR(Structure(1).BondAt(0)->Length2D(), StandardBondLength, 0.5);

    Controller->RestoreDefault();
    Controller->HandleCode(micPanelUpdateFrom, static_cast<TGraphObject*>(&Structure(0)), {});
    EXPECT_EQ(Length(), 183);
    EXPECT_EQ(Styler().CurrentName(), "");

    Handler.SelectRange(0, 2);
    Controller->CollectSelection();
    EXPECT_EQ(Controller->Actor.Masks.FontSize, AllLabelParts);
}

} // namespace
} // namespace qor::tests
