#pragma once

#include "platform/gui/drawing/Handles.h"

#include <array>

namespace qor::controls {

inline constexpr gui::COLORREF SilverColor = 0xC0C0C0;

/// Black, maroon, green, olive, navy, purple, teal, grey, white, red, lime, yellow, blue, fuchsia, aqua, silver.
inline constexpr std::array<gui::COLORREF, 16> StandardColors{
    0x000000, 0x000080, 0x008000, 0x008080, 0x800000, 0x800080, 0x808000, 0x808080,
    0xFFFFFF, 0x0000FF, 0x00FF00, 0x00FFFF, 0xFF0000, 0xFF00FF, 0xFFFF00, SilverColor};

/// Made once for each colour, and never to be deleted. The pens are one pixel wide.
gui::HBRUSH SolidBrushFor(gui::COLORREF colour);
gui::HPEN SolidPenFor(gui::COLORREF colour);

/// The selected objects, colours and modes of a device context, to be put back after foreign drawing code.
class THDCStore
{
public:
    explicit THDCStore(gui::HDC dc) { Save(dc); }

    void Save(gui::HDC dc);
    void Restore(gui::HDC dc) const;

private:
    gui::HFONT m_font;
    gui::COLORREF m_textColor = 0;
    gui::COLORREF m_backColor = 0;
    int m_backMode = 0;
    int m_rop = 0;
    gui::HPEN m_pen;
    gui::HBRUSH m_brush;
};

} // namespace qor::controls
