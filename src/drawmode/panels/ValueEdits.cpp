#include "drawmode/panels/ValueEdits.h"

#include "controls/panels/PanelMessages.h"
#include "graphics/ports/StyleRecords.h"
#include "lib/core/Numbers.h"

#include <algorithm>
#include <charconv>

namespace qor::drawmode {

using namespace controls;
using namespace graphics;
using namespace gui;
using namespace window;

TValueRange GetUnitLimits(TUnit unit)
{
    switch (unit) {
    case TUnit::Inch:
        return {0, 11.75f, 0.125f};
    case TUnit::Millimetre:
        return {0, 298.45f, 1};
    case TUnit::Centimetre:
        return {0, 29.845f, 0.2f};
    default:
        return {0, 846, 2};
    }
}

void ShowLength(TDrPnlValueEdit& edit, int length)
{
    edit.SetValue(DeviceToUnits(edit.Unit(), length, LogicalResolution));
}

int ReadLength(TDrPnlValueEdit& edit)
{
    float value = 0;
    edit.GetValueTo(value);
    return UnitsToDevice(edit.Unit(), LogicalResolution, value);
}

bool TDrPnlMixValueEdit::IsMixed()
{
    TakeOverIfModified();
    return m_mixed;
}

void TDrPnlMixValueEdit::SetMixed()
{
    m_mixed = true;
    ShowValue();
}

void TDrPnlMixValueEdit::SetLength(int length)
{
    m_mixed = length == MixedMarker;
    ShowLength(*this, length);
}

int TDrPnlMixValueEdit::GetLength()
{
    return IsMixed() ? MixedMarker : ReadLength(*this);
}

void TDrPnlMixValueEdit::SetNumber(int number, int partsPerUnit)
{
    m_mixed = number == MixedMarker;
    SetValue(static_cast<float>(number) / static_cast<float>(partsPerUnit));
}

int TDrPnlMixValueEdit::GetNumber(int partsPerUnit)
{
    float value = 0;
    GetValueTo(value);
    return m_mixed ? MixedMarker : core::TrueRound(double{value} * partsPerUnit);
}

bool TDrPnlMixValueEdit::AcceptText(std::string_view text)
{
    if (!text.empty() && !TDrPnlValueEdit::AcceptText(text))
        return false;
    m_mixed = text.empty();
    return true;
}

std::string TDrPnlMixValueEdit::FormatValue(std::string_view text) const
{
    return m_mixed ? "" : TDrPnlValueEdit::FormatValue(text);
}

void TDrPnlMixValueEdit::LeaveMixed()
{
    if (std::exchange(m_mixed, false))
        SetValue(Range.Minimum);
}

std::string TDrPnlMixValueEdit::StepDown()
{
    LeaveMixed();
    return TDrPnlValueEdit::StepDown();
}

std::string TDrPnlMixValueEdit::StepUp()
{
    LeaveMixed();
    return TDrPnlValueEdit::StepUp();
}

TIntEditControl::TIntEditControl(TControl* page, int id, int minimum, int maximum)
    : TOWLEdit(CreateForItem, page, id,
               static_cast<int>(std::max(std::to_string(minimum).size(), std::to_string(maximum).size()))),
      m_minimum(minimum), m_maximum(maximum)
{}

const THandlerTable& TIntEditControl::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TOWLEdit::Handlers(), {
        {WM_TAKETYPEDTEXT, &TIntEditControl::Commit},
        {WM_KILLFOCUS, &TIntEditControl::WMKillFocus},
    }};
    // clang-format on
    return table;
}

void TIntEditControl::SetValue(int value)
{
    m_value = std::clamp(value, m_minimum, m_maximum);
    if (const std::string text = std::to_string(m_value); text != Text())
        SetText(text);
}

bool TIntEditControl::TakeText()
{
    const std::string text = Text();
    const int previous = m_value;
    int typed = previous;
    if (std::from_chars(text.data(), text.data() + text.size(), typed).ptr != text.data() + text.size())
        typed = previous;
    SetValue(typed);
    return typed != previous;
}

void TIntEditControl::Commit()
{
    if (TakeText())
        SendToParent(*this, WM_VALUECHANGED, GetId());
}

void TIntEditControl::KeyPress(char& key)
{
    if (key != '\r' && key != '\t')
        return TOWLEdit::KeyPress(key);
    key = 0;
    Commit();
}

void TIntEditControl::WMKillFocus(TMessage& message)
{
    if (!IsDestroying()) {
        Commit();
        SetSelection(0, 0);
    }
    DefaultMessage(message);
}

} // namespace qor::drawmode
