#include "platform/system/FileSystem.h"
#include "platform/system/GlobalMemory.h"
#include "platform/system/Resources.h"

#include "TestPaths.h"

#include <gmock/gmock.h>

using namespace qor::system;
using namespace std::string_view_literals;
using testing::ElementsAre;

TEST(Module, MapsFileNamesToNativeOnes)
{
    EXPECT_TRUE(IsSameFile(SuiteFolder(), QOR_SUITE_DIR));
    EXPECT_EQ(NativeModulePath("STRANDEL.DLL"), SuiteFolder() + "libstrandel.so");
    EXPECT_EQ(NativeModulePath("/Opt/Rotavue.Exe"), "/Opt/rotavue");
    EXPECT_EQ(NativeModulePath("/Opt/libOther.so"), "/Opt/libOther.so");
    EXPECT_THAT(GetModuleFileName(ThisModule()), testing::EndsWith("/system_tests"));
    EXPECT_EQ(ThisModule(), ProgramModule());
}

TEST(Module, BindsOnlyTheLibrarysOwnExportsEachTimeItIsLoaded)
{
    EXPECT_EQ(LoadLibrary("ABSENT.DLL"), nullptr);
    for (int round = 0; round < 2; ++round) {
        const TLibrary library(SAMPLE_FOLDER "/Sample.DLL");
        ASSERT_TRUE(library);
        auto* halve = GetProc<int(int)>(library.Handle(), 7);
        ASSERT_EQ(halve, GetProc<int(int)>(library.Handle(), "Halve"));
        EXPECT_EQ(halve(8), 4);
        EXPECT_EQ(halve(7), -1) << "an exception must not leave the export";
        EXPECT_EQ(GetProcAddress(library.Handle(), 2), nullptr);
        EXPECT_EQ(GetProcAddress(library.Handle(), "GlobalAlloc"), nullptr);
    }
}

TEST(Resources, BelongToTheirModule)
{
    const TLibrary library(SAMPLE_FOLDER "/SAMPLE.DLL");
    const HGLOBAL greeting = GetProc<HGLOBAL()>(library.Handle(), 1)();
    EXPECT_EQ(TGlobalLock(greeting).Bytes(), "from the library");
    GlobalFree(greeting);
    EXPECT_EQ(LoadString(library.Handle(), 1), "from the library");
    EXPECT_EQ(LoadString(library.Handle(), 2), "");
    EXPECT_EQ(LoadString(nullptr, 1), "from the program");
}

TEST(Resources, ScriptsGiveTextsTemplatesAndCustomData)
{
    EXPECT_EQ(LoadString(ThisModule(), 2), "second script");
    EXPECT_EQ(LoadString(ThisModule(), 4000), "1.5 \xC5 at 25 \xB0"
                                              "C \x96 \"dry\"\nnext");
    EXPECT_EQ(FindResource(ThisModule(), 100, 502), "\1\0tip\0"sv);
    EXPECT_EQ(FindResource(ThisModule(), "MAIN", RT_ACCELERATOR), "\x85\0\x71\0\x66\0\0\0"sv);
    EXPECT_TRUE(FindResource(ThisModule(), "main", RT_MENU));
    EXPECT_FALSE(FindResource(ThisModule(), 100, RT_MENU));

    constexpr std::size_t ItemCountOffset = 8;
    constexpr std::size_t CaptionOffset = 22;
    const std::string_view dialog = FindResource(ThisModule(), 100, RT_DIALOG).value();
    EXPECT_EQ(dialog[ItemCountOffset], 2);
    EXPECT_EQ(dialog.substr(CaptionOffset, 4), "\xC5\0n\0"sv);
}

TEST(Resources, LooseFilesAreNamedByTheirPlace)
{
    EXPECT_THAT(EnumResourceNames(ThisModule(), RT_BITMAP), ElementsAre(120, 121));
    EXPECT_EQ(FindResource(ThisModule(), 120, RT_BITMAP), FindResource(ThisModule(), 121, RT_BITMAP));
    EXPECT_THAT(EnumResourceNames(ThisModule(), RT_ICON), ElementsAre(TResourceId("3d-dot")));
    EXPECT_EQ(FindResource(ThisModule(), "help/index.html", RT_FILE), "<p>Why?\?! \"Å\"</p>\n");
}

TEST(GlobalMemory, GrowsUnderOneHandleAndRefusesStaleOnes)
{
    const HGLOBAL block = GlobalFromBytes("ab");
    ASSERT_EQ(GlobalReAlloc(block, 4, GHND), block);
    EXPECT_EQ(GlobalReAlloc(block, std::size_t(-1), GHND), nullptr);
    EXPECT_EQ(TGlobalLock(block).Bytes(), "ab\0\0"sv);
    EXPECT_EQ(GlobalHandle(TGlobalLock(block).Data()), block);

    EXPECT_EQ(GlobalFree(block), nullptr);
    const HGLOBAL successor = GlobalAlloc(GHND, 0);
    EXPECT_NE(GlobalLock(successor), nullptr);
    EXPECT_EQ(GlobalLock(block), nullptr);
    EXPECT_EQ(GlobalFree(block), block);
    GlobalFree(successor);
}
