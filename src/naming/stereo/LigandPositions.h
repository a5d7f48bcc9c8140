#pragma once

#include "naming/stereo/LigandTree.h"

#include <vector>

namespace qor::naming {

/// Where a ligand is; y points down and z at the viewer.
struct TLigandInfo
{
    double X = 0;
    double Y = 0;
    double Z = 0;

    friend bool operator==(const TLigandInfo&, const TLigandInfo&) = default;
};

/// In the plane of the drawing.
TLigandInfo PositionOfAtom(const TMolecule& molecule, int atom);
double PlanarDistance(const TLigandInfo& a, const TLigandInfo& b);
/// Positive when, seen from the side away from l3, the way from l0 over l1 to l2 is anticlockwise.
double OrientationDeterminant(const TLigandInfo& l0, const TLigandInfo& l1, const TLigandInfo& l2,
                              const TLigandInfo& l3);

/// The positions of a root's children, in their order. Only the direction of a bond means anything in a drawing, so
/// all are drawn out to the length of the longest; a wedge raises or lowers its ligand by the same length.
/// Implicit hydrogens lie on the centre.
class TLigandsInfo
{
public:
    explicit TLigandsInfo(const TCodeElement& root);

    int Count() const { return static_cast<int>(m_positions.size()); }
    const TLigandInfo& operator[](int index) const { return m_positions.at(index); }
    void Append(const TLigandsInfo& other);

    /// The sign of the `OrientationDeterminant`; 0 unless there are four positions, and when they are nearly flat.
    int ChiralitySign() const;

private:
    std::vector<TLigandInfo> m_positions;
    double m_bondLength = 0;
};

/// S for 1, R for -1.
int DescriptorOfSign(int sign);

} // namespace qor::naming
