#include "naming/stereo/Wedges.h"

#include "molecule/Molecule.h"
#include "naming/state/Preferences.h"

namespace qor::naming {

using namespace molecule;

namespace {

/// The narrow end of the solid wedge that is the atom's only marked bond besides the one to `except`; else 0.
int OnlyIncomingWedge(const TAtom& atom, int except)
{
    int narrowEnd = 0;
    for (const TNeighbourEntry& bond : atom.Bonds()) {
        if (bond.Atom == except || !HasStereoMark(bond.Bond))
            continue;
        if (narrowEnd != 0 || StereoMarkOf(bond.Bond) != UpAtWideEnd)
            return 0;
        narrowEnd = bond.Atom;
    }
    return narrowEnd;
}

} // namespace

bool IsUpMark(int code)
{
    const int mark = StereoMarkOf(code);
    const int upFromWideEnd = Preferences().WedgeAtBothEnds ? DownAtWideEnd : UpAtWideEnd;
    return mark == UpAtNarrowEnd || mark == UpAtBothEnds || mark == upFromWideEnd;
}

bool IsDownMark(int code)
{
    return HasStereoMark(code) && !IsUpMark(code);
}

bool IsSymmetricMark(int code)
{
    return StereoMarkOf(code) == UpAtBothEnds || StereoMarkOf(code) == DownAtBothEnds;
}

bool BondHasStereoMark(const TMolecule& molecule, int a, int b)
{
    return HasStereoMark(molecule.NeighbourBond(a, b));
}

bool AtomHasStereoBond(const TMolecule& molecule, int atom)
{
    return std::ranges::any_of(molecule.GetAtom(atom).Bonds(), HasStereoMark, &TNeighbourEntry::Bond);
}

bool IsWedgePairBond(const TMolecule& molecule, int a, int b, int& p, int& q)
{
    if (!IsUpStereoMark(molecule.NeighbourBond(a, b)))
        return false;
    q = OnlyIncomingWedge(molecule.Atom(a), b);
    p = OnlyIncomingWedge(molecule.Atom(b), a);
    return p != 0 && q != 0;
}

void DetachWedgePairs(TMolecule& molecule, TBonds& bonds)
{
    for (int a = 1; a <= molecule.Count(); ++a)
        for (int b = 1; b <= molecule.Count(); ++b)
            if (int p = 0, q = 0; IsWedgePairBond(molecule, a, b, p, q)) {
                const int kind = BondKind(molecule.NeighbourBond(a, b));
                molecule.SetBond(a, b, kind);
                bonds.Add({a, kind, b});
                break;
            }
}

void RestoreWedgePairs(TMolecule& molecule, const TBonds& bonds)
{
    for (const TBond& bond : bonds)
        molecule.SetBond(bond.Low, bond.High, MakeBondCode(UpAtBothEnds, bond.Code));
}

} // namespace qor::naming
