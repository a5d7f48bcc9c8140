#include "naming/prefixes/SugarPrefixes.h"

#include "naming/tables/Replacements.h"

namespace qor::naming {

using enum TCombineKind;

namespace {

bool HasChalcogenMark(const TMarkedLocant& locant)
{
    return locant.Mark >= LocantMark::InnerTellurium && locant.Mark <= LocantMark::InnerOxygen;
}

/// "-(1->4)", with the arrow of the symbol font.
std::string LinkText(int from, int to)
{
    return "-(" + std::to_string(from) + "${\xAE}" + std::to_string(to) + ')';
}

TCombineItem Modification(const char* name, std::initializer_list<TRule> rules)
{
    TCombineItem item(name);
    for (const TRule& rule : rules)
        item.Rules.Add(rule);
    return item;
}

void AddIfUsed(TCombineItem item, TCombineItem& parent)
{
    if (item.Multiplicity > 0)
        parent.AddChild(std::move(item));
}

} // namespace

void AttachGlycosylPrefix(int atom, const TSugarParentPresentation& unit, const TGlycosylOptions& options,
                          TCombineItem& parent, TJustIUPACItem& item)
{
    if (!item.Combination)
        return;
    TCombineItem prefix = item.TakeCombination();
    prefix.ApplyPrefixContractions();
    TMarkedLocant locant = unit.LocantOf(atom);
    if (options.Aglycone) {
        prefix.SetKind(SeparateWord);
        locant = {.Number = unit.HasTwoHemiacetalCarbons() ? locant.Number : 0, .Atom = atom};
    } else if (options.OnParent && options.EsterOxygen) {
        prefix.SetKind(IsCASMode() ? Ester : SeparateWord);
        if (unit.CountKind(TChainAtomKind::Carboxyl) == 1)
            locant.Number = 0;
    } else if (options.LinkPosition > 0) {
        prefix.SetKind(LinkPrefix);
        prefix.Name += LinkText(options.LinkPosition, locant.Number);
        locant = {.Atom = atom};
    } else if (IsCASMode() && options.OnParent && HasChalcogenMark(locant) &&
               prefix.ApplyFirstPattern(ReplKind::FirstSpecialEster)) {
        prefix.SetKind(SpecialEster);
        locant.SetMark(LocantMark::None);
    }
    prefix.AddLocant(locant);
    parent.AddChild(std::move(prefix), TInsertMode::ElementLocantOrder);
}

void AttachSugarLocants(std::span<const int> oxygens, TCombineItem& parent, TJustIUPACItem& item,
                        const TSugarParentPresentation& unit)
{
    if (!item.Combination)
        return;
    TCombineItem prefix = item.TakeCombination();
    prefix.ApplyPrefixContractions();
    for (const int oxygen : oxygens)
        prefix.AddLocant(unit.LocantOf(oxygen));
    prefix.Multiplicity = 1;
    parent.AddChild(std::move(prefix));
}

void AddSugarModifications(const TSugarParentPresentation& unit, TCombineItem& parent)
{
    TCombineItem deoxy = Modification("deoxy", {{"Carb-13.3", 30975}, {"Carb-1.6", 30615}});
    TCombineItem anhydro = Modification("anhydro", {{"Carb-26", 31225}});
    for (const TChainAtomPresentation& carbon : unit.ChainAtoms) {
        if (carbon.Is(TChainAtomKind::Deoxy)) {
            deoxy.AddLocant(carbon.PlainLocant());
        } else if (carbon.Is(TChainAtomKind::Anhydro)) {
            anhydro.Locants.PushLast(carbon.PlainLocant());
            anhydro.Locants.PushLast(unit.ChainAtoms[carbon.RingPartner - 1].PlainLocant());
            ++anhydro.Multiplicity;
        }
    }
    AddIfUsed(std::move(deoxy), parent);
    AddIfUsed(std::move(anhydro), parent);

    for (std::size_t index = 0; index < OxygenAnalogues.size(); ++index) {
        TCombineItem analogue = Modification(OxygenAnaloguePrefixes[index], {{"Carb-15", 31005}});
        for (const TChainAtomPresentation& carbon : unit.ChainAtoms)
            for (int count = carbon.AnalogueCounts[index]; count > 0; --count)
                analogue.AddLocant(carbon.PlainLocant());
        AddIfUsed(std::move(analogue), parent);
    }
}

void ClearSugarGroupLocants(const TSugarParentPresentation& unit, TCombineItem& parent)
{
    int free = unit.HydroxyBalance();
    for (const TCombineItem& child : parent.Children)
        if (child.Kind == SeparateWord ||
            (child.Kind == Prefix && !child.Locants.IsEmpty() && HasChalcogenMark(child.Locants[0])))
            free -= child.Locants.Count();
    for (TCombineItem& child : parent.Children)
        if (free > 0 && child.Kind == SpecialEster && child.Multiplicity >= free)
            for (TMarkedLocant& locant : child.Locants)
                locant.Clear();
}

} // namespace qor::naming
