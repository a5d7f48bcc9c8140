#include "controls/toolbars/ToolImage.h"

#include "controls/drawing/BitMapDrawer.h"
#include "controls/drawing/SharedObjects.h"
#include "platform/gui/drawing/BitmapMasks.h"
#include "platform/gui/drawing/Bitmaps.h"

namespace qor::controls {

using namespace gui;

namespace {

constexpr int DownImageOffset = 200;

} // namespace

TImageListItem::TImageListItem(TOwned<HBITMAP> up, TOwned<HBITMAP> down)
    : m_up(std::move(up)), m_down(std::move(down)), m_size(GetBitmapSize(m_up.Get()))
{}

void TImageListItem::Draw(HDC dc, TPoint at, bool checked, bool enabled) const
{
    const TSavedDC saved(dc);
    if (m_painter)
        m_painter(dc, TRect::At(at, m_size), checked, enabled);
    else
        DrawBitmap(dc, at, (checked && m_down ? m_down : m_up).Get(),
                   enabled ? TBitmapLook::Normal : TBitmapLook::Disabled);
}

void TImageListItem::DrawCentered(HDC dc, const TRect& rect, bool checked, bool enabled) const
{
    Draw(dc, rect.Centre() - TPoint{m_size.Width / 2, m_size.Height / 2}, checked, enabled);
}

TToolImage AddToolImage(HBITMAP bitmap, HBITMAP downBitmap)
{
    TOwned up{CreateMaskedBitmap(bitmap, SilverColor)};
    if (!up)
        return nullptr;
    return std::make_shared<TImageListItem>(std::move(up), TOwned{CreateMaskedBitmap(downBitmap, SilverColor)});
}

TToolImage AddToolImage(TSize size, TImageListItem::TPainter painter)
{
    return std::make_shared<TImageListItem>(size, std::move(painter));
}

TToolImage AddToolImageFromResource(const system::TResourceId& bitmap, bool withDownImage)
{
    TOwned<HBITMAP> up = BitmapFromResource(bitmap);
    if (!up)
        return nullptr;
    TOwned<HBITMAP> down;
    if (withDownImage && bitmap.Number != 0)
        down = BitmapFromResource(bitmap.Number + DownImageOffset);
    return std::make_shared<TImageListItem>(std::move(up), std::move(down));
}

} // namespace qor::controls
