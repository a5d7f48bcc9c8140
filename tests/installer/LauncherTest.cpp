#include "installer/Launcher.h"

#include "TestPaths.h"
#include "lib/core/RegistryValues.h"
#include "platform/system/File.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Folders.h"
#include "platform/system/Process.h"
#include "support/ScratchFolder.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace qor::installer {
namespace {

using namespace system;
using TWords = std::vector<std::string>;

const std::string Uninstall = R"(Software\Microsoft\Windows\CurrentVersion\Uninstall\)";

class Launcher : public testing::Test
{
protected:
    Launcher()
    {
        ForceDirectories(Scratch / "temp");
        setenv("TMP", (Scratch / "temp").c_str(), true);
    }

    static void Write(const std::string& path, const std::string& text = "")
    {
        std::filesystem::create_directories(std::filesystem::path(path).parent_path());
        std::ofstream(path) << text;
        std::filesystem::permissions(path, std::filesystem::perms::owner_all);
    }

    /// Its engine logs each argument in brackets, and then runs `script`.
    std::string MakePackage(const std::string& name, bool installed, const std::string& setupIni,
                            const std::string& script = "")
    {
        const std::string folder = Scratch / name;
        for (const char* file : {"data1.hdr", "DATA1.CAB", "setup.exe", "setup.inx", "layout.bin"})
            Write(JoinPath(folder, file));
        for (const auto& file : installed ? TWords{"setup.ilg"} : TWords{"iKernel.ex_", "data2.cab"})
            Write(JoinPath(folder, file));
        Write(folder + "/SETUP.INI", "[SETUPDATA]\n" + setupIni);
        Write(folder + "/_setup.ex_", "#!/bin/sh\nprintf '[%s]' '" + name + "' \"$@\" >>" + Scratch / "log\n" + script);
        return folder;
    }

    /// Runs the real program from the package, without a display, so that each question is declined.
    static int Run(const std::string& folder, const TWords& arguments = {})
    {
        std::filesystem::copy(QOR_SUITE_DIR "/overture", folder, std::filesystem::copy_options::skip_existing);
        TWords command{"env", "-u", "DISPLAY", "LD_LIBRARY_PATH=" QOR_SUITE_DIR, folder + "/overture"};
        command.insert(command.end(), arguments.begin(), arguments.end());
        TProcess overture(command);
        overture.Wait();
        return overture.ExitCode().value();
    }

    std::string Log() const { return ReadWholeFile(Scratch / "log").value_or(""); }

    tests::TScratchFolder Scratch;
};

TEST_F(Launcher, TellsResponseFilesFromSwitches)
{
    const std::string existing = Scratch / "My Answers.iss";
    Write(existing);
    EXPECT_EQ(BuildSetupSwitches({existing}), (TWords{"-s", "-f1" + existing}));
    EXPECT_EQ(BuildSetupSwitches({"/home/new.iss"}), (TWords{"-r", "-f1/home/new.iss"}));
    for (const TWords& switches : {TWords{"/silent"}, {"-x"}, {"a", "b"}, {}})
        EXPECT_EQ(BuildSetupSwitches(switches), switches);
}

TEST_F(Launcher, RunsTheEngineReportsItsFailureAndTidiesUp)
{
    const std::string kernel = DataHome() + "Common Files/InstallShield/engine/6/Intel 32/IKERNEL.EXE";
    Write(kernel);
    Write(Scratch / "temp/{42}/unpacked");
    const auto package = MakePackage("CD one", false, "GUID={42}\n", "test -e '" + kernel + "' || exit 7\n");

    EXPECT_EQ(Run(package, {"-a b", "$HOME"}), 7);
    EXPECT_EQ(Log(), "[CD one][-a b][$HOME]");
    EXPECT_TRUE(FileExists(kernel));
    EXPECT_FALSE(DirectoryExists(Scratch / "temp/{42}"));
}

TEST_F(Launcher, DeletesNothingForAProductCodeThatIsNoFolderName)
{
    Write(Scratch / "temp/precious");
    for (const std::string code : {"", ".", "..", "../temp"}) {
        EXPECT_EQ(Run(MakePackage("cd", false, "GUID=" + code + "\n")), 0);
        EXPECT_TRUE(FileExists(Scratch / "temp/precious")) << code;
    }
}

TEST_F(Launcher, FailsWithoutStartingTheEngineWhenACheckFails)
{
    const std::string incomplete = MakePackage("incomplete", false, "");
    DeleteFile(incomplete + "/data2.cab");
    EXPECT_EQ(Run(incomplete), 1);

    const std::string busy = MakePackage("busy", false, "");
    std::filesystem::copy("/bin/sleep", busy + "/setup.exe", std::filesystem::copy_options::overwrite_existing);
    TProcess otherSetup({busy + "/setup.exe", "60"});
    EXPECT_EQ(Run(busy), 1);
    otherSetup.Terminate();

    Write(Scratch / "no folder");
    setenv("XDG_CONFIG_HOME", (Scratch / "no folder").c_str(), true);
    EXPECT_EQ(Run(MakePackage("no rights", false, "")), 1);
    EXPECT_EQ(Log(), "");
}

TEST_F(Launcher, GivesWayToAWindowOfTheEngine)
{
    const std::string package = MakePackage("cd", false, "");
    TProcess window({"xmessage", "-title", "Setup", "Installing"});
    ASSERT_TRUE(RunProgramAndWait(
        {"xdotool", "search", "--sync", "--name", "Setup", "set_window", "--class", "InstallShield_Win"}, 30'000));
    EXPECT_EQ(RunLauncher(package, {}), 1);
    window.Terminate();
    EXPECT_EQ(Log(), "");
}

TEST_F(Launcher, KeepsTheUninstallEntryAsideUntilTheProductIsRemoved)
{
    MakePackage("first", true, "");
    MakePackage("second", true, "");
    const auto product = MakePackage("My Product", true, "GUID={42}\n[SEQUENCE]\n2=../first\n1=../second\n", "exit 3");
    core::RegWriteStringAt(HKEY_LOCAL_MACHINE, Uninstall + "{42}", "LogFile", product + "/setup.ilg");
    core::RegWriteStringAt(HKEY_LOCAL_MACHINE, Uninstall + "{42}", "OriginalUninstallString",
                           JoinCommandLine({product + "/_setup.ex_", "uninstall"}));
    const std::string ownKey = Uninstall + "Qor/Vaze Software (" + product + "/setup.ilg)";

    EXPECT_EQ(Run(MakePackage("cd", false, "GUID={42}\n")), 0);
    EXPECT_TRUE(core::RegKeyExistsAt(HKEY_LOCAL_MACHINE, ownKey));
    EXPECT_FALSE(core::RegKeyExistsAt(HKEY_LOCAL_MACHINE, Uninstall + "{42}"));

    EXPECT_EQ(Run(product, {"multi", "Quick"}), 3);
    EXPECT_EQ(Log(), "[cd][first][QUICK][second][QUICK][My Product][uninstall][QUICK][QUICK][LAST]");
    EXPECT_FALSE(core::RegKeyExistsAt(HKEY_LOCAL_MACHINE, ownKey));
    EXPECT_TRUE(core::RegKeyExistsAt(HKEY_LOCAL_MACHINE, Uninstall + "{42}"));
}

} // namespace
} // namespace qor::installer
