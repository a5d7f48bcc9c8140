#include "controls/mainbar/MainBar.h"

#include "controls/Messages.h"
#include "controls/bands/Docking.h"
#include "hostlink/HostInterfaces.h"
#include "lib/window/Help.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Window.h"
#include "platform/gui/drawing/Fonts.h"
#include "platform/system/CodePages.h"

#include <algorithm>

namespace qor::controls {

using namespace gui;
using hostlink::TMainBarButton;

namespace {

constexpr int BarHeight = 28;
constexpr TPoint FirstButtonPlace{2, 3};
constexpr int ButtonHeight = 24, ButtonPadding = 20, ButtonGap = 4;
constexpr COLORREF HighlightColor = RGB(128, 0, 0);

/// Ctrl+A types the character 1.
constexpr int ControlCharacterOffset = 'A' - 1;

TFont BarFont()
{
    return {.Size = 10};
}

} // namespace

TQorMainBarButton::TQorMainBarButton(TQorMainBar& bar, const TMainBarButton& entry)
    : TSpeedButton(&bar), OwnerProgramId(entry.OwnerProgID), Command(entry.Cmd),
      HelpTopic(static_cast<int>(entry.HelpTopic)), m_bar(bar)
{
    SetText(entry.Text);
    Hint = entry.Hint;
    SetSize({TextWidthOnScreen(entry.Text) + ButtonPadding, ButtonHeight});
    SetParent(&bar);
}

void TQorMainBarButton::Dispatch(TMessage& message)
{
    if (message.Msg == WM_MOUSEMOVE || message.Msg == CM_MOUSEENTER)
        m_bar.SelectHelpTopic(HelpTopic);
    TSpeedButton::Dispatch(message);
}

void TQorMainBarButton::Click()
{
    m_bar.ButtonClicked(*this);
}

bool TQorMainBarButton::Shows(const TMainBarButton& entry) const
{
    return Command == entry.Cmd && OwnerProgramId == entry.OwnerProgID && Text() == entry.Text && Hint == entry.Hint &&
           HelpTopic == static_cast<int>(entry.HelpTopic);
}

TQorMainBar::TQorMainBar(TControl& mainWindow, HWND target, unsigned message, bool hideSingleButton)
    : TPanel(&mainWindow), m_target(target), m_message(message), m_hideSingleButton(hideSingleButton)
{
    SetBevel(TBevel::None);
    SetColor(GetSysColor(COLOR_BTNFACE));
    SetFont(BarFont());
    SetSize({Width(), 0});
    ShowHint = true;
    SetParent(&mainWindow);
    Handle();
}

void TQorMainBar::Dispatch(TMessage& message)
{
    switch (message.Msg) {
    case WM_DOCK:
        SetBoundsRect(TakeBand(FreeRectOf(message), TEdge::Bottom, Height()));
        return Invalidate();
    case CM_DIALOGCHAR: // Alt and a letter belong to the menu
        return;
    case WM_MOUSEMOVE:
        SelectHelpTopic(0);
        break;
    default:
        break;
    }
    TPanel::Dispatch(message);
}

void TQorMainBar::Paint(HDC dc)
{
    TPanel::Paint(dc);
    if (IsZoomed(GetParent(Handle())))
        return;
    const int side = GetSystemMetrics(SM_CYHSCROLL) + 1;
    DrawSizeGrip(dc, {Width() - side, Height() - side, Width(), Height()});
}

void TQorMainBar::Rebuild(hostlink::IQorMainBarCom& source, bool force)
{
    hostlink::Attempt([&] {
        if (force || source.Changed())
            FetchButtons(source);
        Highlight(source.get_HilightedButton());
    });
}

void TQorMainBar::FetchButtons(hostlink::IQorMainBarCom& source)
{
    const int count = source.ButtonCount();
    std::vector<TMainBarButton> entries;
    for (int i = 0; i < count; ++i)
        if (TMainBarButton entry; source.GetButton(i, entry))
            entries.push_back(std::move(entry));

    // The click that activates the window also refreshes the bar, and must still find its button.
    if (!std::ranges::equal(m_buttons, entries, &TQorMainBarButton::Shows))
        ReplaceButtons(entries);

    if (const int height = count > (m_hideSingleButton ? 1 : 0) ? BarHeight : 0; height != Height()) {
        SetSize({Width(), height});
        PostMessage(Parent()->Handle(), WM_ARRANGECLIENT);
    }
}

void TQorMainBar::ReplaceButtons(const std::vector<TMainBarButton>& entries)
{
    for (TQorMainBarButton* button : std::exchange(m_buttons, {}))
        button->Free();
    TPoint place = FirstButtonPlace;
    for (const TMainBarButton& entry : entries) {
        auto& button = Make<TQorMainBarButton>(*this, entry);
        button.SetPosition(place);
        place.X += button.Width() + ButtonGap;
        m_buttons.push_back(&button);
    }
}

void TQorMainBar::Highlight(std::uint32_t command)
{
    for (TQorMainBarButton* button : m_buttons) {
        TFont font = Font();
        font.Color = button->Command == command ? HighlightColor : GetSysColor(COLOR_BTNTEXT);
        button->SetFont(font);
    }
}

void TQorMainBar::ButtonClicked(const TQorMainBarButton& button) const
{
    PostMessage(m_target, m_message, button.Command, button.OwnerProgramId);
}

bool TQorMainBar::HandleAccelerator(int character) const
{
    if (!Enabled() || !IsWindowEnabled(Parent()->ExistingHandle()))
        return false;
    const auto button = std::ranges::find(m_buttons, character + ControlCharacterOffset,
                                          [](const TQorMainBarButton* each) { return AccelCharOf(each->Text()); });
    if (button == m_buttons.end())
        return false;
    ButtonClicked(**button);
    return true;
}

void TQorMainBar::SelectHelpTopic(int topic) const
{
    if (MasterHelpTopic != 0)
        window::SetSecondaryHelpContext(topic != 0 ? topic : MasterHelpTopic);
    else
        window::SetHelpContext(topic != 0 ? topic : DefaultHelpContext);
}

int TextWidthOnScreen(std::string_view text)
{
    return GetTextExtent(BarFont().Handle(), text).Width;
}

char AccelCharOf(std::string_view text)
{
    const std::size_t mark = text.find('&');
    return mark == text.npos || mark + 1 == text.size() ? '\0' : system::CharUpper(text[mark + 1]);
}

std::string ValueAfterEquals(std::string_view text)
{
    const std::size_t equals = text.find('=');
    return equals == text.npos ? std::string() : std::string(text.substr(equals + 1));
}

} // namespace qor::controls
