#pragma once

#include "document/editing/GrBaseHandler.h"
#include "document/editing/ListPort.h"

namespace qor::drawmode {

/// Runs the drawing on the editor's feedback port, which is opened for the purpose unless a drag holds it open.
void DrawOnFeedbackPort(document::TGrBaseHandler& editor, const std::function<void(graphics::TGraphPort&)>& draw);

/// Feedback that remembers how it was drawn, so that it can be erased whatever has changed since.
/// Its owner passes `DrawFeedback` on to `Replay`, which keeps it whole through paints and scrolling.
class TXorFigure
{
public:
    explicit TXorFigure(document::TGrBaseHandler& editor) : m_editor(editor) {}

    bool IsShown() const { return m_recording.Count() > 0; }
    /// Replaces what is shown.
    void Show(const std::function<void(graphics::TGraphPort&)>& draw);
    void Hide();
    void Replay(graphics::TGraphPort& port) const { m_recording.ReplayTo(port); }

private:
    void Toggle() const;

    document::TGrBaseHandler& m_editor;
    document::TListPort m_recording;
};

} // namespace qor::drawmode
