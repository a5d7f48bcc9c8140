#include "editor/canvas/ScreenSaver.h"

#include "platform/gui/Control.h"
#include "platform/gui/Window.h"
#include "platform/gui/drawing/Bitmaps.h"

namespace qor::editor {

using namespace gui;

void TScreenSaver::Save(const TRect& rect)
{
    Release();
    const HDC screen = GetDC(m_control.ExistingHandle());
    m_rect = rect;
    m_bitmap.Reset(rect.IsEmpty() ? HBITMAP{} : CreateCompatibleBitmap(screen, rect.Size()));
    if (m_bitmap) {
        m_memory.Reset(CreateCompatibleDC(screen));
        SelectObject(m_memory.Get(), m_bitmap.Get());
        BitBlt(m_memory.Get(), TRect::At({}, rect.Size()), screen, rect.TopLeft());
    }
    ReleaseDC(m_control.ExistingHandle(), screen);
}

void TScreenSaver::Restore() const
{
    if (!IsSaved())
        return;
    const HDC screen = GetDC(m_control.ExistingHandle());
    BitBlt(screen, m_rect, m_memory.Get(), {});
    ReleaseDC(m_control.ExistingHandle(), screen);
}

void TScreenSaver::Release()
{
    m_memory.Reset();
    m_bitmap.Reset();
}

} // namespace qor::editor
