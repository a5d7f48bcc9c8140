#include "drawmode/text/TextEditHandler.h"

#include "drawmode/text/TextGeometry.h"
#include "graphics/geometry/Rects.h"
#include "platform/gui/Messages.h"

namespace qor::drawmode {

using namespace graphics;

TTextEditHandler::TTextEditHandler(document::TGrBaseHandler& editor, const TDrawText& text)
    : m_editor(editor), m_text(text), m_height(text.TextHeight())
{}

void TTextEditHandler::ParagraphsChanged(const TTextPos& start, int moreLines)
{
    AddRows(SpanOfLine(m_text.Text(), start.Line).Top, SpanOfLine(m_text.Text(), start.Line, moreLines).Bottom);
}

void TTextEditHandler::RangeChanged(const TTextPos& start)
{
    AddRows(SpanOfLine(m_text.Text(), start.Line).Top, m_height);
}

void TTextEditHandler::AllChanged()
{
    m_dirty = m_dirty.United(m_text.GetBounds());
    AddRows(0, m_height);
}

void TTextEditHandler::AddRows(int top, int bottom)
{
    if (const int before = std::exchange(m_height, m_text.TextHeight()); before != m_height)
        bottom = std::max(before, m_height);

    // The bounds have a margin for letters that lean out.
    const TRect bounds = m_text.GetBounds();
    const float frameTop = m_text.GetExtent().Top;
    const int margin = RealToIntClamped(frameTop) - bounds.Top;
    const auto onPage = [&](int y) { return RealToIntClamped(frameTop + IntToReal(y) * m_text.ScaleY()); };
    m_dirty = m_dirty.United({bounds.Left, onPage(top) - margin, bounds.Right, onPage(bottom) + margin});
}

bool TTextEditHandler::Flush()
{
    if (m_dirty.IsEmpty())
        return true;
    if (m_editor.SendInterfaceCommand(document::ifcPeekCanvasMessage, gui::WM_KEYDOWN))
        return false;
    m_editor.InvalidateRect(TakeDirty());
    return true;
}

} // namespace qor::drawmode
