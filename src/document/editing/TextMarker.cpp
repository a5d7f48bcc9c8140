#include "document/editing/TextMarker.h"

#include "document/editing/GrBaseHandler.h"
#include "document/editing/ViewPref.h"
#include "graphics/ports/GraphPort.h"

namespace qor::document {

using namespace graphics;

void TTextMarker::SetText(std::string text)
{
    if (text == m_text)
        return;
    Toggle();
    m_text = std::move(text);
    Toggle();
}

void TTextMarker::ShowAt(TPoint point)
{
    Hide();
    m_point = point;
    m_shown = ViewPref().InfoCursor;
    Toggle();
}

void TTextMarker::Hide()
{
    Toggle();
    m_shown = false;
}

void TTextMarker::Toggle() const
{
    constexpr int HalfPoints = 18;
    if (!m_shown || m_text.empty())
        return;
    const TMarksDrawing marks(m_handler);
    if (TGraphPort* port = marks.Port()) {
        port->Font.Define(DefaultFontInfo.Face, HalfPoints, 0, WhiteColor);
        port->DrawTextAt(m_handler.ToDevice(m_point), m_text);
    }
}

} // namespace qor::document
