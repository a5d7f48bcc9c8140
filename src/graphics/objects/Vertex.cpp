#include "graphics/objects/Vertex.h"

#include "graphics/geometry/Points.h"

#include <algorithm>

namespace qor::graphics {

namespace {

float Length(TRPoint vector)
{
    return RealPointDistance({}, vector);
}

/// Turns the vector into a direction, keeping its length.
void Aim(TRPoint& vector, TRPoint direction)
{
    if (direction != TRPoint{})
        vector = UnitDirection({}, direction) * Length(vector);
}

void SetLength(TRPoint& vector, float length)
{
    vector = UnitDirection({}, vector) * length;
}

} // namespace

TVertex::TVertex(const TVertex& source)
    : Flags(source.Flags), Position(source.Position), Incoming(source.Incoming), Outgoing(source.Outgoing)
{}

TRPoint TVertex::PointAt(float t) const
{
    if (!m_next)
        return Position;
    const double u = 1 - t;
    if (!IsCurve())
        return Position * u + m_next->Position * t;
    return Position * (u * u * u) + OutgoingControl() * (3 * u * u * t) + m_next->IncomingControl() * (3 * u * t * t) +
           m_next->Position * (t * t * t);
}

void TVertex::MakeStraight()
{
    MakeCurve({}, {});
    SetSegment(Straight);
}

void TVertex::MakeCurve(TRPoint outgoing, TRPoint nextIncoming)
{
    SetSegment(Curve);
    Outgoing = outgoing;
    if (m_next)
        m_next->Incoming = nextIncoming;
}

bool TVertex::TakesRules() const
{
    return m_prev && m_next && (m_prev->IsCurve() || IsCurve());
}

void TVertex::ApplyRules()
{
    if (IsSmooth())
        ApplySmooth();
    if (IsSymmetric())
        ApplySymmetric();
}

void TVertex::ApplySmooth()
{
    if (!TakesRules())
        return;
    Flags |= Smooth;
    TRPoint direction = Incoming + Outgoing;
    if (!IsCurve())
        direction = m_next->Position - Position;
    else if (!m_prev->IsCurve())
        direction = Position - m_prev->Position;
    Aim(Incoming, direction);
    Aim(Outgoing, direction);
}

void TVertex::ApplySymmetric()
{
    if (!TakesRules())
        return;
    Flags |= Symmetric;
    // A straight segment is the curve whose controls are a third of its length.
    float length = (Length(Incoming) + Length(Outgoing)) / 2;
    if (!IsCurve())
        length = RealPointDistance(Position, m_next->Position) / 3;
    else if (!m_prev->IsCurve())
        length = RealPointDistance(Position, m_prev->Position) / 3;
    SetLength(Incoming, length);
    SetLength(Outgoing, length);
}

void TVertex::FollowControl(TRPoint& moved, TRPoint& other, bool otherIsCurve, TRPoint straightSegment) const
{
    if (!IsSmooth() && !IsSymmetric())
        return;
    if (!otherIsCurve) {
        const TRPoint along = UnitDirection({}, straightSegment);
        moved = along * std::max(moved.X * along.X + moved.Y * along.Y, 0.0F);
    } else if (IsSymmetric()) {
        other = moved;
    } else {
        Aim(other, moved);
    }
}

void TVertex::SetIncomingControl(TRPoint point)
{
    Incoming = Position - point;
    if (TakesRules())
        FollowControl(Incoming, Outgoing, IsCurve(), m_next->Position - Position);
}

void TVertex::SetOutgoingControl(TRPoint point)
{
    Outgoing = point - Position;
    if (TakesRules())
        FollowControl(Outgoing, Incoming, m_prev->IsCurve(), Position - m_prev->Position);
}

} // namespace qor::graphics
