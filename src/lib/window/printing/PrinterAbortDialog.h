#pragma once

#include "lib/window/dialogs/Dialog.h"

namespace qor::gui {
class TPrinter;
}

namespace qor::window {

/// Tells what is being printed, and lets the user stop it. Show it with `CreateWindowObject` and keep messages
/// flowing between the pages.
class TPrinterAbortDlg : public TDialog
{
public:
    TPrinterAbortDlg(std::string_view title, std::string_view device, std::string_view port);

    bool Aborted() const { return m_aborted; }
    /// Aborts the job. The dialog stays for its maker to free.
    void idCancel() override;

    gui::TPrinter* Printer = nullptr; ///< the one that prints

private:
    void FillItem(int id, std::string_view insert);

    bool m_aborted = false;
};

} // namespace qor::window
