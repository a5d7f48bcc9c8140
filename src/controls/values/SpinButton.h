#pragma once

#include "controls/panels/PortControl.h"
#include "controls/toolbars/ToolImage.h"
#include "lib/window/controls/TextControls.h"

namespace qor::controls {

/// Two arrows to the right of an edit, which send it WM_STEPUP and WM_STEPDOWN.
class TUpDownButton : public TPortControl
{
public:
    TUpDownButton(gui::TControl* parent, gui::TCustomEdit& edit);

    const window::THandlerTable& Handlers() const override;
    void InitWindow() override;

protected:
    enum class THalf
    {
        None,
        Up,
        Down
    };

    virtual void SetPressedHalf(THalf half);
    void SendStep();

    void PaintContents(graphics::TDCPort& port) override;
    void MouseDown(gui::TMouseButton button, TPoint point) override;
    void MouseUp(gui::TMouseButton button, TPoint point) override;
    void Notification(gui::TComponent& removed) override;

private:
    void PlaceBesideEdit();

    gui::TCustomEdit* m_edit = nullptr;
    TToolImage m_upArrow;
    TToolImage m_downArrow;
    THalf m_pressed = THalf::None;
};

/// Steps again while it is held, and faster after a while.
class TUpDownTimeButton : public TUpDownButton
{
public:
    using TUpDownButton::TUpDownButton;

    const window::THandlerTable& Handlers() const override;

protected:
    void SetPressedHalf(THalf half) override;

private:
    void WMTimer();

    std::uint32_t m_pressTime = 0; ///< 0 once it repeats fast
};

/// What the value edits share: a text to fall back on, and a spin button that shows and greys with the edit. The button
/// lies outside the edit's item, so a template leaves 8 units free to its right.
class TSpinEdit : public window::TOWLEdit
{
public:
    const window::THandlerTable& Handlers() const override;

    /// The text becomes the one that comes back after a rejected one.
    void SetText(std::string_view text);
    TUpDownButton* SpinButton() const { return m_spinButton; }

protected:
    TSpinEdit(gui::TControl* parent, int id, int textLimit, bool withSpinButton);

    /// Takes the value from a typed text.
    virtual bool AcceptText(std::string_view /*text*/) { return true; }
    /// What is shown once that text has been accepted.
    virtual std::string FormatValue(std::string_view text) const { return std::string(text); }
    // Both change the value and answer its text.
    virtual std::string StepDown() { return LastGoodText(); }
    virtual std::string StepUp() { return LastGoodText(); }

    const std::string& LastGoodText() const { return m_lastGoodText; }
    /// Steps from what the user has typed, when that is acceptable.
    void ShowStep(bool up);
    void CaretToStart();

    void KeyDown(int& key, gui::TShiftState shift) override;
    void Notification(gui::TComponent& removed) override;

private:
    void OnStateChanged(gui::TMessage& message);

    std::string m_lastGoodText;
    TUpDownButton* m_spinButton = nullptr;
};

/// The text limit of the edits for numbers.
inline constexpr int ValueTextLimit = 16;

} // namespace qor::controls
