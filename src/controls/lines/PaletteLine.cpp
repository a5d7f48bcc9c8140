#include "controls/lines/PaletteLine.h"

#include "controls/drawing/Look.h"
#include "controls/popups/ColorSelector.h"
#include "lib/window/WindowHelpers.h"
#include "platform/gui/MessageQueue.h"

namespace qor::controls {

using namespace gui;
using namespace window;

namespace {

constexpr COLORREF NoColorStroke = RGB(209, 52, 56);

} // namespace

TSLPaletteControl::TSLPaletteControl(TPaletteLine& line, const TPaletteInfo& palette)
    : TSLControl(&line, &line), Palette(palette), m_paletteLine(line)
{}

const THandlerTable& TSLPaletteControl::Handlers() const
{
    static const THandlerTable table{TSLControl::Handlers(), {{WM_RBUTTONDOWN, &TSLPaletteControl::WMRButtonDown}}};
    return table;
}

int TSLPaletteControl::CellSize() const
{
    return LineTextHeight() - 2;
}

TRect TSLPaletteControl::CellRect(int cell) const
{
    const int size = CellSize();
    return TRect::At({cell * size, (Height() - size) / 2}, {size, size}).Inflated(-1, -1);
}

std::optional<COLORREF> TSLPaletteControl::ColorAt(TPoint point) const
{
    const int cell = point.X / CellSize();
    if (cell < 0 || cell > Palette.Count())
        return {};
    return cell == 0 ? NoColor : Palette.ColorAt(cell - 1).Color;
}

void TSLPaletteControl::WMLButtonDown(TMessage& message)
{
    if (const auto colour = ColorAt(PointFromParam(message.LParam)))
        m_paletteLine.LeftClick(*colour);
}

void TSLPaletteControl::WMRButtonDown(TMessage& message)
{
    if (const auto colour = ColorAt(PointFromParam(message.LParam)))
        m_paletteLine.RightClick(*colour);
}

void TSLPaletteControl::PaintContents()
{
    const TRect none = CellRect(0);
    DrawSwatch(Port.DC, none, Look().Paper);
    Port.Pen.SetSolid(1, NoColorStroke);
    Port.DrawLine({none.Left + 2, none.Bottom - 3}, {none.Right - 3, none.Top + 2});
    Port.DrawLine({none.Left + 2, none.Top + 2}, {none.Right - 3, none.Bottom - 3});
    for (int index = 0; index < Palette.Count(); ++index)
        DrawSwatch(Port.DC, CellRect(index + 1), Palette.ColorAt(index).Color);
}

TSLPaletteBtn::TSLPaletteBtn(TPaletteLine& line) : TSLTextButton(&line, &line, "More...", 0), m_paletteLine(line) {}

const THandlerTable& TSLPaletteBtn::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TSLTextButton::Handlers(), {
        {WM_LISTPICK, &TSLPaletteBtn::OnLeftPick},
        {WM_LISTRIGHTPICK, &TSLPaletteBtn::OnRightPick},
        {WM_LISTCLOSED, &TSLPaletteBtn::OnSelectorClosed},
    }};
    // clang-format on
    return table;
}

void TSLPaletteBtn::Execute()
{
    if (Selector)
        return;
    gui::SetFocus(Handle());
    Selector = &Make<TColorSelector>(this, false, NoColor);
    Selector->AlignLeft = false;
    Selector->Show();
}

void TSLPaletteBtn::OnLeftPick(TMessage& message)
{
    m_paletteLine.LeftClick(static_cast<COLORREF>(message.LParam));
}

void TSLPaletteBtn::OnRightPick(TMessage& message)
{
    m_paletteLine.RightClick(static_cast<COLORREF>(message.LParam));
    message.Result = 1;
}

void TSLPaletteBtn::OnSelectorClosed()
{
    Selector = nullptr;
    if (Focused())
        PostMessage(ControlHandle(CommandTarget), WM_LINEFOCUSFREED);
}

TPaletteLine::TPaletteLine(TComponent* owner)
    : TStatusLine(owner, TDockSide::Bottom), MoreButton(Make<TSLPaletteBtn>(*this)),
      PaletteControl(Make<TSLPaletteControl>(*this, LinePalette()))
{
    InsertLeft(-1, &PaletteControl);
    InsertRight(-1, &MoreButton);
}

void TPaletteLine::PostColor(COLORREF colour, int request, int noColorRequest)
{
    const HWND parent = ControlHandle(ParentWindow());
    if (colour == NoColor)
        PostMessage(parent, WM_EDITORREQUEST, noColorRequest);
    else if (colour != graphics::MixedColor)
        PostMessage(parent, WM_EDITORREQUEST, request, colour);
}

} // namespace qor::controls
