// The tool bar, the control line and the menus of drawing mode.

#include "controls/lines/LineToolBar.h"
#include "controls/toolbars/GraphToolBar.h"
#include "controls/toolbars/MultipleCheckButton.h"
#include "drawmode/interface/DrawInterface.h"
#include "drawmode/interface/FontCombos.h"
#include "drawmode/res/DrawMode.rh"
#include "editor/InterfaceRequests.h"
#include "lib/window/menus/Menus.h"

namespace qor::drawmode {

using namespace controls;
using namespace document;
using namespace editor;
using namespace gui;
using namespace window;

void TDrawInterface::BuildToolBar()
{
    m_toolBar = &Make<TGraphToolBar>(Owner(), TBarOrientation::Left, IDT_DRAWING_TOOLS);
    m_toolBar->HelpContext = TOPIC_DRAWING_TOOLS;
    m_toolBar->RemoveTool(ToolCommand::Bitmap);
    if (auto* links = dynamic_cast<TMultipleCheckButton*>(m_toolBar->FindTool(ToolCommand::Links)))
        links->PopUp()->RemoveTool(ToolCommand::Links);
}

void TDrawInterface::BuildControlLine()
{
    m_line = &Make<TControlLine>(Owner());
    m_line->SetHelpContext(TOPIC_OBJECT_TOOLS);
    const auto makeTools = [this](int resource) { return &Make<TSLToolBarControl>(m_line, m_line, resource); };
    m_modeTools = makeTools(IDT_MODE_TOOLS);
    m_objectTools = makeTools(IDT_OBJECT_TOOLS);
    m_nodeTools = makeTools(IDT_NODE_TOOLS);
    m_faceCombo = &Make<TSLFontListCombo>(*m_line, *this);
    m_sizeCombo = &Make<TSLFontSizeCombo>(*m_line, *this);
    m_textTools = makeTools(IDT_TEXT_TOOLS);
    m_line->InsertLeft(-1, m_modeTools);
    m_line->InsertLeft(-1, m_objectTools);
}

std::vector<TSLControl*> TDrawInterface::ControlsOf(int layout) const
{
    if (layout == ifcShowTextControls)
        return {m_faceCombo, m_sizeCombo, m_textTools};
    return {layout == ifcShowNodeControls ? m_nodeTools : m_objectTools};
}

void TDrawInterface::SetLineLayout(int layout)
{
    if (layout == m_lineLayout)
        return;
    for (TSLControl* control : ControlsOf(std::exchange(m_lineLayout, layout)))
        m_line->HideControl(control);
    for (TSLControl* control : ControlsOf(layout))
        m_line->InsertLeft(-1, control);

    if (layout == ifcShowTextControls) {
        m_faceCombo->FillList();
        m_line->SetHelpContext(TOPIC_TEXT);
    } else if (layout == ifcShowNodeControls) {
        m_line->SetHelpContext(TOPIC_NODES);
    } else {
        m_line->SetHelpContext(TOPIC_OBJECT_TOOLS);
        // The node tools share the commands that align.
        m_handler.UpdateCommandStates();
    }
}

void TDrawInterface::BuildMenus()
{
    struct TConversion
    {
        int Command;
        /// The command for whose library the editor is asked.
        int Needs;
        const char* Caption;
    };
    static constexpr TConversion Names[] = {{1054, 1054, "Generate &Name from Structure\tCtrl+Shift+I"},
                                            {1049, 1049, "&Generate Structure from Name...\tCtrl+Shift+G"}};
    static constexpr TConversion Smiles[] = {{1050, 1050, "Generate SM&ILES Notation"},
                                             {1051, 1050, "Generate Structure from S&MILES"}};

    m_menus = LoadMenuResource({}, IDM_DRAW_MODE);
    TMenuItem* tools = &m_menus->Item(0);
    for (const auto& group : {std::span(Names), std::span(Smiles)}) {
        MenuAppendItem(tools, MF_SEPARATOR, 0);
        for (const auto& [command, needs, caption] : group)
            if (ToEditor(ifcIsAvailable, needs))
                MenuAppendItem(tools, MF_STRING, command, caption);
    }
    TidySeparators(tools);
}

void TDrawInterface::AddMenuItems(TMenuItem& menuBar) const
{
    for (int position = MenuPosition::Templates; const auto& popup : m_menus->Items())
        menuBar.Insert(position++, TQorMenuItem::CreateCopy(*popup));
}

} // namespace qor::drawmode
