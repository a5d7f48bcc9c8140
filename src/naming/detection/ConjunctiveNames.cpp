// Building the tree of a conjunctive name.

#include "naming/assembly/PartAtoms.h"
#include "naming/components/Candidates.h"
#include "naming/detection/ConjunctiveMolecule.h"
#include "naming/ringnames/RingPrefixes.h"
#include "naming/stereo/Descriptors.h"
#include "naming/text/LocantLists.h"
#include "naming/text/Numerals.h"

#include <algorithm>

namespace qor::naming {
namespace {

/// Behind the stereodescriptors, if there are any.
std::string InSquareBrackets(std::string name)
{
    return name.insert(name.find('>') + 1, 1, '[') + ']';
}

std::string DescriptorMarkup(std::string_view word)
{
    static constexpr const char* Letters[] = {"", "%{S}", "%{R}", "%{E}", "%{Z}"};
    const int code = DescriptorCode(word);
    return code <= Descriptor::Z ? Letters[code] : "";
}

} // namespace

TGroupSet TConjunctiveMolecule::PrefixGroups(const TConjunctiveParent& parent, int code, bool carbonFlag) const
{
    TGroupSet groups;
    if (code < GroupCode::FirstPrincipal)
        return groups;
    const auto startsChain = [&](const TFunctionalGroup& group) {
        return std::ranges::any_of(parent.ChainComponents, [&](const TAcyclicComponent& component) {
            return (carbonFlag ? HasGroupCarbonOn : HasRAtomOn)(group, component.Chain.FirstAtom());
        });
    };
    for (const auto& group : DetectedGroups)
        if (group->Kind == TGroupKind::CompulsoryPrefix && !startsChain(*group))
            groups.push_back(group.get());
    for (TFunctionalGroup* group : PrincipalEntries(code))
        if (group->Kind == TGroupKind::Suffix && startsChain(*group))
            groups.push_back(group);
    return groups;
}

void TConjunctiveMolecule::NameConjunctiveChain(TJustIUPACItem& item, int uncitedBonds,
                                                const TAcyclicComponent& component)
{
    if (!item.Combination)
        return;
    TCombineItem& chain = *item.Combination;
    chain.SetName(CitedParentName(NumeralName(component.Chain.Count(), false)));
    chain.JoinSuffix({.HideSuffixLocants = uncitedBonds == 1});
    for (int index = uncitedBonds; index < component.Chain.Count(); ++index) {
        const int atom = component.Chain.Bonds[index].From;
        chain.AddAtom(atom);
        item.AtomLocants.at(atom) = index + 1;
        item.AddMarker(atom, GreekMarkText(ConjunctiveMark(index, uncitedBonds == 1)));
    }
}

void TConjunctiveMolecule::NameConjunctiveRing(TIUPACItem& variant, TJustIUPACItem& item,
                                               const TConjunctiveParent& parent) const
{
    if (!item.Combination)
        return;
    TCombineItem& tree = *item.Combination;
    const std::string& name = variant.ComponentText;
    tree.SetName(CitedParentName(parent.RingPart->IsRingAssemblyKind() ? InSquareBrackets(name) : name));
    tree.JoinConjunctiveParent(AddedHydrogenText(variant.SecondStereoList));

    variant.NumbersToMarkers();
    for (int position = 1; const int atom = NthPositionOf(PartOfAtom, parent.Part, position); ++position) {
        tree.AddAtom(atom);
        item.AtomLocants.at(atom) = variant.AtomLocants.at(position);
        if (!variant.Markers.Find(position))
            item.AddMarker(atom, std::to_string(variant.AtomLocants[position]));
    }
    for (TCombineItem& child : tree.Children)
        if (child.Name == "hydro" || child.Name == "dehydro")
            child.Atoms = tree.Atoms;
    item.AddMarkersRenumbered(PartOfAtom, parent.Part, variant.Markers);
}

void TConjunctiveMolecule::AddConjunctiveSubstituent(const TJustIUPACItem& numbering, int position, bool isChain,
                                                     TCombineItem& conjunctive, TJustIUPACItem& item, bool withLocant)
{
    if (!item.Combination)
        return;
    TCombineItem part = item.TakeCombination();
    part.AddLocant(withLocant ? numbering.MarkedLocantOfAtom(position) : TMarkedLocant());
    if (isChain) {
        part.SetKind(TCombineKind::ConjunctiveChain);
        conjunctive.AddConjunctiveComponent(std::move(part));
    } else {
        part.ApplyPrefixContractions();
        conjunctive.AddChild(std::move(part));
    }
}

void TConjunctiveMolecule::AddChainGroupItem(TJustIUPACItem& item, bool& done, bool isSuffix, int ruleTextNumber,
                                             TCombineItem& conjunctive, int greekMark, const TMarkedLocant& locant)
{
    if (!item.Combination)
        return;
    TCombineItem group = item.TakeCombination();
    if (!isSuffix) {
        TMarkedLocant greek = locant;
        greek.SetMark(greekMark);
        group.AddLocant(greek);
        group.ApplyPrefixContractions();
        conjunctive.AddChild(std::move(group));
    } else if (done) {
        item.RemoveDuplicateMarkers();
    } else {
        group.AddLocant(locant);
        conjunctive.BuildSuffixItem(std::move(group), ruleTextNumber, false);
        conjunctive.SuffixItem->Locants[0].Clear();
        done = true;
    }
}

void TConjunctiveMolecule::ConjunctiveStereoNames(const TConjunctiveParent& parent, const TIUPACItem& numbering,
                                                  TComponentNames& names) const
{
    AddRingStereoComponents(*parent.RingPart, names, numbering);
    const bool single = parent.ChainComponents.size() == 1;
    for (const auto& [position, chain] : parent.ChainComponents) {
        TMarkedLocant locant = single ? TMarkedLocant() : numbering.MarkedLocantOfAtom(position);
        for (int index = 0; index < chain.Count(); ++index) {
            locant.SetMark(ConjunctiveMark(index, parent.CarbonFlag()));
            if (const int mark = AtomMark(chain.Bonds[index].From, DescriptorMark); IsChiralityDescriptor(mark))
                names.Add(DescriptorWord(mark), locant);
        }
    }
}

void TConjunctiveMolecule::AddStereoPrefix(const TComponentNames& names, TJustIUPACItem& item)
{
    std::vector<std::pair<TMarkedLocant, std::string>> descriptors;
    for (int index = 0; index < names.Count(); ++index)
        for (const TMarkedLocant& locant : names[index].Locants)
            descriptors.emplace_back(locant, DescriptorMarkup(names[index].Name));
    std::ranges::stable_sort(descriptors, [](const auto& a, const auto& b) { return a.first.IsLower(b.first); });

    std::string list;
    for (const auto& [locant, markup] : descriptors)
        list += (list.empty() ? "" : ",") + locant.Text() + markup;
    if (!list.empty())
        item.SetComponentText("<(" + list + ")>" + item.ComponentText);
}

void TConjunctiveMolecule::KeepFirstNames(TIUPACItemCollection& results)
{
    if (results.IsEmpty())
        return;
    const std::string first = std::ranges::min_element(results, {}, &TIUPACItem::Name)->Name;
    results.RemoveIf([&](const TIUPACItem& item) { return item.Name != first; });
}

} // namespace qor::naming
