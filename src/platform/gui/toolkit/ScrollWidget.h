#pragma once

#include "platform/gui/Window.h"

#include <QScrollBar>

#include <functional>

namespace qor::gui {

/// A scroll bar that reports what the user asks for and leaves it to its owner to set the position.
class TScrollWidget : public QScrollBar
{
public:
    /// `onScroll` gets an SB_ code, outside Qt's handlers and only while the window lives.
    TScrollWidget(HWND window, std::function<void(int code, int trackPosition)> onScroll);

    void SetInfo(const SCROLLINFO& info);
    int TrackPosition() const { return m_trackPosition; }

protected:
    void mouseReleaseEvent(QMouseEvent* event) override;

private:
    void Report(int code);

    HWND m_window;
    std::function<void(int, int)> m_onScroll;
    int m_position = 0;
    int m_trackPosition = 0;
};

/// The greatest position that a bar can take.
int LastPosition(const SCROLLINFO& info);

} // namespace qor::gui
