#include "controls/drawing/BitMapDrawer.h"

#include "controls/drawing/Look.h"
#include "controls/drawing/SharedObjects.h"
#include "platform/gui/Screen.h"
#include "platform/gui/drawing/BitmapMasks.h"
#include "platform/gui/drawing/Bitmaps.h"

#include <algorithm>

namespace qor::controls {

using namespace gui;

namespace {

constexpr int HandlesPerList = 100000;

} // namespace

TOwned<HBITMAP> BitmapFromResource(const system::TResourceId& name)
{
    return TOwned{name.IsEmpty() ? HBITMAP{} : LoadBitmap(system::ThisModule(), name)};
}

COLORREF CornerColor(HBITMAP bitmap)
{
    const TOwned dc{CreateCompatibleDC()};
    SelectObject(dc.Get(), bitmap);
    const COLORREF colour = GetPixel(dc.Get(), {0, GetBitmapSize(bitmap).Height - 1});
    return colour == CLR_INVALID ? SilverColor : colour;
}

int TBitMapDrawer::Encode(int list, int image)
{
    return list < 0 || image < 0 ? NoImage : list * HandlesPerList + image;
}

std::optional<TBitMapDrawer::TPlace> TBitMapDrawer::Decode(int handle) const
{
    if (handle < 0 || handle / HandlesPerList >= std::ssize(m_lists))
        return {};
    return TPlace{handle / HandlesPerList, handle % HandlesPerList};
}

HBITMAP TBitMapDrawer::Lookup(int handle) const
{
    const auto place = Decode(handle);
    return place ? m_lists[place->List].Images.Image(place->Image) : HBITMAP{};
}

TSize TBitMapDrawer::ImageSize(int handle) const
{
    const auto place = Decode(handle);
    return place ? m_lists[place->List].Images.Size() : TSize{};
}

int TBitMapDrawer::ListFor(TSize size)
{
    const auto found = std::ranges::find(m_lists, size, [](const TList& list) { return list.Images.Size(); });
    const int index = static_cast<int>(found - m_lists.begin());
    if (found == m_lists.end())
        m_lists.push_back({TImageList(size), {}});
    return index;
}

int TBitMapDrawer::Add(HBITMAP bitmap, bool masked)
{
    if (!bitmap)
        return NoImage;
    const int list = ListFor(GetBitmapSize(bitmap));
    const int image = m_lists[list].Images.Add(bitmap);
    if (image >= 0)
        m_lists[list].Masked.push_back(masked);
    return Encode(list, image);
}

int TBitMapDrawer::AddBitmapHandle(TOwned<HBITMAP> bitmap, bool masked, COLORREF transparent)
{
    if (transparent == UseDefaultColor)
        transparent = SilverColor;
    else if (transparent == UseCornerColor)
        transparent = CornerColor(bitmap.Get());
    if (masked)
        bitmap.Reset(CreateMaskedBitmap(bitmap.Get(), transparent));
    return Add(bitmap.Get(), masked);
}

int TBitMapDrawer::AddBitmaps(const system::TResourceId& bitmap, const system::TResourceId& mask)
{
    TOwned<HBITMAP> image = BitmapFromResource(bitmap);
    const TOwned<HBITMAP> maskImage = BitmapFromResource(mask);
    if (maskImage)
        image.Reset(CreateMaskedBitmap(image.Get(), maskImage.Get()));
    return Add(image.Get(), static_cast<bool>(maskImage));
}

int TBitMapDrawer::AddMaskedResource(const system::TResourceId& bitmap, COLORREF transparent)
{
    return AddBitmapHandle(BitmapFromResource(bitmap), true, transparent);
}

int TBitMapDrawer::AddResource(const system::TResourceId& bitmap, bool transparent, bool byCorner)
{
    return transparent ? AddMaskedResource(bitmap, byCorner ? UseCornerColor : SilverColor) : AddBitmaps(bitmap);
}

void TBitMapDrawer::Draw(HDC dc, TPoint at, int handle, COLORREF background, bool enabled) const
{
    if (!Lookup(handle))
        return;
    const TPlace place = *Decode(handle);
    const TList& list = m_lists[place.List];
    if (list.Masked[place.Image])
        FillRect(dc, TRect::At(at, list.Images.Size()), background == UseDefaultColor ? Look().Face : background);
    list.Images.Draw(dc, at, place.Image, enabled);
}

} // namespace qor::controls
