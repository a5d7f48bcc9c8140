#pragma once

#include "appbase/about/AboutDialog.h"

namespace qor::window {
class TOWLImage;
}

namespace qor::shell {

/// The About box of the drawing program. Whoever types the right name on it sees a picture for a moment.
class TSBAb : public appbase::TAboutDialog
{
public:
    using TAboutDialog::TAboutDialog;

    const window::THandlerTable& Handlers() const override;

private:
    void OnDialogChar(gui::TMessage& message);
    void OnTimer(gui::TMessage& message);
    void ShowPicture();

    window::TOWLImage* m_picture = nullptr;
    std::size_t m_lettersTyped = 0;
};

} // namespace qor::shell
