#include "controls/bands/Docking.h"

namespace qor::controls {

TRect TakeBand(TRect& free, TEdge edge, int thickness)
{
    TRect band = free;
    switch (edge) {
    case TEdge::Top:
        band.Bottom = free.Top += thickness;
        break;
    case TEdge::Bottom:
        band.Top = free.Bottom -= thickness;
        break;
    case TEdge::Left:
        band.Right = free.Left += thickness;
        break;
    case TEdge::Right:
        band.Left = free.Right -= thickness;
        break;
    }
    return band;
}

} // namespace qor::controls
