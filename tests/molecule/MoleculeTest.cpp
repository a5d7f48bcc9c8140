#include "Sketch.h"
#include "molecule/CoordMolecule.h"
#include "molecule/Elements.h"
#include "molecule/EnvironmentCode.h"
#include "molecule/Hydrogens.h"
#include "molecule/Line.h"

#include <gmock/gmock.h>

namespace qor::molecule::test {
namespace {

using testing::ElementsAre;

TEST(Elements, StandInTheOrderThatStoredMoleculesRelyOn)
{
    for (int number = 1; number <= TElementCollection::HighestNumber; ++number) {
        const TElement* element = TElementCollection::ByNumber(number);
        EXPECT_EQ(element->Number, number);
        EXPECT_EQ(TElementCollection::FindBySymbol(element->Code().Text()), element);
    }
    EXPECT_EQ(ElementIndexOfSymbol("br"), 34);
    EXPECT_EQ(ElementIndexOfSymbol("D"), 103);
    EXPECT_EQ(ElementIndexOfSymbol("T"), 104);
    EXPECT_EQ(ElementNumberOfSymbol("T"), 1);
    for (const char* symbol : {"", "R", "Xx", "Cla", "?", "\xE9"})
        EXPECT_EQ(TElementCollection::FindBySymbol(symbol), nullptr) << symbol;
}

TEST(Elements, EachHasItsOwnCellInThePeriodicTable)
{
    std::set<std::pair<int, int>> cells;
    for (const TElement& element : TElementCollection::All())
        EXPECT_TRUE(cells.emplace(element.Group, element.Row).second) << element.Name;
    EXPECT_THAT(TElementCollection::FindBySymbol("S")->OxidationStateList(), ElementsAre(-2, 4, 6));
    EXPECT_EQ(TElementCollection::FindBySymbol("At")->Density, UnknownDensity);
}

TEST(BondCode, ReversesWedgesAndCoordinatingBonds)
{
    for (const auto& [code, reverse] : {std::pair{21, 41}, {43, 23}, {15, 35}, {55, 55}, {8, 98}, {19, 39}, {-2, -2}}) {
        EXPECT_EQ(ReverseBondCode(code), reverse);
        EXPECT_EQ(ReverseBondCode(reverse), code);
    }
}

TEST(Molecule, RefusesASeventhNeighbourOnBothSides)
{
    TMolecule molecule = Sketch("S F F F F F F F", "1-2 1-3 1-4 1-5 1-6 1-7");
    EXPECT_FALSE(molecule.SetBond(8, 1, ChainSingle));
    EXPECT_EQ(molecule.NeighbourCount(8), 0);
    EXPECT_TRUE(molecule.SetBond(1, 2, NoBond));
    EXPECT_TRUE(molecule.SetBond(8, 1, 25));
    EXPECT_EQ(molecule.BondCode(1, 8), 45);
    EXPECT_THROW(Sketch("S F F F F F F F", "1-2 1-3 1-4 1-5 1-6 1-7 1-8"), core::EFail);
}

TEST(Molecule, CutsFragments)
{
    TMolecule molecule = Sketch("C C O Na+ Cl-", "1-2=3");
    TAtomMap fragments;
    ASSERT_EQ(molecule.FragmentArray(fragments), 3);
    EXPECT_EQ(molecule.FirstAtomOfFragment(1), 5);
    EXPECT_THROW(TMolecule::CreateFragment(molecule, 4, fragments), core::EFail);

    fragments[3] = 0;
    EXPECT_EQ(TMolecule::CreateFragment(molecule, 3, fragments).AtomCharge(2), RadicalCharge);
    const TOptionScope capped(BrokenBondsToHydrogens, true);
    EXPECT_EQ(TMolecule::CreateFragment(molecule, 3, fragments).FormulaText(true), "C2H6");
}

TEST(Molecule, FoldsHydrogensAndKeepsCoordinatesInStep)
{
    auto molecule = T3DCoordMolecule::CreateFromSDF(TSDFMolecule(SketchFile("H C H D O", "1-2^3 2-4 2-5")));
    molecule.RemoveExplicitHydrogens();
    EXPECT_EQ(molecule.Count(), 4);
    molecule.FoldAllExplicitHydrogens();
    EXPECT_EQ(molecule.FormulaText(true), "C1H4O1");
    EXPECT_TRUE(molecule.IsBonded(1, 2));
    EXPECT_THAT(molecule.Coordinates, ElementsAre(TPosition{1, -0.5, 0}, TPosition{4, 0, 0}));

    TMolecule dihydrogen = Sketch("H H", "1-2");
    dihydrogen.RemoveExplicitHydrogens();
    EXPECT_EQ(dihydrogen.FormulaText(true), "H2");
}

TEST(Molecule, SwitchesBetweenTheTwoFormsOfANitroGroup)
{
    TMolecule molecule = Sketch("C N+ O O- C O-", "1-2=3 2-4 5-6");
    ASSERT_TRUE(molecule.NeutralizeChargedOxides());
    EXPECT_EQ(molecule.BondCode(2, 4), ChainDouble);
    EXPECT_EQ(molecule.AtomCharge(2), 0);
    EXPECT_EQ(molecule.AtomCharge(6), -1);
    ASSERT_TRUE(molecule.ChargeSeparateNOxides());
    TMolecule original = Sketch("C N+ O O- C O-", "1-2=3 2-4 5-6");
    EXPECT_TRUE(molecule.SameStructure(original));
}

TEST(Molecule, MarksAWedgeBetweenTwoWideEndsAtBothEnds)
{
    const TMolecule molecule = Sketch("C C C C", "1^2^3 4^3");
    EXPECT_EQ(molecule.BondCode(2, 3), 55);
    EXPECT_EQ(molecule.BondCode(1, 2), 25);
}

TAtom AtomWithSingleBonds(TElementCode element, int charge, int bonds)
{
    TAtom atom{.Charge = charge, .Element = element};
    for (int i = 0; i < bonds; ++i)
        atom.Neighbours[i] = {i + 2, ChainSingle};
    return atom;
}

TEST(Hydrogens, BothRulesAgreeOnOrdinaryAtoms)
{
    const struct
    {
        const char* Element;
        int Charge, Bonds, Hydrogens;
        bool Valid;
    } cases[] = {
        {"C", 0, 2, 2, true},
        {"C", 1, 0, 3, true},
        {"C", -1, 0, 3, true},
        {"C", 0, 5, 0, false},
        {"N", 1, 3, 1, true},
        {"O", -1, 1, 0, true},
        {"S", 0, 4, 0, true},
        {"Na", 0, 1, 0, true},
        {"H", 1, 0, 0, true},
        {"Si", 0, 1, 3, true},
        {"R", 0, 1, 0, false},
        {"C", RadicalCharge, 0, 3, true},
        {"N", RadicalCharge, 1, 1, true},
        {"O", RadicalCharge, 1, 0, true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.Element << " charge " << c.Charge << " bonds " << c.Bonds);
        TAtom computed = AtomWithSingleBonds(c.Element, c.Charge, c.Bonds);
        TAtom assigned = computed;
        EXPECT_EQ(ComputeImplicitHydrogens(computed), c.Valid);
        EXPECT_EQ(AssignHydrogensKeepCharge(assigned), c.Valid);
        EXPECT_EQ(computed.HCount, c.Hydrogens);
        EXPECT_EQ(assigned.HCount, c.Hydrogens);
    }
}

TEST(Hydrogens, FindsTheChargeThatTheBondsCallFor)
{
    for (const auto& [element, bonds, charge, valid] :
         {std::tuple{"N", 4, 1, true}, {"B", 4, -1, true}, {"O", 3, 1, true}, {"O", 4, 2, false}, {"Fe", 0, 2, true}}) {
        TAtom atom = AtomWithSingleBonds(element, 0, bonds);
        int valence = 0;
        EXPECT_EQ(AssignHydrogens(atom, valence, false), valid) << element;
        EXPECT_EQ(atom.Charge, charge) << element;
        EXPECT_EQ(atom.HCount, 0) << element;
    }
}

TEST(EnvironmentCode, CompilesTokens)
{
    const std::pair<const char*, std::vector<unsigned char>> cases[] = {
        {"CCCC", {21, 23}},
        {"=O=X", {5, 7, 38}},
        {"%CN+O", {1, 28, 24}},
        {"*'CL'*", {15, 238, 20}},
        {"'B'", {50, 250}},
        {"[C]%!", {81, 76}},
        {"C(O,N)", {23, 57, 24, 56, 27, 57}},
    };
    for (const auto& [text, code] : cases)
        EXPECT_EQ(CompileEnvironmentCode(text), std::string(code.begin(), code.end())) << text;
    EXPECT_EQ(StripCaretCodes(CompileEnvironmentCode("C^<N")), CompileEnvironmentCode("CN"));
}

TEST(EnvironmentCode, SaysWhereATextIsWrong)
{
    const std::pair<const char*, const char*> cases[] = {
        {"", "Empty chain"},
        {"C$O", "Invalid character:  C$@O"},
        {"[X]", R"("=", "%" or "*" expected:  [X@])"},
        {"[C", R"("]" expected:  [C@)"},
        {"*F", "C,N,O,S,P,Q,& or 'MM' expected:  *F@"},
        {"'JX'", "Invalid first char of atom name:  'J@X'"},
        {"'CX'", "Invalid atom name:  'CX'@"},
        {"'CL", "' expected:  'CL@"},
    };
    for (const auto& [text, error] : cases) {
        EXPECT_EQ(CompileEnvironmentCode(text), "");
        EXPECT_EQ(NotationErrorText(), error);
    }
}

TEST(Line, MeasuresSignedDistances)
{
    EXPECT_NEAR(TLine(0, 0, 10, 10).SignedDistance(10, 0), 7.071, 0.001);
    EXPECT_DOUBLE_EQ(TLine(3, 0, 3, 1).SignedDistance(0, 0), -3);
    EXPECT_DOUBLE_EQ(TLine(-3, 0, -3, 1).SignedDistance(0, 0), -3);
    EXPECT_EQ(TLine(0, 5, 10, 5).YAt(77), 5);
    EXPECT_THROW(TLine(1, 1, 1, 1), core::EFail);
}

} // namespace
} // namespace qor::molecule::test
