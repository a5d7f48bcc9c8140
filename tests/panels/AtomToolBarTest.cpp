#include "panels/atombar/AtomToolBar.h"

#include "BarFixture.h"
#include "chemobjects/model/EdMol.h"
#include "chemobjects/styles/Preferences.h"
#include "document/editing/GraphInterface.h"
#include "document/editing/ViewPref.h"
#include "document/model/Picture.h"
#include "panels/atombar/AtomPropsToolbar.h"

#include <fstream>

namespace qor::panels {

namespace {

using namespace chemobjects;
using namespace std::string_literals;
using molecule::ElementIndexOfSymbol;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct AtomBar : TBarFixture
{
    document::TGraphInterface Interface;
    TAtomToolBar Bar{&Frame, 191, Interface, Interface};
};

TEST_F(AtomBar, ReusesItsFourUserButtonsInTurn)
{
    std::vector<int> commands;
    for (const char* symbol : {"Cl", "Fe", "Fe", "Na", "K", "Si", "B", "I"})
        commands.push_back(Bar.AddElement(ElementIndexOfSymbol(symbol)));
    EXPECT_THAT(commands, ElementsAre(3008, 3010, 3010, 3011, 3012, 3013, 3010, 3011));
    EXPECT_EQ(Bar.CommandToElement(3010), ElementIndexOfSymbol("B"));
    EXPECT_EQ(Bar.FindTool(3010)->HelpText(), "Boron");
    EXPECT_EQ(Bar.ElementToCommand(ElementIndexOfSymbol("Fe")), 0);
    EXPECT_EQ(Bar.CommandToElement(3048), NoElementIndex);
}

TEST_F(AtomBar, LoadsOnlyElementsAndForgetsThemOnRequest)
{
    SetSetting("Atoms", "C,Fe, NA ,Nickel,,Br");
    Bar.LoadAtoms();
    Answer = gui::IDNO;
    Bar.Perform(gui::WM_LBUTTONDBLCLK);
    EXPECT_EQ(Setting("Atoms"), "C,H,N,O,P,S,Cl,Br,Fe,Na");

    Bar.CheckTool(3010, true);
    Answer = gui::IDYES;
    Frame.Open();
    Bar.Perform(gui::WM_LBUTTONDBLCLK);
    EXPECT_EQ(Setting("Atoms"), "C,H,N,O,P,S,Cl,Br");
    EXPECT_THAT(Frame.TakeCommands(), ElementsAre(3002)) << "the element in use has lost its button";

    Bar.Perform(gui::WM_LBUTTONDBLCLK);
    EXPECT_EQ(Boxes.size(), 2U) << "with nothing to remove there is no question";
    EXPECT_EQ(Bar.AddElement(ElementIndexOfSymbol("K")), 3010);
}

TEST_F(AtomBar, QueryButtonsFollowThePreference)
{
    const std::vector<int> plain = CommandsOf(Bar);
    Bar.ShowQueryButtons();
    EXPECT_EQ(CommandsOf(Bar), plain);

    MolPref.QueriesForUser = true;
    Bar.ShowQueryButtons();
    Bar.ShowQueryButtons();
    Bar.HideQueryButtons();
    EXPECT_THAT(CommandsOf(Bar),
                ElementsAre(3000, 3014, 3122, 3127, 3001, 3002, 3003, 3004, 3005, 3006, 3007, 3008, 3009, 3048));

    MolPref.QueriesForUser = false;
    Bar.HideQueryButtons();
    EXPECT_EQ(CommandsOf(Bar), plain);
}

struct AtomProps : AtomBar
{
    AtomProps() { document::ViewPref().PrivateDir = Folder / ""; }

    TAtomPropsToolbar& NewButton()
    {
        return static_cast<TAtomPropsToolbar&>(Bar.AddTool(std::make_unique<TAtomPropsToolbar>(Bar, 195)));
    }

    int AddIsotope(TAtomPropsToolbar& button, int mass)
    {
        Atom.SetIsotope(mass);
        return button.AddAtomProps(Atom, false);
    }

    static std::vector<std::string> EntryTexts(const TAtomPropsToolbar& button)
    {
        std::vector<std::string> texts;
        for (const auto& tool : std::span(button.PopUp()->Tools()).subspan(2))
            texts.push_back(tool->HelpText());
        return texts;
    }

    document::TPicture Picture;
    TEdMol Structure{&Picture};
    TEdAtom Atom{molecule::TElementCollection::Carbon(), 1, CurrentAtomStyle, Structure};
};

TEST_F(AtomProps, ASeventhEntryReplacesTheOneUnusedForLongest)
{
    TAtomPropsToolbar& button = NewButton();
    for (int mass = 10; mass < 16; ++mass)
        AddIsotope(button, mass);
    EXPECT_EQ(AddIsotope(button, 12), 3135);

    button.SelectAlternative(*button.PopUp()->FindTool(3133), false);
    EXPECT_EQ(AddIsotope(button, 16), 3134);
    EXPECT_EQ(button.CommandToAtom(3134)->Isotope, 16);
    EXPECT_EQ(button.CommandToAtom(3133)->Isotope, 10);
    EXPECT_EQ(button.CommandToAtom(3132), nullptr);

    button.ClearAtomProps();
    EXPECT_THAT(EntryTexts(button), IsEmpty());
    EXPECT_EQ(button.CommandId(), 3132);
}

TEST_F(AtomProps, EntriesSurviveARestart)
{
    TAtomPropsToolbar& button = NewButton();
    Atom.SetCharge(-1);
    AddIsotope(button, 13);
    Atom.SetRadical(TRadicalKind::Doublet);
    AddIsotope(button, NoIsotope);
    button.SaveAtomProps();

    TAtomPropsToolbar& next = NewButton();
    EXPECT_THAT(EntryTexts(next), ElementsAre("Carbon, Charge: -1, Isotope: 13", "Carbon, Radical Anion"));
    EXPECT_TRUE(next.CommandToAtom(3133)->ShowMass);
    EXPECT_EQ(next.AddAtomProps(Atom, false), 3134);
}

TEST_F(AtomProps, AZeroChargeIsStillShownAfterARestart)
{
    TAtomPropsToolbar& button = NewButton();
    Atom.ChargeExplicit = Atom.ShowZeroCharge = true;
    const int command = button.AddAtomProps(Atom, false);
    document::ViewPref().PrivateDir = Folder / "not yet made";
    button.SaveAtomProps();

    const TEdAtom* loaded = NewButton().CommandToAtom(command);
    ASSERT_TRUE(loaded);
    EXPECT_TRUE(loaded->ShowZeroCharge);
}

TEST_F(AtomProps, ReadsLongerAndShorterEntriesUpToOneThatIsCutOff)
{
    std::ofstream(TAtomPropsToolbar::AtomPropsFileName()) << "\3\0"
                                                             "\15\0\1\6\0\1\0\5\0\xFE\x7F\0\0xx"
                                                             "\12\0\0\xC8\0\0\0\3\0\17\0\0"
                                                             "\13\0\1\7\0"s;
    EXPECT_THAT(EntryTexts(NewButton()), ElementsAre("Nitrogen, Valence: 5", "Nitrogen, Isotope: 15"));
}

TEST_F(AtomProps, AFailedSaveIsReported)
{
    document::ViewPref().PrivateDir = "/proc/missing";
    NewButton().SaveAtomProps();
    EXPECT_THAT(Boxes, ElementsAre(HasSubstr("AtmProps.vx")));
}

} // namespace

} // namespace qor::panels
