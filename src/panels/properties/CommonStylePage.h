#pragma once

#include "panels/properties/MolStylePage.h"
#include "panels/properties/StyleFields.h"

namespace qor::panels {

/// What concerns all label parts and bond kinds at once.
class TCommonStylePage : public TMolStylePage
{
public:
    TCommonStylePage(gui::TControl* panel, gui::TControl* pages, chemobjects::TPanelActor& actor);

private:
    /// Sizes are scaled from these and not from the last step's, so that rounding does not add up.
    struct TSizeReference
    {
        chemobjects::TAtomStyle Atom;
        chemobjects::TBondStyle Bond;
        int BondLength = 0;
    };

    void Show() override;
    void Store() override;
    std::vector<TLengthField*> Lengths() override { return {&m_bondLength}; }

    void ShowSizes();
    void CarbonFlagsChanged();
    void SizeCalculation(bool widthChanged);
    void ScaleAtomStyle(double factor);
    void ScaleBondStyle(double factor);

    controls::TMixedCheckBox& m_allCarbons;
    controls::TMixedCheckBox& m_terminalCarbons;
    controls::TMixedCheckBox& m_hideZeroCharge;
    controls::TMixedCheckBox& m_crossOut;
    controls::mixed::TFontSizeCombo& m_symbolSize;
    TLengthField m_bondLength;
    TFontFields m_font;
    TPenFields m_pen;
    TSizeReference m_reference;
};

} // namespace qor::panels
