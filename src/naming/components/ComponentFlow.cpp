#include "naming/components/LastMolecule.h"

#include "naming/assembly/AssemblyState.h"
#include "naming/assembly/TextBuffer.h"
#include "naming/atoms/Composition.h"
#include "naming/atoms/ElementList.h"
#include "naming/atoms/Valence.h"
#include "naming/ringnames/PolyCycleMolecule.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"
#include "naming/state/Progress.h"
#include "naming/stereo/Descriptors.h"
#include "naming/tables/RefusedTable.h"
#include "naming/tables/Replacements.h"

namespace qor::naming {

namespace {

constexpr int MaxChargeSum = 255;

bool IsAllowedRingElement(TElementCode element)
{
    return IsAnyOf(element, {"C", "O", "N", "S", "P", "As", "Sb", "Bi", "Se", "Te", "B", "Si", "Pb", "Ge", "Sn", "Hg"});
}

/// The message that refuses a ring atom, or 0.
int RingAtomRefusal(const TAtom& atom)
{
    if (!IsAllowedRingElement(atom.Element))
        return Msg::UnsupportedRingAtom;
    if (atom.Charge == 0)
        return 0;
    if (atom.Element == "C")
        return Msg::ChargedCarbon;
    return IsOniumAtom(atom) ? 0 : Msg::ChargedRingAtom;
}

bool HasCoordinatingBond(const TAtom& atom)
{
    return std::ranges::any_of(atom.Bonds(), molecule::IsCoordinatingBondKind, &TNeighbourEntry::Bond);
}

void RecordPrincipalGroup(const TParentDecision& decision, int code)
{
    const bool principal = code > GroupCode::FirstPrincipal;
    LastGroupCode = principal ? code : 0;
    if (!principal)
        LastGroupCount = 0;
    else if (decision.ChainParent())
        LastGroupCount = decision.ChainCount;
    else if (decision.RingParent())
        LastGroupCount = decision.RingCount;
    else
        LastGroupCount = decision.ClassName ? 1 : 0;
}

} // namespace

TIUPACItemCollection TLastMolecule::NameComponent(bool& stopped, bool removeDuplicates)
{
    stopped = false;
    ErrorInfo.Clear();
    NamingCancelFlag = false;
    ClearAtomMarks(TakenMark);
    if (!LoadReplacementTables() || !CanName() || (IsCASMode() && IsRefusedStructure(*this)))
        return {};

    const std::vector<int> hydrogens = ListHydrogenAtoms();
    FoldExplicitHydrogens();
    TIUPACItemCollection names = BuildName(removeDuplicates);
    InsertHydrogenAtoms(hydrogens, names);

    stopped = !NamingProgressCallback(0, 0, 0);
    if (!stopped)
        return names;
    ErrorInfo.Clear();
    ErrorInfo.SetMessage(Msg::TerminatedByUser);
    return {};
}

bool TLastMolecule::CanName() const
{
    if (Count() == 0)
        return false;
    if (HasUnsupportedAtom(*this, false))
        return Refuse(Msg::UnsupportedAtom);
    if (std::ranges::any_of(Atoms(), HasCoordinatingBond))
        return Refuse(Msg::CoordinatingBond);
    if (HasDisallowedValence())
        return Refuse(Msg::DisallowedValence);
    if (HasUnsupportedRingAtom())
        return false;
    const TChargeSums charges = SumCharges(*this);
    return std::max(charges.Positive, -charges.Negative) <= MaxChargeSum || Refuse(Msg::TooManyCharges);
}

bool TLastMolecule::HasDisallowedValence() const
{
    return std::ranges::any_of(Atoms(), [](const TAtom& atom) {
        return atom.IsRadical() || !IsAllowedValence(atom.Element, ChargeCorrectedValence(atom, true));
    });
}

bool TLastMolecule::HasUnsupportedRingAtom() const
{
    for (const TAtom& atom : Atoms()) {
        if (const int message = RecordHasRingBond(atom) ? RingAtomRefusal(atom) : 0) {
            ErrorInfo.SetMessage(message);
            return true;
        }
    }
    return false;
}

bool TLastMolecule::AtomsEquivalent(const TAtom& atom, const TAtom& otherAtom, const TMolecule& other) const
{
    return TConjunctiveMolecule::AtomsEquivalent(atom, otherAtom, other) &&
           (!CompareStereoMarks || atom.Marks[DescriptorMark - 1] == otherAtom.Marks[DescriptorMark - 1]);
}

TIUPACItemCollection TLastMolecule::BuildName(bool removeDuplicates)
{
    if (!RunDetection()) {
        ErrorInfo.SetMessage(Msg::UnsupportedFragment);
        return {};
    }
    TParentDecision decision = SelectParent();
    if (!decision.Ok)
        return {};
    if (IsCASMode() && !decision.AminoAcid) {
        AminoAcidPositions.clear();
        RecomputeParentFreeFlags();
    }
    const TSeniorGroup principal = SeniorGroup();
    RecordPrincipalGroup(decision, principal.Code);
    AssemblyState.ComponentNitrogenCount = CountNitrogenAtoms(*this);

    TIUPACItemCollection names;
    if (decision.AminoAcid)
        AddNaturalProductName(AminoAcidPositions.front(), NoSuffix, names);
    if (decision.Carbohydrate)
        AddCarbohydrateName(names);
    if (decision.Position)
        AddNaturalProductName(*decision.Position, principal.Code, names);
    if (IsCASMode() && !decision.MetalCentre && !decision.HasNaturalParent() &&
        !NameConjunctiveParents(decision, names, principal.Code)) {
        ErrorInfo.SetMessage(Msg::MultiplicativeName);
        return {};
    }
    if (decision.RingParent())
        AddRingName(decision, principal, names);
    if (decision.ChainParent())
        AddChainName(decision, principal.Code, names);
    if (decision.ClassName)
        AddClassName(principal, names);

    if (names.IsEmpty())
        ErrorInfo.SetMessage(Msg::UnsupportedFragment);
    if (removeDuplicates)
        names.RemoveDuplicateNames();
    return names;
}

void TLastMolecule::AddRingName(TParentDecision& decision, const TSeniorGroup& principal, TIUPACItemCollection& names)
{
    const bool cationComesFirst =
        HasChargedHeteroAtom(decision.RingPart()->Atoms()) && principal.Code < GroupCode::FirstIonic;
    const bool withSuffix = decision.RingCount > 0 && principal.Kinds.Has(TGroupKind::Suffix) && !cationComesFirst;
    FreeNameCopies(decision.RingList);
    if (TJustIUPACItem item; NameRingParent(decision.RingList, item, withSuffix ? principal.Code : NoSuffix))
        CompleteName(std::move(item), names);
}

void TLastMolecule::AddChainName(TParentDecision& decision, int code, TIUPACItemCollection& names)
{
    const bool withSuffix = decision.Chain()->AcceptsGroupCode(*this, code);
    if (TJustIUPACItem item; NameChainParent(decision.ChainList, item, withSuffix ? code : NoSuffix))
        CompleteName(std::move(item), names);
}

void TLastMolecule::AddClassName(const TSeniorGroup& principal, TIUPACItemCollection& names)
{
    SetClassNameOccurrences(true);
    const bool anhydride = principal.Kinds.Has(TGroupKind::Anhydride);
    if (anhydride && FunctionalClassPart(principal.Code) < 0) {
        if (names.IsEmpty())
            ErrorInfo.SetMessage(Msg::MultiplicativeName);
        return;
    }
    if (TJustIUPACItem item; anhydride ? NameAnhydride(item) : NameFunctionalClass(item, principal.Code))
        CompleteName(std::move(item), names);
    AssemblyState.SingleModifierSwitch = false;
}

void TLastMolecule::CompleteName(TJustIUPACItem item, TIUPACItemCollection& names)
{
    TProtocolItems protocol;
    std::string text = item.Combination->BuildText(&protocol);
    if (!CheckTextFits())
        return;
    item.SetNameWithProtocol(std::move(text), std::move(protocol));
    names.Add(std::move(item));
}

bool TLastMolecule::NamePart(TGetPartNameParameters& request, TJustIUPACItem& item)
{
    request.FormThreeFound = false;
    if (!ChainFlags[request.FirstAtom])
        return NameNaturalSubstituent(request, item);
    return IsRingPart(PartOfAtom[request.FirstAtom]) ? NameRingSubstituent(request, item)
                                                     : NameChainSubstituent(request, item);
}

} // namespace qor::naming
