#include "naming/assembly/CombineItem.h"

#include "naming/assembly/Words.h"
#include "naming/state/Preferences.h"
#include "naming/tables/Replacements.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"
#include "naming/text/RetainedNames.h"

#include <utility>

namespace qor::naming {

using enum TCombineKind;

namespace {

// The kinds of replacement that contract prefixes.
constexpr int GeneralContraction = ReplKind::FirstContraction;
constexpr int AllLeavesContraction = 19;
constexpr int AllChildrenContraction = 20;
constexpr int CompulsoryContraction = 21;
constexpr int CarbonylContraction = ReplKind::LastContraction;

/// Locants and multiplier in front of `body`, which is enclosed when it must be set off from them.
std::string LocatedText(const TCombineItem& item, std::string_view body, bool setOff)
{
    std::string text = item.Locants.BuildText(true, item.IsAnhydro());
    if (!text.empty())
        text += '-';
    if (item.Multiplicity > 1)
        text += MultiplyingPrefix(item.Multiplicity);
    return setOff && !text.empty() ? text.append("(").append(body).append(")") : text.append(body);
}

std::string_view TakeField(std::string_view& pattern)
{
    const std::string_view field = pattern.substr(0, pattern.find(':'));
    pattern.remove_prefix(std::min(field.size() + 1, pattern.size()));
    return field;
}

bool ChildEquals(const TCombineItem& child, std::string_view text, TCombineItem::TChildComparison comparison)
{
    switch (comparison) {
    case TCombineItem::TChildComparison::Leaf:
        return child.IsLeafWithText(text);
    case TCombineItem::TChildComparison::ShortText:
        return child.ShortTextEquals(text);
    case TCombineItem::TChildComparison::FullText:
        return child.FullTextEquals(text);
    }
    return false;
}

bool MarkChildren(TCombineItem& item, std::string_view fields, TCombineItem::TChildComparison comparison)
{
    while (!fields.empty()) {
        const std::string_view field = TakeField(fields);
        TCombineItem* found = std::ranges::find_if(item.Children, [&](const TCombineItem& child) {
            return !child.Matched && child.Kind == Prefix && ChildEquals(child, field, comparison);
        });
        if (found == item.Children.end())
            return false;
        found->Matched = true;
    }
    return true;
}

using TApplyPattern = bool (TCombineItem::*)(std::string_view, std::string_view);

bool ApplyFirstEntry(TCombineItem& item, int kind, TApplyPattern apply)
{
    return std::ranges::any_of(ReplacementEntries(kind),
                               [&](const TReplItem& entry) { return (item.*apply)(entry.From, entry.To); });
}

const TReplItem* MatchFirstParentEntry(TCombineItem& item, int kind, TCombineItem::TChildComparison comparison)
{
    for (const TReplItem& entry : ReplacementEntries(kind)) {
        if (item.MatchParentPattern(entry.From, {.Comparison = comparison}))
            return &entry;
    }
    return nullptr;
}

void ContractAcyl(TCombineItem& item)
{
    TCombineItem* ending = std::ranges::find_if(item.Children, [](const TCombineItem& child) {
        return IsOneOf(child.Name, {"oyl", "thioyl", "selenoyl", "telluroyl", "imidoyl", "hydrazonoyl"});
    });
    if (ending == item.Children.end())
        return;
    // A name that cannot take the ending must not swallow it: that would name another compound.
    std::string acyl = AcylName(item.Name, ending->Name);
    if (acyl == item.Name)
        return;
    item.SetName(std::move(acyl));
    item.RemoveChild(static_cast<int>(ending - item.Children.begin()), TRemovalMode::KeepAtomsAndChildren);
}

int MarkOfLinkingPrefix(std::string_view name)
{
    if (name == "amino")
        return LocantMark::Nitrogen;
    if (name == "oxy")
        return LocantMark::Oxygen;
    return name == "thio" ? LocantMark::Sulfur : LocantMark::None;
}

void RepeatAtEach(TCombineItem& prefix, const TMarkedLocants& places)
{
    const int count = std::exchange(prefix.Multiplicity, 0);
    prefix.Locants.RemoveAll();
    for (const TMarkedLocant& place : places) {
        for (int copy = 0; copy < count; ++copy)
            prefix.AddLocant(place);
    }
}

/// The methyl of a methylamino that a retained name swallows becomes N-methyl, or N2-methyl among several.
void SetElementLocants(TCombineItem& item)
{
    for (TCombineItem& link : item.Children) {
        const int mark = MarkOfLinkingPrefix(link.Name);
        if (!link.Matched || mark == LocantMark::None)
            continue;
        const bool shared = std::ranges::any_of(item.Children, [&](const TCombineItem& other) {
            return &other != &link && other.Matched && other.Name == link.Name;
        });
        for (TCombineItem& prefix : link.Children) {
            if (!prefix.Locants.IsEmpty() && (shared || link.Multiplicity > 1))
                RepeatAtEach(prefix, link.Locants);
            for (TMarkedLocant& locant : prefix.Locants)
                locant.SetMark(mark);
        }
    }
}

} // namespace

std::string TCombineItem::ShortText() const
{
    return LocatedText(*this, Name, StartsWithLocantOrMark(Name));
}

bool TCombineItem::FullTextEquals(std::string_view text) const
{
    const std::string body = ItemText();
    return LocatedText(*this, body, StartsWithLocantOrMark(body) || !HasNoChildren()) == text;
}

bool TCombineItem::MatchPattern(std::string_view pattern, bool leafOnly, bool requireAll)
{
    return MatchParentPattern(pattern, {.Comparison = leafOnly ? TChildComparison::Leaf : TChildComparison::ShortText,
                                        .CompareWithName = true,
                                        .RequireAll = requireAll});
}

bool TCombineItem::MatchParentPattern(std::string_view pattern, const TMatchOptions& options)
{
    ClearMatched();
    const std::string& own = options.CompareWithName ? Name : ParentText;
    if (own.empty() || TakeField(pattern) != own)
        return false;
    const bool matches =
        MarkChildren(*this, pattern, options.Comparison) && (!options.RequireAll || AllChildrenMatched());
    if (!matches || options.ClearAfter)
        ClearMatched();
    return matches;
}

void TCombineItem::ReplaceMatched(std::string_view replacement, TRemovalMode mode)
{
    RemoveMatchedChildren(mode);
    if (!replacement.empty())
        Name = replacement;
}

bool TCombineItem::ApplyPattern(std::string_view pattern, std::string_view replacement)
{
    if (!MatchPattern(pattern))
        return false;
    ReplaceMatched(replacement, TRemovalMode::KeepAtomsAndChildren);
    return true;
}

bool TCombineItem::ApplyPatternAll(std::string_view pattern, std::string_view replacement)
{
    if (!MatchPattern(pattern, false, true))
        return false;
    ReplaceMatched(replacement, TRemovalMode::KeepAtomsAndChildren);
    return true;
}

bool TCombineItem::ApplyLeafPatternAll(std::string_view pattern, std::string_view replacement)
{
    if (!MatchPattern(pattern, true, true))
        return false;
    ReplaceMatched(replacement, TRemovalMode::KeepAtoms);
    return true;
}

bool TCombineItem::ApplyFirstPattern(int replacementKind)
{
    return ApplyFirstEntry(*this, replacementKind, &TCombineItem::ApplyPattern);
}

void TCombineItem::ApplyPrefixContractions()
{
    if (Name.empty())
        return;
    if (!IsCASMode())
        ContractAcyl(*this);
    ApplyFirstPattern(CompulsoryContraction);
    if (Preferences().NoRetainedNames)
        return;
    if (IsOneOf(Name, {"carbonyl", "carbothioyl", "carboselenoyl", "carbotelluroyl", "carbohydrazonoyl"}))
        ApplyFirstPattern(CarbonylContraction);
    ApplyFirstPattern(GeneralContraction);
    ApplyFirstEntry(*this, AllChildrenContraction, &TCombineItem::ApplyPatternAll);
    ApplyFirstEntry(*this, AllLeavesContraction, &TCombineItem::ApplyLeafPatternAll);
}

void TCombineItem::ApplyParentPatterns()
{
    ApplyFirstPattern(ReplKind::CASRingParent);
}

void TCombineItem::ApplyParentContractions()
{
    const bool acid = Kind == Prefix && SuffixItem && IsOneOf(SuffixItem->Name, {"carboxylic acid", "oic acid"});
    if (!acid && Kind != Conjunctive)
        return;
    if (const TReplItem* whole =
            MatchFirstParentEntry(*this, ReplKind::SecondSubstitutedAcid, TChildComparison::FullText)) {
        RemoveMatchedChildren(TRemovalMode::MergeAtoms);
        SetParentText(whole->To);
    } else if (const TReplItem* entry =
                   MatchFirstParentEntry(*this, ReplKind::FirstSubstitutedAcid, TChildComparison::ShortText)) {
        SetElementLocants(*this);
        RemoveMatchedChildren(TRemovalMode::KeepAtomsAndChildren);
        SetParentText(entry->To);
    }
}

} // namespace qor::naming
