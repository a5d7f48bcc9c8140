#pragma once

#include "platform/gui/drawing/Handles.h"
#include "platform/system/Resources.h"

#include <functional>
#include <memory>

namespace qor::controls {

/// The picture of a tool, with an optional second one for when the tool is down.
class TImageListItem
{
public:
    using TPainter = std::function<void(gui::HDC dc, const TRect& rect, bool checked, bool enabled)>;

    explicit TImageListItem(gui::TOwned<gui::HBITMAP> up, gui::TOwned<gui::HBITMAP> down = {});
    TImageListItem(TSize size, TPainter painter) : m_size(size), m_painter(std::move(painter)) {}

    TSize Size() const { return m_size; }
    bool HasDownImage() const { return static_cast<bool>(m_down); }

    void Draw(gui::HDC dc, TPoint at, bool checked, bool enabled) const;
    void DrawCentered(gui::HDC dc, const TRect& rect, bool checked, bool enabled) const;

private:
    gui::TOwned<gui::HBITMAP> m_up;
    gui::TOwned<gui::HBITMAP> m_down;
    TSize m_size;
    TPainter m_painter;
};

/// An image lives as long as something shows it.
using TToolImage = std::shared_ptr<const TImageListItem>;

/// Copies the bitmaps with silver made transparent. Null without the first.
TToolImage AddToolImage(gui::HBITMAP bitmap, gui::HBITMAP downBitmap = {});
/// An image that is drawn each time, straight onto the button: the way to keep text and structures free of fringes.
TToolImage AddToolImage(TSize size, TImageListItem::TPainter painter);
/// Null when it is missing. The down image is the bitmap whose number is 200 higher, if there is one.
TToolImage AddToolImageFromResource(const system::TResourceId& bitmap, bool withDownImage = false);

} // namespace qor::controls
