#include "naming/prefixes/Prefixes.h"

#include "naming/state/Preferences.h"

#include <algorithm>

namespace qor::naming {
namespace {

void AddPrefix(TCombineItem prefix, const TMarkedLocant& locant, TCombineItem& parent)
{
    prefix.AddLocant(locant);
    prefix.ApplyPrefixContractions();
    parent.AddChild(std::move(prefix));
}

void TakeAcylForm(TCombineItem& prefix)
{
    static constexpr std::pair<std::string_view, std::string_view> AcylEndings[] = {
        {"oxo", "oyl"},       {"thioxo", "thioyl"},        {"selenoxo", "selenoyl"}, {"telluroxo", "telluroyl"},
        {"imino", "imidoyl"}, {"hydrazono", "hydrazonoyl"}};
    for (const auto& [name, ending] : AcylEndings)
        if (prefix.Name == name)
            prefix.SetName(std::string(ending));
}

void PutChildrenOnNitrogen(TCombineItem& prefix, int atom)
{
    for (TCombineItem& child : prefix.Children)
        for (TMarkedLocant& locant : child.Locants) {
            locant.Number = 0;
            locant.SetMark(LocantMark::Nitrogen);
            locant.Atom = atom;
        }
}

auto IsSuffixOf(int code)
{
    return [code](const TFunctionalGroup* group) { return group->Code == code && group->Kind == TGroupKind::Suffix; };
}

} // namespace

bool IsLocantFreeSuffixCode(int code)
{
    // Groups with a position of their own that a prefix could take.
    static constexpr int IUPACCodes[] = {9940,  9945,  9950,  9989,  9990,  12940, 12950, 12989,
                                         12990, 15940, 15950, 18939, 18940, 18949, 18950, 24940,
                                         24949, 24950, 30939, 30940, 30946, 30947, 30949, 30950};
    static constexpr int CASCodes[] = {13465, 13480, 13500, 18465, 18480, 24464, 24465,
                                       24479, 24480, 30638, 30929, 30930, 30937};
    const std::span<const int> located = IsCASMode() ? std::span<const int>(CASCodes) : IUPACCodes;
    return code >= GroupCode::FirstPrincipal && !std::ranges::binary_search(located, code);
}

void AttachPrincipalPrefix(TJustIUPACItem& item, const TPrincipalOptions& options, bool& taken, TCombineItem& parent,
                           TMarkedLocant locant)
{
    if (!item.Combination)
        return;
    const bool needless =
        options.AsSuffix ? options.DropIfSuffix : options.Single && IsLocantFreeSuffixCode(options.Code);
    if (options.MayDrop && needless)
        locant.Number = 0;
    TCombineItem part = item.TakeCombination();
    if (!options.AsSuffix) {
        AddPrefix(std::move(part), locant, parent);
    } else if (taken) {
        item.RemoveDuplicateMarkers();
    } else {
        part.AddLocant(locant);
        parent.BuildSuffixItem(std::move(part), options.Code, options.DropIfSuffix);
        taken = options.Single;
    }
}

void AttachChainEndPrefix(TJustIUPACItem& item, int locantNumber, TCombineItem& parent, int atom, bool noAcylForm)
{
    if (!item.Combination)
        return;
    TCombineItem prefix = item.TakeCombination();
    if (!IsCASMode()) {
        if (locantNumber == 1 && !noAcylForm)
            TakeAcylForm(prefix);
        if (prefix.Name == "hydrazonoyl" || prefix.Name == "imidoyl")
            PutChildrenOnNitrogen(prefix, atom);
    }
    AddPrefix(std::move(prefix), {.Number = locantNumber, .Atom = atom}, parent);
}

void AttachGroupPrefix(TJustIUPACItem& item, const TFunctionalGroup& group, int patternAtom, TCombineItem& parent,
                       const TGroupPrefixOptions& options)
{
    if (!item.Combination)
        return;
    const int code = group.AttachmentCode(patternAtom);
    TMarkedLocant locant;
    locant.Atom = group.Target(group.IsGenericAtom(patternAtom) ? group.AttachmentAtom(patternAtom) : patternAtom);
    if (options.WithMark && AttachmentRank(code) != LocantMark::None)
        locant.SetMark(AttachmentRank(code) - options.MarkOffset);

    TCombineItem prefix = item.TakeCombination();
    prefix.AddLocant(locant);
    prefix.ApplyPrefixContractions();
    if (!options.KeepKind)
        prefix.SetKindByAttachment(TensOfCode(code));
    parent.AddChild(std::move(prefix));
}

void AttachLocatedPrefix(TMarkedLocant locant, TJustIUPACItem& item, TCombineItem& parent, bool keepNumber)
{
    if (!item.Combination)
        return;
    if (!keepNumber)
        locant.Clear();
    AddPrefix(item.TakeCombination(), locant, parent);
}

void AttachAtomPrefix(const TJustIUPACItem& numbering, TJustIUPACItem& item, int atom,
                      const TAtomPrefixOptions& options, TCombineItem& parent)
{
    if (!item.Combination)
        return;
    TCombineItem part = item.TakeCombination();
    if (!options.AsSuffix)
        return AddPrefix(std::move(part), numbering.MarkedLocantOfAtom(atom), parent);
    part.AddLocant(options.ForceLocant ? numbering.MarkedLocantOfAtom(atom) : TMarkedLocant());
    parent.BuildSuffixItem(std::move(part), options.Code, options.DropIfSuffix);
}

void AttachAcidSuffix(TJustIUPACItem& item, TCombineItem& parent, int chalcogen, bool carbonInChain)
{
    if (!item.Combination)
        return;
    const bool oxygen = chalcogen == 1;
    const char* inChain = oxygen ? "oic" : "thioic";
    const char* attached = oxygen ? "carboxylic" : "carbothioic";
    item.Combination->SuffixItem.Emplace(carbonInChain ? inChain : attached).AddLocant({carbonInChain ? 0 : 1});
    item.Combination->JoinSuffix({});
    AttachItem(item, parent);
}

void AttachItem(TJustIUPACItem& item, TCombineItem& parent)
{
    if (item.Combination)
        parent.AddChild(item.TakeCombination());
}

void AttachNitrogenLocantPrefix(int aminoCount, TMarkedLocant locant, bool asEster, TCombineItem& parent,
                                TJustIUPACItem& item)
{
    if (!item.Combination)
        return;
    TCombineItem prefix = item.TakeCombination();
    const bool onNitrogen = locant.Mark == LocantMark::Nitrogen || locant.Mark == LocantMark::AlphaNitrogen ||
                            locant.Mark == LocantMark::InnerNitrogen;
    if (prefix.Kind == TCombineKind::PendingPrefix && onNitrogen && (aminoCount == 1 || locant.Number == 2)) {
        locant.Number = 0;
        locant.SetMark(LocantMark::None);
        prefix.SetKind(TCombineKind::LeadingPrefix);
    }
    prefix.ApplyPrefixContractions();
    prefix.AddLocant(locant);
    if (asEster)
        prefix.SetKind(IsCASMode() ? TCombineKind::Ester : TCombineKind::SeparateWord);
    parent.AddChild(std::move(prefix));
}

int CountFormThreeEntries(std::span<TFunctionalGroup* const> groups, int code)
{
    return static_cast<int>(std::ranges::count_if(groups, IsSuffixOf(code)));
}

bool HasSingleNitrogenEntry(std::span<TFunctionalGroup* const> groups, int code)
{
    const auto first = std::ranges::find_if(groups, IsSuffixOf(code));
    return first != groups.end() && std::ranges::count((*first)->Atoms(), TElementCode("N"), &TAtom::Element) == 1;
}

bool HasAmineEntry(std::span<TFunctionalGroup* const> groups, int code)
{
    const auto takesPrefixes = [](const TAtom& atom) {
        return atom.Element == "N" && TensOfCode(atom.Marks[AttachmentCodeMark - 1]) == AttachmentClass::Prefix;
    };
    return std::ranges::any_of(groups, [&](const TFunctionalGroup* group) {
        return IsSuffixOf(code)(group) &&
               (group->Name == "amine" || std::ranges::any_of(group->Atoms(), takesPrefixes));
    });
}

} // namespace qor::naming
