#include "platform/gui/drawing/Objects.h"

#include "platform/gui/drawing/Context.h"
#include "platform/gui/drawing/ObjectTable.h"

#include <algorithm>

namespace qor::gui {
namespace {

constexpr COLORREF Black = 0x000000;
constexpr COLORREF White = 0xFFFFFF;
constexpr COLORREF Grey = 0x808080;
constexpr COLORREF LightGrey = 0xC0C0C0;

struct TPens : TObjectTable<HPEN, LOGPEN>
{
    TPens() : TObjectTable({{PS_SOLID, 0, Black}, {PS_SOLID, 0, White}, {PS_NULL}}) {}
};

auto& Pens()
{
    return Immortal<TPens>();
}

struct TBrushes : TObjectTable<HBRUSH, LOGBRUSH>
{
    TBrushes()
        : TObjectTable({{BS_SOLID, White}, {BS_SOLID, Black}, {BS_NULL}, {BS_SOLID, Grey}, {BS_SOLID, LightGrey}})
    {}
};

auto& Brushes()
{
    return Immortal<TBrushes>();
}

auto& Palettes()
{
    return Immortal<TObjectTable<HPALETTE, std::vector<COLORREF>>>();
}

} // namespace

HPEN CreatePenIndirect(const LOGPEN& pen)
{
    return Pens().Add(pen);
}

HPEN CreatePen(TLogPenStyle style, int width, COLORREF colour)
{
    return CreatePenIndirect({style, width, colour});
}

LOGPEN GetObject(HPEN pen)
{
    return Pens().FindOr(pen, {PS_NULL});
}

void DeleteObject(HPEN pen)
{
    Pens().Remove(pen);
}

HBRUSH CreateBrushIndirect(const LOGBRUSH& brush)
{
    return Brushes().Add(brush);
}

HBRUSH CreateSolidBrush(COLORREF colour)
{
    return CreateBrushIndirect({BS_SOLID, colour});
}

HBRUSH CreateHatchBrush(THatch hatch, COLORREF colour)
{
    return CreateBrushIndirect({BS_HATCHED, colour, hatch});
}

LOGBRUSH GetObject(HBRUSH brush)
{
    return Brushes().FindOr(brush, {BS_NULL});
}

void DeleteObject(HBRUSH brush)
{
    Brushes().Remove(brush);
}

HPALETTE CreatePalette(std::span<const COLORREF> entries)
{
    return Palettes().Add({entries.begin(), entries.end()});
}

std::vector<COLORREF> GetPaletteEntries(HPALETTE palette)
{
    return Palettes().FindOr(palette, {});
}

int GetNearestPaletteIndex(HPALETTE palette, COLORREF colour)
{
    const auto* entries = Palettes().Find(palette);
    return entries ? NearestColorIndex(*entries, colour) : 0;
}

void DeleteObject(HPALETTE palette)
{
    Palettes().Remove(palette);
}

int NearestColorIndex(std::span<const COLORREF> entries, COLORREF colour)
{
    const auto distance = [colour](COLORREF entry) {
        const int red = GetRValue(entry) - GetRValue(colour);
        const int green = GetGValue(entry) - GetGValue(colour);
        const int blue = GetBValue(entry) - GetBValue(colour);
        return red * red + green * green + blue * blue;
    };
    return static_cast<int>(std::ranges::min_element(entries, {}, distance) - entries.begin());
}

COLORREF ResolveColor(HPALETTE palette, COLORREF colour)
{
    const std::size_t index = colour & 0xFFFF;
    if (colour != PALETTEINDEX(static_cast<int>(index)))
        return colour & White;
    const auto* entries = Palettes().Find(palette);
    return entries && index < entries->size() ? (*entries)[index] & White : Black;
}

} // namespace qor::gui
