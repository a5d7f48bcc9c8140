#pragma once

#include "host/Properties.h"
#include "platform/gui/Buttons.h"
#include "platform/gui/Form.h"
#include "platform/gui/TextControls.h"

namespace qor::host {

/// The modeless options dialog. Closing it only hides it.
class TOptionsForm : public gui::TForm
{
public:
    explicit TOptionsForm(TBridgeonProperties& properties);

    void Dispatch(gui::TMessage& message) override;
    void ShowOptions();

private:
    void AddOptions();
    void AddButtons();
    bool ApplyOptions();

    TBridgeonProperties& m_properties;
    gui::TCheckBox& m_loadWithWindowsCheck;
    gui::TCheckBox& m_autoReloadCheck;
    gui::TEdit& m_timeoutEdit;
    gui::TBitBtn& m_okBtn;
};

} // namespace qor::host
