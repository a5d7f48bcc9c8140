#include "controls/bands/BandWindow.h"

#include "controls/drawing/Look.h"
#include "graphics/ports/InterfaceFonts.h"

namespace qor::controls {

using namespace gui;

TBandWindow::TBandWindow(TComponent* owner, std::uint32_t style) : TWindow(owner)
{
    SetBorderStyle(TBorderStyle::None);
    SetStyle(style);
    SetColor(Look().Face);
    graphics::SelectListFont(Port);
}

void TBandWindow::DrawContents(HDC dc, const PAINTSTRUCT&)
{
    const graphics::TPortAttachment attachment(Port, dc);
    PaintContents();
}

void TBandWindow::InvalidatePart(const TRect& part)
{
    if (HandleAllocated() && !part.IsEmpty())
        InvalidateRect(ExistingHandle(), &part);
}

} // namespace qor::controls
