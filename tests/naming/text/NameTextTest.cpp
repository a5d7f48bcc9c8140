#include "naming/text/NameText.h"

#include "naming/state/Preferences.h"

#include <gtest/gtest.h>

namespace qor::naming {
namespace {

using TCases = std::initializer_list<std::pair<const char*, const char*>>;

std::string Nested(std::string text)
{
    NestEnclosingMarks(text);
    return text;
}

TEST(NameText, ElidesAndJoins)
{
    EXPECT_EQ(ElideFinalLetter("propane"), "propan");
    EXPECT_EQ(ElideFinalLetter("spirobi[indene]"), "spirobi[inden]");
    EXPECT_EQ(ElideFinalLetter(""), "");
    EXPECT_TRUE(EndsWithVowel("(propane)"));
    EXPECT_FALSE(EndsWithVowel(")"));
    EXPECT_TRUE(NeedsHyphenBefore("%{N}", "%{N}''") && NeedsHyphenBefore("2-furyl", "di") &&
                NeedsHyphenBefore("D", ""));
    EXPECT_FALSE(NeedsHyphenBefore("2", "%{N}") || NeedsHyphenBefore("%{N}", "di"));
    EXPECT_FALSE(IsComplexName("<(2%{S})>butyl"));
    EXPECT_TRUE(IsComplexName("<(2%{E})>but-2-enyl"));
}

TEST(NameText, ReplacingAlwaysEnds)
{
    EXPECT_EQ(ReplaceAll("a---b", "--", "-"), "a-b");
    EXPECT_EQ(ReplaceAll("aabb", "ab", ""), "");
    EXPECT_EQ(ReplaceAll("yl yl", "yl", "ylidene"), "ylidene ylidene");
    EXPECT_EQ(ReplaceAll("yl", "", "x"), "yl");
}

TEST(NameText, MovesLocantsIntoAndOutOfBrackets)
{
    for (const auto& [plain, bracketed] :
         TCases{{"1,3-oxazole", "[1,3]oxazole"}, {"furo[3,2-%{b}]furan", "furo[3,2-%{b}]furan"}, {"pyran", "pyran"}}) {
        EXPECT_EQ(BracketLocants(plain), bracketed);
        EXPECT_EQ(UnbracketLocants(bracketed), plain);
    }
    EXPECT_EQ(BracketLocants("2%{H}-1,3-oxazine"), "[2%{H}-1,3]oxazine");
    EXPECT_EQ(BracketLocants("cyclohex-2-ene"), "cyclohex[2]ene");
    EXPECT_EQ(UnbracketLocants("bicyclo[2.2.1]heptane"), "bicyclo[2.2.1]heptane");
}

TEST(NameText, SplitsOffHydroPrefixes)
{
    for (const auto& [whole, prefix] : TCases{{"perhydroazepine", "perhydro"},
                                              {"2,3-dihydro-1%{H}-indene", "2,3-dihydro-1%{H}-"},
                                              {"decahydronaphthalene", "decahydro"},
                                              {"pyridine", ""}}) {
        std::string name = whole;
        EXPECT_EQ(SplitHydroPrefix(name), prefix);
        EXPECT_EQ(prefix + name, whole);
    }
}

TEST(NameText, OrdersByLettersBeforeLocants)
{
    EXPECT_EQ(NameSortKey("4a-%{tert}-butyl"), "butyl4a-%{tert}-");
    EXPECT_EQ(CompareLocantTexts("1,2", "1',2"), -1);
    EXPECT_EQ(CompareLocantTexts("1'", "1-"), 1);
    EXPECT_EQ(CompareLocantTexts("1", "1,2"), -1);
    EXPECT_EQ(CompareLocantTexts("\xC8", "z"), 1);
    EXPECT_EQ(CompareLocantTexts("1,2", "1,2"), 0);
    EXPECT_EQ(SortChars("\xC8zb"), "bz\xC8");
}

TEST(NameText, NestsEnclosingMarks)
{
    for (const auto& [text, nested] : TCases{{"(a)(b)", "(a)(b)"},
                                             {"((((a)b)c)d)", "({[(a)b]c}d)"},
                                             {"((a)b)((c)d)", "[(a)b][(c)d]"},
                                             {"(pyridin-1(2%{H})-yl)", "(pyridin-1(2%{H})-yl)"},
                                             {"((a)-1(2%{H})-yl)", "[(a)-1(2%{H})-yl]"},
                                             {")((a))(", ")((a))("},
                                             {"(((a))", "(((a))"}})
        EXPECT_EQ(Nested(text), nested);

    const TPreferenceScope cas(TNamingMode::CAS);
    EXPECT_EQ(Nested("((((a)b)c)d)"), "[[[(a)b]c]d]");
}

TEST(NameText, TellsWhereANumberGoesWrong)
{
    float value = 0;
    EXPECT_TRUE(TextToSingle(" 1.5 ", value));
    EXPECT_EQ(value, 1.5F);
    EXPECT_FALSE(TextToSingle("1.5x", value));
    EXPECT_EQ(value, 4.0F);
}

} // namespace
} // namespace qor::naming
