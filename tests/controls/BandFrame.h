#pragma once

#include "controls/Messages.h"
#include "lib/window/objects/Window.h"
#include "platform/gui/Application.h"
#include "platform/gui/MessageQueue.h"

namespace qor::controls {

/// A frame that docks its children and records what they tell it.
class TBandFrame : public window::TWindow
{
public:
    using TRequest = std::pair<gui::WPARAM, gui::LPARAM>;

    TBandFrame() : TWindow(nullptr, "Bands") { SetClientSize({600, 400}); }

    void Open()
    {
        BuildWindow();
        Show();
        Dock();
    }

    /// Answers what is left free.
    TRect Dock()
    {
        TRect free = ClientRect();
        ForEachChildWindow([&](gui::TControl& band) { band.Perform(WM_DOCK, 1, gui::ToParam(&free)); });
        return free;
    }

    void Dispatch(gui::TMessage& message) override
    {
        if (message.Msg == gui::WM_COMMAND)
            m_commands.push_back(window::CommandId(message));
        else if (message.Msg == WM_EDITORREQUEST)
            Requests.emplace_back(message.WParam, message.LParam);
        else if (message.Msg == WM_REDOCK)
            Dock();
        else
            TWindow::Dispatch(message);
    }

    std::vector<int> TakeCommands()
    {
        gui::Application().ProcessMessages();
        return std::exchange(m_commands, {});
    }

    std::vector<TRequest> Requests;

private:
    std::vector<int> m_commands;
};

inline void DragMouse(gui::TControl& control, TPoint from, TPoint to)
{
    const gui::HWND window = control.Handle();
    gui::SendMessage(window, gui::WM_LBUTTONDOWN, 0, gui::ToParam(from));
    gui::SendMessage(window, gui::WM_LBUTTONUP, 0, gui::ToParam(to));
    gui::Application().ProcessMessages();
}

inline void ClickAt(gui::TControl& control, TPoint point = {3, 3})
{
    DragMouse(control, point, point);
}

/// Through the queue, as a real key comes.
inline void PressKey(gui::TControl& focused, int key, unsigned message = gui::WM_KEYDOWN)
{
    gui::PostMessage(focused.Handle(), message, key);
    gui::Application().ProcessMessages();
}

} // namespace qor::controls
