#include "controls/values/SpinButton.h"

#include "controls/drawing/Look.h"
#include "controls/panels/PanelButtons.h"
#include "controls/panels/PanelMessages.h"
#include "platform/system/Time.h"

namespace qor::controls {

using namespace gui;
using namespace window;

namespace {

constexpr int UpArrowBitmap = 2806, DownArrowBitmap = 2807;
constexpr int NoId = -1;

constexpr WPARAM RepeatTimer = 1;
constexpr unsigned SlowMilliseconds = 160, FastMilliseconds = 100, SlowPhaseMilliseconds = 1500;

} // namespace

TUpDownButton::TUpDownButton(TControl* parent, TCustomEdit& edit)
    : TPortControl(parent, NoId, {}), m_edit(&edit), m_upArrow(AddToolImageFromResource(UpArrowBitmap)),
      m_downArrow(AddToolImageFromResource(DownArrowBitmap))
{
    edit.FreeNotification(*this);
    SetEnabled(edit.Enabled());
    SetVisible(edit.Visible());
    PlaceBesideEdit();
}

const THandlerTable& TUpDownButton::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TPortControl::Handlers(), {
        {WM_CAPTURECHANGED, [](TUpDownButton& self) { self.SetPressedHalf(THalf::None); }},
    }};
    // clang-format on
    return table;
}

void TUpDownButton::InitWindow()
{
    TPortControl::InitWindow();
    PlaceBesideEdit();
}

void TUpDownButton::PlaceBesideEdit()
{
    if (m_edit)
        SetBounds(m_edit->BoundsRect().Right - 1, m_edit->Top(), SystemButtonSize(), m_edit->Height());
}

void TUpDownButton::Notification(TComponent& removed)
{
    if (&removed == m_edit)
        m_edit = nullptr;
    TPortControl::Notification(removed);
}

void TUpDownButton::PaintContents(graphics::TDCPort& port)
{
    DrawButtonBody(port, false);
    const int middle = ClientHeight() / 2;
    const TRect upper{0, 0, ClientWidth(), middle + 1}, lower{0, middle, ClientWidth(), ClientHeight()};
    FillRect(port.DC, upper.Intersected(lower).Inflated(-1, 0), Look().Edge);
    if (m_pressed != THalf::None)
        DrawButtonFace(port.DC, m_pressed == THalf::Up ? upper : lower, {.Pressed = true});
    m_upArrow->DrawCentered(port.DC, upper, false, Enabled());
    m_downArrow->DrawCentered(port.DC, lower, false, Enabled());
}

void TUpDownButton::MouseDown(TMouseButton button, TPoint point)
{
    if (button != TMouseButton::Left || !m_edit || !m_edit->Enabled())
        return;
    if (!m_edit->Focused()) {
        m_edit->SetFocus();
        m_edit->SelectAll();
    }
    SetPressedHalf(point.Y > ClientHeight() / 2 ? THalf::Down : THalf::Up);
    SendStep();
}

void TUpDownButton::MouseUp(TMouseButton button, TPoint)
{
    if (button == TMouseButton::Left)
        SetPressedHalf(THalf::None);
}

void TUpDownButton::SetPressedHalf(THalf half)
{
    m_pressed = half;
    Invalidate();
}

void TUpDownButton::SendStep()
{
    if (m_edit && m_pressed != THalf::None)
        SendMessage(m_edit->ExistingHandle(), m_pressed == THalf::Up ? WM_STEPUP : WM_STEPDOWN, 1);
}

const THandlerTable& TUpDownTimeButton::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TUpDownButton::Handlers(), {
        {WM_TIMER, &TUpDownTimeButton::WMTimer},
    }};
    // clang-format on
    return table;
}

void TUpDownTimeButton::SetPressedHalf(THalf half)
{
    TUpDownButton::SetPressedHalf(half);
    if (half == THalf::None) {
        KillTimer(ExistingHandle(), RepeatTimer);
    } else {
        m_pressTime = system::GetTickCount();
        SetTimer(ExistingHandle(), RepeatTimer, SlowMilliseconds);
    }
}

void TUpDownTimeButton::WMTimer()
{
    if (m_pressTime != 0 && system::GetTickCount() - m_pressTime > SlowPhaseMilliseconds) {
        m_pressTime = 0;
        SetTimer(ExistingHandle(), RepeatTimer, FastMilliseconds);
    }
    SendStep();
}

TSpinEdit::TSpinEdit(TControl* parent, int id, int textLimit, bool withSpinButton)
    : TOWLEdit(CreateForItem, parent, id, textLimit)
{
    if (!withSpinButton)
        return;
    m_spinButton = &Make<TUpDownTimeButton>(parent, *this);
    m_spinButton->FreeNotification(*this);
}

const THandlerTable& TSpinEdit::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TOWLEdit::Handlers(), {
        {{CM_VISIBLECHANGED, CM_ENABLEDCHANGED}, &TSpinEdit::OnStateChanged},
    }};
    // clang-format on
    return table;
}

void TSpinEdit::OnStateChanged(TMessage& message)
{
    Inherited(TOWLEdit::Handlers(), message);
    if (!m_spinButton)
        return;
    m_spinButton->SetEnabled(Enabled());
    m_spinButton->SetVisible(Visible());
}

void TSpinEdit::Notification(TComponent& removed)
{
    if (&removed == m_spinButton)
        m_spinButton = nullptr;
    TOWLEdit::Notification(removed);
}

void TSpinEdit::SetText(std::string_view text)
{
    m_lastGoodText = std::string(text);
    TOWLEdit::SetText(m_lastGoodText);
    CaretToStart();
}

void TSpinEdit::CaretToStart()
{
    if (HandleAllocated())
        Select(0, 0);
}

void TSpinEdit::ShowStep(bool up)
{
    if (Text() != m_lastGoodText)
        AcceptText(Text());
    SetText(up ? StepUp() : StepDown());
}

void TSpinEdit::KeyDown(int& key, TShiftState shift)
{
    if (key == VK_UP || key == VK_DOWN)
        Perform(std::exchange(key, 0) == VK_UP ? WM_STEPUP : WM_STEPDOWN, 1);
    else
        TOWLEdit::KeyDown(key, shift);
}

} // namespace qor::controls
