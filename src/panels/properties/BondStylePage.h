#pragma once

#include "controls/mixed/MixedComboBox.h"
#include "panels/properties/MolStylePage.h"
#include "panels/properties/Previews.h"
#include "panels/properties/StyleFields.h"

namespace qor::panels {

/// The pens of the bond kinds, and those of their measures that all chosen kinds have.
class TBondStylePage : public TMolStylePage
{
public:
    TBondStylePage(gui::TControl* panel, gui::TControl* pages, chemobjects::TPanelActor& actor);

    void SelectParts(unsigned kinds) { m_selector.SetParts(kinds); }

private:
    void Show() override;
    void Store() override;
    std::vector<TLengthField*> Lengths() override { return {&m_lengths[0], &m_lengths[1]}; }

    bool IsDoubleAlone() const;

    TPartSelector& m_selector;
    TBondPreviewWindow& m_preview;
    TPenFields m_pen;
    std::array<TLengthField, 2> m_lengths;
    controls::TMixedComboBox& m_position;
};

} // namespace qor::panels
