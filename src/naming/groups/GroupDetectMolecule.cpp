#include "naming/groups/GroupDetectMolecule.h"

#include "naming/atoms/Valence.h"

#include <algorithm>

namespace qor::naming {

namespace {

bool IsOneOf(TElementCode element, std::initializer_list<TElementCode> elements)
{
    return std::ranges::find(elements, element) != elements.end();
}

} // namespace

int AcyclicNeighbourCount(const TMolecule& molecule, int atom)
{
    const auto isAcyclic = [&](const TNeighbourEntry& bond) { return molecule.IsAcyclicAtom(bond.Atom); };
    return static_cast<int>(std::ranges::count_if(molecule.GetAtom(atom).Bonds(), isAcyclic));
}

bool HasRingNeighbour(const TMolecule& molecule, int atom)
{
    return std::ranges::any_of(molecule.GetAtom(atom).Bonds(),
                               [&](const TNeighbourEntry& bond) { return molecule.IsRingAtom(bond.Atom); });
}

bool IsAteElement(TElementCode element)
{
    return IsOneOf(element, {"B", "Si", "Ge", "Sn", "Pb", "P", "As", "Sb", "Bi"});
}

bool IsOxideElement(TElementCode element)
{
    return IsOneOf(element, {"N", "P", "As", "Sb", "Bi", "S", "Se", "Te"}) || IsHalogenAtom(element);
}

bool CanCarryOxide(const TAtom& atom)
{
    return IsOxideElement(atom.Element) && ChargeCorrectedValence(atom, true) != NamingValence(atom.Element);
}

TGroupDetectMolecule::TGroupDetectMolecule(const TMolecule& salt, int fragment, const TAtomMap& fragments)
    : TGroupDetectMolecule(CreateFragment(salt, fragment, fragments))
{}

bool TGroupDetectMolecule::PerceiveParts()
{
    PartOfAtom = NewAtomMap();
    std::ranges::fill(ChainFlags, true);
    const molecule::TOptionScope spiroUnions(molecule::SpiroJoinsRingSystems, true);
    if (!ClassifyRingBonds() || !PerceiveStructure())
        return false;
    ChainPartCount = NumberChainParts(PartOfAtom);
    NumberRingParts();
    return true;
}

void TGroupDetectMolecule::NumberRingParts()
{
    int part = ChainPartCount;
    for (int atom = 1; atom <= Count(); ++atom)
        if (PartOfAtom[atom] == 0 && IsRingAtom(atom))
            FloodPart(atom, ++part);
}

void TGroupDetectMolecule::FloodPart(int atom, int part)
{
    PartOfAtom[atom] = part;
    for (const TNeighbourEntry& bond : Atom(atom).Bonds())
        if (PartOfAtom[bond.Atom] == 0 && molecule::IsRingBondKind(bond.Bond))
            FloodPart(bond.Atom, part);
}

bool TGroupDetectMolecule::HasUnnumberedRingAtom() const
{
    return std::ranges::any_of(
        Atoms(), [this](const TAtom& atom) { return PartOfAtom[atom.Number] == 0 && RecordHasRingBond(atom); });
}

int TGroupDetectMolecule::PositionInPart(int atom) const
{
    return static_cast<int>(std::count(PartOfAtom.begin() + 1, PartOfAtom.begin() + atom + 1, PartOfAtom.at(atom)));
}

std::vector<int> TGroupDetectMolecule::NeighbourParts(int part) const
{
    std::vector<int> parts;
    for (const TAtom& atom : Atoms()) {
        if (PartOfAtom[atom.Number] != part)
            continue;
        for (const TNeighbourEntry& bond : atom.Bonds())
            if (const int other = PartOfAtom[bond.Atom]; other != part && std::ranges::count(parts, other) == 0)
                parts.push_back(other);
    }
    return parts;
}

std::vector<int> TGroupDetectMolecule::PartAttachmentPositions(int part) const
{
    const auto leavesPart = [&](const TNeighbourEntry& bond) {
        return PartOfAtom[bond.Atom] > 0 && PartOfAtom[bond.Atom] != part;
    };
    std::vector<int> positions;
    for (const TAtom& atom : Atoms())
        if (PartOfAtom[atom.Number] == part && std::ranges::any_of(atom.Bonds(), leavesPart))
            positions.push_back(PositionInPart(atom.Number));
    return positions;
}

void TGroupDetectMolecule::MarkSkeletonAtoms(bool ringsTaken)
{
    std::ranges::fill(SkeletonFlags, true);
    for (int atom = 1; atom <= Count(); ++atom)
        if (IsRingAtom(atom) && (ringsTaken || !HasAcyclicNeighbour(atom)))
            SkeletonFlags[atom] = false;
    for (const auto& group : DetectedGroups)
        for (int atom = 1; group->Active && atom <= group->Count(); ++atom)
            if (!group->IsGenericAtom(atom))
                SkeletonFlags[group->Target(atom)] = false;
}

bool TGroupDetectMolecule::HasAcyclicNeighbour(int atom) const
{
    return AcyclicNeighbourCount(*this, atom) > 0;
}

bool TGroupDetectMolecule::HasFreeHeteroAtom() const
{
    return ChainPartCount > 0 && std::ranges::any_of(Atoms(), [this](const TAtom& atom) {
               return SkeletonFlags[atom.Number] && atom.Element != "C" && RecordIsAcyclic(atom);
           });
}

bool TGroupDetectMolecule::PartHasFreeHeteroAtom(int part) const
{
    return std::ranges::any_of(Atoms(), [&](const TAtom& atom) {
        return PartOfAtom[atom.Number] == part && SkeletonFlags[atom.Number] && atom.Element != "C";
    });
}

bool TGroupDetectMolecule::IsIonicCentre(int atom) const
{
    if (!HasAtom(atom) || !SkeletonFlags[atom])
        return false;
    const TAtom& record = Atom(atom);
    const bool bare = record.HCount == 0 && NeighbourCount(atom) == 0;
    if (IsMetal(record.Element) || (record.FormalCharge() > 0 && bare))
        return true;
    return record.Charge < 0 && !bare && IsAteElement(record.Element) &&
           StandardValence(record.Element) < ChargeCorrectedValence(record, true);
}

} // namespace qor::naming
