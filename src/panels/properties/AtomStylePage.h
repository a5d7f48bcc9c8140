#pragma once

#include "controls/mixed/MixedComboBox.h"
#include "panels/properties/MolStylePage.h"
#include "panels/properties/Previews.h"
#include "panels/properties/StyleFields.h"

namespace qor::panels {

/// The fonts, places and visibility of the parts of a label and, for a single selected atom, what they say.
class TAtomStylePage : public TMolStylePage
{
public:
    TAtomStylePage(gui::TControl* panel, gui::TControl* pages, chemobjects::TPanelActor& actor);

    void SelectPartsFromPreview() { m_selector.SetParts(m_preview.VisibleParts()); }
    /// After the selection has changed.
    void RefreshValueBox();

private:
    void Show() override;
    void Store() override;
    std::vector<TLengthField*> Lengths() override { return {&m_x, &m_y}; }

    bool ValueBoxApplies() const;
    void ShowValue(chemobjects::TLabelPart part);
    void StoreValue(chemobjects::TLabelPart part);

    TPartSelector& m_selector;
    TAtomPreviewWindow& m_preview;
    TFontFields m_font;
    controls::TMixedComboBox& m_value;
    TLengthField m_x;
    TLengthField m_y;
    controls::TMixedCheckBox& m_show;
    controls::TMixedCheckBox& m_afterH;
};

} // namespace qor::panels
