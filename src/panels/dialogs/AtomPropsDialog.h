#pragma once

#include "chemobjects/model/EdAtom.h"
#include "controls/panels/GrDialog.h"

namespace qor::panels {

/// Edits valence, charge or radical, isotope and number of an atom, which it changes on OK and on Mode.
class TAtomPropsDialog : public controls::TGrBaseDialog
{
public:
    TAtomPropsDialog(gui::TComponent* owner, chemobjects::TEdAtom& atom);

    const window::THandlerTable& Handlers() const override;
    void TransferData(window::TTransfer direction) override;
    bool CanClose() override;

private:
    void FillValence();
    void FillCharge();
    void FillIsotope();
    // Each answers false for a text that makes no sense.
    bool ReadValence(chemobjects::TAtomProperties& atom) const;
    bool ReadCharge(chemobjects::TAtomProperties& atom) const;
    bool ReadIsotope(chemobjects::TAtomProperties& atom) const;
    bool Refuse(window::TOWLComboBox& combo, int messageId);
    void StoreIntoAtom();
    void ModeClicked();

    chemobjects::TEdAtom& m_atom;
    window::TOWLComboBox& m_valence;
    window::TOWLComboBox& m_charge;
    window::TOWLComboBox& m_isotope;
};

} // namespace qor::panels
