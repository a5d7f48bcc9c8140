#include "lib/window/dialogs/DialogResourceReader.h"
#include "lib/window/dialogs/DialogUnits.h"

#include "lib/core/FileStream.h"
#include "lib/window/ProgramFiles.h"
#include "platform/gui/drawing/Bitmaps.h"

#include <gmock/gmock.h>

namespace qor::window {
namespace {

std::string Words(std::initializer_list<int> words)
{
    std::string bytes;
    for (const int word : words)
        bytes += {static_cast<char>(word), static_cast<char>(word >> 8)};
    return bytes;
}

/// No font, and one combo box whose title is the number 7, up to the size of its creation data.
const std::string OneItem = Words({0, 0, 0, 0, 1, 0, 0, 40, 20, 0, 0, 'A', 0, 0}) +
                            Words({0, 0, 0, 0, -2, 3, 10, 8, 99, 0xFFFF, 0x85, 0xFFFF, 7});

TEST(DialogTemplate, ReadsACompiledResource)
{
    const TDialogResourceReader reader{"Options"};
    ASSERT_TRUE(reader.IsLoaded());
    EXPECT_EQ(reader.Caption, "Options \xB1");
    EXPECT_EQ(reader.FontFace, "Helv");
    EXPECT_EQ(reader.Bounds, (TRect{4, 8, 204, 128}));
    ASSERT_EQ(reader.Items().size(), 14u);
    EXPECT_EQ(reader.Item(0).TitleText(), "&Name");
    EXPECT_EQ(reader.Item(2).WindowClassText(), "Edit");
    EXPECT_THAT(reader.Item(8).WindowClassText(), testing::StrCaseEq("BorBtn"));
    EXPECT_EQ(reader.Item(13).Id, 9);

    EXPECT_FALSE(TDialogResourceReader{"Missing"}.IsLoaded());
}

TEST(DialogTemplate, ReadsNumbersAndCreationData)
{
    TDialogResourceReader reader;
    ASSERT_TRUE(reader.Parse(OneItem + Words({4, 'h' | 'i' << 8})));
    const TDialogItem& item = reader.Item(0);
    EXPECT_EQ(item.Bounds, (TRect{-2, 3, 8, 11}));
    EXPECT_EQ(item.WindowClassText(), "Combobox");
    EXPECT_EQ(item.TitleText(), "");
    EXPECT_EQ(ResourceIdNumber(item.Title), 7);
    EXPECT_EQ(item.CreationData, "hi");

    for (const std::string& noData : {OneItem, OneItem + Words({0}), OneItem + Words({1})})
        EXPECT_TRUE(reader.Parse(noData) && reader.Item(0).CreationData.empty());
}

TEST(DialogTemplate, RefusesOneThatEndsTooEarly)
{
    TDialogResourceReader reader;
    EXPECT_FALSE(reader.Parse(OneItem + Words({5000, 1})));
    for (std::size_t size = 0; size < OneItem.size(); ++size)
        EXPECT_FALSE(reader.Parse(OneItem.substr(0, size)) || !reader.Items().empty()) << size;
}

TEST(DialogTemplate, ConvertsSizesApartFromPositions)
{
    EXPECT_EQ(DialogUnitsToPixels({0, 0, 4, 8}, {6, 13}), (TRect{0, 0, 6, 13}));
    EXPECT_EQ(DialogUnitsToPixels({1, 1, 5, 9}, {6, 13}), (TRect{1, 1, 7, 14}));
    EXPECT_EQ(DialogUnitsToPixels({1, 0, 2, 0}, {6, 13}).Width(), 1);
    EXPECT_GT(FontBaseUnits("Arial", 20).Width, FontBaseUnits("Arial", 10).Width);
}

TEST(DialogTemplate, OrdersNumbersBeforeNames)
{
    EXPECT_EQ(CompareResourceIds("Logo", "Logo"), 0);
    EXPECT_EQ(CompareResourceIds("Logo", 60000), 1);
    EXPECT_EQ(CompareResourceIds(60000, "Logo"), -1);
    EXPECT_EQ(CompareResourceIds(5, 7), -2);
}

TEST(DialogTemplate, LoadsPicturesFromTheModuleOrAnIndex)
{
    TDialogResourceReader reader;
    EXPECT_EQ(gui::GetBitmapSize(LoadDialogBitmap(reader, 1012).Get()), (TSize{12, 10}));
    EXPECT_FALSE(LoadDialogBitmap(reader, 1013));

    const std::string svg = R"(<svg xmlns="http://www.w3.org/2000/svg" width="5" height="7"/>)";
    const std::string file = UniqueTempFileName("res", "bin");
    const int size = static_cast<int>(svg.size());
    ASSERT_TRUE(
        core::SaveStreamToFile(file, [&](core::TBaseStream& out) { out.WriteData(("xyz" + svg).data(), size + 3); }));
    const TResourceIndex index{{"Whole", size, 3, file}, {"Cut", size + 1, 3, file}};
    reader.ResourceIndex = &index;
    EXPECT_EQ(gui::GetBitmapSize(LoadDialogIcon(reader, "Whole").Get()), (TSize{5, 7}));
    EXPECT_FALSE(LoadDialogIcon(reader, "Cut"));
    EXPECT_FALSE(LoadDialogBitmap(reader, 1012));
}

} // namespace
} // namespace qor::window
