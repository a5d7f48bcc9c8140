#pragma once

#include "controls/dialogs/BaseDialogs.h"

namespace qor::tautomers {

class TDrawStructure;
struct TTautCollection;

/// Shows the forms one at a time. Its modal run ends with `Continue`, `Replace` or IDCANCEL.
class TChangeTautDialog : public controls::TDLLDialog
{
public:
    static constexpr int Continue = 100, Replace = 101;

    /// There must be at least one form.
    TChangeTautDialog(gui::HWND parent, bool showContinue, const TTautCollection& forms);

    const window::THandlerTable& Handlers() const override;
    void InitWindow() override;

    int CurrentIndex() const { return m_index; }

private:
    int FormCount() const;
    void ShowForm(int index);
    void UpdateControls();

    const TTautCollection& m_forms;
    TDrawStructure& m_structure;
    int m_index = 0;
    bool m_showContinue = false;
};

} // namespace qor::tautomers
