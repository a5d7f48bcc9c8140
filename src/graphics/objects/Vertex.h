#pragma once

#include "lib/core/RealPoint.h"

#include <cstdint>

namespace qor::graphics {

/// A node of a `TGeomShape`, together with the segment that leaves it.
class TVertex
{
public:
    // Bits of `Flags`.
    static constexpr std::uint8_t Straight = 0x01;
    static constexpr std::uint8_t Curve = 0x02;
    static constexpr std::uint8_t SegmentMask = Straight | Curve;
    /// The two controls lie on one line through the vertex.
    static constexpr std::uint8_t Smooth = 0x10;
    /// The two controls are equally long.
    static constexpr std::uint8_t Symmetric = 0x20;

    explicit TVertex(TRPoint position = {}) : Position(position) {}
    /// A copy is in no chain.
    TVertex(const TVertex& source);
    TVertex& operator=(const TVertex&) = delete;

    std::uint8_t Flags = Straight;
    TRPoint Position;
    /// Subtracted from the position, gives the control point before the vertex.
    TRPoint Incoming;
    /// Added to the position, gives the control point after it.
    TRPoint Outgoing;

    /// Null at the ends of an open chain; a closed one goes round.
    TVertex* Prev() const { return m_prev; }
    TVertex* Next() const { return m_next; }

    /// Whether the outgoing segment is a cubic Bezier curve.
    bool IsCurve() const { return (Flags & SegmentMask) == Curve; }
    bool IsSmooth() const { return Flags & Smooth; }
    bool IsSymmetric() const { return Flags & Symmetric; }
    TRPoint IncomingControl() const { return Position - Incoming; }
    TRPoint OutgoingControl() const { return Position + Outgoing; }
    /// The point of the outgoing segment at a parameter from 0 to 1.
    TRPoint PointAt(float t) const;

    void MakeStraight();
    void MakeCurve(TRPoint outgoing, TRPoint nextIncoming);

    /// Applies again whichever of the two rules the flags name.
    void ApplyRules();
    /// Each sets its flag, unless the vertex is an end or lies between two straight segments.
    void ApplySmooth();
    void ApplySymmetric();

    /// Moves one control point; the other follows as the flags demand.
    void SetIncomingControl(TRPoint point);
    void SetOutgoingControl(TRPoint point);

private:
    friend class TGeomShape;

    bool TakesRules() const;
    void SetSegment(std::uint8_t kind) { Flags = (Flags & ~SegmentMask) | kind; }
    void FollowControl(TRPoint& moved, TRPoint& other, bool otherIsCurve, TRPoint straightSegment) const;

    TVertex* m_prev = nullptr;
    TVertex* m_next = nullptr;
};

} // namespace qor::graphics
