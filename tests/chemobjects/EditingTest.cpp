#include "chemobjects/editing/Editing.h"

#include "Drawing.h"
#include "chemobjects/chemistry/Conversion.h"
#include "chemobjects/chemistry/ExternEdMol.h"
#include "chemobjects/editing/Cleaning.h"
#include "chemobjects/editing/HitTests.h"
#include "chemobjects/editing/Imports.h"
#include "chemobjects/editing/Selection.h"
#include "chemobjects/model/Monomer.h"

namespace qor::chemobjects {
namespace {

using Editing = TDrawingTest;
using enum TBondKind;

TEST_F(Editing, ChargeAndHydrogensFollowTheBonds)
{
    TEdAtom& nitrogen = Atom("N", 0, 0);
    for (int i = 0; i < 4; ++i)
        Grow(nitrogen, "C", 90 * i);
    EXPECT_EQ(nitrogen.Charge, 1);
    nitrogen.ChangeElement(molecule::TElementCollection::Carbon());
    EXPECT_TRUE(nitrogen.Charge == 0 && nitrogen.ValenceOk);
    Grow(nitrogen, "C", 45);
    EXPECT_FALSE(nitrogen.ValenceOk);

    TEdAtom& iron = Atom("Fe", 0, 0);
    for (const int expected : {3, 4, 6, 0, 2}) {
        StepValenceUp(iron);
        EXPECT_EQ(iron.Charge, expected);
    }
}

TEST_F(Editing, ClickingABondCyclesThroughWhatItsAtomsAllow)
{
    TEdAtom& carbon = Atom("C", 0, 0);
    Grow(carbon, "C", 120);
    Grow(carbon, "C", 240);
    TEdBond& bond = *Grow(carbon, "C", 0).Bonds()[0];
    for (const auto& [forced, expected] : {std::pair(false, Double), {false, Single}, {true, Double}, {true, Triple}}) {
        bond.ChangeKind({}, Single, forced);
        EXPECT_EQ(bond.Kind, expected);
    }
    bond.ChangeKind({}, Wedge, false);
    bond.ChangeKind({}, Wedge, false);
    EXPECT_EQ(&bond.Atom2(), &carbon);
    EXPECT_FALSE(WouldChangeKind(*Grow(carbon, "C", 180).Bonds()[0], {}, Single));
}

TEST_F(Editing, MergingJoinsStructuresAndSplittingPartsThem)
{
    struct TNotes : TTmpUndoHandler
    {
        std::string Log;
        void NoteObjectChanged(int index, int) override { Log += "changed " + std::to_string(index); }
        void NoteObjectRemoved(int index, int) override { Log += ", removed " + std::to_string(index); }
    } notes;
    TEdAtom& kept = Grow(Atom("C", 0, 0), "C", 0);
    TEdMol& ring = Benzene();
    SelectAllMolecules(Picture);
    ASSERT_TRUE(AddAromaticCircles(Picture, Changed));

    MergeAtoms(kept, *ring.AtomAt(0), {&notes});
    EXPECT_EQ(notes.Log, "changed 0, removed 1");
    EXPECT_EQ(Formula(), " C7 H8");
    EXPECT_TRUE(AromaticRingOf(kept));

    kept.Structure().RemoveBond(*kept.Structure().BondAt(0));
    RefreshPictureMolecules(Picture);
    EXPECT_EQ(CountStructures(Picture), 2);
    EXPECT_EQ(CompositionText(CountElementsAndMasses(kept.Structure())), "C(92.26%) H(7.74%)");
    EXPECT_EQ(WeightText(CountElementsAndMasses(kept.Structure()).Weight()), "78.112");

    TEdBond& inRing = *kept.Structure().BondAt(0);
    InvalidateRingsOfBond(inRing, Changed);
    inRing.SetKind(Single);
    kept.Structure().RefreshAromaticRings();
    EXPECT_FALSE(AromaticRingOf(kept) || inRing.InCircle());
}

TEST_F(Editing, HitTestsReachTwentyUnitsAroundABareAtom)
{
    TEdMol& ring = Benzene(300, 300);
    EXPECT_EQ(PictureHitTest(Picture, {300, 281}, THitKind::AtomsThenBonds, 3).Atom, ring.AtomAt(0));
    EXPECT_FALSE(PictureHitTest(Picture, {300, 279}, THitKind::AtomsThenBonds, 3));
    const TPoint middle = Rounded(ring.BondAt(1)->Middle());
    EXPECT_EQ(PictureHitTest(Picture, middle + TPoint{5, 0}, THitKind::Bonds, 3).Bond, ring.BondAt(1));
    EXPECT_FALSE(PictureHitTest(Picture, middle, THitKind::Atoms, 3));
}

TEST_F(Editing, LabelsThatMeanNothingStayAsTyped)
{
    TEdAtom& atom = Grow(Atom("C", 0, 0), "C", 0);
    for (const char* text : {"R1", "X", "[N,O]", "not[C]", "enzyme", "CH2", "C(CH3", "((((C)255)255)255)255"}) {
        atom.SetLabelText(text);
        EXPECT_FALSE(atom.ExpandLabel() || atom.ParseLabel()) << text;
        EXPECT_EQ(atom.LabelText, text);
    }
    atom.SetLabelText("NH3+");
    EXPECT_TRUE(atom.ParseLabel());
    EXPECT_EQ(ShownLabelText(atom), "NH3+");
}

TEST_F(Editing, AStretchOfChainExpandsBetweenItsNeighbours)
{
    TEdAtom& label = Grow(Atom("N", 0, 0), "C", 0);
    const TEdAtom& oxygen = Grow(label, "O", 0);
    label.SetLabelText("(CH2)3");
    EXPECT_EQ(Formula(), " C3 H9 N O");
    ASSERT_TRUE(label.ExpandLabel());
    EXPECT_EQ(Formula(), " C3 H9 N O");
    EXPECT_FALSE(FindEdBond(label, oxygen));
    EXPECT_NEAR(oxygen.Bonds()[0]->Length2D(), StandardBondLength, 0.1);
}

TEST_F(Editing, RemovingHydrogensKeepsChargesAndFormula)
{
    TEdAtom& nitrogen = Atom("N", 0, 0);
    Grow(nitrogen, "C", 0);
    for (const TBondKind kind : {Single, Single, Wedge})
        Grow(nitrogen, "H", 90 * nitrogen.Bonds().size(), kind);
    EXPECT_EQ(RemoveExplicitHydrogens(nitrogen.Structure(), false, Changed, false), 2);
    EXPECT_EQ(nitrogen.Charge, 1);
    EXPECT_EQ(Formula(), " C H6 N");
}

TEST_F(Editing, FlipsAndCleaningKeepTheConfiguration)
{
    TEdAtom& centre = Atom("C", 300, 300);
    TEdBond& wedge = *Grow(centre, "N", -90, Wedge).Bonds()[0];
    TEdAtom& oxygen = Grow(centre, "O", 30);
    Grow(centre, "C", 150);
    TEdAtom& refused = Grow(Atom("F", 900, 300), "C", 30);
    const TRPoint before = refused.Point();
    SelectAllMolecules(Picture);

    CleanSelectedStructures(Picture, Changed, false, MIRRORING_CLEANER);
    EXPECT_NEAR(oxygen.X, 209, 0.5);
    EXPECT_EQ(wedge.Kind, Hashed);
    EXPECT_EQ(refused.Point(), before);

    FlipSelectionInPicture(Picture, nullptr, TFlip::LeftToRight);
    EXPECT_TRUE(oxygen.X > centre.X && wedge.Kind == Wedge);
    FlipSelectionInPicture(Picture, nullptr, TFlip::BondHorizontal, oxygen.Bonds()[0]);
    EXPECT_NEAR(oxygen.Y, centre.Y, 0.01);
    EXPECT_TRUE(oxygen.X > centre.X && wedge.Kind == Wedge);
}

TEST_F(Editing, OversizedImportsShrinkToTheDefaultLength)
{
    TEdMol& ring = Benzene();
    EXPECT_FALSE(CheckImportedSizes(Picture, false));
    ring.ScaleProportional({{4, 4}});
    EXPECT_TRUE(NormalizeImportedSizes(Picture, false));
    EXPECT_NEAR(ring.TypicalBond()->Length2D(), StandardBondLength, 0.1);
    EXPECT_EQ(ring.AtomAt(0)->Scale, 1);
}

TEST_F(Editing, ConversionGivesItsReasonAndTemplatesLoseTheirAttachment)
{
    TEdMol& ring = Benzene();
    TEdAtom& group = Grow(*ring.AtomAt(3), "C", 90);
    const auto failure = [&] {
        try {
            CreateForCalculation(ring);
        } catch (const EConversion& error) {
            return std::optional(error.Reason);
        }
        return std::optional<TConversionFailure>();
    };
    EXPECT_FALSE(failure());
    group.ChangeElement(molecule::BendPointElement);
    EXPECT_EQ(failure(), TConversionFailure::InvalidBentBonds);
    group.SetLabelText("Q");
    EXPECT_EQ(failure(), TConversionFailure::QueryFeatures);
    group.SetLabelText("R");
    EXPECT_EQ(failure(), TConversionFailure::UnexpandedLabels);

    const TExternEdMol phenyl(CreateForCalculation(ring, {.LabelsAsGroups = true}), CurrentBondStyle, CurrentAtomStyle,
                              &Picture, true);
    EXPECT_EQ(GrossFormulaText(CountElementsAndMasses(phenyl).Counts), " C6 H6");
    EXPECT_EQ(phenyl.MarkedAtom, phenyl.AtomAt(3));
}

TEST_F(Editing, AMonomerFollowsCopiesOfItsAtoms)
{
    TEdMol& ring = Benzene();
    const TMonomer unit(1, &Picture);
    unit.AddAtom(*ring.AtomAt(0));
    AddToPicture(TEdMol::CreateCopy(ring, &Picture));
    ResetMonomers(Picture);
    ASSERT_EQ(MonomersOf(Picture).size(), 2U);
    RemoveMonomer(Picture, *MonomersOf(Picture)[1]);
    EXPECT_TRUE(ring.HasMonomers());
    Picture.DeleteObject(&ring);
    ResetMonomers(Picture);
    EXPECT_TRUE(MonomersOf(Picture).empty());
}

} // namespace
} // namespace qor::chemobjects
