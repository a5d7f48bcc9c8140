#pragma once

#include "controls/toolbars/ToolImage.h"

namespace qor::panels {

class TRadical;

inline constexpr TSize RadicalToolImageSize{32, 24};

/// A miniature of the structure, with a dot where it attaches, over the short name.
void DrawRadicalImage(gui::HDC dc, const TRect& rect, const TRadical& radical);

/// The miniature where that can be read at the size of a tool, and otherwise the short name.
/// The radical must outlive the image.
controls::TToolImage RadicalToolImage(const TRadical& radical);

} // namespace qor::panels
