#include "platform/system/Process.h"
#include "platform/system/Errors.h"
#include "platform/system/File.h"
#include "platform/system/FileLock.h"
#include "platform/system/Folders.h"
#include "platform/system/NamedMutex.h"

#include "support/ChildProcess.h"
#include "support/ScratchFolder.h"

#include <csignal>
#include <future>
#include <gmock/gmock.h>

using namespace qor::system;

TEST(Process, GetsItsArgumentsUntouchedAndReportsItsEnd)
{
    const qor::tests::TScratchFolder folder;
    const std::string argument = "a b; $(c) \"d\"";
    TProcess process({"sh", "-c", "printf %s \"$0\" > out; exit 3", argument}, folder / "");
    ASSERT_TRUE(process.Wait());
    EXPECT_EQ(process.ExitCode(), 3);
    EXPECT_EQ(ReadWholeFile(folder / "out"), argument);

    EXPECT_FALSE(TProcess({"ABSENT.EXE"}).IsStarted());
    EXPECT_EQ(GetLastError(), ENOENT);
}

TEST(Process, IsSeenToDieBeforeItIsCollected)
{
    TProcess process({"sleep", "60"});
    EXPECT_FALSE(process.Wait(10));
    EXPECT_TRUE(IsProcessRunning(process.Id()));
    EXPECT_THAT(EnumProcesses(), testing::Contains(testing::Field(&TProcessInfo::Id, process.Id())));
    ASSERT_TRUE(process.Terminate());
    for (int tries = 0; tries < 1000 && IsProcessRunning(process.Id()); ++tries)
        Sleep(10);
    EXPECT_FALSE(IsProcessRunning(process.Id()));
    EXPECT_TRUE(process.Wait());
    EXPECT_EQ(process.ExitCode(), 128 + SIGKILL);
}

TEST(ShellOpen, HandsOverFilesAndAddressesButNeverAnOption)
{
    const qor::tests::TScratchFolder folder;
    WriteWholeFile(folder / "-a b.mol", "");
    WriteWholeFile(folder / "xdg-open", "#!/bin/sh\nprintf '%s|' \"$@\" >> opened\n");
    std::filesystem::permissions(folder / "xdg-open", std::filesystem::perms::owner_all);
    const auto opens = [&] {
        setenv("PATH", (folder / "").c_str(), true);
        std::filesystem::current_path(folder / "");
        const auto open = [](const char* target) { return ShellOpen(target) && wait(nullptr) > 0; };
        return open("-a b.mol") && open("https://example.org/?a&b") && !open("absent.mol") && !open("--x:y");
    };
    EXPECT_TRUE(TChildProcess(opens).Passed());
    EXPECT_EQ(ReadWholeFile(folder / "opened"),
              std::filesystem::canonical(folder / "-a b.mol").string() + "|https://example.org/?a&b|");
}

TEST(CommandLine, SplitsWhatItJoined)
{
    const std::vector<std::string> arguments{"/NOBANNER", "", "my file.vx2", "\"", "say \"hi\"", "Å"};
    EXPECT_EQ(SplitCommandLine(JoinCommandLine(arguments)), arguments);
    EXPECT_THAT(SplitCommandLine(" -L\"a b\"\tc "), testing::ElementsAre("-La b", "c"));
}

TEST(NamedMutex, IsRecursiveAndExcludesOtherThreadsAndProcesses)
{
    const auto otherThreadGetsIt = [] { return std::async([] { return TNamedMutex("Test").Wait(5); }).get(); };
    const auto otherProcessGetsIt = [] {
        TProcess process({"flock", "--nonblock", RuntimeFolder() + "Test.lock", "true"});
        return process.Wait() && process.ExitCode() == 0;
    };
    TNamedMutex mutex("Test");
    ASSERT_TRUE(mutex.Wait());
    EXPECT_TRUE(TNamedMutex("Test").Wait(0));
    EXPECT_FALSE(otherThreadGetsIt());
    EXPECT_FALSE(otherProcessGetsIt());
    mutex.Release();
    EXPECT_TRUE(otherThreadGetsIt());
    EXPECT_TRUE(otherProcessGetsIt());

    const TFileLock heldElsewhere(RuntimeFolder() + "Test.lock");
    EXPECT_FALSE(mutex.Wait(5));
}
