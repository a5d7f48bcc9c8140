#include "controls/popups/ListWindows.h"

#include "controls/drawing/Look.h"
#include "lib/core/Numbers.h"
#include "lib/core/ResourceStrings.h"
#include "lib/window/WindowHelpers.h"
#include "platform/gui/MessageQueue.h"

#include <algorithm>

namespace qor::controls {

using namespace gui;
using namespace window;

namespace {

constexpr WPARAM MouseLeftTimer = 7;
constexpr unsigned MouseLeftMilliseconds = 200;
constexpr int GridPadding = 2;

} // namespace

TRect KeepOnScreen(TRect rect)
{
    const TRect screen = GetWorkArea();
    const TPoint corner{std::max(screen.Left, std::min(rect.Left, screen.Right - rect.Width())),
                        std::max(screen.Top, std::min(rect.Top, screen.Bottom - rect.Height()))};
    return TRect::At(corner, rect.Size());
}

TCustomListWnd::TCustomListWnd(TControl* owner) : TBandWindow(owner, WS_POPUP | WS_CLIPSIBLINGS), m_listOwner(owner)
{
    SetExStyle(WS_EX_NOACTIVATE | WS_EX_TOPMOST);
    SetColor(Look().Paper);
}

const THandlerTable& TCustomListWnd::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TBandWindow::Handlers(), {
        {WM_MOUSEACTIVATE, [](TCustomListWnd&, TMessage& message) { message.Result = MA_NOACTIVATE; }},
        {WM_MOUSEMOVE, &TCustomListWnd::WMMouseMove},
        {WM_LBUTTONUP, &TCustomListWnd::WMLButtonUp},
        {WM_RBUTTONDOWN, &TCustomListWnd::CloseIfOutside},
        {WM_RBUTTONUP, &TCustomListWnd::WMRButtonUp},
        {WM_ACTIVATE, &TCustomListWnd::WMActivate},
        {WM_ACTIVATEAPP, &TCustomListWnd::WMActivate},
        {WM_TIMER, &TCustomListWnd::WMTimer},
        {WM_CANCELMODE, [](TCustomListWnd& self) { self.CloseWindow(); }},
        {WM_CLOSELIST, [](TCustomListWnd& self) { self.CloseWindow(); }},
    }};
    // clang-format on
    return table;
}

void TCustomListWnd::InitWindow()
{
    TBandWindow::InitWindow();
    const TRect owner = GetWindowRect(ControlHandle(m_listOwner));
    const bool fitsBelow = owner.Bottom + Height() <= GetWorkArea().Bottom;
    const TPoint corner{AlignLeft ? owner.Left : owner.Right - Width(),
                        fitsBelow ? owner.Bottom : owner.Top - Height()};
    SetBoundsRect(KeepOnScreen(TRect::At(corner, BoundsRect().Size())));
}

void TCustomListWnd::Show()
{
    if (!IsCreated())
        BuildWindow();
    TBandWindow::Show();
    // Without the focus, only the capture tells of a click elsewhere.
    SetCapture(Handle());
    SetTimer(Handle(), MouseLeftTimer, MouseLeftMilliseconds);
}

bool TCustomListWnd::CanClose()
{
    KillTimer(ExistingHandle(), MouseLeftTimer);
    if (GetCapture() == ExistingHandle())
        ReleaseCapture();
    Hide();
    SendMessage(ControlHandle(std::exchange(m_listOwner, nullptr)), WM_LISTCLOSED);
    return true;
}

LRESULT TCustomListWnd::SendToOwner(unsigned message, LPARAM value)
{
    return SendMessage(ControlHandle(m_listOwner), message, 0, value);
}

void TCustomListWnd::CloseIfOutside(TMessage& message)
{
    if (m_listOwner && !ClientRect().Contains(PointFromParam(message.LParam)))
        CloseWindow();
}

void TCustomListWnd::WMMouseMove(TMessage& message)
{
    if (const TPoint point = PointFromParam(message.LParam); ClientRect().Contains(point))
        Hover(point);
}

void TCustomListWnd::WMLButtonUp(TMessage& message)
{
    // A release outside is that of the press which opened the list.
    const TPoint point = PointFromParam(message.LParam);
    if (!ClientRect().Contains(point))
        return;
    const HWND window = Handle();
    LeftPick(point);
    if (IsWindow(window) && m_listOwner)
        CloseWindow();
}

void TCustomListWnd::WMRButtonUp(TMessage& message)
{
    const TPoint point = PointFromParam(message.LParam);
    const HWND window = Handle();
    if (ClientRect().Contains(point) && RightPick(point) && IsWindow(window) && m_listOwner)
        CloseWindow();
}

void TCustomListWnd::WMActivate(TMessage& message)
{
    DefaultMessage(message);
    if (LOWORD(message.WParam) == WA_INACTIVE && m_listOwner)
        PostMessage(Handle(), WM_CLOSELIST);
}

void TCustomListWnd::WMTimer()
{
    // An owner that opens the list on a press lets go of the capture afterwards.
    if (!GetCapture())
        SetCapture(Handle());
    if (!GetWindowRect(Handle()).Contains(GetCursorPos()))
        MouseLeft();
}

void TCustomListWnd::DrawContents(HDC dc, const PAINTSTRUCT& paint)
{
    TBandWindow::DrawContents(dc, paint);
    FrameRect(dc, ClientRect(), Look().StrongEdge);
}

int TCustomListWnd::MixedRowHeight() const
{
    return Port.Font.Height() + 4;
}

void TCustomListWnd::PaintMixedRow(bool current)
{
    const TRect row{GridPadding, GridPadding, ClientWidth() - GridPadding, GridPadding + MixedRowHeight()};
    DrawButtonFace(Port.DC, row, {.Checked = current});
    Port.DrawTextInRect(row, core::LoadStringRes(MixedTextId), graphics::AlignCentre | graphics::AlignMiddle);
}

TCustomIndexListWnd::TCustomIndexListWnd(TControl* owner, bool allowMixed, int initial, TSize cellInPoints, int count,
                                         int columns)
    : TCustomListWnd(owner), AllowMixed(allowMixed), Initial(initial), Count(count), Columns(columns),
      Rows((count + columns - 1) / columns),
      CellWidth(core::TrueRound(Port.FromPoints(static_cast<float>(cellInPoints.Width)))),
      CellHeight(core::TrueRound(Port.FromPoints(static_cast<float>(cellInPoints.Height)))), m_current(initial)
{
    SetSize({CellWidth * Columns + 2 * GridPadding, GridOrigin().Y + CellHeight * Rows + GridPadding});
}

TPoint TCustomIndexListWnd::GridOrigin() const
{
    return {GridPadding, GridPadding + (AllowMixed ? MixedRowHeight() : 0)};
}

TRect TCustomIndexListWnd::CellRect(int index) const
{
    return TRect::At(GridOrigin() + TPoint{index % Columns * CellWidth, index / Columns * CellHeight},
                     {CellWidth, CellHeight});
}

int TCustomIndexListWnd::IndexAt(TPoint point) const
{
    point -= GridOrigin();
    if (AllowMixed && point.Y < 0)
        return MixedIndex;
    const int row = point.Y / CellHeight;
    if (row < 0 || row >= Rows)
        return -1;
    return std::min(row * Columns + std::clamp(point.X / CellWidth, 0, Columns - 1), Count - 1);
}

void TCustomIndexListWnd::SetCurrent(int index)
{
    if (std::exchange(m_current, index) != index)
        Invalidate();
}

void TCustomIndexListWnd::Pick(int index)
{
    SendToOwner(WM_LISTPICK, index);
}

void TCustomIndexListWnd::LeftPick(TPoint point)
{
    if (const int index = IndexAt(point); index != -1)
        Pick(index);
}

void TCustomIndexListWnd::DrawHighlight(int index)
{
    DrawPlate(Port.DC, CellRect(index), Look().Checked, Look().Accent);
}

void TCustomIndexListWnd::PaintContents()
{
    if (AllowMixed)
        PaintMixedRow(m_current == MixedIndex);
    for (int index = 0; index < Count; ++index) {
        if (index == m_current)
            DrawHighlight(index);
        // The figures of a port include their right and bottom edges.
        const TRect inside = CellRect(index).Inflated(-2, -2);
        Port.Pen.SetSolid(1, graphics::BlackColor);
        DrawItem(index, {inside.Left, inside.Top, inside.Right - 1, inside.Bottom - 1});
    }
}

} // namespace qor::controls
