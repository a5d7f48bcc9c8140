// The tool bars, menus and progress controls of structure mode.

#include "bindings/Companions.h"
#include "chemobjects/styles/Preferences.h"
#include "controls/lines/ColorTextButton.h"
#include "controls/lines/LineControls.h"
#include "controls/toolbars/GraphToolBar.h"
#include "controls/toolbars/MultipleCheckButton.h"
#include "editor/InterfaceRequests.h"
#include "lib/window/menus/Menus.h"
#include "panels/atombar/AtomPropsToolbar.h"
#include "panels/atombar/AtomToolBar.h"
#include "panels/radicals/TemplateToolBar.h"
#include "panels/statusline/PropertyButtons.h"
#include "shell/editor/EditorCommands.h"
#include "shell/editor/MolInterface.h"

namespace qor::shell {

using namespace controls;
using namespace document;
using namespace editor;
using namespace gui;
using namespace window;

namespace {

namespace Bar {
constexpr int Main = 190, Atoms = 191, AtomProperties = 195, RGroups = 196, Charges = 197, Arrows = 198,
              Templates = 960;
}

namespace Topic {
constexpr int MainBar = 169, AtomBar = 173, TemplateBar = 148;
}

constexpr int ToolsMenu = 3001;
constexpr int TablesMenu = 3002;
constexpr int FilledArrow = MolCommand::ReactionArrows.First + 1;

template <typename Button = TMultipleCheckButton>
Button& InsertAlternatives(TToolbar& bar, int afterCommand, int resource)
{
    auto button = std::make_unique<Button>(bar, resource);
    return static_cast<Button&>(*bar.InsertToolAfter(afterCommand, std::move(button)));
}

void AppendItem(TMenuItem& menu, int command, std::string_view caption)
{
    MenuAppendItem(&menu, MF_STRING, command, caption);
}

void AppendSeparator(TMenuItem& menu)
{
    MenuAppendItem(&menu, MF_SEPARATOR, 0);
}

std::unique_ptr<TMenuItem> BuildCalculateMenu()
{
    auto menu = MenuCreatePopup();
    AppendItem(*menu, MolCommand::MolecularFormula, "Molecular Formula");
    AppendItem(*menu, MolCommand::FormulaWeight, "Formula Weight");
    AppendItem(*menu, MolCommand::Composition, "Composition");
    AppendSeparator(*menu);
    if (const auto library = core::TryCreate<bindings::TVardexPropsDLL>())
        MergeMenuItems(menu.get(), library->BuildPropertyMenu(MolCommand::LibraryProperties.First).get());
    AppendSeparator(*menu);
    AppendItem(*menu, MolCommand::AllProperties, "All Properties");
    TidySeparators(menu.get());
    return menu;
}

} // namespace

void TMolInterface::BuildToolBars()
{
    m_mainBar = &Make<TGraphToolBar>(Owner(), TBarOrientation::Top, Bar::Main);
    m_mainBar->HelpContext = Topic::MainBar;
    TMultipleCheckButton& arrows = InsertAlternatives(*m_mainBar, MolCommand::ReactionPlus, Bar::Arrows);
    arrows.SelectAlternative(*arrows.PopUp()->FindTool(FilledArrow), false);
    if (m_substituentConstants) {
        const auto& [bitmap, caption] = m_substituentConstants->Button;
        if (bitmap && !caption.empty())
            m_mainBar->AddTool(std::make_unique<TToolButton>(*m_mainBar, MolCommand::SubstituentConstants,
                                                             AddToolImage(bitmap.Get()), caption));
    }

    m_atomBar = &Make<panels::TAtomToolBar>(Owner(), Bar::Atoms, *m_handler.EditHandler().Interface, *this);
    m_atomBar->HelpContext = Topic::AtomBar;
    m_atomBar->LoadAtoms();
    m_atomBar->CheckTool(m_atomBar->AddElement(molecule::TElementCollection::IndexOf(chemobjects::CurrentElement)),
                         true);
    m_atomProps =
        &InsertAlternatives<panels::TAtomPropsToolbar>(*m_atomBar, MolCommand::EditLabel, Bar::AtomProperties);
    for (const int resource : {Bar::Charges, Bar::RGroups})
        InsertAlternatives(*m_atomBar, MolCommand::EditLabel, resource);

    m_templateBar = &Make<panels::TTemplateToolBar>(Owner(), TBarOrientation::Right, Bar::Templates);
    m_templateBar->HelpContext = Topic::TemplateBar;
    m_templateBar->LoadRadicalButtons();

    for (TControl* bar : ToolBars())
        ToEditor(ifcArrangeChild, bar);
}

void TMolInterface::BuildMenus()
{
    m_tablesMenu = LoadMenuResource({}, TablesMenu);
    m_toolsMenu = LoadMenuResource({}, ToolsMenu)->Remove(0);
    TMenuItem& tools = *m_toolsMenu;

    AppendSeparator(tools);
    if (ToEditor(ifcIsAvailable, CM_NAME_FROM_STRUCTURE))
        AppendItem(tools, CM_NAME_FROM_STRUCTURE, "Generate &Name from Structure\tCtrl+Shift+I");
    if (ToEditor(ifcIsAvailable, CM_STRUCTURE_FROM_NAME))
        AppendItem(tools, CM_STRUCTURE_FROM_NAME, "&Generate Structure from Name...\tCtrl+Shift+G");
    AppendSeparator(tools);
    if (ToEditor(ifcIsAvailable, CM_SMILES_FROM_STRUCTURE)) {
        AppendItem(tools, CM_SMILES_FROM_STRUCTURE, "Generate SM&ILES Notation");
        AppendItem(tools, CM_STRUCTURE_FROM_SMILES, "Generate Structure from S&MILES");
    }
    AppendSeparator(tools);
    MenuAppendItem(&tools, MF_POPUP, BuildCalculateMenu(), "Calc&ulate");
    TidySeparators(&tools);
}

void TMolInterface::BuildProgressControls()
{
    m_progressField = &Make<TCommentControl>(&m_statusLine, &m_statusLine, " ");
    m_progressField->SetTextColor(RGB(0, 0, 255));
    auto& cancel =
        Make<controls::TSLColorTextButton>(&m_statusLine, &m_statusLine, "CANCEL", MolCommand::CancelOperation);
    cancel.SetColors(RGB(255, 0, 0), RGB(128, 0, 0));
    m_cancelButton = &cancel;
}

void TMolInterface::RemoveCommand(int command)
{
    m_mainBar->RemoveTool(command);
    m_templateBar->RemoveTool(command);
    MenuDeleteItem(m_toolsMenu.get(), command);
    MenuDeleteItem(m_tablesMenu.get(), command);
}

void TMolInterface::AddMenuItems(TMenuItem& menuBar)
{
    TMenuItem& templates = menuBar.Item(MenuPosition::Templates);
    for (const auto& item : m_tablesMenu->Items())
        templates.Add(TQorMenuItem::CreateCopy(*item));
    TidySeparators(&templates);
    menuBar.Insert(MenuPosition::Templates, TQorMenuItem::CreateCopy(*m_toolsMenu));
}

} // namespace qor::shell
