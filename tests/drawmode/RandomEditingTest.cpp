#include "document/model/GraphDocument.h"
#include "drawmode/EditingRig.h"
#include "platform/gui/Keyboard.h"

#include <random>

namespace qor::drawmode {
namespace {

using namespace graphics;
using namespace ToolCommand;
namespace DrawCommand = editor::DrawCommand;

/// Tools, commands and keys in an order that nobody would think of.
class RandomEditing : public EditingRig, public testing::WithParamInterface<int>
{
protected:
    /// Answers what it has done.
    std::string Act()
    {
        const int keys = OneOf({0, 0, 0, gui::MK_SHIFT, gui::MK_CONTROL});
        const int choice = Below(14);
        switch (choice) {
        case 0:
        case 1:
            Run(OneOf({Line, Polyline, Curve, Arc, Rectangle, RoundedRectangle, Polygon, Ellipse, Brackets,
                       RoundedCallout, TextBox, ArtisticText}));
            [[fallthrough]];
        case 2:
            Drag(Place(), Place(), keys);
            break;
        case 3:
            Run(OneOf({DrawCommand::Select, Rotate, DrawCommand::EditNodes, DrawCommand::Text, DeleteTool}));
            [[fallthrough]];
        case 4:
            Tap(Place(), keys);
            break;
        case 5:
            Run(ObjectCommand());
            break;
        case 6:
            for (int letter = 0; letter < 4; ++letter)
                Editor.KeyChar("ab W\b\r"[Below(6)], 0);
            break;
        case 7:
            Editor.KeyDown(OneOf({gui::VK_HOME, gui::VK_LEFT, gui::VK_UP, gui::VK_DELETE}), 0);
            Editor.DoubleClick(Place(), 0);
            break;
        case 8:
            Handler.EnterSelectMode();
            Handler.SelectNone();
            Handler.SelectRange(0, Picture().Count());
            Run(ObjectCommand());
            break;
        case 9:
            Handler.SetFillColour(gui::RGB(255, 200, 40 * Below(6)));
            break;
        case 10:
            CopyAndPaste();
            break;
        case 11:
            Run(DrawCommand::EditNodes);
            Tap(Place());
            Drag({150, 150}, Place() + TPoint{50, 50});
            Run(ObjectCommand());
            break;
        case 12:
            Undo();
            break;
        default:
            Redo();
        }
        Handler.IdleUpdate();
        return "action " + std::to_string(choice) + " in tool " + std::to_string(Handler.CurrentCommandId()) +
               ", last command " + std::to_string(m_command);
    }

private:
    int Below(int limit) { return static_cast<int>(m_random() % static_cast<unsigned>(limit)); }
    int OneOf(std::initializer_list<int> choices) { return choices.begin()[Below(static_cast<int>(choices.size()))]; }
    /// Few places, so that the mouse often meets objects and their nodes.
    TPoint Place() { return {300 + 200 * Below(3), 300 + 200 * Below(3)}; }

    int ObjectCommand()
    {
        constexpr int FirstOfBar = 780, LastOfBar = 802;
        return Below(4) > 0 ? FirstOfBar + Below(LastOfBar - FirstOfBar + 1)
                            : OneOf({DrawCommand::Delete, Bold, Subscript, CentreText});
    }

    void CopyAndPaste()
    {
        const auto clipboard = document::TGraphDocument::CreateNamed("clipboard");
        Handler.CopySelection(*clipboard->PictureAt(0));
        if (Handler.PasteFrom(*clipboard->PictureAt(0)))
            Tap(Place());
    }

    void Run(int command)
    {
        m_command = command;
        if (!Editor.HandleCommand(command) && command == DrawCommand::Delete)
            Handler.DeleteSelected();
    }

    std::mt19937 m_random{static_cast<unsigned>(GetParam())};
    int m_command = 0;
};

TEST_P(RandomEditing, LeavesNoDebrisAndCanBeUndone)
{
    constexpr int Actions = 80, MostSteps = 40;
    document::ViewPref().SnapToGrid = GetParam() % 2 != 0;
    for (int count = 0; count < Actions && History.UndoCount() < MostSteps; ++count) {
        const std::string action = Act();
        EXPECT_EQ(Debris(), 0) << count << ": " << action;
    }
    Handler.EnterSelectMode();
    const std::string drawn = Contents();
    const int steps = History.UndoCount();
    for (int step = 0; step < steps; ++step)
        Undo();
    EXPECT_EQ(Contents(), "");
    for (int step = 0; step < steps; ++step)
        Redo();
    Handler.EnterSelectMode();
    EXPECT_EQ(Contents(), drawn);
}

INSTANTIATE_TEST_SUITE_P(Seeds, RandomEditing, testing::Range(0, 4));

} // namespace
} // namespace qor::drawmode
