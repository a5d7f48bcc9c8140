#include "naming/text/LocantLists.h"
#include "naming/text/VonBaeyerDescriptors.h"

#include <gtest/gtest.h>

namespace qor::naming {
namespace {

using namespace std::string_literals;

TEST(LocantLists, PrintsLettersPrimesAndPairs)
{
    EXPECT_EQ(LocantListText("\1,\4a\2", true), "1%{H},4a''%{H}");
    EXPECT_EQ(LocantListText("\2`\1", false, 3), "2'@3@");
    EXPECT_EQ(AddedHydrogenText("\1"), "(1%{H})");
    EXPECT_EQ(DoubleLocantListText("\3\xFF\1\6", false), "1(6),3");
    EXPECT_EQ(DoubleLocantListText("\3\0\1\xFF\1\6"s, true), "1,3'");
}

TEST(LocantLists, LocantsThatLookLikeSeparatorsStayLocants)
{
    EXPECT_EQ(LocantListText("\1,,,-,:"), "1,44,45,58");
    const auto [indicated, added] = SplitHydrogenLocants("\1,::,");
    EXPECT_EQ(LocantListText(indicated), "1,58");
    EXPECT_EQ(LocantListText(added), "44");
    EXPECT_EQ(LocantListText(SplitHydrogenLocants("::").first), "58");
    EXPECT_EQ(LocantListText(SplitHydrogenLocants(":\1,:").second), "1,58");
    EXPECT_TRUE(LocantListLower("\1,,", "\1,-"));
}

TEST(LocantLists, ComparesListsOfEqualLengthOnly)
{
    EXPECT_TRUE(LocantListLower("\1,\4", "\1,\4a"));
    EXPECT_FALSE(LocantListLower("\1", "\2,\3"));
    EXPECT_FALSE(LocantListLower("\2,\3", "\1"));
    EXPECT_TRUE(LocantListLower("\2\xFF\4", "\1\6\xFF\3", true));
}

TEST(LocantLists, NamesCompareByLettersFirst)
{
    EXPECT_EQ(CompareNameTexts("9-eth", "1-ethyl", true), -1);
    EXPECT_EQ(CompareNameTexts("2@1@-ethyl", "1@2@-ethyl", true), 1);
    EXPECT_EQ(CompareNameTexts("1@1@-ethyl", "1@2@-ethyl", true), 0);
}

TEST(VonBaeyerDescriptors, PrefersLargeBridgesThenLowSuperscripts)
{
    const std::pair<const char*, const char*> preferredFirst[] = {
        {"[3.3.1.1^{3,7}]", "[3.3.1.0^{2,4}]"},
        {"[4.2.0.0^{3,5}.0^{2,8}]", "[4.2.0.0^{2,6}.0^{4,7}]"},
        {"[4.2.0.0^{2,5}.0^{3,8}]", "[4.2.0.0^{3,8}.0^{2,5}]"},
    };
    for (const auto& [better, worse] : preferredFirst) {
        EXPECT_TRUE(VonBaeyerPreferred(better, worse)) << better;
        EXPECT_FALSE(VonBaeyerPreferred(worse, better)) << better;
        EXPECT_FALSE(VonBaeyerPreferred(better, better)) << better;
    }
    EXPECT_FALSE(VonBaeyerPreferred("[3.3.1.1^{3,7}]", "[2.2.2]"));
    EXPECT_TRUE(BracketNumbersLower("dispiro[2.1.3.2]", "dispiro[2.2.3.1]", true));
}

} // namespace
} // namespace qor::naming
