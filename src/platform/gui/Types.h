#pragma once

#include "platform/system/Points.h"

#include <cstdint>

namespace qor::gui {

/// An index into one of the layer's tables; 0 is no object. The tag keeps the kinds apart.
template <typename Tag>
struct THandle
{
    std::uint32_t Value = 0;

    constexpr explicit operator bool() const { return Value != 0; }
    friend constexpr bool operator==(THandle, THandle) = default;
    friend constexpr bool operator<(THandle a, THandle b) { return a.Value < b.Value; }
};

using HWND = THandle<struct WindowTag>;
using HDC = THandle<struct DeviceContextTag>;

using WPARAM = std::uintptr_t;
using LPARAM = std::intptr_t;
using LRESULT = std::intptr_t;

/// 0x00BBGGRR, as documents store it.
using COLORREF = std::uint32_t;

constexpr COLORREF RGB(int red, int green, int blue)
{
    return static_cast<COLORREF>((red & 0xFF) | (green & 0xFF) << 8 | (blue & 0xFF) << 16);
}

constexpr int GetRValue(COLORREF colour)
{
    return static_cast<int>(colour & 0xFF);
}

constexpr int GetGValue(COLORREF colour)
{
    return static_cast<int>(colour >> 8 & 0xFF);
}

constexpr int GetBValue(COLORREF colour)
{
    return static_cast<int>(colour >> 16 & 0xFF);
}

} // namespace qor::gui
