#include "appbase/associations/FileExtensions.h"
#include "appbase/associations/FileTypeKeys.h"
#include "lib/core/Settings.h"

#include <gtest/gtest.h>

namespace qor::appbase {
namespace {

std::string KeyText(const std::string& key)
{
    std::string text;
    core::RegReadStringAt(system::HKEY_CLASSES_ROOT, key, {}, text);
    return text;
}

TEST(Associations, FindsTheProgramInACommand)
{
    const std::pair<const char*, const char*> cases[] = {
        {R"(  "/a b/c" "%1")", "/a b/c"}, {"/a/c %1", "/a/c"}, {"/a/c ", "/a/c"}, {R"("/a b)", R"("/a b)"}, {" ", ""}};
    for (const auto& [command, program] : cases)
        EXPECT_EQ(ExeFromCommandLine(command), program) << command;
}

TEST(Associations, InstallsWhatIsFreeAndLeavesTheRestToItsOwners)
{
    for (const char* extension : {"own", "theirs", "asked"})
        RegisterFileTypeKeys({.Extension = extension, .ProgramPath = "/usr/bin/other"}, false);
    RegisterFileTypeKeys({.Extension = "old", .ProgramPath = "/old/sketch", .Description = "Kept"}, false);

    TFileExtensionsProcessor types(-2, {}, "sketch");
    types.AddFileType({.Extension = "*.OWN", .Description = "Drawing", .AlwaysRegister = true});
    for (const char* extension : {"own", "free", "old", "theirs", "asked"})
        types.AddFileType({.Extension = extension});
    EXPECT_TRUE(types.Install());

    for (const char* extension : {"own", "free", "old"})
        EXPECT_EQ(GetExtOpenCommand(extension), '"' + types.ProgramPath() + R"(" "%1")") << extension;
    EXPECT_EQ(KeyText(".own"), "own_auto_file.0");
    EXPECT_EQ(KeyText("own_auto_file.0"), "Drawing");
    EXPECT_EQ(KeyText("free_auto_file"), "FREE File");
    EXPECT_EQ(KeyText("old_auto_file"), "Kept");

    core::RegWriteString("Extensions\\SKETCH", "Foreign", "x,ASKED");
    types.ReadForeign();
    EXPECT_EQ(types.Items["asked"].State, asForeign);
    EXPECT_EQ(types.Items["theirs"].State, asOffered);

    EXPECT_TRUE(types.RegisterInStates(0));
    EXPECT_EQ(KeyText(".own"), "");
    EXPECT_EQ(KeyText("own_auto_file.0"), "Drawing");
    EXPECT_EQ(GetAssociatedExe(".theirs"), "/usr/bin/other");
}

} // namespace
} // namespace qor::appbase
