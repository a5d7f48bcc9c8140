#include "naming/codes/CodeMolecule.h"

#include "molecule/Hydrogens.h"
#include "naming/groups/PatternText.h"

#include <gtest/gtest.h>

using namespace qor::naming;

namespace {

TMolecule Skeleton(std::string_view text)
{
    TMolecule skeleton = ParsePattern(text).Molecule;
    for (TAtom& atom : skeleton.Atoms())
        qor::molecule::ComputeImplicitHydrogens(atom);
    skeleton.ClassifyRingBonds();
    return skeleton;
}

/// But-2-ene whose last atom lies above or below the double bond.
TCNMRCodeMolecule Butene(int firstY, int lastY)
{
    TMolecule butene = Skeleton("CC=CC");
    for (TAtom& atom : butene.Atoms())
        atom.X = 100 * atom.Number;
    butene.Atom(1).Y = firstY;
    butene.Atom(4).Y = lastY;
    return TCNMRCodeMolecule(butene);
}

} // namespace

TEST(EnvironmentCodes, DescribeTheSpheresBehindAnEsterOxygen)
{
    const std::pair<const char*, const char*> cases[] = {
        {"COP(S)(O)=O", "P/=OOS//"}, {"COC(C)=O", "C/=OC//"},     {"COC(Br)Cl", "C/XY//"},
        {"CO[K]", "'K'//"},          {"COC1CC1", "C/CC/&,&//"},   {"COC1=CC=CC=C1", "C/*C*C/*C,*C/*C,*&/*&//"},
        {"COC([H])[D]", "C/D//"},    {"COC(CO)CC", "C/CC/C,O//"}, {"COC(CC)CO", "C/CC/C,O//"}};
    for (const auto& [skeleton, code] : cases)
        EXPECT_EQ(TCNMRCodeMolecule(Skeleton(skeleton)).EnvironmentCode(2, std::array{1}), code) << skeleton;
}

TEST(EnvironmentCodes, TellCisFromTransButNotADrawingFromItsMirrorImage)
{
    const std::string cis = Butene(80, 80).StereoEnvironmentCode(2);
    EXPECT_EQ(Butene(-80, -80).StereoEnvironmentCode(2), cis);
    EXPECT_NE(Butene(80, -80).StereoEnvironmentCode(2), cis);
    EXPECT_EQ(Butene(80, -80).EnvironmentCode(2), Butene(80, 80).EnvironmentCode(2));
}

TEST(Prochirality, TellsDiastereotopicMethylsFromThoseOnAFlatRing)
{
    EXPECT_TRUE(TCNMRCodeMolecule(Skeleton("CC(C)C(N)O")).EquivalentPairs.Contains(1, 3));
    EXPECT_EQ(TCNMRCodeMolecule(Skeleton("CC(C)C(O)O")).EquivalentPairs.Count(), 0);
    EXPECT_TRUE(TCNMRCodeMolecule(Skeleton("CC1(C)CC1O")).EquivalentPairs.Contains(1, 3));

    const TCNMRCodeMolecule flat(Skeleton("CC1(C)CC1"));
    EXPECT_TRUE(flat.FlatRingPairs.Contains(1, 3));
    EXPECT_EQ(flat.EquivalentPairs.Count(), 0);
    EXPECT_EQ(TCNMRCodeMolecule(Skeleton("CC1(C)C=CCC=C1")).FlatRingPairs.Count(), 1);
    EXPECT_EQ(TCNMRCodeMolecule(Skeleton("CC1(C)C=CC=CC1")).FlatRingPairs.Count(), 0);
}
