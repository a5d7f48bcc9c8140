#include "shell/printing/PrintingAbortDlg.h"

#include "controls/drawing/Look.h"
#include "lib/window/Application.h"
#include "platform/gui/Window.h"
#include "shell/res/Printing.rh"

namespace qor::shell {

using namespace graphics;
using controls::Look;

int TProcessIndicator::Percent() const
{
    return m_total < 1 ? 0 : static_cast<int>(std::min<std::int64_t>((100 * m_count + m_total / 2) / m_total, 100));
}

void TProcessIndicator::Step()
{
    const int shown = Percent();
    ++m_count;
    if (Percent() == shown)
        return;
    Invalidate();
    gui::UpdateWindow(ExistingHandle());
}

void TProcessIndicator::PaintContents(TDCPort& port)
{
    const TRect bar = ClientRect();
    gui::FillRect(port.DC, TRect::At({}, {bar.Width() * Percent() / 100, bar.Height()}), Look().Checked);
    gui::FrameRect(port.DC, bar, Look().Edge);
    port.DrawTextInRect(bar, std::to_string(Percent()) + " %", AlignCentre | AlignMiddle);
}

TQorPrintingAbortDlg::TQorPrintingAbortDlg(std::string_view title, std::string_view documentName,
                                           std::string_view device, std::string_view port, std::int64_t totalSteps)
    : TDLLDialog(window::DefaultOwnerHook(window::MainWindowHandle()), IDD_PRINTING),
      m_indicator(gui::Make<TProcessIndicator>(this, IDC_PRINTING_PROGRESS, totalSteps))
{
    constexpr std::string_view Gap = "%s";
    const std::string connection = port.empty() ? "" : "connected to " + std::string(port);
    std::string text = GetDlgItemText(IDC_PRINTING_TEXT);
    for (std::size_t at = 0;
         const std::string_view insert : {title, documentName, device, std::string_view(connection)}) {
        at = text.find(Gap, at);
        text.replace(at, Gap.size(), insert);
        at += insert.size();
    }
    SetDlgItemText(IDC_PRINTING_TEXT, text);
}

} // namespace qor::shell
