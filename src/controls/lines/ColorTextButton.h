#pragma once

#include "controls/lines/LineControls.h"

namespace qor::controls {

class TSLColorTextButton : public TSLTextButton
{
public:
    using TSLTextButton::TSLTextButton;

    void SetColors(gui::COLORREF normal, gui::COLORREF pressed);

protected:
    void PaintContents() override;

private:
    gui::COLORREF m_normalColor = 0;
    gui::COLORREF m_pressedColor = 0;
};

} // namespace qor::controls
