#include "controls/lines/ColorTextButton.h"

#include "controls/drawing/Look.h"

namespace qor::controls {

using namespace gui;

void TSLColorTextButton::SetColors(COLORREF normal, COLORREF pressed)
{
    m_normalColor = normal;
    m_pressedColor = pressed;
    Invalidate();
}

void TSLColorTextButton::PaintContents()
{
    const bool down = EnabledState() && (Pressed() || LooksHeld());
    DrawPlate(Port.DC, ClientRect(), down ? Look().Paper : Look().Face, Look().StrongEdge);
    Port.Font.SetColor(!EnabledState() ? Look().DisabledText : down ? m_pressedColor : m_normalColor);
    if (down)
        Port.Font.AddStyle(graphics::FontBold);
    Port.DrawTextInRect(ClientRect(), Text(), Alignment);
    Port.Font.RemoveStyle(graphics::FontBold);
}

} // namespace qor::controls
