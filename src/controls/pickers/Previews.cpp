#include "controls/pickers/Previews.h"

#include "controls/drawing/Look.h"
#include "controls/panels/PanelMessages.h"
#include "graphics/objects/ArrowStyle.h"
#include "lib/core/Numbers.h"

#include <algorithm>

namespace qor::controls {

using namespace gui;
using namespace window;
using namespace graphics;

namespace {

constexpr int GridStep = 8;
constexpr int LargestHead = 99;
constexpr int ShaftHeight = 2;

int CellOf(int pixels)
{
    return std::clamp(core::TrueRound(static_cast<double>(pixels) / GridStep), 0, LargestHead);
}

} // namespace

TPnlPreviewControl::TPnlPreviewControl(TControl* parent, int id, int frameId)
    : TPortControl(parent, id), m_frameId(frameId)
{
    SetColor(Look().Paper);
}

void TPnlPreviewControl::InitWindow()
{
    TPortControl::InitWindow();
    PlaceInFrame();
}

void TPnlPreviewControl::PlaceInFrame()
{
    const TControl* frame = m_frameId != 0 ? FindChildById(Parent(), m_frameId) : nullptr;
    if (!frame)
        return;
    // An etched frame is one pixel wide at the top and left, and two at the other sides.
    TRect inside = WithinEdges(frame->BoundsRect().Inflated(-1, -1));
    if (!frame->Text().empty())
        inside.Top += GetTextExtent(frame->Font().Handle(), frame->Text()).Height;
    SetBoundsRect(inside);
    BringToFront();
}

void THeadsSizeControl::ShowStyle(const TGrArrowInfo& arrow)
{
    SetHead({arrow.HeadWidth, arrow.HeadHeight});
}

void THeadsSizeControl::StoreStyle(TGrArrowInfo& arrow) const
{
    arrow.HeadWidth = m_head.Width;
    arrow.HeadHeight = m_head.Height;
}

void THeadsSizeControl::SetHead(TSize head)
{
    if (std::exchange(m_head, head) != head)
        Invalidate();
}

TSize THeadsSizeControl::PointToCell(TPoint point) const
{
    return {CellOf(point.X), CellOf(ClientHeight() - 1 - point.Y)};
}

void THeadsSizeControl::PaintContents(TDCPort& port)
{
    constexpr COLORREF HeadColor = RGB(0xD1, 0x34, 0x38);
    const int right = ClientWidth() - 1, bottom = ClientHeight() - 1, shaft = bottom - ShaftHeight;

    // A mixed size draws no head.
    const int x = std::clamp(m_head.Width, 0, LargestHead) * GridStep;
    const int y = std::min(bottom - std::clamp(m_head.Height, 0, LargestHead) * GridStep, shaft);
    const TPoint outline[] = {{0, bottom}, {x, y}, {x, shaft}, {right, shaft}, {right, bottom}, {0, bottom}};
    port.Pen.SetSolid(0, Enabled() ? Look().Text : Look().DisabledText);
    port.Brush.SetSolid(Enabled() ? HeadColor : Look().Edge);
    port.DrawPolygon(outline);

    for (TPoint dot{0, bottom}; dot.Y >= 0; dot.Y -= GridStep)
        for (dot.X = 0; dot.X <= right; dot.X += GridStep)
            SetPixel(port.DC, dot, Look().QuietText);
}

void THeadsSizeControl::MouseDown(TMouseButton button, TPoint point)
{
    if (button != TMouseButton::Left)
        return;
    m_dragging = true;
    SetHead(PointToCell(point));
}

void THeadsSizeControl::MouseMove(TPoint point)
{
    if (!m_dragging || !HasCapture())
        return;
    SetHead(PointToCell(point));
    SendNotification(*this, NotifySelected);
}

void THeadsSizeControl::MouseUp(TMouseButton button, TPoint)
{
    if (button == TMouseButton::Left && std::exchange(m_dragging, false))
        SendNotification(*this, NotifySelected);
}

void TFontPreview::SetFont(const TGrFontInfo& font)
{
    m_font = DefaultFontInfo;
    ApplyFontInfo(m_font, font);
    Invalidate();
}

void TFontPreview::PaintContents(TDCPort& port)
{
    port.Font.RequireScalable();
    port.Font.SetInfo(m_font);
    const TSize size{port.TextWidth(m_font.Face), port.Font.Height()};
    port.DrawTextAt(AlignInRect(ClientRect(), size, AlignCentre | AlignMiddle), m_font.Face);
}

} // namespace qor::controls
