#include "naming/atoms/Composition.h"

#include "molecule/Elements.h"
#include "molecule/Molecule.h"
#include "naming/atoms/ElementList.h"
#include "naming/atoms/Valence.h"
#include "naming/state/Preferences.h"

namespace qor::naming {

using namespace molecule;

namespace {

int CountElement(std::span<const TAtom> atoms, TElementCode element)
{
    return static_cast<int>(std::ranges::count(atoms, element, &TAtom::Element));
}

bool IsChalcogenideAnion(const TAtom& atom)
{
    return IsChalcogenAtom(atom.Element) && atom.Charge == -1 && ChargeCorrectedValence(atom) == 2;
}

} // namespace

bool HasNitrogenAtom(std::span<const TAtom> atoms)
{
    return CountElement(atoms, "N") > 0;
}

bool HasNonCarbonAtom(std::span<const TAtom> atoms)
{
    return CountElement(atoms, "C") < std::ssize(atoms);
}

int CountNitrogenAtoms(const TMolecule& molecule)
{
    return CountElement(molecule.Atoms(), "N");
}

int NonHydrogenAtomCount(const TMolecule& molecule)
{
    return molecule.Count() - CountElement(molecule.Atoms(), "H");
}

TChargeSums SumCharges(const TMolecule& molecule)
{
    TChargeSums sums;
    for (const TAtom& atom : molecule.Atoms())
        (atom.FormalCharge() > 0 ? sums.Positive : sums.Negative) += atom.FormalCharge();
    return sums;
}

bool IsSupportedElement(TElementCode element, bool allowGeneric)
{
    if (allowGeneric && IsAnyOf(element, {"R", "X", "YB", "NO", "LR"}))
        return true;
    return ElementNumberOfSymbol(element) != 0 && !(IsCASMode() && element == "D");
}

bool HasUnsupportedAtom(const TMolecule& molecule, bool allowGeneric)
{
    return std::ranges::any_of(molecule.Atoms(),
                               [&](const TAtom& atom) { return !IsSupportedElement(atom.Element, allowGeneric); });
}

void NeutralizeChalcogenPairs(TMolecule& molecule)
{
    for (int number = 1; number <= molecule.Count(); ++number) {
        TAtom& anion = molecule.Atom(number);
        if (!IsChalcogenideAnion(anion))
            continue;
        for (const TNeighbourEntry bond : anion.Bonds()) {
            TAtom& cation = molecule.Atom(bond.Atom);
            if (cation.FormalCharge() <= 0 || cation.Element == "C")
                continue;
            --cation.Charge;
            anion.Charge = 0;
            const int kind = BondKind(bond.Bond) == RingSingle ? RingDouble : ChainDouble;
            molecule.SetBond(number, bond.Atom, MakeBondCode(StereoMarkOf(bond.Bond), kind));
            break;
        }
    }
}

} // namespace qor::naming
