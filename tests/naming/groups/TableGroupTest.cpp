#include "GroupRig.h"
#include "lib/core/MemStream.h"
#include "naming/groups/GroupVariants.h"
#include "naming/groups/GroupsTable.h"
#include "naming/groups/ReplacementWords.h"

#include <gtest/gtest.h>

namespace qor::naming::test {
namespace {

using namespace std::string_literals;

std::vector<int> NitrogenRanks(const TTableGroup& group)
{
    std::vector<int> ranks;
    for (const TAtom& atom : group.Atoms())
        if (atom.Element == "N")
            ranks.push_back(group.AtomMark(atom.Number, NitrogenRankMark));
    return ranks;
}

TEST(TableGroup, IsStoredWithItsCodeAndEightWords)
{
    const TTableGroup group(ParsePattern("ROX").Molecule, -2, {"a", "b", "c", "d", "e", "", "g", "x-1,3-31,9-9,7"});
    core::TMemStream stream;
    group.WriteTo(stream);
    EXPECT_TRUE(stream.Bytes().ends_with("\xFE\xFF\1a\1b\1c\1d\1e\0\1g\x0Ex-1,3-31,9-9,7"s));

    stream.SeekTo(0);
    const TTableGroup read = TTableGroup::CreateFromStream(stream);
    EXPECT_EQ(read.Code, -2);
    EXPECT_EQ(read.Words.AlternativePrefix, "e");
    EXPECT_EQ(read.AttachmentCode(1), 0);
    EXPECT_EQ(read.AttachmentCode(3), 31);
}

TEST(TableGroup, RanksNitrogensByClassThenSubstitution)
{
    EXPECT_EQ(NitrogenRanks(Group("RC(=O)[NH][NH]X", 9990)), (std::vector{0, 1}));
    EXPECT_EQ(NitrogenRanks(Group("RC(=NX)[NH2]", 12950)), (std::vector{1, 0}));
    EXPECT_EQ(NitrogenRanks(Group("X[NH]C(=[NH])N(X)X", 12550)), (std::vector{1, 2, 0}));
}

TEST(TableGroup, BlocksNamingWhenNitrogensStayTiedWithoutAClassName)
{
    EXPECT_EQ(Group("R[NH]C(=O)[NH]R", 12600, {.Flags = "cp"}).Words.Flags, "b");
    const TTableGroup urea = Group("R[NH]C(=O)[NH]R", 12600, {.ClassName = "urea", .Flags = "p"});
    EXPECT_FALSE(urea.HasBFlag());
    EXPECT_EQ(urea.FindNitrogenPair(), std::pair(2, 5));
}

TEST(TableGroup, KnowsTheMonoesterOfAPolybasicAcid)
{
    const auto check = [](const char* text) { return Group(text, 18500, {.Modifier = "ester"}).CheckSimpleEster(); };
    EXPECT_EQ(check("S(=O)(=O)([OH])O[X:30]"), true);
    EXPECT_EQ(check("S(=O)(=O)(O[X:30])O[X:30]"), false);
    EXPECT_EQ(check("RC(=O)O[X:30]"), false);
    EXPECT_EQ(check("RC(=O)S[X:33]"), std::nullopt);
}

TEST(GroupsTable, OrdersByClassWeightAndCodeAndDropsUnusableRows)
{
    const TFunctionGroupsTable table({Group("RO", 10000), Group("RC(=O)O", 7000), Group("R[Zz]", 5), Group("RC#C", 6),
                                      Group("RN#C", 1, {.Prefix = "isocyano"}), Group("RC(=O)[Lr]", 2),
                                      Group("RS(=O)(=O)O", 4), Group("RS(=O)(=O)N", 3)});
    std::vector<int> codes;
    for (const TTableGroupRef& group : table.Groups())
        codes.push_back(group->Code);
    EXPECT_EQ(codes, (std::vector{3, 4, 2, 7000, 10000, 1}));
    EXPECT_EQ(table.FindByCode(7000)->Count(), 4);
    EXPECT_EQ(table.FindByCode(5), nullptr);
}

TEST(GroupMatcher, RevisitsEarlierChoices)
{
    // The placeholder fits the first oxygen too, but that leaves nothing for the hydroxy group.
    const TTableGroup group = Group("RP([YbH])[OH]", 5000);
    const TMolecule target = Structure("CP(O)S");
    const TAtomSet free(target.Count() + 1, true);

    TGroupAtomMap map = NewGroupAtomMap(group);
    EXPECT_TRUE(TGroupMatcher(group, target).ExtendMatch(free, map, 2, 2));
    EXPECT_EQ(map, (TGroupAtomMap{0, 1, 2, 4, 3}));

    TAtomSet withoutOxygen = free;
    withoutOxygen[3] = false;
    map = NewGroupAtomMap(group);
    EXPECT_FALSE(TGroupMatcher(group, target).ExtendMatch(withoutOxygen, map, 2, 2));
    EXPECT_EQ(map, NewGroupAtomMap(group));
}

TEST(GroupVariants, MayOutgrowTheLargestPattern)
{
    const std::string chain(TTableGroup::MaxPatternAtoms - 1, 'C');
    const auto group = std::make_shared<TTableGroup>(Group(chain + "[NH2:25]", 5000));
    TGroupAtomMap map;
    for (int atom = 0; atom <= group->Count(); ++atom)
        map.push_back(atom);
    const TTableGroupRef extended = FinishMatch(group, Structure(chain + "N(C)C"), map);
    ASSERT_EQ(extended->Count(), 27);
    EXPECT_EQ(map.at(27), 27);
    EXPECT_EQ(extended->AttachmentCode(27), 25);
}

TEST(ReplacementWords, TakeInfixesLocantsAndHalides)
{
    struct
    {
        const char* Word;
        bool AsClassName;
        TReplacementCounts Counts;
        const char* Expected;
    } const cases[] = {
        {"carboxylic acid", false, {.Single{0, 1}}, ""},
        {"sulfono/ic acid", false, {.Single{1}, .Double{2}}, "sulfonic acid"},
        {"carbo/ic acid", false, {.Single{0, 1}, .Double{1}}, "carbothioic %{S}-acid"},
        {"_/ic acid", false, {.Single{0, 1}, .Double{0, 1}}, "(dithioic) acid"},
        {"phosphono/us acid", true, {.Single{0, 2}}, "phosphonodithionous acid"},
        {"phosphoro/ic acid/amido", true, {.Single{1}, .Double{1}, .Halide{0, 1}}, "phosphoramidochloridic acid"},
        {"phosphoro/ic", true, {.Double{1}, .Halide{0, 2, 1}}, "phosphoric bromide dichloride"},
        {"carbono/ic", true, {.Double{1}, .Halide{0, 1, 0, 0, 0, 0, 0, 0, 1}}, "carbonocyanatidic chloride"},
    };
    for (const auto& [word, asClassName, counts, expected] : cases)
        EXPECT_EQ(ReplaceNameWord(word, asClassName, counts), expected);

    const TPreferenceScope indexNames(TNamingMode::CAS);
    EXPECT_EQ(ReplaceNameWord("_/silicic acid", true, {.Single{2, 2}}), "thiosilicic acid (H_{4}SiO_{2}S_{2})");
}

} // namespace
} // namespace qor::naming::test
