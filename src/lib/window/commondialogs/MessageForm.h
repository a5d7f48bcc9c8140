#pragma once

#include "lib/window/messages/MessageDialog.h"

namespace qor::window {

enum class TMsgDlgType
{
    Warning = Box::Warning,
    Information = Box::Information,
    Error = Box::Error,
    Confirmation = Box::Question
};

/// The message box of the common dialogs. It has no remembered answer, and a run answers the id of the button.
class TMessageForm : public TMessageDialog
{
public:
    explicit TMessageForm(std::string_view text) : TMessageDialog({}, text, {}) {}

    int ShowModal() override { return GetWinButtonID(TMessageDialog::ShowModal()); }
    void InitWindow() override;

    /// A negative coordinate leaves the form in the middle of the screen.
    TPoint Place{-1, -1};
};

/// `buttons` are `Box` codes.
std::unique_ptr<TMessageForm> CreateMessageDialog(std::string_view text, TMsgDlgType type, const TBoxOptions& buttons);
int MessageDlg(std::string_view text, TMsgDlgType type, const TBoxOptions& buttons, int helpContext = 0);
int MessageDlgPos(std::string_view text, TMsgDlgType type, const TBoxOptions& buttons, int helpContext, int x, int y);

} // namespace qor::window
