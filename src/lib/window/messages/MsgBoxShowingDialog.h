#pragma once

#include "lib/window/controls/Buttons.h"
#include "lib/window/dialogs/Dialog.h"
#include "lib/window/messages/MessageBoxes.h"

namespace qor::window {

/// Sets how remembered answers are used, and clears them. Cancel does not bring cleared ones back.
class TMsgBoxShowingDialog : public TDialog
{
public:
    /// The id of a mode's radio button is `IdFirstMode` plus its number.
    static constexpr int IdFirstMode = 200, IdClearToday = 203, IdClearAll = 204;

    explicit TMsgBoxShowingDialog(gui::HWND owner);

    const THandlerTable& Handlers() const override;
    void InitWindow() override;
    void TransferData(TTransfer direction) override;

private:
    void idClearToday();
    void idClearAll();
    bool Confirm(std::string_view question);
    void Tell(std::string_view text, std::string_view caption, int icon = Box::Information);

    std::vector<TOWLRadioButton*> m_modeButtons;
};

} // namespace qor::window
