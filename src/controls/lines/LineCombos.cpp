#include "controls/lines/LineCombos.h"

#include "controls/MainWindow.h"

namespace qor::controls {

using namespace gui;
using namespace window;

namespace {

constexpr int SideGap = 2;
/// The drop-down button and the margins round the text.
constexpr int ComboTrimWidth = 26;
constexpr int MostRows = 16;

} // namespace

TSLComboBox::TSLComboBox(TSLComboControl& control)
    : TOWLComboBox(&control, 0, 0, 0, 0, 0, CBS_DROPDOWN), m_control(control)
{
    // As a tab stop it would get the focus whenever the frame does, and keep the keys from the editor.
    SetStyle(GetStyle() & ~(CBS_SORT | WS_TABSTOP));
}

const THandlerTable& TSLComboBox::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TOWLComboBox::Handlers(), {
        {CN_COMMAND, &TSLComboBox::OnCommand},
        {WM_GETDLGCODE, [](TSLComboBox& self, TMessage& message) {
            self.DefaultMessage(message);
            message.Result |= DLGC_WANTTAB | DLGC_WANTALLKEYS;
        }},
        {WM_SETCURSOR, [](TSLComboBox& self, TMessage& message) {
            self.DefaultMessage(message);
            self.m_control.Notify(TSLEvent::MouseMoved);
        }},
    }};
    // clang-format on
    return table;
}

void TSLComboBox::SetText(std::string_view text)
{
    LastText = text;
    SetItemIndex(LastText.empty() ? -1 : IndexOf(LastText));
    TControl::SetText(LastText);
}

void TSLComboBox::Commit()
{
    if (Text() == LastText)
        return;
    // The control may well answer by showing another text, or by moving the focus, which commits again.
    const std::string text = Text();
    const std::string accepted = std::exchange(LastText, text);
    if (!m_control.ApplyText(text))
        SetText(accepted);
}

void TSLComboBox::ReturnFocus()
{
    if (TForm* form = FocusForm ? FocusForm : ApplicationMainWindow())
        form->SetActiveControl(nullptr);
    // That alone moves no focus; the frame knows where it belongs.
    if (const TControl* frame = m_control.Line ? m_control.Line->Parent() : nullptr)
        PostMessage(frame->ExistingHandle(), WM_LINEFOCUSFREED);
}

void TSLComboBox::KeyDown(int& key, TShiftState shift)
{
    if (key != VK_TAB && key != VK_RETURN && key != VK_ESCAPE)
        return TOWLComboBox::KeyDown(key, shift);
    key = 0;
    Commit();
    ReturnFocus();
}

void TSLComboBox::OnCommand(TMessage& message)
{
    DefaultMessage(message);
    switch (NotifyCode(message)) {
    case CBN_SETFOCUS:
        m_acceleratorPause.emplace();
        break;
    case CBN_KILLFOCUS:
        m_acceleratorPause.reset();
        SetDroppedDown(false);
        Commit();
        break;
    case CBN_SELCHANGE:
        m_control.ListChanged();
        Commit();
        ReturnFocus();
        break;
    }
}

TSLComboControl::TSLComboControl(TComponent* owner, TStatusLine* line)
    : TSLControl(owner, line, TSLKind::Combo), Combo(Make<TSLComboBox>(*this))
{
    Combo.SetFont({.Name = Port.Font.Info.Face, .Size = Port.Font.Info.Size / 2});
    CreateCombo({});
}

void TSLComboControl::CreateCombo(const TComboShape& shape)
{
    Combo.SetWindowId(shape.Id);
    Combo.SetStyle((Combo.GetStyle() & ~CBS_DROPDOWNLIST) | (shape.Editable ? CBS_DROPDOWN : CBS_DROPDOWNLIST));
    Combo.SetMaxLength(shape.TextLimit);
    Combo.SetDropDownCount(shape.Rows);
    Combo.SetSize({shape.Width + ComboTrimWidth, LineTextHeight()});
}

int TSLComboControl::NeededWidth() const
{
    return Combo.Width() + 2 * SideGap;
}

int TSLComboControl::NeededHeight() const
{
    return Combo.Height() + 2;
}

void TSLComboControl::WMSize(TMessage& message)
{
    TSLControl::WMSize(message);
    Combo.SetPosition({SideGap, std::max(0, (Height() - Combo.Height()) / 2)});
}

TSLComboHelpControl::TSLComboHelpControl(TComponent* owner, TStatusLine* line, int hintId)
    : TSLComboControl(owner, line)
{
    SetHintFromResource(hintId);
    Combo.Hint = Hint;
}

TStrListComboControl::TStrListComboControl(TComponent* owner, TStatusLine* line, int hintId, int commandId,
                                           int visibleChars, std::vector<std::string> texts, bool editable)
    : TSLComboHelpControl(owner, line, hintId), CommandId(commandId), m_strings(std::move(texts))
{
    const int width = visibleChars * (Port.Font.AverageCharWidth() + Port.Font.WideLetterWidth()) / 2;
    CreateCombo({.TextLimit = visibleChars, .Width = width, .Rows = MostRows, .Editable = editable});
    FillList();
}

void TStrListComboControl::SetList(std::vector<std::string> texts)
{
    m_strings = std::move(texts);
    FillList();
}

void TStrListComboControl::FillList()
{
    Combo.ClearItems();
    for (const std::string& text : m_strings)
        Combo.AddItem(text);
    Combo.LastText = Combo.Text();
}

void TStrListComboControl::SetItemIndex(int index)
{
    Combo.SetItemIndex(index);
    Combo.LastText = Combo.Text();
}

bool TStrListComboControl::ApplyText(const std::string&)
{
    PostCommand(CommandId);
    return true;
}

} // namespace qor::controls
