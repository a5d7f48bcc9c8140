#pragma once

#include "optimise3d/forcefield/WorkTables.h"

namespace qor::optimise3d {

/// The entry of `ChiralitySigns` for a typed atom; 0 unless it is a tetrahedral centre from which a wedge starts.
/// A centre that already stands in space keeps its handedness, as its wedges may date from another view.
int WedgeChirality(const TWorkTables& tables, int centre);

/// Moves the wide end of each wedge to its side of the page.
void LiftWedgedAtoms(TWorkTables& tables, double shareOfBond);

/// The configuration of the wedged centres and of the double bonds, as the coordinates first had it.
class TDrawnIsomer
{
public:
    /// The wire frame must be set up.
    explicit TDrawnIsomer(const TWorkTables& tables);

    bool IsKeptBy(const TWorkTables& tables) const;

private:
    struct TDoubleBond
    {
        std::array<int, 4> Atoms{};
        bool Cis = false;
    };

    std::vector<TDoubleBond> m_doubleBonds;
};

} // namespace qor::optimise3d
