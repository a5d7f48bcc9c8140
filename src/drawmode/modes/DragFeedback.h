#pragma once

#include "document/editing/GrBaseHandler.h"

namespace qor::drawmode {

/// XOR colour of the lines that help with a drag.
inline constexpr gui::COLORREF GuideColour = gui::RGB(255, 127, 127);

/// Where a hint stands, in pixels from the mouse.
inline constexpr TPoint HintBelow{0, 15}, HintBeside{15, 6};

void ShowHint(document::TGrBaseHandler& editor, std::string text, TPoint mouse, TPoint pixelOffset);
/// Without trailing zeros.
std::string HintNumber(float value, int decimals);

/// The dotted rectangle of a drag that selects. It has the editor track the mouse while it is out.
class TRubberBand
{
public:
    explicit TRubberBand(document::TGrBaseHandler& editor) : m_editor(editor) {}

    void Begin(TPoint anchor, TPoint corner);
    void MoveTo(TPoint corner);
    void End();
    /// In XOR; nothing while the band is not out.
    void Draw(graphics::TGraphPort* port) const;
    /// Normalised.
    TRect Rect() const;

private:
    document::TGrBaseHandler& m_editor;
    TRect m_rect;
    bool m_out = false;
};

} // namespace qor::drawmode
