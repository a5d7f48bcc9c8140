#include "lib/window/printing/PrintDialog.h"

#include "lib/core/Numbers.h"
#include "lib/window/controls/ListControls.h"
#include "lib/window/printing/OWLPrinter.h"

#include <algorithm>

namespace qor::window {

using namespace gui;

namespace {

constexpr int IdPrinter = 101, IdType = 102, IdWhere = 103, IdProperties = 104, IdToFile = 105, IdFrom = 106,
              IdTo = 107, IdCopies = 108, IdCollate = 109, IdAll = 1056, IdPages = 1058;
constexpr int MaxCopies = 999;

} // namespace

const THandlerTable& TPrintDialog::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TOWLCommonDialog::Handlers(), {
        {ForChild(IdPrinter), &TPrintDialog::OnPrinterChosen},
        {ForChild(IdProperties), &TPrintDialog::OnProperties},
        {ForChild(IdFrom), &TPrintDialog::OnPageTyped},
        {ForChild(IdTo), &TPrintDialog::OnPageTyped},
    }};
    // clang-format on
    return table;
}

void TPrintDialog::TransferData(TTransfer direction)
{
    if (direction == TTransfer::FromControls)
        ReadChoices();
    else
        ShowChoices();
}

void TPrintDialog::ShowChoices()
{
    TDialog& dialog = *Window();
    auto& printers = dialog.DlgItem<TOWLComboBox>(IdPrinter);
    for (const TPrinterNames& names : m_printer.Printers())
        printers.AddString(names.Device);
    printers.SetItemIndex(m_printer.PrinterIndex());
    ShowPrinter();

    dialog.SetDlgItemText(IdFrom, std::to_string(FromPage));
    dialog.SetDlgItemText(IdTo, std::to_string(ToPage));
    dialog.SetDlgItemText(IdCopies, std::to_string(Copies));
    dialog.EnableDlgItem(IdSelection, AllowSelection);
    for (const int id : {IdPages, IdFrom, IdTo})
        dialog.EnableDlgItem(id, MaxPage > 0);
    dialog.CheckDlgButton(IdAll + static_cast<int>(Range), true);
    dialog.CheckDlgButton(IdCollate, Collate);
    dialog.CheckDlgButton(IdToFile, PrintToFile);
}

void TPrintDialog::ReadChoices()
{
    for (const int id : {IdAll, IdSelection, IdPages}) {
        if (Window()->IsDlgButtonChecked(id))
            Range = static_cast<TPrintRange>(id - IdAll);
    }
    FromPage = NumberIn(IdFrom, std::max(MaxPage, 1));
    ToPage = NumberIn(IdTo, std::max(MaxPage, 1));
    Copies = NumberIn(IdCopies, MaxCopies);
    Collate = Window()->IsDlgButtonChecked(IdCollate);
    PrintToFile = Window()->IsDlgButtonChecked(IdToFile);
}

int TPrintDialog::NumberIn(int id, int largest) const
{
    int number = 1;
    core::StrToIntChecked(Window()->GetDlgItemText(id), number);
    return std::clamp(number, 1, largest);
}

void TPrintDialog::ShowPrinter()
{
    Window()->SetDlgItemText(IdType, m_printer.DriverName());
    Window()->SetDlgItemText(IdWhere, m_printer.PortName());
}

void TPrintDialog::OnPrinterChosen(TMessage& message)
{
    const int index = Window()->DlgItem<TOWLComboBox>(IdPrinter).ItemIndex();
    if (NotifyCode(message) != CBN_SELCHANGE || index < 0)
        return;
    m_printer.SelectByNames(m_printer.Printers().at(index));
    ShowPrinter();
}

void TPrintDialog::OnProperties()
{
    m_printer.EditDeviceSettings(Window());
}

void TPrintDialog::OnPageTyped(TMessage& message)
{
    if (NotifyCode(message) == EN_CHANGE && SenderWindow(message) == GetFocus())
        Window()->CheckDlgButton(IdPages, true);
}

} // namespace qor::window
