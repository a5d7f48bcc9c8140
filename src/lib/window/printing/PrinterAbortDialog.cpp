#include "lib/window/printing/PrinterAbortDialog.h"

#include "lib/core/ResourceStrings.h"
#include "lib/window/Application.h"
#include "lib/window/WindowHelpers.h"
#include "platform/gui/drawing/Printing.h"

namespace qor::window {

namespace {

constexpr int IdTitle = 101, IdDevice = 102, IdPort = 103;

} // namespace

TPrinterAbortDlg::TPrinterAbortDlg(std::string_view title, std::string_view device, std::string_view port)
    : TDialog(nullptr, "ABORTDIALOG")
{
    SetParentWindowHandle(DefaultOwnerHook(MainWindowHandle()));
    Position = gui::TFormPosition::ScreenCenter;
    FillItem(IdTitle, title);
    FillItem(IdDevice, device);
    if (port.empty())
        SetDlgItemText(IdPort, "");
    else
        FillItem(IdPort, port);
}

void TPrinterAbortDlg::FillItem(int id, std::string_view insert)
{
    SetDlgItemText(id, core::ReplaceSubstring(GetDlgItemText(id), "%s", insert));
}

void TPrinterAbortDlg::idCancel()
{
    if (!std::exchange(m_aborted, true) && Printer)
        gui::AbortDoc(Printer->Handle());
}

} // namespace qor::window
