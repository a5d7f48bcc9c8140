#pragma once

#include "lib/window/dialogs/Dialog.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Window.h"

#include <deque>
#include <gtest/gtest.h>

namespace qor::window {

/// Clicks from the message loop, so that a dialog that the click opens does not hold up the caller.
inline void PostClick(TDialog& dialog, int id)
{
    gui::PostMessage(dialog.Handle(), gui::WM_COMMAND, id, gui::ToParam(dialog.DlgItem(id).Handle()));
}

/// Takes one step each time that a modal dialog waits for the user. A dialog too many, or too few, fails the test.
class TScriptedUser
{
public:
    using TStep = std::function<void(TDialog&)>;

    TScriptedUser(std::initializer_list<TStep> steps) : m_steps(steps) { m_timer.Start(PollInterval); }
    ~TScriptedUser() { EXPECT_EQ(m_steps.size(), 0u) << "dialogs that never came"; }

private:
    static constexpr unsigned PollInterval = 20;

    void Act()
    {
        for (const gui::HWND window : gui::TopLevelWindows()) {
            auto* dialog = gui::FindControlAs<TDialog>(window);
            if (dialog && dialog->IsModal() && dialog->ModalResult == 0 && gui::IsWindowEnabled(window))
                return TakeStep(*dialog);
        }
    }

    void TakeStep(TDialog& dialog)
    {
        if (m_steps.empty()) {
            ADD_FAILURE() << "unexpected dialog " << dialog.Text();
            dialog.ModalResult = gui::IDCANCEL;
            return;
        }
        const TStep step = std::move(m_steps.front());
        m_steps.pop_front();
        step(dialog);
    }

    std::deque<TStep> m_steps;
    gui::TTimer m_timer{[this] { Act(); }};
};

inline TScriptedUser::TStep Clicks(int id)
{
    return [id](TDialog& dialog) { PostClick(dialog, id); };
}

} // namespace qor::window
