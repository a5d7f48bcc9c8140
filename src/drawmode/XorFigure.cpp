#include "drawmode/XorFigure.h"

#include "lib/window/ScopeExit.h"

namespace qor::drawmode {

using document::TGrBaseHandler;
using graphics::TGraphPort;

void DrawOnFeedbackPort(TGrBaseHandler& editor, const std::function<void(TGraphPort&)>& draw)
{
    if (editor.FeedbackPort)
        return draw(*editor.FeedbackPort);
    editor.OpenFeedbackPort();
    const window::TScopeExit close([&editor] { editor.CloseFeedbackPort(); });
    if (editor.FeedbackPort)
        draw(*editor.FeedbackPort);
}

void TXorFigure::Show(const std::function<void(TGraphPort&)>& draw)
{
    Hide();
    TGrBaseHandler::PrepareForXor(m_recording);
    draw(m_recording);
    Toggle();
}

void TXorFigure::Hide()
{
    Toggle();
    m_recording.Clear();
}

void TXorFigure::Toggle() const
{
    if (IsShown())
        DrawOnFeedbackPort(m_editor, [this](TGraphPort& port) { Replay(port); });
}

} // namespace qor::drawmode
