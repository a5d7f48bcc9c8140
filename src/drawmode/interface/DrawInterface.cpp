// The codes that reach the interface of drawing mode.

#include "drawmode/interface/DrawInterface.h"

#include "appbase/BaseMainWindow.h"
#include "controls/MainWindow.h"
#include "controls/lines/LineToolBar.h"
#include "controls/toolbars/GraphToolBar.h"
#include "drawmode/interface/FontCombos.h"
#include "drawmode/interface/ObjectMenuItem.h"
#include "drawmode/res/DrawMode.rh"
#include "editor/InterfaceRequests.h"
#include "exchange/ole/DrawOleObject.h"
#include "platform/gui/Menus.h"

namespace qor::drawmode {

using namespace controls;
using namespace document;
using namespace editor;
using namespace graphics;
using namespace gui;

namespace {

/// The command help of the editor's own menus and of the conversions in the Tools menu.
constexpr int EditorHelp = 2010, ToolsMenuHelp = 3001;

/// What the palette line asks for.
namespace PaletteRequest {
constexpr int LineColour = 1, FillColour = 2, NoLine = 5, NoFill = 6;
}

TComponent* OwnerOfEditorInterface(const TDrawHandler& handler)
{
    if (!handler.EditHandler().Interface)
        throw core::EFail("The editor has no interface");
    return handler.EditHandler().Interface->Owner();
}

} // namespace

TDrawInterface::TDrawInterface(TDrawHandler& handler)
    : TGraphInterface(OwnerOfEditorInterface(handler)), m_handler(handler)
{
    HelpContext = TOPIC_DRAW_MODE;
    BuildControlLine();
    BuildToolBar();
    BuildMenus();
    for (TControl* band : std::initializer_list<TControl*>{m_line, m_toolBar}) {
        ToEditor(ifcArrangeChild, band);
        ToEditor(ifcHideWindow, band);
    }
}

TDrawInterface::~TDrawInterface()
{
    m_toolBar->Free();
    m_line->Free();
}

bool TDrawInterface::ToEditor(int code, TArg first, TArg second) const
{
    return m_handler.EditHandler().SendInterfaceCommand(code, first, second);
}

bool TDrawInterface::HandleCommand(int code, TArg first, TArg second)
{
    switch (code) {
    case ifcCheckCommand:
        CheckCommand(first.Int(), second.Bool());
        break;
    case ifcEnableCommand:
        EnableCommand(first.Int(), second.Bool());
        break;
    case ifcDrawModeActivated:
        Activate();
        break;
    case ifcDrawModeDeactivated:
        Deactivate();
        break;
    case ifcAddMenuItems:
        AddMenuItems(*first.As<TMenuItem>());
        break;
    case ifcMenuOpened:
        if (first.Int() == MenuPosition::Edit)
            ShowObjectVerbs(m_handler.SelectedOleObject());
        break;
    case ifcRebuildObjectItem:
        ShowObjectVerbs(m_handler.SelectedOleObject());
        break;
    case ifcObjectRequest:
        return ApplyPaletteColour(first.Int(), static_cast<COLORREF>(second.Param()));
    case ifcShowNodeControls:
    case ifcShowObjectControls:
    case ifcShowTextControls:
        SetLineLayout(code);
        break;
    case ifcUseTextAccelerators:
        return ToEditor(ifcSetAccelerators, LoadAccelerators({}, IDA_TYPING));
    case ifcUseNormalAccelerators:
        return ToEditor(ifcSetAccelerators, LoadAccelerators({}, IDA_DRAW_MODE));
    default:
        if (const auto answer = m_stylePanels.HandleCommand(code, first, second))
            return *answer;
        return HandleFontCode(code, second);
    }
    return true;
}

// Activation

void TDrawInterface::Activate()
{
    for (TControl* band : std::initializer_list<TControl*>{m_line, m_toolBar})
        ToEditor(ifcShowWindow, band);
    m_stylePanels.ShowAll(true);
    HandleCommand(ifcUseNormalAccelerators, {}, {});
    DeclareHelp();
    ToEditor(ifcSetMenuId, DrawModeCommand);
    // Structure mode shares the button of the delete tool.
    CheckCommand(ToolCommand::DeleteTool, false);
    CheckCommand(m_handler.CurrentCommandId(), true);
}

void TDrawInterface::Deactivate()
{
    m_stylePanels.CancelUpdateFrom();
    m_stylePanels.ShowAll(false);
    for (TControl* band : std::initializer_list<TControl*>{m_line, m_toolBar})
        ToEditor(ifcHideWindow, band);
    CheckCommand(ToolCommand::DeleteTool, false);
    ShowObjectVerbs(nullptr);
}

void TDrawInterface::DeclareHelp() const
{
    struct TTopic
    {
        int FirstCommand;
        int LastCommand;
        int Topic;
    };
    static constexpr TTopic RecentFiles{1026, 1035, 113}, OpenDocuments{617, 626, 116};

    ToEditor(ifcSetCommandHelp, {}, IDH_DRAW_MODE);
    ToEditor(ifcAddCommandHelp, {}, EditorHelp);
    ToEditor(ifcAddCommandHelp, {}, ToolsMenuHelp);
    for (const auto& [first, last, topic] : {RecentFiles, OpenDocuments})
        ToEditor(ifcAddHelpRange, first | last << 16, topic);
    if (auto* mainWindow = dynamic_cast<appbase::TBaseMainWindow*>(ApplicationMainWindow()))
        mainWindow->MenuHelpContext = TOPIC_DRAW_MENUS;
}

// Command states

/// Also those that are off the line, which must come back with the right states.
std::array<TSLToolBarControl*, 4> TDrawInterface::LineTools() const
{
    return {m_modeTools, m_objectTools, m_nodeTools, m_textTools};
}

void TDrawInterface::CheckCommand(int command, bool checked)
{
    if (command == DrawCommand::Group)
        ShowGroupCaption(checked);
    else if (TMenuItem* item = m_menus->FindCommand(command))
        item->Checked = checked;
    ToEditor(ifcCheckCommand, command, checked);
    for (TSLToolBarControl* tools : LineTools())
        tools->SetChecked(command, checked);
    m_toolBar->CheckTool(command, checked);
}

void TDrawInterface::EnableCommand(int command, bool enabled)
{
    if (TMenuItem* item = m_menus->FindCommand(command))
        item->Enabled = enabled;
    ToEditor(ifcEnableCommand, command, enabled);
    for (TSLToolBarControl* tools : LineTools())
        tools->SetEnabled(command, enabled);
    m_toolBar->EnableTool(command, enabled);
}

void TDrawInterface::ShowObjectVerbs(const TGraphObject* object) const
{
    TMenuItem* menuBar = nullptr;
    if (ToEditor(ifcGetFrameMenu, &menuBar) && menuBar && menuBar->Count() > MenuPosition::Edit)
        RebuildObjectItem(menuBar->Item(MenuPosition::Edit), object);
}

void TDrawInterface::ShowGroupCaption(bool isGroup)
{
    TMenuItem* menuBar = nullptr;
    ToEditor(ifcGetFrameMenu, &menuBar);
    for (const TMenuItem* menu : {menuBar, m_menus.get()})
        if (TMenuItem* item = menu ? menu->FindCommand(DrawCommand::Group) : nullptr)
            item->Caption = core::LoadStringRes(isGroup ? IDS_UNGROUP : IDS_GROUP);
}

// Styles

bool TDrawInterface::HandleFontCode(int code, TArg argument)
{
    TGrFontInfo font = MixedFontInfo;
    switch (code) {
    case ifcApplyFontFace:
        if (!argument.Bool())
            return false;
        font.Face = argument.As<const char>();
        m_handler.ApplyStyleRecord(font);
        break;
    case ifcApplyFontSize:
        font.Size = argument.Int();
        m_handler.ApplyStyleRecord(font);
        break;
    case ifcShowFontFace:
        m_faceCombo->SetFaceName(argument.Bool() ? argument.As<const char>() : "");
        break;
    case ifcShowFontSize:
        m_sizeCombo->SetSize(argument.Int());
        break;
    case ifcEnableFontCombos:
        m_faceCombo->Combo.SetEnabled(argument.Bool());
        m_sizeCombo->Combo.SetEnabled(argument.Bool());
        break;
    default:
        return false;
    }
    return true;
}

bool TDrawInterface::ApplyPaletteColour(int request, COLORREF colour)
{
    switch (request) {
    case PaletteRequest::LineColour:
        m_handler.SetPenColour(colour);
        break;
    case PaletteRequest::FillColour:
        m_handler.SetFillColour(colour);
        break;
    case PaletteRequest::NoLine:
        m_handler.RemovePen();
        break;
    case PaletteRequest::NoFill:
        m_handler.RemoveFill();
        break;
    default:
        return false;
    }
    return true;
}

} // namespace qor::drawmode
