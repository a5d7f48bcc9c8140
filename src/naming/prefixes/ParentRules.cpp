#include "naming/prefixes/ParentRules.h"

#include "naming/atoms/Composition.h"
#include "naming/chains/Chain.h"
#include "naming/ringnames/PolyCycleMolecule.h"

#include <algorithm>

namespace qor::naming {
namespace {

using TRules = std::vector<TRule>;

bool IsCyclohexatrienyl(std::string_view name)
{
    static constexpr std::string_view Forms[] = {"1,3,5-cyclohexatrienyl", "2,4,6-cyclohexatrienyl",
                                                 "cyclohexa-1,3,5-trienyl", "cyclohexa-2,4,6-trienyl"};
    return std::ranges::count(Forms, name) > 0;
}

TRules WithHydroRule(const TIUPACItem& name, TRules rules)
{
    if (!name.ThirdList.empty())
        rules.push_back({"A-23", 285});
    return rules;
}

TRules HeterocycleParentRules(const TIUPACItem& name, const TPolyCycleMolecule& ring)
{
    if (name.Numbered && name.Monocycle)
        return {{"B-1.1", 740}, {"R-2.3.3", 21070}};
    if (name.Numbered)
        return {{"B-3", 790}, {"R-9.1 (Table 23)", 23180}};
    if (!name.Monocycle)
        return {ring.HasSpiroAtoms() ? TRule{"B-10", 875} : TRule{"B-14", 920}};
    if (ring.Kind == PolycycleKind::HomogeneousVonBaeyer)
        return {{"B-1.1", 740}, {"R-2.3.2", 21060}};
    if (ring.Kind == PolycycleKind::AlternatingVonBaeyer)
        return {{"B-1.1", 740}, {"R-2.3.3.3", 21100}};
    return {{"B-1.1", 740}};
}

TRules CarbocycleParentRules(const TIUPACItem& name, const TPolyCycleMolecule& ring)
{
    if (name.Numbered && name.Monocycle)
        return {{"R-2.3.1", 21035}, {"A-11", 130}, {"A-12", 165}};
    if (name.Numbered)
        return WithHydroRule(name, {{"A-21", 220}, {"A-22", 255}});
    if (IsCyclohexatrienyl(name.ComponentText))
        return {{"A-11.3", 145}};
    if (name.Monocycle)
        return {{"A-11", 130}};
    if (ring.HasSpiroAtoms())
        return {{"A-41", 445}, {"R-2.4.3", 21300}};
    return {{"R-2.4.2", 21265}, ring.RingCount() == 2 ? TRule{"A-31", 345} : TRule{"A-32", 370}};
}

TRules HeterocyclePrefixRules(const TIUPACItem& name, const TPolyCycleMolecule& ring)
{
    if (name.Numbered || name.Monocycle)
        return {{"B-5", 840}};
    return {ring.HasSpiroAtoms() ? TRule{"B-12", 900} : TRule{"B-14", 920}};
}

TRules CarbocyclePrefixRules(const TIUPACItem& name, const TPolyCycleMolecule& ring)
{
    if (name.Numbered && name.Monocycle)
        return {{"R-2.5", 21390}, {"A-11", 130}};
    if (name.Numbered)
        return WithHydroRule(name, {{"R-2.5", 21390}, {"A-24", 310}});
    if (IsCyclohexatrienyl(name.ComponentText))
        return {{"A-11.5", 155}};
    if (name.Monocycle)
        return {{"A-11.2", 140}, {"A-11.4", 150}, {"A-13", 190}};
    return {ring.HasSpiroAtoms() ? TRule{"A-43", 510} : TRule{"A-31.4", 365}};
}

TRules RingRules(const TIUPACItem& name, const TPolyCycleMolecule& ring, bool asParent)
{
    if (ring.IsRingAssemblyKind())
        return {{"A-52", 530}, {"R-2.4.4", 21340}};
    if (HasNonCarbonAtom(ring.Atoms()))
        return asParent ? HeterocycleParentRules(name, ring) : HeterocyclePrefixRules(name, ring);
    return asParent ? CarbocycleParentRules(name, ring) : CarbocyclePrefixRules(name, ring);
}

TRules ChainRules(const TChain& chain, bool includeFirst)
{
    if (chain.IsHomoHeteroChain())
        return {chain.AtomCount(includeFirst) == 1 ? TRule{"R-2.1", 20975} : TRule{"R-2.2.2", 20995}};
    if (chain.IsCarbonChain() && includeFirst)
        return {{"A-1", 10}, {"R-2.2.1", 20985}};
    if (chain.IsCarbonChain())
        return {{"A-1.2", 20}, {"A-2.25", 40}, {"A-3.5", 90}, {"R-2.5", 21390}};
    if (chain.IsReplacementChain())
        return {{"R-2.2.3.1", 21010}, {"R-9.3", 23255}};
    if (chain.IsAlternatingChain())
        return {{"R-2.2.3.2", 21015}};
    return {};
}

} // namespace

void AddRingParentRules(const TIUPACItem& name, const TPolyCycleMolecule& ring, bool asParent, TCombineItem& item)
{
    for (TRule& rule : RingRules(name, ring, asParent))
        item.Rules.Add(std::move(rule));
}

void AddChainParentRules(bool includeFirst, TCombineItem& item, const TChain& chain)
{
    for (TRule& rule : ChainRules(chain, includeFirst))
        item.Rules.Add(std::move(rule));
}

} // namespace qor::naming
