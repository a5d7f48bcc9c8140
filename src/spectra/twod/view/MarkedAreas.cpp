#include "spectra/twod/view/MarkedAreas.h"

#include "graphics/geometry/Rects.h"
#include "graphics/geometry/Transform.h"
#include "graphics/ports/GraphPort.h"
#include "spectra/Geometry.h"

namespace qor::spectra {

using namespace graphics;

void DrawMarkedAreas(TGraphPort& port, const TD2Annotations& annotations, const TRRect& dataRect, const TRect& raster)
{
    const TRMapping mapping = RealRectMapping(dataRect, RectToRealRect(raster));
    const auto onPage = [&mapping](TRPoint point) {
        MapRealPoint(point, mapping);
        return RoundRealPoint(point);
    };
    for (int index = 0; index < annotations.Areas.Count(); ++index) {
        const TD2RPointCollection& outline = annotations.Areas[index].Outline;
        for (int end = 1; end < outline.Count(); ++end)
            if (TPoint from = onPage(outline[end - 1]), to = onPage(outline[end]); ClipSegmentToRect(raster, from, to))
                port.DrawLine(from, to);

        const TD2Number2Annotation* caption = annotations.AreaTexts.Find(index);
        const TRRect bounds = outline.Bounds();
        const TRect box = SpannedRect(onPage(bounds.TopLeft()), onPage(bounds.BottomRight())).Intersected(raster);
        if (caption && port.TextWidth(caption->Text) < box.Width() && port.Font.Height() < box.Height())
            port.DrawTextInRect(box, caption->Text, AlignCentre | AlignMiddle);
    }
}

} // namespace qor::spectra
