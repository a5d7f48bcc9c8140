#include "controls/popups/Palettes.h"

#include "lib/core/ResourceStream.h"

#include <algorithm>

namespace qor::controls {

namespace {

constexpr int LinePaletteId = 100, SelectorPaletteId = 101;

TPaletteInfo LoadPalette(int id)
{
    core::TResStream stream(PaletteResourceType, id);
    return TPaletteInfo(stream);
}

} // namespace

TPaletteInfo::TPaletteInfo(core::TBaseStream& stream)
{
    for (int left = stream.ReadSmallInt(); left > 0; --left) {
        TPalColorInfo entry{stream.ReadCardinal(), stream.ReadString()};
        if (!stream.IsOk())
            break;
        AddEntry(std::move(entry));
    }
}

void TPaletteInfo::WriteTo(core::TBaseStream& stream) const
{
    stream.WriteInt16(Count());
    for (const TPalColorInfo& entry : m_entries) {
        stream.WriteCardinal(entry.Color);
        stream.WriteString(entry.Name);
    }
}

int TPaletteInfo::IndexOfColor(gui::COLORREF colour) const
{
    const auto found = std::ranges::find(m_entries, colour, &TPalColorInfo::Color);
    return found != m_entries.end() ? static_cast<int>(found - m_entries.begin()) : -1;
}

std::vector<gui::COLORREF> TPaletteInfo::MakeLogPalette() const
{
    std::vector<gui::COLORREF> colours(m_entries.size());
    std::ranges::transform(m_entries, colours.rbegin(), &TPalColorInfo::Color);
    return colours;
}

const TPaletteInfo& LinePalette()
{
    static const TPaletteInfo palette = LoadPalette(LinePaletteId);
    return palette;
}

const TPaletteInfo& SelectorPalette()
{
    static const TPaletteInfo palette = LoadPalette(SelectorPaletteId);
    return palette;
}

} // namespace qor::controls
