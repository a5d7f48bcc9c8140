#include "platform/gui/drawing/DeviceContext.h"
#include "platform/gui/drawing/Printing.h"

#include <algorithm>

namespace qor::gui {

TPrinter::TPrinter() : m_printers(EnumPrinters())
{
    SetPrinterIndex(0);
}

TPrinter::~TPrinter() = default;

void TPrinter::SetPrinterIndex(int index)
{
    if (index < 0 || index >= std::ssize(m_printers))
        index = 0;
    if (std::exchange(m_index, index) != index)
        SetDeviceMode(GetDefaultDeviceMode(Names().Device).value_or(DEVMODE{}));
}

bool TPrinter::SelectPrinter(const std::string& device)
{
    const auto found =
        device.empty() ? m_printers.begin() : std::ranges::find(m_printers, device, &TPrinterNames::Device);
    if (found == m_printers.end())
        return false;
    SetPrinterIndex(static_cast<int>(found - m_printers.begin()));
    return true;
}

const TPrinterNames& TPrinter::Names() const
{
    return m_printers[m_index];
}

void TPrinter::SetDeviceMode(const DEVMODE& mode)
{
    m_mode = mode;
    ReleaseHandle();
}

HDC TPrinter::Handle()
{
    if (!m_dc)
        m_dc.Reset(CreatePrinterDC(Names().Device, m_mode));
    return m_dc.Get();
}

void TPrinter::ReleaseHandle()
{
    m_dc.Reset();
}

TSize TPrinter::PageSize()
{
    const HDC dc = Handle();
    return dc ? TSize{GetDeviceCaps(dc, HORZRES), GetDeviceCaps(dc, VERTRES)} : TSize{};
}

} // namespace qor::gui
