#pragma once

#include "platform/gui/Form.h"
#include "platform/gui/ListControls.h"

namespace qor::gui {
class TBitBtn;
}

namespace qor::controls {

/// To each control of a form dialog before OK ends it. A result other than 0 objects.
inline constexpr unsigned WM_VALIDATECONTROL = 0xAF80;

/// A dialog whose constructor makes its controls, as its own components. The buttons with the modal results IDOK and
/// IDCANCEL lead to OkPressed and CancelPressed.
class TQorCustomDialog : public gui::TForm
{
public:
    explicit TQorCustomDialog(gui::TComponent* owner = nullptr);

    int ShowModal() override;
    void Dispatch(gui::TMessage& message) override;

    /// Reports the first control that objects, and gives it the focus.
    virtual bool ValidateControls();
    virtual void TransferValues(bool /*toControls*/) {}
    virtual void OkPressed();
    virtual void CancelPressed();
    /// With `validate` it ends only when the controls are valid, and reads them.
    virtual void EndDialog(int result, bool validate);

private:
    void PrepareButtons();
    bool TakeDialogKey(int key);

    gui::TBitBtn* m_okButton = nullptr;
    gui::TBitBtn* m_cancelButton = nullptr;
};

class TQorDialog : public TQorCustomDialog
{
public:
    using TQorCustomDialog::TQorCustomDialog;
};

class TQorCheckListBox : public gui::TCheckListBox
{
public:
    using TCheckListBox::TCheckListBox;
};

} // namespace qor::controls
