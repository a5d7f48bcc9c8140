#include "host/OptionsForm.h"

#include "lib/core/ErrorBox.h"
#include "lib/core/Numbers.h"
#include "lib/window/Help.h"
#include "platform/gui/CommonDialogs.h"
#include "platform/gui/Panels.h"
#include "platform/gui/Window.h"

#include <algorithm>

namespace qor::host {

using namespace gui;

namespace {

constexpr int OptionsHelpContext = 10;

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
    : m_properties(properties), m_loadWithWindowsCheck(Make<TCheckBox>(this)), m_autoReloadCheck(Make<TCheckBox>(this)),
      m_timeoutEdit(Make<TEdit>(this)), m_okBtn(Make<TBitBtn>(this))
{
    SetText("Qor/Host Options");
    SetBorderStyle(TBorderStyle::Dialog);
    SetBorderIcons({.Maximize = false});
    SetClientSize({255, 126});
    Position = TFormPosition::ScreenCenter;
    AddOptions();
    AddButtons();
}

void TOptionsForm::AddOptions()
{
    auto& frame = Put(Make<TPanel>(this), *this, {8, 8}, {241, 81});
    Put(m_loadWithWindowsCheck, frame, {15, 7}, {210, 17}, "Load with &Windows");
    Put(m_autoReloadCheck, frame, {15, 28}, {210, 17}, "Auto-&Reload Damaged Programs");
    Put(Make<TStaticText>(this), frame, {15, 54}, {128, 15}, "Program Launch &Timeout").SetFocusControl(&m_timeoutEdit);
    Put(m_timeoutEdit, frame, {145, 51}, {57, 21});
    Put(Make<TStaticText>(this), frame, {207, 54}, {28, 15}, "sec.");
}

void TOptionsForm::AddButtons()
{
    const auto put = [this](TBitBtn& button, TButtonKind kind, int left, std::string_view text, TNotifyEvent onClick) {
        button.SetKind(kind);
        button.Anchors = {.Left = false, .Top = false, .Right = true, .Bottom = true};
        button.OnClick = std::move(onClick);
        Put(button, *this, {left, 96}, {75, 25}, text);
    };
    put(m_okBtn, TButtonKind::OK, 8, "&OK", [this] { SetVisible(!ApplyOptions()); });
    put(Make<TBitBtn>(this), TButtonKind::Cancel, 91, "&Cancel", [this] { Hide(); });
    put(Make<TBitBtn>(this), TButtonKind::Custom, 174, "&Help",
        [this] { window::ShowHelp(this, "Bridgeon.hlp", OptionsHelpContext); });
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
    if (!core::StrToIntChecked(m_timeoutEdit.Text(), seconds)) {
        core::MessageBoxProc(Handle().Value, "Program Launch Timeout must be in range 30..300 seconds", "Invalid Data",
                             MB_ICONHAND);
        return false;
    }
    m_properties.TimeoutSeconds =
        std::clamp(seconds, TBridgeonProperties::MinTimeoutSeconds, TBridgeonProperties::MaxTimeoutSeconds);
    m_properties.LoadWithWindows = m_loadWithWindowsCheck.GetChecked();
    m_properties.AutoReload = m_autoReloadCheck.GetChecked();
    m_properties.Write();
    m_properties.ApplyRunEntry();
    return true;
}

} // namespace qor::host
