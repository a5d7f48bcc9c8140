#include "chemobjects/labels/LabelFont.h"
#include "chemobjects/labels/LabelLayout.h"
#include "chemobjects/model/DoubleBondPlacement.h"
#include "chemobjects/model/EdMol.h"
#include "chemobjects/model/Plane.h"
#include "chemobjects/styles/Scaling.h"
#include "graphics/geometry/Angles.h"
#include "graphics/ports/GraphPort.h"

namespace qor::chemobjects {

using namespace graphics;
using namespace BondValue;

namespace {

/// How far lines stay from a label, in parts of its height.
constexpr float LabelMargin = 0.19F;
/// Of hashes, dashes and waves: what lies beyond could not be told apart.
constexpr int MaxRepeats = 400;

/// Draws one bond. Places are given as `s` along the bond from its first atom and `t` across it, to the right.
class TBondPainter
{
public:
    TBondPainter(TGraphPort& port, const TEdBond& bond, TRPoint from, TRPoint to, bool outline)
        : m_port(port), m_bond(bond), m_origin(from), m_length(RealPointDistance(from, to)),
          m_along(UnitDirection(from, to)), m_across(PerpendicularVector(m_along)), m_outline(outline)
    {}

    void Paint(TBondKind kind) const
    {
        if (!(m_length > 0 && std::isfinite(m_length)))
            return;
        if (m_bond.IsQuery())
            return Query();
        switch (m_bond.InCircle() && kind == TBondKind::Double ? TBondKind::Single : kind) {
        case TBondKind::Double:
            return Double();
        case TBondKind::Triple:
            return Triple();
        case TBondKind::Wedge:
            return Wedge();
        case TBondKind::Hashed:
            return m_bond.Variant == BondVariant::Dashed ? Dashed() : Hashed();
        case TBondKind::Coordinating:
            return Arrow();
        case TBondKind::Undefined:
            return Wavy();
        default:
            return Line(Free(0), 0);
        }
    }

private:
    struct TSpan
    {
        float From = 0;
        float To = 0;

        float Length() const { return To - From; }
        TSpan Within(TSpan other) const { return {std::max(From, other.From), std::min(To, other.To)}; }
    };

    float Value(int index) const { return static_cast<float>(m_bond.Style().Values[index]) * m_bond.Scale; }
    TPoint At(float s, float t) const { return Rounded(m_origin + m_along * s + m_across * t); }

    /// The stretch between the labels of the line at `t`.
    TSpan Free(float t) const
    {
        const auto reach = [&](const TEdAtom& atom, TRPoint direction) {
            const TLabelLayout& layout = atom.Layout();
            return layout.Shown ? layout.Reach(m_across * t, direction, atom.LabelHeight() * LabelMargin) : 0;
        };
        return {reach(m_bond.Atom1(), m_along), m_length - reach(m_bond.Atom2(), -m_along)};
    }

    /// The same for a band, so that all its lines end level.
    TSpan FreeBand(float half) const { return Free(0).Within(Free(half)).Within(Free(-half)); }

    /// The pieces of the span that no crossing bond hides.
    void ForEachPiece(TSpan span, const auto& draw) const
    {
        for (const TBondGap& gap : m_outline ? std::span<const TBondGap>() : m_bond.Gaps) {
            if (const TSpan piece{span.From, std::min(span.To, gap.From * m_length)}; piece.Length() > 0)
                draw(piece);
            span.From = std::max(span.From, gap.To * m_length);
        }
        if (span.Length() > 0)
            draw(span);
    }

    void Line(TSpan span, float t) const
    {
        ForEachPiece(span, [&](TSpan piece) { m_port.DrawLine(At(piece.From, t), At(piece.To, t)); });
    }

    void Figure(std::span<const TPoint> points) const
    {
        if (m_outline)
            return m_port.DrawPolyline(points);
        m_port.Brush.SetSolid(m_port.Pen.Info.Color);
        m_port.DrawPolygon(points);
    }

    /// The direction of the nearest other bond on one side of a bare atom: X points into this bond and Y to that side.
    std::optional<TRPoint> NeighbourAt(const TEdAtom& atom, float side) const
    {
        if (m_outline || m_bond.IsPreview() || atom.Layout().Shown)
            return std::nullopt;
        constexpr float InLine = 0.2F;
        const TRPoint inwards = &atom == &m_bond.Atom1() ? m_along : -m_along;
        std::optional<TRPoint> nearest;
        for (const TEdBond* other : atom.Bonds()) {
            const TRPoint direction = UnitDirection(atom.Point(), other->OtherAtom(atom).Point());
            const TRPoint local{Dot(direction, inwards), Dot(direction, m_across) * std::copysign(1.0F, side)};
            if (local.Y > InLine && (!nearest || local.X > nearest->X))
                nearest = local;
        }
        return nearest;
    }

    /// A side line is shorter by the style's shift at a corner of 120 degrees, and by more at a sharper one.
    float Inset(const TEdAtom& atom, float t, float shift) const
    {
        if (atom.Layout().Shown)
            return 0;
        const auto neighbour = NeighbourAt(atom, t);
        if (!neighbour)
            return atom.Bonds().size() > 1 || m_bond.IsPreview() ? shift : 0;
        const float cotangentOfHalf = (1 + neighbour->X) / neighbour->Y;
        return std::min(shift * std::numbers::sqrt3_v<float> * cotangentOfHalf, m_length / 3);
    }

    void SideLine(float t, float shift) const
    {
        const TSpan inset{Inset(m_bond.Atom1(), t, shift), m_length - Inset(m_bond.Atom2(), t, shift)};
        Line(Free(t).Within(Free(0)).Within(inset), t);
    }

    /// Where the line at `t` meets the neighbouring bond, measured into this one.
    float Meeting(const TEdAtom& atom, float t) const
    {
        const auto neighbour = NeighbourAt(atom, t);
        const float distance = std::abs(t);
        return neighbour ? std::clamp(distance * neighbour->X / neighbour->Y, -2 * distance, 2 * distance) : 0;
    }

    void Double() const
    {
        const float distance = Value(DoubleDistance);
        const float half = distance / 2;
        if (m_bond.UnknownGeometry) {
            const TSpan span = FreeBand(half);
            for (const float t : {half, -half})
                m_port.DrawLine(At(span.From, t), At(span.To, -t));
            return;
        }
        const bool placeNow = PreviewDrawing && m_bond.Position == TDoubleBondPosition::Auto;
        const TDoubleBondPosition position = placeNow ? BestDoubleBondPosition(m_bond) : m_bond.DrawnPosition();
        if (position == TDoubleBondPosition::Centred) {
            const TSpan span = Free(half).Within(Free(-half));
            for (const float t : {half, -half})
                Line({span.From + Meeting(m_bond.Atom1(), t), span.To - Meeting(m_bond.Atom2(), t)}, t);
        } else {
            Line(Free(0), 0);
            SideLine(position == TDoubleBondPosition::Left ? -distance : distance, Value(DoubleShift));
        }
    }

    void Triple() const
    {
        Line(Free(0), 0);
        for (const float t : {Value(TripleDistance), -Value(TripleDistance)})
            SideLine(t, Value(TripleShift));
    }

    /// Half the width of a stereo bond at `s`.
    float HalfWidth(TSpan span, float s, float width) const
    {
        return m_bond.Variant >= BondVariant::Parallel ? width / 4 : width / 2 * (s - span.From) / span.Length();
    }

    TSpan FreeTapered(float width) const
    {
        const TSpan band = FreeBand(width / 2);
        return {m_bond.Variant >= BondVariant::Parallel ? band.From : Free(0).From, band.To};
    }

    /// How far a corner of the wide end moves along the wedge to lie on a neighbouring bond.
    float Mitre(float t) const
    {
        if (NeighbourAt(m_bond.Atom2(), t))
            return -Meeting(m_bond.Atom2(), t);
        return Meeting(m_bond.Atom2(), -t);
    }

    void Wedge() const
    {
        const float width = Value(WedgeWidth);
        const TSpan span = FreeTapered(width);
        ForEachPiece(span, [&](TSpan piece) {
            const float narrow = HalfWidth(span, piece.From, width);
            const float wide = HalfWidth(span, piece.To, width);
            const bool atAtom = piece.To == m_length;
            const auto corner = [&](float t) { return At(piece.To + (atAtom ? Mitre(t) : 0), t); };
            Figure(std::array{At(piece.From, narrow), corner(wide), At(piece.To, 0), corner(-wide),
                              At(piece.From, -narrow), At(piece.From, narrow)});
        });
    }

    static int Repeats(float length, float step)
    {
        return static_cast<int>(std::clamp(std::round(length / std::max(step, 1.0F)), 3.0F, float{MaxRepeats}));
    }

    void Hashed() const
    {
        const float width = Value(HashedWidth);
        TSpan span = FreeTapered(width);
        // The last hash keeps clear of the bonds that go on from a bare atom.
        if (!m_bond.Atom2().Layout().Shown && m_bond.Atom2().Bonds().size() > 1)
            span.To -= Value(HashedStep) * 0.7F;
        const int count = Repeats(span.Length(), Value(HashedStep));
        const int first = m_bond.Atom1().Layout().Shown ? 0 : 1;
        ForEachPiece(span, [&](TSpan piece) {
            for (int i = first; i <= count; ++i) {
                const float s = std::lerp(span.From, span.To, static_cast<float>(i) / static_cast<float>(count));
                const float half = std::max(HalfWidth(span, s, width), width / 12);
                if (s >= piece.From && s <= piece.To)
                    m_port.DrawLine(At(s, half), At(s, -half));
            }
        });
    }

    void Dashed() const
    {
        const TSpan span = Free(0);
        const int count = Repeats(span.Length(), 2 * Value(HashedStep));
        const float dash = span.Length() / static_cast<float>(2 * count - 1);
        for (int i = 0; i < count; ++i) {
            const float s = span.From + static_cast<float>(2 * i) * dash;
            Line({s, s + dash}, 0);
        }
    }

    void Wavy() const
    {
        constexpr int PointsPerBend = 6;
        const float half = Value(UndefinedWidth) / 2;
        const TSpan span = FreeBand(half);
        const int count = Repeats(span.Length(), Value(UndefinedStep)) * PointsPerBend;
        ForEachPiece(span, [&](TSpan piece) {
            std::vector<TPoint> points;
            for (int i = 0; i <= count; ++i) {
                const float s = std::lerp(span.From, span.To, static_cast<float>(i) / static_cast<float>(count));
                if (s >= piece.From && s <= piece.To)
                    points.push_back(At(s, half * static_cast<float>(std::sin(Pi * i / PointsPerBend))));
            }
            m_port.DrawPolyline(points);
        });
    }

    void Arrow() const
    {
        const TSpan span = Free(0);
        if (span.Length() <= 0)
            return;
        const float base = std::max(span.From, span.To - Value(HeadLength));
        const float half = Value(HeadWidth) / 2;
        Line({span.From, base}, 0);
        Figure(std::array{At(span.To, 0), At(base, half), At(base, -half), At(span.To, 0)});
    }

    /// One line, interrupted by the text.
    void Query() const
    {
        const TSpan span = Free(0);
        if (m_outline)
            return Line(span, 0);
        TGrFontInfo info = m_bond.Atom1().Style().Font(TLabelPart::Numbering);
        info.Color = m_port.Pen.Info.Color;
        const TLabelFont font(info, m_bond);
        const TRPoint half{font.Width(m_bond.QueryText) / 2, font.CapHeight() / 2};
        const float margin = font.Em() * LabelMargin;
        const float room =
            1 / std::max(std::abs(m_along.X) / (half.X + margin), std::abs(m_along.Y) / (half.Y + margin));
        const float middle = (span.From + span.To) / 2;
        Line({span.From, middle - room}, 0);
        Line({middle + room, span.To}, 0);
        font.Draw(m_port, m_origin + m_along * middle + TRPoint{-half.X, half.Y}, m_bond.QueryText);
    }

    TGraphPort& m_port;
    const TEdBond& m_bond;
    TRPoint m_origin;
    float m_length;
    TRPoint m_along;
    TRPoint m_across;
    bool m_outline;
};

} // namespace

void TEdBond::Draw(TGraphPort& port, const TGrPenInfo& pen) const
{
    port.Pen.Define(pen.Style, ScaledSize(pen.Width, Scale * Structure().LineWidthFactor), pen.Color);
    TBondPainter(port, *this, m_atom1->Point(), m_atom2->Point(), false).Paint(Kind);
}

void TEdBond::DrawOutline(TGraphPort& port, bool asSingle) const
{
    const auto place = [](const TEdAtom* atom) { return (atom->MergeTarget ? atom->MergeTarget : atom)->Point(); };
    TBondPainter(port, *this, place(m_atom1), place(m_atom2), true).Paint(asSingle ? TBondKind::Single : Kind);
}

} // namespace qor::chemobjects
