#include "graphics/page/PrinterSheet.h"

#include "lib/window/printing/QorPrinter.h"

namespace qor::graphics {

static_assert(PortraitOrientation == gui::DMORIENT_PORTRAIT && LandscapeOrientation == gui::DMORIENT_LANDSCAPE);

TPrinterSheet PrinterSheet(window::TQorPrinter& printer)
{
    return {printer.GetPaperSize(), printer.GetMargins(), printer.GetOrientation()};
}

} // namespace qor::graphics
