#pragma once

#include "graphics/geometry/Transform.h"
#include "graphics/objects/Vertex.h"

#include <memory>
#include <vector>

namespace qor::core {
class TBaseStream;
}

namespace qor::graphics {

/// An open or closed chain of vertices joined by straight or Bezier segments.
/// A vertex keeps its address for as long as it is in the chain.
class TGeomShape
{
public:
    TGeomShape() = default;
    /// Straight segments through the points.
    TGeomShape(std::span<const TPoint> points, bool closed);
    TGeomShape(std::span<const TRPoint> points, bool closed);
    /// Throws `EFail` when the stream is damaged.
    explicit TGeomShape(core::TBaseStream& stream);
    TGeomShape(const TGeomShape& source);
    TGeomShape(TGeomShape&&) noexcept = default;
    TGeomShape& operator=(const TGeomShape& source) { return *this = TGeomShape(source); }
    TGeomShape& operator=(TGeomShape&&) noexcept = default;
    ~TGeomShape() = default;

    int Count() const { return static_cast<int>(m_vertices.size()); }
    bool IsClosed() const { return m_closed; }
    /// Null outside the chain.
    TVertex* VertexAt(int index) const { return index >= 0 && index < Count() ? m_vertices[index].get() : nullptr; }
    TVertex* First() const { return VertexAt(0); }
    TVertex* Last() const { return VertexAt(Count() - 1); }
    /// -1 when the vertex is not in the chain.
    int IndexOf(const TVertex* vertex) const;
    auto begin() const { return m_vertices.begin(); }
    auto end() const { return m_vertices.end(); }

    /// Appends a copy as it is.
    TVertex& Append(const TVertex& vertex) { return Insert(Count(), vertex); }
    TVertex& Insert(int index, const TVertex& vertex);
    TVertex& AddLinePoint(TRPoint position);
    /// Appends a vertex reached by a curve with these two control offsets.
    TVertex& AddCurvePoint(TRPoint position, TRPoint previousOutgoing, TRPoint incoming);
    /// Frees the vertex; its neighbours are joined.
    void DeleteVertex(const TVertex* vertex);
    void Clear();

    void CloseWithLine();
    void CloseWithCurve(TRPoint lastOutgoing, TRPoint firstIncoming);
    /// Removes the segment that leaves a vertex of a closed chain, making that vertex the last.
    void OpenAfter(const TVertex* vertex);
    void Reverse();
    /// Adds a vertex at a parameter of the segment that leaves `vertex`, keeping the shape; null without a segment.
    TVertex* SplitSegment(TVertex& vertex, float t);
    /// Adds the vertices of another open chain at this one's end or start, with the other's first or last vertex next
    /// to it. Two ends at most one unit apart become one vertex.
    void JoinChain(TGeomShape other, bool atEnd, bool otherFirstJoins);

    void Transform(const TRTransform& transform);

    /// The chain as a polyline; a closed one repeats its first point.
    std::vector<TPoint> Flatten() const;
    /// Up to `segments` segments from a vertex on.
    static std::vector<TPoint> Flatten(const TVertex& from, int segments);
    /// Of the vertices and of the curves between them; `EmptyRealRect` without vertices.
    TRRect GetBounds() const;

    /// The closed byte, an int32 count, and for each vertex its flags and six singles.
    void WriteTo(core::TBaseStream& stream) const;

private:
    void Relink(int first, int last);

    std::vector<std::unique_ptr<TVertex>> m_vertices;
    bool m_closed = false;
};

} // namespace qor::graphics
