#include "naming/assembly/CombineItem.h"

#include "lib/core/Strings.h"
#include "naming/assembly/ComponentNames.h"
#include "naming/assembly/PartAtoms.h"
#include "naming/state/Preferences.h"
#include "naming/tables/Replacements.h"
#include "naming/text/NameText.h"
#include "naming/text/RetainedNames.h"

#include <charconv>
#include <utility>

namespace qor::naming {

using enum TCombineKind;

namespace {

/// The text by which children are told apart and ordered.
std::string CitedText(const TCombineItem& item)
{
    if (item.Name.empty())
        return {};
    static const TKindSet ownForms{ClassParent, WholeParent, FunctionalClassName, Components};
    if (item.SuffixItem && IsCASMode())
        return item.ItemText() + item.ParentText;
    if (IsCASMode() || (!item.SuffixItem && !ownForms.Has(item.Kind)))
        return item.ItemText();
    return TCombineItem(item).BuildText();
}

int InnerMarkRank(const TCombineItem& item)
{
    if (item.Locants.IsEmpty() || !item.Locants[0].HasInnerMark())
        return 0;
    return LocantMark::InnerCarbon - item.Locants[0].Mark + 1;
}

struct TChildKey
{
    std::string SortKey;
    /// Different texts can share a key: (chloromethyl)silyl and chloro(methyl)silyl.
    std::string Text;
    int MarkRank = 0;

    friend auto operator<=>(const TChildKey&, const TChildKey&) = default;
};

TChildKey KeyOfChild(const TCombineItem& item, TInsertMode mode)
{
    std::string text = CitedText(item);
    return {NameSortKey(text), std::move(text), mode == TInsertMode::ElementLocantOrder ? InnerMarkRank(item) : 0};
}

void Absorb(TCombineItem& kept, const TCombineItem& duplicate)
{
    for (const TMarkedLocant& locant : duplicate.Locants)
        kept.AddLocant(locant);
    if (!duplicate.Atoms.empty())
        kept.MergeAtomsDeep(duplicate);
}

void KeepRemains(TCombineItem& parent, TCombineItem child, TRemovalMode mode)
{
    if (mode == TRemovalMode::MergeAtoms)
        parent.MergeAtomsDeep(child);
    else
        parent.AddAtomsOf(child);
    if (mode != TRemovalMode::KeepAtomsAndChildren)
        return;
    for (TCombineItem& grandchild : child.Children.TakeAll())
        parent.AddChild(std::move(grandchild));
}

/// The list has the form "code,number;code,number".
void AddListedRules(TCombineItem& item, std::string_view list)
{
    std::string entry;
    for (int position = 1; core::NextWord(list, position, ";", entry);) {
        const std::size_t comma = entry.rfind(',');
        if (comma == std::string::npos)
            continue;
        std::uint16_t number = 0;
        const char* end = entry.data() + entry.size();
        if (const auto read = std::from_chars(entry.data() + comma + 1, end, number);
            read.ec == std::errc() && read.ptr == end)
            item.AddRule(entry.substr(0, comma), number);
    }
}

void ExportItem(const TCombineItem& item, TComponentNames& names)
{
    names.Add({item.ItemText(), item.Locants});
}

void ExportChildren(const TCombineItem& item, TComponentNames& names)
{
    for (const TCombineItem& child : item.Children)
        ExportItem(child, names);
}

} // namespace

const TCombineItem* TCombineItems::FindKind(TCombineKind kind) const
{
    const TCombineItem* found = std::ranges::find(*this, kind, &TCombineItem::Kind);
    return found == end() ? nullptr : found;
}

TCombineItem* TCombineItems::FindKind(TCombineKind kind)
{
    return const_cast<TCombineItem*>(std::as_const(*this).FindKind(kind));
}

int TCombineItems::Compare(const TCombineItem& a, const TCombineItem& b, TInsertMode mode)
{
    const auto order = a.Kind != b.Kind ? a.Kind <=> b.Kind : KeyOfChild(a, mode) <=> KeyOfChild(b, mode);
    return (order > 0) - (order < 0);
}

void TCombineItems::Insert(TCombineItem item, TInsertMode mode)
{
    item.Matched = false;
    if (!IsCASMode())
        item.ClearLocantsOnTerminalGroups();
    const auto place =
        std::ranges::partition_point(m_items, [&](const TCombineItem& own) { return Compare(own, item, mode) < 0; });
    if (place == m_items.end() || Compare(*place, item, mode) != 0) {
        m_items.insert(place, std::move(item));
        return;
    }
    Absorb(*place, item);
    if (mode == TInsertMode::Counting)
        place->Multiplicity += item.Multiplicity;
}

void TCombineItems::InsertCounting(TCombineItem item)
{
    Insert(std::move(item), TInsertMode::Counting);
}

TCombineItem TCombineItems::TakeAt(int index)
{
    TCombineItem item = std::move((*this)[index]);
    m_items.erase(m_items.begin() + index);
    return item;
}

std::vector<TCombineItem> TCombineItems::TakeIf(const TTest& test)
{
    std::vector<TCombineItem> taken;
    for (int index = 0; index < Count();) {
        if (test((*this)[index]))
            taken.push_back(TakeAt(index));
        else
            ++index;
    }
    return taken;
}

std::vector<TCombineItem> TCombineItems::TakeKind(TCombineKind kind)
{
    return TakeIf([kind](const TCombineItem& item) { return item.Kind == kind; });
}

std::vector<TCombineItem> TCombineItems::TakeAll()
{
    return std::exchange(m_items, {});
}

TAngleText TCombineItem::SplitAngleText(std::string_view text)
{
    const std::size_t open = text.find('<');
    const std::size_t close = text.find('>');
    if (close == std::string_view::npos || open > close)
        return {{}, text};
    return {text.substr(open + 1, close - open - 1), text.substr(close + 1)};
}

void TCombineItem::SetKindByAttachment(int attachmentClass)
{
    static constexpr TCombineKind kinds[] = {ModifierWord, Prefix, SeparateWord};
    if (attachmentClass >= 1 && attachmentClass <= std::ssize(kinds))
        Kind = kinds[attachmentClass - 1];
}

void TCombineItem::SetParentText(std::string text)
{
    ParentText = std::move(text);
    Protocol.Clear();
}

void TCombineItem::AddAtom(int atom)
{
    if (std::ranges::find(Atoms, atom) == Atoms.end())
        Atoms.push_back(atom);
}

void TCombineItem::AddAtomsOf(const TCombineItem& item)
{
    for (const int atom : item.Atoms)
        AddAtom(atom);
}

void TCombineItem::MergeAtomsDeep(const TCombineItem& item)
{
    AddAtomsOf(item);
    if (Children.Count() != item.Children.Count())
        return;
    for (TCombineItem& own : Children) {
        for (const TCombineItem& other : item.Children) {
            if (own.Name == other.Name && own.SameText(other))
                own.MergeAtomsDeep(other);
        }
    }
}

void TCombineItem::AddLocant(const TMarkedLocant& locant)
{
    Locants.Add(locant);
    ++Multiplicity;
}

void TCombineItem::SetRulesFromName(int ruleTextNumber)
{
    if (Name.empty())
        return;
    Rules = {};
    AddListedRules(*this, NameRuleList(Name));
    if (ruleTextNumber > 0)
        AddListedRules(*this, RuleText(ruleTextNumber));
}

void TCombineItem::BuildSuffixItem(TCombineItem source, int ruleTextNumber, bool keepLocants)
{
    if (!SuffixItem) {
        SuffixItem.Emplace(source.Name, source.Kind).SetRulesFromName(ruleTextNumber);
        SuffixItem->AddRule("C-10.3", 1035);
    }
    const bool located = source.Locants.Count() == 1;
    if (located)
        SuffixItem->AddLocant(source.Locants[0]);
    SuffixItem->AddAtomsOf(source);
    for (TCombineItem& child : source.Children.TakeAll()) {
        if (located && !keepLocants) {
            for (TMarkedLocant& locant : child.Locants)
                locant.SetPosition(source.Locants[0]);
        }
        SuffixItem->AddChild(std::move(child));
    }
}

void TCombineItem::AddConjunctiveComponent(TCombineItem chain)
{
    for (TCombineItem& prefix : chain.Children.TakeAll())
        AddChild(std::move(prefix));
    TCombineItem* present = Children.FindKind(ConjunctiveChain);
    if (!present) {
        AddChild(std::move(chain));
        return;
    }
    present->AddLocant(chain.Locants.IsEmpty() ? TMarkedLocant() : chain.Locants[0]);
    present->AddAtomsOf(chain);
    if (!chain.SuffixItem || !present->SuffixItem)
        return;
    for (TCombineItem& child : chain.SuffixItem->Children.TakeAll())
        present->SuffixItem->AddChild(std::move(child));
}

void TCombineItem::RemoveChild(int index, TRemovalMode mode)
{
    if (index >= 0 && index < Children.Count())
        KeepRemains(*this, Children.TakeAt(index), mode);
}

void TCombineItem::RemoveMatchedChildren(TRemovalMode mode)
{
    // All leave first: a grandchild that moves up must not be absorbed by a child that is about to go.
    for (TCombineItem& child : Children.TakeIf(&TCombineItem::Matched))
        KeepRemains(*this, std::move(child), mode);
}

void TCombineItem::ClearMatched()
{
    for (TCombineItem& child : Children)
        child.Matched = false;
}

void TCombineItem::MapComponentAtoms(std::span<const int> partOfAtom, std::span<const int> copyParts)
{
    if (copyParts.empty())
        return;
    for (TCombineItem& child : Children)
        child.MapComponentAtoms(partOfAtom, copyParts);
    if (SuffixItem) {
        for (TCombineItem& child : SuffixItem->Children)
            child.MapComponentAtoms(partOfAtom, copyParts);
    }
    const std::vector<int> local = std::exchange(Atoms, {});
    for (const int part : copyParts) {
        for (const int atom : local) {
            if (const int mapped = NthPositionOf(partOfAtom, part, atom); mapped > 0)
                AddAtom(mapped);
        }
    }
}

void TCombineItem::MapLocantAtoms(std::span<const int> partOfAtom, int part)
{
    const auto map = [&](TCombineItem& item) {
        for (TMarkedLocant& locant : item.Locants)
            locant.Atom = NthPositionOf(partOfAtom, part, locant.Atom);
    };
    std::ranges::for_each(Children, map);
    if (SuffixItem)
        map(*SuffixItem);
}

bool TCombineItem::AllChildrenMatched() const
{
    return std::ranges::all_of(Children, &TCombineItem::Matched);
}

int TCombineItem::Depth() const
{
    int deepest = 0;
    for (const TCombineItem& child : Children)
        deepest = std::max(deepest, child.Depth());
    return deepest + 1;
}

TKindSet TCombineItem::ChildKinds() const
{
    TKindSet kinds;
    for (const TCombineItem& child : Children)
        kinds.Add(child.Kind);
    return kinds;
}

TRoleSet TCombineItem::ChildRoles() const
{
    TRoleSet roles;
    for (const TCombineItem& child : Children)
        roles.Add(child.Role);
    return roles;
}

const TCombineItem& TCombineItem::SuffixBearer() const
{
    const TCombineItem* chain = Kind == Conjunctive ? Children.FindKind(ConjunctiveChain) : nullptr;
    return chain ? *chain : *this;
}

TCombineItem& TCombineItem::SuffixBearer()
{
    return const_cast<TCombineItem&>(std::as_const(*this).SuffixBearer());
}

void TCombineItem::CopyAtomsTo(TProtocolItem& item) const
{
    for (const int atom : Atoms)
        item.AddAtom(atom);
}

void TCombineItem::ExportComponentNames(TComponentNames* prefixes, TComponentNames* suffixes,
                                        TComponentNames* inner) const
{
    if (prefixes)
        ExportChildren(*this, *prefixes);
    if (!suffixes || !SuffixItem)
        return;
    suffixes->Add({SuffixItem->Name, SuffixItem->Locants});
    if (inner)
        ExportChildren(*SuffixItem, *inner);
}

void TCombineItem::ExportConjunctiveNames(TComponentNames* prefixes, TComponentNames* inner) const
{
    for (const TCombineItem& child : Children) {
        if (prefixes && child.Kind == Prefix)
            ExportItem(child, *prefixes);
        if (inner && child.Kind == ConjunctiveChain && child.SuffixItem)
            ExportChildren(*child.SuffixItem, *inner);
    }
}

std::string TCombineItem::SortText() const
{
    return NameSortKey(CitedText(*this));
}

bool TCombineItem::SameText(const TCombineItem& other) const
{
    return CitedText(*this) == CitedText(other);
}

} // namespace qor::naming
