#pragma once

#include "controls/standard/Validators.h"
#include "platform/gui/Buttons.h"
#include "platform/gui/TextControls.h"

namespace qor::controls {

/// Two repeating arrows. The arrow keys click them, and the space bar clicks the one that was used last.
class TQorSpinButton : public gui::TUpDown
{
public:
    explicit TQorSpinButton(gui::TComponent* owner = nullptr);

    void Dispatch(gui::TMessage& message) override;

    gui::TControl* FocusControl = nullptr; ///< gets the focus at a press of the mouse

protected:
    void KeyDown(int& key, gui::TShiftState shift) override;

private:
    bool m_downMarked = false;
};

using TValidatorErrorEvent = std::function<void()>;
using TValidatorCorrectEvent = std::function<void(std::string& text)>;

/// An edit whose validator decides what may be typed, pasted and left in it.
class TQorCustomEdit : public gui::TEdit
{
public:
    /// Answered with 0 when the text is valid, and 1 when not.
    static constexpr unsigned WM_VALIDATE = 0xAF80;

    explicit TQorCustomEdit(gui::TComponent* owner = nullptr);

    void Dispatch(gui::TMessage& message) override;
    void SetBoundsRect(const TRect& bounds) override;

    /// Shows the text, corrected where it can be. An invalid one changes nothing and raises `OnValidatorError`.
    bool ApplyText(std::string text);
    void SetText(std::string_view text) { ApplyText(std::string(text)); }
    virtual bool Validate() { return ApplyText(Text()); }
    virtual void Up() { StepText(&TQorRangeValidator::Up, OnUpClick); }
    virtual void Down() { StepText(&TQorRangeValidator::Down, OnDownClick); }

    TQorValidator& Validator() const { return *m_validator; }
    /// Ignores null. Any but a range validator ends the stepping.
    void SetValidator(std::unique_ptr<TQorValidator> validator);
    TQorValidatorType ValidatorType() const { return m_validator->Type(); }
    void SetValidatorType(TQorValidatorType type);
    /// The validator as lines of "key=value". A text that is not complete gives a plain validator.
    virtual void ReadValidator(std::string_view text);
    virtual std::string WriteValidator() const;

    /// Whether the arrow keys step. Switching either on brings an integer range, unless there is a range already.
    bool UpDownEnabled() const { return m_upDownEnabled; }
    void SetUpDownEnabled(bool enabled);
    bool UpDownVisible() const { return m_spinButton != nullptr; }
    void SetUpDownVisible(bool visible);
    TQorSpinButton* SpinButton() const { return m_spinButton; }

    bool UpDownOnly = false; ///< no cutting or pasting
    gui::TNotifyEvent OnUpClick;
    gui::TNotifyEvent OnDownClick;
    TValidatorErrorEvent OnValidatorError;
    TValidatorCorrectEvent OnValidatorCorrect; ///< gets one try at a text that was refused

protected:
    void DoExit() override;
    void KeyDown(int& key, gui::TShiftState shift) override;
    void KeyPress(char& key) override;

private:
    bool Passes(bool (TQorValidator::*test)(std::string&), std::string& text);
    std::string WithSelectionReplaced(std::string_view inserted) const;
    void StepText(bool (TQorRangeValidator::*step)(std::string&), const gui::TNotifyEvent& event);
    void Paste();
    void PlaceSpinButton();

    std::unique_ptr<TQorValidator> m_validator;
    TQorSpinButton* m_spinButton = nullptr;
    bool m_upDownEnabled = false;
};

class TQorEdit : public TQorCustomEdit
{
public:
    using TQorCustomEdit::TQorCustomEdit;
};

} // namespace qor::controls
