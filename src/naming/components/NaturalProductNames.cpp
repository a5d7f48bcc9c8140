// Steroids, other natural products and amino acids, as parents and as substituents.

#include "naming/components/LastMolecule.h"
#include "naming/natural/ParentNames.h"
#include "naming/natural/ParentStereo.h"
#include "naming/natural/Residues.h"
#include "naming/natural/SteroidsTable.h"
#include "naming/prefixes/Prefixes.h"
#include "naming/state/ErrorInfo.h"
#include "naming/stereo/Descriptors.h"

namespace qor::naming {

/// The best numbering of a position.
struct TLastMolecule::TNumberedParent
{
    /// Gives the item the tree, with that name and the position's atoms.
    TCombineItem& MoveInto(TJustIUPACItem& item, const TSteroidPosition& position, const std::string& name)
    {
        TCombineItem& tree = Candidate.MoveInto(item);
        tree.SetName(DescriptorPrefixText(Candidate.Stereo, name));
        for (const int atom : position.Atoms()) {
            tree.AddAtom(atom);
            if (!position.Owns(atom))
                continue;
            const int locant = item.AtomLocants[atom] = Numbering.AtomLocants[atom];
            if (const TMarkerItem* marker = Numbering.Markers.Find(atom))
                item.AddMarker(atom, marker->Text);
            else if (locant != 0)
                item.AddMarker(atom, std::to_string(locant));
        }
        return tree;
    }

    TCandidate Candidate;
    TJustIUPACItem Numbering;
};

namespace {

/// Those of `attachAtom`, and the bond to it, are left out.
std::vector<TChainBond> BondsLeaving(const TMolecule& structure, const TSteroidPosition& position, int attachAtom)
{
    std::vector<TChainBond> bonds;
    for (const int atom : position.Atoms())
        for (const TNeighbourEntry& bond : structure.Atom(atom).Bonds())
            if (atom != attachAtom && bond.Atom != attachAtom && !position.Maps(bond.Atom))
                bonds.push_back({atom, molecule::BondOrderOfCode(bond.Bond), bond.Atom});
    return bonds;
}

/// An oxygen without a number is located by the atom that carries it: O3.
TMarkedLocant ParentLocant(const TMolecule& structure, const TSteroidPosition& position,
                           const TJustIUPACItem& numbering, int atom)
{
    TMarkedLocant locant = numbering.MarkedLocantOfAtom(atom);
    if (!locant.IsEmpty() || structure.AtomSymbol(atom) != "O" || structure.IsRingAtom(atom))
        return locant;
    const auto bonds = structure.Atom(atom).Bonds();
    const auto bearer =
        std::ranges::find_if(bonds, [&](const TNeighbourEntry& bond) { return position.Maps(bond.Atom); });
    locant.SetPosition(numbering.MarkedLocantOfAtom(bearer->Atom));
    locant.SetMark(LocantMark::Oxygen);
    return locant;
}

/// The ester words of a diacid need no locants when they are alike, and what is no peptide link is a prefix.
void SettleResidueChildren(TCombineItem& tree, bool diacidParent)
{
    const TCombineKind ester = IsCASMode() ? TCombineKind::Ester : TCombineKind::SeparateWord;
    for (TCombineItem& child : tree.Children)
        if (diacidParent && child.Kind == ester && child.Multiplicity > 1)
            for (TMarkedLocant& locant : child.Locants)
                locant.Clear();
    for (TCombineItem& acyl : tree.Children.TakeKind(TCombineKind::PendingPrefix)) {
        acyl.SetKind(TCombineKind::Prefix);
        tree.AddChild(std::move(acyl));
    }
}

} // namespace

void TLastMolecule::AddNaturalProductName(const TSteroidPosition& position, int code, TIUPACItemCollection& names)
{
    TJustIUPACItem item;
    if (IsAminoAcidEntry(*position.Entry) ? NameAminoAcid(0, item, position) : NameSteroidParent(position, item, code))
        CompleteName(std::move(item), names);
}

std::optional<TLastMolecule::TNumberedParent> TLastMolecule::BestNumbering(const TSteroidPosition& position,
                                                                           const TJustIUPACItem& item,
                                                                           const TAttachToNumbering& attach)
{
    std::optional<TNumberedParent> best;
    const std::vector<TJustIUPACItem> numberings = ParentNameItems(position);
    const int count = static_cast<int>(numberings.size());
    for (int index = 0; index < count; ++index) {
        const TJustIUPACItem& numbering = numberings[index];
        TCandidate candidate(item);
        if (!MayTryCandidate(Msg::LowestAlphanumericalOrder, index, count) || !attach(numbering, candidate))
            return std::nullopt;
        candidate.ExportNames();
        AddParentStereoNames(*this, position, numbering, candidate.Stereo);

        const int byBonds = best && candidate.Suffixes.SameNames(best->Candidate.Suffixes)
                                ? CompareParentNumberings(*this, position, numbering, best->Numbering)
                                : 0;
        if (!best || byBonds < 0 || (byBonds == 0 && candidate.IsPreferredTo(best->Candidate)))
            best = TNumberedParent{std::move(candidate), numbering};
        if (index == 0 && !NumberingMatters(position, numberings))
            break;
    }
    return best;
}

bool TLastMolecule::NumberingMatters(const TSteroidPosition& position, std::span<const TJustIUPACItem> numberings) const
{
    const auto isPlain = [&](int atom) {
        const TAtom& tableAtom = position.Entry->Atom(position.Map[atom]);
        return AtomMark(atom, DescriptorMark) == Descriptor::None && HydrogenCount(atom) == tableAtom.HCount;
    };
    return position.Entry->ParentName == "cystine" || std::ranges::any_of(position.Atoms(), [&](int atom) {
               return !isPlain(atom) && std::ranges::any_of(numberings, [&](const TJustIUPACItem& numbering) {
                   return !numbering.MarkedLocantOfAtom(atom).Equals(numberings.front().MarkedLocantOfAtom(atom));
               });
           });
}

std::optional<TLastMolecule::TNumberedParent>
TLastMolecule::NameSteroid(const TSteroidPosition& position, const TJustIUPACItem& item, int attachAtom, int code)
{
    const TMarkScope descriptors(*this, DescriptorMark);
    ArrangeParentBenzeneRings(*this, position);
    PerceiveParentStereo(*this, position);
    const bool asParent = attachAtom == 0;
    const bool ownCarbon = asParent && position.Side == TAttachmentSide::Carbon;

    std::optional<TNumberedParent> best =
        BestNumbering(position, item, [&](const TJustIUPACItem& numbering, TCandidate& candidate) {
            TAtomSet hasSuffix = NewAtomSet();
            for (const auto [atom, order, first] : BondsLeaving(*this, position, attachAtom)) {
                TGetPartNameParameters request{
                    .AttachAtom = atom, .FirstAtom = first, .GroupSearchFlag = ownCarbon, .OxideAllowed = asParent};
                if (!NamePart(request, candidate.Item))
                    return false;
                const TPrincipalOptions options{.Single = ownCarbon,
                                                .AsSuffix = asParent && request.FormThreeFound,
                                                .DropIfSuffix = position.AttachedGroups.size() == 1,
                                                .Code = code};
                bool taken = hasSuffix[atom];
                AttachPrincipalPrefix(candidate.Item, options, taken, candidate.Tree,
                                      ParentLocant(*this, position, numbering, atom));
                hasSuffix[atom] = taken;
            }
            if (IsCASMode())
                AddHydroDehydroItems(*this, position, numbering, candidate.Tree);
            return true;
        });
    if (best) {
        FinishParentName(*this, position, best->Numbering);
        best->Candidate.Tree.AddRule("Section F", 11650);
    }
    return best;
}

bool TLastMolecule::NameSteroidParent(const TSteroidPosition& position, TJustIUPACItem& item, int code)
{
    const TChainSuffixScope suffixWords(*this, code, position.Side == TAttachmentSide::Carbon);
    ActivateGroupSet(ParentPrefixGroups(position));
    std::optional<TNumberedParent> best = NameSteroid(position, item, 0, code);
    if (!best)
        return false;
    TCombineItem& parent = best->MoveInto(item, position, best->Numbering.ComponentText);
    parent.JoinSuffix({});
    parent.AddRule("E-4.11", 11535);
    return true;
}

bool TLastMolecule::NameSteroidSubstituent(const TSteroidPosition& position, const TGetPartNameParameters& request,
                                           TJustIUPACItem& item)
{
    static constexpr const char* Endings[] = {"yl", "ylidene", "ylidyne"};
    std::optional<TNumberedParent> best = NameSteroid(position, item, request.AttachAtom, NoSuffix);
    if (!best)
        return false;
    std::string name = best->Numbering.ComponentText;
    if (name.ends_with('e'))
        name.pop_back();
    if (const std::string locant = best->Numbering.MarkedLocantOfAtom(request.FirstAtom).Text(); !locant.empty())
        name += '-' + locant + '-';
    best->MoveInto(item, position, name + Endings[BondOrder(request.AttachAtom, request.FirstAtom) - 1]);
    return true;
}

bool TLastMolecule::NameAminoAcid(int attachAtom, TJustIUPACItem& item, const TSteroidPosition& residue)
{
    const bool asParent = attachAtom == 0;
    if (asParent)
        ActivateGroupSet(ParentPrefixGroups(residue));
    const TMarkScope descriptors(*this, DescriptorMark);
    const std::string series = ResidueConfigurationPrefix(*this, residue);
    if (!series.empty())
        ClearImpliedResidueDescriptors(*this, residue);

    const int aminoCount = CountFreeAminoNitrogens(*this, residue);
    std::optional<TNumberedParent> best =
        BestNumbering(residue, item, [&](const TJustIUPACItem& numbering, TCandidate& candidate) {
            const TMarkedLocants locants = ResidueLocants(*this, AminoAcidPositions, residue, numbering, attachAtom);
            for (const auto [atom, order, first] : BondsLeaving(*this, residue, attachAtom)) {
                TGetPartNameParameters request{.AttachAtom = atom, .FirstAtom = first, .OxideAllowed = true};
                if (!NamePart(request, candidate.Item))
                    return false;
                AttachNitrogenLocantPrefix(aminoCount, *locants.LocantOfAtom(atom),
                                           asParent && IsResidueOxygen(*this, residue, atom), candidate.Tree,
                                           candidate.Item);
            }
            return true;
        });
    if (!best)
        return false;

    TCombineItem& tree = best->MoveInto(item, residue, series + ResidueName(*this, residue, attachAtom));
    tree.AddRule("C-4.2", 2575);
    if (asParent)
        tree.SetKind(TCombineKind::WholeParent);
    else if (AtomInOtherResidue(AminoAcidPositions, residue, attachAtom))
        tree.SetKind(TCombineKind::PendingPrefix);
    SettleResidueChildren(tree, asParent && residue.HasTwoGenericAtoms());
    return true;
}

bool TLastMolecule::NameNaturalSubstituent(const TGetPartNameParameters& request, TJustIUPACItem& item)
{
    if (const TSteroidPosition* position = OwnerOf(NaturalProductPositions, request.FirstAtom))
        return NameSteroidSubstituent(*position, request, item);
    const TSteroidPosition* residue = OwnerOf(AminoAcidPositions, request.FirstAtom);
    if (!residue)
        return NameCarbohydrateSubstituent(request, item);
    if (!IsGenericAtomOf(*residue, request.AttachAtom) ||
        !IsValidResidueForm(*this, *residue, request.AttachAtom, false))
        return Refuse(Msg::AminoAcidDerivative);
    return NameAminoAcid(request.AttachAtom, item, *residue);
}

} // namespace qor::naming
