#include "RunningEditor.h"
#include "chemobjects/styles/Preferences.h"
#include "controls/lines/StatusLine.h"
#include "document/editing/InterfaceCodes.h"
#include "editor/structure/MolCommands.h"
#include "editor/structure/StructureHooks.h"
#include "shell/editor/EditorCommands.h"

#include <gmock/gmock.h>

namespace qor::shell {

namespace {

using namespace editor;

constexpr int TertButyl = 7, Benzene = 14, Nitro = 36, Isocyano = 57;

class PickerBars : public RunningEditor
{
protected:
    ~PickerBars() override { StructureHooks() = m_hooks; }

    static void ChooseRadical(int id)
    {
        StructureHooks().ChooseRadical = [id] { return id; };
        Command(MolCommand::RadicalsTable);
    }

    static void Click()
    {
        for (const unsigned message : {gui::WM_MOUSEMOVE, gui::WM_LBUTTONDOWN, gui::WM_LBUTTONUP})
            gui::SendMessage(Handler().WindowHandle(), message, message == gui::WM_LBUTTONDOWN ? gui::MK_LBUTTON : 0,
                             gui::ToParam(TPoint{200, 200}));
        gui::Application().ProcessMessages();
    }

    static std::vector<std::string> StatusTexts()
    {
        Command(MolCommand::PropertyButton);
        controls::TStatusLine* line = nullptr;
        Handler().SendInterfaceCommand(document::ifcGetStatusLine, &line);
        std::vector<std::string> texts;
        for (const controls::TSLControl* field : line->LeftControls())
            texts.push_back(field->Text());
        return texts;
    }

private:
    TStructureHooks m_hooks = StructureHooks();
};

TEST_F(PickerBars, RadicalsAttachToARing)
{
    for (const auto& [radical, formula] :
         {std::pair{TertButyl, " C10 H14"}, {Nitro, " C6 H5 N O2"}, {Isocyano, " C7 H5 N"}}) {
        Command(CM_FILE_NEW);
        ChooseRadical(Benzene);
        Click();
        ChooseRadical(radical);
        Click();
        EXPECT_THAT(StatusTexts(), testing::Contains(formula));
    }
}

TEST_F(PickerBars, AnElementOfThePeriodicTableEndsPlacingAndIsDrawn)
{
    ChooseRadical(Benzene);
    StructureHooks().ChooseElement = [] { return molecule::ElementIndexOfSymbol("Si"); };
    Command(MolCommand::PeriodicTable);
    Click();
    EXPECT_THAT(StatusTexts(), testing::Contains(" H4 Si"));
}

} // namespace

} // namespace qor::shell
