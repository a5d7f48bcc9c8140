#pragma once

// The controls of the suite's forms, beside the edit of QorEdit.h.

#include "platform/gui/Buttons.h"
#include "platform/gui/Panels.h"
#include "platform/gui/TextControls.h"

namespace qor::controls {

enum TQorPanelStyle
{
    psPanel,
    psGroupBox
};

/// A panel that can also be a group box, whose mnemonic then focuses its first child.
class TQorCustomPanel : public gui::TPanel
{
public:
    using TPanel::TPanel;

    void Dispatch(gui::TMessage& message) override;

    TQorPanelStyle PanelStyle() const { return m_panelStyle; }
    void SetPanelStyle(TQorPanelStyle style);

protected:
    TRect AlignArea() const override;
    void Paint(gui::HDC dc) override;
    void Resize() override;

private:
    int CaptionHeight() const;
    bool FocusFirstChild();

    TQorPanelStyle m_panelStyle = psPanel;
};

/// Opens the topic in the help file of the control's form, or in the program's when the form names none.
bool ShowFormHelp(const gui::TControl& control, int context);

/// A button of the kind Help opens the topic of its `HelpContext`.
class TQorCustomButton : public gui::TBitBtn
{
public:
    using TBitBtn::TBitBtn;

    void Click() override;
};

class TQorPanel : public TQorCustomPanel
{
public:
    using TQorCustomPanel::TQorCustomPanel;
};

class TQorButton : public TQorCustomButton
{
public:
    using TQorCustomButton::TQorCustomButton;
};

class TQorCheckBox : public gui::TCheckBox
{
public:
    using TCheckBox::TCheckBox;
};

class TQorStatic : public gui::TStaticText
{
public:
    using TStaticText::TStaticText;
};

} // namespace qor::controls
