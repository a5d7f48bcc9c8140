#include "controls/files/FileHelpers.h"

#include "controls/settings/ViewPrefSettings.h"
#include "document/editing/ViewPref.h"
#include "lib/core/AppSettings.h"
#include "lib/core/FileStream.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Folders.h"
#include "support/ScratchFolder.h"

#include <fstream>
#include <gtest/gtest.h>

namespace qor::controls {
namespace {

class FileHelpers : public testing::Test
{
protected:
    std::string Write(const std::string& name, const std::string& bytes) const
    {
        std::ofstream(m_folder / name) << bytes;
        return m_folder / name;
    }

    static std::string Read(const std::string& path)
    {
        std::ifstream file(path);
        return {std::istreambuf_iterator<char>(file), {}};
    }

    tests::TScratchFolder m_folder;
};

TEST_F(FileHelpers, RelativePathsKeepTheirCase)
{
    const struct
    {
        const char *Base, *Path, *Relative;
    } cases[] = {
        {"/a/b/f.txt", "/a/c/X.mol", "../c/X.mol"},
        {"/a/b/f.txt", "/a//b/g.txt", "g.txt"},
        {"/a/b/f.txt", "/a/B/g.txt", "../B/g.txt"},
        {"/a/b/f.txt", "/a/b/f.txt/g", "f.txt/g"},
        {"/a/b/f.txt", "/x.mol", "../../x.mol"},
        {"/a/f.txt", "sub/x.mol", "sub/x.mol"},
        {" ", "/a/x.mol", "/a/x.mol"},
        {"/a/f.txt", "  ", ""},
    };
    for (const auto& [base, path, relative] : cases)
        EXPECT_EQ(MakeRelativePath(base, path), relative) << base << ' ' << path;
    EXPECT_EQ(MakeRelativePathNew("/a/f.txt", ""), " ");
}

TEST_F(FileHelpers, FailuresAreReported)
{
    const std::string file = Write("a", "bytes"), copy = Write("b", "old");
    EXPECT_FALSE(CopyFileByStreams(m_folder / "missing", copy));
    EXPECT_EQ(Read(copy), "old");
    EXPECT_FALSE(CopyFileByStreams(file, m_folder / "missing/b"));
    EXPECT_TRUE(CopyFileByStreams(file, copy));
    EXPECT_EQ(Read(copy), "bytes");

    EXPECT_FALSE(FileCanBeOpened(m_folder / ""));
    EXPECT_FALSE(EraseFileIfPresent(m_folder / ""));
    EXPECT_TRUE(FileCanBeOpened(file));
    EXPECT_TRUE(EraseFileIfPresent(file));
    EXPECT_FALSE(FileCanBeOpened(file));
    EXPECT_TRUE(EraseFileIfPresent(file));
}

TEST_F(FileHelpers, TemporaryPathsArePrivateAndUnused)
{
    EXPECT_EQ(TempFilePath("QOR_XCHG.TMP"), system::GetTempPath() + "QOR_XCHG.TMP");
    const std::string path = TempFilePath();
    EXPECT_TRUE(path.starts_with(system::GetTempPath()));
    EXPECT_FALSE(system::FileExists(path));
    EXPECT_NE(TempFilePath(), path);
}

TEST_F(FileHelpers, OnlyBareNamesAreSoughtAlongThePath)
{
    std::string name = "sh";
    EXPECT_TRUE(FindFileOnPath(name));
    EXPECT_TRUE(name.starts_with('/') && name.ends_with("/sh")) << name;
    name = "../bin/sh";
    EXPECT_FALSE(FindFileOnPath(name));
    EXPECT_EQ(name, "../bin/sh");
}

TEST_F(FileHelpers, ShiftsATailOfSeveralBlocks)
{
    std::string bytes;
    for (int i = 0; bytes.size() < 200'000; ++i)
        bytes += std::to_string(i);
    const int size = std::ssize(bytes);
    const auto shifted = [&](int position, int distance) {
        core::TDosStream stream(Write("file", bytes), core::TFileMode::ReadWrite);
        const bool done = StreamShiftTail(stream, position, distance);
        stream.Flush();
        return std::pair(done, Read(m_folder / "file"));
    };
    EXPECT_TRUE(shifted(10, 7) == std::pair(true, bytes.substr(0, 17) + bytes.substr(10)));
    EXPECT_TRUE(shifted(10, -7) == std::pair(true, bytes.substr(0, 3) + bytes.substr(10)));
    EXPECT_EQ(std::ssize(shifted(size, 5).second), size + 5);
    EXPECT_TRUE(shifted(size + 1, 1) == std::pair(false, bytes));
    EXPECT_TRUE(shifted(6, -7) == std::pair(false, bytes));
}

TEST_F(FileHelpers, ViewPreferencesSurviveSavingAndBadValues)
{
    document::TViewPref& pref = document::ViewPref();
    core::WriteSettingStringApp("GRIDSIZE", "3");
    core::WriteSettingInt("UNITS", 77);
    LoadViewPref();
    EXPECT_EQ(pref.GridStep, (TRPoint{3, 2}));
    EXPECT_EQ(pref.Units, graphics::TUnit::Millimetre);
    EXPECT_EQ(pref.DefaultDir, system::DocumentsFolder());

    pref.RulerShown = false;
    pref.Units = graphics::TUnit::Point;
    pref.HighlightColor = 0x123456;
    pref.PrivateDir = "/home/Zoë";
    pref.DefaultDir.clear();
    SaveViewPref();
    EXPECT_EQ(core::ReadSettingStringApp("GRIDSIZE", ""), "3.0000,2.0000");
    EXPECT_EQ(core::ReadSettingInt("RULLER", 1), 0);

    pref = {};
    LoadViewPref();
    EXPECT_FALSE(pref.RulerShown);
    EXPECT_EQ(pref.Units, graphics::TUnit::Point);
    EXPECT_EQ(pref.HighlightColor, 0x123456u);
    EXPECT_EQ(pref.DefaultDir, "/home/Zoë");
    pref = {};
}

} // namespace
} // namespace qor::controls
