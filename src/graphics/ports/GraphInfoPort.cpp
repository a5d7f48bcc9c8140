#include "graphics/ports/GraphInfoPort.h"

namespace qor::graphics {

TGraphInfoPort::TGraphInfoPort(int resolution, bool outlineWanted)
    : OutlineWanted(outlineWanted), MeasureDC(gui::CreateCompatibleDC())
{
    Kind |= PortKindMeasuring;
    ResolutionValue = resolution;
}

void TGraphInfoPort::ApplyFont()
{
    MeasureFont(MeasureDC.Get());
    if (OutlineWanted)
        OutlineMetrics = gui::GetOutlineTextMetrics(MeasureDC.Get());
}

} // namespace qor::graphics
