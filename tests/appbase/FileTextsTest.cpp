#include "appbase/files/FileDialogs.h"
#include "appbase/files/PathTexts.h"
#include "lib/window/ProgramFiles.h"
#include "platform/gui/Form.h"
#include "platform/gui/drawing/Fonts.h"
#include "platform/system/CodePages.h"

#include <gmock/gmock.h>

namespace qor::appbase {
namespace {

using testing::MatchesRegex;

std::string Listed(const TFileFilters& filters)
{
    std::string text;
    for (const gui::TFileFilter& filter : filters)
        text += filter.Description + '|' + filter.Patterns + '|';
    return text;
}

TEST(FileFilters, DescriptionsComeFromTheTableOrGetThePattern)
{
    RegisterFileType("K3D", "Old");
    RegisterFileType("k3d", "Models");
    TFileFilters filters;
    AddFileFilter(filters, "", "*.K3D");
    AddFileFilter(filters, nullptr, "*.abc");
    AddFileFilter(filters, "Both", "*.a;*.b");
    EXPECT_EQ(AddFileFilter(filters, "Plain (old)", "*.txt"), 4);
    EXPECT_EQ(Listed(filters), "Models (*.k3d)|*.K3D|ABC-files|*.abc|Both (*.a;*.b)|*.a;*.b|Plain (old)|*.txt|");
}

TEST(FileFilters, TheProposedFileAlwaysHasOne)
{
    const TFileFilters text{{"Text", "*.TXT"}};
    const struct
    {
        const char* File;
        TFileFilters Given;
        const char* Offered;
        int Index;
    } cases[] = {
        {"/data/x.mol", {}, "MDL Molfiles (*.mol)|*.mol|All files (*.*)|*.*|", 1},
        {"/data.d/x", {}, "All files (*.*)|*.*|", 9},
        {"x.txt", text, "Text|*.TXT|", 9},
        {"x.abc", text, "Text|*.TXT|ABC-files (*.abc)|*.abc|", 2},
    };
    for (auto [file, filters, offered, expectedIndex] : cases) {
        int index = 9;
        EnsureFilterForFile(file, filters, index);
        EXPECT_EQ(Listed(filters), offered);
        EXPECT_EQ(index, expectedIndex) << file;
    }
}

TEST(FileDialogs, RefuseANameWithAControlCharacter)
{
    std::string name = "a\nb.mol";
    int index = 1;
    EXPECT_THROW(SaveFileDialog(nullptr, name, index), std::invalid_argument);
}

TEST(PathTexts, TheCaptionKeepsItsTitle)
{
    gui::TForm form;
    form.SetText("Qor/Vardex");
    SetCaptionDocument(form.Handle(), "2-butanol.vx2");
    EXPECT_EQ(form.Text(), "Qor/Vardex - [2-butanol.vx2]");
    SetCaptionDocument(form.Handle(), "Report", true);
    EXPECT_EQ(form.Text(), "Qor/Vardex - Object in Report");
    SetCaptionDocument(form.Handle(), "");
    EXPECT_EQ(form.Text(), "Qor/Vardex");
    EXPECT_FALSE(SetCaptionDocument({}, "x"));
}

TEST(PathTexts, ShorteningTakesFoldersFirstAndAlwaysFits)
{
    gui::TForm form;
    const auto widthOf = [&](std::string_view text) {
        return gui::GetTextExtent(form.Font().Handle(), system::FromUtf8(text)).Width;
    };
    const std::string path = "/home/Zoë/études/réactions/aspirin.mol";
    const auto shortened = [&](int width) { return ShortenPathForWindow(form.Handle(), path, width); };

    EXPECT_EQ(shortened(widthOf(path)), path);
    EXPECT_THAT(shortened(widthOf(path) - 30), MatchesRegex(R"(/home/.*\.\.\..*ons/aspirin\.mol)"));
    EXPECT_EQ(shortened(widthOf("aspi...")), "aspi...");
    EXPECT_EQ(shortened(0), "a...");
    for (int width = widthOf("a..."); width < widthOf(path); ++width) {
        EXPECT_LE(widthOf(shortened(width)), width);
        EXPECT_TRUE(system::IsValidUtf8(shortened(width)));
    }
    EXPECT_EQ(ShortenPathForWindow(form.Handle(), "a.b", 0), "a.b");
}

TEST(PathTexts, RelativePathsStartAtTheProgram)
{
    EXPECT_EQ(NormalizeProgramPath("Data/x.txt"), window::ProgramDirectory() + "Data/x.txt");
    EXPECT_EQ(NormalizeProgramPath("/Data/x.txt"), "/Data/x.txt");
    EXPECT_EQ(NormalizeProgramPath(""), "");
}

} // namespace
} // namespace qor::appbase
