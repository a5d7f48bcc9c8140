#pragma once

// Edits that send their parent WM_VALUEEDITED, and check their text when it then reads the value.

#include "controls/values/SpinButton.h"
#include "controls/values/ValueText.h"
#include "graphics/strings/NumberText.h"

namespace qor::controls {

class TDMValueEdit : public TSpinEdit
{
public:
    TDMValueEdit(gui::TControl* parent, int id, int textLimit, bool withSpinButton)
        : TSpinEdit(parent, id, textLimit, withSpinButton)
    {}

    const window::THandlerTable& Handlers() const override;

    virtual void DoStepUp();
    virtual void DoStepDown();
    void AcceptTypedText();

private:
    void OnTakeTypedText();
    void WMKillFocus(gui::TMessage& message);
};

/// A length in the user's unit. Logical values are in the units of the drawing.
class TDMDrValueEdit : public TDMValueEdit
{
public:
    TDMDrValueEdit(gui::TControl* page, int id, graphics::TUnit unit, float minimum, float maximum,
                   bool withSpinButton);

    virtual float DefaultStep() const;
    virtual float RoundForUnit(float value) const;

    /// Rounded, but not held to the limits.
    virtual void SetValue(float value);
    virtual void GetValueTo(float& value);
    float GetValue();
    virtual void SetLogicalValue(int length);
    virtual void GetLogicalValue(int& length);

    const TValueRange& Limits() const { return Range; }
    void SetLimits(float minimum, float maximum, float step);
    graphics::TUnit Unit() const { return m_unit; }
    /// Converts the value and the limits.
    void ChangeUnit(graphics::TUnit unit);

protected:
    bool AcceptText(std::string_view text) override;
    std::string FormatValue(std::string_view text) const override;
    std::string StepDown() override { return Step(-1); }
    std::string StepUp() override { return Step(1); }
    virtual std::string Step(int direction);

    float Value = 0;
    TValueRange Range;

private:
    graphics::TUnit m_unit;
};

/// Shows the logical value `MixedMarker` as an empty field and `OwnMarker` as "Own".
class TDMMixValueEdit : public TDMDrValueEdit
{
public:
    using TDMDrValueEdit::TDMDrValueEdit;

    /// Whether the user may bring that state about. The two exclude each other.
    void SetMixedMode(bool on);
    void SetOwnMode(bool on);
    void SetState(int length, bool mixedMode, bool ownMode);

    void SetLogicalValue(int length) override;
    /// Leaves the length as it is while the edit shows "Own".
    void GetLogicalValue(int& length) override;

protected:
    bool AcceptText(std::string_view text) override;
    std::string FormatValue(std::string_view text) const override;
    std::string Step(int direction) override;

private:
    enum class TState
    {
        Number,
        Mixed,
        Own
    };

    void SetMode(TState state, bool on);

    TState m_allowed = TState::Number;
    TState m_shown = TState::Number;
};

/// With one decimal more, and steps of about 0.2 points in any unit.
class TDMAccurateValueEdit : public TDMMixValueEdit
{
public:
    TDMAccurateValueEdit(gui::TControl* page, int id, graphics::TUnit unit, float minimum, float maximum,
                         bool withSpinButton);

    float DefaultStep() const override;
    float RoundForUnit(float value) const override;
};

/// A multiple of the step, without a unit.
class TIncrValueEdit : public TDMValueEdit
{
public:
    TIncrValueEdit(gui::TControl* parent, int id, float minimum, float maximum, float step, bool withSpinButton);

    virtual float RoundToStep(float value) const { return NearestMultiple(value, Range.Step); }
    /// Rounded, but not held to the limits.
    void SetValue(float value);
    float GetValue();

    TValueRange Range;

protected:
    bool AcceptText(std::string_view text) override;
    std::string FormatValue(std::string_view) const override { return FormatDecimal(Value); }
    std::string StepDown() override { return Step(-1); }
    std::string StepUp() override { return Step(1); }

    float Value = 0;

private:
    std::string Step(int direction);
};

/// A whole number in digits, Roman numerals or letters.
class TMultiSystemDigitalEdit : public TIncrValueEdit
{
public:
    TMultiSystemDigitalEdit(gui::TControl* dialog, int id, int minimum, int maximum, bool withSpinButton);

    /// Ignores the code 0.
    void SetStyle(graphics::TNumberStyle style);

protected:
    bool AcceptText(std::string_view text) override;
    std::string FormatValue(std::string_view text) const override;

private:
    graphics::TNumberStyle m_numberStyle = graphics::TNumberStyle::Decimal;
};

} // namespace qor::controls
