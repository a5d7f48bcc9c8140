#include "naming/detection/PartDetectMolecule.h"

#include "naming/assembly/NameItem.h"
#include "naming/codes/CodeMolecule.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"
#include "naming/stereo/Descriptors.h"
#include "naming/stereo/LigandTree.h"
#include "naming/stereo/Stereocentres.h"
#include "naming/stereo/Wedges.h"

#include <algorithm>

namespace qor::naming {
namespace {

/// Each subset of these groups is tried as part of the principal chain.
constexpr int MaxBranchingSuffixGroups = 8;

bool IsHydrogen(TElementCode element)
{
    return element == "H" || element == "D";
}

bool IsStereocentre(const TMolecule& structure, int atom)
{
    return IsChiralityDescriptor(structure.AtomMark(atom, DescriptorMark));
}

/// The neighbour whose bond can take over the wedge of a hydrogen; 0 when there is none.
int WedgeHeir(const TMolecule& structure, int atom)
{
    int quaternary = 0;
    for (const TNeighbourEntry& bond : structure.Atom(atom).Bonds()) {
        if (IsHydrogen(structure.AtomSymbol(bond.Atom)))
            continue;
        if (!IsStereocentre(structure, bond.Atom))
            return bond.Atom;
        if (structure.NeighbourCount(bond.Atom) == 4)
            quaternary = bond.Atom;
    }
    return quaternary;
}

} // namespace

std::vector<int> TPartDetectMolecule::ListHydrogenAtoms() const
{
    std::vector<int> hydrogens;
    for (const TAtom& atom : Atoms())
        if (IsHydrogen(atom.Element))
            hydrogens.push_back(atom.Number);
    return hydrogens;
}

void TPartDetectMolecule::FoldExplicitHydrogens()
{
    std::vector<int> folded;
    for (int atom = 1; atom <= Count(); ++atom) {
        if (IsHydrogen(AtomSymbol(atom)))
            continue;
        const std::size_t before = folded.size();
        for (const TNeighbourEntry& bond : Atom(atom).Bonds())
            if (IsHydrogen(AtomSymbol(bond.Atom)))
                folded.push_back(bond.Atom);
        if (folded.size() > before && IsStereocentre(*this, atom)) {
            RecomputeDescriptor(atom);
            MoveHydrogenWedge(atom);
        }
        for (const int hydrogen : std::span(folded).subspan(before)) {
            RemoveBond(atom, hydrogen);
            ++Atom(atom).HCount;
        }
    }
    if (folded.empty())
        return;
    for (const int hydrogen : folded)
        Atom(hydrogen).Number = 0;
    PackAtoms();
}

void TPartDetectMolecule::RecomputeDescriptor(int atom)
{
    TBonds wedgePairs;
    if (Preferences().WedgeAtBothEnds)
        DetachWedgePairs(*this, wedgePairs);
    const int descriptor = AtomMark(atom, DescriptorMark);
    const molecule::TOptionScope byAtomNumbers(IsotopeOrderMode, true);
    AssignStereocentreDescriptor(*this, atom);
    SetAtomMark(atom, RankingMark, AtomMark(atom, DescriptorMark));
    SetAtomMark(atom, DescriptorMark, descriptor);
    RestoreWedgePairs(*this, wedgePairs);
}

void TPartDetectMolecule::MoveHydrogenWedge(int atom)
{
    int hydrogenWedge = molecule::NoBond;
    for (const TNeighbourEntry& bond : Atom(atom).Bonds()) {
        if (!molecule::HasStereoMark(bond.Bond))
            continue;
        if (!IsHydrogen(AtomSymbol(bond.Atom)))
            return;
        hydrogenWedge = bond.Bond;
    }
    const int heir = WedgeHeir(*this, atom);
    if (hydrogenWedge == molecule::NoBond || heir == 0)
        return;
    const int opposite = IsUpMark(hydrogenWedge) ? molecule::DownAtNarrowEnd : molecule::UpAtNarrowEnd;
    SetBond(atom, heir, molecule::MakeBondCode(opposite, molecule::BondKind(NeighbourBond(atom, heir))));
}

void TPartDetectMolecule::InsertHydrogenAtoms(std::span<const int> hydrogens, TIUPACItemCollection& names)
{
    if (hydrogens.empty())
        return;
    for (TIUPACItem& name : names)
        name.InsertAtoms(hydrogens);
}

bool TPartDetectMolecule::RunDetection()
{
    if (!PerceiveParts() || HasUnnumberedRingAtom())
        return Refuse(Msg::UnsupportedFragment);
    if (!DetectCarbohydrates() || !DetectFunctionalGroups())
        return false;
    CountRingOxides();
    DropHeteroAttachedGroups();
    DropGroupsOnSugarLinks();
    DropGroupsInSugars();
    if (!CheckIndexNameGroups() || !DetectNaturalProductParents())
        return false;
    DropGroupsOnParents();
    if (!DetectPolycyclicParts() || !ChoosePrincipalGroup() || !DetectAssemblies())
        return false;
    return !HasUnsupportedAssembly() || Refuse(Msg::UnsupportedAssembly);
}

bool TPartDetectMolecule::CheckIndexNameGroups()
{
    if (!IsCASMode())
        return true;
    if (SeniorGroupCode() >= GroupCode::FirstIonic)
        return Refuse(Msg::AnionicGroup);
    std::optional<TCNMRCodeMolecule> codes;
    const auto environmentCode = [&](int atom, int excluded) {
        if (!codes)
            codes.emplace(*this);
        return codes->EnvironmentCode(atom, std::array{excluded});
    };
    return CheckSpecialEsters(SeniorGroupCode(), environmentCode) || Refuse(Msg::UnsupportedEster);
}

bool TPartDetectMolecule::ChoosePrincipalGroup()
{
    if (HasCoordinationCentre()) {
        RemoveAllButCompulsory();
        return true;
    }
    if (IsCASMode() && HasRingAmide())
        ResolveRingAmides();
    const TSeniorGroup senior = SeniorGroup();
    KeepSeniorGroup(senior);
    const auto branching = std::ranges::count_if(
        PrincipalEntries(senior.Code), [](const TFunctionalGroup* group) { return !group->HasSingleRAtom(); });
    return branching <= MaxBranchingSuffixGroups || Refuse(Msg::TooManySuffixGroups);
}

TGroupSet TPartDetectMolecule::PartGroupSet(int part, int code) const
{
    if (code <= 0)
        return {};
    TGroupSet principal = PrincipalEntries(code);
    std::erase_if(principal, [&](const TFunctionalGroup* group) {
        return group->Kind != TGroupKind::Suffix || std::ranges::none_of(group->Atoms(), [&](const TAtom& atom) {
                   return group->IsRAtom(atom.Number) && PartOfAtom[group->Target(atom.Number)] == part;
               });
    });
    return WithCompulsoryPrefixes(principal);
}

TGroupSet TPartDetectMolecule::GroupWithPrefixes(TFunctionalGroup& group) const
{
    return group.Code > 0 ? WithCompulsoryPrefixes({&group}) : TGroupSet();
}

} // namespace qor::naming
