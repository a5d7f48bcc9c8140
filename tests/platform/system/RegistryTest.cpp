#include "platform/system/Registry.h"
#include "platform/system/File.h"
#include "platform/system/Folders.h"

#include "support/ChildProcess.h"
#include "support/ScratchFolder.h"

#include <gmock/gmock.h>

using namespace qor::system;
using namespace std::string_literals;
using testing::ElementsAre;

namespace {

class Registry : public testing::Test
{
protected:
    qor::tests::TScratchFolder m_folder;
    const std::string m_file = ConfigFolder() + "registry.conf";
    const TRegistryKey m_root = HKEY_CURRENT_USER;
    const TRegistryValue m_one = TRegistryValue::FromNumber(1);
};

} // namespace

TEST_F(Registry, AnyBytesSurviveTheProcessThatWroteThem)
{
    const std::pair<std::string, TRegistryValue> cases[] = {
        {"", {REG_SZ, ""}},
        {"a\"=\"b", {REG_SZ, " 100%41 \"x\"\r\n[next] \0 "s}},
        {"ansi", {REG_SZ, "\xC5\x96"}},
        {"path", {REG_SZ, "/home/Å/"}},
        {"number", TRegistryValue::FromNumber(0xFFFFFFFE)},
        {"short number", {REG_DWORD, "\1"}},
        {"bytes", {REG_BINARY, "\0\xFF\n"s}},
        {"no bytes", {REG_BINARY, ""}},
    };
    const std::string key = "Odd]\n\\[%20";
    ASSERT_TRUE(TChildProcess([&] {
                    return std::ranges::all_of(
                        cases, [&](const auto& each) { return m_root.Create(key).SetValue(each.first, each.second); });
                }).Passed());
    for (const auto& [name, value] : cases)
        EXPECT_EQ(m_root.Open(key).GetValue(name), value) << name;
}

TEST_F(Registry, KeysFormATreeThatIgnoresCase)
{
    for (const char* path : {"App\\Zeta\\Deep", "APP\\alpha\\", "App Two"})
        ASSERT_TRUE(m_root.Create(path));
    EXPECT_THAT(m_root.Open("app").SubkeyNames(), ElementsAre("alpha", "Zeta"));
    EXPECT_FALSE(TRegistryKey(HKEY_CLASSES_ROOT).Open("App"));
    EXPECT_FALSE(m_root.Open("App", KEY_READ).SetValue("x", m_one));
    EXPECT_FALSE(m_root.DeleteKey("App\\Zeta"));

    const TRegistryKey key = m_root.Open("App\\Alpha", KEY_ALL_ACCESS);
    for (const char* name : {"Second", "First", "SECOND"})
        key.SetValue(name, m_one);
    EXPECT_THAT(key.ValueNames(), ElementsAre("Second", "First"));
    EXPECT_TRUE(m_root.DeleteKey("App\\Alpha"));
    EXPECT_FALSE(key.SetValue("First", m_one));
}

TEST_F(Registry, ConcurrentWritersLoseNothing)
{
    constexpr int Count = 40;
    const TRegistryKey key = m_root.Create("Shared");
    const auto writer = [&](const std::string& prefix) {
        return TChildProcess([&] {
            bool written = true;
            for (int i = 0; i < Count; ++i)
                written &= key.SetValue(prefix + std::to_string(i), m_one);
            return written;
        });
    };
    for (const TChildProcess& child : {writer("a"), writer("b")})
        EXPECT_TRUE(child.Passed());
    EXPECT_EQ(key.ValueNames().size(), 2U * Count);
}

TEST_F(Registry, BatchIsSavedAtItsEnd)
{
    TRegistryBatch batch;
    m_root.Create("Key").SetValue("Name", m_one);
    EXPECT_EQ(m_root.Open("Key").GetValue("Name"), m_one);
    EXPECT_FALSE(ReadWholeFile(m_file));
    EXPECT_TRUE(batch.Commit());
    EXPECT_THAT(ReadWholeFile(m_file).value(), testing::HasSubstr("[HKEY_CURRENT_USER\\Key]\n\"Name\"=1\n"));
}

TEST_F(Registry, FailedSaveIsReportedAndForgotten)
{
    m_root.SetValue("Kept", m_one);
    EXPECT_TRUE(TChildProcess([&] {
                    LimitFileSize(10);
                    return !m_root.SetValue("Lost", m_one) && !m_root.GetValue("Lost") && m_root.GetValue("Kept");
                }).Passed());
}

TEST_F(Registry, DamagedLinesCostOnlyThemselves)
{
    WriteWholeFile(m_file, "\"stray\"=1\n[HKEY_CURRENT_USER\\A]\r\n\"bad\"=type3:0\n\"\n\"cut\"=\"\n\"good\"=1 \n"
                           "[HKEY_CURRENT_USER\\B\n\"misplaced\"=1\n[]\n");
    EXPECT_THAT(m_root.Open("A").ValueNames(), ElementsAre("good"));
}
