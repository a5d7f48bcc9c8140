#include "naming/assembly/NameWriter.h"

#include "naming/assembly/AssemblyState.h"

namespace qor::naming {

using enum TCombineKind;

namespace {

void AppendClause(TTextBuffer& out, TTextBuffer clause, std::string_view ending = {})
{
    if (clause.IsEmpty())
        return;
    out.AppendText(", ");
    out.AppendText(std::move(clause));
    out.AppendText(ending);
}

void AppendChildClause(const TCombineItem& item, TTextBuffer& out, TCombineKind kind, std::string_view ending = {})
{
    TTextBuffer clause = out.Scratch();
    AppendChildrenOfKind(item, clause, kind);
    AppendClause(out, std::move(clause), ending);
}

/// All that follows the modifiers.
void AppendClosingClauses(const TCombineItem& item, TTextBuffer& out, std::string_view stereo)
{
    if (AssemblyState.InnerSaltCount == 1)
        out.AppendText(", inner salt");
    else if (AssemblyState.InnerSaltCount == 2)
        out.AppendText(", bis(inner salt)");
    AppendChildClause(item, out, Oxide);
    AppendChildClause(item, out, CationWord, " salt");
    AppendChildClause(item, out, AcidAdduct);
    AppendChildClause(item, out, Solvate);
    TTextBuffer descriptors = out.Scratch();
    AppendOwnText(item, descriptors, stereo);
    AppendClause(out, std::move(descriptors), "-");
}

/// One of several equivalent groups is modified: "butanedioic acid, monomethyl ester".
void MarkSingleModifierForm(const TCombineItem& item)
{
    if (!item.SuffixItem || item.SuffixItem->Multiplicity == 1)
        return;
    TKindSet seen;
    bool any = false;
    for (const TCombineItem& child : item.SuffixItem->Children) {
        if (!IsModifierKind(child.Kind))
            continue;
        if (child.Multiplicity != 1 || child.Locants.Count() != 1 || !child.Locants[0].IsEmpty() ||
            seen.Has(child.Kind))
            return;
        seen.Add(child.Kind);
        any = true;
    }
    if (any)
        AssemblyState.SingleModifierSwitch = true;
}

void InvertedText(TCombineItem& item, TTextBuffer& out)
{
    if (item.Name.empty())
        return;
    PromoteSuffixPrefixes(item);
    MarkSingleModifierForm(item);
    AppendParentText(item, out);
    AppendChildClause(item, out, Prefix, "-");
    AppendChildClause(item, out, AnionWord);
    ModifierText(item, out, ModifierWord);
    // The parent text of a conjunctive name has no angle part.
    const bool fromName = item.ParentText.empty() || item.Kind == Conjunctive;
    AppendClosingClauses(item, out, TCombineItem::SplitAngleText(fromName ? item.Name : item.ParentText).Angle);
}

/// The chain's suffix becomes the item's own, counted once for each chain, and the chain goes.
void TakeConjunctiveSuffix(TCombineItem& item)
{
    for (TCombineItem& chain : item.Children.TakeKind(ConjunctiveChain)) {
        item.SuffixItem = std::move(chain.SuffixItem);
        if (item.SuffixItem && chain.Multiplicity > 1)
            item.SuffixItem->Multiplicity = chain.Multiplicity;
    }
}

void InvertedConjunctiveText(TCombineItem& item, TTextBuffer& out)
{
    TakeConjunctiveSuffix(item);
    InvertedText(item, out);
}

void InvertedClassText(TCombineItem& item, TTextBuffer& out)
{
    const auto [angle, main] = TCombineItem::SplitAngleText(item.Name);
    AppendOwnText(item, out, main);

    TTextBuffer prefixes = out.Scratch();
    KindListText(item.Children, prefixes, LeadingPrefix, true);
    KindListText(item.Children, prefixes, LinkPrefix, true);
    prefixes.Hyphenate();
    KindListText(item.Children, prefixes, Prefix, true);
    prefixes.Hyphenate();

    TTextBuffer words = out.Scratch();
    KindListText(item.Children, words, SeparateWord, true);
    if (!words.IsEmpty() && !item.ParentText.empty())
        words.AppendNameChar(' ');
    words.AppendText(item.ParentText);
    if (!words.IsEmpty() && !prefixes.IsEmpty())
        words.AppendNameChar(' ');
    words.AppendText(std::move(prefixes));
    AppendClause(out, std::move(words));

    AppendChildClause(item, out, AnionWord);
    AppendModifiers(item.Children, out, true);
    AppendClosingClauses(item, out, angle);
}

} // namespace

void InvertedNameText(TCombineItem& item, TTextBuffer& out)
{
    if (item.Kind == Conjunctive)
        InvertedConjunctiveText(item, out);
    else if (item.Kind == Prefix)
        InvertedText(item, out);
    else if (item.Kind == WholeParent || item.Kind == ClassParent)
        InvertedClassText(item, out);
    AssemblyState.SingleModifierSwitch = false;
}

void InvertedComponentText(TCombineItem& item, TTextBuffer& out)
{
    if (item.Children.Count() == 1)
        InvertedNameText(item.Children[0], out);
}

} // namespace qor::naming
