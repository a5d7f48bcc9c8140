#pragma once

#include "editor/structure/handler/MolHandler.h"
#include "panels/styles/PnlHandler.h"
#include "platform/gui/Keyboard.h"
#include "shell/editor/ExtLibObject.h"
#include "shell/editor/FormulaLine.h"

namespace qor::gui {
class TMenuItem;
}

namespace qor::controls {
class TGraphToolBar;
class TSLTextButton;
} // namespace qor::controls

namespace qor::panels {
class TAtomPropsToolbar;
class TAtomToolBar;
class TTemplateToolBar;
} // namespace qor::panels

namespace qor::shell {

/// The user interface of structure mode: its three tool bars, its menus and keys, and its fields of the status line.
/// It knows which companion libraries are installed and leaves out the commands of the others.
class TMolInterface : public document::TGraphInterface
{
public:
    /// Throws `EFail` when the editor has no interface.
    explicit TMolInterface(editor::TMolHandler& handler);
    ~TMolInterface() override;

    bool HandleCommand(int code, document::TInterfaceArg first, document::TInterfaceArg second) override;

    /// Ends the tool in use and lets the user place the structure, which was made for the current picture. In template
    /// mode it fits itself to what it is over.
    void StartTemplatePlacing(std::unique_ptr<chemobjects::TEdMol> structure, bool templateMode);
    void UpdateCommandStates();
    /// Whether the user has pressed the Cancel button or Ctrl+Break since the last call.
    bool CancelRequested() const;

private:
    using TArg = document::TInterfaceArg;

    /// Which of the companion libraries lie in the program's folder.
    struct TCompanions
    {
        bool Tautomers = false;
        bool Optimizer = false;
        bool Dictionary = false;
        bool Labels = false;
    };

    bool ToEditor(int code, TArg first = {}, TArg second = {}) const;
    std::array<controls::TGraphToolBar*, 3> ToolBars() const;
    bool IsAvailable(int command) const;
    TExtLibObject* CalculatorOf(int command) const;

    void BuildToolBars();
    void BuildMenus();
    void BuildProgressControls();
    void RemoveCommand(int command);
    void AddMenuItems(gui::TMenuItem& menuBar);

    void Activate();
    void Deactivate();
    void DeclareHelp() const;
    void ReleaseTools(editor::TMolToolBar bar);
    void EnableTools(std::initializer_list<int> commands, bool enabled) const;
    bool HandleCanvasRequest(int kind, TArg argument);
    /// The codes of the element and radical bars; false for any other.
    bool HandlePickerCode(int code, TArg first, TArg second);
    void PlacePressedRadical();
    void FollowPrivateFolder();
    void EndTemplatePlacing();
    void PlaceMoleculeOfBlock(system::HGLOBAL block);
    void SetLongOperation(bool running);

    editor::TMolHandler& m_handler;
    controls::TStatusLine& m_statusLine;
    const TCompanions m_companions;
    const std::unique_ptr<TExtLibObject> m_boilingPoint;
    const std::unique_ptr<TExtLibObject> m_substituentConstants;
    panels::TPnlHandler m_panelController{m_handler};

    std::unique_ptr<gui::TMenuItem> m_toolsMenu;
    std::unique_ptr<gui::TMenuItem> m_tablesMenu;
    controls::TGraphToolBar* m_mainBar = nullptr;
    panels::TAtomToolBar* m_atomBar = nullptr;
    panels::TTemplateToolBar* m_templateBar = nullptr;
    panels::TAtomPropsToolbar* m_atomProps = nullptr; ///< a tool of the element bar
    int m_placedRadical = 0;                          ///< its identifier, or 0
    TFormulaLine m_formulaLine;
    /// Both are null without the 3D optimiser.
    controls::TSLTextButton* m_cancelButton = nullptr;
    controls::TCommentControl* m_progressField = nullptr;
};

/// The interface of the editor's structure mode; null while there is none.
TMolInterface* StructureInterface();

/// Gives structure mode this interface and its companion libraries. The view preferences must have been loaded.
void InstallStructureInterface();

} // namespace qor::shell
