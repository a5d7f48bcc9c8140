#include "controls/pickers/DropDownButtons.h"

#include "controls/Messages.h"
#include "controls/drawing/Look.h"
#include "controls/panels/PanelMessages.h"
#include "controls/popups/ColorSelector.h"
#include "controls/popups/FloatListBox.h"
#include "lib/core/Numbers.h"
#include "platform/gui/MessageQueue.h"

namespace qor::controls {

using namespace gui;
using namespace window;
using namespace graphics;

namespace {

constexpr int FaceInset = 3;

/// An even number of pixels, so that the arrow has a tip.
int ArrowWidth(const TGraphPort& port)
{
    constexpr float Points = 5;
    return core::TrueRound(port.FromPoints(Points)) / 2 * 2;
}

} // namespace

TCustomCombo::TCustomCombo(TControl* parent, int id) : TPortControl(parent, id)
{
    CapturesMouse = false;
    SetStyle(GetStyle() | WS_TABSTOP);
}

const THandlerTable& TCustomCombo::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TPortControl::Handlers(), {
        {WM_OPENLIST, &TCustomCombo::OpenList},
        {WM_LISTPICK, &TCustomCombo::WMListPick},
        {WM_LISTCLOSED, &TCustomCombo::WMListClosed},
        {WM_KILLFOCUS, &TCustomCombo::WMKillFocus},
        {WM_GETDLGCODE, &TCustomCombo::WMGetDlgCode},
    }};
    // clang-format on
    return table;
}

void TCustomCombo::NotifySelection()
{
    PostNotification(*this, NotifySelected);
}

void TCustomCombo::PaintContents(TDCPort& port)
{
    if (m_list)
        DrawDown(port);
    else
        DrawUp(port);
}

void TCustomCombo::MouseDown(TMouseButton button, TPoint)
{
    if (button != TMouseButton::Left)
        return;
    SetFocus();
    ToggleList();
}

void TCustomCombo::KeyDown(int& key, TShiftState shift)
{
    const bool opens = key == VK_SPACE || key == VK_DOWN || (key == VK_F4 && !shift.Any());
    if (opens || (m_list && key == VK_RETURN)) {
        key = 0;
        ToggleList();
    }
}

void TCustomCombo::WMGetDlgCode(TMessage& message)
{
    // Enter belongs to the open list, not to the dialog.
    message.Result = m_list && message.WParam != VK_TAB ? DLGC_WANTALLKEYS : 0;
}

void TCustomCombo::ToggleList()
{
    if (m_list)
        CloseList();
    else
        Perform(WM_OPENLIST);
}

void TCustomCombo::OpenList()
{
    if (m_list)
        return;
    m_list = CreateListWindow();
    if (m_list)
        m_list->Show();
    Invalidate();
}

void TCustomCombo::CloseList()
{
    if (m_list && !IsDestroying())
        m_list->CloseWindow();
}

void TCustomCombo::WMKillFocus(TMessage& message)
{
    CloseList();
    Inherited(TPortControl::Handlers(), message);
}

void TCustomCombo::WMListClosed()
{
    m_list = nullptr;
    Invalidate();
}

void TCustomCombo::WMListPick(TMessage& message)
{
    ListPicked(message.LParam);
    Invalidate();
    NotifySelection();
}

int TCustComboBtn::ArrowAreaSize(const TGraphPort& port)
{
    constexpr int Padding = 7;
    return ArrowWidth(port) + Padding;
}

void TCustComboBtn::DrawButton(TDCPort& port, bool pressed)
{
    DrawButtonBody(port, pressed);
    TRect face = ClientRect().Inflated(-FaceInset, -FaceInset);
    face.Right = ClientWidth() - ArrowAreaSize(port) - 1;
    port.Pen.SetSolid(0, Enabled() ? Look().QuietText : Look().StrongEdge);
    DrawFace(port, WithinEdges(face));
    DrawDropArrow(port);
}

void TCustComboBtn::DrawDropArrow(TDCPort& port)
{
    const int half = ArrowWidth(port) / 2;
    const TPoint tip{ClientWidth() - ArrowAreaSize(port) / 2 - 2, (ClientHeight() + half) / 2};
    const TPoint corners[] = {tip, tip + TPoint{-half, -half}, tip + TPoint{half, -half}, tip};
    const COLORREF ink = Enabled() ? Look().QuietText : Look().StrongEdge;
    port.Pen.SetSolid(0, ink);
    port.Brush.SetSolid(ink);
    port.DrawPolygon(corners);
}

void TCustComboBtn::DrawMixedFace(TDCPort& port, const TRect& rect)
{
    port.Brush.SetSolid(WhiteColor);
    port.DrawRectangle(rect);
    const TPoint lowerHalf[] = {
        {rect.Left, rect.Bottom}, {rect.Right, rect.Top}, rect.BottomRight(), {rect.Left, rect.Bottom}};
    port.Brush.SetSolid(Look().Edge);
    port.DrawPolygon(lowerHalf);
}

void TColorButton::SetColor(COLORREF colour)
{
    m_colour = colour;
    MixedAllowed |= colour == MixedColor;
    Invalidate();
}

TCustomListWnd* TColorButton::CreateListWindow()
{
    return &Make<TColorSelector>(this, MixedAllowed, m_colour);
}

void TColorButton::DrawFace(TDCPort& port, const TRect& rect)
{
    constexpr int DisabledFade = 70;
    if (m_colour == MixedColor)
        return DrawMixedFace(port, rect);
    port.Brush.SetSolid(Enabled() ? m_colour : BlendColors(m_colour, Look().Face, DisabledFade));
    port.DrawRectangle(rect);
}

const THandlerTable& TPnlBtnWithList::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TPanelTextBtn::Handlers(), {
        {WM_LISTCLOSED, [](TPnlBtnWithList& self) { self.List = nullptr; }},
        {WM_KILLFOCUS, &TPnlBtnWithList::WMKillFocus},
    }};
    // clang-format on
    return table;
}

void TPnlBtnWithList::CreateList()
{
    constexpr int WidthInLetters = 10;
    List = &Make<TFloatListBox>(this, WidthInLetters);
}

void TPnlBtnWithList::FillList()
{
    List->Show();
}

void TPnlBtnWithList::ToggleList()
{
    if (List)
        return CloseList();
    CreateList();
    if (!List)
        return;
    SetFocus();
    FillList();
}

void TPnlBtnWithList::CloseList()
{
    if (List && !IsDestroying())
        PostMessage(List->Handle(), WM_CLOSELIST);
}

void TPnlBtnWithList::WMKillFocus(TMessage& message)
{
    CloseList();
    Inherited(TPanelTextBtn::Handlers(), message);
}

} // namespace qor::controls
