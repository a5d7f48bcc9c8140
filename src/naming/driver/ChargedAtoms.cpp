#include "naming/driver/ChargedAtoms.h"

#include "molecule/Hydrogens.h"
#include "molecule/Molecule.h"
#include "naming/atoms/Composition.h"
#include "naming/atoms/Valence.h"
#include "naming/groups/GroupDetectMolecule.h"

#include <algorithm>

namespace qor::naming {
namespace {

/// Those with hydrogen first.
using TChargedAtomsCollection = std::vector<TAtom*>;

bool HasHydrogen(const TAtom* atom)
{
    return atom->HCount > 0;
}

bool IsBare(const TAtom& atom)
{
    return atom.HCount == 0 && AtomRecordDegree(atom) == 0;
}

bool IsPermanentCation(const TAtom& atom)
{
    return IsBare(atom) && !IsNonMetal(atom.Element);
}

bool ResistsNeutralising(const TAtom& atom)
{
    if (atom.FormalCharge() >= 0)
        return atom.FormalCharge() > 0 && atom.Element == "C";
    if (atom.Element == "C" || IsMetal(atom.Element))
        return true;
    if (IsAteElement(atom.Element))
        return !IsBare(atom) && ChargeCorrectedValence(atom, true) > StandardValence(atom.Element);
    const auto isMultiple = [](const TNeighbourEntry& bond) { return molecule::BondOrderOfCode(bond.Bond) > 1; };
    return atom.Element == "N" && atom.Charge == -1 && !RecordHasRingBond(atom) &&
           std::ranges::any_of(atom.Bonds(), isMultiple);
}

int CationChargeCount(const TChargedAtomsCollection& cations)
{
    int count = 0;
    for (const TAtom* cation : cations)
        count += IsPermanentCation(*cation) ? cation->Charge : 1;
    return count;
}

TChargedAtomsCollection ChargedAtomsOf(TMolecule& molecule, int fragment, int sign)
{
    TChargedAtomsCollection atoms;
    for (TAtom& atom : molecule.Atoms())
        if (atom.Fragment == fragment && atom.FormalCharge() * sign > 0)
            atoms.push_back(&atom);
    std::ranges::stable_partition(atoms, HasHydrogen);
    return atoms;
}

/// Pairs the charges off, first within each fragment and then between them.
class TNeutraliser
{
public:
    void PairWithinFragment(TChargedAtomsCollection cations, TChargedAtomsCollection anions)
    {
        const auto pairs = std::min(std::ssize(cations), std::ssize(anions));
        for (int index = 0; index < pairs; ++index) {
            anions[index]->Charge = 0;
            if (HasHydrogen(cations[index]))
                cations[index]->Charge = 0;
            else
                ++KeptCations;
        }
        const bool metalIon = anions.empty() && cations.size() == 1 && IsPermanentCation(*cations.front());
        m_surplusAnions = m_surplusAnions || (pairs > 0 && anions.size() > cations.size());
        m_anions.insert(m_anions.end(), anions.begin() + pairs, anions.end());
        std::copy_if(cations.begin() + pairs, cations.end(), std::back_inserter(m_cations),
                     [&](const TAtom* cation) { return metalIon || HasHydrogen(cation); });
    }

    /// False when the charges that are left make no neutral form.
    bool PairBetweenFragments()
    {
        if (CationChargeCount(m_cations) != std::ssize(m_anions))
            return m_anions.empty() || (m_cations.empty() && !m_surplusAnions);
        for (TAtom* anion : m_anions)
            anion->Charge = 0;
        for (TAtom* cation : m_cations)
            if (!IsPermanentCation(*cation))
                cation->Charge = 0;
        return true;
    }

    int KeptCations = 0;

private:
    TChargedAtomsCollection m_cations;
    TChargedAtomsCollection m_anions;
    bool m_surplusAnions = false;
};

} // namespace

bool IsNeutralisable(const TMolecule& molecule)
{
    const TChargeSums charges = SumCharges(molecule);
    return charges.Positive > 0 && charges.Positive + charges.Negative == 0 &&
           std::ranges::any_of(molecule.Atoms(), molecule::RecordIsCarbon) &&
           std::ranges::none_of(molecule.Atoms(), ResistsNeutralising);
}

int NeutraliseChargedAtoms(TMolecule& molecule)
{
    if (!IsNeutralisable(molecule))
        return 0;
    TMolecule neutral = molecule;
    TNeutraliser neutraliser;
    for (int fragment = 1; fragment <= neutral.FragmentCount; ++fragment)
        neutraliser.PairWithinFragment(ChargedAtomsOf(neutral, fragment, 1), ChargedAtomsOf(neutral, fragment, -1));
    if (neutraliser.PairBetweenFragments())
        molecule.Assign(neutral);
    for (TAtom& atom : molecule.Atoms())
        ComputeImplicitHydrogens(atom);
    return neutraliser.KeptCations;
}

} // namespace qor::naming
