#pragma once

#include "platform/gui/ImageList.h"
#include "platform/system/Resources.h"

#include <deque>
#include <optional>

namespace qor::controls {

/// As a transparent colour: that of the bitmap's bottom-left pixel.
inline constexpr gui::COLORREF UseCornerColor = 0xF0FFFFFF;
/// Silver as a transparent colour, the button face as a background.
inline constexpr gui::COLORREF UseDefaultColor = 0xFFFFFFFF;

/// Empty when the module has no such bitmap.
gui::TOwned<gui::HBITMAP> BitmapFromResource(const system::TResourceId& name);
/// The bottom-left pixel; silver when there is none.
gui::COLORREF CornerColor(gui::HBITMAP bitmap);

/// A store of images, each named by one number.
class TBitMapDrawer
{
public:
    static constexpr int NoImage = -1;

    struct TPlace
    {
        int List = 0;
        int Image = 0;
    };

    static int Encode(int list, int image);
    std::optional<TPlace> Decode(int handle) const;
    /// None for an invalid handle.
    gui::HBITMAP Lookup(int handle) const;

    int ImageWidth(int handle) const { return ImageSize(handle).Width; }
    int ImageHeight(int handle) const { return ImageSize(handle).Height; }

    // Each answers the image's handle, or `NoImage`.

    int AddBitmapHandle(gui::TOwned<gui::HBITMAP> bitmap, bool masked, gui::COLORREF transparent = UseDefaultColor);
    /// The image is transparent where the mask is white.
    int AddBitmaps(const system::TResourceId& bitmap, const system::TResourceId& mask = {});
    int AddMaskedResource(const system::TResourceId& bitmap, gui::COLORREF transparent);
    int AddResource(const system::TResourceId& bitmap, bool transparent = false, bool byCorner = false);

    /// A masked image is drawn over a rectangle of the background colour.
    void Draw(gui::HDC dc, TPoint at, int handle, gui::COLORREF background = UseDefaultColor,
              bool enabled = true) const;

private:
    struct TList
    {
        gui::TImageList Images;
        std::vector<bool> Masked;
    };

    int ListFor(TSize size);
    int Add(gui::HBITMAP bitmap, bool masked);
    TSize ImageSize(int handle) const;

    std::deque<TList> m_lists;
};

} // namespace qor::controls
