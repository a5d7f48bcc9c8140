#include "graphics/bitmaps/ImageWriting.h"

#include "graphics/bitmaps/Dib.h"
#include "lib/core/Stream.h"

#include <algorithm>

namespace qor::graphics {

bool CanWriteImage(core::TBaseStream& stream, const TDib& dib, int maxSide)
{
    const int side = std::max(dib.Width(), dib.Height());
    if (side > maxSide)
        stream.ReportError(core::StreamError::Write, side);
    return dib.IsValid() && side <= maxSide;
}

std::string RgbTable(const TDib& dib, int count)
{
    std::string table;
    for (const gui::RGBQUAD& colour : dib.Colors())
        table += {char(colour.Red), char(colour.Green), char(colour.Blue)};
    table.resize(3 * count);
    return table;
}

} // namespace qor::graphics
