#pragma once

#include "controls/pickers/PenCombos.h"
#include "controls/pickers/Previews.h"
#include "drawmode/panels/ArrowButton.h"
#include "drawmode/panels/StylePage.h"
#include "drawmode/panels/ValueEdits.h"

namespace qor::drawmode {

/// The body and the four heads, which both arrow pages have.
class TArrowPage : public TStylePage<graphics::TGrArrowInfo>
{
public:
    void SelectionChanged(int id) override;
    void ControlClicked(int id) override;

protected:
    TArrowPage(gui::TControl* panel, gui::TControl* pages, const TRecord& arrow, int bodyId, bool mixed);

    void ReadValues() override;
    /// Moves block heads to the first line and gives them the double body that they need; then shows body and heads.
    void ShowShape(bool visible);

private:
    void TakeBody();

    controls::TArrowBodyCombo& m_body;
    /// By slot.
    std::vector<TArrowBtn*> m_heads;
};

class TArrowStylePage : public TArrowPage
{
public:
    TArrowStylePage(gui::TControl* panel, gui::TControl* pages, const TRecord& arrow);

    void ShowValues() override;
    void SelectionChanged(int id) override;
    void ControlClicked(int id) override;
    void ValueChanged(int id) override;

    /// The expanded page also offers the body and the single heads.
    void SetExpanded(bool expanded);

private:
    void ReadValues() override;
    void ShowSize();

    bool m_expanded = false;
    TArrowBtn& m_presets;
    controls::TPanelSysButton& m_toggle;
    controls::THeadsSizeControl& m_size;
    TIntEditControl& m_width;
    TIntEditControl& m_height;
};

class TArrowStylePanel : public TOnePagePanel<TArrowStylePage>
{
public:
    TArrowStylePanel(gui::TComponent* owner, const TRecord& arrow, document::TGraphInterface* host);
};

class TArrowMixStylePage : public TArrowPage
{
public:
    TArrowMixStylePage(gui::TControl* panel, gui::TControl* pages, const TRecord& arrow);

    void ShowValues() override;

private:
    void ReadValues() override;

    TDrPnlMixValueEdit& m_width;
    TDrPnlMixValueEdit& m_height;
};

} // namespace qor::drawmode
