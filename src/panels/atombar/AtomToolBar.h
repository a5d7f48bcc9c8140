#pragma once

#include "controls/toolbars/GraphToolBar.h"

namespace qor::document {
class TGraphInterface;
}

namespace qor::panels {

/// What `TAtomToolBar::CommandToElement` answers for a command that is no element button's.
inline constexpr int NoElementIndex = 10000;

/// Shows the symbol of an element of the table.
class TTextGroupButton : public controls::TGroupButton
{
public:
    TTextGroupButton(controls::TToolbar& owner, int commandId, int elementIndex);

    int ElementIndex() const { return m_elementIndex; }
    void SetElement(int elementIndex);

private:
    int m_elementIndex = 0;
};

/// A gap that tools can be inserted after.
class TCommandSpacer : public controls::TToolSpacer
{
public:
    TCommandSpacer(controls::TToolbar& owner, int size, int commandId)
        : TToolSpacer(owner, size), m_commandId(commandId)
    {}

    int CommandId() const override { return m_commandId; }
    bool AnswersTo(int commandId) override { return commandId == m_commandId; }

private:
    int m_commandId = 0;
};

/// The bar that gives the element of new atoms: eight fixed elements, and the last four that were chosen elsewhere.
class TAtomToolBar : public controls::TGraphToolBar
{
public:
    /// Both interfaces must outlive the bar's use.
    TAtomToolBar(gui::TComponent* owner, const system::TResourceId& resource, document::TGraphInterface& editor,
                 document::TGraphInterface& structureMode,
                 controls::TBarOrientation orientation = controls::TBarOrientation::Left);

    const window::THandlerTable& Handlers() const override;
    std::string WindowClassName() const override { return "QorAtomBar"; }
    void FillWindowClass(gui::WNDCLASS& windowClass) override;

    /// Each acts only when that agrees with the structure preferences.
    void ShowQueryButtons();
    void HideQueryButtons();
    /// Null while they are hidden.
    controls::TTool* QueryAtomButton() const { return m_queryAtoms; }
    controls::TTool* QueryBondButton() const { return m_queryBonds; }

    /// Answers the command of the element's button, which replaces the oldest user button once there are four;
    /// 0 for an index outside the element table.
    int AddElement(int elementIndex);
    int CommandToElement(int commandId) const;
    /// 0 when the element has no button.
    int ElementToCommand(int elementIndex) const;
    void ReleaseAll();

    void ShowBar();
    void HideBar();

    void LoadAtoms();
    void SaveAtoms() const;

private:
    std::vector<TTextGroupButton*> ElementButtons() const;
    TTextGroupButton* ElementButton(int commandId) const;
    controls::TTool* InsertQueryButton(int resource);
    void OnDoubleClick();
    void RemoveUserButtons();

    document::TGraphInterface& m_editor;
    document::TGraphInterface& m_structureMode;
    int m_nextCommand = 0;
    int m_nextReplaced = 0; ///< the command of the oldest user button
    controls::TTool* m_queryAtoms = nullptr;
    controls::TTool* m_queryBonds = nullptr;
};

} // namespace qor::panels
