#include "naming/atoms/Valence.h"

#include "molecule/Sketch.h"
#include "naming/atoms/Composition.h"
#include "naming/state/Preferences.h"

#include <gtest/gtest.h>

namespace qor::naming {
namespace {

using molecule::test::Sketch;

TEST(Valence, KnowsTheValencesOfElements)
{
    EXPECT_TRUE(IsAllowedValence("P", 7));
    EXPECT_TRUE(IsAllowedValence("S", 4));
    EXPECT_FALSE(IsAllowedValence("S", 3));
    EXPECT_FALSE(IsAllowedValence("Xe", 0));
    EXPECT_FALSE(IsAllowedValence("Xe", 8));
    EXPECT_FALSE(IsAllowedValence("Qq", 1));
    EXPECT_EQ(StandardValence("Sn"), 2);
    EXPECT_EQ(NamingValence("Sn"), 4);
    EXPECT_FALSE(IsMetal("Sn") || IsNonMetal("Sn"));
    EXPECT_TRUE(IsMetal("Na") && IsMonovalentElement("Na") && IsNonMetal("T"));
}

TEST(Valence, CountsChargesAndCoordinatingBonds)
{
    TAtom atom{.Charge = 1, .HCount = 2, .Element = "N"};
    atom.Neighbours[0] = {2, molecule::AromaticBond};
    atom.Neighbours[3] = {3, molecule::ChainCoordinating};
    EXPECT_EQ(TotalBondOrderSum(atom), 4);
    EXPECT_EQ(ChargeCorrectedValence(atom, true), 3);
    EXPECT_TRUE(IsOniumAtom(atom));
    atom.Element = "Fe";
    EXPECT_EQ(ChargeCorrectedValence(atom, true), 5);
}

TEST(Valence, OxidesOfARingAtomAreTakenOutOfItsLambdaValence)
{
    TAtom sulfur = Sketch("S C C O O", "1-2-3-1 4=1=5").Atom(1);
    EXPECT_EQ(ExocyclicValenceExcess(sulfur), 4);
    EXPECT_EQ(ReducedValence(sulfur), 2);
    EXPECT_EQ(LambdaValence(sulfur), 6);
    sulfur.Marks[OxideCountMark - 1] = 1;
    EXPECT_EQ(LambdaValence(sulfur), 4);

    const TPreferenceScope cas(TNamingMode::CAS);
    EXPECT_EQ(LambdaValence(sulfur), 2);
    EXPECT_EQ(LambdaValence(Sketch("S C C O", "2-1-3 1=4").Atom(1)), 4);
}

TEST(Composition, NeutralizesOxidesButNotCarbocationsOrRadicals)
{
    TMolecule nitro = Sketch("C N+ O O-", "1-2=3 2-4");
    NeutralizeChalcogenPairs(nitro);
    EXPECT_EQ(nitro.NeighbourBond(2, 4), molecule::ChainDouble);
    EXPECT_EQ(SumCharges(nitro).Positive, 0);
    EXPECT_EQ(SumCharges(nitro).Negative, 0);

    for (const char* atoms : {"C+ O-", "N. O-"}) {
        TMolecule kept = Sketch(atoms, "1-2");
        NeutralizeChalcogenPairs(kept);
        EXPECT_EQ(SumCharges(kept).Negative, -1) << atoms;
        EXPECT_LE(SumCharges(kept).Positive, 1) << atoms;
    }
}

TEST(Composition, PlaceholdersAndDeuteriumAreSupportedOnlySometimes)
{
    EXPECT_TRUE(IsSupportedElement("R", true));
    EXPECT_FALSE(IsSupportedElement("R", false));
    const TMolecule heavyWater = Sketch("D O H", "1-2-3");
    EXPECT_EQ(NonHydrogenAtomCount(heavyWater), 2);
    EXPECT_FALSE(HasUnsupportedAtom(heavyWater, false));
    const TPreferenceScope cas(TNamingMode::CAS);
    EXPECT_TRUE(HasUnsupportedAtom(heavyWater, false));
}

} // namespace
} // namespace qor::naming
