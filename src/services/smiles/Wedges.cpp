#include "services/smiles/Wedges.h"

#include <cmath>
#include <numbers>

namespace qor::smiles {
namespace {

constexpr int Corners = 4;
constexpr double FullTurn = 2 * std::numbers::pi;

class TWedgePlacer
{
public:
    TWedgePlacer(TSmilesMolecule& molecule, int centre)
        : m_molecule(molecule), m_number(centre), m_centre(molecule.Atoms[centre])
    {}

    void Place()
    {
        std::array<int, Corners> costs = WedgeCosts();
        SeparateNeighbours();
        if (m_centre.Degree < Corners)
            AddHydrogen();

        const int main = TakeCheapest(costs);
        const int second = TakeCheapest(costs);
        const int secondSense = AreOpposite(main, second) ? 1 : -1;
        std::array<double, Corners> heights{};
        heights[main] = m_centre.Stereo == TAtomStereo::Clockwise ? 1 : -1;
        heights[second] = heights[main] * secondSense;

        constexpr double Flat = 0.001;
        if (std::abs(SignedVolume(CornersAt(heights))) < Flat)
            Skew();
        const int sense = SignedVolume(CornersAt(heights)) > 0 ? 1 : -1;
        SetWedge(main, sense);
        SetWedge(second, sense * secondSense);
    }

private:
    TVector& At(int place) { return m_molecule.Atoms[m_centre.List[place].Atom].Position; }
    TSmilesBond& BondAt(int place) { return m_molecule.Bonds[m_centre.List[place].Bond]; }

    /// The hydrogen is best, then a terminal atom; another centre is poor, and a bond that is taken the last resort.
    std::array<int, Corners> WedgeCosts()
    {
        constexpr int PerNeighbour = 100, OtherCentre = 50000, Taken = 99990;
        std::array costs{-1, -1, -1, -1};
        for (int place = 0; place < m_centre.Degree; ++place) {
            const TSmilesAtom& atom = m_molecule.Atoms[m_centre.List[place].Atom];
            const bool taken = BondAt(place).Stereo != TBondStereo::None;
            costs[place] = taken ? Taken : PerNeighbour * atom.Degree + (atom.HasParity() ? OtherCentre : 0);
            if (BondAt(place).First != m_number)
                costs[place] += m_centre.Degree - place;
        }
        return costs;
    }

    static int TakeCheapest(std::array<int, Corners>& costs)
    {
        constexpr int Used = 100000;
        int best = Corners - 1;
        for (int place = 0; place < Corners - 1; ++place)
            if (costs[place] < costs[best])
                best = place;
        costs[best] = Used;
        return best;
    }

    /// Moves neighbours that lie on the centre or on each other, by amounts that vary but are always the same.
    void SeparateNeighbours()
    {
        constexpr int MaxRounds = 11, Spread = 29;
        constexpr double TooCloseSquared = 0.0005;
        const auto alternate = [](int index) { return index % 2 != 0 ? 1 : -1; };
        bool moved = true;
        for (int round = 1; moved && round <= MaxRounds; ++round) {
            moved = false;
            for (int k = 1; k <= m_centre.Degree; ++k)
                for (int j = 0; j < k; ++j) {
                    const TVector gap = At(k - 1) - (j == 0 ? m_centre.Position : At(j - 1));
                    if (gap.Dot(gap) >= TooCloseSquared)
                        continue;
                    At(k - 1).X += 0.01 * (m_number * k * round % Spread) * alternate(j);
                    At(k - 1).Y += 0.001 * (m_number * (j + 1) * round % Spread) * alternate(k);
                    moved = true;
                }
        }
    }

    void AddHydrogen()
    {
        const TVector position = FourthCorner(m_centre.Position, {At(0), At(1), At(2)});
        const int hydrogen = m_molecule.AddAtom({.Element = Element::H, .Hydrogens = 0, .Position = position});
        m_molecule.AddBond({.Type = TBondType::Single, .First = m_number, .Second = hydrogen});
        m_centre.Hydrogens = 0;
    }

    /// Clockwise from the y axis.
    double NeighbourBearing(int place)
    {
        const TVector way = At(place) - m_centre.Position;
        return std::atan2(way.X, way.Y);
    }

    /// Whether one of the other two neighbours lies on either side.
    bool AreOpposite(int a, int b)
    {
        const auto turnTo = [&](int place) {
            return std::fmod(NeighbourBearing(place) - NeighbourBearing(a) + FullTurn, FullTurn);
        };
        int between = 0;
        for (int place = 0; place < Corners; ++place)
            between += place != a && place != b && turnTo(place) < turnTo(b);
        return between == 1;
    }

    std::array<TVector, Corners> CornersAt(const std::array<double, Corners>& heights)
    {
        std::array<TVector, Corners> corners;
        for (int place = 0; place < Corners; ++place)
            corners[place] = {At(place).X, At(place).Y, heights[place]};
        return corners;
    }

    void Skew()
    {
        constexpr TVector Shift{0.2, -0.2};
        for (int place = 1; place < Corners; ++place)
            At(place) = place % 2 != 0 ? At(place) + Shift : At(place) - Shift;
    }

    void SetWedge(int place, int sense)
    {
        TSmilesBond& bond = BondAt(place);
        bond.Stereo = sense > 0 ? TBondStereo::Up : TBondStereo::Down;
        if (bond.First != m_number)
            std::swap(bond.First, bond.Second);
    }

    TSmilesMolecule& m_molecule;
    int m_number = 0;
    TSmilesAtom& m_centre;
};

} // namespace

void PlaceWedges(TSmilesMolecule& molecule, int centre)
{
    TWedgePlacer(molecule, centre).Place();
}

} // namespace qor::smiles
