#include "platform/system/File.h"
#include "platform/system/Errors.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Folders.h"
#include "platform/system/IniFile.h"
#include "platform/system/Time.h"

#include "support/ChildProcess.h"
#include "support/ScratchFolder.h"

#include <gmock/gmock.h>

using namespace qor::system;
using testing::ElementsAre;
namespace fs = std::filesystem;

namespace {

class Files : public testing::Test
{
protected:
    qor::tests::TScratchFolder m_folder;
    const std::string m_path = m_folder / "Ångström.mol";
};

} // namespace

TEST_F(Files, ReplacementShowsOnlyOnceCommitted)
{
    ASSERT_TRUE(WriteWholeFile(m_path, "old"));
    TFile(m_path, TFileAccess::Write, TFileCreation::Replace).Write("abandoned");
    TFile file(m_path, TFileAccess::ReadWrite, TFileCreation::Replace);
    file.Write("new");
    EXPECT_EQ(ReadWholeFile(m_path), "old");
    EXPECT_TRUE(file.Commit());
    file.Write("er");
    EXPECT_EQ(ReadWholeFile(m_path), "newer");
    EXPECT_EQ(ListDirectory(m_folder / "").size(), 1U);
}

TEST_F(Files, FullDeviceIsReportedAndKeepsTheOldFile)
{
    ASSERT_TRUE(WriteWholeFile(m_path, "old"));
    EXPECT_TRUE(TChildProcess([&] {
                    LimitFileSize(100);
                    TFile file(m_path, TFileAccess::Write, TFileCreation::Replace);
                    file.Write(std::string(200, 'x'));
                    return !file.Commit();
                }).Passed());
    EXPECT_EQ(ReadWholeFile(m_path), "old");
    EXPECT_EQ(ListDirectory(m_folder / "").size(), 1U);

    EXPECT_FALSE(WriteWholeFile("/dev/full", "text"));
    EXPECT_EQ(SystemErrorText(GetLastError()), "No space left on device");
}

TEST_F(Files, SavingKeepsLinksAndPermissions)
{
    const auto rights = fs::perms::owner_read | fs::perms::owner_write | fs::perms::group_read;
    ASSERT_TRUE(WriteWholeFile(m_path, "old"));
    fs::permissions(m_path, rights);
    fs::create_symlink("Ångström.mol", m_folder / "link");
    ASSERT_TRUE(WriteWholeFile(m_folder / "link", "new"));
    EXPECT_TRUE(GetFileInfo(m_folder / "link")->IsLink);
    EXPECT_EQ(ReadWholeFile(m_path), "new");
    EXPECT_EQ(fs::status(m_path).permissions(), rights);
}

TEST_F(Files, AReadOnlyFileIsNotReplacedThoughItsFolderAllowsIt)
{
    ASSERT_TRUE(WriteWholeFile(m_path, "old"));
    fs::permissions(m_path, fs::perms::owner_read);
    const auto refused = [&] {
        return GiveUpPrivileges() && WriteWholeFile(m_folder / "other", "new") && !WriteWholeFile(m_path, "new") &&
               GetLastError() == EACCES;
    };
    EXPECT_TRUE(TChildProcess(refused).Passed());
    EXPECT_EQ(ReadWholeFile(m_path), "old");
}

TEST_F(Files, ImpossibleTargetsAreRefused)
{
    for (const std::string& path : {std::string(), m_folder / "", m_folder / "absent/file"}) {
        EXPECT_FALSE(ReadWholeFile(path)) << path;
        EXPECT_FALSE(WriteWholeFile(path, "text")) << path;
    }
}

TEST_F(Files, AreFoundWithoutRegardToCase)
{
    for (const char* name : {"b.VX2", "a.vx2", "a.vx2.bak", "README"})
        WriteWholeFile(m_folder / name, "");
    const auto named = [](const char* name) { return testing::Field(&TFileInfo::Name, name); };
    EXPECT_THAT(ListDirectory(m_folder / "", "*.vx?"), ElementsAre(named("a.vx2"), named("b.VX2")));
    EXPECT_EQ(ListDirectory(m_folder / "", "*.*").size(), 4U);
    EXPECT_EQ(ResolveFileCase(m_folder / "B.vx2"), m_folder / "b.VX2");
    EXPECT_EQ(ResolveFileCase(m_folder / "C.vx2"), m_folder / "C.vx2");
}

TEST_F(Files, IniFileIsEditedInPlace)
{
    const std::string path = ConfigFolder() + "Setup.ini";
    WriteWholeFile(path, "; note\r\n[One]\r\n Size = 12pt\r\nName=\" a \"\r\n;Off=1\r\n\r\n[Two]\r\nKey=x\r\n");
    EXPECT_EQ(GetPrivateProfileInt("ONE", "size", 5, "SETUP.INI"), 12);
    EXPECT_EQ(GetPrivateProfileString("One", "Name", "none", path), " a ");
    EXPECT_EQ(GetPrivateProfileString("One", "Key", "none", path), "none");
    EXPECT_THAT(GetPrivateProfileKeyNames("One", path), ElementsAre("Size", "Name"));

    EXPECT_TRUE(WritePrivateProfileString("One", "New", "1", path));
    EXPECT_TRUE(WritePrivateProfileString("One", "Name", std::nullopt, path));
    EXPECT_TRUE(WritePrivateProfileString("two", std::nullopt, std::nullopt, path));
    EXPECT_TRUE(WritePrivateProfileString("Three", "Key", "y", path));
    EXPECT_FALSE(WritePrivateProfileString("Three", "Key", "y\n[Four]", path));
    EXPECT_EQ(ReadWholeFile(path), "; note\r\n[One]\r\n Size = 12pt\r\n;Off=1\r\nNew=1\r\n\r\n[Three]\r\nKey=y\r\n");
}

TEST_F(Files, TemporaryFolderIsPrivateAndEndsWithItsProcess)
{
    const std::string ours = GetTempPath();
    EXPECT_EQ(fs::status(ours).permissions(), fs::perms::owner_all);
    std::fflush(nullptr);
    ASSERT_TRUE(TChildProcess([&]() -> bool {
                    WriteWholeFile(GetTempPath() + "left over", "");
                    WriteWholeFile(m_path, GetTempPath());
                    std::exit(0);
                }).Passed());
    EXPECT_FALSE(DirectoryExists(ReadWholeFile(m_path).value()));
    EXPECT_TRUE(DirectoryExists(ours));
}

TEST(DosTime, PacksToTwoSecondsAndClampsTheYear)
{
    const auto packed = PackDosTime({.Year = 2050, .Month = 2, .Day = 28, .Hour = 23, .Minute = 59, .Second = 59});
    EXPECT_EQ(static_cast<std::uint32_t>(packed), 0x8C5CBF7DU);
    EXPECT_THAT(UnpackDosTime(packed), testing::FieldsAre(2050, 2, 28, 1, 23, 59, 58, 0));
    EXPECT_EQ(UnpackDosTime(PackDosTime({.Year = 1970, .Month = 1, .Day = 1})).Year, 1980);
}
