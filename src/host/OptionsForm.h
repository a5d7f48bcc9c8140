#pragma once

#include "controls/standard/QorEdit.h"
#include "controls/standard/StdControls.h"
#include "host/Properties.h"
#include "platform/gui/Form.h"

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
    controls::TQorCheckBox& m_loadWithWindowsCheck;
    controls::TQorCheckBox& m_autoReloadCheck;
    controls::TQorEdit& m_timeoutEdit;
    controls::TQorButton& m_okBtn;
};

} // namespace qor::host
