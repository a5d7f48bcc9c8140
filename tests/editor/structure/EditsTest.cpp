#include "StructureRig.h"
#include "chemobjects/chemistry/Conversion.h"
#include "chemobjects/model/Monomer.h"
#include "lib/core/Exceptions.h"

namespace qor::tests {
namespace {

using StructureEdits = TStructureTest;
using testing::ElementsAre;
namespace Cmd = MolCommand;

TEST_F(StructureEdits, ClicksGrowAZigzagUntilTheValenceIsFull)
{
    Handler.HandleCommand(Cmd::DrawNormal);
    TEdAtom* end = &Atom("C", 300, 300);
    for (int i = 0; i < 4; ++i)
        end = &Handler.AddBondAtAtom(*end, Changed)->Atom1();
    const auto span = [this](int from, int to) {
        return graphics::RealPointDistance(Structure().AtomAt(from)->Point(), Structure().AtomAt(to)->Point());
    };
    EXPECT_EQ(Structure().AtomAt(1)->Point(), TRPoint(405, 300));
    EXPECT_NEAR(span(0, 4), 2 * std::sqrt(3) * StandardBondLength, 1);

    TEdAtom& middle = *Structure().AtomAt(2);
    EXPECT_TRUE(Handler.AddBondAtAtom(middle, Changed));
    EXPECT_NEAR(span(1, 5), span(3, 5), 1);
    EXPECT_TRUE(Handler.AddBondAtAtom(middle, Changed));
    EXPECT_FALSE(Handler.AddBondAtAtom(middle, Changed));
    EXPECT_EQ(Formula(), " C7 H16");

    CurrentElement = molecule::TElementCollection::FindBySymbol("O");
    EXPECT_FALSE(Handler.AddBondAtAtom(*end, Changed));
    EXPECT_EQ(Formula(), " C6 H14 O");
}

TEST_F(StructureEdits, AClickThatReachesAnotherStructureJoinsItInOneStep)
{
    Atom("N", 405, 300);
    Atom("C", 300, 300);
    ExpectUndoable("Draw", [this] {
        Handler.AddBondAtAtom(*Structure(1).AtomAt(0), Changed, Undo.Notes(MolAction::Draw));
        Undo.CommitCollect();
    });
    EXPECT_EQ(Formula(), " C H5 N");
}

TEST_F(StructureEdits, ARingDroppedOnABondFusesWithIt)
{
    // The shared bond is double in the ring that is dropped, and double or single in the other.
    for (const bool shifted : {true, false}) {
        Editor.NewDocument(true);
        Benzene(300, 300, shifted);
        Benzene(700, 300);
        Handler.SelectRange(1, 1);
        Repaint();

        Handler.HideMarks();
        Handler.SetSelectionVisible(false);
        Handler.MoveSelectionBy(-210, 6);
        Handler.SnapToMergeTargets(false);
        Mode().FinishEdit();
        EXPECT_EQ(Formula(), " C10 H8") << shifted;
        EXPECT_EQ(Structure().BondCount(), 11);
        EXPECT_TRUE(Picture().Count() == 1 && !Structure().Hidden && Structure().HasTypicalValences());
    }
}

TEST_F(StructureEdits, FlipModesMergeOnlyWithinAStructure)
{
    TEdMol& own = Ethanol();
    TEdAtom& other = Atom("C", 600, 600);
    EXPECT_EQ(Handler.FindMergeTarget({603, 600}, own, Picture(), true), &other);
    EXPECT_EQ(Handler.FindMergeTarget({606, 600}, own, Picture(), true), nullptr);
    Handler.HandleCommand(Cmd::BondHorizontal);
    EXPECT_EQ(Handler.FindMergeTarget({600, 600}, own, Picture(), true), nullptr);
}

TEST_F(StructureEdits, DeletingSplitsAndTakesLoneAtomsAlong)
{
    Grow(Grow(*Benzene().AtomAt(0), "C", -90), "O", -30);
    AddShape({600, 600, 700, 700});
    const auto deleteBond = [this](int structure, int bond) {
        Structure(structure).BondAt(bond)->SetStateBits(StateBit::Selected);
        Repaint();
        Handler.HandleCommand(Cmd::DeleteSelection);
        RunIdle();
        EXPECT_EQ(Debris(), 0);
    };
    ExpectUndoable("Delete", [&] { deleteBond(0, 6); });
    EXPECT_EQ(Handler.StructureCount(), 2);
    Handler.SelectRange(2, 1);
    ExpectUndoable("Delete", [&] { deleteBond(1, 0); });
    EXPECT_EQ(Formula(), " C6 H6");
    EXPECT_EQ(Picture().Count(), 1);

    Handler.DeleteSelected();
    EXPECT_EQ(History.UndoCount(), 2);
}

TEST_F(StructureEdits, EachKindOfRecordUndoesAndRedoes)
{
    Ethanol();
    AddShape({600, 600, 700, 700});
    Benzene(800, 200);
    ExpectUndoable("Increment Charge", [this] {
        Undo.RecordAtom(*Structure().AtomAt(2), MolAction::IncrementCharge);
        Structure().AtomAt(2)->SetCharge(1);
    });
    ExpectUndoable("Change Bond", [this] {
        TEdBond& bond = *Structure().BondAt(0);
        Undo.RecordBond(bond, MolAction::ChangeBond);
        bond.SetKind(TBondKind::Wedge);
        bond.Reverse();
    });
    Handler.SelectRange(0, 2);
    ExpectUndoable("Move", [this] {
        Undo.RecordMove(MolAction::Move);
        Handler.MoveSelectionBy(40, 25);
    });
    ExpectUndoable("Rotate", [this] {
        Undo.RecordSelectionWithGraphics(MolAction::Rotate);
        Handler.RotateSelection(0.5F, {400, 400});
    });
    EXPECT_FALSE(Handler.GraphicSelector.IsEmpty());
    ExpectUndoable("Paste Template", [this] {
        Undo.RecordAllStructures(MolAction::PasteTemplate);
        Picture().DeleteObject(&Structure(1));
        Ethanol(300, 800);
    });
    ExpectUndoable("Create Object", [this] {
        const std::string lines[] = {"Molecular Formula\tC_{2}H_{6}O", "Formula Weight\t46.07"};
        Handler.AddResultText(lines, Structure().GetBounds());
    });
    ExpectUndoable("Delete Object", [this] {
        Undo.RecordDeletedObject(MolAction::DeleteObject, *Picture().ObjectAt(1));
        Handler.RemoveGraphicObject(*Picture().ObjectAt(1));
    });
}

TEST_F(StructureEdits, UndoReturnsQuietlyToTheModeAndItsNumbering)
{
    TEdAtom& atom = Atom("C", 300, 300);
    Handler.HandleCommand(Cmd::ManualNumbering);
    Undo.RecordAtomNumbering(atom, {.Number = 7});
    atom.SetNumberText("7");
    Handler.HandleCommand(Cmd::SelectMove);

    History.Undo();
    EXPECT_TRUE(Handler.CurrentCommand == Cmd::ManualNumbering && Mode().Quiet);
    EXPECT_EQ(Mode().Numbering.Number, 7);
    History.Redo();
    EXPECT_EQ(Mode().Numbering.Number, 8);
}

TEST_F(StructureEdits, CommandsWorkOnEverythingWithoutASelection)
{
    Handler.HandleCommand(Cmd::DrawNormal);
    Grow(*Benzene().AtomAt(0), "C", -90).SetLabelText("OMe");
    Grow(*Ethanol(700, 300).AtomAt(2), "H", -30);
    StructureHooks().NumberAtoms = [](const molecule::TEdMolecule&) {
        return std::vector<TAtomNumber>{{0, "x"}, {9, "4a"}, {99, "y"}};
    };

    const std::pair<int, std::string> commands[] = {{Cmd::FlipLeftToRight, "Flip"},
                                                    {Cmd::ShowAromaticity, "Show Aromaticity"},
                                                    {Cmd::HideAromaticity, "Hide Aromaticity"},
                                                    {Cmd::RemoveHydrogens, "Remove Single Hydrogens"},
                                                    {Cmd::ExpandShorthand, "Expand Shorthand Formulae"},
                                                    {Cmd::AutoNumbering, "Auto Renumbering"},
                                                    {Cmd::ClearNumbering, "Clear Numbering"}};
    for (const auto& [command, caption] : commands) {
        ExpectUndoable(caption, [this, command = command] {
            Repaint();
            Handler.HandleCommand(command);
            RunIdle();
            EXPECT_EQ(Debris(), 0);
        });
        EXPECT_FALSE(Handler.HasSelection());
        EXPECT_EQ(Formula(), " C9 H14 O2");
        EXPECT_EQ(Structure(1).AtomAt(0)->NumberText, command == Cmd::AutoNumbering ? "4a" : "");
    }
}

TEST_F(StructureEdits, CommandsThatChangeNothingLeaveNoStep)
{
    Grow(Grow(Atom("B", 300, 300), "H", 30), "B", -30);
    MolPref.CrossingsEnabled = false;
    StructureHooks().NumberAtoms = [](const molecule::TEdMolecule&) -> std::vector<TAtomNumber> {
        throw std::runtime_error("no library");
    };
    const std::string before = State();
    for (const int command : {Cmd::HideAromaticity, Cmd::ExpandShorthand, Cmd::ClearNumbering, Cmd::RemoveMonomer,
                              Cmd::ColorAtoms, Cmd::BondsToFront, Cmd::RemoveHydrogens, Cmd::AutoNumbering})
        Handler.HandleCommand(command);
    EXPECT_EQ(State(), before);
    EXPECT_FALSE(History.CanUndo());
    EXPECT_THAT(Messages, ElementsAre(testing::HasSubstr("non-typical valence"), testing::HasSubstr("Extern command")));
}

TEST_F(StructureEdits, ColoursAndMonomersAreUndone)
{
    struct TAddNamedMonomer : TAddMonomerHandler
    {
        using TAddMonomerHandler::TAddMonomerHandler;
        std::optional<std::string> AskLabel() override { return "n"; }
    };

    Ethanol();
    Handler.SelectRange(0, 1);
    Handler.CommandArgument = gui::RGB(200, 0, 0);
    for (const int command : {Cmd::ColorAtoms, Cmd::ColorBonds})
        ExpectUndoable("Change Color", [&] { Handler.HandleCommand(command); });
    ExpectUndoable("Add Monomer", [this] { TAddNamedMonomer(Handler, Cmd::AddMonomer).Execute(); });
    ExpectUndoable("Remove Monomer(s)", [this] { Handler.HandleCommand(Cmd::RemoveMonomer); });
    History.Undo();
    EXPECT_EQ(MonomersOf(Picture()).at(0)->Label(), "n");
}

TEST_F(StructureEdits, TheCurrentMoleculeIsTheOneThatTheSelectionMeans)
{
    const auto atoms = [this](const TMoleculeRequest& request) {
        const auto found = Handler.CurrentMolecule(request);
        return found ? found->Count() : 0;
    };
    EXPECT_EQ(atoms({}), 0);
    Ethanol();
    EXPECT_EQ(atoms({}), 3);
    Benzene(800, 300);
    EXPECT_EQ(atoms({}), 0);
    EXPECT_EQ(atoms({.Combine = true}), 9);
    Handler.SelectInRect({250, 200, 420, 400});
    EXPECT_EQ(atoms({.Combine = true}), 0);
    EXPECT_EQ(atoms({.SelectedPart = true}), 2);
    Handler.SelectRange(1, 1);
    EXPECT_EQ(atoms({.SelectedPart = true}), 0);
    EXPECT_THAT(Messages,
                ElementsAre("First draw a structure", "Draw or select one structure only before using this command",
                            "Cannot proceed for partially selected structures",
                            "Draw only one structure or select one fragment before using this command"));
}

TEST_F(StructureEdits, InsertingReplacesThePageOnlyWhenThereIsSomethingToPutThere)
{
    const auto benzene = CreateForCalculation(Benzene());
    Picture().Clear();
    Ethanol();
    EXPECT_FALSE(Handler.InsertMolecule(molecule::TMolecule(), false));
    EXPECT_EQ(Handler.ReplaceStructure(Structure(), molecule::TMolecule()), nullptr);
    Answer = gui::IDCANCEL;
    EXPECT_FALSE(Handler.InsertEdMolecule(benzene, true));
    EXPECT_EQ(Formula(), " C2 H6 O");

    const TPoint centre = Structure().GetBounds().Centre();
    EXPECT_EQ(Handler.ReplaceStructure(Structure(), benzene)->GetBounds().Centre(), centre);

    Answer = gui::IDYES;
    ExpectUndoable("Copy Structure To Editor", [&] { Handler.InsertEdMolecule(benzene, true); });
    EXPECT_NEAR(Structure().GetBounds().Centre().X, Editor.PageLayout->PageWidth / 2, 1);

    Answer = gui::IDNO;
    EXPECT_TRUE(Handler.InsertEdMolecule(benzene, true));
    EXPECT_TRUE(Handler.StructureCount() == 2 && Handler.CurrentCommand == Cmd::PasteTemplate);
}

TEST_F(StructureEdits, AnImportGoesToANewPageWhileThereIsRoomForOne)
{
    struct TReader : exchange::TStructureReader
    {
        std::unique_ptr<TEdMol> ReadStructure(const std::string&, TPicture& picture) override
        {
            return TEdMol::CreateFromPicture(picture, &picture);
        }
    } reader;

    Ethanol();
    EXPECT_TRUE(Handler.ImportStructureFile(&reader, "/data/ethanol.mol"));
    EXPECT_EQ(Editor.Document->PageCaption(1), "ethanol.mol");
    EXPECT_EQ(Formula(), " C2 H6 O");

    while (Editor.Document->AddPage()) {
    }
    EXPECT_FALSE(Handler.ImportStructureFile(&reader, "other.mol"));
    EXPECT_THAT(Messages, ElementsAre("Current document already contains 100 pages"));
    EXPECT_EQ(Editor.Document->CurrentPageIndex(), 1);
}

} // namespace
} // namespace qor::tests
