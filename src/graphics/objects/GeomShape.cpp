#include "graphics/objects/GeomShape.h"

#include "graphics/geometry/Rects.h"
#include "graphics/objects/GraphObject.h"
#include "lib/core/Stream.h"

#include <algorithm>
#include <cmath>

namespace qor::graphics {

namespace {

constexpr int StoredVertexSize = 1 + 3 * sizeof(TRPoint);
constexpr float JoinDistance = 1;
/// How far a flattened curve may stray from the true one, in logical units.
constexpr double Flatness = 0.2;
constexpr double MostCurveSteps = 512;

/// The number of equal steps that keeps the outgoing segment within `Flatness` (Wang's formula).
int StepsOf(const TVertex& from)
{
    if (!from.IsCurve())
        return 1;
    const TRPoint first = from.OutgoingControl();
    const TRPoint second = from.Next()->IncomingControl();
    const double bend = std::max(RealPointDistance(from.Position + second, first * 2),
                                 RealPointDistance(first + from.Next()->Position, second * 2));
    return static_cast<int>(std::max(1.0, std::min(MostCurveSteps, std::ceil(std::sqrt(0.75 * bend / Flatness)))));
}

template <typename Visit>
void WalkPoints(const TVertex& from, int segments, Visit visit)
{
    visit(from.Position);
    for (const TVertex* vertex = &from; segments > 0 && vertex->Next(); vertex = vertex->Next(), --segments) {
        const int steps = StepsOf(*vertex);
        for (int step = 1; step < steps; ++step)
            visit(vertex->PointAt(IntToReal(step) / IntToReal(steps)));
        visit(vertex->Next()->Position);
    }
}

} // namespace

TGeomShape::TGeomShape(std::span<const TPoint> points, bool closed) : m_closed(closed)
{
    for (const TPoint point : points)
        AddLinePoint(PointToRealPoint(point));
}

TGeomShape::TGeomShape(std::span<const TRPoint> points, bool closed) : m_closed(closed)
{
    for (const TRPoint point : points)
        AddLinePoint(point);
}

TGeomShape::TGeomShape(core::TBaseStream& stream) : m_closed(stream.ReadBoolean())
{
    const int count = stream.ReadLongInt();
    const bool complete = count >= 0 && stream.CanRead(count, StoredVertexSize);
    for (int i = 0; complete && i < count; ++i) {
        TVertex& vertex = Append(TVertex());
        vertex.Flags = stream.ReadByte();
        for (TRPoint* point : {&vertex.Position, &vertex.Incoming, &vertex.Outgoing})
            *point = ReadFinitePoint(stream);
    }
    if (!complete || !stream.IsOk())
        throw core::EFail("A chain of vertices is damaged");
}

TGeomShape::TGeomShape(const TGeomShape& source) : m_closed(source.m_closed)
{
    for (const auto& vertex : source)
        Append(*vertex);
}

void TGeomShape::WriteTo(core::TBaseStream& stream) const
{
    stream.WriteBoolean(m_closed);
    stream.WriteLongInt(Count());
    for (const auto& vertex : m_vertices) {
        stream.WriteByte(vertex->Flags);
        for (const TRPoint point : {vertex->Position, vertex->Incoming, vertex->Outgoing})
            stream.WriteValue(point);
    }
}

int TGeomShape::IndexOf(const TVertex* vertex) const
{
    const auto found = std::ranges::find_if(m_vertices, [vertex](const auto& held) { return held.get() == vertex; });
    return found == end() ? -1 : static_cast<int>(found - begin());
}

/// Sets the neighbours of the vertices in a range of indexes, and those across the ends.
void TGeomShape::Relink(int first, int last)
{
    if (m_vertices.empty())
        return;
    for (int i = std::max(first, 0); i <= last && i < Count(); ++i) {
        m_vertices[i]->m_prev = VertexAt(i - 1);
        m_vertices[i]->m_next = VertexAt(i + 1);
    }
    First()->m_prev = m_closed ? Last() : nullptr;
    Last()->m_next = m_closed ? First() : nullptr;
}

TVertex& TGeomShape::Insert(int index, const TVertex& vertex)
{
    index = std::clamp(index, 0, Count());
    m_vertices.insert(begin() + index, std::make_unique<TVertex>(vertex));
    Relink(index - 1, index + 1);
    return *m_vertices[index];
}

TVertex& TGeomShape::AddLinePoint(TRPoint position)
{
    TVertex* previous = Last();
    TVertex& added = Append(TVertex(position));
    if (previous)
        previous->MakeStraight();
    return added;
}

TVertex& TGeomShape::AddCurvePoint(TRPoint position, TRPoint previousOutgoing, TRPoint incoming)
{
    TVertex* previous = Last();
    TVertex& added = Append(TVertex(position));
    if (previous)
        previous->MakeCurve(previousOutgoing, incoming);
    return added;
}

void TGeomShape::DeleteVertex(const TVertex* vertex)
{
    const int index = IndexOf(vertex);
    if (index < 0)
        return;
    m_vertices.erase(begin() + index);
    Relink(index - 1, index);
}

void TGeomShape::Clear()
{
    *this = TGeomShape();
}

void TGeomShape::CloseWithLine()
{
    CloseWithCurve({}, {});
    if (Last())
        Last()->MakeStraight();
}

void TGeomShape::CloseWithCurve(TRPoint lastOutgoing, TRPoint firstIncoming)
{
    if (m_vertices.empty())
        return;
    m_closed = true;
    Relink(0, 0);
    Last()->MakeCurve(lastOutgoing, firstIncoming);
}

void TGeomShape::OpenAfter(const TVertex* vertex)
{
    const int index = IndexOf(vertex);
    if (!m_closed || index < 0)
        return;
    m_vertices[index]->MakeStraight();
    std::ranges::rotate(m_vertices, m_vertices.begin() + index + 1);
    m_closed = false;
    Relink(0, Count());
}

void TGeomShape::Reverse()
{
    // A segment's kind is held by the vertex it leaves, which becomes the one at its other end.
    std::uint8_t arriving = m_closed && Last() ? Last()->Flags & TVertex::SegmentMask : TVertex::Straight;
    for (const auto& vertex : m_vertices) {
        vertex->SetSegment(std::exchange(arriving, vertex->Flags & TVertex::SegmentMask));
        vertex->Outgoing = -std::exchange(vertex->Incoming, -vertex->Outgoing);
    }
    std::ranges::reverse(m_vertices);
    Relink(0, Count());
}

TVertex* TGeomShape::SplitSegment(TVertex& vertex, float t)
{
    TVertex* next = vertex.Next();
    if (!next)
        return nullptr;
    TVertex& middle = Insert(IndexOf(&vertex) + 1, TVertex(vertex.PointAt(t)));
    if (!vertex.IsCurve())
        return &middle;

    // De Casteljau's construction.
    const auto between = [t](TRPoint a, TRPoint b) { return a + (b - a) * t; };
    const TRPoint inner = between(vertex.OutgoingControl(), next->IncomingControl());
    const TRPoint before = between(vertex.Position + vertex.Outgoing * t, inner);
    const TRPoint after = between(inner, next->Position - next->Incoming * (1 - t));
    vertex.MakeCurve(vertex.Outgoing * t, middle.Position - before);
    middle.MakeCurve(after - middle.Position, next->Incoming * (1 - t));
    vertex.Flags &= ~TVertex::Symmetric;
    next->Flags &= ~TVertex::Symmetric;
    return &middle;
}

void TGeomShape::JoinChain(TGeomShape other, bool atEnd, bool otherFirstJoins)
{
    if (!atEnd)
        Reverse();
    if (!otherFirstJoins)
        other.Reverse();

    if (TVertex* last = Last(); last && other.First()) {
        const TVertex& first = *other.First();
        last->MakeStraight();
        if (RealPointDistance(last->Position, first.Position) <= JoinDistance) {
            last->SetSegment(first.Flags & TVertex::SegmentMask);
            last->Outgoing = first.Outgoing;
            other.DeleteVertex(&first);
        }
    }
    for (const auto& vertex : other)
        Append(*vertex);

    if (!atEnd)
        Reverse();
}

void TGeomShape::Transform(const TRTransform& transform)
{
    TRTransform linear = transform;
    linear.Dx = linear.Dy = 0;
    for (const auto& vertex : m_vertices) {
        ApplyTransform(vertex->Position, transform);
        ApplyTransform(vertex->Incoming, linear);
        ApplyTransform(vertex->Outgoing, linear);
    }
}

std::vector<TPoint> TGeomShape::Flatten() const
{
    return First() ? Flatten(*First(), Count()) : std::vector<TPoint>();
}

std::vector<TPoint> TGeomShape::Flatten(const TVertex& from, int segments)
{
    std::vector<TPoint> points;
    WalkPoints(from, segments, [&points](TRPoint point) { points.push_back(RealPointToPoint(point)); });
    return points;
}

TRRect TGeomShape::GetBounds() const
{
    if (!First())
        return EmptyRealRect;
    TRRect bounds(First()->Position, First()->Position);
    WalkPoints(*First(), Count(), [&bounds](TRPoint point) { ExtendRealBounds(bounds, point); });
    return bounds;
}

} // namespace qor::graphics
