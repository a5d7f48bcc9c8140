// Polygons and bridges tear some polycycles apart or pile their atoms up. Such a ring system is drawn again as a whole,
// by bringing the distances between its atoms as near as the plane allows to those that they should have.

#include "services/cleaning/OptimizeMolecule.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <random>

namespace qor::cleaning {
namespace {

constexpr double LongestSoundBond = 1.6 * BondLength;
constexpr double NearestSoundAtoms = 0.2 * BondLength;

using TDrawing = std::vector<TPlanePoint>;

/// Stress majorisation (Gansner, Koren and North, 2004) from several scattered starts.
class TCageRelaxer
{
public:
    TCageRelaxer(const molecule::TMolecule& molecule, const TAtomPath& atoms) : m_count(atoms.size())
    {
        for (std::size_t i = 0; i < m_count; ++i)
            for (std::size_t j = 0; j < m_count; ++j) {
                m_ideal.push_back(i == j ? 0 : j < i ? Ideal(j, i) : IdealDistance(molecule, atoms[i], atoms[j]));
                if (i < j && molecule.IsBonded(atoms[i], atoms[j]))
                    m_bonds.emplace_back(i, j);
            }
    }

    TDrawing BestDrawing() const
    {
        constexpr int Starts = 12;
        std::minstd_rand random; // Always the same sequence, so that cleaning twice gives the same picture.
        const auto scatter = [&] { return static_cast<float>(BondLength * random() / random.max()); };
        TDrawing best;
        double lowest = std::numeric_limits<double>::max();
        for (int start = 0; start < Starts; ++start) {
            TDrawing drawing(m_count);
            std::ranges::generate(drawing, [&] { return TPlanePoint{scatter(), scatter()}; });
            Relax(drawing);
            if (const double flaws = Flaws(drawing); flaws < lowest) {
                lowest = flaws;
                best = std::move(drawing);
            }
        }
        return best;
    }

private:
    using TBond = std::pair<std::size_t, std::size_t>;

    /// The chord of the smallest common ring, else the span of a slightly bent zigzag.
    static double IdealDistance(const molecule::TMolecule& molecule, int a, int b)
    {
        constexpr int LargestRigidRing = 8;
        constexpr double AdvancePerBond = 0.75;
        const auto bonds = static_cast<double>(molecule.RingPathText(a, b, 1).size()) - 1;
        for (const TRing* ring : molecule.Rings)
            if (ring->Size() <= LargestRigidRing && ring->Contains(a) && ring->Contains(b))
                return BondLength * std::sin(bonds * Pi / ring->Size()) / std::sin(Pi / ring->Size());
        return BondLength * (1 + AdvancePerBond * (bonds - 1));
    }

    double Ideal(std::size_t i, std::size_t j) const { return m_ideal[i * m_count + j]; }

    void Relax(TDrawing& drawing) const
    {
        constexpr int Rounds = 60;
        for (int round = 0; round < 2 * Rounds; ++round)
            for (std::size_t i = 0; i < m_count; ++i)
                drawing[i] = BetterPosition(drawing, i, round >= Rounds);
    }

    /// The far atoms unfold the drawing; when polishing, bonds and crowded atoms count for more.
    TPlanePoint BetterPosition(const TDrawing& drawing, std::size_t i, bool polishing) const
    {
        constexpr double Crowded = 0.6 * BondLength;
        constexpr double CrowdedWeight = 0.5;
        TPlanePoint sum;
        double weights = 0;
        for (std::size_t j = 0; j < m_count; ++j) {
            const double distance = Distance(drawing[i], drawing[j]);
            if (distance == 0)
                continue;
            const double nearness = BondLength / Ideal(i, j);
            double weight = nearness * nearness;
            if (polishing)
                weight = std::max(weight * weight, distance < Crowded ? CrowdedWeight : 0);
            sum = sum + (drawing[j] + (drawing[i] - drawing[j]) * (Ideal(i, j) / distance)) * weight;
            weights += weight;
        }
        return weights > 0 ? sum * (1 / weights) : drawing[i];
    }

    double Flaws(const TDrawing& drawing) const
    {
        constexpr double Clash = 0.4 * BondLength;
        constexpr double ClashCost = 2;
        constexpr double CrossingCost = 0.5;
        double flaws = 0;
        for (std::size_t i = 0; i < m_count; ++i)
            for (std::size_t j = 0; j < i; ++j) {
                const double distance = Distance(drawing[i], drawing[j]);
                flaws += std::pow(distance / Ideal(i, j) - 1, 2) + (distance < Clash ? ClashCost : 0);
            }
        const auto parts = [&](const TBond& line, const TBond& ends) {
            const auto side = [&](std::size_t i) {
                return SideOf(drawing[line.first], drawing[line.second], drawing[i]);
            };
            return side(ends.first) * side(ends.second) < 0;
        };
        for (auto a = m_bonds.begin(); a != m_bonds.end(); ++a)
            for (auto b = m_bonds.begin(); b != a; ++b)
                flaws += parts(*a, *b) && parts(*b, *a) ? CrossingCost : 0;
        return flaws;
    }

    std::size_t m_count = 0;
    std::vector<double> m_ideal;
    std::vector<TBond> m_bonds;
};

} // namespace

void TOptimizeMolecule::RepairRingSystems()
{
    TAtomSet seen = NewAtomSet();
    for (int first = 1; first <= Count(); ++first) {
        if (seen[first] || m_assemblies[first] == 0)
            continue;
        const TAtomPath system = RingSystemOf(first);
        if (!IsSoundlyDrawn(system)) {
            const TDrawing drawing = TCageRelaxer(*this, system).BestDrawing();
            for (std::size_t i = 0; i < system.size(); ++i)
                MoveTo(system[i], drawing[i]);
        }
        for (const int atom : system) {
            seen[atom] = true;
            m_assemblies[atom] = m_assemblies[first];
        }
    }
}

/// The atoms that ring bonds join to this one.
TAtomPath TOptimizeMolecule::RingSystemOf(int atom) const
{
    TAtomPath system{atom};
    for (std::size_t i = 0; i < system.size(); ++i)
        for (const TNeighbourEntry& bond : BondsOf(system[i]))
            if (molecule::IsRingBondKind(bond.Bond) && std::ranges::find(system, bond.Atom) == system.end())
                system.push_back(bond.Atom);
    return system;
}

bool TOptimizeMolecule::IsSoundlyDrawn(const TAtomPath& system) const
{
    for (auto a = system.begin(); a != system.end(); ++a) {
        if (!m_placed[*a] || m_assemblies[*a] != m_assemblies[system.front()])
            return false;
        for (auto b = system.begin(); b != a; ++b) {
            const double distance = Distance(At(*a), At(*b));
            if (!(distance >= NearestSoundAtoms) || (distance > LongestSoundBond && IsBonded(*a, *b)))
                return false;
        }
    }
    return true;
}

} // namespace qor::cleaning
