#include "drawmode/nodes/ShapeHands.h"

#include "document/shapes/Frames.h"
#include "drawmode/modes/DragFeedback.h"
#include "graphics/geometry/Points.h"
#include "lib/core/Numbers.h"

#include <algorithm>
#include <cmath>

namespace qor::drawmode {

using namespace document;
using namespace graphics;

namespace {

constexpr float Negligible = 0.00001F;

float Cross(TRPoint a, TRPoint b)
{
    return a.X * b.Y - a.Y * b.X;
}

} // namespace

int TShapeHand::HandleIndexAt(TPoint point) const
{
    const int tolerance = EditHandler().HitTolerance();
    const auto found =
        std::ranges::find_if(m_handles, [&](TRPoint handle) { return IsNear(handle, point, tolerance); });
    return found == m_handles.end() ? -1 : static_cast<int>(found - m_handles.begin());
}

TNodePart TShapeHand::PartAt(TPoint point) const
{
    return HandleIndexAt(point) < 0 ? TNodePart::None : TNodePart::Node;
}

void TShapeHand::Hover(TPoint point)
{
    if (const int handle = HandleIndexAt(point); handle != m_current) {
        ToggleHighlight();
        m_current = handle;
        ToggleHighlight();
    }
}

bool TShapeHand::BeginDrag()
{
    if (m_current >= 0)
        DrawDragOutline(Feedback());
    return m_current >= 0;
}

void TShapeHand::DragTo(TPoint point)
{
    MoveHandle(m_current, PointToRealPoint(point));
    Object()->RebuildPoints();
    UpdateHandles();
    RedrawFeedback(0, [this](TGraphPort& port) { DrawDragOutline(port); });
}

void TShapeHand::DrawMarks() const
{
    // Two marks in one place would erase each other.
    for (auto handle = m_handles.begin(); handle != m_handles.end(); ++handle)
        if (std::none_of(m_handles.begin(), handle,
                         [&](TRPoint other) { return RealPointDistance(other, *handle) < 1; }))
            DrawMark(*handle, false);
}

void TShapeHand::ToggleHighlight() const
{
    if (m_current >= 0)
        DrawNodeFrame(m_handles[m_current]);
}

// Rectangles

TDrawRoundRect& TRectHand::Shape() const
{
    return static_cast<TDrawRoundRect&>(*Object());
}

void TRectHand::BeginEdit()
{
    PrepareShape();
    UpdateHandles();
}

void TRectHand::EndEdit()
{
    if (Shape().CornerRatio() == 0)
        ReplaceObject(Shape().ConvertToRect());
}

void TRectHand::PrepareShape()
{
    if (const auto* plain = dynamic_cast<const TDrawRect*>(Object()))
        ReplaceObject(std::make_unique<TDrawRoundRect>(*plain));
    m_horizontal = UnitDirection(Vertex(7), Vertex(2));
    m_vertical = UnitDirection(Vertex(0), Vertex(5));
    m_shorterSide = std::max(std::min(RealPointDistance(Vertex(7), Vertex(2)), RealPointDistance(Vertex(0), Vertex(5))),
                             Negligible);
}

void TRectHand::UpdateHandles()
{
    const TRPoint down = m_vertical * (m_shorterSide * Shape().CornerRatio());
    m_handles = {Vertex(0) + down, Vertex(1) + down, Vertex(4) - down, Vertex(5) - down};
}

void TRectHand::MoveHandle(int handle, TRPoint point)
{
    constexpr float StepsPerSide = 40;
    const TRPoint inward = m_horizontal * (handle == 0 || handle == 3 ? 1 : -1) + m_vertical * (handle < 2 ? 1 : -1);
    const TRPoint corner = m_handles[handle] - inward * (m_shorterSide * Shape().CornerRatio());
    const TRPoint way = point - corner;
    const bool inside = way.X * inward.X > 0 || way.Y * inward.Y > 0;
    const float radius = inside ? RealPointDistance(corner, point) / RealPointDistance({}, inward) : 0;
    Shape().SetCornerRatio(std::round(radius / m_shorterSide * StepsPerSide) / StepsPerSide);
}

void TRectHand::DragTo(TPoint point)
{
    constexpr int Digits = 3;
    TShapeHand::DragTo(point);
    const float percent = 100 * Shape().CornerRatio() / TDrawRoundRect::MaxCornerRatio;
    ShowHint(EditHandler(), core::RealToStrFmt(Digits, 0, percent) + "%", point, HintBeside);
}

void TRectHand::ForEachRadius(const std::function<void(TRPoint, TRPoint)>& visit) const
{
    if (Shape().CornerRatio() == 0)
        return;
    for (int handle = 0; handle < std::ssize(m_handles); ++handle) {
        const TVertex& end = *Chain().VertexAt(2 * handle);
        for (const TVertex* vertex : {&end, static_cast<const TVertex*>(end.Prev())}) {
            // Where two arcs meet they share a radius, which drawn twice would not show.
            if (vertex == &end || RealPointDistance(vertex->Position, vertex->Prev()->Position) >= 1)
                visit(m_handles[handle], vertex->Position);
        }
    }
}

void TRectHand::DrawMarks() const
{
    constexpr COLORREF RadiusColour = gui::RGB(255, 255, 127);
    TShapeHand::DrawMarks();
    ForEachRadius([this](TRPoint centre, TRPoint end) { DrawMarkLine(centre, end, RadiusColour); });
}

void TRectHand::DrawDragOutline(TGraphPort& port) const
{
    TShapeHand::DrawDragOutline(port);
    port.Pen.SetColor(GuideColour);
    ForEachRadius([&](TRPoint centre, TRPoint end) { port.DrawLine(RealPointToPoint(centre), RealPointToPoint(end)); });
    port.Pen.SetColor(WhiteColor);
}

// Arcs

void TArcHand::UpdateHandles()
{
    m_handles = {Chain().First()->Position, Chain().Last()->Position};
}

void TArcHand::MoveHandle(int handle, TRPoint point)
{
    (handle == 0 ? Chain().First() : Chain().Last())->Position = point;
    static_cast<TDrawArc&>(*Object()).Recut();
}

// Brackets

void TBracketsHand::UpdateHandles()
{
    const auto& brackets = static_cast<const TDrawBrackets&>(*Object());
    const TRPoint arm = UnitDirection(Vertex(0), Vertex(1)) * brackets.Depth();
    const TRPoint down = Vertex(2) - Vertex(1);
    m_handles = {Vertex(0) + arm, Vertex(0) + arm + down};
    if (!brackets.LeftOnly)
        m_handles.insert(m_handles.end(), {Vertex(1) - arm, Vertex(2) - arm});
}

void TBracketsHand::MoveHandle(int handle, TRPoint point)
{
    auto& brackets = static_cast<TDrawBrackets&>(*Object());
    const std::array corners{Vertex(0), Vertex(0) + Vertex(2) - Vertex(1), Vertex(1), Vertex(2)};
    const float depth =
        std::min(RealPointDistance(corners[handle], point), RealPointDistance(Vertex(0), Vertex(1)) / 2);
    const float penAllowance = brackets.Depth() - brackets.ArmLength;
    brackets.ArmLength = std::max(depth - penAllowance, 0.0F);
}

// Callouts

namespace {

enum TCalloutHandle
{
    Tip,
    Root,
    TopLeft,
    TopRight,
    BottomRight,
    BottomLeft
};

} // namespace

void TCalloutHand::UpdateAxes()
{
    const TRPoint horizontal = UnitDirection(Vertex(0), Vertex(1));
    const TRPoint vertical = UnitDirection(Vertex(1), Vertex(2));
    if (std::abs(Cross(horizontal, vertical)) > Negligible) {
        m_horizontal = horizontal;
        m_vertical = vertical;
    }
}

void TCalloutHand::UpdateHandles()
{
    UpdateAxes();
    m_handles = {Vertex(TDrawCallout::TipVertex),     Vertex(TDrawCallout::RootVertex), Vertex(0), Vertex(1), Vertex(2),
                 Vertex(0) + m_vertical * BoxSize().Y};
}

TRPoint TCalloutHand::AlongAxes(TRPoint offset) const
{
    return TRPoint{Cross(offset, m_vertical), Cross(m_horizontal, offset)} / Cross(m_horizontal, m_vertical);
}

TRPoint TCalloutHand::BoxSize() const
{
    return {RealPointDistance(Vertex(0), Vertex(1)), RealPointDistance(Vertex(1), Vertex(2))};
}

void TCalloutHand::MoveHandle(int handle, TRPoint point)
{
    EditHandler().SnapToGrid(point);
    if (handle == Tip || handle == Root) {
        Vertex(handle == Tip ? TDrawCallout::TipVertex : TDrawCallout::RootVertex) = point;
        return;
    }
    // The tip keeps its place in proportion to the box.
    TRPoint& tip = Vertex(TDrawCallout::TipVertex);
    const TRPoint tipOffset = AlongAxes(tip - MidPoint(Vertex(0), Vertex(2)));
    const TRPoint before = BoxSize();
    MoveCorner(handle, point);
    UpdateAxes();
    const auto growth = [](float from, float to) { return from == 0 ? 0 : to / from; };
    tip = MidPoint(Vertex(0), Vertex(2)) + m_horizontal * (tipOffset.X * growth(before.X, BoxSize().X)) +
          m_vertical * (tipOffset.Y * growth(before.Y, BoxSize().Y));
}

void TCalloutHand::MoveCorner(int handle, TRPoint point)
{
    const TRPoint way = AlongAxes(point - m_handles[handle]);
    const auto moveSide = [this](std::initializer_list<int> vertices, TRPoint offset) {
        for (const int vertex : vertices)
            Vertex(vertex) += offset;
    };
    if (handle == TopLeft || handle == BottomLeft)
        moveSide({0}, m_horizontal * way.X);
    else
        moveSide({1, 2}, m_horizontal * way.X);
    if (handle == TopLeft || handle == TopRight)
        moveSide({0, 1}, m_vertical * way.Y);
    else
        moveSide({2}, m_vertical * way.Y);
}

} // namespace qor::drawmode
