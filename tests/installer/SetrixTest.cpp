#include "TestPaths.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Module.h"
#include "support/ScratchFolder.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace qor::installer {
namespace {

using namespace system;

class Setrix : public testing::Test
{
protected:
    template <typename... Arguments>
    int Call(int ordinal, Arguments... arguments)
    {
        static const HMODULE library = LoadLibrary(QOR_SUITE_DIR "/SETRIX.DLL");
        return reinterpret_cast<int (*)(Arguments...)>(GetProcAddress(library, ordinal))(arguments...);
    }

    std::string Setting(const char* section, const char* key)
    {
        char value[512] = "";
        return Call(29, "QORSOFT32.INI", section, key, value) == -1 ? value : "none";
    }

    tests::TScratchFolder Scratch;
};

TEST_F(Setrix, RegistersEachProgramInOneSlot)
{
    EXPECT_EQ(Call(1), 1);
    EXPECT_EQ(Call(20, "/opt/Qor", "vardex", "", "Old name", 5), -1);
    EXPECT_EQ(Call(20, "/opt/Qor", "vardex", "", "Other id", 6), -1);
    EXPECT_EQ(Call(20, "/opt/Qor/", "vardex", "", "Vardex", 5), -1);
    EXPECT_EQ(Call(20, "/opt/Qor", "vardex", "", "No id", 0), 0);
    EXPECT_EQ(Setting("PROGRAMS", "Prog1"), "Vardex,/opt/Qor/vardex,5");
    EXPECT_EQ(Setting("PROGRAMS", "Prog2"), "Other id,/opt/Qor/vardex,6");
    EXPECT_EQ(Setting("PROGRAMS", "Prog3"), "none");

    EXPECT_EQ(Call(28, "QORSOFT32.INI", "PROGRAMS", "Prog2", ""), -1);
    EXPECT_EQ(Setting("PROGRAMS", "Prog2"), "none");
}

TEST_F(Setrix, RemovesOnlyEmptyFoldersAndFollowsNoLink)
{
    for (const char* folder : {"product/empty/deeper", "product/used", "product/.own/empty", "outside/empty"})
        ForceDirectories(Scratch / folder);
    std::ofstream(Scratch / "product/used/.hidden").put('x');
    std::filesystem::create_directory_symlink(Scratch / "outside", Scratch / "product/link");
    const std::string workingFolder = GetCurrentDirectory();

    for (const char* folder : {"product", "product/link/", "missing"})
        EXPECT_EQ(Call(30, (Scratch / folder).c_str()), -1) << folder;
    EXPECT_FALSE(DirectoryExists(Scratch / "product/empty"));
    EXPECT_TRUE(DirectoryExists(Scratch / "product/used"));
    EXPECT_TRUE(DirectoryExists(Scratch / "product/.own/empty"));
    EXPECT_TRUE(DirectoryExists(Scratch / "outside/empty"));
    EXPECT_EQ(GetCurrentDirectory(), workingFolder);

    EXPECT_EQ(Call(30, "/proc/self/task"), 0);
}

} // namespace
} // namespace qor::installer
