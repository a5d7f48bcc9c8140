#include "molecule/Sketch.h"
#include "services/cleaning/OptimizeMolecule.h"

#include <gtest/gtest.h>

#include <random>

namespace qor::cleaning {
namespace {

constexpr double Close = 1e-3;

/// Cleans a carbon skeleton whose atoms were drawn at random places.
TOptimizeMolecule Cleaned(int count, const std::string& bonds, unsigned seed = 1)
{
    std::string atoms;
    for (int i = 0; i < count; ++i)
        atoms += "C ";
    molecule::T3DCoordMolecule sketch(molecule::test::Sketch(atoms, bonds));
    std::mt19937 random(seed);
    for (molecule::TAtom& atom : sketch.Atoms()) {
        atom.X = static_cast<int>(random() % 5000);
        atom.Y = static_cast<int>(random() % 5000);
        sketch.Position(atom.Number) = {static_cast<float>(atom.X), static_cast<float>(atom.Y)};
    }
    TOptimizeMolecule structure(std::move(sketch));
    structure.Clean();
    return structure;
}

void ExpectDistances(const TOptimizeMolecule& structure, double shortestBond, double longestBond, double nearest)
{
    for (int a = 1; a <= structure.Count(); ++a)
        for (int b = 1; b < a; ++b) {
            const double distance = Distance(structure.At(a), structure.At(b));
            if (structure.IsBonded(a, b))
                EXPECT_TRUE(distance > shortestBond && distance < longestBond) << a << '-' << b << ": " << distance;
            else
                EXPECT_GT(distance, nearest) << a << " and " << b;
        }
}

double Degrees(const TOptimizeMolecule& structure, int a, int vertex, int b)
{
    return VertexAngle(structure.At(vertex), structure.At(a), structure.At(b)) * 180 / Pi;
}

TEST(CleanLayout, TheSimplestStructuresHaveFixedPlaces)
{
    EXPECT_EQ(Cleaned(1, "").At(1), TPlanePoint{});

    const TOptimizeMolecule butane = Cleaned(4, "1-2-3-4");
    for (int atom = 0; const TPlanePoint place : {TPlanePoint{0, 0}, {10, 0}, {15, 8.66F}, {25, 8.66F}})
        EXPECT_LT(Distance(butane.At(++atom), place), Close) << atom;

    const TOptimizeMolecule benzene = Cleaned(6, "1=2-3=4-5=6-1");
    for (int atom = 1; atom <= 6; ++atom)
        EXPECT_LT(Distance(benzene.At(atom), PointTowards({}, (atom - 2) * Pi / 3, 10)), Close) << atom;
}

TEST(CleanLayout, BondsAreEvenAndAtomsApart)
{
    const std::pair<int, const char*> skeletons[] = {
        {10, "1-2-3-4-5-6-1 5-7-8-9-10-6"},                               // Decalin.
        {16, "1-2-3-4-5-6-7-8-9-10-11-12-13-14-1 4-15-14 15-16-7 16-11"}, // Pyrene.
        {10, "1-2-3-4-5-6-1 1-7-8-9-10-1"},                               // Spiro.
        {6, "1-2-3-1 3-4-5-6-1"},                                         // Three on five.
        {14, "1-2-3-4-5-6-1 1-7-8-9-10-11-12-13-8 8-14"},                 // The second ring is entered beside a methyl.
        {13, "1-2-3-4-5-6-1 1-7-8-9-10-11-12-7 7-13"},
        {13, "1-2-3-4-5-6-1 1-7-8-9 8=10 2-11-12 11=13"}, // Aspirin, whose branches can collide.
    };
    for (const auto& [count, bonds] : skeletons)
        for (unsigned seed = 0; seed < 5; ++seed) {
            SCOPED_TRACE(bonds);
            ExpectDistances(Cleaned(count, bonds, seed), 9.99, 10.01, 8);
        }
}

TEST(CleanLayout, BondAngles)
{
    const struct
    {
        int Count;
        const char* Bonds;
        int A, Vertex, B;
        double Degrees;
    } cases[] = {
        {4, "1-2#3-4", 2, 3, 4, 180},
        {5, "1-2=3=4-5", 2, 3, 4, 180},
        {4, "1-2-3 2-4", 3, 2, 4, 120},
        {8, "1-2-3-4-5-6-1 7-1-8", 7, 1, 8, 60},
        {12, "1-2-3-4-5-6-1 1-7-8-9-10-11-12-7", 4, 7, 10, 180},
    };
    for (const auto& c : cases)
        EXPECT_NEAR(Degrees(Cleaned(c.Count, c.Bonds), c.A, c.Vertex, c.B), c.Degrees, 0.1) << c.Bonds;
}

TEST(CleanLayout, ABridgeCrossesItsMainRing)
{
    const TOptimizeMolecule norbornane = Cleaned(7, "1-2-3-4-5-6-1 1-7-4");
    for (int atom = 1; atom <= 6; ++atom)
        EXPECT_NEAR(Distance(norbornane.At(atom), {}), 10, Close);
    EXPECT_NEAR(Degrees(norbornane, 1, 7, 4), 120, 0.1);
}

TEST(CleanLayout, CagesHoldTogether)
{
    const std::pair<int, const char*> cages[] = {
        {10, "1-2-3-4-5-6-7-8-1 1-9-5 3-10-7"},                           // Adamantane.
        {8, "1-2-3-4-1 5-6-7-8-5 1-5 2-6 3-7 4-8"},                       // Cubane.
        {8, "1-2-3-4-5-6-1 1-7-4 1-8-4"},                                 // Two bridges on the same bridgeheads.
        {17, "1-2-3-4-5-6-1 1-7-8-9-10-11-12-13-14-2 9-14 7-15-16-17-2"}, // A ring fused to a bridge.
    };
    for (const auto& [count, bonds] : cages)
        for (unsigned seed = 0; seed < 5; ++seed) {
            SCOPED_TRACE(bonds);
            ExpectDistances(Cleaned(count, bonds, seed), 3, 16, 2);
        }
}

TEST(CleanLayout, DoubleBondsKeepTheirIsomer)
{
    // Atoms 1 to 4 span the bond.
    const std::pair<int, const char*> alkenes[] = {
        {4, "1-2=3-4"},
        {6, "1-2=3-4-5 3-6"},
        {9, "1-2=3-4 2-5-6-7-8-1 3-9"},
        {11, "1-2=3-4 2-5-6-7-1 3-8-9-10-11-4"},
    };
    for (const auto& [count, bonds] : alkenes)
        for (unsigned seed = 0; seed < 60; ++seed) {
            const TOptimizeMolecule structure = Cleaned(count, bonds, seed);
            const auto drawnSide = [&](int atom) {
                const auto at = [&](int n) {
                    return TPlanePoint{1.0F * structure.Atom(n).X, 1.0F * structure.Atom(n).Y};
                };
                return SideOf(at(2), at(3), at(atom));
            };
            const auto isUnclear = [&](int end) {
                int sum = 0;
                for (const TNeighbourEntry& bond : structure.Atom(end).Bonds())
                    sum += drawnSide(bond.Atom);
                return std::abs(sum) > 1;
            };
            if (isUnclear(2) || isUnclear(3))
                continue;
            const auto side = [&](int atom) { return SideOf(structure.At(2), structure.At(3), structure.At(atom)); };
            EXPECT_EQ(side(1) * side(4), drawnSide(1) * drawnSide(4)) << bonds << ", seed " << seed;
        }
}

TEST(CleanLayout, FragmentsStandSideBySideFromTheLast)
{
    const TOptimizeMolecule mixture = Cleaned(6, "2-3 4-5-6");
    EXPECT_EQ(mixture.At(4), TPlanePoint{});
    EXPECT_EQ(mixture.At(2), (TPlanePoint{25, 4}));
    EXPECT_EQ(mixture.At(1), (TPlanePoint{45, 4}));
}

TEST(CleanLayout, AnyTangleGetsFiniteCoordinatesNearTheOrigin)
{
    std::mt19937 random(7);
    for (unsigned round = 0; round < 150; ++round) {
        const int count = 4 + static_cast<int>(random() % 14);
        molecule::TMolecule tangle;
        for (int atom = 0; atom < count; ++atom)
            tangle.AddAtom({.Element = "C"});
        for (int bond = 0; bond < count * 3 / 2; ++bond)
            tangle.SetBond(1 + random() % count, 1 + random() % count, molecule::ChainSingle + (random() % 5 == 0));
        molecule::T3DCoordMolecule sketch(tangle);
        std::ranges::fill(sketch.Coordinates, molecule::TPosition{9000, 9000});
        TOptimizeMolecule structure(sketch);
        structure.Clean();
        for (int atom = 1; atom <= count; ++atom)
            ASSERT_LT(Distance(structure.At(atom), {}), 400) << "round " << round;
    }
}

} // namespace
} // namespace qor::cleaning
