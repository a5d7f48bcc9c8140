#pragma once

// Edits that check their own text, and whose changes reach the parent's `ValueChanged`.

#include "controls/values/SpinButton.h"
#include "controls/values/ValueText.h"

namespace qor::controls {

class TPnlValueEdit : public TSpinEdit
{
public:
    TPnlValueEdit(gui::TControl* page, int id, int textLimit) : TSpinEdit(page, id, textLimit, true) {}

    const window::THandlerTable& Handlers() const override;

    void AcceptTypedText();
    void StepUpBy(int steps) { StepBy(steps, true); }
    void StepDownBy(int steps) { StepBy(steps, false); }

protected:
    virtual void NotifyIfModified();
    /// Shows a value that the program has set, of which the parent need not hear.
    void ShowValue();
    void TakeOverIfModified();

    void Change() override;
    void KeyDown(int& key, gui::TShiftState shift) override;

private:
    void StepBy(int steps, bool up);
    void OnTakeTypedText();
    void WMKillFocus(gui::TMessage& message);

    bool m_modified = false;
};

/// A real number in a unit. The user may type it in another.
class TDrPnlValueEdit : public TPnlValueEdit
{
public:
    TDrPnlValueEdit(gui::TControl* page, int id, graphics::TUnit unit, float minimum, float maximum, float step);

    /// Neither is held to the limits.
    void SetValue(float value);
    void SetRoundedValue(float value) { SetValue(RoundForUnit(value)); }
    /// Reads the text, and so gives the value as it is shown.
    float GetValue();
    /// Keeps the digits that are not shown, unless the user has changed the text.
    void GetValueTo(float& value);

    graphics::TUnit Unit() const { return m_unit; }
    /// Converts the value; the limits and the step are in the new unit.
    void SetUnit(graphics::TUnit unit, float minimum, float maximum, float step);
    float RoundForUnit(float value) const;

    TValueRange Range;

protected:
    bool AcceptText(std::string_view text) override;
    std::string FormatValue(std::string_view text) const override;
    std::string StepDown() override { return Step(-1); }
    std::string StepUp() override { return Step(1); }

private:
    std::string Step(int direction);

    float m_value = 0;
    graphics::TUnit m_unit;
};

class TPnlIntValueEdit : public TPnlValueEdit
{
public:
    TPnlIntValueEdit(gui::TControl* page, int id, int minimum, int maximum, int step);

    /// Not held to the limits.
    virtual void SetIntValue(int value);
    int GetIntValue();

    int Minimum = 0;
    int Maximum = 0;
    int Increment = 1;

protected:
    bool AcceptText(std::string_view text) override;
    std::string FormatValue(std::string_view text) const override;
    std::string StepDown() override { return Step(-1); }
    std::string StepUp() override { return Step(1); }
    virtual std::string Step(int direction);

    int Value = 0;
};

/// Shows `MixedMarker` as an empty field.
class TPnlMixIntValueEdit : public TPnlIntValueEdit
{
public:
    using TPnlIntValueEdit::TPnlIntValueEdit;

    void SetIntValue(int value) override;
    void SetMixed();
    bool IsMixed() const { return m_mixed; }

protected:
    bool AcceptText(std::string_view text) override;
    std::string FormatValue(std::string_view text) const override;
    std::string Step(int direction) override;

private:
    bool m_mixed = false;
};

} // namespace qor::controls
