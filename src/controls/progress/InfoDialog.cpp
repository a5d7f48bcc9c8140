#include "controls/progress/InfoDialog.h"

#include "platform/gui/Keyboard.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Window.h"

namespace qor::controls {

using namespace gui;

namespace {

/// A request to quit passes every filter; it is left for the program's own loop.
bool TakeMessage(MSG& message, HWND window, unsigned first, unsigned last)
{
    if (!PeekMessage(message, window, first, last))
        return false;
    if (message.Msg == WM_QUIT)
        PostQuitMessage(static_cast<int>(message.WParam));
    return message.Msg != WM_QUIT;
}

} // namespace

TInfoDialog::TInfoDialog(TComponent* owner, const system::TResourceId& name)
    : TBaseDialog(owner, name), m_previouslyActive(GetActiveWindow()), m_cancelButton(ChildById(IDCANCEL))
{}

TInfoDialog::~TInfoDialog()
{
    if (IsWindow(m_previouslyActive))
        SetActiveWindow(m_previouslyActive);
}

bool TInfoDialog::CancelPressed()
{
    MSG message;
    while (TakeMessage(message, Handle(), WM_PAINT, WM_PAINT))
        DispatchMessage(message);
    if (!m_cancelButton)
        return false;
    while (TakeMessage(message, m_cancelButton->Handle(), WM_MOUSEMOVE, WM_MOUSEWHEEL))
        if (message.Msg == WM_LBUTTONDOWN)
            return true;
    while (TakeMessage(message, Handle(), WM_KEYDOWN, WM_KEYDOWN))
        if (message.WParam == VK_ESCAPE)
            return true;
    return false;
}

void SetStaticTextIfChanged(TControl& control, std::string_view text)
{
    constexpr std::size_t MaxLength = 40;
    text = text.substr(0, MaxLength);
    if (control.Text() != text)
        control.SetText(text);
}

std::string ElapsedText(std::chrono::steady_clock::duration elapsed)
{
    const std::chrono::hh_mm_ss time(elapsed);
    const auto twoDigits = [](auto part) { return (part.count() < 10 ? ":0" : ":") + std::to_string(part.count()); };
    return std::to_string(time.hours().count()) + twoDigits(time.minutes()) + twoDigits(time.seconds());
}

} // namespace qor::controls
