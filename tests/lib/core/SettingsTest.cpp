#include "lib/core/Settings.h"
#include "lib/core/ErrorBox.h"
#include "lib/core/MemStream.h"
#include "lib/core/Startup.h"
#include "platform/system/ExceptionDisplay.h"
#include "platform/system/File.h"
#include "platform/system/Folders.h"

#include "support/GermanLocale.h"
#include "support/ScratchFolder.h"

#include <gmock/gmock.h>

using namespace qor::core;
using namespace qor::system;
using namespace std::string_literals;
using testing::ElementsAre;

namespace {

class Settings : public testing::Test
{
protected:
    qor::tests::TScratchFolder m_folder;
    const TRegistryKey m_key = TRegistryKey(HKEY_CURRENT_USER).Create(RegKeyPath("Key"));
};

} // namespace

TEST_F(Settings, IntegersAndBooleansAreReadFromSeveralForms)
{
    constexpr int Refused = 77;
    const struct
    {
        TRegistryValue Value;
        int Integer;
        std::optional<bool> Boolean;
    } cases[] = {
        {{REG_SZ, " 42 "}, 42, {}},
        {{REG_SZ, "4294967295"}, -1, {}},
        {{REG_SZ, "-2147483648"}, Refused, {}},
        {{REG_SZ, " yes"}, Refused, true},
        {{REG_SZ, "N"}, Refused, false},
        {{REG_DWORD_BIG_ENDIAN, "\0\0\1\0"s}, 256, {}},
        {{REG_DWORD, "\xFF\xFF\xFF\xFF"}, -1, true},
        {{REG_BINARY, "\1"}, 1, true},
        {{REG_BINARY, "\1\0\0\0\0"s}, Refused, {}},
    };
    for (const auto& [value, integer, boolean] : cases) {
        SCOPED_TRACE(value.Data);
        m_key.SetValue("Name", value);
        EXPECT_EQ(RegReadIntDef("Key", "Name", Refused), integer);
        for (const bool fallback : {false, true})
            EXPECT_EQ(RegReadBoolDef("Key", "Name", fallback), boolean.value_or(fallback));
    }
}

TEST_F(Settings, PassBetweenAGermanProcessAndAnother)
{
    RegWriteReal("Key", "Real", -1234.5);
    EXPECT_TRUE(qor::tests::PassesInGerman(m_folder, [] {
        double real = 0;
        return RegReadReal("Key", "Real", real) && RegWriteReal("Key", "Real", real * 3) &&
               RegWritePoint("Key", "Point", {-3, 4000}) && RegWriteInt("Key", "Integer", 1234567);
    }));

    double real = 0;
    qor::TPoint point;
    EXPECT_TRUE(RegReadReal("Key", "Real", real) && RegReadPoint("Key", "Point", point));
    EXPECT_EQ(real, -3703.5);
    EXPECT_EQ(point, (qor::TPoint{-3, 4000}));
    EXPECT_EQ(RegReadIntDef("Key", "Integer", 0), 1234567);
}

TEST_F(Settings, ATextIsCutToItsBuffer)
{
    RegWriteString("Key", "Text", "abcdefgh");
    char buffer[5];
    EXPECT_TRUE(RegReadStringToBuf("Key", "Text", sizeof buffer, buffer));
    EXPECT_STREQ(buffer, "abcd");
}

TEST_F(Settings, ReadOnlyOnesAreReadButNotChanged)
{
    RegWriteInt("Key", "Name", 1);
    std::filesystem::permissions(ConfigFolder() + "registry.conf", std::filesystem::perms::owner_read);
    const auto refused = [] {
        return GiveUpPrivileges() && RegIsKeyReadOnly(HKEY_CLASSES_ROOT, "") && !RegWriteInt("Key", "Name", 2) &&
               !RegDeleteValue("Key", "Name") && RegReadIntDef("Key", "Name", 0) == 1;
    };
    EXPECT_TRUE(TChildProcess(refused).Passed());
}

TEST_F(Settings, ShortStreamLeavesTheStoredBytes)
{
    TMemStream source("a\0bc"s);
    EXPECT_TRUE(RegWriteFromStream("Key", "Bytes", source, 3));
    EXPECT_FALSE(RegWriteFromStream("Key", "Bytes", source, 3));
    TMemStream copy;
    int count = 0;
    EXPECT_TRUE(RegReadToStream("Key", "Bytes", count, copy));
    EXPECT_EQ(count, 3);
    EXPECT_EQ(copy.Bytes(), "a\0b"s);
}

TEST_F(Settings, DeletingAValueTakesItsParts)
{
    const std::string header = "\x14\0\0\0"s + std::string(12, '\0') + "\2\0\x08\0"s + "_a\0\0\0\0\0\0_bcdefgh"s;
    m_key.SetValue("V_hdr", {REG_BINARY, header});
    m_key.SetValue("W_hdr", {REG_BINARY, header + "extra"});
    for (const char* name : {"V_a", "V_bcdefgh", "V_1", "V_2", "V_4", "W_a"})
        RegWriteInt("Key", name, 1);
    EXPECT_TRUE(RegValueExists("Key", "V"));
    EXPECT_TRUE(RegDeleteValue("Key", "V") && RegDeleteValue("Key", "W"));
    EXPECT_THAT(m_key.ValueNames(), ElementsAre("V_4", "W_a"));
    EXPECT_TRUE(RegDeleteValue("Absent", "V"));

    RegForEachValue("Key", [](const std::string& name) { RegDeleteValue("Key", name); });
    EXPECT_TRUE(RegDeleteKey("Key"));
}

TEST_F(Settings, OnlyTheTreeRoutineDeletesAKeyWithContent)
{
    RegWriteIntAt(m_key, "A\\B\\C", "Name", 1);
    EXPECT_FALSE(RegDeleteKeyIfEmpty(m_key, "A\\B\\C"));
    EXPECT_FALSE(RegDeleteKeyIfEmpty(m_key, "A", true));
    EXPECT_FALSE(RegDeleteKeyTree(m_key, ""));
    EXPECT_TRUE(RegDeleteKeyTree(m_key, "A"));
    EXPECT_FALSE(RegIsKeyReadOnly(m_key, "A"));
    EXPECT_TRUE(m_key.SubkeyNames().empty());
}

TEST_F(Settings, ProfileLivesInTheRegistryAndFallsBackOnAnExistingFile)
{
    EXPECT_TRUE(ProfileWriteString("VARDEX", "Zoom", "150"));
    EXPECT_EQ(RegReadIntDef("QORSOFT32\\VARDEX", "Zoom", 0), 150);
    EXPECT_FALSE(IniFileExists(SuiteIniFile));
    EXPECT_TRUE(ProfileWriteString("VARDEX", "Zoom", ""));
    EXPECT_EQ(ProfileGetString("VARDEX", "Zoom", "none"), "none");

    const std::string file = ConfigFolder() + SuiteIniFile;
    WriteWholeFile(file, "[VARDEX]\nGrid=8\n");
    EXPECT_EQ(ProfileGetInt("VARDEX", "Grid", 1), 8);
    EXPECT_EQ(ProfileGetInt("VARDEX", "Grid", 1, false), 1);
    EXPECT_TRUE(ProfileWriteString("VARDEX", "Grid", "9"));
    EXPECT_EQ(ReadWholeFile(file), "[VARDEX]\nGrid=9\n");

    EXPECT_TRUE(ProfileWriteString("VARDEX", std::nullopt, std::nullopt));
    EXPECT_FALSE(RegKeyExistsAt(HKEY_CURRENT_USER, RegKeyPath(ProfileKeyPath("VARDEX"))));
    EXPECT_EQ(ReadWholeFile(file), "");
}

TEST_F(Settings, StartupReadsTheSilenceIntervalOnce)
{
    // The start-up runs once in a process, so each case gets its own.
    const auto exitWithSeconds = [] {
        QorSysStartup();
        RegWriteInt("Common Settings", "ExceptionSilenceInterval", 5);
        QorSysStartup();
        ExceptionDisplayHooks.Displayed();
        std::_Exit(ExceptionDisplayHooks.Allowed() ? 0 : static_cast<int>(ErrorBoxThrottle.Interval / 1000));
    };
    EXPECT_EXIT(exitWithSeconds(), testing::ExitedWithCode(30), "");
    RegWriteInt("Common Settings", "ExceptionSilenceInterval", 0);
    EXPECT_EXIT(exitWithSeconds(), testing::ExitedWithCode(0), "");
}
