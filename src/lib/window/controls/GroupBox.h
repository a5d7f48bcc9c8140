#pragma once

#include "lib/window/controls/DialogControl.h"
#include "platform/gui/Panels.h"

namespace qor::window {

/// A frame around controls that are its siblings. One of three pixels or less is a dividing line.
class TOWLGroupBox : public TDialogControl<gui::TGroupBox>
{
public:
    TOWLGroupBox(gui::TControl* parent, int id, std::string_view title, int x, int y, int width, int height);
    TOWLGroupBox(TCreateDetached, gui::TComponent* owner, int id);
    TOWLGroupBox(gui::TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item);

    /// Sends the parent a notification of this box, whose code is the id of the button that has changed.
    void NotifyParent(int code);

    /// The control that the mnemonic focuses; for a radio button, the checked one of its group.
    gui::TControl* LinkedControl() const { return m_linkedControl; }
    void SetLinkedControl(gui::TControl* control);

    bool Notify = true;  ///< whether `NotifyParent` does anything
    bool Shaded = false; ///< a sunken frame below the caption

    const THandlerTable& Handlers() const override;

protected:
    void SetItemStyle(std::uint32_t style, std::string_view className) override;
    std::string_view BorClassName() const override { return "BorShade"; }
    void Paint(gui::HDC dc) override;
    void Notification(gui::TComponent& removed) override;

private:
    void OnControlReplaced(gui::TMessage& message);
    void OnDialogChar(gui::TMessage& message);
    gui::TControl* MnemonicTarget() const;
    void PaintShaded(gui::HDC dc);
    void PaintCaptioned(gui::HDC dc);

    gui::TControl* m_linkedControl = nullptr;
};

/// An etched line along the inside of the rectangle.
void DrawGroupFrame(gui::HDC dc, const TRect& rect);

TOWLGroupBox* BindGroupBox(gui::TComponent* parent, int id);

} // namespace qor::window
