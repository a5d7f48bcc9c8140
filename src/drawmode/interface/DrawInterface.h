#pragma once

#include "drawmode/interface/StylePanels.h"

namespace qor::gui {
class TMenuItem;
}

namespace qor::controls {
class TControlLine;
class TGraphToolBar;
class TSLControl;
class TSLToolBarControl;
} // namespace qor::controls

namespace qor::drawmode {

class TSLFontListCombo;
class TSLFontSizeCombo;

/// The user interface of drawing mode: its tool bar, its control line, its menus, its keys and its panels.
class TDrawInterface : public document::TGraphInterface
{
public:
    /// Throws `EFail` when the editor has no interface.
    explicit TDrawInterface(TDrawHandler& handler);
    ~TDrawInterface() override;

    bool HandleCommand(int code, document::TInterfaceArg first, document::TInterfaceArg second) override;

private:
    using TArg = document::TInterfaceArg;

    bool ToEditor(int code, TArg first = {}, TArg second = {}) const;

    void BuildToolBar();
    void BuildControlLine();
    void BuildMenus();
    void AddMenuItems(gui::TMenuItem& menuBar) const;

    void Activate();
    void Deactivate();
    void DeclareHelp() const;
    std::vector<controls::TSLControl*> ControlsOf(int layout) const;
    void SetLineLayout(int layout);

    std::array<controls::TSLToolBarControl*, 4> LineTools() const;
    void CheckCommand(int command, bool checked);
    void EnableCommand(int command, bool enabled);
    void ShowObjectVerbs(const graphics::TGraphObject* object) const;
    void ShowGroupCaption(bool isGroup);

    bool HandleFontCode(int code, TArg argument);
    bool ApplyPaletteColour(int request, gui::COLORREF colour);

    TDrawHandler& m_handler;
    TStylePanels m_stylePanels{m_handler, *this};
    /// It follows the states of the commands, so that its copies in a new menu bar have them.
    std::unique_ptr<gui::TMenuItem> m_menus;
    controls::TGraphToolBar* m_toolBar = nullptr;
    controls::TControlLine* m_line = nullptr;
    controls::TSLToolBarControl* m_modeTools = nullptr;
    controls::TSLToolBarControl* m_objectTools = nullptr;
    controls::TSLToolBarControl* m_nodeTools = nullptr;
    controls::TSLToolBarControl* m_textTools = nullptr;
    TSLFontListCombo* m_faceCombo = nullptr;
    TSLFontSizeCombo* m_sizeCombo = nullptr;
    /// The code that asked for what the line shows after the mode tools.
    int m_lineLayout = editor::ifcShowObjectControls;
};

} // namespace qor::drawmode
