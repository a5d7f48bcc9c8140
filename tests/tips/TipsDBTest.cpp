#include "tips/TipsDB.h"

#include "TestPaths.h"
#include "platform/system/File.h"
#include "support/ScratchFolder.h"

#include <gtest/gtest.h>
#include <set>

namespace qor::tips {
namespace {

using namespace std::string_literals;

TEST(TipsDB, ShowsEachTipOnceBeforeAnyRepeats)
{
    TTipsDB database = TTipsDB::CreateFromFile(QOR_SUITE_DIR "/Vardex.tdb").value();
    ASSERT_GT(database.Count(), 1);
    for (int round = 0; round < 2; ++round) {
        std::set<int> shown;
        for (int left = database.Count(); left > 0; --left)
            EXPECT_TRUE(shown.insert(database.PickTipOfTheDay()).second);
    }
}

TEST(TipsDB, RefusesEveryTruncation)
{
    const std::string bytes = system::ReadWholeFile(QOR_SUITE_DIR "/Vardex.tdb").value();
    for (std::size_t size = 0; size < bytes.size(); ++size)
        EXPECT_FALSE(TTipsDB::CreateFromBytes(bytes.substr(0, size))) << size;
}

TEST(TipsDB, ReadsTheFormWithoutCaptionsAndSavesOnlyThoseInUse)
{
    const tests::TScratchFolder folder;
    TTipsDB database = TTipsDB::CreateFromBytes("\x14\0\0\0\0\1\0\0\0\x0B\0\0\0\0\2\0\0\0hi"s).value();
    database.Captions.AddOrFind("unused");
    database.CurrentTip().CaptionId = database.Captions.AddOrFind("A");

    ASSERT_TRUE(database.SaveAs(folder / "a.tdb"));
    EXPECT_EQ(system::ReadWholeFile(folder / "a.tdb"), "\x2D\0\0\0\1\1\0\0\0"
                                                       "\x0F\0\0\0\0\2\0\0\0hi\2\0\0\0"
                                                       "\x15\0\0\0\0\1\0\0\0\x0C\0\0\0\0\1\0A\2\0\0\0"s);
}

TEST(TipsDB, StaysModifiedFromADeletionUntilItIsReallySaved)
{
    TTipsDB database;
    database.CurrentTip().Rtf = "only";
    database.DeleteCurrentTip();
    EXPECT_EQ(database.CurrentTip().Rtf, "");
    EXPECT_FALSE(database.SaveAs("/proc/a.tdb"));
    EXPECT_TRUE(database.Modified);
    EXPECT_EQ(database.FileName, "");
}

} // namespace
} // namespace qor::tips
