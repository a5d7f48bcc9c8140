#pragma once

#include "drawmode/panels/DrawPanel.h"
#include "drawmode/styles/StyleCollection.h"

namespace qor::drawmode {

class TDrStyleListBox;
class TDrStyleListMask;

/// The style organizer: it lists the named styles, and applies, renames and deletes them.
class TDrawStylePanel : public TBaseDrawPanel
{
public:
    TDrawStylePanel(gui::TComponent* owner, TDrStyleCollection& styles, document::TGraphInterface* host);

    void SetupControls() override { Refresh(); }
    void PreparePort() override { controls::UseDialogFont(Port); }
    void ControlClicked(int id) override;
    void SelectionChanged(int /*id*/) override { UpdateButtons(); }

    /// Lists the styles anew.
    void Refresh();

private:
    void UpdateButtons();
    TDrStyleGroup* SelectedGroup() const;
    bool Rename(TDrStyleGroup& group);
    bool Delete(const TDrStyleGroup& group);

    TDrStyleCollection& m_styles;
    TDrStyleListMask& m_filter;
    TDrStyleListBox& m_list;
};

} // namespace qor::drawmode
