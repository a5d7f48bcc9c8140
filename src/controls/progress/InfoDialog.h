#pragma once

#include "controls/dialogs/BaseDialogs.h"

#include <chrono>

namespace qor::controls {

/// The modeless dialog of work that runs no message loop and asks from time to time whether to stop.
class TInfoDialog : public TBaseDialog
{
public:
    TInfoDialog(gui::TComponent* owner, const system::TResourceId& name);
    /// Activates the window that was active before.
    ~TInfoDialog() override;

    /// Whether Cancel was clicked or Escape pressed since the last call. Also lets the dialog paint.
    virtual bool CancelPressed();

private:
    gui::HWND m_previouslyActive;
    gui::TControl* m_cancelButton = nullptr;
};

/// Spares an unchanged text the flicker.
void SetStaticTextIfChanged(gui::TControl& control, std::string_view text);

/// "1:02:05"
std::string ElapsedText(std::chrono::steady_clock::duration elapsed);

} // namespace qor::controls
