#pragma once

#include "platform/gui/Types.h"

#include <utility>

// Drawing objects and device contexts belong to the user-interface thread.
namespace qor::gui {

using HPEN = THandle<struct PenTag>;
using HBRUSH = THandle<struct BrushTag>;
using HFONT = THandle<struct FontTag>;
using HBITMAP = THandle<struct BitmapTag>;
using HPALETTE = THandle<struct PaletteTag>;
using HMETAFILE = THandle<struct MetafileTag>;

/// An object may be deleted while it is selected: the device context keeps what it needs. Stock objects stay.
void DeleteObject(HPEN pen);
void DeleteObject(HBRUSH brush);
void DeleteObject(HFONT font);
void DeleteObject(HBITMAP bitmap);
void DeleteObject(HPALETTE palette);
void DeleteObject(HMETAFILE metafile);
void DeleteDC(HDC dc);

/// Owns a drawing object or a device context: `TOwned pen{CreatePen(PS_SOLID, 1, colour)};`.
template <typename Handle>
class TOwned
{
public:
    TOwned() = default;
    explicit TOwned(Handle handle) : m_handle(handle) {}
    TOwned(TOwned&& other) noexcept : m_handle(other.Release()) {}
    ~TOwned() { Reset(); }

    TOwned& operator=(TOwned&& other) noexcept
    {
        Reset(other.Release());
        return *this;
    }

    Handle Get() const { return m_handle; }
    explicit operator bool() const { return static_cast<bool>(m_handle); }
    Handle Release() { return std::exchange(m_handle, Handle{}); }

    void Reset(Handle handle = {})
    {
        if (const Handle old = std::exchange(m_handle, handle))
            Delete(old);
    }

private:
    static void Delete(HDC dc) { DeleteDC(dc); }
    static void Delete(auto object) { DeleteObject(object); }

    Handle m_handle;
};

} // namespace qor::gui
