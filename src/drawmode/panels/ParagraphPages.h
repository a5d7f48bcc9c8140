#pragma once

#include "controls/pickers/ToolsControl.h"
#include "drawmode/panels/StylePage.h"
#include "drawmode/panels/ValueEdits.h"

namespace qor::drawmode {

/// The tools for the justification. A choice reaches the parent's `ControlClicked`.
class TParStyleControl : public controls::TToolsControl
{
public:
    using TToolsControl::TToolsControl;

    void SetValue(graphics::TParAlignment value);
    graphics::TParAlignment GetValue() const { return m_value; }
    void ToolClicked(int command) override;

private:
    graphics::TParAlignment m_value = graphics::TParAlignment::Mixed;
};

class TLineSpacingControl : public window::TOWLComboBox
{
public:
    TLineSpacingControl(gui::TControl* page, int id);

    /// A rule that is not listed selects nothing.
    void SetRule(graphics::TSpacingRule rule);
    /// No change while nothing is selected.
    void GetRule(graphics::TSpacingRule& rule) const;
};

/// Some of the fields of a paragraph record; the others pass through unchanged.
class TParagraphPage : public TStylePage<graphics::TGrParInfo>
{
public:
    void ShowValues() override;
    void ValueChanged(int id) override;
    void SelectionChanged(int id) override;

    /// Goes over to the unit of the preferences.
    void RefreshUnit();

protected:
    TParagraphPage(gui::TControl* panel, gui::TControl* pages, int dialog, const TRecord& paragraph);

    // The controls of each have consecutive ids.
    void AddIndents(int firstId);
    void AddSpacing(int firstId);

    void ReadValues() override;
    /// An empty field leaves the default style as it is, and is mixed for selected objects.
    virtual bool TakesMixed() const { return false; }

private:
    struct TField
    {
        int TRecord::*Length;
        TDrPnlMixValueEdit* Edit;
        bool InViewUnit;
    };

    TDrPnlMixValueEdit& AddField(int id, int TRecord::*length, bool inViewUnit = true);
    void LimitFirstLine();
    void EnableSpacingValue();

    graphics::TUnit m_unit;
    std::vector<TField> m_fields;
    TDrPnlMixValueEdit* m_left = nullptr;
    TDrPnlMixValueEdit* m_firstLine = nullptr;
    TDrPnlMixValueEdit* m_spacingValue = nullptr;
    TLineSpacingControl* m_rule = nullptr;
};

class TParIndentPage : public TParagraphPage
{
public:
    TParIndentPage(gui::TControl* panel, gui::TControl* pages, const TRecord& paragraph);
};

class TParSpacingPage : public TParagraphPage
{
public:
    TParSpacingPage(gui::TControl* panel, gui::TControl* pages, const TRecord& paragraph);
};

class TParMixStylePage : public TParagraphPage
{
public:
    TParMixStylePage(gui::TControl* panel, gui::TControl* pages, const TRecord& paragraph);

    void ShowValues() override;

private:
    void ReadValues() override;
    bool TakesMixed() const override { return true; }

    TParStyleControl& m_justification;
};

class TParStylePanel : public TDefaultStylePanel
{
public:
    TParStylePanel(gui::TComponent* owner, const graphics::TGrParInfo& paragraph, document::TGraphInterface* host);

    void SetupControls() override { ShowRecord(); }

private:
    void Activated() override;
    void ShowRecord() override;
    graphics::TStyleRecord ReadRecord() override;

    TParStyleControl& m_justification;
    controls::TGrSubDlgControl& m_pages;
    TParIndentPage& m_indents;
    TParSpacingPage& m_spacing;
};

} // namespace qor::drawmode
