#pragma once

#include "graphics/bitmaps/Dib.h"
#include "platform/system/Points.h"
#include "spectra/twod/view/Palette.h"

namespace qor::spectra {

/// The views as filled bands of intensity or as contour lines. Where they overlap, the colour that differs most from
/// the background wins. An unknown plot style gives only the background.
graphics::TDib RenderViews(std::span<const TD2OneBmpView> views, const TD2EnvParams& preferences, TSize size);

} // namespace qor::spectra
