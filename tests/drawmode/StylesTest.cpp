#include "drawmode/ToolRig.h"
#include "drawmode/objectspanel/ObjectsPanel.h"
#include "drawmode/panels/ArrowPages.h"
#include "drawmode/panels/FontPages.h"
#include "drawmode/panels/PaintPages.h"
#include "drawmode/panels/ParagraphPages.h"
#include "drawmode/styles/StyleCollection.h"
#include "lib/core/MemStream.h"
#include "spectra/table/GraphTable.h"

#include <filesystem>
#include <fstream>

namespace qor::drawmode {
namespace {

using namespace graphics;
using namespace std::string_literals;

/// "A" with a pen, and a group without a name flag that has an arrow.
const std::string TwoGroups = "\2\0"
                              "\0\1\1\0A\1"
                              "\3\0\2\xFF\0\0\0"
                              "\0\0\x10"
                              "\x12\0\0\0\0\0\x08\0\2\0"s;

TEST(StyleFiles, KeepTheirStoredForm)
{
    TDrStyleCollection styles;
    for (int pass = 0; pass < 2; ++pass) {
        core::TMemStream stream(TwoGroups);
        EXPECT_TRUE(styles.Read(stream, false));
    }
    EXPECT_EQ(styles.NamesWithAny(StylePart::All), (std::vector{"A"s, "Untitled style"s}));
    EXPECT_EQ(styles.FindByName("A")->Pen, (TGrPenInfo{3, TLineStyle::Dash, 0xFF}));
    EXPECT_FALSE(styles.HasAny(StylePart::Font));

    core::TMemStream written;
    styles.Write(written);
    EXPECT_EQ(written.Bytes().substr(0, 15), TwoGroups.substr(0, 15));
}

TEST(StyleFiles, ADamagedFileIsKeptAndAFailedWriteIsReported)
{
    const std::string folder = testing::TempDir() + "styles" + std::to_string(getpid());
    const std::string file = folder + "/grstyles.stl";
    std::filesystem::create_directories(folder);
    std::ofstream(file) << TwoGroups.substr(0, 20);

    TDrStyleCollection styles;
    styles.ReadUserStyles(folder);
    ASSERT_EQ(styles.Groups.size(), 1u);
    EXPECT_EQ(styles.DamagedFile(), file);
    styles.Groups.front().Name = "Renamed";
    EXPECT_TRUE(styles.WriteUserStyles(folder));
    EXPECT_EQ(std::filesystem::file_size(file + ".damaged"), 20u);

    styles.Groups.clear();
    EXPECT_FALSE(styles.WriteUserStyles(file + "/below"));
    styles.ReadUserStyles(folder);
    EXPECT_TRUE(styles.FindByName("Renamed"));
    std::filesystem::remove_all(folder);
}

using StylePanels = ToolRig;

TEST_F(StylePanels, GiveBackWhatTheyShow)
{
    const TGrBrushInfo shade{.Kind = TBrushKind::Gradient, .Color = 0x102030, .GradientAmount = 64};
    const std::pair<TDefaultStylePanel*, TStyleRecord> cases[] = {
        {&gui::Make<TPenStylePanel>(nullptr, 300, TGrPenInfo{}, nullptr), TGrPenInfo{3, TLineStyle::None, 0xFF}},
        {&gui::Make<TBrushStylePanel>(nullptr, TGrBrushInfo{}, nullptr), shade},
        {&gui::Make<TArrowStylePanel>(nullptr, TGrArrowInfo{}, nullptr), TGrArrowInfo{{18, 0, 1, 19}, 3, 12, 4}},
        {&gui::Make<TFontStylePanel>(nullptr, TGrFontInfo{}, nullptr),
         TGrFontInfo{21, FontItalic, 0xFF, "Courier New"}},
        {&gui::Make<TParStylePanel>(nullptr, TGrParInfo{}, nullptr),
         TGrParInfo{TParAlignment::Right, 301, 7, -100, 11, 13, TSpacingRule::Percent, 120, 151}}};
    for (const auto& [panel, record] : cases) {
        window::CreateWindowObject(panel, false);
        panel->SetStyle(record);
        EXPECT_FALSE(panel->CollectChanges()) << panel->Text();
        panel->Free();
    }
}

TEST_F(StylePanels, TheObjectsPanelLeavesMixedValuesAlone)
{
    document::TObjectList objects;
    for (const int tool : {ToolCommand::Line, ToolCommand::Rectangle, ToolCommand::Ellipse}) {
        Handler.Pen.Info.Width = 2 + 2 * Picture().Count();
        Command(tool);
        Drag({300, 300}, {600, 500});
        objects.push_back(&Top());
    }
    Top().SetShadowSetting({TShadowPresence::Present, 0x808080, 9, 9});
    const TGrFontInfo mixedScript{20, FontPosition, 0, "Arial"};

    TGrObjectsPanel panel(nullptr, nullptr);
    window::CreateWindowObject(&panel, false);
    panel.SetSelection(objects);
    EXPECT_TRUE(panel.HasCommon());
    EXPECT_EQ(panel.StyleMask(), StylePart::Pen | StylePart::Brush | StylePart::Arrow);

    auto& pages = panel.DlgItem<controls::TGrSubDlgControl>(103);
    dynamic_cast<TPenMixStylePage&>(*pages.ActivePage()).DlgItem<controls::TColorButton>(103).SetColor(0xFF);
    for (const int button : {1, 0, 2})
        panel.SelectButton(button);
    panel.ApplyToObjects(objects);
    for (int width = 2; const TGraphObject* object : objects) {
        const auto& shape = dynamic_cast<const TBaseDrawObject&>(*object);
        EXPECT_EQ(shape.Pen->Info, (TGrPenInfo{width, TLineStyle::Solid, 0xFF}));
        EXPECT_EQ(static_cast<bool>(shape.ShadowBrush), object == objects.back());
        width += 2;
    }
    EXPECT_EQ(panel.MakeGroup().Pen, (TGrPenInfo{MixedMarker, TLineStyle::Solid, 0xFF}));

    // Two grey boxes stand for one mixed field.
    auto& tabs = panel.DlgItem<controls::TGrSubDlgControl>(103);
    auto& font = gui::Make<TFontMixStylePage>(&panel, &tabs, mixedScript);
    tabs.AddPage(&font);
    window::CreateWindowObject(&font, false);
    EXPECT_EQ(font.GetStyle(), mixedScript);
}

TEST_F(StylePanels, TablesKeepTheirPartsAndAlignmentUntilTheyAreEdited)
{
    const auto addTable = [this](int rows, int parts) -> auto&
    {
        auto& table = Picture().Emplace<spectra::TGraphTable>();
        table.AddColumn("A", 5);
        table.InsertRows(1, rows);
        table.SetBlockCount(parts);
        return table;
    };
    auto& small = addTable(2, 1);
    auto& large = addTable(30, 6);
    small.Alignment = AlignLeft;
    const document::TObjectList both{&small, &large};

    TGrObjectsPanel panel(nullptr, nullptr);
    window::CreateWindowObject(&panel, false);
    for (const document::TObjectList& objects : {document::TObjectList{&large}, both}) {
        panel.SetSelection(objects);
        panel.ApplyToObjects(objects);
        EXPECT_EQ(std::pair(small.BlockCount(), large.BlockCount()), std::pair(1, 6));
        EXPECT_EQ(std::pair(small.Alignment, large.Alignment), std::pair(AlignLeft, AlignCentre));
    }

    auto& page = dynamic_cast<controls::TGrPanelSubDlg&>(*panel.DlgItem<controls::TGrSubDlgControl>(103).ActivePage());
    page.DlgItem<TParStyleControl>(104).SetValue(TParAlignment::Right);
    page.ChildById(105)->SetText("4");
    panel.ApplyToObjects(both);
    EXPECT_EQ(std::pair(small.BlockCount(), large.BlockCount()), std::pair(2, 4));
    EXPECT_EQ(std::pair(small.Alignment, large.Alignment), std::pair(AlignRight, AlignRight));
}

} // namespace
} // namespace qor::drawmode
