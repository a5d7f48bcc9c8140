#pragma once

#include "chemobjects/panel/PanelActor.h"
#include "controls/panels/Pages.h"
#include "controls/pickers/ToolsControl.h"

namespace qor::panels {

class TLengthField;

/// A page of the Properties panel. The actor follows every change of its controls at once.
class TMolStylePage : public controls::TGrPanelSubDlg
{
public:
    /// Also brings the lengths into the user's unit.
    void ShowValues() final;
    void StoreValues();
    void UnitsChanged();

    void Activated() override { ShowValues(); }
    void SelectionChanged(int id) override;
    void ControlClicked(int /*id*/) override { StoreValues(); }
    void Dispatch(gui::TMessage& message) override;

protected:
    TMolStylePage(gui::TControl* panel, gui::TControl* pages, int dialog, chemobjects::TPanelActor& actor)
        : TGrPanelSubDlg(panel, pages, dialog), m_actor(actor)
    {}

    virtual void Show() = 0;
    virtual void Store() = 0;
    virtual std::vector<TLengthField*> Lengths() = 0;

    /// With its label.
    void ShowItem(int id, bool shown);

    chemobjects::TPanelActor& m_actor;

private:
    bool m_shown = false;
    bool m_busy = false;
};

/// Chooses among the seven label parts or bond kinds: a click chooses one, a click with Shift adds or removes it.
class TPartSelector : public controls::TToolsControl
{
public:
    TPartSelector(TMolStylePage* page, int id, const system::TResourceId& toolBar);

    unsigned Parts() const { return m_parts; }
    /// The index of the only chosen part.
    std::optional<int> SinglePart() const;
    /// None means all. The page then shows their values.
    void SetParts(unsigned parts);

    void InitWindow() override;
    void ToolClicked(int command) override;

private:
    void CheckTools();

    TMolStylePage& m_page;
    unsigned m_parts = 1;
};

} // namespace qor::panels
