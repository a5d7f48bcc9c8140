#pragma once

#include "graphics/page/PageStruct.h"

namespace qor::window {
class TQorPrinter;
}

namespace qor::graphics {

/// The printer's present paper, for `TPageStruct::CreateForPrinter` and `FitPageToPrinter`.
TPrinterSheet PrinterSheet(window::TQorPrinter& printer);

} // namespace qor::graphics
