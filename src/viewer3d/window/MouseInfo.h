#pragma once

#include "platform/system/Points.h"

#include <algorithm>
#include <cstdlib>

namespace qor::viewer3d {

/// Degrees about the two axes of the screen.
struct TTurn
{
    int AboutVertical = 0;
    int AboutHorizontal = 0;

    friend bool operator==(TTurn, TTurn) = default;
};

/// Tells a click from a drag, and how far a drag turns the model: once round for the whole area.
class TMouseInfo
{
public:
    void SetArea(TSize area) { m_area = {std::max(area.Width, 1), std::max(area.Height, 1)}; }
    bool Pressed() const { return m_pressed; }

    void Press(TPoint point)
    {
        m_press = m_last = point;
        m_pressed = true;
        m_dragged = false;
    }

    /// Moves of less than a degree add up.
    TTurn DragTo(TPoint point)
    {
        constexpr int ClickTolerance = 5, FullTurn = 360;
        m_dragged = m_dragged || std::abs(point.X - m_press.X) + std::abs(point.Y - m_press.Y) > ClickTolerance;
        const TTurn turn{(point.X - m_last.X) * FullTurn / m_area.Width,
                         (m_last.Y - point.Y) * FullTurn / m_area.Height};
        if (!m_dragged || turn == TTurn{})
            return {};
        m_last = point;
        return turn;
    }

    /// Answers whether it was a click.
    bool Release()
    {
        const bool clicked = m_pressed && !m_dragged;
        m_pressed = false;
        return clicked;
    }

private:
    TSize m_area{1, 1};
    TPoint m_press;
    TPoint m_last;
    bool m_pressed = false;
    bool m_dragged = false;
};

} // namespace qor::viewer3d
