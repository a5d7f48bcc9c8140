#include "drawmode/modes/DragFeedback.h"

#include "graphics/geometry/Rects.h"
#include "graphics/ports/GraphPort.h"
#include "lib/core/Numbers.h"

namespace qor::drawmode {

using namespace graphics;

void ShowHint(document::TGrBaseHandler& editor, std::string text, TPoint mouse, TPoint pixelOffset)
{
    editor.TextMarker.Hide();
    editor.TextMarker.SetText(std::move(text));
    editor.TextMarker.ShowAt(editor.ToLogical(editor.ToDevice(mouse) + pixelOffset));
}

std::string HintNumber(float value, int decimals)
{
    bool fixed = true;
    const std::string text = core::FormatRealCompact(decimals, fixed, value);
    return text == "-0" ? "0" : text;
}

void TRubberBand::Begin(TPoint anchor, TPoint corner)
{
    m_editor.BeginTracking();
    m_rect = {anchor.X, anchor.Y, corner.X, corner.Y};
    m_out = true;
    Draw(m_editor.FeedbackPort);
}

void TRubberBand::MoveTo(TPoint corner)
{
    Draw(m_editor.FeedbackPort);
    m_rect = {m_rect.Left, m_rect.Top, corner.X, corner.Y};
    Draw(m_editor.FeedbackPort);
}

void TRubberBand::End()
{
    Draw(m_editor.FeedbackPort);
    m_out = false;
    m_editor.EndTracking();
}

void TRubberBand::Draw(TGraphPort* port) const
{
    if (!m_out || !port)
        return;
    port->Pen.SetStyle(TLineStyle::Dot);
    port->DrawRectangle(Rect());
    port->Pen.SetStyle(TLineStyle::Solid);
}

TRect TRubberBand::Rect() const
{
    TRect rect = m_rect;
    NormalizeRect(rect);
    return rect;
}

} // namespace qor::drawmode
