#include "molecule/Molecule.h"

#include "molecule/Elements.h"

#include <algorithm>

namespace qor::molecule {
namespace {

bool IsMarkIndex(int mark)
{
    return mark >= 1 && mark <= AtomMarkCount;
}

/// The entry that holds the neighbour, else the first empty one; null when the list is full.
TNeighbourEntry* EntryFor(TAtom& atom, int neighbour)
{
    if (TNeighbourEntry* bond = atom.FindBond(neighbour))
        return bond;
    const int slot = FirstFreeNeighbourSlot(atom);
    return slot > 0 ? &atom.Neighbours[slot - 1] : nullptr;
}

double MassOf(const TAtom& atom)
{
    const TElement* element = TElementCollection::FindByCode(atom.Element);
    return (element ? element->Mass : 0) + atom.HCount * TElementCollection::Hydrogen().Mass;
}

/// Gives `number` to the start atom and to all that can be reached from it through atoms that `belong`.
template <typename Test>
void FloodPart(const TMolecule& molecule, int start, int number, TAtomMap& parts, Test belong)
{
    TAtomPath pending{start};
    parts[start] = number;
    while (!pending.empty()) {
        const TAtom& atom = molecule.Atom(pending.back());
        pending.pop_back();
        for (const TNeighbourEntry& bond : atom.Bonds())
            if (parts.at(bond.Atom) == 0 && belong(bond.Atom)) {
                parts[bond.Atom] = number;
                pending.push_back(bond.Atom);
            }
    }
}

} // namespace

TMolecule::TMolecule(const TMolecule& source)
    : TBaseObject(source), FragmentCount(source.FragmentCount), BondCount(source.BondCount), Text1(source.Text1),
      Text2(source.Text2), CodeText(source.CodeText), Rings(source.Rings), m_atoms(source.m_atoms),
      m_ringsPerceived(source.m_ringsPerceived)
{
    for (const TRings& sourceSystem : source.RingSystems) {
        TRings& system = RingSystems.emplace_back();
        system.SystemNumber = sourceSystem.SystemNumber;
        for (int i = 0; i < Rings.Count(); ++i)
            if (std::ranges::count(sourceSystem, &source.Rings[i]) > 0)
                system.AddBorrowed(Rings[i]);
    }
}

TMolecule TMolecule::CreateFragment(const TMolecule& source, int fragment, const TAtomMap& fragments)
{
    TAtomMap newNumbers(source.Count() + 1);
    int count = 0;
    for (int atom = 1; atom <= source.Count(); ++atom)
        if (fragments.at(atom) == fragment)
            newNumbers[atom] = ++count;

    TMolecule result;
    if (count == 0)
        result.Fail();
    for (int atom = 1; atom <= source.Count(); ++atom)
        if (newNumbers[atom] != 0) {
            TAtom& record = result.AddAtom(source.Atom(atom));
            MapRecordIntoFragment(record, newNumbers);
            CompactNeighbours(record);
        }
    return result;
}

void TMolecule::PutAtom(const TAtom& record)
{
    if (HasAtom(record.Number))
        Atom(record.Number) = record;
}

TAtom& TMolecule::AddAtom(TAtom record)
{
    record.Number = Count() + 1;
    return m_atoms.emplace_back(record);
}

void TMolecule::SetAtomCharge(int atom, int charge)
{
    if (HasAtom(atom))
        Atom(atom).Charge = charge;
}

void TMolecule::SetHydrogenCount(int atom, int count)
{
    constexpr int MaxHydrogens = 254;
    if (HasAtom(atom) && count >= 0 && count <= MaxHydrogens)
        Atom(atom).HCount = count;
}

int TMolecule::HeavyNeighbourCount(int atom) const
{
    const auto isHeavy = [this](const TNeighbourEntry& bond) { return AtomSymbol(bond.Atom) != "H"; };
    return static_cast<int>(std::ranges::count_if(GetAtom(atom).Bonds(), isHeavy));
}

int TMolecule::TotalHydrogenCount(int atom) const
{
    return HydrogenCount(atom) + NeighbourCount(atom) - HeavyNeighbourCount(atom);
}

int TMolecule::HeavyAtomCount() const
{
    return Count() - static_cast<int>(std::ranges::count(m_atoms, TElementCode("H"), &TAtom::Element));
}

bool TMolecule::IsOlefinicCarbon(const TAtom& atom) const
{
    return RecordIsCarbon(atom) && !RecordHasAromaticBond(atom) &&
           std::ranges::any_of(atom.Bonds(), [this](const TNeighbourEntry& bond) {
               return IsDoubleBondKind(bond.Bond) && AtomSymbol(bond.Atom) == "C";
           });
}

double TMolecule::MolecularMass() const
{
    double mass = 0;
    for (const TAtom& atom : m_atoms)
        mass += MassOf(atom);
    return mass;
}

double TMolecule::MolecularMass(const TAtomMap& fragments, int fragment) const
{
    double mass = 0;
    for (const TAtom& atom : m_atoms)
        if (fragments.at(atom.Number) == fragment)
            mass += MassOf(atom);
    return mass;
}

int TMolecule::NeighbourBond(int a, int b) const
{
    const TNeighbourEntry* bond = GetAtom(a).FindBond(b);
    return bond ? bond->Bond : NoBond;
}

int TMolecule::BondCode(int a, int b, int* mark) const
{
    if (mark)
        *mark = AtomMark(a, NeighbourSlot(GetAtom(a), b));
    return NeighbourBond(a, b);
}

int TMolecule::BondOrder(int a, int b) const
{
    const int code = NeighbourBond(a, b);
    return code == NoBond ? 0 : BondOrderOfCode(code);
}

bool TMolecule::IsAromaticBond(int a, int b) const
{
    const TNeighbourEntry* bond = GetAtom(a).FindBond(b);
    return bond && bond->Aromatic;
}

int TMolecule::BondCountByOrder(int atom, int order) const
{
    return static_cast<int>(std::ranges::count_if(GetAtom(atom).Bonds(), [order](const TNeighbourEntry& bond) {
        return BondKind(bond.Bond) != AromaticBond && !IsCoordinatingBondKind(bond.Bond) &&
               BondOrderOfCode(bond.Bond) == order;
    }));
}

bool TMolecule::SetBond(int a, int b, int code)
{
    if (!HasAtom(a) || !HasAtom(b) || a == b)
        return false;
    if (code == NoBond) {
        RemoveBond(a, b);
        return true;
    }
    TNeighbourEntry* forward = EntryFor(Atom(a), b);
    TNeighbourEntry* backward = EntryFor(Atom(b), a);
    if (!forward || !backward)
        return false;
    *forward = {b, code, forward->IsOccupied() && forward->Aromatic};
    *backward = {a, ReverseBondCode(code), backward->IsOccupied() && backward->Aromatic};
    return true;
}

void TMolecule::RemoveBond(int a, int b)
{
    if (!HasAtom(a) || !HasAtom(b))
        return;
    RemoveNeighbourEntry(Atom(a), b);
    RemoveNeighbourEntry(Atom(b), a);
}

void TMolecule::SetAromaticFlag(int a, int b, bool aromatic)
{
    if (!HasAtom(a) || !HasAtom(b))
        return;
    for (TNeighbourEntry* bond : {Atom(a).FindBond(b), Atom(b).FindBond(a)})
        if (bond)
            bond->Aromatic = aromatic;
}

void TMolecule::CountBonds()
{
    BondCount = 0;
    for (const TAtom& atom : m_atoms)
        for (const TNeighbourEntry& bond : atom.Bonds())
            BondCount += bond.Atom > atom.Number;
}

int TMolecule::AtomMark(int atom, int mark) const
{
    return IsMarkIndex(mark) ? GetAtom(atom).Marks[mark - 1] : 0;
}

void TMolecule::SetAtomMark(int atom, int mark, int value)
{
    if (HasAtom(atom) && IsMarkIndex(mark))
        Atom(atom).Marks[mark - 1] = value;
}

void TMolecule::FillAtomMarks(int mark, int value)
{
    for (int atom = 1; atom <= Count(); ++atom)
        SetAtomMark(atom, mark, value);
}

void TMolecule::ClearMarksOfAtom(int atom)
{
    if (HasAtom(atom))
        Atom(atom).Marks = {};
}

void TMolecule::ClearAllMarks()
{
    for (TAtom& atom : m_atoms)
        atom.Marks = {};
}

TAtomMap TMolecule::SaveAtomMarks(int mark) const
{
    TAtomMap saved = NewAtomMap();
    for (int atom = 1; atom <= Count(); ++atom)
        saved[atom] = AtomMark(atom, mark);
    return saved;
}

void TMolecule::RestoreAtomMarks(int mark, const TAtomMap& saved)
{
    for (int atom = 1; atom <= Count(); ++atom)
        SetAtomMark(atom, mark, saved.at(atom));
}

void TMolecule::NumberFragments()
{
    TAtomMap fragments(Count() + 1);
    FragmentCount = 0;
    for (int atom = Count(); atom >= 1; --atom) {
        if (fragments[atom] == 0)
            FloodPart(*this, atom, ++FragmentCount, fragments, [](int) { return true; });
        Atom(atom).Fragment = fragments[atom];
    }
}

int TMolecule::FirstAtomOfFragment(int fragment) const
{
    const auto found = std::ranges::find(m_atoms, fragment, &TAtom::Fragment);
    return found != m_atoms.end() ? found->Number : 0;
}

int TMolecule::FragmentArray(TAtomMap& fragments) const
{
    fragments = NewAtomMap();
    for (int atom = 1; atom <= Count(); ++atom)
        fragments[atom] = AtomFragment(atom);
    return std::ranges::max(fragments);
}

int TMolecule::NumberChainParts(TAtomMap& parts) const
{
    const auto inChain = [this](int atom) { return !IsRingAtom(atom); };
    parts = NewAtomMap();
    int count = 0;
    for (int atom = 1; atom <= Count(); ++atom)
        if (parts[atom] == 0 && inChain(atom))
            FloodPart(*this, atom, ++count, parts, inChain);
    return count;
}

void TMolecule::PackAtoms()
{
    TAtomMap newNumbers = NewAtomMap();
    int count = 0;
    for (int atom = 1; atom <= Count(); ++atom)
        if (Atom(atom).Number != 0)
            newNumbers[atom] = ++count;
    AtomsRenumbered(newNumbers);

    std::erase_if(m_atoms, [](const TAtom& atom) { return atom.Number == 0; });
    for (int atom = 1; atom <= Count(); ++atom) {
        Atom(atom).Number = atom;
        for (TNeighbourEntry& bond : Atom(atom).Bonds())
            bond.Atom = newNumbers.at(bond.Atom);
    }
}

} // namespace qor::molecule
