#include "panels/radicals/RadicalPanes.h"

#include "chemobjects/preview/DrawEdMol.h"
#include "controls/bands/Docking.h"
#include "controls/drawing/Look.h"
#include "graphics/ports/DCPort.h"
#include "lib/window/WindowHelpers.h"
#include "panels/radicals/RadicalImages.h"
#include "panels/radicals/Radicals.h"
#include "platform/gui/MessageQueue.h"

#include <algorithm>

namespace qor::panels {

using namespace controls;
using namespace gui;
using namespace window;

namespace {

// A button takes three columns and two rows, and the first stands in row 2.
constexpr TSize ButtonSize{66, 48}, CellSize{23, 25};
constexpr TPoint GridOrigin{20, -24};
constexpr int BoxPadding = 8, CaptionIndent = 8, TableMargin = 10;

constexpr int NameHeight = 28;
constexpr float PreviewBondInches = 0.42F;
constexpr COLORREF NameColour = 0x800000;

TPoint GridPoint(TPoint cell)
{
    return GridOrigin + TPoint{cell.X * CellSize.Width, cell.Y * CellSize.Height};
}

void DrawButton(HDC dc, const TRadical& radical, bool hot)
{
    const TRect rect = RadicalButtonRect(radical.GridPosition);
    if (!rect.Intersects(GetClipBox(dc)))
        return;
    DrawPlate(dc, rect, hot ? Look().Checked : Look().Paper, hot ? Look().Accent : Look().Edge);
    DrawRadicalImage(dc, rect.Inflated(-2, -2), radical);
}

} // namespace

TRect BoxFrame(const TRect& cells)
{
    const TPoint first = GridPoint(cells.TopLeft()), last = GridPoint(cells.BottomRight());
    return {first.X - BoxPadding, first.Y - BoxPadding - 2, last.X + BoxPadding - 3, last.Y + BoxPadding - 2};
}

TRect RadicalButtonRect(TPoint cell)
{
    return TRect::At(GridPoint(cell), ButtonSize);
}

TButtons::TButtons(TControl* dialog, int id, const TRadicals& radicals) : TWindow(CreateForItem, dialog, id)
{
    SetColor(GetSysColor(COLOR_BTNFACE));
    for (const TRadTextItem& item : radicals.Captions)
        m_boxes.push_back({item.Caption, BoxFrame(item.Cells)});
    for (const TRadical& radical : radicals.Items()) {
        const TPoint centre = RadicalButtonRect(radical.GridPosition).Centre();
        const auto box = std::ranges::find_if(m_boxes, [=](const auto& b) { return b.Frame.Contains(centre); });
        if (box != m_boxes.end())
            box->Radicals.push_back(&radical);
    }
}

const THandlerTable& TButtons::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TWindow::Handlers(), {
        {WM_MOUSEMOVE, &TButtons::FollowMouse},
        {WM_LBUTTONUP, &TButtons::OnButtonUp},
        {CM_MOUSELEAVE, [](TButtons& self) { self.SetHot(nullptr); }},
    }};
    // clang-format on
    return table;
}

TSize TButtons::NeededSize() const
{
    TRect all;
    for (const TRadicalGroupBox& box : m_boxes)
        all = all.United(box.Frame);
    return {all.Right + TableMargin, all.Bottom + TableMargin / 2};
}

const TRadical* TButtons::RadicalAt(TPoint point) const
{
    for (const TRadicalGroupBox& box : m_boxes)
        for (const TRadical* radical : box.Radicals)
            if (RadicalButtonRect(radical->GridPosition).Contains(point))
                return radical;
    return nullptr;
}

void TButtons::SetHot(const TRadical* radical)
{
    if (radical == m_hot)
        return;
    for (const TRadical* changed : {std::exchange(m_hot, radical), radical}) {
        if (changed) {
            const TRect rect = RadicalButtonRect(changed->GridPosition);
            InvalidateRect(Handle(), &rect);
        }
    }
    SendMessage(ControlHandle(ParentWindow()), WM_HOTRADICAL);
}

void TButtons::FollowMouse(TMessage& message)
{
    SetHot(RadicalAt(PointFromParam(message.LParam)));
}

void TButtons::WMLButtonDown(TMessage& message)
{
    m_pressed = true;
    FollowMouse(message);
}

// Closing on the press would leave the release to the page underneath.
void TButtons::OnButtonUp(TMessage& message)
{
    FollowMouse(message);
    if (std::exchange(m_pressed, false))
        SendMessage(ControlHandle(ParentWindow()), WM_COMMAND, IDOK, Handle().Value);
}

void TButtons::DrawBox(HDC dc, const TRadicalGroupBox& box) const
{
    FrameRect(dc, box.Frame, Look().Edge);
    const std::string caption = " " + box.Caption + " ";
    TextOut(dc, box.Frame.TopLeft() + TPoint{CaptionIndent, -GetTextMetrics(dc).Height / 2}, caption);
    for (const TRadical* radical : box.Radicals)
        DrawButton(dc, *radical, radical == m_hot);
}

void TButtons::DrawContents(HDC dc, const PAINTSTRUCT&)
{
    SelectObject(dc, SYSTEM_FONT);
    SetBkMode(dc, OPAQUE);
    SetBkColor(dc, GetSysColor(COLOR_BTNFACE));
    SetTextColor(dc, Look().Text);
    for (const TRadicalGroupBox& box : m_boxes)
        DrawBox(dc, box);
}

TStrWindow::TStrWindow(TControl* dialog, int id) : TWindow(CreateForItem, dialog, id)
{
    SetColor(graphics::WhiteColor);
}

TStrWindow::~TStrWindow() = default;

void TStrWindow::ShowRadical(const TRadical* radical)
{
    if (!radical || radical == m_radical)
        return;
    m_radical = radical;
    m_drawing = std::make_unique<chemobjects::TDrawEdMol>(*radical);
    m_drawing->LongestBond = PreviewBondInches;
    Invalidate();
}

void TStrWindow::DrawContents(HDC dc, const PAINTSTRUCT&)
{
    TRect area = ClientRect();
    FrameRect(dc, area, Look().Edge);
    if (!m_radical)
        return;

    LOGFONT bold = GetObject(SYSTEM_FONT);
    bold.Weight = FW_BOLD;
    const TOwned font{CreateFontIndirect(bold)};
    SelectObject(dc, font.Get());
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, NameColour);
    DrawText(dc, m_radical->Name, TakeBand(area, TEdge::Top, NameHeight), DT_CENTER | DT_VCENTER | DT_SINGLELINE);

    graphics::TDCPort port;
    const graphics::TPortAttachment attachment(port, dc);
    m_drawing->DrawInto(port, area);
}

} // namespace qor::panels
