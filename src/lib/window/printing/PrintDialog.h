#pragma once

#include "lib/window/commondialogs/CommonDialog.h"

namespace qor::window {

class TOWLPrinter;

enum class TPrintRange
{
    AllPages,
    Selection,
    PageNumbers
};

/// Asks for printer, range and copies. The fields propose the answers and take them.
class TPrintDialog : public TOWLCommonDialog
{
public:
    static constexpr int IdSelection = 1057;

    TPrintDialog(gui::TComponent* owner, TOWLPrinter& printer) : TOWLCommonDialog(owner), m_printer(printer) {}

    /// The printer object keeps the chosen printer, even after Cancel.
    bool Execute() override { return TaskModalDialog("PRINT"); }
    void TransferData(TTransfer direction) override;
    const THandlerTable& Handlers() const override;

    TPrintRange Range = TPrintRange::AllPages;
    bool AllowSelection = false;
    /// Pages count from 1, and are held to this number; with 0 no range of pages can be chosen.
    int MaxPage = 0;
    int FromPage = 1;
    int ToPage = 1;
    int Copies = 1;
    bool Collate = false;
    bool PrintToFile = false;

private:
    void ShowChoices();
    void ReadChoices();
    void ShowPrinter();
    int NumberIn(int id, int largest) const;
    void OnPrinterChosen(gui::TMessage& message);
    void OnProperties();
    void OnPageTyped(gui::TMessage& message);

    TOWLPrinter& m_printer;
};

} // namespace qor::window
