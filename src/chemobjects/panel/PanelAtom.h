#pragma once

#include "chemobjects/model/EdAtom.h"

namespace qor::chemobjects {

/// The hydrogen count, charge or valence of a sample atom whose originals disagree. Likewise its element is then
/// `EmptyElement`, its isotope `MixedMarker`, its hydrogen position `Mixed` and its number `MixedNumberText`.
inline constexpr int MixedAtomValue = 128;

/// An atom of the panels, which has no bonds but behaves as if it had.
class TPanelAtom : public TEdAtom
{
public:
    using TEdAtom::TEdAtom;

    TBondCounts BondCounts() const override { return m_counts; }
    void SetCounts(TBondCounts counts);
    /// Takes the other's properties, bond counts and style.
    void TakeSample(const TEdAtom& source);

private:
    TBondCounts m_counts;
};

} // namespace qor::chemobjects
