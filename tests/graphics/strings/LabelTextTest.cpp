#include "graphics/strings/LabelMarkup.h"
#include "graphics/strings/NumberText.h"
#include "graphics/strings/TextHelpers.h"
#include "lib/core/StringColl.h"

#include <gtest/gtest.h>

namespace qor::graphics {
namespace {

using enum TNumberStyle;

TEST(NumberText, IsWrittenInEveryStyle)
{
    const std::tuple<int, TNumberStyle, const char*> cases[] = {
        {-5, Decimal, "-5"},        {1994, UpperRoman, "MCMXCIV"}, {4004, LowerRoman, "mmmmiv"},
        {0, UpperRoman, ""},        {26, LowerLetters, "z"},       {702, UpperLetters, "ZZ"},
        {703, UpperLetters, "AAA"}, {-3, UpperLetters, ""},        {7, TNumberStyle{9}, ""}};
    for (const auto& [number, style, text] : cases)
        EXPECT_EQ(FormatNumberText(number, style), text);
    for (const auto& [valence, text] : {std::pair{0, "0"}, {8, "VIII"}, {11, ""}, {50, "L"}, {-1, ""}})
        EXPECT_EQ(SmallRomanText(valence), text);
}

TEST(NumberText, IsReadBack)
{
    for (const TNumberStyle style : {Decimal, UpperRoman, LowerRoman, UpperLetters, LowerLetters})
        for (int number = 1; number < 2000; ++number)
            ASSERT_EQ(ReadNumberText(FormatNumberText(number, style), style), number);
    for (const auto& [text, number] :
         {std::pair{"", 0}, {"12 abc", 12}, {"IIX", 10}, {"ab", 28}, {"999999999", 999999999}})
        EXPECT_EQ(ReadNumberText(text, Decimal), number) << text;
}

TEST(NumberText, RefusesMixedAndOversizedNumbers)
{
    for (const char* text : {" 12", "1A", "A1", "AC", "XA", "-1", "1000000000", "ZZZZZZZ"})
        EXPECT_FALSE(ReadNumberText(text, Decimal)) << text;
}

TEST(LabelMarkup, IsAddedAndStripped)
{
    EXPECT_EQ(DigitsToSubscript("C6H12O6"), "C_{6}H_{12}O_{6}");
    EXPECT_EQ(DigitsToSubscript("NaCl"), "NaCl");
    std::string label = "${a}-C_{6}H^{+}";
    StripMarkup(label);
    EXPECT_EQ(label, "a-C6H+");
    EXPECT_EQ(SpacedPlusMinus("5\2612\2611"), "5 \261 2\2611");
    EXPECT_EQ(TabBeforeEqualSign("a=b=c"), "a\t=b=c");
}

TEST(TextHelpers, CutCountsToTheText)
{
    EXPECT_EQ(LeftText("abc", -1) + RightText("abc", 9) + RightText("xyz", 1), "abcz");
    EXPECT_EQ(InsertTextAt("abc", "-", 2) + InsertTextAt("abc", "+", 9), "a-bcabc+");
    EXPECT_EQ(CopyPadded("ab", 4) + CopyPadded("cde", 2) + TrimCopy("  \tf ") + TrimCopy("  "), "ab  cd\tf");

    std::string text = "bcxbcybcz";
    DeleteTextAt(text, 0, 3);
    DeleteTextAt(text, 9, 5);
    RemoveLastNoCase(text, "BC");
    RemoveFirstNoCase(text, "BC");
    RemoveFirstNoCase(text, "q");
    EXPECT_EQ(text, "xbcy");
    EXPECT_TRUE(IsBlankStr(" \t"));
    EXPECT_FALSE(IsBlankStr("\xB1"));
}

TEST(TextHelpers, CopyACollectionInItsOwnOrder)
{
    core::TPCharColl source(2, 2);
    source.PushLast("b");
    source.PushLast("a");
    std::unique_ptr<core::TPCharColl> target;
    CopyToPCharColl(&source, target);
    CopyToPCharColl(&source, target);
    ASSERT_EQ(target->Count(), 2);
    EXPECT_EQ(target->ItemAt(0), "b");
    CopyToPCharColl(nullptr, target);
    EXPECT_TRUE(target->IsEmpty());
}

} // namespace
} // namespace qor::graphics
