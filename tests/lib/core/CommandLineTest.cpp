#include "lib/core/CommandLine.h"

#include "lib/core/AppSettings.h"
#include "lib/core/DateFormats.h"

#include <gmock/gmock.h>

namespace qor::core {
namespace {

using testing::ElementsAre;

std::vector<std::string> Texts(const auto& list)
{
    return {list.begin(), list.end()};
}

TEST(CommandLine, SplitsIntoSortedArgumentsWithoutTheProgram)
{
    EXPECT_THAT(Texts(SplitCommandLine("prog.exe z \"\" \"b c\"d\tz")), ElementsAre("b cd", "z"));
    EXPECT_EQ(SplitCommandLine("prog.exe").Count(), 0);
    EXPECT_THAT(Texts(SplitQuotedWords(R"(d "b ""c""" a)")), ElementsAre("d", "b \"c\"", "a"));
    for (const std::string name : {"/a \"b\"\t.vx2", "\"", "x\"\""})
        EXPECT_THAT(Texts(SplitCommandLine("p " + QuoteArgument(name))), ElementsAre(name));
}

TEST(CommandLine, NoPathIsASwitch)
{
    for (const char* argument : {"/install", "-INSTALL", "/Install0"})
        EXPECT_TRUE(IsSwitch(argument, Switch::Install)) << argument;
    for (const char* argument : {"/install/a.vx2", "/installed.vx2", "install", "/", ""})
        EXPECT_FALSE(IsSwitch(argument, Switch::Install)) << argument;

    TStringColl arguments = SplitCommandLine("p /nobanner -NORESTORE /NOINTEGRlab.ed /nointegr/a.vx2 /dependent.mol");
    std::string value;
    EXPECT_TRUE(GetSwitchValue(Switch::NoIntegration, arguments, value));
    EXPECT_EQ(value, "lab.ed");
    EXPECT_FALSE(HasSwitch(Switch::NoBanner, arguments, false));
    RemoveFrameworkSwitches(arguments);
    EXPECT_THAT(Texts(arguments), ElementsAre("-NORESTORE", "/dependent.mol", "/nointegr/a.vx2"));
}

TEST(ShortenPath, TakesFromTheFoldersFirst)
{
    const std::tuple<const char*, int, const char*> cases[] = {
        {"/home/ann/a.mol", 15, "/home/ann/a.mol"},
        {"/home/ann/labs/a.mol", 16, "/hom...abs/a.mol"},
        {"abcdefghijk", 7, "ab...jk"},
        {"/a/a-very-long-name.mol", 10, "a-very-..."},
        {"/ééééé/ééééé/a", 10, "/éé...éé/a"},
        {"abc", 1, "abc"},
    };
    for (const auto& [path, maximum, expected] : cases)
        EXPECT_EQ(ShortenPath(path, maximum), expected);
}

TEST(AppSettings, TextsThatAreNoNumberOrNoFlagGiveTheDefault)
{
    WriteSettingStringApp("Zoom", "12x");
    EXPECT_EQ(ReadSettingNumber("Zoom", 7), 7);
    WriteSettingNumber("Zoom", -3);
    EXPECT_EQ(ReadSettingIntFrom("VARDEX", "Zoom", 7), -3);
    WriteSettingIntTo("MOLEDIT", "Flag", 2);
    EXPECT_FALSE(ReadSettingFlag("MOLEDIT", "Flag", true));
    EXPECT_TRUE(ReadSettingFlag("MOLEDIT", "Missing", true));
}

TEST(DateFormats, YearsGetFourDigitsOutsideQuotes)
{
    EXPECT_EQ(WithLongYears("dd.MM.YY"), "dd.MM.YYyy");
    EXPECT_EQ(WithLongYears("yyyy-MM-dd"), "yyyy-MM-dd");
    EXPECT_EQ(WithLongYears("d 'day' y"), "d 'day' yyyy");
    EXPECT_EQ(DateToStr({.Year = 2031, .Month = 3, .Day = 9}, "d.MM.yyyy 'd'"), "9.03.2031 d");
}

} // namespace
} // namespace qor::core
