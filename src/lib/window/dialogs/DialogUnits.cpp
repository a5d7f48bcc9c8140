#include "lib/window/dialogs/DialogUnits.h"

#include "platform/gui/MessageQueue.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/gui/drawing/Fonts.h"

namespace qor::window {

using namespace gui;

namespace {

constexpr int UnitsPerCharacterWidth = 4;
constexpr int UnitsPerCharacterHeight = 8;
constexpr int PointsPerInch = 72;

TPoint ToPixels(int x, int y, TSize baseUnits)
{
    return {x * baseUnits.Width / UnitsPerCharacterWidth, y * baseUnits.Height / UnitsPerCharacterHeight};
}

} // namespace

TSize MeasureBaseUnits(HFONT font)
{
    constexpr std::string_view Alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
    const TOwned dc{CreateCompatibleDC()};
    SelectObject(dc.Get(), font);
    const int twoCharacters = GetTextExtent(dc.Get(), Alphabet).Width / static_cast<int>(Alphabet.size() / 2);
    return {(twoCharacters + 1) / 2 + 1, GetTextMetrics(dc.Get()).Height};
}

TSize DefaultBaseUnits()
{
    static const TSize units = MeasureBaseUnits(SYSTEM_FONT);
    return units;
}

TSize WindowBaseUnits(HWND window)
{
    const HFONT font{window ? static_cast<std::uint32_t>(SendMessage(window, WM_GETFONT, 0, 0)) : 0};
    return font ? MeasureBaseUnits(font) : DefaultBaseUnits();
}

TSize FontBaseUnits(std::string_view face, int pointSize)
{
    const int height = (pointSize * ScreenPixelsPerInch + PointsPerInch / 2) / PointsPerInch;
    const TOwned font{CreateFontIndirect({.Height = -height, .FaceName = std::string{face}})};
    return MeasureBaseUnits(font.Get());
}

TRect DialogUnitsToPixels(const TRect& rect, TSize baseUnits)
{
    const TPoint size = ToPixels(rect.Width(), rect.Height(), baseUnits);
    return TRect::At(ToPixels(rect.Left, rect.Top, baseUnits), {size.X, size.Y});
}

} // namespace qor::window
