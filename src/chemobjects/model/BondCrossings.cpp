#include "chemobjects/model/BondCrossings.h"

#include "chemobjects/model/Plane.h"
#include "chemobjects/model/Structures.h"

#include <algorithm>
#include <numeric>

namespace qor::chemobjects {
namespace {

using TBondList = std::vector<TEdBond*>;

/// How far along `bond` the other crosses it, as a fraction. Bonds that meet at or near their ends do not cross.
std::optional<float> CrossingOf(const TEdBond& bond, const TEdBond& other)
{
    constexpr float NearEnd = 0.02F;
    const TRPoint along = bond.Atom2().Point() - bond.Atom1().Point();
    const TRPoint otherAlong = other.Atom2().Point() - other.Atom1().Point();
    const TRPoint between = other.Atom1().Point() - bond.Atom1().Point();
    const float turn = Cross(along, otherAlong);
    if (std::abs(turn) < 1 || other.Touches(bond.Atom1()) || other.Touches(bond.Atom2()))
        return std::nullopt;
    const auto inside = [](float fraction) { return fraction > NearEnd && fraction < 1 - NearEnd; };
    const float fraction = Cross(between, otherAlong) / turn;
    return inside(fraction) && inside(Cross(between, along) / turn) ? std::optional(fraction) : std::nullopt;
}

TBondGap GapUnder(const TEdBond& bond, const TEdBond& over, float fraction)
{
    constexpr float FlattestSine = 0.25F;
    // A gap that reached an atom would leave the bonds there looking unconnected.
    constexpr float Stub = 0.08F;
    const TRPoint direction = graphics::UnitDirection(bond.Atom1().Point(), bond.Atom2().Point());
    const TRPoint overDirection = graphics::UnitDirection(over.Atom1().Point(), over.Atom2().Point());
    const float sine = std::max(std::abs(Cross(direction, overDirection)), FlattestSine);
    const auto halfWidth = [](const TEdBond& b) {
        const bool oneSided = b.Kind == TBondKind::Double && b.DrawnPosition() != TDoubleBondPosition::Centred;
        return oneSided ? b.DrawnWidth() : b.DrawnWidth() / 2;
    };
    // The round ends of the lines take some of the white space back.
    const float white =
        static_cast<float>(bond.Structure().CrossingStyle().WhiteSpace + bond.KindPen().Width) * bond.Scale;
    const float half = (halfWidth(over) + white + halfWidth(bond) * std::abs(Dot(direction, overDirection))) / sine;
    const float reach = half / bond.Length2D();
    return {std::max(fraction - reach, std::min(Stub, fraction / 2)),
            std::min(fraction + reach, 1 - std::min(Stub, (1 - fraction) / 2)), &over};
}

/// How far wedges lift the bond's atoms out of the paper; negative behind it.
int ElevationOf(const TEdBond& bond)
{
    int elevation = 0;
    for (const TEdAtom* atom : {&bond.Atom1(), &bond.Atom2()})
        for (const TEdBond* wedge : atom->Bonds())
            if (wedge->IsWedge() && &wedge->Atom2() == atom)
                elevation += wedge->Kind == TBondKind::Wedge ? 1 : -1;
    return elevation;
}

/// `candidates` are ascending positions in the list.
void SetGaps(const TBondList& bonds, int index, std::span<const int> candidates, TRect* changed)
{
    const auto heightOf = [&](int at) { return std::tuple(bonds[at]->CrossingLevel, ElevationOf(*bonds[at]), at); };
    TEdBond& bond = *bonds[index];
    std::vector<TBondGap> gaps;
    bond.Crosses = false;
    for (const int candidate : bond.Structure().CrossingStyle().Enabled ? candidates : std::span<const int>()) {
        const TEdBond& other = *bonds[candidate];
        const auto fraction = CrossingOf(bond, other);
        bond.Crosses |= fraction.has_value();
        if (fraction && heightOf(index) < heightOf(candidate))
            gaps.push_back(GapUnder(bond, other, *fraction));
    }
    std::ranges::sort(gaps, {}, &TBondGap::From);
    if (gaps != bond.Gaps)
        Widen(changed, bond.GetBounds());
    bond.Gaps = std::move(gaps);
}

/// Finds the bonds near one another, by the squares of a grid that they touch.
class TBondGrid
{
public:
    explicit TBondGrid(const TBondList& bonds) : m_bonds(bonds)
    {
        for (const TEdBond* bond : bonds)
            m_side += bond->Length2D() / static_cast<double>(bonds.size());
        for (int i = 0; i < std::ssize(bonds); ++i)
            if (!ForEachSquare(i, [&](std::size_t bucket) { m_buckets[bucket].push_back(i); }))
                m_long.push_back(i);
    }

    void FindNear(int index, std::vector<int>& near) const
    {
        near = m_long;
        const auto collect = [&](std::size_t at) {
            near.insert(near.end(), m_buckets[at].begin(), m_buckets[at].end());
        };
        if (!ForEachSquare(index, collect))
            for (std::size_t at = 0; at < m_buckets.size(); ++at)
                collect(at);
        std::ranges::sort(near);
        near.erase(std::unique(near.begin(), near.end()), near.end());
    }

private:
    /// False, visiting none, for a bond that touches too many.
    bool ForEachSquare(int index, const auto& visit) const
    {
        constexpr int MaxSpan = 8;
        TRRect ends{m_bonds[index]->Atom1().Point() / m_side, m_bonds[index]->Atom2().Point() / m_side};
        graphics::NormalizeRealRect(ends);
        const TRect squares = Rounded(ends);
        if (squares.Width() > MaxSpan || squares.Height() > MaxSpan)
            return false;
        for (int x = squares.Left; x <= squares.Right; ++x)
            for (int y = squares.Top; y <= squares.Bottom; ++y)
                visit((static_cast<std::size_t>(x) * 7919 + static_cast<std::size_t>(y)) % m_buckets.size());
        return true;
    }

    const TBondList& m_bonds;
    double m_side = 1;
    std::vector<std::vector<int>> m_buckets{2 * m_bonds.size() + 1};
    std::vector<int> m_long;
};

void SetAllGaps(const TBondList& bonds, TRect* changed)
{
    const TBondGrid grid(bonds);
    std::vector<int> near;
    for (int i = 0; i < std::ssize(bonds); ++i) {
        grid.FindNear(i, near);
        SetGaps(bonds, i, near, changed);
    }
}

TBondList BondsOf(const std::vector<TEdMol*>& structures)
{
    TBondList bonds;
    for (const TEdMol* structure : structures)
        for (const auto& bond : structure->Bonds())
            bonds.push_back(bond.get());
    return bonds;
}

/// Those of the bond's picture; only those of its structure when that is not in the picture.
TBondList BondsAround(const TEdBond& bond)
{
    TEdMol* own = &bond.Structure();
    const auto structures = own->OwnerPicture() ? AllStructuresOf(*own->OwnerPicture()) : std::vector<TEdMol*>();
    return BondsOf(std::ranges::count(structures, own) ? structures : std::vector{own});
}

void Forget(TEdBond& bond, TRect& changed)
{
    if (!bond.Gaps.empty())
        Widen(&changed, bond.GetBounds());
    bond.Gaps.clear();
    bond.CrossingState = TCrossingState::Unmeasured;
}

} // namespace

void UpdateCrossings(document::TPicture& picture, TRect& changed)
{
    const TBondList bonds = BondsOf(AllStructuresOf(picture));
    SetAllGaps(bonds, &changed);
    for (TEdBond* bond : bonds)
        bond->CrossingState = TCrossingState::Done;
}

void UpdateOwnCrossings(TEdMol& structure)
{
    SetAllGaps(BondsOf({&structure}), nullptr);
}

void RemoveBondCrossings(TEdBond& bond, TRect& changed)
{
    Forget(bond, changed);
    if (!std::exchange(bond.Crosses, false))
        return;
    for (TEdBond* other : BondsAround(bond))
        if (std::ranges::count(other->Gaps, &bond, &TBondGap::Over) > 0)
            Forget(*other, changed);
}

void RecomputeCrossings(TEdMol& structure, TRect& changed)
{
    for (const auto& bond : structure.Bonds())
        RemoveBondCrossings(*bond, changed);
}

void CollectCrossingBond(TEdBond& bond)
{
    bond.CrossingState = TCrossingState::Collected;
    for (TEdBond* other : BondsAround(bond))
        if (CrossingOf(bond, *other))
            other->CrossingState = TCrossingState::Collected;
}

void ComputeCrossingGaps(TEdBond& bond, TRect& changed)
{
    const TBondList bonds = BondsAround(bond);
    std::vector<int> all(bonds.size());
    std::iota(all.begin(), all.end(), 0);
    SetGaps(bonds, static_cast<int>(std::ranges::find(bonds, &bond) - bonds.begin()), all, &changed);
    bond.CrossingState = TCrossingState::Done;
}

void SetCrossingLevel(TEdBond& bond, bool onTop)
{
    bond.CrossingLevel = onTop ? TopCrossingLevel : BottomCrossingLevel;
    bond.CrossingState = TCrossingState::Unmeasured;
    bond.MarkChanged();
    // Those that were at the same extreme give way.
    for (TEdBond* other : BondsAround(bond))
        if (other->CrossingLevel == bond.CrossingLevel && CrossingOf(bond, *other))
            other->CrossingLevel += onTop ? -1 : 1;
}

} // namespace qor::chemobjects
