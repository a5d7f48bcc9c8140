// The caret, the selection and the frame of the edited text.

#include "drawmode/text/TextGeometry.h"
#include "drawmode/text/TextModeHandler.h"
#include "platform/gui/Application.h"
#include "platform/system/Time.h"

namespace qor::drawmode {

using namespace document;
using namespace graphics;

namespace {

constexpr std::uint32_t BlinkMs = 400;
constexpr int FrameGapPixels = 3;
constexpr int GripGapPixels = 6;

} // namespace

TPoint TTextModeHandler::OnPage(int x, int y) const
{
    const TDrawText& text = m_edit->Text;
    return RealPointToPoint(Frame().TopLeft() + TRPoint(IntToReal(x) * text.ScaleX(), IntToReal(y) * text.ScaleY()));
}

void TTextModeHandler::IdleUpdate()
{
    if (!m_edit || EditHandler().IsTracking())
        return;
    if (m_repaintPending) {
        if (!m_edit->Changes.Flush())
            return;
        m_repaintPending = false;
        const TRect caret = CaretRect();
        EditHandler().ScrollIntoView(TRect::At(caret.TopLeft(), {caret.Height(), 2 * caret.Height()}));
        UpdateModeCommandStates();
    } else if (system::GetTickCount() - m_lastBlink >= BlinkMs) {
        m_lastBlink = system::GetTickCount();
        if (m_caret.IsShown())
            m_caret.Hide();
        else
            ShowCaret();
    }
    const std::uint32_t shownFor = std::min(system::GetTickCount() - m_lastBlink, BlinkMs - 1);
    gui::Application().RequestIdleAfter(static_cast<int>(BlinkMs - shownFor));
}

void TTextModeHandler::CaretMoved()
{
    m_selection.Show([this](TGraphPort& port) { DrawSelection(port); });
    ShowCaret();
    m_lastBlink = system::GetTickCount();
    m_repaintPending = true;
}

/// Has no width.
TRect TTextModeHandler::CaretRect() const
{
    const TTextPos position = Engine().GetPosition();
    const TFontStyle& font = Engine().InsertStyle();
    const int x = XOfPosition(position);
    const int baseline = SpanOfLine(Engine().Text, position.Line).Baseline;
    const TPoint top = OnPage(x, baseline - font.GetAscent());
    return {top.X, top.Y, top.X, OnPage(x, baseline + font.GetDescent()).Y};
}

void TTextModeHandler::ShowCaret()
{
    m_caret.Show([this](TGraphPort& port) {
        const TRect caret = CaretRect();
        port.Pen.SetSolid(EditHandler().HitTolerance() * 2 / 3, WhiteColor);
        port.DrawLine(caret.TopLeft(), caret.BottomRight());
    });
}

void TTextModeHandler::DrawSelection(TGraphPort& port) const
{
    if (!Engine().HasSelection())
        return;
    TTextPos start = Engine().AnchorPos();
    TTextPos end = Engine().GetPosition();
    if (Engine().Caret() < Engine().Anchor())
        std::swap(start, end);
    const TLineSpan first = SpanOfLine(Engine().Text, start.Line);
    const TLineSpan last = SpanOfLine(Engine().Text, end.Line);
    const int width = Engine().Text.Width();

    port.Pen.SetInvisible();
    port.Brush.SetSolid(WhiteColor);
    const auto fill = [&](int left, int top, int right, int bottom) {
        const TPoint from = OnPage(left, top);
        const TPoint to = OnPage(right, bottom);
        if (from.X < to.X && from.Y < to.Y)
            port.DrawRectangle({from.X, from.Y, to.X, to.Y});
    };
    if (start.Line == end.Line)
        return fill(XOfPosition(start), first.Top, XOfPosition(end), first.Bottom);
    fill(XOfPosition(start), first.Top, width, first.Bottom);
    fill(0, first.Bottom, width, last.Top);
    fill(0, last.Top, XOfPosition(end), last.Bottom);
}

void TTextModeHandler::DrawFeedback(TGraphPort& port)
{
    m_selection.Replay(port);
    m_caret.Replay(port);
}

void TTextModeHandler::DrawMarks()
{
    TObjectHilighter::DrawMarks();
    DrawFrame();
}

void TTextModeHandler::ShowFrame(std::optional<TRRect> frame)
{
    if (frame == m_shownFrame)
        return;
    DrawFrame();
    m_shownFrame = frame;
    DrawFrame();
}

void TTextModeHandler::DrawFrame() const
{
    if (!m_shownFrame)
        return;
    const TMarksDrawing marks(EditHandler());
    TGraphPort* port = marks.Port();
    if (!port)
        return;
    const TRect frame = RealRectToRect(*m_shownFrame);
    const TPoint from = EditHandler().ToDevice(frame.TopLeft());
    const TPoint to = EditHandler().ToDevice(frame.BottomRight());
    TGrBaseHandler::PrepareForXor(*port);
    port->DrawRectangle(TRect{from.X, from.Y, to.X, to.Y}.Inflated(FrameGapPixels, FrameGapPixels));
    for (const int x : {from.X - GripGapPixels, to.X + GripGapPixels})
        port->DrawLine({x, from.Y}, {x, to.Y});
}

} // namespace qor::drawmode
