#include "RunningEditor.h"
#include "document/shapes/Shapes.h"
#include "drawmode/DrawHandler.h"
#include "drawmode/interface/FontCombos.h"
#include "graphics/text/DrawText.h"
#include "shell/editor/EditorCommands.h"

namespace qor::shell {
namespace {

using namespace document;
using namespace drawmode;
namespace DrawCommand = editor::DrawCommand;

class DrawInterface : public RunningEditor
{
protected:
    void SetUp() override
    {
        Handler().Activate();
        Command(DrawModeCommand);
    }

    void TearDown() override
    {
        Command(DrawCommand::Select);
        Command(StructureModeCommand);
        RunningEditor::TearDown();
    }

    static TDrawHandler& Drawing() { return dynamic_cast<TDrawHandler&>(*Handler().ActiveHandler()); }

    static bool IsAccelerator(int key)
    {
        gui::HACCEL table{};
        Handler().SendInterfaceCommand(ifcGetAccelerators, &table);
        return std::ranges::any_of(*table, [key](const gui::TAccelerator& entry) { return entry.Key == key; });
    }
};

TEST_F(DrawInterface, ObjectMenuFollowsTheSelectionAndLeavesWithTheMode)
{
    EXPECT_FALSE(MenuItem(DrawCommand::Group)->Enabled);
    for (const float left : {100.F, 400.F})
        Handler().Picture->Emplace<TDrawRect>(TRRect{left, 100, left + 100, 200}, &Drawing().Pen, &Drawing().Brush);
    Command(CM_EDIT_SELECTALL);
    EXPECT_TRUE(MenuItem(DrawCommand::Group)->Enabled);
    Command(DrawCommand::Group);
    EXPECT_EQ(MenuItem(DrawCommand::Group)->Caption, "Ungroup\tCtrl+U");
    Command(DrawCommand::Group);
    EXPECT_EQ(MenuItem(DrawCommand::Group)->Caption, "Group\tCtrl+G");

    Command(ViewCommand::NextMode);
    EXPECT_FALSE(MenuItem(DrawCommand::Group));
}

TEST_F(DrawInterface, TypingHasItsKeysAndSetsTheDefaultFont)
{
    const std::string longFace = "Nimbus Sans Narrow Condensed";
    const graphics::TFontStyle usual = Drawing().Font;
    EXPECT_TRUE(IsAccelerator(gui::VK_SPACE));
    Command(ToolCommand::TextBox);
    Handler().LeftButtonDown({300, 300}, gui::MK_LBUTTON);
    Handler().LeftButtonUp({300, 300}, 0);
    EXPECT_FALSE(IsAccelerator(gui::VK_SPACE));

    controls::TStatusLine* line = nullptr;
    Handler().SendInterfaceCommand(ifcGetStatusLine, &line);
    auto& face = gui::Make<TSLFontListCombo>(*line, *Drawing().Interface);
    auto& size = gui::Make<TSLFontSizeCombo>(*line, *Drawing().Interface);
    EXPECT_TRUE(face.ApplyText(longFace));
    EXPECT_TRUE(size.ApplyText("100"));
    for (const char* refused : {"145", "0", "12pt", "-3", ""})
        EXPECT_FALSE(size.ApplyText(refused)) << refused;
    face.Free();
    size.Free();

    Command(ToolCommand::SetDefaultStyle);
    EXPECT_EQ(Drawing().Font.Info().Face, longFace);
    EXPECT_EQ(Drawing().Font.Info().Size, 200);
    Drawing().Font = usual;

    // The empty text goes with the mode, and must not be handed to the next.
    Command(StructureModeCommand);
    EXPECT_TRUE(Handler().Picture->IsEmpty());
    EXPECT_TRUE(IsAccelerator(gui::VK_SPACE));
    Command(DrawModeCommand);
}

} // namespace
} // namespace qor::shell
