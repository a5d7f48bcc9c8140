#include "Sketch.h"
#include "molecule/Kekule.h"
#include "molecule/MoleculesCollection.h"
#include "molecule/StereoConfKeeper.h"

#include <gmock/gmock.h>

#include <random>

namespace qor::molecule::test {
namespace {

using testing::ElementsAre;

TMolecule Naphthalene()
{
    return Perceived("C C C C C C C C C C", "1=2-3=4-5-6=7-8=9-10-1 5=10");
}

TEST(Rings, AromaticityFollowsTheElectronCount)
{
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"C C C C C C", "1=2-3=4-5=6-1", true},       {"N C C C C", "1-2=3-4=5-1", true},
        {"O C C C C", "1-2=3-4=5-1", true},           {"C- C C C C", "1-2=3-4=5-1", true},
        {"C C C C C", "1-2=3-4=5-1", false},          {"C C C C", "1=2-3=4-1", false},
        {"C+ C C C C C C", "1-2=3-4=5-6=7-1", false}, {"N C C C C C O", "1-2-3=4-5=6-1 2=7", false},
    };
    for (const auto& [atoms, bonds, aromatic] : cases) {
        const TMolecule molecule = Perceived(atoms, bonds);
        ASSERT_EQ(molecule.Rings.Count(), 1) << atoms;
        EXPECT_EQ(molecule.Rings[0].IsAromatic, aromatic) << atoms;
        EXPECT_EQ(molecule.RingBondsAllAromatic(molecule.Rings[0]), aromatic) << atoms;
    }
}

TEST(Rings, ARingCanOweItsAromaticityToItsNeighbour)
{
    // The first ring holds only two double bonds; two more leave it for the second.
    const TMolecule molecule = Perceived("C C C C C C C C C C", "1=2-3=4-5=6-7=8-9=10-1 5-10");
    ASSERT_EQ(molecule.Rings.Count(), 2);
    EXPECT_TRUE(molecule.Rings[0].IsAromatic);
    EXPECT_TRUE(molecule.Rings[1].IsAromatic);
}

TEST(Rings, SpiroRingsAreOneSystemOnlyOnRequest)
{
    const auto spiro = [] { return Perceived("C C C C C C C C", "1-2-3-1-4-5-6-1 6-7-8"); };
    EXPECT_EQ(spiro().RingSystems.size(), 2U);
    const TOptionScope joined(SpiroJoinsRingSystems, true);
    const TMolecule molecule = spiro();
    EXPECT_EQ(molecule.RingSystems.size(), 1U);
    EXPECT_EQ(molecule.Atom(5).RingSystem, 1);
    TAtomMap parts;
    EXPECT_EQ(molecule.NumberChainParts(parts), 1);
    EXPECT_EQ(parts[8], 1);
}

TEST(Rings, BridgedRingsShareAPathAndHaveAnEnvelope)
{
    TMolecule norbornane = Perceived("C C C C C C C", "1-2-3-4-5-6-1-7-4");
    norbornane.MarkRingsSharingBonds();
    ASSERT_EQ(norbornane.Rings.Count(), 2);
    EXPECT_TRUE(norbornane.Rings[0].SharesBondPath);
    EXPECT_THAT(TRing::CreateEnvelope(norbornane.Rings[0], norbornane, norbornane.Rings[1])->Cycle,
                ElementsAre(1, 2, 3, 4, 5, 6));
    EXPECT_THAT(TRing::CreateCycleFrom(norbornane, 7, 4, norbornane.Rings[0]).Cycle, ElementsAre(4, 7, 1, 2, 3));

    const TMolecule fused = Naphthalene();
    EXPECT_THAT(TRing::CreateEnvelope(fused.Rings[0], fused, fused.Rings[1])->Cycle,
                ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9, 10));
}

TEST(Rings, PathsAvoidTheDirectBondAndExcludedAtoms)
{
    const TMolecule molecule = Naphthalene();
    EXPECT_THAT(molecule.RingPathText(1, 2, 2), ElementsAre(1, 2));
    EXPECT_THAT(molecule.RingPathText(1, 2, 3), ElementsAre(1, 10, 5, 4, 3, 2));
    TAtomSet excluded = molecule.NewAtomSet();
    excluded[4] = true;
    EXPECT_THAT(molecule.RingPathText(1, 2, 3, &excluded), testing::IsEmpty());
}

TEST(Rings, ACopyHasRingsOfItsOwn)
{
    TMolecule copy;
    {
        const TMolecule original = Naphthalene();
        copy.Assign(original);
    }
    ASSERT_EQ(copy.RingSystems.size(), 1U);
    EXPECT_THAT(std::span(copy.RingSystems[0]), ElementsAre(&copy.Rings[0], &copy.Rings[1]));
}

TEST(Rings, AreFoundBeyond255Atoms)
{
    std::string atoms;
    std::string bonds;
    for (int atom = 1; atom <= 400; ++atom) {
        atoms += "C ";
        bonds += std::to_string(atom) + "-";
    }
    TMolecule molecule = Perceived(atoms, bonds + "1");
    ASSERT_EQ(molecule.Rings.Count(), 1);
    EXPECT_EQ(molecule.Rings[0].Size(), 400);
    TMolecule copy = molecule;
    EXPECT_TRUE(molecule.SameStructure(copy));
    EXPECT_FALSE(ResolveAromaticBonds(molecule));
}

TEST(Texts, FormulaAndCode)
{
    TMolecule benzene = Benzene();
    EXPECT_EQ(benzene.BuildMoleculeCode(), "0066C1a2");
    benzene.ClearAromaticity();
    EXPECT_EQ(benzene.BuildMoleculeCode(), "0066C1d2");
    benzene.Atom(1).Isotope = 13;
    EXPECT_EQ(benzene.FormulaText(false), "(13C)1C5H6");
    EXPECT_EQ(Sketch("C C", "1-2").BuildMoleculeCode(), "0022C31");
    EXPECT_EQ(Sketch("R C Cl", "1-2-3").FormulaText(false), "C1CL1H2");
    EXPECT_EQ(Sketch("R C Cl", "1-2-3").FormulaText(true), "C1CL1H2R1");
}

TEST(Matching, AWedgeCountsOnlyWhileStereoIsMatched)
{
    TMolecule flat = Sketch("C C O", "1-2-3");
    TMolecule wedged = Sketch("O C C", "2^1 2-3");
    EXPECT_FALSE(flat.SameStructure(wedged));
    const TOptionScope noStereo(StereoMatching, false);
    EXPECT_TRUE(flat.SameStructure(wedged));
    EXPECT_EQ(flat.AtomMark(3, 6), 1);
}

TEST(Matching, FindsAPatternWithWildcards)
{
    struct TPattern : TMolecule
    {
        bool IsWildcardAtom(const TAtom& atom) const override { return atom.Element == "R"; }
    } pattern;
    pattern.Assign(Sketch("R C O O", "1-2=3 2-4"));

    TAtomMap map;
    ASSERT_TRUE(Sketch("O C O C C", "1-2=3 2-4-5").MapPattern(pattern, map));
    EXPECT_THAT(std::span(map).subspan(1, 5), ElementsAre(4, 2, 3, 0, 0));
    EXPECT_FALSE(Sketch("C O C O C", "1-2-3=4 3-5").MapPattern(pattern, map));

    TAtomSet matched;
    const TMolecule twoRings = Sketch("C C C C C C C", "1-2-3-4-1 5-6-7-5");
    ASSERT_TRUE(twoRings.MapAllFragments(Sketch("C C C", "1-2-3-1"), matched));
    EXPECT_THAT(std::span(matched).subspan(1, 7), ElementsAre(0, 0, 0, 0, 1, 1, 1));
    EXPECT_FALSE(twoRings.MapAllFragments(Sketch("C C C C C", "1-2-3-4-5-1"), matched));
}

TEST(MoleculesCollection, TellsApartMoleculesWithOneCode)
{
    const std::string atoms = "C C C C C C C C";
    TMoleculesCollection collection;
    int index = 0;
    for (const char* bonds : {"1-2-3-4-5-6-1 1-7 2-8", "1-2-3-4-5-6-1 1-7 3-8"}) {
        auto molecule = std::make_unique<TMolecule>(Sketch(atoms, bonds));
        EXPECT_FALSE(collection.FindMolecule(*molecule, index));
        collection.Add(std::move(molecule));
    }
    ASSERT_EQ(collection[0].CodeText, collection[1].CodeText);
    TMolecule renumbered = Sketch(atoms, "8-7-6-5-4-3-8 5-1 4-2");
    ASSERT_TRUE(collection.FindMolecule(renumbered, index));
    EXPECT_EQ(index, 1);
}

TEST(Kekule, ResolvesAromaticBondsOrLeavesThemAlone)
{
    TMolecule imidazole = Sketch("N C N C C", "1:2:3:4:5:1");
    ASSERT_TRUE(ResolveAromaticBonds(imidazole));
    EXPECT_EQ(imidazole.FormulaText(true), "C3H4N2");

    TMolecule guanine = Sketch("N C N C C C N C N N O", "1:2:3:4:5:6:1 5:7:8:9:4 2-10 6=11");
    ASSERT_TRUE(ResolveAromaticBonds(guanine));
    EXPECT_EQ(guanine.FormulaText(true), "C5H5N5O1");

    TMolecule odd = Sketch("C C C C C", "1:2:3:4:5:1");
    EXPECT_FALSE(ResolveAromaticBonds(odd));
    EXPECT_TRUE(odd.IsAromaticBond(1, 2));
}

/// The most double bonds that satisfy the needs, by trying everything; -1 when none does.
int MostDoubleBonds(const std::vector<TDoubleBondNeed>& needs, std::span<const std::pair<int, int>> bonds)
{
    if (bonds.empty())
        return std::ranges::count(needs, TDoubleBondNeed::Required) == 0 ? 0 : -1;
    const int without = MostDoubleBonds(needs, bonds.subspan(1));
    const auto [a, b] = bonds.front();
    if (needs[a] == TDoubleBondNeed::None || needs[b] == TDoubleBondNeed::None)
        return without;
    std::vector<TDoubleBondNeed> rest = needs;
    rest[a] = rest[b] = TDoubleBondNeed::None;
    const int with = MostDoubleBonds(rest, bonds.subspan(1));
    return std::max(without, with < 0 ? -1 : with + 1);
}

TEST(Kekule, AgreesWithExhaustiveSearchOnRandomGraphs)
{
    constexpr int AtomCount = 9;
    std::mt19937 random(1);
    for (int round = 0; round < 2000; ++round) {
        std::vector<TDoubleBondNeed> needs;
        std::vector<std::pair<int, int>> bonds;
        for (int a = 0; a < AtomCount; ++a) {
            needs.push_back(random() % 3 == 0 ? TDoubleBondNeed::Optional : TDoubleBondNeed::Required);
            for (int b = 0; b < a; ++b)
                if (random() % 3 == 0)
                    bonds.emplace_back(a, b);
        }
        const auto chosen = ChooseDoubleBonds(needs, bonds);
        ASSERT_EQ(chosen ? std::ranges::count(*chosen, true) : -1, MostDoubleBonds(needs, bonds)) << round;
    }
}

TEST(StereoConfKeeper, NamesTheWedgesThatANewLayoutInverts)
{
    const TMolecule molecule = Sketch("C F Cl Br I", "1-2 1-3 1^4 1_5");
    const std::vector<TPosition> drawn{{0, 0}, {-2, 1}, {2, 1}, {-1, -2}, {1, -2}};
    const TStereoConfKeeper keeper(molecule, drawn);
    const auto moved = [&](auto move) {
        std::vector<TPosition> positions = drawn;
        std::ranges::for_each(positions, move);
        return keeper.InvertedBonds(positions);
    };
    EXPECT_THAT(moved([](TPosition& p) { p = {7 - 3 * p.Y, 3 * p.X}; }), testing::IsEmpty());
    EXPECT_THAT(moved([](TPosition& p) { p.X = -p.X; }), ElementsAre(std::pair{1, 4}, std::pair{1, 5}));

    // With the wedges opposite each other, one solid and one hashed would say nothing.
    const std::vector<TPosition> cross{{0, 0}, {-1, 0}, {1, 0}, {0, -1}, {0, 1}};
    EXPECT_THAT(keeper.InvertedBonds(cross), testing::SizeIs(1));
}

} // namespace
} // namespace qor::molecule::test
