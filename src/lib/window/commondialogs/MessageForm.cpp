#include "lib/window/commondialogs/MessageForm.h"

namespace qor::window {

void TMessageForm::InitWindow()
{
    TMessageDialog::InitWindow();
    SetPosition({Place.X < 0 ? Left() : Place.X, Place.Y < 0 ? Top() : Place.Y});
}

std::unique_ptr<TMessageForm> CreateMessageDialog(std::string_view text, TMsgDlgType type, const TBoxOptions& buttons)
{
    TBoxOptions options = buttons;
    options.push_back(static_cast<int>(type));
    auto form = std::make_unique<TMessageForm>(text);
    form->ApplyOptions(options);
    return form;
}

int MessageDlg(std::string_view text, TMsgDlgType type, const TBoxOptions& buttons, int helpContext)
{
    return MessageDlgPos(text, type, buttons, helpContext, -1, -1);
}

int MessageDlgPos(std::string_view text, TMsgDlgType type, const TBoxOptions& buttons, int helpContext, int x, int y)
{
    const auto form = CreateMessageDialog(text, type, buttons);
    form->HelpContext = helpContext;
    form->Place = {x, y};
    return form->ExecuteModal();
}

} // namespace qor::window
