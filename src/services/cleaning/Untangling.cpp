// The growth never looks ahead, so neighbouring branches can run into each other, as those of aspirin would.

#include "services/cleaning/OptimizeMolecule.h"

#include <algorithm>

namespace qor::cleaning {
namespace {

/// Atoms collide when they are nearer than this.
constexpr double CollisionDistance = 0.8 * BondLength;
constexpr double LeastGain = 1;
constexpr int MaxFlips = 12;

double Collision(TPlanePoint a, TPlanePoint b)
{
    const TPlanePoint way = a - b;
    return std::max(0.0, CollisionDistance * CollisionDistance - (way.X * way.X + way.Y * way.Y));
}

} // namespace

/// Flips branches over their single bonds, the most helpful first, for as long as that relieves collisions.
void TOptimizeMolecule::UntangleBranches()
{
    if (!HasAtomsWithin(CollisionDistance) && !HasDoubledBond())
        return;
    std::vector<TPlanePoint> grown;
    for (int atom = 1; atom <= Count(); ++atom)
        grown.push_back(At(atom));

    const std::vector<THinge> hinges = Hinges();
    for (const THinge& hinge : hinges)
        RestoreBondLength(hinge);
    for (int flips = 0; flips < MaxFlips && FlipBestBranch(hinges);)
        ++flips;

    // A stretched bond is still better than one atom hiding another.
    if (HasAtomsWithin(BondLength / 100))
        for (int atom = 0; const TPlanePoint point : grown)
            MoveTo(++atom, point);
}

bool TOptimizeMolecule::HasAtomsWithin(double distance) const
{
    for (int a = 1; a <= Count(); ++a)
        for (int b = 1; b < a; ++b)
            if (const TPlanePoint way = At(a) - At(b); way.X * way.X + way.Y * way.Y < distance * distance)
                return true;
    return false;
}

bool TOptimizeMolecule::HasDoubledBond() const
{
    constexpr double Doubled = 1.9 * BondLength;
    for (int atom = 1; atom <= Count(); ++atom)
        for (const TNeighbourEntry& bond : BondsOf(atom))
            if (Distance(At(atom), At(bond.Atom)) > Doubled)
                return true;
    return false;
}

std::vector<TOptimizeMolecule::THinge> TOptimizeMolecule::Hinges() const
{
    const auto hasWedge = [this](int atom) {
        return std::ranges::any_of(BondsOf(atom), molecule::HasStereoMark, &TNeighbourEntry::Bond);
    };
    std::vector<THinge> hinges;
    for (int atom = 1; atom <= Count(); ++atom)
        for (const TNeighbourEntry& bond : BondsOf(atom)) {
            const int kind = molecule::BondKind(bond.Bond);
            if (bond.Atom < atom || (kind != molecule::ChainSingle && kind != molecule::ChainDouble))
                continue;
            THinge hinge{Branch(atom, bond.Atom), Branch(bond.Atom, atom)};
            if (hinge.Moving.size() + hinge.Fixed.size() != static_cast<std::size_t>(Count()))
                continue;
            if (hinge.Moving.size() > hinge.Fixed.size())
                std::swap(hinge.Moving, hinge.Fixed);
            // The mirror image of a wedged centre would be the other configuration.
            if (std::ranges::any_of(hinge.Moving, hasWedge))
                std::swap(hinge.Moving, hinge.Fixed);
            hinge.Flips = kind == molecule::ChainSingle && hinge.Moving.size() > 1 &&
                          std::ranges::none_of(hinge.Moving, hasWedge);
            hinges.push_back(std::move(hinge));
        }
    return hinges;
}

/// The growth halves or doubles a bond whose end would land on another atom.
void TOptimizeMolecule::RestoreBondLength(const THinge& hinge)
{
    const TLine bond(At(hinge.Fixed.front()), At(hinge.Moving.front()));
    const TPlanePoint shift = bond.Direction * (BondLength - bond.Length);
    for (const int atom : hinge.Moving)
        MoveTo(atom, At(atom) + shift);
}

/// False when no flip helps.
bool TOptimizeMolecule::FlipBestBranch(const std::vector<THinge>& hinges)
{
    const auto axisOf = [this](const THinge& hinge) {
        return TLine(At(hinge.Fixed.front()), At(hinge.Moving.front()));
    };
    const auto gainOf = [&](const THinge& hinge) {
        double gain = 0;
        const TLine axis = axisOf(hinge);
        for (const int moving : hinge.Moving) {
            const TPlanePoint image = axis.MirrorImage(At(moving));
            for (const int fixed : hinge.Fixed)
                gain += Collision(At(moving), At(fixed)) - Collision(image, At(fixed));
        }
        return gain;
    };

    const THinge* best = nullptr;
    double bestGain = LeastGain;
    for (const THinge& hinge : hinges)
        if (const double gain = hinge.Flips ? gainOf(hinge) : 0; gain > bestGain) {
            bestGain = gain;
            best = &hinge;
        }
    if (!best)
        return false;
    const TLine axis = axisOf(*best);
    for (const int atom : best->Moving)
        MoveTo(atom, axis.MirrorImage(At(atom)));
    return true;
}

} // namespace qor::cleaning
