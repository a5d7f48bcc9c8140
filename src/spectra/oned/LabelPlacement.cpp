#include "spectra/oned/LabelPlacement.h"

#include "spectra/oned/Label.h"

#include <algorithm>

namespace qor::spectra {

namespace {

constexpr int LeftSide = -1, RightSide = 1;
/// What a box keeps clear of a neighbouring peak.
constexpr int PeakClearance = 2;
/// Labels at one height can block each other in a ring.
constexpr int LongestChain = 256;

bool OverlapAcross(const TRect& a, const TRect& b)
{
    return a.Left < b.Right && b.Left < a.Right;
}

bool OverlapDown(const TRect& box, int top, int bottom)
{
    return box.Top < bottom && top < box.Bottom;
}

bool FitBoxInto(TRect& box, const TRect& space)
{
    const bool fits = space.Width() >= box.Width() && space.Height() >= box.Height();
    box = box.Moved({std::max(space.Left - box.Left, 0), std::max(space.Top - box.Top, 0)});
    box = box.Moved({std::min(space.Right - box.Right, 0), std::min(space.Bottom - box.Bottom, 0)});
    box = box.Moved({std::max(space.Left - box.Left, 0) / 2, 0});
    return fits;
}

/// A label among the placed ones next to it.
class TPlacing
{
public:
    explicit TPlacing(TGraphLabel& label) : m_label(label) {}

    bool TryPlaceSideways() { return m_label.Placed = !m_label.IsTextLabel() || MakeRoomSideways(); }
    bool TryPlaceBeside() { return m_label.Placed = !m_label.IsTextLabel() || MakeRoomBeside(); }

    void NoteNeighbour(TPlacing& placed)
    {
        const TGraphLabel& other = placed.m_label;
        const bool atLeft = placed.IsLeftOf(*this);
        if (OverlapDown(m_box, other.Box.Top, other.Box.Bottom)) {
            if (atLeft && (!m_left || other.Box.Right > m_left->m_box.Right))
                m_left = &placed;
            if (!atLeft && (!m_right || other.Box.Left < m_right->m_box.Left))
                m_right = &placed;
        }
        const auto [top, bottom] = std::minmax(other.AnchorDev.Y, other.BaseDevY);
        if (!OverlapDown(m_box, top, bottom))
            return;
        if (atLeft)
            m_limits.Left = std::max(m_limits.Left, other.AnchorDev.X + PeakClearance);
        else
            m_limits.Right = std::min(m_limits.Right, other.AnchorDev.X - PeakClearance);
    }

    void NoteNearest(TPlacing& placed)
    {
        if (placed.IsLeftOf(*this)) {
            if (!m_left || m_left->IsLeftOf(placed))
                m_left = &placed;
        } else if (!m_right || placed.IsLeftOf(*m_right)) {
            m_right = &placed;
        }
    }

private:
    /// Of two on one anchor, the one placed first is on the left.
    bool IsLeftOf(const TPlacing& other) const
    {
        return m_label.Anchor.X != other.m_label.Anchor.X ? m_label.Anchor.X < other.m_label.Anchor.X : this < &other;
    }

    TPlacing* Neighbour(int side) const { return side == LeftSide ? m_left : m_right; }

    // Side by side

    TRect FreeSpace() const
    {
        return {m_left ? std::max(m_limits.Left, m_left->m_box.Right) : m_limits.Left, m_limits.Top,
                m_right ? std::min(m_limits.Right, m_right->m_box.Left) : m_limits.Right, m_limits.Bottom};
    }

    bool MakeRoomSideways()
    {
        if (FitBoxInto(m_box, FreeSpace()))
            return true;
        const int missingLeft = FreeSpace().Left - std::max(m_box.Left, m_limits.Left);
        if (missingLeft > 0 && m_left && m_left->Push(LeftSide, missingLeft) && FitBoxInto(m_box, FreeSpace()))
            return true;
        const int missing = std::min(m_box.Width() - FreeSpace().Width(), m_limits.Right - FreeSpace().Right);
        return missing > 0 && m_right && m_right->Push(RightSide, missing) && FitBoxInto(m_box, FreeSpace());
    }

    /// Moves the label and all that are in its way, or none.
    bool Push(int side, int amount)
    {
        std::vector<std::pair<TPlacing*, TRect>> moves;
        for (TPlacing* pushed = this; pushed && amount > 0;) {
            const TRect box = pushed->m_box.Moved({side * amount, 0});
            if (side == LeftSide ? box.Left < pushed->m_limits.Left : box.Right > pushed->m_limits.Right)
                return false;
            moves.emplace_back(pushed, box);
            pushed = pushed->Neighbour(side);
            if (pushed)
                amount = side == LeftSide ? pushed->m_box.Right - box.Left : box.Right - pushed->m_box.Left;
        }
        for (const auto& [pushed, box] : moves)
            pushed->m_box = box;
        return true;
    }

    // Beside the anchor. Heights are measured outwards, so that one rule serves labels above and below their peaks.

    int Outward(int y) const { return -y * m_label.Direction; }
    int Outer(const TRect& box) const { return std::max(Outward(box.Top), Outward(box.Bottom)); }
    int Inner(const TRect& box) const { return std::min(Outward(box.Top), Outward(box.Bottom)); }
    int Side() const { return m_box.Left < m_label.AnchorDev.X ? LeftSide : RightSide; }
    bool Covers(const TPlacing& other) const
    {
        return m_box.Left < other.m_label.AnchorDev.X && other.m_label.AnchorDev.X < m_box.Right;
    }
    bool WithinLimits(const TRect& box) const { return box.Left >= m_limits.Left && box.Right <= m_limits.Right; }
    TRect Flipped() const { return m_box.Moved({-Side() * m_box.Width(), 0}); }

    bool MakeRoomBeside()
    {
        if (m_box.Left < m_limits.Left)
            m_box = Flipped();
        if (!WithinLimits(m_box))
            return false;
        const TRect otherSide = Flipped();
        if (ResolveAgainst(Neighbour(Side())))
            return true;
        m_box = otherSide;
        return WithinLimits(m_box) && ResolveAgainst(Neighbour(Side()));
    }

    bool ResolveAgainst(TPlacing* neighbour)
    {
        if (!neighbour)
            return MoveOut(0);
        const bool clear = neighbour->Side() == Side() ? StackOn(*neighbour) : PassUnder(*neighbour);
        return clear && MoveOut(0);
    }

    bool StackOn(const TPlacing& neighbour)
    {
        if (!OverlapAcross(m_box, neighbour.m_box))
            return true;
        m_box = m_box.Moved({0, Outward(Outer(neighbour.m_box) - Inner(m_box))});
        if (m_box.Top < m_limits.Top || m_box.Bottom > m_limits.Bottom)
            return false;
        TPlacing* other = Neighbour(-Side());
        return !other || !OverlapAcross(m_box, other->m_box) || other->MoveOut(Outer(m_box) - Inner(other->m_box));
    }

    bool PassUnder(TPlacing& neighbour)
    {
        if (Covers(neighbour) || neighbour.Covers(*this))
            return false;
        const int overlap = Outer(m_box) - Inner(neighbour.m_box);
        return !OverlapAcross(m_box, neighbour.m_box) || overlap <= 0 || neighbour.MoveOut(overlap);
    }

    TPlacing* Blocker() const
    {
        TPlacing* blocker = nullptr;
        int nearest = m_limits.Height();
        for (TPlacing* other : {m_left, m_right}) {
            if (!other || !OverlapAcross(m_box, other->m_box))
                continue;
            if (const int distance = Outer(other->m_box) - Outer(m_box); distance >= 0 && distance < nearest) {
                blocker = other;
                nearest = distance;
            }
        }
        return blocker;
    }

    /// Away from the peak, with what is in the way. A negative amount only tests.
    bool MoveOut(int amount, int chain = 0)
    {
        if (chain > LongestChain || (amount >= 0 && Outer(m_box) + amount > Outer(m_limits)))
            return false;
        TPlacing* blocker = Blocker();
        if (blocker && !blocker->MoveOut(amount - (Inner(blocker->m_box) - Outer(m_box)), chain + 1))
            return false;
        const bool raised = Inner(m_box) - Outward(m_label.AnchorDev.Y) > m_box.Height() / 2;
        if (amount >= 0 && (blocker || !raised || !FlipSide(amount)))
            m_box = m_box.Moved({0, Outward(amount)});
        return true;
    }

    /// Goes to the other side of the anchor instead of moving out, as near to the peak as it can.
    bool FlipSide(int amount)
    {
        const TRect flipped = Flipped();
        int inner = Outward(m_label.AnchorDev.Y) + m_box.Height() / 2;
        if (const TPlacing* other = Neighbour(-Side()); other && OverlapAcross(flipped, other->m_box)) {
            if (Outer(other->m_box) >= Inner(m_box) + amount)
                return false;
            inner = std::max(inner, Outer(other->m_box));
        }
        if (!WithinLimits(flipped))
            return false;
        m_box = flipped.Moved({0, Outward(inner - Inner(m_box))});
        return true;
    }

    TGraphLabel& m_label;
    TRect& m_box = m_label.Box;
    TRect& m_limits = m_label.Limits;
    TPlacing* m_left = nullptr;
    TPlacing* m_right = nullptr;
};

/// A label knows only its two nearest neighbours, so in a crowd it can land on a third. The earlier one stays.
void DropOverlapping(const std::vector<TGraphLabel*>& labels)
{
    std::vector<TRect> taken;
    for (TGraphLabel* label : labels) {
        if (!label->Placed || !label->IsTextLabel())
            continue;
        label->Placed = std::ranges::none_of(taken, [label](const TRect& box) { return box.Intersects(label->Box); });
        if (label->Placed)
            taken.push_back(label->Box);
    }
}

} // namespace

void PlaceHeightList(const std::vector<TGraphLabel*>& labels, bool beside)
{
    std::vector<TPlacing> placings;
    placings.reserve(labels.size());
    for (TGraphLabel* label : labels)
        placings.emplace_back(*label);

    const auto tryPlace = beside ? &TPlacing::TryPlaceBeside : &TPlacing::TryPlaceSideways;
    const auto note = beside ? &TPlacing::NoteNearest : &TPlacing::NoteNeighbour;
    for (TPlacing& placing : placings) {
        if (!(placing.*tryPlace)())
            continue;
        for (TPlacing& other : placings)
            if (&other != &placing)
                (other.*note)(placing);
    }
    DropOverlapping(labels);
}

} // namespace qor::spectra
