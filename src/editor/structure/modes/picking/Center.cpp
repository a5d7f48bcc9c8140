#include "editor/structure/modes/picking/Center.h"

#include "chemobjects/model/Plane.h"
#include "chemobjects/styles/Preferences.h"
#include "editor/structure/handler/MolLocalHandler.h"

namespace qor::editor {

using namespace graphics;
using chemobjects::MolPref;

namespace {

constexpr COLORREF MarkColor = gui::RGB(255, 0, 0);
constexpr COLORREF HotColor = gui::RGB(0, 0, 255);

// In pixels from the centre. A rectangle stands for the line between its corners.
constexpr int HotRadius = 10;
constexpr int CircleRadius = 8;
constexpr TRect CrossLines[]{{-5, 0, 6, 0}, {0, -5, 0, 6}};
constexpr TRect PinLines[]{{-8, 8, -8, 19},    {-8, 18, -11, 16}, {-8, 18, -5, 16},
                           {-11, 16, -13, 13}, {-5, 16, -3, 13},  {-6, 10, -11, 10}};

void DrawLines(TGraphPort& port, TPoint origin, std::span<const TRect> lines)
{
    for (const TRect& line : lines)
        port.DrawLine(origin + line.TopLeft(), origin + line.BottomRight());
}

} // namespace

bool TCenter::Press(TPoint point, TFrameHandle handle)
{
    const bool placing = m_mode.CtrlHeld() && !m_mode.ShiftHeld() && handle == TFrameHandle::None;
    if (placing)
        Set({point, true, m_look.Hot});
    TrackHot(point);
    m_dragged = m_look.Hot;
    m_placedBeforeDrag = m_look.UserPlaced && !placing;
    m_pressPoint = point;
    return m_dragged;
}

void TCenter::Hover(TPoint point, TFrameHandle handle, const TRect& bounds)
{
    if (!m_dragged) {
        Update(handle, bounds, true);
        TrackHot(point);
    } else if (point != m_pressPoint) {
        Set({SnapToAtom(point), true, true});
    }
}

void TCenter::Release(TPoint point)
{
    m_dragged = false;
    Set({SnapToAtom(point), !m_placedBeforeDrag || point != m_pressPoint, true});
}

void TCenter::Update(TFrameHandle handle, const TRect& bounds, bool redraw)
{
    TLook look = m_look;
    if (!BoundsSet(bounds))
        look = {};
    else if (!look.UserPlaced)
        look.Point = HandlePoint(bounds, m_mode.CtrlHeld() ? TFrameHandle::None : OppositeHandle(handle));
    if (redraw)
        Set(look);
    else
        m_look = look;
}

void TCenter::Reset()
{
    m_look = {};
    m_dragged = false;
}

void TCenter::Set(const TLook& look)
{
    if (look == m_look)
        return;
    // A highlight would keep a copy of the old mark.
    m_mode.Owner.ClearHotObject();
    Draw();
    m_look = look;
    Draw();
}

void TCenter::TrackHot(TPoint point)
{
    TGrBaseHandler& editor = m_mode.EditHandler();
    const bool hot = !MolPref.HideActionCentre && m_look.Point &&
                     IntPointDistance(editor.ToDevice(point), editor.ToDevice(*m_look.Point)) < HotRadius;
    Set({m_look.Point, m_look.UserPlaced, hot});
}

TPoint TCenter::SnapToAtom(TPoint point) const
{
    const TEdAtom* atom = m_mode.Owner.HitTest(point).Atom;
    return atom ? chemobjects::Rounded(atom->Point()) : point;
}

void TCenter::Draw() const
{
    if (MolPref.HideActionCentre || !m_look.Point)
        return;
    const document::TMarksDrawing marks(m_mode.EditHandler());
    TGraphPort* port = marks.Port();
    if (!port)
        return;
    const TPoint centre = m_mode.EditHandler().ToDevice(*m_look.Point);
    TGrBaseHandler::PrepareForXor(*port);
    port->Pen.SetSolid(1, (m_look.Hot ? HotColor : MarkColor) ^ WhiteColor);
    DrawLines(*port, centre, CrossLines);
    port->DrawEllipse(TRect::At(centre, {}).Inflated(CircleRadius, CircleRadius));
    if (m_look.UserPlaced)
        DrawLines(*port, centre, PinLines);
    TGrBaseHandler::PrepareForXor(*port);
}

} // namespace qor::editor
