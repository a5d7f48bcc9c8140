// Groups the rings into assemblies and draws each ring as a polygon on those drawn before it.

#include "services/cleaning/OptimizeMolecule.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <tuple>

namespace qor::cleaning {
namespace {

/// The angle under which a side is seen from the centre.
double SideAngle(const TRing& ring)
{
    return FullTurn / ring.Size();
}

double Circumradius(const TRing& ring, double side)
{
    return side / (2 * std::sin(SideAngle(ring) / 2));
}

/// On the ray from one point through another, at a distance past the second.
TPlanePoint PointBeyond(TPlanePoint from, TPlanePoint through, double distance)
{
    return PointTowards(through, DirectionAngle(from, through), distance);
}

/// The most preferred of the rings in no assembly that pass the test, the earlier one on a tie.
template <typename Test, typename Compare>
std::optional<std::size_t> BestFreeRing(const std::vector<TRing>& rings, const std::vector<int>& ringAssemblies,
                                        Test test, Compare compare)
{
    std::optional<std::size_t> best;
    for (std::size_t i = 0; i < rings.size(); ++i)
        if (ringAssemblies[i] == 0 && test(rings[i]) && (!best || compare(rings[i], rings[*best]) > 0))
            best = i;
    return best;
}

} // namespace

int TOptimizeMolecule::LayOutRingAssemblies()
{
    const auto any = [](const TRing&) { return true; };
    const auto compare = std::bind_front(&TOptimizeMolecule::CompareRingsForLayout, this);
    std::vector<int> ringAssemblies(m_rings.size());
    int assembly = 0;
    while (const auto first = BestFreeRing(m_rings, ringAssemblies, any, compare)) {
        ringAssemblies[*first] = ++assembly;
        PlaceRing(m_rings[*first], {});
        do
            GrowFusedRings(ringAssemblies, assembly);
        while (AddSpiroRing(ringAssemblies, assembly));
    }
    for (std::size_t i = 0; i < m_rings.size(); ++i)
        for (const int atom : m_rings[i].Atoms)
            m_assemblies[atom] = ringAssemblies[i];
    return assembly;
}

void TOptimizeMolecule::GrowFusedRings(std::vector<int>& ringAssemblies, int assembly)
{
    const auto compare = std::bind_front(&TOptimizeMolecule::CompareRingsForLayout, this);
    for (bool grown = true; std::exchange(grown, false);)
        for (std::size_t i = 0; i < m_rings.size(); ++i) {
            if (ringAssemblies[i] != assembly)
                continue;
            const auto isFused = [&](const TRing& ring) { return ring.SharesBondWith(*this, m_rings[i]); };
            while (const auto next = BestFreeRing(m_rings, ringAssemblies, isFused, compare)) {
                ringAssemblies[*next] = assembly;
                PlaceRing(m_rings[*next], RingCentroid(m_rings[i]));
                grown = true;
            }
        }
}

bool TOptimizeMolecule::AddSpiroRing(std::vector<int>& ringAssemblies, int assembly)
{
    const auto compare = std::bind_front(&TOptimizeMolecule::CompareRingsForLayout, this);
    std::optional<std::size_t> best;
    TPlanePoint reference;
    for (std::size_t i = 0; i < m_rings.size(); ++i) {
        if (ringAssemblies[i] != assembly)
            continue;
        const auto isSpiro = [&](const TRing& ring) { return ring.SharesOneAtomWith(m_rings[i]); };
        const auto found = BestFreeRing(m_rings, ringAssemblies, isSpiro, compare);
        if (found && (!best || compare(m_rings[*found], m_rings[*best]) > 0)) {
            best = found;
            reference = RingCentroid(m_rings[i]);
        }
    }
    if (best) {
        ringAssemblies[*best] = assembly;
        PlaceRing(m_rings[*best], reference);
    }
    return best.has_value();
}

/// Positive when a is to be drawn before b.
int TOptimizeMolecule::CompareRingsForLayout(const TRing& a, const TRing& b) const
{
    const auto merits = [&](const TRing& ring) {
        const auto isFused = [&](const TRing& other) { return &other != &ring && ring.SharesBondWith(*this, other); };
        return std::tuple(ring.Size(), std::ranges::count_if(m_rings, isFused),
                          std::ranges::count_if(ring.Atoms, [&](int atom) { return !m_placed[atom]; }));
    };
    const auto order = merits(a) <=> merits(b);
    return order > 0 ? 1 : order < 0 ? -1 : 0;
}

TPlanePoint TOptimizeMolecule::RingCentroid(const TRing& ring) const
{
    TMeanPoint mean;
    for (const int atom : ring.Atoms)
        mean.Add(At(atom));
    return mean.Point();
}

/// Placed atoms stay where they are, and the ring goes on their far side from the reference point.
void TOptimizeMolecule::PlaceRing(const TRing& ring, TPlanePoint reference)
{
    int bondStart = 0;
    int runEnd = 0;
    for (const int atom : ring.Cycle)
        if (m_placed[atom])
            (m_placed[ring.NextInCycle(atom)] ? bondStart : runEnd) = atom;

    if (runEnd == 0) {
        if (bondStart == 0)
            PlaceFirstRing(ring, reference);
    } else if (bondStart == 0) {
        PlaceSpiroRing(ring, runEnd, reference);
    } else if (PlacedCorners(ring).empty()) {
        PlaceFusedRing(ring, bondStart, reference);
    } else {
        ExtendPlacedTriples(ring);
        CloseRing(ring);
    }
}

/// Turned so that the next ring of the assembly comes to lie on the right.
void TOptimizeMolecule::PlaceFirstRing(const TRing& ring, TPlanePoint centre)
{
    const auto inAnotherRing = [&](int a, int b) {
        return std::ranges::any_of(
            m_rings, [&](const TRing& other) { return &other != &ring && other.Contains(a) && other.Contains(b); });
    };
    int sharedAtom = 0;
    int sharedBondStart = 0;
    for (int position = 1; position < ring.Size() && sharedBondStart == 0; ++position) {
        const auto [a, b] = ring.CycleBond(position);
        if (inAnotherRing(a, b))
            sharedBondStart = a;
        else if (inAnotherRing(a, a))
            sharedAtom = a;
    }

    const double radius = Circumradius(ring, BondLength);
    const double sidesBeforeTop = ring.Size() % 2 != 0 ? 0.75 : 0.5;
    if (sharedAtom != 0)
        PlaceAround(ring, sharedAtom, centre, radius, 0, 1);
    else if (sharedBondStart != 0)
        PlaceAround(ring, sharedBondStart, centre, radius, -SideAngle(ring) / 2, 1);
    else
        PlaceAround(ring, ring.Atoms.back(), centre, radius, -Pi / 2 - sidesBeforeTop * SideAngle(ring), 1);
}

void TOptimizeMolecule::PlaceFusedRing(const TRing& ring, int first, TPlanePoint reference)
{
    const int second = ring.NextInCycle(first);
    const double radius = Circumradius(ring, Distance(At(first), At(second)));
    const TPlanePoint centre =
        PointBeyond(reference, (At(first) + At(second)) * 0.5, radius * std::cos(SideAngle(ring) / 2));
    PlaceAround(ring, second, centre, radius, DirectionAngle(centre, At(second)),
                TurnDirection(At(first), At(second), centre));
}

void TOptimizeMolecule::PlaceSpiroRing(const TRing& ring, int shared, TPlanePoint reference)
{
    const double radius = Circumradius(ring, BondLength);
    const TPlanePoint centre = PointBeyond(reference, At(shared), radius);
    PlaceAround(ring, shared, centre, radius, DirectionAngle(centre, At(shared)), 1);
}

void TOptimizeMolecule::PlaceAround(const TRing& ring, int start, TPlanePoint centre, double radius, double angle,
                                    int sense)
{
    for (int step = 0, atom = start; step < ring.Size(); ++step, atom = ring.NextInCycle(atom))
        Place(atom, PointTowards(centre, angle + sense * step * SideAngle(ring), radius));
}

/// Adds an atom at both ends of each run of exactly three placed atoms.
void TOptimizeMolecule::ExtendPlacedTriples(const TRing& ring)
{
    const TAtomPath corners = PlacedCorners(ring);
    std::optional<TPlanePoint> centre;
    double side = 0;
    for (const int corner : corners) {
        const TPlanePoint before = At(ring.PreviousInCycle(corner));
        const TPlanePoint after = At(ring.NextInCycle(corner));
        if (!centre && before != At(corner) && after != At(corner))
            centre = TLine::CreateBisector(before, At(corner)).Intersect(TLine::CreateBisector(At(corner), after));
        side += Distance(before, At(corner)) / static_cast<double>(corners.size());
    }

    const double angle = OpenCornerAngle(ring, corners);
    for (const int corner : corners) {
        const int left = ring.PreviousInCycle(corner);
        const int right = ring.NextInCycle(corner);
        if (m_placed[ring.PreviousInCycle(left)] || m_placed[ring.NextInCycle(right)])
            continue;
        PlaceAtCorner(ring.PreviousInCycle(left), left, corner, side, angle, centre);
        PlaceAtCorner(ring.NextInCycle(right), right, corner, side, angle, centre);
    }
}

/// Walks on from the placed atoms, sharing what is left of the polygon's angle sum among the open corners.
void TOptimizeMolecule::CloseRing(const TRing& ring)
{
    const TAtomPath corners = PlacedCorners(ring);
    if (std::ssize(corners) == ring.Size())
        return;
    TMeanPoint inside;
    double lengths = 0;
    int bonds = 0;
    for (const int atom : ring.Cycle) {
        if (!m_placed[atom])
            continue;
        inside.Add(At(atom));
        if (const int next = ring.NextInCycle(atom); m_placed[next]) {
            lengths += Distance(At(atom), At(next));
            ++bonds;
        }
    }

    const double angle = OpenCornerAngle(ring, corners);
    // Twice around, because the gap may lie across the start of the cycle.
    for (int step = 0, before = ring.Cycle.front(); step < 2 * ring.Size(); ++step) {
        const int corner = ring.NextInCycle(before);
        if (m_placed[before] && m_placed[corner])
            PlaceAtCorner(ring.NextInCycle(corner), corner, before, lengths / bonds, angle, inside.Point());
        before = corner;
    }
}

/// The middle atoms of all runs of three placed atoms.
TAtomPath TOptimizeMolecule::PlacedCorners(const TRing& ring) const
{
    TAtomPath corners;
    for (const int before : ring.Cycle)
        if (const int atom = ring.NextInCycle(before);
            m_placed[before] && m_placed[atom] && m_placed[ring.NextInCycle(atom)])
            corners.push_back(atom);
    return corners;
}

double TOptimizeMolecule::OpenCornerAngle(const TRing& ring, const TAtomPath& corners) const
{
    double left = (ring.Size() - 2) * Pi;
    for (const int corner : corners)
        left -= VertexAngle(At(corner), At(ring.PreviousInCycle(corner)), At(ring.NextInCycle(corner)));
    return left / static_cast<double>(ring.Size() - std::ssize(corners));
}

void TOptimizeMolecule::PlaceAtCorner(int atom, int corner, int before, double length, double angle,
                                      std::optional<TPlanePoint> inside)
{
    if (const auto points = PointAtDistanceAndAngle(At(corner), At(before), length, angle)) {
        const auto [first, second] = *points;
        Place(atom, inside && Distance(second, *inside) < Distance(first, *inside) ? second : first);
    }
}

} // namespace qor::cleaning
