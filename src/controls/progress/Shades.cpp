#include "controls/progress/Shades.h"

#include "platform/gui/Screen.h"
#include "platform/gui/drawing/DeviceContext.h"

#include <algorithm>

namespace qor::controls {

using namespace gui;

namespace {

constexpr int ShadeStep = 64, Grey = 128, Silver = 192;

int Channel(COLORREF colour, int shift)
{
    return static_cast<int>(colour >> shift & 0xFF);
}

template <typename Function>
COLORREF FromChannels(Function channelAt)
{
    COLORREF colour = 0;
    for (const int shift : {0, 8, 16})
        colour |= static_cast<COLORREF>(std::clamp(channelAt(shift), 0, 255)) << shift;
    return colour;
}

} // namespace

COLORREF LighterShade(COLORREF colour)
{
    return FromChannels([=](int shift) { return Channel(colour, shift) + ShadeStep; });
}

COLORREF DarkerShade(COLORREF colour)
{
    if (colour == GetSysColor(COLOR_BTNFACE))
        return GetSysColor(COLOR_BTNSHADOW);
    return FromChannels([=](int shift) { return Channel(colour, shift) - ShadeStep; });
}

COLORREF MapToSystemColors(COLORREF colour)
{
    return FromChannels([=](int shift) {
        const int shadow = Channel(GetSysColor(COLOR_BTNSHADOW), shift);
        const int face = Channel(GetSysColor(COLOR_BTNFACE), shift);
        return shadow + (Channel(colour, shift) - Grey) * (face - shadow) / (Silver - Grey);
    });
}

void Draw3DBlock(HDC dc, const TRect& rect, COLORREF face, COLORREF dark, COLORREF light, int edgeWidth)
{
    if (rect.Width() < 2 * edgeWidth || rect.Height() < 2 * edgeWidth)
        return;
    FillRect(dc, rect, dark);
    FillRect(dc, {rect.Left, rect.Top, rect.Right - edgeWidth, rect.Bottom - edgeWidth}, light);
    FillRect(dc, rect.Inflated(-edgeWidth, -edgeWidth), face);
}

} // namespace qor::controls
