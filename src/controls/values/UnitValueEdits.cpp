#include "controls/values/UnitValueEdits.h"

#include "controls/panels/DrawItems.h"
#include "controls/panels/PanelMessages.h"
#include "graphics/geometry/Numbers.h"
#include "lib/core/Strings.h"

#include <algorithm>

namespace qor::controls {

using namespace gui;
using namespace window;
using namespace graphics;

namespace {

struct TUnitGrain
{
    TUnit Unit = TUnit::None;
    float Step = 0;
    float Rounding = 0;
    float AccurateStep = 0;
    float AccurateRounding = 0;
};

constexpr TUnitGrain UnitGrains[] = {
    {TUnit::Inch, 0.02f, 0.01f, 0.003f, 0.001f},
    {TUnit::Millimetre, 0.1f, 0.1f, 0.07f, 0.01f},
    {TUnit::Centimetre, 0.01f, 0.01f, 0.007f, 0.001f},
    {TUnit::Point, 0.2f, 0.1f, 0.2f, 0.01f},
};

TUnitGrain GrainOf(TUnit unit)
{
    const auto found = std::ranges::find(UnitGrains, unit, &TUnitGrain::Unit);
    return found == std::end(UnitGrains) ? TUnitGrain{} : *found;
}

} // namespace

const THandlerTable& TDMValueEdit::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TSpinEdit::Handlers(), {
        {WM_STEPUP, &TDMValueEdit::DoStepUp},
        {WM_STEPDOWN, &TDMValueEdit::DoStepDown},
        {WM_TAKETYPEDTEXT, &TDMValueEdit::OnTakeTypedText},
        {WM_KILLFOCUS, &TDMValueEdit::WMKillFocus},
    }};
    // clang-format on
    return table;
}

void TDMValueEdit::DoStepUp()
{
    ShowStep(true);
    ReportEditEvent(*this, TEditEvent::Stepped);
}

void TDMValueEdit::DoStepDown()
{
    ShowStep(false);
    ReportEditEvent(*this, TEditEvent::Stepped);
}

void TDMValueEdit::OnTakeTypedText()
{
    ReportEditEvent(*this, TEditEvent::Confirmed);
    CaretToStart();
}

void TDMValueEdit::WMKillFocus(TMessage& message)
{
    DefaultMessage(message);
    ReportEditEvent(*this, TEditEvent::FocusLost);
    CaretToStart();
}

void TDMValueEdit::AcceptTypedText()
{
    const std::string typed = Text();
    SetText(AcceptText(typed) ? FormatValue(typed) : LastGoodText());
}

TDMDrValueEdit::TDMDrValueEdit(TControl* page, int id, TUnit unit, float minimum, float maximum, bool withSpinButton)
    : TDMValueEdit(page, id, ValueTextLimit, withSpinButton),
      Value(minimum), Range{minimum, maximum, GrainOf(unit).Step}, m_unit(unit)
{}

float TDMDrValueEdit::DefaultStep() const
{
    return GrainOf(m_unit).Step;
}

float TDMDrValueEdit::RoundForUnit(float value) const
{
    return NearestMultiple(value, GrainOf(m_unit).Rounding);
}

void TDMDrValueEdit::SetValue(float value)
{
    Value = RoundForUnit(value);
    SetText(FormatValue({}));
}

void TDMDrValueEdit::GetValueTo(float& value)
{
    value = GetValue();
}

float TDMDrValueEdit::GetValue()
{
    AcceptTypedText();
    return Value;
}

void TDMDrValueEdit::SetLogicalValue(int length)
{
    SetValue(DeviceToUnits(m_unit, length, LogicalResolution));
}

void TDMDrValueEdit::GetLogicalValue(int& length)
{
    length = UnitsToDevice(m_unit, LogicalResolution, GetValue());
}

void TDMDrValueEdit::SetLimits(float minimum, float maximum, float step)
{
    Range = {minimum, maximum, step};
    if (const float limited = Range.Limited(Value); limited != Value)
        SetValue(limited);
}

void TDMDrValueEdit::ChangeUnit(TUnit unit)
{
    AcceptTypedText();
    const TUnit old = std::exchange(m_unit, unit);
    const auto converted = [&](float value) { return RoundForUnit(ConvertUnitValue(old, unit, value)); };
    SetValue(converted(Value));
    SetLimits(converted(Range.Minimum), converted(Range.Maximum), DefaultStep());
}

bool TDMDrValueEdit::AcceptText(std::string_view text)
{
    const auto typed = ParseValueWithUnit(text);
    if (typed)
        Value = Range.Limited(typed->Unit == TUnit::None ? typed->Value : RoundForUnit(typed->In(m_unit)));
    return typed.has_value();
}

std::string TDMDrValueEdit::FormatValue(std::string_view) const
{
    return FormatValueWithUnit(Value, m_unit);
}

std::string TDMDrValueEdit::Step(int direction)
{
    Value = Range.Stepped(Value, direction);
    return FormatValue({});
}

void TDMMixValueEdit::SetMixedMode(bool on)
{
    SetMode(TState::Mixed, on);
}

void TDMMixValueEdit::SetOwnMode(bool on)
{
    SetMode(TState::Own, on);
}

void TDMMixValueEdit::SetMode(TState state, bool on)
{
    if (on || m_allowed == state)
        m_allowed = on ? state : TState::Number;
    if (m_shown != m_allowed)
        m_shown = TState::Number;
}

void TDMMixValueEdit::SetState(int length, bool mixedMode, bool ownMode)
{
    SetMixedMode(mixedMode);
    SetOwnMode(ownMode);
    SetLogicalValue(length);
}

void TDMMixValueEdit::SetLogicalValue(int length)
{
    m_shown = length == MixedMarker ? TState::Mixed : length == OwnMarker ? TState::Own : TState::Number;
    if (m_shown == TState::Number)
        return TDMDrValueEdit::SetLogicalValue(length);
    m_allowed = m_shown;
    SetText(FormatValue({}));
}

void TDMMixValueEdit::GetLogicalValue(int& length)
{
    AcceptTypedText();
    if (m_shown == TState::Mixed) {
        length = MixedMarker;
    } else if (m_shown == TState::Number) {
        SetOwnMode(false);
        length = UnitsToDevice(Unit(), LogicalResolution, Value);
    }
}

bool TDMMixValueEdit::AcceptText(std::string_view text)
{
    const bool saysOwn = m_allowed == TState::Own && core::EqualNoCase(core::TrimView(text), OwnText());
    if (saysOwn || (text.empty() && m_allowed != TState::Number))
        m_shown = m_allowed;
    else if (TDMDrValueEdit::AcceptText(text))
        m_shown = TState::Number;
    else
        return false;
    return true;
}

std::string TDMMixValueEdit::FormatValue(std::string_view text) const
{
    return m_shown == TState::Mixed ? "" : m_shown == TState::Own ? OwnText() : TDMDrValueEdit::FormatValue(text);
}

std::string TDMMixValueEdit::Step(int direction)
{
    if (std::exchange(m_shown, TState::Number) != TState::Number)
        Value = Range.Minimum > 0 ? Range.Minimum : (Range.Minimum + Range.Maximum) / 2;
    return TDMDrValueEdit::Step(direction);
}

TDMAccurateValueEdit::TDMAccurateValueEdit(TControl* page, int id, TUnit unit, float minimum, float maximum,
                                           bool withSpinButton)
    : TDMMixValueEdit(page, id, unit, minimum, maximum, withSpinButton)
{
    Range.Step = GrainOf(unit).AccurateStep;
}

float TDMAccurateValueEdit::DefaultStep() const
{
    return GrainOf(Unit()).AccurateStep;
}

float TDMAccurateValueEdit::RoundForUnit(float value) const
{
    return NearestMultiple(value, GrainOf(Unit()).AccurateRounding);
}

TIncrValueEdit::TIncrValueEdit(TControl* parent, int id, float minimum, float maximum, float step, bool withSpinButton)
    : TDMValueEdit(parent, id, ValueTextLimit, withSpinButton), Range{minimum, maximum,
                                                                      std::max(step, static_cast<float>(Epsilon))},
      Value(minimum)
{}

void TIncrValueEdit::SetValue(float value)
{
    Value = RoundToStep(value);
    SetText(FormatValue({}));
}

float TIncrValueEdit::GetValue()
{
    AcceptTypedText();
    return Value;
}

bool TIncrValueEdit::AcceptText(std::string_view text)
{
    const auto typed = ParseValueWithUnit(text);
    if (typed)
        Value = Range.Limited(RoundToStep(Range.Limited(typed->Value)));
    return typed.has_value();
}

std::string TIncrValueEdit::Step(int direction)
{
    const float next = Value + static_cast<float>(direction) * Range.Step;
    Value = Range.Limited(next == Range.Limited(next) ? RoundToStep(next) : next);
    return FormatValue({});
}

TMultiSystemDigitalEdit::TMultiSystemDigitalEdit(TControl* dialog, int id, int minimum, int maximum,
                                                 bool withSpinButton)
    : TIncrValueEdit(dialog, id, static_cast<float>(minimum), static_cast<float>(maximum), 1, withSpinButton)
{}

void TMultiSystemDigitalEdit::SetStyle(TNumberStyle style)
{
    if (style == TNumberStyle{})
        return;
    m_numberStyle = style;
    SetValue(Value);
}

bool TMultiSystemDigitalEdit::AcceptText(std::string_view text)
{
    const auto typed = ReadNumberText(text, m_numberStyle);
    if (typed)
        Value = Range.Limited(static_cast<float>(*typed));
    return typed.has_value();
}

std::string TMultiSystemDigitalEdit::FormatValue(std::string_view) const
{
    return FormatNumberText(RealToIntClamped(Value), m_numberStyle);
}

} // namespace qor::controls
