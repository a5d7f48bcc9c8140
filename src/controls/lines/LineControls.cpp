#include "controls/lines/LineControls.h"

#include "controls/bands/Docking.h"
#include "controls/drawing/Look.h"
#include "controls/popups/FloatListBox.h"
#include "lib/window/WindowHelpers.h"
#include "platform/gui/MessageQueue.h"

namespace qor::controls {

using namespace gui;
using namespace window;

namespace {

constexpr int TextPadding = 6;
constexpr int DividerInset = 3;
constexpr int ImagePadding = 4;
constexpr int ListWidthInLetters = 10;

std::string TextOrBlank(const core::TTextOrId& text)
{
    return text.IsNull() ? " " : text.Text();
}

int PaddedWidth(graphics::TDCPort& port, const std::string& text)
{
    return TextPadding + (text.empty() ? 0 : port.Font.TextWidth(text + "  "));
}

} // namespace

TCommentControl::TCommentControl(TComponent* owner, TStatusLine* line, const core::TTextOrId& text, int commandId)
    : TSLCommandControl(owner, line, commandId, TSLKind::Text)
{
    TControl::SetText(TextOrBlank(text));
}

void TCommentControl::SetText(const core::TTextOrId& text)
{
    ShowText(TextOrBlank(text));
}

void TCommentControl::SetTextColor(COLORREF colour)
{
    Port.Font.SetColor(colour);
    Invalidate();
}

int TCommentControl::NeededWidth() const
{
    return std::max(MinChars * Port.Font.AverageCharWidth(), PaddedWidth(Port, Text()));
}

int TCommentControl::WidthForLetters(int count) const
{
    return std::max(count * Port.Font.WideLetterWidth(), PaddedWidth(Port, Text()));
}

TRect TCommentControl::PaintStatusLineFrame()
{
    TRect field = ClientRect();
    FillRect(Port.DC, TakeBand(field, TEdge::Right, 1).Inflated(0, -DividerInset), Look().Edge);
    return field.Inflated(-2, 0);
}

void TCommentControl::PaintContents()
{
    Port.DrawTextInRect(PaintStatusLineFrame(), Text(), Alignment);
}

TSLButton::TSLButton(TComponent* owner, TStatusLine* line, int commandId, TSLKind kind)
    : TSLCommandControl(owner, line, commandId, kind)
{}

const THandlerTable& TSLButton::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TSLCommandControl::Handlers(), {
        {WM_MOUSEMOVE, &TSLButton::FollowMouse},
        {CM_MOUSELEAVE, [](TSLButton& self) { self.SetHot(false); }},
    }};
    // clang-format on
    return table;
}

void TSLButton::Notify(TSLEvent event)
{
    if (event == TSLEvent::MouseDown)
        m_hot = true;
    if (event == TSLEvent::MouseDown || event == TSLEvent::MouseUp)
        Invalidate();
    else
        TSLCommandControl::Notify(event);
}

void TSLButton::FollowMouse(TMessage& message)
{
    SetHot(ClientRect().Contains(PointFromParam(message.LParam)));
    Inherited(TSLCommandControl::Handlers(), message);
}

void TSLButton::SetHot(bool hot)
{
    if (std::exchange(m_hot, hot) != hot)
        Invalidate();
}

void TSLButton::SetPressed(bool pressed)
{
    if (std::exchange(m_pressed, pressed) != pressed)
        Invalidate();
}

void TSLButton::PaintContents()
{
    DrawButtonFace(Port.DC, ClientRect(),
                   {.Enabled = EnabledState(), .Hot = m_hot, .Checked = m_pressed, .Pressed = LooksHeld()});
}

TSLTextButton::TSLTextButton(TComponent* owner, TStatusLine* line, const core::TTextOrId& text, int commandId)
    : TSLButton(owner, line, commandId, TSLKind::TextButton)
{
    TControl::SetText(TextOrBlank(text));
}

void TSLTextButton::SetText(const core::TTextOrId& text)
{
    ShowText(TextOrBlank(text));
}

int TSLTextButton::BoldTextWidth() const
{
    Port.Font.AddStyle(graphics::FontBold);
    const int width = PaddedWidth(Port, Text());
    Port.Font.RemoveStyle(graphics::FontBold);
    return width;
}

int TSLTextButton::NeededHeight() const
{
    return LineTextHeight() - 2;
}

void TSLTextButton::PaintContents()
{
    TSLButton::PaintContents();
    Port.Font.SetColor(!EnabledState() ? Look().DisabledText : Pressed() ? Look().AccentText : Look().Text);
    if (Pressed())
        Port.Font.AddStyle(graphics::FontBold);
    Port.DrawTextInRect(ClientRect(), Text(), Alignment);
    Port.Font.RemoveStyle(graphics::FontBold);
}

TSLBmpButton::TSLBmpButton(TComponent* owner, TStatusLine* line, const system::TResourceId& bitmap, int commandId)
    : TSLButton(owner, line, commandId, TSLKind::BitmapButton), Image(AddToolImageFromResource(bitmap))
{}

int TSLBmpButton::NeededWidth() const
{
    return !Image ? 0 : FixedWidth != 0 ? FixedWidth : Image->Size().Width + ImagePadding;
}

int TSLBmpButton::NeededHeight() const
{
    return Image ? Image->Size().Height + ImagePadding : 0;
}

void TSLBmpButton::PaintContents()
{
    TSLButton::PaintContents();
    if (Image)
        Image->DrawCentered(Port.DC, ClientRect(), Pressed(), EnabledState());
}

TSLTextHelpBtn::TSLTextHelpBtn(TComponent* owner, TStatusLine* line, const core::TTextOrId& text, int commandId,
                               int hintId, int widthInChars)
    : TSLTextButton(owner, line, text, commandId)
{
    SetHintFromResource(hintId);
    FixedWidth = widthInChars * Port.Font.AverageCharWidth();
}

TSLBmpHelpBtn::TSLBmpHelpBtn(TComponent* owner, TStatusLine* line, const system::TResourceId& bitmap, int commandId,
                             int hintId, int widthInChars)
    : TSLBmpButton(owner, line, bitmap, commandId)
{
    SetHintFromResource(hintId);
    FixedWidth = widthInChars * Port.Font.AverageCharWidth();
}

TSLButtonWithList::TSLButtonWithList(TComponent* owner, TStatusLine* line, const core::TTextOrId& text, int commandId,
                                     int hintId)
    : TSLTextHelpBtn(owner, line, text, commandId, hintId)
{}

const THandlerTable& TSLButtonWithList::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TSLTextHelpBtn::Handlers(), {
        {WM_SETFOCUS, &TSLButtonWithList::OnSetFocus},
        {WM_KILLFOCUS, &TSLButtonWithList::OnKillFocus},
        {WM_LISTCLOSED, &TSLButtonWithList::OnListClosed},
    }};
    // clang-format on
    return table;
}

void TSLButtonWithList::Execute()
{
    if (ListBox)
        return CloseList();
    gui::SetFocus(Handle());
    CreateList();
    if (ListBox)
        ShowList();
    Invalidate();
}

void TSLButtonWithList::CreateList()
{
    ListBox = &Make<TFloatListBox>(this, ListWidthInLetters);
}

void TSLButtonWithList::ShowList()
{
    ListBox->Show();
}

void TSLButtonWithList::CloseList()
{
    if (ListBox)
        ListBox->CloseWindow();
}

void TSLButtonWithList::OnSetFocus(TMessage& message)
{
    DefaultMessage(message);
    SendMessage(ControlHandle(CommandTarget), WM_LINEFOCUSTAKEN, Handle().Value);
}

void TSLButtonWithList::OnKillFocus(TMessage& message)
{
    DefaultMessage(message);
    CloseList();
}

void TSLButtonWithList::OnListClosed()
{
    ListBox = nullptr;
    Invalidate();
    PostMessage(ControlHandle(CommandTarget), WM_LINEFOCUSFREED);
}

} // namespace qor::controls
