#include "tautomers/engine/TautomerCollection.h"

namespace qor::tautomers {

using namespace molecule;

namespace {

bool SameBond(const TNeighbourEntry& a, const TNeighbourEntry& b)
{
    if (!a.IsOccupied() && !b.IsOccupied())
        return true;
    return a.Atom == b.Atom && a.Aromatic == b.Aromatic && (a.Aromatic || a.Bond == b.Bond);
}

bool SameAtom(const TAtom& a, const TAtom& b)
{
    return a.HCount == b.HCount && a.Element == b.Element && a.Charge == b.Charge &&
           std::ranges::equal(a.Neighbours, b.Neighbours, SameBond);
}

bool SameTautomer(const TMolecule& a, const TMolecule& b)
{
    return std::ranges::equal(a.Atoms(), b.Atoms(), SameAtom);
}

} // namespace

std::vector<TTautomerMolecule*> TTautomerCollection::Snapshot() const
{
    std::vector<TTautomerMolecule*> forms(Count());
    for (int i = 0; i < Count(); ++i)
        forms[i] = &At(i);
    return forms;
}

TTautomerList TTautomerCollection::TakeAll()
{
    TTautomerList forms(Count());
    for (int i = Count() - 1; i >= 0; --i)
        forms[i].reset(static_cast<TTautomerMolecule*>(Extract(i).release()));
    return forms;
}

void TTautomerCollection::RemoveDerivedIf(const std::function<bool(const TTautomerMolecule&)>& test)
{
    for (int i = Count() - 1; i >= 0; --i)
        if (!At(i).IsInput && test(At(i)))
            Extract(i);
}

void TTautomerCollection::Offer(TTautomerMolecule& parent, std::unique_ptr<TTautomerMolecule> child, TOutcome outcome)
{
    if (!child->Valid)
        return;
    parent.Judge(outcome.Parent);
    child->RecheckAromaticity();
    AddIfNew(std::move(child), outcome.Parent);
}

void TTautomerCollection::AddIfNew(std::unique_ptr<TTautomerMolecule> form, TStability parentStability)
{
    if (!form->Valid || FindDuplicate(*form))
        return;
    AssignLevel(*form, parentStability);
    Add(std::move(form));
}

bool TTautomerCollection::FindDuplicate(TTautomerMolecule& candidate)
{
    candidate.BuildMoleculeCode();
    candidate.Ordinal = Count();
    int index = 0;
    if (!FindMolecule(candidate, index))
        return false;
    if (const auto origin = candidate.FromLevels.First())
        At(index).FromLevels.Add(*origin);
    return true;
}

void TTautomerCollection::AssignLevel(TTautomerMolecule& form, TStability parentStability)
{
    form.Level = parentStability == TStability::Mixed ? form.FromLevels.First().value().Level : ++LevelCount;
}

bool TTautomerCollection::MoleculesEqual(TMolecule& a, TMolecule& b) const
{
    if (!FullCompare)
        return SameTautomer(a, b);
    // Hundreds of forms can share a code, and matching each pair of them takes longer than finding them did.
    return static_cast<TTautomerMolecule&>(a).Fingerprint == static_cast<TTautomerMolecule&>(b).Fingerprint &&
           TMoleculesCollection::MoleculesEqual(a, b);
}

} // namespace qor::tautomers
