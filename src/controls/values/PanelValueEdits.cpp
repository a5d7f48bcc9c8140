#include "controls/values/PanelValueEdits.h"

#include "controls/panels/PanelMessages.h"

#include <algorithm>
#include <cmath>

namespace qor::controls {

using namespace gui;
using namespace window;
using namespace graphics;

const THandlerTable& TPnlValueEdit::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TSpinEdit::Handlers(), {
        {WM_STEPUP, [](TPnlValueEdit& self, TMessage& message) { self.StepUpBy(static_cast<int>(message.WParam)); }},
        {WM_STEPDOWN, [](TPnlValueEdit& self, TMessage& message) { self.StepDownBy(static_cast<int>(message.WParam)); }},
        {WM_TAKETYPEDTEXT, &TPnlValueEdit::OnTakeTypedText},
        {WM_KILLFOCUS, &TPnlValueEdit::WMKillFocus},
    }};
    // clang-format on
    return table;
}

void TPnlValueEdit::Change()
{
    m_modified = true;
    TSpinEdit::Change();
}

void TPnlValueEdit::KeyDown(int& key, TShiftState shift)
{
    if (key == VK_RETURN)
        OnTakeTypedText();
    else
        TSpinEdit::KeyDown(key, shift);
}

void TPnlValueEdit::WMKillFocus(TMessage& message)
{
    OnTakeTypedText();
    DefaultMessage(message);
}

void TPnlValueEdit::OnTakeTypedText()
{
    TakeOverIfModified();
    CaretToStart();
}

void TPnlValueEdit::TakeOverIfModified()
{
    if (m_modified)
        AcceptTypedText();
}

void TPnlValueEdit::AcceptTypedText()
{
    const std::string typed = Text();
    if (!AcceptText(typed)) {
        SetText(LastGoodText());
        m_modified = false;
    } else if (const std::string text = FormatValue(typed); text.empty() || text != LastGoodText() || text != typed) {
        SetText(text);
        NotifyIfModified();
    }
}

void TPnlValueEdit::StepBy(int steps, bool up)
{
    for (int left = std::abs(steps); left > 0; --left)
        ShowStep(up);
    NotifyIfModified();
}

void TPnlValueEdit::NotifyIfModified()
{
    // Clean first: the parent answers by reading the value.
    if (std::exchange(m_modified, false))
        SendToParent(*this, WM_VALUECHANGED, GetId());
}

void TPnlValueEdit::ShowValue()
{
    SetText(FormatValue({}));
    m_modified = false;
}

TDrPnlValueEdit::TDrPnlValueEdit(TControl* page, int id, TUnit unit, float minimum, float maximum, float step)
    : TPnlValueEdit(page, id, ValueTextLimit), Range{minimum, maximum, step}, m_value(minimum), m_unit(unit)
{}

void TDrPnlValueEdit::SetValue(float value)
{
    m_value = value;
    ShowValue();
}

float TDrPnlValueEdit::GetValue()
{
    AcceptTypedText();
    return m_value;
}

void TDrPnlValueEdit::GetValueTo(float& value)
{
    TakeOverIfModified();
    value = m_value;
}

void TDrPnlValueEdit::SetUnit(TUnit unit, float minimum, float maximum, float step)
{
    Range = {minimum, maximum, step};
    SetValue(ConvertUnitValue(std::exchange(m_unit, unit), unit, m_value));
}

float TDrPnlValueEdit::RoundForUnit(float value) const
{
    switch (m_unit) {
    case TUnit::Inch:
    case TUnit::Centimetre:
        return NearestMultiple(value, 0.01f);
    case TUnit::Millimetre:
        return NearestMultiple(value, 0.1f);
    case TUnit::Point:
        return NearestMultiple(value, 0.5f);
    default:
        return value;
    }
}

bool TDrPnlValueEdit::AcceptText(std::string_view text)
{
    const auto typed = ParseValueWithUnit(text);
    if (typed)
        m_value = Range.Limited(typed->In(m_unit));
    return typed.has_value();
}

std::string TDrPnlValueEdit::FormatValue(std::string_view) const
{
    const float shown = RoundForUnit(m_value);
    return UnitName(m_unit).empty() ? FormatDecimal(shown) : FormatValueWithUnit(shown, m_unit);
}

std::string TDrPnlValueEdit::Step(int direction)
{
    m_value = Range.Stepped(m_value, direction);
    return FormatValue({});
}

TPnlIntValueEdit::TPnlIntValueEdit(TControl* page, int id, int minimum, int maximum, int step)
    : TPnlValueEdit(page, id, ValueTextLimit), Minimum(minimum), Maximum(maximum), Increment(step), Value(minimum)
{}

void TPnlIntValueEdit::SetIntValue(int value)
{
    Value = value;
    ShowValue();
}

int TPnlIntValueEdit::GetIntValue()
{
    AcceptTypedText();
    return Value;
}

bool TPnlIntValueEdit::AcceptText(std::string_view text)
{
    const auto typed = ParseDigits(text);
    if (typed)
        Value = std::max(std::min(*typed, Maximum), Minimum);
    return typed.has_value();
}

std::string TPnlIntValueEdit::FormatValue(std::string_view) const
{
    return std::to_string(Value);
}

std::string TPnlIntValueEdit::Step(int direction)
{
    double next = Value + static_cast<double>(direction) * Increment;
    if (next >= Minimum && next <= Maximum && Increment != 0)
        next = std::round(next / Increment) * Increment;
    Value = static_cast<int>(std::max<double>(std::min<double>(next, Maximum), Minimum));
    return FormatValue({});
}

void TPnlMixIntValueEdit::SetIntValue(int value)
{
    m_mixed = value == MixedMarker;
    TPnlIntValueEdit::SetIntValue(value);
}

void TPnlMixIntValueEdit::SetMixed()
{
    SetIntValue(MixedMarker);
}

bool TPnlMixIntValueEdit::AcceptText(std::string_view text)
{
    if (!text.empty() && !TPnlIntValueEdit::AcceptText(text))
        return false;
    m_mixed = text.empty();
    return true;
}

std::string TPnlMixIntValueEdit::FormatValue(std::string_view text) const
{
    return m_mixed ? "" : TPnlIntValueEdit::FormatValue(text);
}

std::string TPnlMixIntValueEdit::Step(int direction)
{
    if (std::exchange(m_mixed, false))
        Value = Minimum;
    return TPnlIntValueEdit::Step(direction);
}

} // namespace qor::controls
