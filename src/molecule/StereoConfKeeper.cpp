#include "molecule/StereoConfKeeper.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace qor::molecule {
namespace {

/// Below this volume a drawing says nothing about handedness.
constexpr double FlatVolume = 1e-3;

/// 1 for a solid wedge that starts at the atom, -1 for a hashed one, else 0.
int HeightOf(const TNeighbourEntry& bond)
{
    return StereoMarkOf(bond.Bond) == UpAtNarrowEnd ? 1 : StereoMarkOf(bond.Bond) == DownAtNarrowEnd ? -1 : 0;
}

/// What each bond adds to the signed volume of the tetrahedron of the centre's neighbours; with three
/// neighbours the centre is the fourth corner. Only wedges add anything, as the rest lies in the paper.
std::array<double, 4> VolumeShares(const TAtom& centre, std::span<const TPosition> positions)
{
    struct TDirection
    {
        double X = 0;
        double Y = 0;
    };
    std::array<TDirection, 4> corners;
    const TPosition origin = positions[centre.Number - 1];
    for (int i = 0; i < AtomRecordDegree(centre); ++i) {
        const TPosition end = positions[centre.Neighbours[i].Atom - 1];
        if (const double length = std::hypot(end.X - origin.X, end.Y - origin.Y); length > 0)
            corners[i] = {(end.X - origin.X) / length, (end.Y - origin.Y) / length};
    }

    std::array<double, 4> shares{};
    for (int i = 0; i < 4; ++i) {
        const TDirection a = corners[(i + 1) % 4];
        const TDirection b = corners[(i + 2) % 4];
        const TDirection c = corners[(i + 3) % 4];
        const double oppositeFace = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
        shares[i] = HeightOf(centre.Neighbours[i]) * (i % 2 == 0 ? oppositeFace : -oppositeFace);
    }
    return shares;
}

} // namespace

TStereoConfKeeper::TStereoConfKeeper(const TMolecule& molecule, std::span<const TPosition> positions)
    : m_atomCount(molecule.Count())
{
    if (std::ssize(positions) < m_atomCount)
        molecule.Fail();
    for (TAtom atom : molecule.Atoms()) {
        const int degree = CompactNeighbours(atom);
        if (degree != 3 && degree != 4)
            continue;
        const auto shares = VolumeShares(atom, positions);
        if (const double volume = std::reduce(shares.begin(), shares.end()); std::abs(volume) > FlatVolume)
            m_centres.push_back({atom, std::copysign(1.0, volume)});
    }
}

std::vector<std::pair<int, int>> TStereoConfKeeper::InvertedBonds(std::span<const TPosition> positions) const
{
    std::vector<std::pair<int, int>> inverted;
    if (std::ssize(positions) < m_atomCount)
        return inverted;
    for (const auto& [atom, handedness] : m_centres) {
        const auto shares = VolumeShares(atom, positions);
        double agreeing = 0;
        double opposing = 0;
        for (const double share : shares)
            (share * handedness > 0 ? agreeing : opposing) += std::abs(share);
        // Two wedges may now contradict each other; the drawing stands only while one clearly prevails.
        constexpr double ClearMajority = 3;
        if (agreeing > ClearMajority * opposing)
            continue;
        for (std::size_t i = 0; i < shares.size(); ++i)
            if (shares[i] * handedness < 0)
                inverted.emplace_back(atom.Number, atom.Neighbours[i].Atom);
    }
    return inverted;
}

} // namespace qor::molecule
