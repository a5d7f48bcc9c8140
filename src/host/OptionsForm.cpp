#include "host/OptionsForm.h"

#include "lib/core/ErrorBox.h"
#include "lib/core/Numbers.h"
#include "platform/gui/CommonDialogs.h"
#include "platform/gui/Window.h"

namespace qor::host {

using namespace controls;
using namespace gui;

namespace {

constexpr int OptionsHelpContext = 10;
constexpr int TimeoutStep = 5;

template <class Control>
Control& Put(Control& control, TControl& parent, TPoint at, TSize size, std::string_view text = {})
{
    control.SetParent(&parent);
    control.SetBoundsRect(TRect::At(at, size));
    control.SetText(text);
    return control;
}

} // namespace

TOptionsForm::TOptionsForm(TBridgeonProperties& properties)
    : m_properties(properties), m_loadWithWindowsCheck(Make<TQorCheckBox>(this)),
      m_autoReloadCheck(Make<TQorCheckBox>(this)), m_timeoutEdit(Make<TQorEdit>(this)), m_okBtn(Make<TQorButton>(this))
{
    SetText("Qor/Host Options");
    SetBorderStyle(TBorderStyle::Dialog);
    SetBorderIcons({.Maximize = false});
    SetClientSize({255, 126});
    Position = TFormPosition::ScreenCenter;
    HelpFile = "Bridgeon.hlp";
    AddOptions();
    AddButtons();
}

void TOptionsForm::AddOptions()
{
    auto& frame = Put(Make<TQorPanel>(this), *this, {8, 8}, {241, 81});
    Put(m_loadWithWindowsCheck, frame, {15, 7}, {210, 17}, "Load with &Windows");
    Put(m_autoReloadCheck, frame, {15, 28}, {210, 17}, "Auto-&Reload Damaged Programs");
    Put(Make<TQorStatic>(this), frame, {15, 54}, {128, 15}, "Program Launch &Timeout").SetFocusControl(&m_timeoutEdit);
    Put(m_timeoutEdit, frame, {145, 51}, {57, 21});
    Put(Make<TQorStatic>(this), frame, {207, 54}, {28, 15}, "sec.");

    auto range = std::make_unique<TQorLongRangeValidator>();
    range->CanBeEmpty = false;
    range->MinValue = TBridgeonProperties::MinTimeoutSeconds;
    range->MaxValue = TBridgeonProperties::MaxTimeoutSeconds;
    range->SetDefStep(TStepKind::Custom);
    range->Step = TimeoutStep;
    m_timeoutEdit.SetValidator(std::move(range));
    m_timeoutEdit.SetUpDownEnabled(true);
    m_timeoutEdit.SetUpDownVisible(true);
}

void TOptionsForm::AddButtons()
{
    const auto put = [this](TQorButton& button, TButtonKind kind, int left, std::string_view text,
                            TNotifyEvent onClick) {
        button.SetKind(kind);
        button.Anchors = {.Left = false, .Top = false, .Right = true, .Bottom = true};
        button.HelpContext = OptionsHelpContext;
        button.OnClick = std::move(onClick);
        Put(button, *this, {left, 96}, {75, 25}, text);
    };
    put(m_okBtn, TButtonKind::OK, 8, "&OK", [this] { SetVisible(!ApplyOptions()); });
    put(Make<TQorButton>(this), TButtonKind::Cancel, 91, "&Cancel", [this] { Hide(); });
    put(Make<TQorButton>(this), TButtonKind::Help, 174, "&Help", {});
}

void TOptionsForm::Dispatch(TMessage& message)
{
    constexpr WPARAM CommandMask = 0xFFF0;
    if (message.Msg == WM_SYSCOMMAND && (message.WParam & CommandMask) == SC_CLOSE)
        Hide();
    else
        TForm::Dispatch(message);
}

void TOptionsForm::ShowOptions()
{
    if (!Visible()) {
        m_loadWithWindowsCheck.SetChecked(m_properties.LoadWithWindows);
        m_autoReloadCheck.SetChecked(m_properties.AutoReload);
        m_timeoutEdit.SetText(core::IntToString(m_properties.TimeoutSeconds));
        SetActiveControl(&m_okBtn);
        Show();
    }
    SetForegroundWindow(Handle());
}

bool TOptionsForm::ApplyOptions()
{
    int seconds = 0;
    if (!m_timeoutEdit.Validate() || !core::StrToIntChecked(m_timeoutEdit.Text(), seconds)) {
        core::MessageBoxProc(Handle().Value, "Program Launch Timeout must be in range 30..300 seconds", "Invalid Data",
                             MB_ICONHAND);
        return false;
    }
    m_properties.TimeoutSeconds = seconds;
    m_properties.LoadWithWindows = m_loadWithWindowsCheck.GetChecked();
    m_properties.AutoReload = m_autoReloadCheck.GetChecked();
    m_properties.Write();
    m_properties.ApplyRunEntry();
    return true;
}

} // namespace qor::host
