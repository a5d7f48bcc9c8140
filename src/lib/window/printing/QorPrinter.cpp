#include "lib/window/printing/QorPrinter.h"

#include <algorithm>
#include <cmath>

namespace qor::window {

using namespace gui;

namespace {

constexpr TSize A4Size{2100, 2970};
constexpr TSize FallbackPagePixels{100, 100};
constexpr double TenthMillimetresPerInch = 254;
constexpr double DrawingUnitsPerInch = 300;

bool SameToHundredthInch(int drawingUnits, int tenthMillimetres)
{
    return std::lround(drawingUnits / DrawingUnitsPerInch * 100) ==
           std::lround(tenthMillimetres / TenthMillimetresPerInch * 100);
}

int UnprintableMargin(int paper, int printablePixels, int resolution)
{
    return static_cast<int>(std::lround((paper - printablePixels * TenthMillimetresPerInch / resolution) / 2));
}

} // namespace

TRect TQorPrinter::GetMargins()
{
    RecomputeMargins();
    return m_margins;
}

void TQorPrinter::RecomputeMargins()
{
    if (!IsReady() || DeviceName().empty()) {
        m_cachedDevice.clear();
        m_margins = {};
        return;
    }
    if (m_cachedDevice == DeviceName() && m_cachedMode == DeviceMode())
        return;

    const TSize paper = GetPaperSize();
    const TSize page = GetPageSizePixels();
    const int side = UnprintableMargin(paper.Width, page.Width, GetResolution());
    const int end = UnprintableMargin(paper.Height, page.Height, GetResolution());
    m_margins = {side, end, side, end};
    m_cachedDevice = DeviceName();
    m_cachedMode = DeviceMode();
}

TSize TQorPrinter::GetPaperSize()
{
    const std::vector<TPaper> papers = GetPaperList();
    const auto paper = std::ranges::find(papers, DeviceMode().PaperSize, &TPaper::Code);
    TSize size = paper != papers.end() ? paper->Size : A4Size;
    if (GetOrientation() == DMORIENT_LANDSCAPE)
        std::swap(size.Width, size.Height);
    return size;
}

TSize TQorPrinter::GetPageSizePixels()
{
    return IsReady() ? PageSize() : FallbackPagePixels;
}

std::vector<TPaper> TQorPrinter::GetPaperList()
{
    return IsReady() ? GetPrinterPapers(DeviceName()) : std::vector<TPaper>();
}

int TQorPrinter::FindPaperBySize(int width, int height)
{
    if (!IsReady())
        return 0;
    for (const TPaper& paper : GetPaperList()) {
        if (SameToHundredthInch(width, paper.Size.Width) && SameToHundredthInch(height, paper.Size.Height))
            return paper.Code;
    }
    return DeviceMode().PaperSize;
}

void TQorPrinter::CopySelectionTo(TOWLPrinter& other)
{
    const TPrinterNames names{DeviceName(), DriverName(), PortName()};
    other.Invalidate();
    other.SelectByNames(names);
}

TQorPrinter& SharedPrinter()
{
    static TQorPrinter printer;
    return printer;
}

} // namespace qor::window
