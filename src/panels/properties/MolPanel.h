#pragma once

#include "chemobjects/panel/PanelActor.h"
#include "controls/panels/GrPanel.h"

namespace qor::controls {
class TBigComboBox;
class TGrSubDlgControl;
} // namespace qor::controls

namespace qor::document {
class TGraphInterface;
}

namespace qor::panels {

class TAtomStylePage;
class TBondStylePage;
class TMolStylePage;

/// The Properties panel of structure mode. It edits the actor, and sends the interface the codes of `PnlHandler.h`.
class TMolPanel : public controls::TGrPanel
{
public:
    TMolPanel(gui::TComponent* owner, chemobjects::TPanelActor& actor, document::TGraphInterface& interface);

    void ShowPage();
    void StorePage();
    /// These three change to a page and show its values.
    void ShowAtom();
    void ShowBond(chemobjects::TBondKind kind);
    void ShowCommon();
    void RefreshValueBox();

    /// Runs when the panel ends, whoever ends it.
    std::function<void()> OnEnd;

    std::string StyleName() const;
    void ShowStyleName(std::string_view name);

    void SetupControls() override;
    void ControlClicked(int id) override;
    void SelectionChanged(int id) override;
    void Dispatch(gui::TMessage& message) override;

protected:
    void BeforeDestruction() override;

private:
    TMolStylePage& ActivePage() const;
    /// Saves, deletes or loads the style that the box names.
    void SendStyleName(int code);
    void FillStyleBox(bool keepText);

    document::TGraphInterface& m_interface;
    controls::TBigComboBox& m_styleBox;
    controls::TGrSubDlgControl& m_pages;
    TMolStylePage& m_common;
    TAtomStylePage& m_atom;
    TBondStylePage& m_bond;
};

} // namespace qor::panels
