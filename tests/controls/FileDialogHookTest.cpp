#include "controls/files/FileDialogHook.h"

#include "controls/files/FileHistory.h"
#include "controls/files/Wildcards.h"
#include "lib/core/Settings.h"
#include "support/ScratchFolder.h"

#include <gmock/gmock.h>

namespace qor::controls {
namespace {

const TFileFilters Filters{{"Molfiles", "*.mol;*.mdl"}, {"SDfiles", "*.sdf"}, {"All files", "*.*"}};

TEST(Wildcards, MatchWholeNames)
{
    const struct
    {
        const char *Name, *Pattern;
        bool Matches;
    } cases[] = {
        {"abc.mol", "*.MOL", true}, {"abc", "a?c", true},      {"ab", "ab*", true},   {"abcd", "abc*bcd", false},
        {"readme", "*.*", true},    {"abcd", "abc", false},    {"ab", "abc*", false}, {"a-x-b-y", "a**b?y", true},
        {"a-b-c", "*b*c", true},    {"a-c-b", "*b*c*", false}, {"", "*", false},      {"x.mol.bak", "*.mol", false},
    };
    for (const auto& [name, pattern, matches] : cases)
        EXPECT_EQ(WildcardMatch(name, pattern, true), matches) << name << ' ' << pattern;
    EXPECT_FALSE(WildcardMatch("abc.mol", "*.MOL", false));
    EXPECT_EQ(FindWildcardSegment("b?d", "abbcd"), 3);
}

TEST(FileDialogHook, TheExtensionFollowsTheType)
{
    const struct
    {
        const char* Typed;
        int Filter;
        bool Forced;
        const char* Adjusted;
    } cases[] = {
        {"abc", 1, false, "abc.mol"},    {"v1.2/abc", 2, false, "v1.2/abc.sdf"},
        {"a.sdf", 1, false, "a.sdf"},    {"a.SDF", 1, true, "a.mol"},
        {"a.txt", 1, true, "a.txt"},     {"a.mol", 3, true, "a.mol"},
        {"abc.", 1, true, "abc."},       {"a.s*", 1, true, "a.s*"},
        {"folder/", 1, true, "folder/"}, {"abc", 4, true, "abc"},
    };
    for (const auto& [typed, filter, forced, adjusted] : cases)
        EXPECT_EQ(AdjustExtensionToType(typed, Filters, filter, forced), adjusted);
}

TEST(FileHistory, IsStoredAsCommaText)
{
    const tests::TScratchFolder settings;
    const std::vector<std::string> entries{"/plain/é", "/a b", "/c,\"d\""};
    WriteHistoryList("Last Files", entries);
    std::string stored;
    core::RegReadString("History\\Common", "Last Files", stored);
    EXPECT_EQ(stored, R"(/plain/é,"/a b","/c,""d""")");
    EXPECT_EQ(ReadHistoryList("Last Files"), entries);
}

TEST(FileHistory, KeepsTheNewestOnceEach)
{
    const tests::TScratchFolder settings;
    std::vector<std::string> files;
    for (int i = 0; i < 128; ++i)
        files.push_back("/data/" + std::to_string(i) + (i < 2 ? ".sdf" : ".mol"));
    WriteHistoryList(FileHistory.Name, files);
    FileDialogConfirmed({.FileName = "/data/1.sdf"});
    FileDialogConfirmed({.FileName = "/Data/1.sdf"});

    EXPECT_EQ(ReadHistoryList(FileHistory.Name).size(), 128u);
    EXPECT_THAT(ReadHistoryList(FolderHistory.Name), testing::ElementsAre("/Data", "/data"));
    EXPECT_THAT(RecentFilesOfType(Filters, 2), testing::ElementsAre("/Data/1.sdf", "/data/1.sdf", "/data/0.sdf"));
    EXPECT_EQ(RecentFilesOfType(Filters, 1).size(), 32u);
}

} // namespace
} // namespace qor::controls
