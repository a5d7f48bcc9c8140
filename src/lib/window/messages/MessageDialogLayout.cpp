#include "lib/window/messages/MessageDialog.h"
#include "lib/window/messages/MessageText.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/gui/drawing/Fonts.h"

#include <algorithm>

namespace qor::window {

using namespace gui;

namespace {

constexpr TSize ButtonSize{75, 25};
constexpr int ButtonGap = 8;
constexpr int Margin = ButtonSize.Height / 2;

/// The toolkit's own text runs a little wider and higher than the measured one.
constexpr TSize TextSlack{8, 4};

TRect IconRect()
{
    return TRect::At({Margin, Margin}, {GetSystemMetrics(SM_CXICON), GetSystemMetrics(SM_CYICON)});
}

int TextColumnLeft()
{
    return IconRect().Right + Margin;
}

TMeasuredText Measure(const TControl& text, int requestedWidth)
{
    const HDC dc = GetDC({});
    const HFONT previousFont = SelectObject(dc, text.Font().Handle());
    const auto limits = TTextBoxLimits::ForScreen({GetSystemMetrics(SM_CXSCREEN), GetSystemMetrics(SM_CYSCREEN)});
    const TMeasuredText measured = MeasureMessageText(dc, text.Text(), requestedWidth, limits);
    SelectObject(dc, previousFont);
    ReleaseDC({}, dc);
    return measured;
}

TSize TitleSize(const TControl& control)
{
    const TSize extent = GetTextExtent(control.Font().Handle(), control.Text());
    return {extent.Width + TextSlack.Width, extent.Height};
}

TSize CheckBoxSize(const TControl& box)
{
    const TSize title = TitleSize(box);
    return {2 * GetSystemMetrics(SM_CXMENUCHECK) + title.Width,
            std::clamp(GetSystemMetrics(SM_CYMENUCHECK), title.Height + TextSlack.Height, 2 * title.Height)};
}

} // namespace

void TMessageDialog::LayOut(std::string_view rememberTitle)
{
    m_icon->SetBoundsRect(IconRect());
    const TSize message = PlaceText(std::max(ButtonRowWidth() + 2 * Margin, CaptionWidth()));
    SetClientSize(PlaceBottomRow({message.Width, message.Height + ButtonSize.Height + Margin}, rememberTitle));
    m_text->SetPosition({std::max(m_text->Left(), (ClientWidth() - m_text->Width()) / 2), m_text->Top()});
    PlaceButtons(message.Height);
}

int TMessageDialog::CaptionWidth()
{
    TFont font = Font();
    font.Bold = true;
    return GetTextExtent(font.Handle(), Text()).Width + 3 * GetSystemMetrics(SM_CXSMICON);
}

/// Answers the size of the client area down to the buttons.
TSize TMessageDialog::PlaceText(int clientWidth)
{
    const auto [box, text] = Measure(*m_text, clientWidth - TextColumnLeft() - Margin);
    const bool scrolls = text.Height > box.Height;
    // A box that scrolls holds whole lines, and slack below them would show the top of the next.
    const TSize extra = scrolls ? TSize{TextSlack.Width + GetSystemMetrics(SM_CXVSCROLL), 0} : TextSlack;
    const int height = box.Height + extra.Height;
    const int top = Margin + std::max(IconRect().Height() - height, 0) / 2;

    m_text->SetScrollBars(scrolls ? TScrollStyle::Vertical : TScrollStyle::None);
    m_text->SetBounds(TextColumnLeft(), top, std::min(text.Width, box.Width) + extra.Width, height);
    return {TextColumnLeft() + box.Width + extra.Width + Margin, std::max(IconRect().Bottom, top + height) + Margin};
}

/// Makes the check box and the count-down below `client`, and answers the size with them.
TSize TMessageDialog::PlaceBottomRow(TSize client, std::string_view rememberTitle)
{
    std::vector<TControl*> row;
    if (!m_answerKey.empty()) {
        m_rememberBox = &Make<TOWLCheckBox>(this, IdRemember, rememberTitle, Margin, 0, 0, 0);
        m_rememberBox->SetSize(CheckBoxSize(*m_rememberBox));
        row.push_back(m_rememberBox);
    }
    if (m_countDown > 0) {
        m_timeLeft = &Make<TOWLStatic>(this, IdTimeLeft, TimeLeftText(m_countDown), 0, 0, 0, 0);
        m_timeLeft->SetSize(TitleSize(*m_timeLeft));
        row.push_back(m_timeLeft);
    }
    if (row.empty())
        return client;

    TSize size{Margin, 0};
    for (const TControl* control : row)
        size = {size.Width + control->Width() + Margin, std::max(size.Height, control->Height())};
    const int width = std::max(client.Width, size.Width);
    if (m_timeLeft) {
        const int room = width - m_timeLeft->Width();
        m_timeLeft->SetPosition({m_rememberBox ? room - Margin : room / 2, 0});
    }
    for (TControl* control : row) {
        control->SetPosition({control->Left(), client.Height + (size.Height - control->Height()) / 2});
        CreateWindowObject(control, false);
    }
    return {width, client.Height + size.Height + Margin};
}

int TMessageDialog::ButtonRowWidth() const
{
    return static_cast<int>(m_buttons.size()) * (ButtonSize.Width + ButtonGap) - ButtonGap;
}

void TMessageDialog::PlaceButtons(int top)
{
    int left = (ClientWidth() - ButtonRowWidth()) / 2;
    for (TOWLButton* button : m_buttons) {
        button->SetBoundsRect(TRect::At({left, top}, ButtonSize));
        left += ButtonSize.Width + ButtonGap;
    }
}

} // namespace qor::window
