#include "lib/window/printing/PrinterSetupDialog.h"

#include "lib/core/Numbers.h"
#include "lib/window/commondialogs/MessageForm.h"
#include "lib/window/controls/ListControls.h"

#include <algorithm>

namespace qor::window {

using namespace gui;

namespace {

constexpr int IdPrinter = 101, IdType = 102, IdWhere = 103, IdPaper = 104, IdPaperSize = 105, IdPortrait = 106,
              IdLandscape = 107;

/// Tells the user when the printer cannot be opened.
bool CheckPrinter(const std::string& device)
{
    if (!device.empty() && GetDefaultDeviceMode(device))
        return true;
    MessageDlg(device.empty() ? "Printer selected is not valid" : "The selected printer " + device + " is invalid.",
               TMsgDlgType::Error, {Box::OK});
    return false;
}

std::string SizeText(TSize tenths)
{
    constexpr char Times[] = " \xD7 ";
    return core::FormatRealAuto(1, tenths.Width / 10.0) + Times + core::FormatRealAuto(1, tenths.Height / 10.0) + " mm";
}

} // namespace

const THandlerTable& TPrinterSetupDialog::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TOWLCommonDialog::Handlers(), {
        {ForChild(IdPrinter), &TPrinterSetupDialog::OnPrinterChosen},
        {ForChild(IdPaper), &TPrinterSetupDialog::OnPaperChosen},
    }};
    // clang-format on
    return table;
}

bool TPrinterSetupDialog::Execute()
{
    do {
        m_names = m_printer.Names();
        m_mode = m_printer.DeviceMode();
        if (!CheckPrinter(m_names.Device) || !TaskModalDialog("PRINTERSETUP"))
            return false;
    } while (!CheckPrinter(m_names.Device));

    m_printer.SelectPrinter(m_names.Device);
    m_printer.SetDeviceMode(m_mode);
    return true;
}

void TPrinterSetupDialog::TransferData(TTransfer direction)
{
    if (direction == TTransfer::FromControls) {
        ReadSettings();
        return;
    }
    auto& printers = Window()->DlgItem<TOWLComboBox>(IdPrinter);
    for (const TPrinterNames& names : m_printer.Printers())
        printers.AddString(names.Device);
    printers.SetItemIndex(m_printer.PrinterIndex());
    printers.SetEnabled(CanChangePrinter);
    Window()->CheckDlgButton(m_mode.Orientation == DMORIENT_LANDSCAPE ? IdLandscape : IdPortrait, true);
    ShowPrinter();
}

void TPrinterSetupDialog::ReadSettings()
{
    m_mode.Orientation = Window()->IsDlgButtonChecked(IdLandscape) ? DMORIENT_LANDSCAPE : DMORIENT_PORTRAIT;
    if (const TPaper* paper = ChosenPaper())
        m_mode.PaperSize = paper->Code;
}

void TPrinterSetupDialog::OnPrinterChosen(TMessage& message)
{
    const int index = Window()->DlgItem<TOWLComboBox>(IdPrinter).ItemIndex();
    if (NotifyCode(message) != CBN_SELCHANGE || index < 0 || m_printer.Printers().at(index) == m_names)
        return;
    m_names = m_printer.Printers()[index];
    m_mode = GetDefaultDeviceMode(m_names.Device).value_or(m_mode);
    ShowPrinter();
}

void TPrinterSetupDialog::OnPaperChosen(TMessage& message)
{
    if (NotifyCode(message) == CBN_SELCHANGE)
        ShowPaperSize();
}

void TPrinterSetupDialog::ShowPrinter()
{
    Window()->SetDlgItemText(IdType, m_names.Driver);
    Window()->SetDlgItemText(IdWhere, m_names.Port);

    m_papers = GetPrinterPapers(m_names.Device);
    auto& papers = Window()->DlgItem<TOWLComboBox>(IdPaper);
    papers.ClearItems();
    for (const TPaper& paper : m_papers)
        papers.AddString(paper.Name);
    const auto present = std::ranges::find(m_papers, m_mode.PaperSize, &TPaper::Code);
    papers.SetItemIndex(present != m_papers.end() ? static_cast<int>(present - m_papers.begin()) : 0);
    ShowPaperSize();
}

void TPrinterSetupDialog::ShowPaperSize()
{
    const TPaper* paper = ChosenPaper();
    Window()->SetDlgItemText(IdPaperSize, paper ? SizeText(paper->Size) : "");
}

const TPaper* TPrinterSetupDialog::ChosenPaper() const
{
    const int index = Window()->DlgItem<TOWLComboBox>(IdPaper).ItemIndex();
    return index >= 0 && index < std::ssize(m_papers) ? &m_papers[index] : nullptr;
}

} // namespace qor::window
