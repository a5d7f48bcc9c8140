#include "CoreFixtures.h"
#include "lib/core/CStrings.h"
#include "lib/core/Compatibility.h"
#include "lib/core/Numbers.h"
#include "lib/core/Paths.h"
#include "lib/core/Strings.h"

#include <climits>
#include <cmath>

namespace qor::core::test {
namespace {

TEST(Paths, SplitIntoFolderNameAndExtension)
{
    const std::array<const char*, 5> cases[] = {
        // path, folder, name, extension, with the extension "txt"
        {"/dir/f.a.mol", "/dir", "f.a.mol", "mol", "/dir/f.a.txt"},
        {"/f", "/", "f", "", "/f.txt"},
        {"a.b/c", "a.b", "c", "", "a.b/c.txt"},
        {"file.", "", "file.", "", "file.txt"},
        {"a:b\\c", "", "a:b\\c", "", "a:b\\c.txt"},
    };
    for (const auto& [path, folder, name, extension, forced] : cases) {
        EXPECT_EQ(ExtractDir(path), folder);
        EXPECT_EQ(ExtractFileNameSafe(path), name);
        EXPECT_EQ(ExtractExtNoDot(path), extension);
        EXPECT_EQ(ForceExtension(path, "txt"), forced);
    }
    EXPECT_EQ(AddBackslash(" /tmp "), "/tmp/");
    EXPECT_EQ(AddBackslash("/"), "/");
    EXPECT_EQ(AddBackslash(""), "");
}

TEST(Strings, LeaveCharactersBeyondAsciiAlone)
{
    EXPECT_EQ(UpperCaseStr("a\xE4z"), "A\xE4Z");
    EXPECT_EQ(TrimStr("\t \xC5 b\r\n"), "\xC5 b");
    EXPECT_EQ(CompareTextOrder("abc", "ABC"), OrderEqual);
    EXPECT_EQ(CompareTextOrder("ab", "ABC"), OrderLess);
    EXPECT_EQ(CompareTextOrder("\xE4", "z"), OrderGreater);
    EXPECT_EQ(CompareStrOrder("a", "B"), OrderGreater);
    EXPECT_EQ(PosNoCase("ETH", "methyl"), 2);
    EXPECT_EQ(PosNoCase("", "methyl"), 0);
}

TEST(Strings, ScanWords)
{
    const std::string_view text = " a  bb,c ";
    EXPECT_EQ(WordCount(text, " ,"), 3);
    EXPECT_EQ(ExtractWordN(2, text, " ,"), "bb");
    EXPECT_EQ(ExtractWordN(0, text, " ,"), "");
    EXPECT_EQ(ExtractWordN(4, text, " ,"), "");

    int position = 1;
    std::string word;
    EXPECT_TRUE(NextWordSkip(text, position, " ,", word, 1));
    EXPECT_EQ(position, 7);
    EXPECT_TRUE(NextBlankWord(text, position, word));
    EXPECT_EQ(word, ",c");
    EXPECT_FALSE(NextBlankWord(text, position, word));
    EXPECT_EQ(position, 10);
}

TEST(Numbers, ParseIntegers)
{
    const std::pair<const char*, int> good[] = {
        {" 12 ", 12}, {"+7", 7}, {"-2147483648", INT_MIN}, {"$1f", 31}, {"$FFFFFFFF", -1}};
    int value = 0;
    for (const auto& [text, expected] : good)
        EXPECT_TRUE(StrToIntChecked(text, value) && value == expected) << text;
    for (const char* text : {"", "-", "$", "1 2", "1.0", "+-1", "2147483648", "$100000000"})
        EXPECT_TRUE(!StrToIntChecked(text, value) && value == -1) << text;
    std::uint16_t word = 0;
    EXPECT_TRUE(StrToWordChecked("70000", word) && word == 4464);
}

TEST(Numbers, ParseOnlyFiniteReals)
{
    double value = 0;
    EXPECT_TRUE(StrToRealChecked(" +1.5E-2", value) && value == 0.015);
    for (const char* text : {"", "1,5", "--1", "inf", "nan", "1e999", "1x"})
        EXPECT_TRUE(!StrToRealChecked(text, value) && value == 0) << text;
    float single = 1;
    EXPECT_TRUE(!StrToSingleChecked("1e39", single) && single == 0);
}

TEST(Numbers, RoundHalvesAwayFromZero)
{
    EXPECT_EQ(TrueRound(0.5), 1);
    EXPECT_EQ(TrueRound(-2.5), -3);
    EXPECT_EQ(TrueRound(2147483647.4), INT_MAX);
    EXPECT_THAT([] { TrueRound(2147483647.6); }, ThrowsText<EInvalidOp>("TrueRound overflow"));
    EXPECT_THAT([] { TrueRound(-2147483647.6); }, ThrowsText<EInvalidOp>("TrueRound underflow"));
    EXPECT_THROW(TrueRound(NAN), EInvalidOp);
}

TEST(Numbers, FormatCompactly)
{
    const std::tuple<int, double, const char*> cases[] = {{-1, 1.23456789, "1.2346"},
                                                          {-1, 0, "0"},
                                                          {-1, 100, "100"},
                                                          {-1, 0.00001234, "0.00001"},
                                                          {-1, -0.000016, "-0.00002"},
                                                          {-1, 0.000096, "0.0001"},
                                                          {-1, 0.0000146, "0.00002"},
                                                          {-1, 1e-12, "0"},
                                                          {2, 3.1, "3.1"},
                                                          {0, 250, "250"},
                                                          {2, -0.001, "0"},
                                                          {2, 1.5e40, "1.5E+0040"},
                                                          {2, NAN, ""}};
    for (const auto& [decimals, x, text] : cases)
        EXPECT_EQ(FormatRealAuto(decimals, x), text) << x;
}

TEST(Numbers, FormatInAWidth)
{
    const std::tuple<int, int, double, const char*> cases[] = {
        {-1, -1, 2.5, "2.5"},    {-1, -1, 0.00002, "2E-5"}, {8, -1, 2.5, "     2.5"}, {3, -1, 0, "  0"},
        {6, 2, 0.125, "  0.13"}, {0, 0, -2.5, "-3"},        {0, 3, -0.0001, "0.000"}, {-1, -1, 100, "100"}};
    for (const auto& [width, decimals, x, text] : cases)
        EXPECT_EQ(RealToStrFmt(width, decimals, x), text) << x;
    EXPECT_EQ(RealToStrExp(2, 1500), "1.50e+3");
    EXPECT_EQ(RealToStrExp(1, -0.0999), "-1.0e-1");
    EXPECT_EQ(WordToHex(0xAB) + LongToHex(0xC) + ByteToOctal(9), "00AB0000000C011");
}

TEST(Numbers, StripZeros)
{
    const std::pair<const char*, const char*> cases[] = {
        {"-007", "-7"},    {"0.5", "0.5"},   {"000", "0"},   {"1.5000E+0005", "1.5E+5"},
        {" 2.500", "2.5"}, {"30.000", "30"}, {"100", "100"}, {"", ""}};
    for (const auto& [text, stripped] : cases)
        EXPECT_EQ(StripNumberZeros(text), stripped);
}

TEST(CStrings, NeverWritePastTheBuffer)
{
    char buffer[4];
    EXPECT_STREQ(StrPCopyTrunc(buffer, "abcdef", 4), "abc");
    EXPECT_THROW(StrPCopyChecked(buffer, "abcd", 4), EPCharError);
    EXPECT_EQ(StrECopySafe(buffer, "xy"), buffer + 2);
    EXPECT_STREQ(StrCatSafe(buffer, "zzz"), "xyz");
    EXPECT_STREQ(StrLCopySafe(buffer, "abcdef", 2), "ab");
}

TEST(CStrings, AcceptNull)
{
    char buffer[4] = "abc";
    EXPECT_STREQ(StrCopySafe(buffer, nullptr), "");
    EXPECT_EQ(StrPCopyChecked(nullptr, "abcd", 1), nullptr);
    EXPECT_EQ(StrUpperSafe(nullptr), nullptr);
    EXPECT_EQ(StrPosNoCase(nullptr, "a"), nullptr);
    EXPECT_LT(StrCompSafe(nullptr, ""), 0);
    EXPECT_EQ(StrICompSafe(nullptr, nullptr), 0);
    EXPECT_EQ(StrLCompSafe("abc", "abd", 2), 0);
}

TEST(Compatibility, PackedPointsKeepTheirSigns)
{
    EXPECT_EQ(PackPoint({-1, 2}), 0x0002FFFFU);
    EXPECT_EQ(UnpackPoint(PackPoint({-300, -5})), (TPoint{-300, -5}));
}

} // namespace
} // namespace qor::core::test
