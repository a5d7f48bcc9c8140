#include "naming/assembly/NameWriter.h"
#include "naming/components/LastMolecule.h"
#include "naming/natural/ParentStereo.h"
#include "naming/prefixes/SugarPrefixes.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"
#include "naming/sugars/SugarNames.h"

namespace qor::naming {

namespace {

TCombineItem& FinishCarbohydrate(const TSugarParentPresentation& unit, const std::string& name, TCandidate& candidate,
                                 TJustIUPACItem& item)
{
    TCombineItem& tree = candidate.MoveInto(item);
    tree.SetName(DescriptorPrefixText(candidate.Stereo, name));
    for (const int atom : unit.Atoms())
        tree.AddAtom(atom);
    for (const TChainAtomPresentation& carbon : unit.ChainAtoms) {
        item.AtomLocants[carbon.Atom] = carbon.Position;
        item.AddMarker(carbon.Atom, std::to_string(carbon.Position));
    }
    for (const TRule& rule : unit.Rules)
        tree.Rules.Add(rule);
    return tree;
}

/// Makes "glucopyranosyloxy" of "glucopyranosyl".
void WrapInLink(const TAtom& link, TJustIUPACItem& item)
{
    const auto analogue = std::ranges::find(OxygenAnalogues, link.Element);
    TCombineItem prefix(analogue == OxygenAnalogues.end() ? "oxy"
                                                          : OxygenAnaloguePrefixes[analogue - OxygenAnalogues.begin()]);
    prefix.AddAtom(link.Number);
    prefix.AddRule("Carb-15", 31005);
    item.Combination->AddLocant({});
    prefix.AddChild(item.TakeCombination());
    item.Combination = std::move(prefix);
}

} // namespace

void TLastMolecule::AddCarbohydrateName(TIUPACItemCollection& names)
{
    const TSortedSugarCollection units = BuildSortedSugars(*this, CarbohydrateParents);
    if (units.empty())
        ErrorInfo.SetMessage(Msg::CarbohydrateDerivative);
    else if (TJustIUPACItem item; NameCarbohydrateParent(units, item))
        CompleteName(std::move(item), names);
}

bool TLastMolecule::NameCarbohydrateParent(const TSortedSugarCollection& units, TJustIUPACItem& item)
{
    ActivateGroupSet(GroupsOutsideSugars());
    std::optional<TCandidate> best;
    const TSugarParentPresentation* bestUnit = nullptr;
    for (const TSugarParentPresentation* unit : units) {
        if (best && SugarPrecedes(*this, *bestUnit, *unit))
            break;
        TCandidate candidate(item);
        if (!AttachToSugar(*unit, 0, candidate)) {
            if (ErrorInfo.MessageId() == Msg::CarbohydrateDerivative)
                continue;
            return false;
        }
        if (!best || candidate.IsPreferredTo(*best)) {
            best = std::move(candidate);
            bestUnit = unit;
        }
    }
    if (best)
        FinishCarbohydrate(*bestUnit, bestUnit->Name, *best, item).SetKind(TCombineKind::WholeParent);
    return best.has_value();
}

bool TLastMolecule::NameCarbohydrateSubstituent(const TGetPartNameParameters& request, TJustIUPACItem& item)
{
    const TSugarParentPresentation* linked =
        LinkedSugarAt(*this, CarbohydrateParents, request.AttachAtom, request.FirstAtom, request.SugarLink);
    if (!linked || HasTwoGlycosidicCarbons(*this, *linked))
        return Refuse(Msg::CarbohydrateDerivative);

    const int link = request.SugarLink ? request.AttachAtom : request.FirstAtom;
    TSugarParentPresentation unit = *linked;
    UncountChalcogenLink(*this, link, unit);
    TCandidate candidate(item);
    if (!AttachToSugar(unit, link, candidate))
        return false;
    FinishCarbohydrate(unit, GlycosylName(unit.Name), candidate, item);
    if (!request.SugarLink)
        WrapInLink(Atom(link), item);
    return true;
}

bool TLastMolecule::AttachToSugar(const TSugarParentPresentation& unit, int linkAtom, TCandidate& candidate)
{
    const std::vector<int> acetal = RingCarbonsOutsideChain(*this, unit);
    std::vector<int> bridged;
    for (const int atom : unit.Atoms())
        for (const TNeighbourEntry& bond : Atom(atom).Bonds()) {
            if (atom == linkAtom || unit.Has(bond.Atom))
                continue;
            if (std::ranges::count(acetal, bond.Atom) > 0)
                bridged.push_back(atom);
            else if (!AttachSugarSubstituent(unit, atom, bond.Atom, linkAtom == 0, candidate))
                return false;
        }
    if (!bridged.empty()) {
        if (!NameAcetalChain(bridged[0], bridged[1], candidate.Item, acetal.front(),
                             bridged.size() > 2 ? bridged[2] : 0))
            return false;
        AttachSugarLocants(bridged, candidate.Tree, candidate.Item, unit);
    }
    AddSugarModifications(unit, candidate.Tree);
    if (IsCASMode() && linkAtom == 0 && !EsterNitrogenLeft(candidate.Tree.Children))
        ClearSugarGroupLocants(unit, candidate.Tree);
    candidate.ExportNames();
    AddSugarStereoNames(*this, unit, candidate.Stereo);
    return true;
}

bool TLastMolecule::AttachSugarSubstituent(const TSugarParentPresentation& unit, int atom, int first, bool onParent,
                                           TCandidate& candidate)
{
    TGetPartNameParameters request{.AttachAtom = atom, .FirstAtom = first, .OxideAllowed = true, .SugarLink = true};
    if (!NamePart(request, candidate.Item))
        return false;
    const TSugarParentPresentation* linked = LinkedSugarAt(*this, CarbohydrateParents, atom, first, true);
    const bool arrow = linked && (IsBranchedSugarLink(*this, CarbohydrateParents, *linked) ||
                                  IsBranchedSugarLink(*this, CarbohydrateParents, unit));
    const TGlycosylOptions options{.LinkPosition = arrow ? linked->LocantOf(atom).Number : 0,
                                   .OnParent = onParent,
                                   .EsterOxygen = IsEsterOxygen(*this, atom, unit),
                                   .Aglycone = IsGlycosidicOxygen(*this, atom, unit)};
    AttachGlycosylPrefix(atom, unit, options, candidate.Tree, candidate.Item);
    return true;
}

} // namespace qor::naming
