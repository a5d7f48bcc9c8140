#include "naming/stereo/Perception.h"

#include "molecule/Molecule.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"
#include "naming/state/Progress.h"
#include "naming/stereo/Descriptors.h"
#include "naming/stereo/DoubleBonds.h"
#include "naming/stereo/StereoErrors.h"
#include "naming/stereo/Stereocentres.h"
#include "naming/stereo/Wedges.h"

#include <utility>

namespace qor::naming {
namespace {

/// Gives the atom its descriptor unless it has one; false when it is no stereocentre.
bool ReadAsStereocentre(TMolecule& molecule, int atom)
{
    if (molecule.AtomMark(atom, DescriptorMark) != Descriptor::None)
        return true;
    ClearStereoError();
    ReportStereoErrors = true;
    AssignStereocentreDescriptor(molecule, atom);
    ReportStereoErrors = false;
    return StereoErrorClass(std::exchange(LastStereoError, 0)) == 0;
}

bool ReadWedges(TMolecule& molecule)
{
    for (int a = 1; a <= molecule.Count(); ++a)
        for (const TNeighbourEntry& bond : molecule.Atom(a).Bonds()) {
            if (bond.Atom < a || !BondHasStereoMark(molecule, a, bond.Atom))
                continue;
            CheckStereoBond(molecule, a, bond.Atom);
            if (LastStereoError != 0)
                return Refuse(LastStereoError);
            if (!WithinTimeLimit())
                return false;
        }
    return true;
}

bool ReadDoubleBonds(TMolecule& molecule)
{
    for (int a = 1; a <= molecule.Count(); ++a) {
        if (molecule.BondCountByOrder(a, 2) == 0)
            continue;
        for (int b = a + 1; b <= molecule.Count(); ++b) {
            int length = 0;
            const bool cumulene = IsStereoCumulene(molecule, a, b, length);
            if (cumulene && length % 2 == 0)
                AssignAxialDescriptor(molecule, a, b);
            else if (cumulene || IsDoubleBondStereoCandidate(molecule, a, b))
                AssignDoubleBondDescriptor(molecule, a, b);
        }
    }
    return WithinTimeLimit();
}

} // namespace

void CheckStereoBond(TMolecule& molecule, int a, int b)
{
    const bool firstIsCentre = ReadAsStereocentre(molecule, a);
    const bool secondIsCentre = ReadAsStereocentre(molecule, b);
    if (!firstIsCentre || !secondIsCentre || !WithinTimeLimit())
        return;
    if (IsSymmetricMark(molecule.NeighbourBond(a, b)) || !Preferences().WedgeAtBothEnds)
        SetStereoError(Msg::MisplacedStereoBond);
}

bool PerceiveStereo(TMolecule& molecule)
{
    ClearStereoError();
    if (molecule.Count() == 0)
        return false;
    TBonds wedgePairs;
    if (Preferences().WedgeAtBothEnds)
        DetachWedgePairs(molecule, wedgePairs);
    const TAtomMap savedMarks = molecule.SaveAtomMarks(DescriptorMark);

    const bool perceived = ReadWedges(molecule) && ReadDoubleBonds(molecule);
    if (!perceived)
        molecule.RestoreAtomMarks(DescriptorMark, savedMarks);
    RestoreWedgePairs(molecule, wedgePairs);
    return perceived;
}

} // namespace qor::naming
