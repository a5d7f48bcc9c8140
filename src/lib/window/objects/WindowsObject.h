#pragma once

#include "lib/window/objects/WindowObject.h"
#include "platform/gui/Form.h"

namespace qor::window {

/// The command "Exit".
inline constexpr int CM_EXIT = 20244;

/// Selects the constructor that leaves the window out of its owner's ring.
inline constexpr struct TCreateNewObject
{
} CreateNewObject;

/// The window object on a form. One made by `gui::Make` frees itself when it is closed.
class TWindowsObject : public TWindowObjectOf<gui::TForm>
{
public:
    /// Joins the owner's ring. Without an owner it belongs to the application.
    explicit TWindowsObject(gui::TComponent* owner);
    TWindowsObject(TCreateNewObject, gui::TComponent* owner);
    TWindowsObject(TCreateForItem, gui::TControl* parent, int id);

    const THandlerTable& Handlers() const override;

    /// The form's own scroll bars are off at first.
    void SetNoScrollBars(bool off);
    void UpdateScrollBars() override;

    void CloseWindow() override { Close(); }
    bool CloseQuery() override;

    /// Closes the main window; any other passes the command on.
    virtual void CmExit(gui::TMessage& message);
    /// Keeps the arrow keys from moving the focus.
    virtual void CMDialogKey(gui::TMessage& message);

protected:
    void DoClose(gui::TCloseAction& action) override;

private:
    bool IsMainWindow() const;

    bool m_noScrollBars = false;
};

} // namespace qor::window
