#pragma once

#include "spectra/twod/model/Annotations.h"

namespace qor::graphics {
class TGraphPort;
}

namespace qor::spectra {

/// Draws the outlines, clipped to the raster, and the captions that fit, with the port's pen and font.
/// `dataRect` is the part of the spectrum that the raster shows.
void DrawMarkedAreas(graphics::TGraphPort& port, const TD2Annotations& annotations, const TRRect& dataRect,
                     const TRect& raster);

} // namespace qor::spectra
