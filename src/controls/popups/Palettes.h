#pragma once

#include "platform/gui/Types.h"

#include <string>
#include <vector>

namespace qor::core {
class TBaseStream;
}

namespace qor::controls {

/// Transparent; on the structure pages, the object's own colour.
inline constexpr gui::COLORREF NoColor = 0x20000000;

inline constexpr int PaletteResourceType = 12002;

struct TPalColorInfo
{
    gui::COLORREF Color = 0;
    std::string Name;
};

class TPaletteInfo
{
public:
    TPaletteInfo() = default;
    /// Keeps the entries that could be read whole.
    explicit TPaletteInfo(core::TBaseStream& stream);

    void WriteTo(core::TBaseStream& stream) const;

    int Count() const { return static_cast<int>(m_entries.size()); }
    const TPalColorInfo& ColorAt(int index) const { return m_entries.at(index); }
    void AddEntry(TPalColorInfo entry) { m_entries.push_back(std::move(entry)); }
    /// -1 when no entry has exactly that colour.
    int IndexOfColor(gui::COLORREF colour) const;
    /// The colours from the last to the first, for `gui::CreatePalette`.
    std::vector<gui::COLORREF> MakeLogPalette() const;

private:
    std::vector<TPalColorInfo> m_entries;
};

/// The 28 colours of the palette line.
const TPaletteInfo& LinePalette();
/// The 256 colours of the colour selector, which are also the program's palette for bitmaps.
const TPaletteInfo& SelectorPalette();

} // namespace qor::controls
