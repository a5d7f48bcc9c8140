#include "naming/stereo/DoubleBonds.h"

#include "molecule/Molecule.h"
#include "naming/stereo/Descriptors.h"
#include "naming/stereo/LigandPositions.h"
#include "naming/stereo/Wedges.h"

#include <cmath>
#include <numbers>
#include <utility>

namespace qor::naming {

using namespace molecule;

namespace {

// A substituent shows a side only between these angles to the double bond, in degrees.
constexpr double NarrowestAngle = 80;
constexpr double WidestAngle = 170;

constexpr int LigandsOfEnd = 2;

/// The ranked ligands of one end; nothing when they are equal or too many for a planar atom.
std::optional<TLigandsInfo> RankEnd(const TMolecule& molecule, int end, TSequenceRule lastRule, bool fillUp)
{
    TCodeElement root(molecule, end);
    root.AddSingleBondNeighbours();
    root.AddImplicitHydrogens();
    if (fillUp && root.Children().Count() == 1)
        root.AddHydrogen();
    const TCodeElements& ligands = root.Children();
    if (ligands.Count() == 0 || ligands.Count() > LigandsOfEnd || !ligands.AllDistinct(lastRule))
        return std::nullopt;
    if (lastRule == TSequenceRule::DescriptorValue)
        root.ResolveTies();
    return TLigandsInfo(root);
}

/// 1 or -1 for the side on which a ligand of `end` lies, looking towards the other end; 0 when it is unclear.
int SideOf(const TLigandInfo& ligand, const TLigandInfo& end, const TLigandInfo& otherEnd)
{
    const double axisX = otherEnd.X - end.X;
    const double axisY = otherEnd.Y - end.Y;
    const double bondX = ligand.X - end.X;
    const double bondY = ligand.Y - end.Y;
    if (PlanarDistance(end, otherEnd) == 0 || PlanarDistance(end, ligand) == 0)
        return 0;
    const double degrees =
        std::atan2(axisX * bondY - axisY * bondX, axisX * bondX + axisY * bondY) * 180 / std::numbers::pi;
    if (std::abs(degrees) < NarrowestAngle || std::abs(degrees) > WidestAngle)
        return 0;
    return degrees > 0 ? 1 : -1;
}

void MarkBothEnds(TMolecule& molecule, int a, int b, int descriptor)
{
    if (descriptor == Descriptor::None)
        return;
    molecule.SetAtomMark(a, DescriptorMark, descriptor);
    molecule.SetAtomMark(b, DescriptorMark, descriptor);
}

int NextInCumulene(const TAtom& atom, int previous)
{
    for (const TNeighbourEntry& bond : atom.Bonds())
        if (bond.Atom != previous && BondKind(bond.Bond) == ChainDouble)
            return bond.Atom;
    return 0;
}

} // namespace

bool IsDoubleBondStereoCandidate(const TMolecule& molecule, int a, int b)
{
    const auto isFit = [&](int end) {
        return molecule.BondCountByOrder(end, 2) == 1 && molecule.BondCountByOrder(end, 1) > 0;
    };
    return molecule.NeighbourBond(a, b) == ChainDouble && isFit(a) && isFit(b);
}

int DoubleBondDescriptor(const TMolecule& molecule, int a, int b, TSequenceRule lastRule)
{
    const auto side = [&](int end, int otherEnd) {
        const std::optional<TLigandsInfo> ligands = RankEnd(molecule, end, lastRule, false);
        return ligands ? SideOf((*ligands)[0], PositionOfAtom(molecule, end), PositionOfAtom(molecule, otherEnd)) : 0;
    };
    // The two ends look in opposite directions.
    const int product = side(a, b) * side(b, a);
    return product < 0 ? Descriptor::Z : product > 0 ? Descriptor::E : Descriptor::None;
}

void AssignDoubleBondDescriptor(TMolecule& molecule, int a, int b)
{
    MarkBothEnds(molecule, a, b, DoubleBondDescriptor(molecule, a, b));
}

bool IsCumuleneEnd(const TMolecule& molecule, int atom)
{
    int singles = 0;
    int doubles = 0;
    for (const TNeighbourEntry& bond : molecule.GetAtom(atom).Bonds()) {
        if (IsSingleBondKind(bond.Bond))
            ++singles;
        else if (BondKind(bond.Bond) == ChainDouble)
            ++doubles;
        else
            return false;
    }
    return singles > 0 && doubles == 1;
}

int CumuleneLength(const TMolecule& molecule, int a, int b)
{
    int previous = 0;
    int atom = a;
    for (int length = 1; length < molecule.Count() && atom != 0; ++length) {
        previous = std::exchange(atom, NextInCumulene(molecule.GetAtom(atom), previous));
        if (atom == b)
            return length;
    }
    return 0;
}

bool IsStereoCumulene(const TMolecule& molecule, int a, int b, int& length)
{
    length = IsCumuleneEnd(molecule, a) && IsCumuleneEnd(molecule, b) ? CumuleneLength(molecule, a, b) : 0;
    return length > 1 && (length % 2 == 1 || AtomHasStereoBond(molecule, a) || AtomHasStereoBond(molecule, b));
}

void AssignAxialDescriptor(TMolecule& molecule, int a, int b)
{
    std::optional<TLigandsInfo> near = RankEnd(molecule, a, TSequenceRule::DescriptorValue, true);
    const std::optional<TLigandsInfo> far = RankEnd(molecule, b, TSequenceRule::DescriptorValue, true);
    if (!near || !far)
        return;
    near->Append(*far);
    MarkBothEnds(molecule, a, b, DescriptorOfSign(near->ChiralitySign()));
}

} // namespace qor::naming
