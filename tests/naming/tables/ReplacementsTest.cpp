#include "naming/tables/Replacements.h"

#include "lib/core/MemStream.h"
#include "lib/core/Paths.h"
#include "naming/state/ErrorInfo.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace qor::naming {
namespace {

using namespace std::string_literals;

/// Reads its tables from an empty folder with a long path.
class Replacements : public testing::Test
{
protected:
    Replacements()
    {
        std::filesystem::create_directories(m_folder);
        SetDataFolder(m_folder);
        ErrorInfo.Clear();
    }

    ~Replacements() override
    {
        SetDataFolder({});
        ErrorInfo.Clear();
        std::filesystem::remove_all(m_folder);
    }

    void Install(const std::string& bytes) { std::ofstream(m_folder + "/IUREPL.DAT", std::ios::binary) << bytes; }

    static std::string SmallFile()
    {
        core::TMemStream stream;
        WriteDataFileHeader(stream, IUPACReplacementFile);
        TReplacementTables{TReplTable({{4, "c", "d"}, {2, "a", "b"}, {4, "e", "f"}}), {{5, 9, "A-1,10"}}}.WriteTo(
            stream);
        return stream.Bytes();
    }

private:
    std::string m_folder = core::TempDirectory() + std::string(250, 'x');
};

TEST_F(Replacements, AreStoredBehindAnIndexOfKinds)
{
    const std::string file = SmallFile();
    EXPECT_EQ(file.substr(0, 17), "TURVIK\2\0\0\0\0\1\0\0\0\2\0"s);
    EXPECT_EQ(file.substr(7 + 512, 2), "\4\0"s);
    EXPECT_EQ(file.substr(7 + 512 + 6, 8), "\0\0\0\2\1a\1b"s);
    EXPECT_TRUE(file.ends_with("\5\0\x09\0\6A-1,10\1"s));
}

TEST_F(Replacements, AreLookedUpByKind)
{
    Install(SmallFile());
    EXPECT_EQ(ReplacementLookup(2, "a"), "b");
    EXPECT_EQ(ReplacementLookup(4, "<x>e"), "<x>f");
    EXPECT_FALSE(ReplacementLookup(2, "c") || ReplacementLookup(3, "a") || ReplacementLookup(2, "A"));
    EXPECT_TRUE(IsReplacementTarget(4, "d"));
    EXPECT_FALSE(IsReplacementTarget(4, "c"));
    EXPECT_EQ(ReplacementCount(4), 2);
    EXPECT_EQ(ReplacementEntry(4, 2)->From, "e");
    EXPECT_EQ(ReplacementEntry(4, 3), nullptr);
    EXPECT_EQ(RuleText(9), "A-1,10");
    EXPECT_EQ(RuleText(10), "");
    EXPECT_TRUE(ErrorInfo.IsClear());

    const TPreferenceScope cas(TNamingMode::CAS);
    EXPECT_FALSE(ReplacementLookup(2, "a"));
    EXPECT_EQ(ErrorInfo.MessageId(), 9567);
}

TEST_F(Replacements, AMissingOldOrDamagedFileIsReportedAndTriedAgain)
{
    EXPECT_FALSE(LoadReplacementTables());
    EXPECT_EQ(ErrorInfo.MessageId(), 9560);

    const std::string good = SmallFile();
    for (const std::string& bad : {"TURVIK\1"s, "X" + good.substr(1), good.substr(0, good.size() - 1),
                                   good.substr(0, 530), std::string(good).replace(11, 2, "\xFF\x7F")}) {
        ErrorInfo.Clear();
        Install(bad);
        EXPECT_FALSE(LoadReplacementTables());
        EXPECT_EQ(ErrorInfo.MessageId(), 9566);
    }
    Install(good);
    EXPECT_TRUE(LoadReplacementTables());
}

} // namespace
} // namespace qor::naming
