#include "panels/atombar/AtomToolBar.h"

#include "chemobjects/styles/Preferences.h"
#include "controls/MainWindow.h"
#include "controls/toolbars/MultipleCheckButton.h"
#include "document/editing/GraphInterface.h"
#include "document/editing/InterfaceCodes.h"
#include "editor/structure/MolCommands.h"
#include "editor/structure/MolInterfaceCodes.h"
#include "lib/core/AppSettings.h"
#include "lib/core/Exceptions.h"
#include "lib/core/Strings.h"
#include "lib/window/WindowHelpers.h"
#include "panels/Questions.h"
#include "panels/atombar/ElementImage.h"
#include "panels/files/PrivateFiles.h"
#include "panels/res/Panels.rh"
#include "platform/gui/MessageQueue.h"

#include <algorithm>

namespace qor::panels {

using namespace controls;
using namespace gui;
using namespace window;
using editor::MolCommand::AtomButtons;
using editor::MolCommand::PeriodicTable;
using molecule::TElementCollection;

namespace {

constexpr std::array FixedSymbols{"C", "H", "N", "O", "P", "S", "Cl", "Br"};
constexpr int FirstUserCommand = AtomButtons.First + FixedSymbols.size();
constexpr int ElementSpacerCommand = AtomButtons.First - 1, QuerySpacerCommand = AtomButtons.Last + 1;
constexpr int SpacerSize = 8;
constexpr int ElementGroup = 2;
constexpr int QueryAtomsBar = 193, QueryBondsBar = 194;
constexpr std::string_view AtomsKey = "Atoms";

void RelayoutMainWindow()
{
    PostMessage(ControlHandle(ApplicationMainWindow()), WM_REDOCK);
}

} // namespace

TTextGroupButton::TTextGroupButton(TToolbar& owner, int commandId, int elementIndex)
    : TGroupButton(owner, commandId, nullptr, "", ElementGroup)
{
    SetElement(elementIndex);
    SetImageSize(Image()->Size());
}

void TTextGroupButton::SetElement(int elementIndex)
{
    const molecule::TElement& element = TElementCollection::All()[elementIndex];
    m_elementIndex = elementIndex;
    SetImage(ElementImage(element));
    SetHelpText(std::string(element.Name));
}

TAtomToolBar::TAtomToolBar(TComponent* owner, const system::TResourceId& resource, document::TGraphInterface& editor,
                           document::TGraphInterface& structureMode, TBarOrientation orientation)
    : TGraphToolBar(owner, orientation, resource), m_editor(editor), m_structureMode(structureMode),
      m_nextCommand(AtomButtons.First), m_nextReplaced(FirstUserCommand)
{
    InsertToolAfter(PeriodicTable, std::make_unique<TCommandSpacer>(*this, SpacerSize, ElementSpacerCommand));
    ShowQueryButtons();
    for (const char* symbol : FixedSymbols)
        AddElement(molecule::ElementIndexOfSymbol(symbol));
}

const THandlerTable& TAtomToolBar::Handlers() const
{
    static const THandlerTable table{TGraphToolBar::Handlers(), {{WM_LBUTTONDBLCLK, &TAtomToolBar::OnDoubleClick}}};
    return table;
}

void TAtomToolBar::FillWindowClass(WNDCLASS& windowClass)
{
    TGraphToolBar::FillWindowClass(windowClass);
    windowClass.Style |= CS_DBLCLKS;
}

TTool* TAtomToolBar::InsertQueryButton(int resource)
{
    try {
        return InsertToolAfter(PeriodicTable, std::make_unique<TMultipleCheckButton>(*this, resource));
    } catch (const core::EFail&) {
        return nullptr;
    }
}

void TAtomToolBar::ShowQueryButtons()
{
    if (!chemobjects::MolPref.QueryFeaturesEnabled() || FindTool(QuerySpacerCommand))
        return;
    m_queryBonds = InsertQueryButton(QueryBondsBar);
    m_queryAtoms = InsertQueryButton(QueryAtomsBar);
    InsertToolAfter(PeriodicTable, std::make_unique<TCommandSpacer>(*this, SpacerSize, QuerySpacerCommand));
}

void TAtomToolBar::HideQueryButtons()
{
    if (chemobjects::MolPref.QueryFeaturesEnabled())
        return;
    RemoveToolObject(std::exchange(m_queryAtoms, nullptr));
    RemoveToolObject(std::exchange(m_queryBonds, nullptr));
    RemoveTool(QuerySpacerCommand);
}

TTextGroupButton* TAtomToolBar::ElementButton(int commandId) const
{
    return AtomButtons.Contains(commandId) ? dynamic_cast<TTextGroupButton*>(FindTool(commandId)) : nullptr;
}

std::vector<TTextGroupButton*> TAtomToolBar::ElementButtons() const
{
    std::vector<TTextGroupButton*> buttons;
    for (const auto& tool : Tools())
        if (auto* button = dynamic_cast<TTextGroupButton*>(tool.get()))
            buttons.push_back(button);
    return buttons;
}

int TAtomToolBar::AddElement(int elementIndex)
{
    if (!TElementCollection::At(elementIndex))
        return 0;
    if (const int existing = ElementToCommand(elementIndex))
        return existing;

    if (AtomButtons.Contains(m_nextCommand)) {
        InsertToolAfter(m_nextCommand - 1, std::make_unique<TTextGroupButton>(*this, m_nextCommand, elementIndex));
        RelayoutMainWindow();
        return m_nextCommand++;
    }
    if (TTextGroupButton* oldest = ElementButton(m_nextReplaced))
        oldest->SetElement(elementIndex);
    return std::exchange(m_nextReplaced, m_nextReplaced == AtomButtons.Last ? FirstUserCommand : m_nextReplaced + 1);
}

int TAtomToolBar::CommandToElement(int commandId) const
{
    const TTextGroupButton* button = ElementButton(commandId);
    return button ? button->ElementIndex() : NoElementIndex;
}

int TAtomToolBar::ElementToCommand(int elementIndex) const
{
    for (const TTextGroupButton* button : ElementButtons())
        if (button->ElementIndex() == elementIndex)
            return button->CommandId();
    return 0;
}

void TAtomToolBar::ReleaseAll()
{
    for (TTextGroupButton* button : ElementButtons())
        button->SetChecked(false);
}

void TAtomToolBar::ShowBar()
{
    m_editor.HandleCommand(document::ifcShowWindow, static_cast<TControl*>(this), {});
}

void TAtomToolBar::HideBar()
{
    m_editor.HandleCommand(document::ifcHideWindow, static_cast<TControl*>(this), {});
}

void TAtomToolBar::LoadAtoms()
{
    const std::string symbols = core::ReadSettingString(StructureSettings, AtomsKey, "");
    std::string symbol;
    for (int position = 1; core::NextWord(symbols, position, ",", symbol);)
        AddElement(TElementCollection::IndexOf(TElementCollection::FindBySymbol(core::TrimView(symbol))));
}

void TAtomToolBar::SaveAtoms() const
{
    std::string symbols;
    for (const TTextGroupButton* button : ElementButtons())
        symbols.append(symbols.empty() ? "" : ",").append(TElementCollection::At(button->ElementIndex())->Symbol);
    core::WriteSettingString(StructureSettings, AtomsKey, symbols);
}

void TAtomToolBar::OnDoubleClick()
{
    const bool hasUserButtons =
        m_nextCommand > FirstUserCommand || m_structureMode.HandleCommand(editor::micHasAtomProperties, {}, {});
    if (hasUserButtons && AskYesNo({}, IDS_ATOM_BAR, IDS_REMOVE_ATOM_BUTTONS, {}))
        RemoveUserButtons();
    SaveAtoms();
}

void TAtomToolBar::RemoveUserButtons()
{
    const bool losesCurrentElement = std::ranges::any_of(ElementButtons(), [](const TTextGroupButton* button) {
        return button->Down() && button->CommandId() >= FirstUserCommand;
    });
    RemoveToolRange(FirstUserCommand, m_nextCommand - FirstUserCommand);
    m_nextCommand = m_nextReplaced = FirstUserCommand;
    RelayoutMainWindow();
    m_structureMode.HandleCommand(editor::micClearAtomProperties, {}, {});
    if (losesCurrentElement)
        PostMessage(CommandWindow(), WM_COMMAND, editor::MolCommand::CarbonButton);
}

} // namespace qor::panels
