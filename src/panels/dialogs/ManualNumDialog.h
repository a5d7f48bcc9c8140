#pragma once

#include "controls/panels/GrDialog.h"
#include "editor/structure/ManualNumOptions.h"

namespace qor::controls {
class TMultiSystemDigitalEdit;
}

namespace qor::panels {

/// Edits what the manual numbering tool writes. The options change only on OK.
class TManualNumDialog : public controls::TGrBaseDialog
{
public:
    TManualNumDialog(gui::TComponent* owner, editor::TManualNumOptions& options);

    const window::THandlerTable& Handlers() const override;
    void TransferData(window::TTransfer direction) override;
    void SelectionChanged(int id) override;

private:
    graphics::TNumberStyle ChosenStyle() const;

    editor::TManualNumOptions& m_options;
    window::TOWLComboBox& m_style;
    controls::TMultiSystemDigitalEdit& m_start;
};

} // namespace qor::panels
