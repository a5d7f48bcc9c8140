#pragma once

#include "lib/window/commondialogs/CommonDialog.h"
#include "platform/gui/drawing/Printing.h"

namespace qor::window {

/// Lets the user choose printer, paper and orientation.
class TPrinterSetupDialog : public TOWLCommonDialog
{
public:
    TPrinterSetupDialog(gui::TComponent* owner, gui::TPrinter& printer) : TOWLCommonDialog(owner), m_printer(printer) {}

    /// True when a valid printer was chosen, which the printer object then has.
    bool Execute() override;
    void TransferData(TTransfer direction) override;
    const THandlerTable& Handlers() const override;

    bool CanChangePrinter = true;

private:
    void OnPrinterChosen(gui::TMessage& message);
    void OnPaperChosen(gui::TMessage& message);
    void ShowPrinter();
    void ShowPaperSize();
    void ReadSettings();
    const gui::TPaper* ChosenPaper() const;

    gui::TPrinter& m_printer;
    gui::TPrinterNames m_names;
    gui::DEVMODE m_mode;
    std::vector<gui::TPaper> m_papers;
};

} // namespace qor::window
