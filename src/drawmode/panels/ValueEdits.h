#pragma once

#include "controls/values/PanelValueEdits.h"

namespace qor::drawmode {

/// The limits and the step of an edit for a length on the page.
controls::TValueRange GetUnitLimits(graphics::TUnit unit);

/// Shows a length that is given in logical units, and reads it back. Digits that are not shown are kept.
void ShowLength(controls::TDrPnlValueEdit& edit, int length);
int ReadLength(controls::TDrPnlValueEdit& edit);

/// An empty field stands for values that differ.
class TDrPnlMixValueEdit : public controls::TDrPnlValueEdit
{
public:
    TDrPnlMixValueEdit(gui::TControl* page, int id, graphics::TUnit unit, const controls::TValueRange& range)
        : TDrPnlValueEdit(page, id, unit, range.Minimum, range.Maximum, range.Step)
    {}

    /// Takes the typed text first.
    bool IsMixed();
    void SetMixed();

    // These take and give `MixedMarker` too.
    void SetLength(int length);
    int GetLength();
    /// For a number that counts so many parts of the unit.
    void SetNumber(int number, int partsPerUnit = 1);
    int GetNumber(int partsPerUnit = 1);

protected:
    bool AcceptText(std::string_view text) override;
    std::string FormatValue(std::string_view text) const override;
    std::string StepDown() override;
    std::string StepUp() override;

private:
    void LeaveMixed();

    bool m_mixed = false;
};

/// A whole number within limits. A new one reaches the parent's `ValueChanged`.
class TIntEditControl : public window::TOWLEdit
{
public:
    TIntEditControl(gui::TControl* page, int id, int minimum, int maximum);

    const window::THandlerTable& Handlers() const override;

    void SetValue(int value);
    int GetValue() const { return m_value; }
    /// True when another number was typed. A text that is no number is replaced by the value.
    bool TakeText();

protected:
    void KeyPress(char& key) override;

private:
    void Commit();
    void WMKillFocus(gui::TMessage& message);

    int m_minimum = 0;
    int m_maximum = 0;
    int m_value = 0;
};

} // namespace qor::drawmode
