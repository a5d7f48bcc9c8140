#include "controls/mixed/MixedControls.h"

#include "controls/panels/PanelMessages.h"
#include "controls/popups/Palettes.h"
#include "lib/core/Exceptions.h"

namespace qor::controls {

using namespace gui;
using namespace window;
using namespace graphics;

namespace {

COLORREF LabelColor(std::uint16_t look)
{
    switch (look & 0xFF) {
    case LabelLook::Navy:
        return RGB(0, 0, 128);
    case LabelLook::Maroon:
        return RGB(128, 0, 0);
    case LabelLook::Blue:
        return RGB(0, 0, 255);
    default:
        return BlackColor;
    }
}

} // namespace

TStringDrawItem::TStringDrawItem(std::string text) : Text(std::move(text))
{
    if (Text.empty())
        throw core::EFail::CreateForObject(this);
}

void TEditLabelDI::DrawContents(TDCPort& port, const TRect& rect)
{
    if (const bool selected = port.Font.Info.Color == WhiteColor; !selected) {
        port.Font.SetColor(LabelColor(LookFlags));
        port.Font.SetStyle((LookFlags & 0xFF00) == LabelLook::Regular ? 0 : FontBold);
    }
    DrawEntryText(port, rect, Text);
}

const THandlerTable& TBigComboBox::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TPnlComboBox::Handlers(), {
        {WM_SETFOCUS, &TBigComboBox::WMSetFocus},
        {WM_KILLFOCUS, &TBigComboBox::WMKillFocus},
    }};
    // clang-format on
    return table;
}

int TBigComboBox::AddLabelItem(const TStringDrawItem* item)
{
    return item ? AddItem(item->Text, ToParam(static_cast<const TDlgDrawItem*>(item))) : 0;
}

void TBigComboBox::KeyPress(char& key)
{
    if (key != VK_RETURN && key != VK_ESCAPE)
        return TPnlComboBox::KeyPress(key);
    key = 0;
    ReportEditEvent(*this, TEditEvent::Confirmed);
}

void TBigComboBox::WMSetFocus(TMessage& message)
{
    m_acceleratorPause.emplace();
    DefaultMessage(message);
}

void TBigComboBox::WMKillFocus(TMessage& message)
{
    m_acceleratorPause.reset();
    DefaultMessage(message);
    ReportEditEvent(*this, TEditEvent::Confirmed);
}

void TMixedColorButton::GetColor(COLORREF& colour) const
{
    if (GetRawColor() != NoColor)
        colour = GetRawColor();
}

void TMixedColorButton::DrawFace(TDCPort& port, const TRect& rect)
{
    if (GetRawColor() != NoColor)
        return TColorButton::DrawFace(port, rect);
    port.Brush.SetSolid(WhiteColor);
    port.DrawRectangle(rect);
    if (port.TextWidth(OwnText()) < rect.Width())
        DrawEntryText(port, rect, OwnText(), AlignCentre);
    else
        port.DrawLine({rect.Left, rect.Bottom}, {rect.Right, rect.Top});
}

TMixedCheckBox::TMixedCheckBox(TControl* page, int id) : TOWLCheckBox(CreateForItem, page, id) {}

void TMixedCheckBox::SetValue(std::uint8_t value)
{
    SetCheck(value == MixedCode ? BST_INDETERMINATE : value);
}

std::uint8_t TMixedCheckBox::GetValue() const
{
    return GetCheck() == BST_INDETERMINATE ? MixedCode : GetChecked();
}

void TMixedCheckBox::Toggle()
{
    if (State() == TCheckState::Unchecked)
        SetState(TCheckState::Checked);
    else
        SetState(GetChecked() && m_threeState ? TCheckState::Grayed : TCheckState::Unchecked);
}

} // namespace qor::controls
