#include "controls/toolbars/BMPButton.h"

#include "controls/drawing/SharedObjects.h"
#include "graphics/bitmaps/Dib.h"
#include "lib/core/Exceptions.h"
#include "lib/core/FileStream.h"

#include <algorithm>

namespace qor::controls {

using namespace gui;

namespace {

/// A 24-bit file comes back in the standard palette, whose nearest colour to silver must still turn transparent.
void RestoreSilver(std::vector<RGBQUAD>& colours)
{
    const RGBQUAD silver = RGBQUAD::From(SilverColor);
    colours.at(graphics::TDib::NearestStandardIndex(silver.Red, silver.Green, silver.Blue)) = silver;
}

TToolImage ReadImage(const std::string& fileName, TSize largest)
{
    core::TDosStream stream(fileName, core::TFileMode::Read);
    graphics::TDib picture;
    if (!stream.IsOk() || picture.ReadBmp(stream) != 0)
        throw core::EFail("Cannot read the picture " + fileName);

    std::vector<RGBQUAD> colours(picture.Colors().begin(), picture.Colors().end());
    if (picture.ReducedFrom24())
        RestoreSilver(colours);
    const TOwned whole{CreateDIBitmap({picture.Header(), colours, picture.Bits()})};
    const TSize size{largest.Width > 0 ? largest.Width : picture.Width(),
                     largest.Height > 0 ? largest.Height : picture.Height()};
    return AddToolImage(CropBitmap(whole.Get(), size).Get());
}

} // namespace

TOwned<HBITMAP> CropBitmap(HBITMAP bitmap, TSize largest)
{
    const TSize size = GetBitmapSize(bitmap);
    TOwned cropped{CreateBitmap({std::min(size.Width, largest.Width), std::min(size.Height, largest.Height)})};
    const TOwned dc{CreateCompatibleDC()};
    SelectObject(dc.Get(), cropped.Get());
    DrawBitmap(dc.Get(), TPoint{}, bitmap);
    return cropped;
}

TBMPButton::TBMPButton(TToolbar& owner, int commandId, const std::string& fileName, const core::TTextOrId& helpText,
                       TSize largest)
    : TToolButton(owner, commandId, ReadImage(fileName, largest), helpText)
{}

} // namespace qor::controls
