#pragma once

#include "controls/dialogs/BaseDialogs.h"

#include <optional>

namespace qor::panels {

class TButtons;
class TRadicals;
class TStrWindow;

/// All radicals as buttons in captioned boxes, with a preview of the one under the mouse.
class TRadicalTable : public controls::TDLLDialog
{
public:
    TRadicalTable(gui::HWND parent, const TRadicals& radicals);

    const window::THandlerTable& Handlers() const override;
    void InitWindow() override;
    /// Ends the dialog only while the mouse is over a radical.
    void idOK() override;

    /// The identifier of the radical that was clicked.
    std::optional<int> Chosen() const { return m_chosen; }

private:
    void FitToButtons();
    void ShowHotRadical();

    TButtons& m_buttons;
    TStrWindow& m_preview;
    std::optional<int> m_chosen;
};

/// Nothing when the user cancels, or when the program has no radicals.
std::optional<int> RunRadicalTable(gui::HWND owner);

} // namespace qor::panels
