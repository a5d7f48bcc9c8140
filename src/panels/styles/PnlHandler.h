#pragma once

#include "chemobjects/panel/PanelActor.h"
#include "document/editing/GraphInterface.h"
#include "panels/styles/PnlStyler.h"

namespace qor::editor {
class TMolHandler;
}

namespace qor::panels {

class TMolPanel;

// The codes with which the Properties panel reaches its controller, through the interface of structure mode.
inline constexpr int pncApply = 37;
inline constexpr int pncUpdateFrom = 38;
inline constexpr int pncSetDefault = 1016;
inline constexpr int pncRestoreDefault = 1017;
inline constexpr int pncFillStyleNames = 1024; ///< keep text, combo box (TOWLComboBox*)
inline constexpr int pncSaveStyle = 1025;      ///< -, name (const char*); so are the next two
inline constexpr int pncDeleteStyle = 1026;
inline constexpr int pncLoadStyle = 1027;

/// Carries the values of the Properties panel to and from the drawing, the editor's current styles and the libraries.
class TPnlHandler : public core::TBaseObject
{
public:
    /// Makes the user's default style the current one.
    explicit TPnlHandler(editor::TMolHandler& handler);
    ~TPnlHandler() override;

    chemobjects::TPanelActor Actor;
    TPnlStyler Styler{*this};

    /// Nothing for a code that is not the controller's.
    std::optional<bool> HandleCode(int code, document::TInterfaceArg first, document::TInterfaceArg second);

    // The panel

    /// Hides it while structure mode is not active.
    void SetModeActive(bool active);
    void UpdateCommandState() const;

    // Between the actor and the editor's current styles
    void ResetFromCurrent();
    void SetAsDefault();
    /// These two also take the style's name along.
    void SetDefault();
    void RestoreDefault();
    /// Keeps changed current styles for the next run.
    void AutoSave();

    // Between the actor and the drawing
    void CollectSelection();
    /// Does nothing for null.
    void TakeFromStructure(const chemobjects::TEdMol* structure);
    void ApplyClicked();
    void UpdateFromClicked();

private:
    void ShowPanel();
    void TogglePanel();
    void PanelClosing();
    void RememberComboText();
    /// The actor's values and the name of their style.
    void RefreshPanel() const;
    void ShowSelectionProperties();
    bool LoadStyle(std::string_view name);

    void CollectStructure(const chemobjects::TEdMol& structure);
    void Collect(const auto& atoms, const auto& bonds, const chemobjects::TEdBond* typical);
    void ApplyToSelection();
    void ScaleSelectionToBondLength();

    editor::TMolHandler& m_handler;
    TMolPanel* m_panel = nullptr;
};

} // namespace qor::panels
