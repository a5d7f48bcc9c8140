// The mouse and the keys in a text.

#include "drawmode/modes/Cursors.h"
#include "drawmode/res/DrawMode.rh"
#include "drawmode/text/TextGeometry.h"
#include "drawmode/text/TextModeHandler.h"
#include "platform/gui/Keyboard.h"
#include "platform/gui/Messages.h"

#include <cmath>

namespace qor::drawmode {

using namespace graphics;
using namespace gui;
using editor::TDrawAction;

namespace {

/// A press outside the text that moves this far is no click.
constexpr int ClickSlack = 4;
constexpr int DeleteCharacter = 0x7F;

} // namespace

TDrawText* TTextModeHandler::TextAt(TPoint point) const
{
    for (int index = Picture().Count() - 1; index >= 0; --index)
        if (auto* text = dynamic_cast<TDrawText*>(Picture().ObjectAt(index)); text && text->HitTest(point, 0))
            return text;
    return nullptr;
}

bool TTextModeHandler::OnResizeEdge(TPoint point) const
{
    if (!m_edit)
        return false;
    const TRRect frame = Frame();
    const TRPoint mouse = PointToRealPoint(point);
    const float tolerance = IntToReal(EditHandler().HitTolerance());
    const float outside = std::max(frame.Left - mouse.X, mouse.X - frame.Right);
    return RealBetween(mouse.Y, frame.Top, frame.Bottom) && RealBetween(outside, tolerance, 2 * tolerance);
}

int TTextModeHandler::CursorId()
{
    if (m_drag == TDragState::LeftEdge || m_drag == TDragState::RightEdge ||
        (m_drag == TDragState::None && OnResizeEdge(m_mouse)))
        return EditCursor::SizeAcross;
    return m_drag == TDragState::Selecting || TextAt(m_mouse) ? IDC_TEXT_CARET : EditCursor::Arrow;
}

void TTextModeHandler::MouseMove(TPoint point, int /*keys*/)
{
    m_mouse = point;
    const TPoint moved = point - m_dragOrigin;
    switch (m_drag) {
    case TDragState::None: {
        TDrawText* text = OnResizeEdge(point) ? nullptr : TextAt(point);
        SetHighlight(text == EditedText() ? nullptr : text);
        break;
    }
    case TDragState::Selecting:
        PlaceCaret(point, true);
        break;
    case TDragState::LeftEdge:
    case TDragState::RightEdge: {
        TRRect frame = Frame();
        (m_drag == TDragState::LeftEdge ? frame.Left : frame.Right) += IntToReal(moved.X);
        ShowFrame(frame);
        break;
    }
    case TDragState::PressedOutside:
        if (std::max(std::abs(moved.X), std::abs(moved.Y)) >= ClickSlack)
            EndDrag();
        break;
    }
}

void TTextModeHandler::LeftButtonDown(TPoint point, int keys)
{
    if (m_drag != TDragState::None)
        return;
    m_dragOrigin = point;
    if (OnResizeEdge(point))
        return BeginResize(point);

    TDrawText* text = TextAt(point);
    if (text && text != EditedText())
        return BeginEdit(text);
    if (!m_edit)
        return;
    if (text)
        PlaceCaret(point, keys & MK_SHIFT);
    m_drag = text ? TDragState::Selecting : TDragState::PressedOutside;
    EditHandler().CaptureMouse();
}

void TTextModeHandler::LeftButtonUp(TPoint /*point*/, int /*keys*/)
{
    const TDragState drag = m_drag;
    EndDrag();
    if (drag == TDragState::LeftEdge || drag == TDragState::RightEdge)
        ApplyWidth(*m_shownFrame, drag == TDragState::RightEdge);
    else if (drag == TDragState::PressedOutside)
        DrawHandler().EnterSelectMode();
}

void TTextModeHandler::EndDrag()
{
    const TDragState drag = std::exchange(m_drag, TDragState::None);
    if (drag == TDragState::LeftEdge || drag == TDragState::RightEdge)
        EditHandler().EndTracking();
    else if (drag != TDragState::None)
        EditHandler().ReleaseMouse();
}

void TTextModeHandler::DoubleClick(TPoint point, int /*keys*/)
{
    if (!m_edit || TextAt(point) != EditedText())
        return;
    // From the first letter of a word, a move to the left would reach the word before.
    if (!Engine().Text.AtParagraphEnd())
        Engine().MoveRight(1);
    Engine().WordLeft();
    Engine().WordRight(true);
    CaretMoved();
}

void TTextModeHandler::PlaceCaret(TPoint point, bool extend)
{
    const TRPoint inside = PointToRealPoint(point) - Frame().TopLeft();
    const int x = RealToIntClamped(inside.X / m_edit->Text.ScaleX());
    const int y = RealToIntClamped(inside.Y / m_edit->Text.ScaleY());
    Engine().SetPosition(PositionAtPoint(Engine().Text, x, y), extend);
    // Forgets the font and the column that were meant for the old place.
    Engine().MoveRight(0, extend);
    CaretMoved();
}

void TTextModeHandler::BeginResize(TPoint point)
{
    m_drag = IntToReal(point.X) >= Frame().Centre().X ? TDragState::RightEdge : TDragState::LeftEdge;
    EditHandler().BeginTracking();
}

void TTextModeHandler::ApplyWidth(const TRRect& wanted, bool rightEdgeMoved)
{
    if (wanted == Frame())
        return;
    TDrawText& text = m_edit->Text;
    const int width = std::max(std::abs(RealToIntClamped(wanted.Width() / text.ScaleX())), Engine().Text.MinWidth());
    const float shift = rightEdgeMoved ? 0 : Frame().Width() - IntToReal(width) * text.ScaleX();

    Record(TDrawAction::FormatText);
    const TCaretRange range = CaretRange();
    m_edit->Changes.AllChanged();
    Engine().SetWidth(width);
    text.Place({Frame().TopLeft() + TRPoint(shift, 0)}, IntToReal(width), IntToReal(text.TextHeight()));
    m_edit->SavedOrientation.Origin = m_edit->SavedOrientation.At(shift, 0);
    Engine().SetSelection(range.Anchor, range.Caret);
    m_edit->Changes.AllChanged();
    FitFrame(false);
    CaretMoved();
}

// Keys

void TTextModeHandler::KeyDown(int key, std::uint32_t /*keyData*/)
{
    if (!m_edit || EditHandler().IsTracking())
        return;
    const TShiftState shift = GetShiftState();
    if (MoveByKey(key, shift.Ctrl, shift.Shift))
        CaretMoved();
    else if (key == VK_DELETE && Engine().HasSelection())
        DeleteSelected();
    else if (key == VK_DELETE)
        Edit(TDrawAction::DeleteCharacters, [this] { Engine().DeleteChars(1); });
    else if (shift.Ctrl)
        ToggleStyleByKey(key);
}

bool TTextModeHandler::MoveByKey(int key, bool far, bool extend)
{
    TMacroEditor& engine = Engine();
    if (key == VK_PRIOR)
        engine.ParagraphUp(extend);
    else if (key == VK_NEXT)
        engine.ParagraphDown(extend);
    else if (key == VK_UP)
        engine.LineUp(extend);
    else if (key == VK_DOWN)
        engine.LineDown(extend);
    else if (key == VK_HOME && far)
        engine.TextStart(extend);
    else if (key == VK_HOME)
        engine.LineStart(extend);
    else if (key == VK_END && far)
        engine.TextEnd(extend);
    else if (key == VK_END)
        engine.LineEnd(extend);
    else if (key == VK_LEFT && far)
        engine.WordLeft(extend);
    else if (key == VK_RIGHT && far)
        engine.WordRight(extend);
    else if (key == VK_LEFT || key == VK_RIGHT)
        engine.MoveRight(key == VK_LEFT ? -1 : 1, extend);
    else
        return false;
    return true;
}

void TTextModeHandler::KeyChar(int character, std::uint32_t /*keyData*/)
{
    if (!m_edit || EditHandler().IsTracking() || GetShiftState().Ctrl)
        return;
    if (character == '\b')
        Edit(TDrawAction::DeleteCharacters, [this] { Engine().DeleteChars(-1); });
    else if (character == '\r')
        Edit(TDrawAction::Typing, [this] { Engine().InsertParagraph(); });
    else if (character == '\t' || (character >= ' ' && character != DeleteCharacter))
        Edit(TDrawAction::Typing, [&] { Engine().InsertText(std::string(1, static_cast<char>(character))); });
}

} // namespace qor::drawmode
