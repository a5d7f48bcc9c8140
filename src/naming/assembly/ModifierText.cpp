#include "naming/assembly/NameWriter.h"

#include "naming/assembly/AssemblyState.h"
#include "naming/state/Preferences.h"
#include "naming/tables/Replacements.h"

#include <charconv>

namespace qor::naming {

using enum TCombineKind;

namespace {

bool SeparateWordsNeedLocants(const TCombineItem& suffix)
{
    if (suffix.Children.Count() != 1)
        return suffix.Children.Count() > 1;
    const TCombineItem& word = suffix.Children[0];
    return (word.Kind == SeparateWord || word.Kind == Ester) &&
           std::ranges::any_of(word.Locants,
                               [](const TMarkedLocant& locant) { return locant.Mark != LocantMark::None; });
}

/// The modifier of a sole principal group takes its locant, to be told from one of a prefix.
void LocateModifier(const TCombineItem& item, const TCombineItem& suffix, TCombineItem& modifier)
{
    if (suffix.Multiplicity != 1 || suffix.Locants.Count() != 1)
        return;
    for (TMarkedLocant& locant : modifier.Locants) {
        if (locant.IsEmpty())
            locant.SetPosition(suffix.Locants[0]);
        if (locant.IsEmpty() && item.Name == "benzene")
            locant.Number = 1;
    }
}

bool ModifiersNeedLocants(const TCombineItem& item, TCombineItem& suffix)
{
    int modifiers = 0;
    int modifiedGroups = 0;
    bool allEsters = true;
    bool ambiguous = false;
    for (TCombineItem& child : suffix.Children) {
        if (!IsModifierKind(child.Kind))
            continue;
        ++modifiers;
        modifiedGroups += child.Multiplicity;
        allEsters = allEsters && child.Kind == Ester;
        if (item.IsAcidModifierCase(child.Kind)) {
            ambiguous = true;
            LocateModifier(item, suffix, child);
        }
    }
    if (modifiers == 0)
        return false;
    return ambiguous || SeparateWordsNeedLocants(suffix) ||
           (modifiers == 1 ? modifiedGroups < suffix.Multiplicity : !allEsters);
}

bool SpecialEstersUnlocated(const TCombineItems& list)
{
    return std::ranges::all_of(list, [](const TCombineItem& item) {
        return item.Kind != SpecialEster || std::ranges::all_of(item.Locants, &TMarkedLocant::IsEmpty);
    });
}

int NitrogensOfEster(TCombineItem& ester)
{
    int count = 0;
    for (const TReplItem& entry : ReplacementEntries(ReplKind::SecondSpecialEster)) {
        if (ester.MatchParentPattern(entry.From, {.ClearAfter = true, .CompareWithName = true})) {
            std::from_chars(entry.To.data(), entry.To.data() + entry.To.size(), count);
            break;
        }
    }
    return count * ester.Multiplicity;
}

} // namespace

bool EsterNitrogenLeft(TCombineItems& list)
{
    int left = AssemblyState.ComponentNitrogenCount;
    for (TCombineItem& item : list) {
        if (left > 0 && item.Kind == SpecialEster)
            left -= NitrogensOfEster(item);
    }
    return left > 0;
}

void AppendModifiers(TCombineItems& list, TTextBuffer& out, bool showLocants)
{
    for (const TCombineKind kind : {Ester, SpecialEster, Hydrazide, Hydrazone, Oxime, ModifierWord}) {
        if (!IsModifierKind(kind) || !list.FindKind(kind))
            continue;
        if (!out.IsEmpty())
            out.AppendText(IsCASMode() ? ", " : " ");
        KindListText(list, out, kind, showLocants);
        if (kind == Ester)
            out.AppendText(" ester");
        if (kind == SpecialEster && (!showLocants || SpecialEstersUnlocated(list)) && EsterNitrogenLeft(list))
            out.AppendText(" (ester)");
    }
}

void ModifierText(TCombineItem& item, TTextBuffer& out, TCombineKind kind)
{
    TCombineItem* suffix = item.SuffixItem.get();
    if (!suffix)
        return;
    if (kind == SeparateWord)
        KindListText(suffix->Children, out, kind, SeparateWordsNeedLocants(*suffix));
    else
        AppendModifiers(suffix->Children, out, ModifiersNeedLocants(item, *suffix));
}

} // namespace qor::naming
