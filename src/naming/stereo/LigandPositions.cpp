#include "naming/stereo/LigandPositions.h"

#include "molecule/Molecule.h"
#include "naming/stereo/Descriptors.h"
#include "naming/stereo/Wedges.h"

#include <algorithm>
#include <cmath>

namespace qor::naming {
namespace {

/// In cubed bond lengths. Below it the sign would come from the rounding of coordinates and turn with the drawing.
constexpr double FlatVolume = 0.03;

TLigandInfo operator-(const TLigandInfo& a, const TLigandInfo& b)
{
    return {a.X - b.X, a.Y - b.Y, a.Z - b.Z};
}

} // namespace

TLigandInfo PositionOfAtom(const TMolecule& molecule, int atom)
{
    const TAtom& record = molecule.GetAtom(atom);
    return {static_cast<double>(record.X), static_cast<double>(record.Y)};
}

double PlanarDistance(const TLigandInfo& a, const TLigandInfo& b)
{
    return std::hypot(a.X - b.X, a.Y - b.Y);
}

double OrientationDeterminant(const TLigandInfo& l0, const TLigandInfo& l1, const TLigandInfo& l2,
                              const TLigandInfo& l3)
{
    const TLigandInfo u = l1 - l0;
    const TLigandInfo v = l2 - l1;
    const TLigandInfo w = l3 - l2;
    return u.X * (v.Y * w.Z - v.Z * w.Y) - u.Y * (v.X * w.Z - v.Z * w.X) + u.Z * (v.X * w.Y - v.Y * w.X);
}

TLigandsInfo::TLigandsInfo(const TCodeElement& root)
{
    const TMolecule& molecule = root.Molecule();
    const TLigandInfo centre = PositionOfAtom(molecule, root.Atom());
    const auto drawnAt = [&](const TCodeElement& child) {
        return child.IsReal() ? PositionOfAtom(molecule, child.Atom()) : centre;
    };
    for (const auto& child : root.Children())
        m_bondLength = std::max(m_bondLength, PlanarDistance(centre, drawnAt(*child)));

    for (const auto& child : root.Children()) {
        const TLigandInfo bond = drawnAt(*child) - centre;
        const double length = PlanarDistance({}, bond);
        const double stretch = length > 0 ? m_bondLength / length : 0;
        const int code = molecule.NeighbourBond(root.Atom(), child->Atom());
        const int side = IsUpMark(code) ? 1 : IsDownMark(code) ? -1 : 0;
        m_positions.push_back({centre.X + stretch * bond.X, centre.Y + stretch * bond.Y, side * m_bondLength});
    }
}

void TLigandsInfo::Append(const TLigandsInfo& other)
{
    m_positions.insert(m_positions.end(), other.m_positions.begin(), other.m_positions.end());
    m_bondLength = std::min(m_bondLength, other.m_bondLength);
}

int TLigandsInfo::ChiralitySign() const
{
    if (Count() != 4)
        return 0;
    const double volume = OrientationDeterminant(m_positions[0], m_positions[1], m_positions[2], m_positions[3]);
    const double flat = FlatVolume * std::pow(m_bondLength, 3);
    return volume > flat ? 1 : volume < -flat ? -1 : 0;
}

int DescriptorOfSign(int sign)
{
    return sign > 0 ? Descriptor::S : sign < 0 ? Descriptor::R : Descriptor::None;
}

} // namespace qor::naming
