#pragma once

#include "controls/panels/GrDialog.h"

namespace qor::panels {

/// Lists the results of a calculation. It ends with the id of the Copy To Editor or Cancel button.
class TPropsDialog : public controls::TGrBaseDialog
{
public:
    /// The lines may hold markup. When some are chosen for copying, the others are removed.
    TPropsDialog(gui::TComponent* owner, std::vector<std::string>& lines);

    const window::THandlerTable& Handlers() const override;

private:
    void CopyToEditor();

    std::vector<std::string>& m_lines;
    window::TOWLListBox& m_list;
};

} // namespace qor::panels
