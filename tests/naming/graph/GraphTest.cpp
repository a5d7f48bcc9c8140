#include "molecule/Sketch.h"
#include "naming/graph/Bonds.h"
#include "naming/graph/Paths.h"
#include "naming/state/Progress.h"

#include <gtest/gtest.h>

namespace qor::naming {
namespace {

using molecule::test::Sketch;

/// Two chains of that length with a rung at every place; the odd atoms form one side.
TMolecule Ladder(int rungs)
{
    std::ostringstream atoms;
    std::ostringstream bonds;
    for (int left = 1; left < 2 * rungs; left += 2) {
        atoms << "C C ";
        bonds << left << '-' << left + 1 << ' ';
        if (left > 1)
            bonds << left - 2 << '-' << left << ' ' << left - 1 << '-' << left + 1 << ' ';
    }
    return Sketch(atoms.str(), bonds.str());
}

TEST(Bonds, AreFoundFromEitherEnd)
{
    TBonds bonds;
    EXPECT_TRUE(bonds.Add({7, 1, 3}) && bonds.Add({3, 2, 1}) && bonds.Add({1, 3, 2}));
    EXPECT_FALSE(bonds.Add({3, 9, 7}));
    EXPECT_EQ(bonds.Find(3, 7)->Code, 1);
    EXPECT_EQ(bonds.Find(7, 3)->OtherAtom(5), 0);
    EXPECT_EQ(bonds.Find(2, 3), nullptr);
    const std::vector<TBond*> ofThree = bonds.BondsOfAtom(3);
    ASSERT_EQ(ofThree.size(), 2U);
    EXPECT_EQ(ofThree[0]->OtherAtom(3), 1);
    EXPECT_EQ(ofThree[1]->OtherAtom(3), 7);
}

TEST(Paths, GoBothWaysAroundARingUnlessBlocked)
{
    const TMolecule ring = Sketch("C C C C C O", "1-2-3-4-5-1 2-6");
    TAtomSet blocked = ring.NewAtomSet();
    TPathCollection paths;
    EXPECT_TRUE(EnumeratePaths(ring, 1, 3, blocked, paths));
    EXPECT_EQ(paths, (TPathCollection{{{{1, 2}, {2, 3}}}, {{{1, 5}, {5, 4}, {4, 3}}}}));

    blocked[1] = blocked[4] = true;
    paths.clear();
    EXPECT_TRUE(EnumeratePaths(ring, 1, 3, blocked, paths));
    EXPECT_EQ(paths.size(), 1U);
}

TEST(Paths, ACompleteListIsToldFromACutOne)
{
    TPathCollection paths;
    EXPECT_TRUE(EnumeratePaths(Ladder(8), 1, 16, {}, paths));
    EXPECT_EQ(paths.size(), 128U);

    // Nearly all walks through this ladder are dead ends.
    paths.clear();
    EXPECT_TRUE(EnumeratePaths(Ladder(100), 1, 2, {}, paths));
    EXPECT_EQ(paths.size(), 100U);

    paths.clear();
    EXPECT_FALSE(EnumeratePaths(Ladder(20), 1, 40, {}, paths));
    EXPECT_EQ(std::ssize(paths), MaxPathCount);

    paths.clear();
    const TTimeLimitScope spent(std::chrono::milliseconds(0));
    EXPECT_FALSE(EnumeratePaths(Ladder(20), 1, 40, {}, paths));
    EXPECT_LT(std::ssize(paths), MaxPathCount);
    EXPECT_TRUE(std::exchange(NamingCancelFlag, false));
}

} // namespace
} // namespace qor::naming
