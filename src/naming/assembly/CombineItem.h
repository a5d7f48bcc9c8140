#pragma once

#include "naming/assembly/CombineKind.h"
#include "naming/assembly/LocantSet.h"
#include "naming/protocol/Protocol.h"

#include <functional>
#include <memory>
#include <span>

namespace qor::naming {

class TCombineItem;
class TComponentNames;

/// An owning pointer whose copies are deep.
template <class T>
class TDeepPtr : public std::unique_ptr<T>
{
public:
    TDeepPtr() = default;
    TDeepPtr(const TDeepPtr& other) : std::unique_ptr<T>(other ? std::make_unique<T>(*other) : nullptr) {}
    TDeepPtr(TDeepPtr&&) noexcept = default;
    TDeepPtr& operator=(const TDeepPtr& other) { return *this = TDeepPtr(other); }
    TDeepPtr& operator=(TDeepPtr&&) noexcept = default;
    ~TDeepPtr() = default;

    template <class... Args>
    T& Emplace(Args&&... args)
    {
        std::unique_ptr<T>::operator=(std::make_unique<T>(std::forward<Args>(args)...));
        return **this;
    }
};

enum class TInsertMode
{
    /// An equal child takes the locants of the new one, and counts one for each.
    Plain,
    /// It also adds the new one's own multiplicity; for components, which have no locants.
    Counting,
    /// Like `Plain`, but the O-methyl of a sugar stays apart from its C-methyl.
    ElementLocantOrder
};

/// What the parent keeps of a child that is removed.
enum class TRemovalMode
{
    KeepAtoms = 0,
    KeepAtomsAndChildren = 1,
    MergeAtoms = 2
};

/// The children of an item, by kind and then alphanumerically. References to them end with any change of the list.
class TCombineItems
{
public:
    using TTest = std::function<bool(const TCombineItem&)>;

    static TCombineItems CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    int Count() const;
    bool IsEmpty() const { return Count() == 0; }
    TCombineItem& operator[](int index);
    const TCombineItem& operator[](int index) const;
    TCombineItem* begin() { return m_items.data(); }
    TCombineItem* end();
    const TCombineItem* begin() const { return m_items.data(); }
    const TCombineItem* end() const;

    /// The first of the kind, or null.
    TCombineItem* FindKind(TCombineKind kind);
    const TCombineItem* FindKind(TCombineKind kind) const;

    /// Below, at or above 0.
    static int Compare(const TCombineItem& a, const TCombineItem& b, TInsertMode mode = TInsertMode::Plain);
    /// An equal item absorbs the new one.
    void Insert(TCombineItem item, TInsertMode mode = TInsertMode::Plain);
    void InsertCounting(TCombineItem item);

    TCombineItem TakeAt(int index);
    std::vector<TCombineItem> TakeIf(const TTest& test);
    std::vector<TCombineItem> TakeKind(TCombineKind kind);
    std::vector<TCombineItem> TakeAll();

private:
    std::vector<TCombineItem> m_items;
};

/// A name fragment "<(2%{R})>butane" in its two parts.
struct TAngleText
{
    std::string_view Angle;
    std::string_view Main;
};

/// One part of a name with the parts that hang under it: a parent with its prefixes, a prefix with its own.
/// It is a value; an empty text or list stands for an absent one.
///
/// A name is put together in this order: `AddChild` for each prefix and `BuildSuffixItem` for each principal group,
/// `SetName`, `JoinSuffix`, and last `BuildText`.
class TCombineItem
{
public:
    TCombineKind Kind = TCombineKind::Prefix;
    TComponentRole Role = TComponentRole::None;
    /// How many identical parts it stands for.
    int Multiplicity = 0;
    /// The atoms it stands for, each once.
    std::vector<int> Atoms;
    /// May begin with stereodescriptors in angle brackets.
    std::string Name;
    TMarkedLocants Locants;
    TRulesCollection Rules;
    TCombineItems Children;
    /// The principal characteristic group of a parent.
    TDeepPtr<TCombineItem> SuffixItem;
    /// The name with the suffix joined; for a whole-word or class parent a word in front, such as "hydrogen".
    std::string ParentText;
    /// Stands for the item and all its prefixes in `ItemText`.
    std::string FixedText;
    /// The ranges of `ParentText` after its angle part. The first item is that of the parent itself.
    TProtocolItems Protocol;
    /// Taken by the last pattern that its parent matched.
    bool Matched = false;
    /// A neutral component that is cited like an anion, by its `ParentText` and without "compound with". Not stored.
    bool AdductParentTextSet = false;

    TCombineItem() = default;
    explicit TCombineItem(std::string name, TCombineKind kind = TCombineKind::Prefix)
        : Kind(kind), Name(std::move(name))
    {}

    static TCombineItem CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    /// The views point into `text`.
    static TAngleText SplitAngleText(std::string_view text);

    // Building the tree

    void SetKind(TCombineKind kind) { Kind = kind; }
    void SetRole(TComponentRole role) { Role = role; }
    /// 1 a modifier word, 2 a prefix, 3 a separate word; any other class changes nothing.
    void SetKindByAttachment(int attachmentClass);
    void SetName(std::string name) { Name = std::move(name); }
    /// Drops the ranges of the earlier text.
    void SetParentText(std::string text);
    void SetFixedText(std::string text) { FixedText = std::move(text); }
    void AddAtom(int atom);
    void AddAtomsOf(const TCombineItem& item);
    /// Also merges the atoms of children with equal texts, when both have equally many.
    void MergeAtomsDeep(const TCombineItem& item);
    /// Counts one more occurrence. A prefix without a locant gets the empty one.
    void AddLocant(const TMarkedLocant& locant);
    void AddRule(std::string code, int number) { Rules.Add({std::move(code), number}); }
    /// Takes the rules listed for the name and, when the number is positive, those listed for it.
    void SetRulesFromName(int ruleTextNumber = 0);
    void AddChild(TCombineItem child, TInsertMode mode = TInsertMode::Plain)
    {
        Children.Insert(std::move(child), mode);
    }
    /// Adds one principal group to the suffix. Unless `keepLocants`, the group's children take its locant.
    void BuildSuffixItem(TCombineItem source, int ruleTextNumber, bool keepLocants);
    /// Adds one more chain to a conjunctive name.
    void AddConjunctiveComponent(TCombineItem chain);
    void RemoveChild(int index, TRemovalMode mode);
    void RemoveMatchedChildren(TRemovalMode mode);
    void ClearMatched();

    /// Turns the atom numbers within a component into those of all its copies in the whole structure.
    /// `partOfAtom` is indexed by atom number.
    void MapComponentAtoms(std::span<const int> partOfAtom, std::span<const int> copyParts);
    /// The same for the atoms of the children's and the suffix's locants.
    void MapLocantAtoms(std::span<const int> partOfAtom, int part);

    // Questions

    bool AllChildrenMatched() const;
    bool HasNoChildren() const { return Children.IsEmpty(); }
    /// 1 without children; the suffix does not count.
    int Depth() const;
    TKindSet ChildKinds() const;
    TRoleSet ChildRoles() const;
    bool IsAnhydro() const { return Name == "anhydro"; }
    /// The item that carries the principal group: the chain of a conjunctive name, otherwise this one.
    TCombineItem& SuffixBearer();
    const TCombineItem& SuffixBearer() const;
    /// CAS: a modifier of this kind could be taken for one of a prefix, so it needs its locants.
    bool IsAcidModifierCase(TCombineKind kind) const;
    void CopyAtomsTo(TProtocolItem& item) const;
    /// Fills the lists that are given, by which candidate names are compared.
    void ExportComponentNames(TComponentNames* prefixes, TComponentNames* suffixes = nullptr,
                              TComponentNames* inner = nullptr) const;
    void ExportConjunctiveNames(TComponentNames* prefixes, TComponentNames* inner = nullptr) const;

    // Locants that need not or must not be cited

    /// Throughout the tree: chloroacetyl, not 2-chloroacetyl.
    void ClearLocantsOnTerminalGroups();
    /// Those of esters, oximes and the like.
    void ClearModifierLocants();
    /// Those of a sole prefix that fills all positions.
    void DropRedundantLocants(bool ignoreSuffixLocants);
    void NumberEmptyLocants();
    /// N1 and N4 of a multiplied suffix become N and N'; with `check` only when each group carries the same.
    void PrimeMultipliedParentLocants(bool check);
    void PrimeConjunctiveLocants();

    // Joining and contracting

    struct TJoinOptions
    {
        /// Locants that go in front of the parent go behind its hydro prefix.
        bool StripHydro = false;
        bool HideSuffixLocants = false;
        /// Follows the suffix's locants, as the "(1%{H})" of pyridin-2(1H)-one.
        std::string_view ExtraLocants;
        bool AllowFrontLocants = false;
    };

    /// Makes `ParentText` from the name and the suffix.
    void JoinSuffix(const TJoinOptions& options);
    /// CAS: makes `ParentText` from the ring and its chain; the qualifier follows the chain's locants.
    void JoinConjunctiveParent(std::string_view qualifier = {});
    /// Makes esters of the `ModifierWord` children, or the prefixes of a new child such as "oxime".
    void AddFunctionalModifier(std::string_view word);

    enum class TChildComparison
    {
        Leaf = 0,
        ShortText = 1,
        FullText = 2
    };

    struct TMatchOptions
    {
        TChildComparison Comparison = TChildComparison::ShortText;
        bool ClearAfter = false;
        /// The first field is compared with `Name` rather than with `ParentText`.
        bool CompareWithName = false;
        bool RequireAll = false;
    };

    /// A pattern is "name:child:child". A match marks the prefixes that it names; a failure leaves none marked.
    bool MatchPattern(std::string_view pattern, bool leafOnly = false, bool requireAll = false);
    bool MatchParentPattern(std::string_view pattern, const TMatchOptions& options);
    /// An empty replacement leaves the name.
    void ReplaceMatched(std::string_view replacement, TRemovalMode mode);
    bool ApplyPattern(std::string_view pattern, std::string_view replacement);
    bool ApplyPatternAll(std::string_view pattern, std::string_view replacement);
    bool ApplyLeafPatternAll(std::string_view pattern, std::string_view replacement);
    /// `ApplyPattern` with the first entry of that kind of replacement that matches.
    bool ApplyFirstPattern(int replacementKind);
    /// 1-oxoethyl becomes acetyl, methyloxy becomes methoxy.
    void ApplyPrefixContractions();
    void ApplyParentPatterns();
    /// Retained names of substituted acids.
    void ApplyParentContractions();

    bool ShortTextEquals(std::string_view text) const { return ShortText() == text; }
    bool IsLeafWithText(std::string_view text) const { return HasNoChildren() && ShortTextEquals(text); }
    /// Like `ShortTextEquals`, with the item's own prefixes.
    bool FullTextEquals(std::string_view text) const;

    // Texts

    /// The whole name in the style of the current mode; ask `CheckTextFits` afterwards.
    /// It moves the suffix's prefixes up among the item's own, and may be repeated.
    std::string BuildText(TProtocolItems* protocol = nullptr);
    /// The name with its prefixes, without suffix, locants or multiplier.
    std::string ItemText() const;
    /// Locants, multiplier and name, without the prefixes: "2,4-dichloro".
    std::string ShortText() const;
    /// The alphanumerical key of the item's text.
    std::string SortText() const;
    bool SameText(const TCombineItem& other) const;
    /// "di" or "bis", as the item needs; empty for a single one.
    std::string PrefixMultiplier() const;
    std::string SuffixMultiplier() const;
    bool IsComplexPrefix() const;
    bool IsComplexSuffix() const;
};

inline int TCombineItems::Count() const
{
    return static_cast<int>(m_items.size());
}
inline TCombineItem& TCombineItems::operator[](int index)
{
    return m_items.at(index);
}
inline const TCombineItem& TCombineItems::operator[](int index) const
{
    return m_items.at(index);
}
inline TCombineItem* TCombineItems::end()
{
    return begin() + Count();
}
inline const TCombineItem* TCombineItems::end() const
{
    return begin() + Count();
}

} // namespace qor::naming
