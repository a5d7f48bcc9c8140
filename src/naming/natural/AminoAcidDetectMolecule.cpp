#include "naming/natural/AminoAcidDetectMolecule.h"

#include "naming/natural/Residues.h"
#include "naming/natural/SteroidsTable.h"
#include "naming/polycycles/KeepBest.h"
#include "naming/state/ErrorInfo.h"

namespace qor::naming {

bool TAminoAcidDetectMolecule::DetectNaturalProductParents()
{
    RecomputeParentFreeFlags();
    return DetectAminoAcids() && DetectNaturalProducts();
}

bool TAminoAcidDetectMolecule::DetectAminoAcids()
{
    if (!Preferences().NameAminoAcids)
        return true;
    const TSteroidsTable* table = LoadSteroidTable();
    if (!table)
        return false;
    if (Count() < table->MinAminoAcidAtoms)
        return true;

    ClearAtomMarks(TakenMark);
    const std::string composition = BuildCompositionText(*this);
    const auto acceptable = [this](const TSteroidPosition& residue) { return IsAcceptableResidue(*this, residue); };
    const int count = static_cast<int>(table->Entries.size());
    for (int index = 0; index < table->AminoAcidCount && MayTryEntry(index, count); ++index)
        if (!FindParentPositions(table->Entries[index], composition, AminoAcidPositions, acceptable))
            return Refuse(Msg::AminoAcidDerivative);

    DropUnfitResidues();
    return ChooseParentResidue() || Refuse(Msg::AminoAcidDerivative);
}

bool TAminoAcidDetectMolecule::IsIsolatedResidue(const TSteroidPosition& residue) const
{
    return std::ranges::none_of(AminoAcidPositions, [&](const TSteroidPosition& other) {
        return ResidueLinkedTo(other, residue) || ResidueLinkedTo(residue, other);
    });
}

void TAminoAcidDetectMolecule::DropUnfitResidues()
{
    const int seniorCode = SeniorGroupCode();
    TSteroidPositions kept;
    for (const TSteroidPosition& residue : AminoAcidPositions)
        if (!IsIsolatedResidue(residue) || ResidueSuffixFits(residue, seniorCode))
            kept.push_back(residue);
    AminoAcidPositions = std::move(kept);
}

bool TAminoAcidDetectMolecule::ResidueSuffixFits(const TSteroidPosition& residue, int seniorCode) const
{
    const bool heteroEnds = ResidueEndsAreHetero(*this, residue);
    const TEndRanks ranks = ResidueEndRanks(*this, residue);
    if (seniorCode < GroupCode::FirstPrincipal || (heteroEnds && seniorCode < ranks.Highest))
        return true;

    int onRings = 0;
    int onChains = 0;
    for (const TFunctionalGroup* group : PrincipalEntries(seniorCode)) {
        const auto bearer = std::ranges::find_if(group->Atoms(), [&](const TAtom& atom) {
            return group->IsRAtom(atom.Number) && residue.Maps(group->Target(atom.Number));
        });
        if (group->Kind != TGroupKind::Suffix || bearer == group->Atoms().end())
            continue;
        if (const int atom = group->Target(bearer->Number); IsRingAtom(atom))
            ++onRings;
        else if (AtomSymbol(atom) == "C")
            ++onChains;
    }
    const int expressed = heteroEnds ? ranks.Count() : 0;
    if (std::max(onRings, onChains) > expressed)
        return false;
    return !IsCASMode() || expressed == 2 || std::ranges::any_of(residue.Entry->Atoms(), molecule::RecordHasRingBond) ||
           !HasChainToRing(residue);
}

bool TAminoAcidDetectMolecule::HasChainToRing(const TSteroidPosition& residue) const
{
    for (const int atom : residue.Atoms())
        for (const TNeighbourEntry& bond : Atom(atom).Bonds())
            if (AtomSymbol(atom) == "C" && AtomSymbol(bond.Atom) == "C" && !residue.Maps(bond.Atom) &&
                molecule::IsSingleBondKind(bond.Bond) && !ChainsToRings({atom, 1, bond.Atom}).empty())
                return true;
    return false;
}

std::vector<TAminoAcidDetectMolecule::TPeptide> TAminoAcidDetectMolecule::BuildPeptides() const
{
    std::vector<TPeptide> peptides;
    for (const TSteroidPosition& last : AminoAcidPositions) {
        if (!ResidueEndsAreHetero(*this, last) ||
            std::ranges::any_of(AminoAcidPositions, [&](const auto& other) { return ResidueLinkedTo(other, last); }))
            continue;
        TPeptide peptide{&last};
        for (std::size_t index = 0; index < peptide.size(); ++index)
            for (const TSteroidPosition& acyl : AminoAcidPositions)
                if (ResidueLinkedTo(*peptide[index], acyl) && std::ranges::count(peptide, &acyl) == 0)
                    peptide.push_back(&acyl);
        if (!IsCASMode() || peptide.size() > 1 || last.HasTwoGenericAtoms() || ResidueEndsAreHetero(*this, last, true))
            peptides.push_back(std::move(peptide));
    }
    return peptides;
}

bool TAminoAcidDetectMolecule::ChooseParentResidue()
{
    std::vector<TPeptide> peptides = BuildPeptides();
    if (peptides.empty()) {
        if (IsCASMode())
            AminoAcidPositions.clear();
        return true;
    }
    const auto seniority = [this](const TPeptide& peptide) {
        const TEndRanks ranks = ResidueEndRanks(*this, *peptide.front());
        return std::tuple(peptide.size(), ranks.Highest, ranks.Second, peptide.front()->Entry->ParentCode);
    };
    KeepBest(peptides, seniority, std::greater());
    const TPeptide& best = peptides.front();
    if (peptides.size() > 1 || !IsValidResidueForm(*this, *best.front(), 0, best.size() == 1))
        return false;

    TSteroidPositions kept;
    for (const TSteroidPosition* residue : best)
        kept.push_back(*residue);
    for (const TSteroidPosition& residue : AminoAcidPositions)
        if (StaysBeside(best, residue))
            kept.push_back(residue);
    AminoAcidPositions = std::move(kept);
    RecomputeParentFreeFlags();
    return true;
}

bool TAminoAcidDetectMolecule::StaysBeside(const TPeptide& peptide, const TSteroidPosition& residue) const
{
    const std::vector<int> atoms = residue.Atoms();
    const auto inPeptide = [&](int atom) {
        return std::ranges::any_of(peptide, [&](const TSteroidPosition* own) { return own->Maps(atom); });
    };
    const auto isJoinedEnd = [&](int atom) { return IsGenericAtomOf(residue, atom) && NeighbourCount(atom) > 1; };
    return !IsCASMode() && std::ranges::none_of(atoms, inPeptide) && std::ranges::any_of(atoms, isJoinedEnd);
}

} // namespace qor::naming
