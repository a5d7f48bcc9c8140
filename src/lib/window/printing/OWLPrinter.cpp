#include "lib/window/printing/OWLPrinter.h"

#include "lib/window/messages/MessageBoxes.h"
#include "lib/window/printing/PrinterAbortDialog.h"
#include "lib/window/printing/PrinterSetupDialog.h"
#include "platform/gui/drawing/DeviceContext.h"

#include <algorithm>

namespace qor::window {

using namespace gui;

namespace {

constexpr int FallbackResolution = 10;

} // namespace

TOWLPrinter::TOWLPrinter()
{
    const int count = static_cast<int>(Printers().size());
    const int first = std::max(PrinterIndex(), 0);
    for (int tried = 0; tried < count && !IsReady(); ++tried) {
        SetPrinterIndex((first + tried) % count);
        SelectByNames(Names());
    }
}

const std::string& TOWLPrinter::DeviceName()
{
    EnsureNames();
    return m_names.Device;
}

const std::string& TOWLPrinter::DriverName()
{
    EnsureNames();
    return m_names.Driver;
}

const std::string& TOWLPrinter::PortName()
{
    EnsureNames();
    return m_names.Port;
}

void TOWLPrinter::EnsureNames()
{
    if (IsReady())
        m_names = Names();
}

void TOWLPrinter::SelectByNames(const TPrinterNames& names)
{
    m_names = names;
    m_state = SelectPrinter(m_names.Device) && Handle() ? TPrinterState::Ready : TPrinterState::NoHandle;
}

int TOWLPrinter::GetResolution()
{
    if (DeviceMode().PrintQuality > 0)
        return DeviceMode().PrintQuality;
    return IsReady() ? GetDeviceCaps(Handle(), LOGPIXELSX) : FallbackResolution;
}

int TOWLPrinter::GetOrientation() const
{
    return IsReady() ? DeviceMode().Orientation : DMORIENT_PORTRAIT;
}

std::unique_ptr<TPrinterAbortDlg> TOWLPrinter::MakeAbortDialog(std::string_view title)
{
    auto dialog = std::make_unique<TPrinterAbortDlg>(title, DeviceName(), PortName());
    dialog->Printer = this;
    return dialog;
}

void TOWLPrinter::Setup(TControl* owner)
{
    try {
        if (TPrinterSetupDialog(owner, *this).Execute())
            SelectByNames(Names());
    } catch (const std::exception& error) {
        if (*error.what())
            MessageDialog({}, error.what(), {}, {Box::OK, Box::Error});
    }
}

void TOWLPrinter::EditDeviceSettings(TControl* owner)
{
    if (!IsReady())
        return;
    TPrinterSetupDialog dialog(owner, *this);
    dialog.CanChangePrinter = false;
    dialog.Execute();
}

void SetPrinterOrientation(TPrinter& printer, int orientation)
{
    DEVMODE mode = printer.DeviceMode();
    if (orientation == mode.Orientation || (orientation != DMORIENT_PORTRAIT && orientation != DMORIENT_LANDSCAPE))
        return;
    mode.Orientation = orientation;
    printer.SetDeviceMode(mode);
}

void SetPaperCode(TOWLPrinter& printer, int code)
{
    DEVMODE mode = printer.DeviceMode();
    if (!printer.IsReady() || code == mode.PaperSize)
        return;
    const std::vector<TPaper> papers = GetPrinterPapers(printer.DeviceName());
    if (std::ranges::find(papers, code, &TPaper::Code) == papers.end())
        return;
    mode.PaperSize = code;
    printer.SetDeviceMode(mode);
}

void ResetPrinterHandle(TPrinter& printer)
{
    printer.ReleaseHandle();
}

} // namespace qor::window
