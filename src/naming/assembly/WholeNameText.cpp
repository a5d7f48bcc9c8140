#include "naming/assembly/NameWriter.h"

#include "naming/state/Preferences.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"

namespace qor::naming {

using enum TCombineKind;

namespace {

TTextBuffer WholeText(TCombineItem& item, const TTextBuffer& like);

void AppendLeadingWords(TTextBuffer& out, TTextBuffer words)
{
    if (words.IsEmpty())
        return;
    out.AppendText(std::move(words));
    out.AppendNameChar(' ');
}

/// "methyl (2R)-2-chloropropanoate"
void SuffixedParentText(TCombineItem& item, TTextBuffer& out)
{
    if (item.ParentText.empty())
        return;
    PromoteSuffixPrefixes(item);
    TTextBuffer words = out.Scratch();
    ModifierText(item, words, SeparateWord);
    AppendLeadingWords(out, std::move(words));

    TTextBuffer name = out.Scratch();
    const auto [angle, main] = TCombineItem::SplitAngleText(item.ParentText);
    AppendOwnText(item, name, angle);
    name.Hyphenate();
    AppendChildrenOfKind(item, name, Prefix);
    if (StartsWithLocantOrMark(main))
        name.Hyphenate();
    AppendParentText(item, name);
    ModifierText(item, name, ModifierWord);
    AppendChildrenOfKind(item, name, Oxide);
    out.AppendText(std::move(name));
}

/// "ethyl hydrogen methylphosphonate"
void ClassParentText(TCombineItem& item, TTextBuffer& out)
{
    const TKindSet kinds = item.ChildKinds();
    TTextBuffer words = out.Scratch();
    KindListText(item.Children, words, SeparateWord, true);
    AppendLeadingWords(out, std::move(words));
    if (!item.ParentText.empty())
        out.AppendText(item.ParentText + ' ');

    TTextBuffer name = out.Scratch();
    const auto [angle, main] = TCombineItem::SplitAngleText(item.Name);
    KindListText(item.Children, name, LeadingPrefix, true);
    KindListText(item.Children, name, LinkPrefix, true);
    if (kinds.Has(Prefix) || !angle.empty())
        name.Hyphenate();
    if (!angle.empty()) {
        AppendOwnText(item, name, angle);
        name.Hyphenate();
    }
    KindListText(item.Children, name, Prefix, true);
    if (StartsWithLocantOrMark(main))
        name.Hyphenate();
    AppendOwnText(item, name, main);
    AppendModifiers(item.Children, name, true);
    if (kinds.Has(Oxide)) {
        name.AppendNameChar(' ');
        KindListText(item.Children, name, Oxide, true);
    }
    out.AppendText(std::move(name));
}

/// "acetic propanoic anhydride"
void ClassNameText(TCombineItem& item, TTextBuffer& out)
{
    for (TCombineItem& word : item.Children)
        AppendLeadingWords(out, WholeText(word, out));
    AppendOwnText(item, out, item.Name);
}

/// "disodium", "bis(2-chloroacetate)"
void MultipliedComponentText(TCombineItem& component, TTextBuffer& out)
{
    TTextBuffer text = WholeText(component, out);
    if (component.Multiplicity <= 1) {
        out.AppendText(std::move(text));
        return;
    }
    const bool severalWords = text.Text().find(' ') != std::string::npos;
    const bool enclosed = severalWords || !component.HasNoChildren() || StartsWithLocantOrMark(text.Text());
    const TNamePart multiplier =
        out.AppendText(severalWords ? GroupMultiplyingPrefix(component.Multiplicity) : component.PrefixMultiplier());
    if (enclosed)
        out.AppendNameChar('(');
    out.AppendText(std::move(text), multiplier);
    if (enclosed)
        out.AppendNameChar(')');
}

void AppendBlank(TTextBuffer& out)
{
    if (!out.IsEmpty())
        out.AppendNameChar(' ');
}

/// " compound with urea (1:2)", or the " diacetate" of an amine.
void NeutralComponentText(TCombineItem& component, TTextBuffer& out, const TRoleSet& roles, int mainCount)
{
    const bool ionic = roles.HasAny({TComponentRole::Cation, TComponentRole::Anion});
    const bool adduct = roles.Has(TComponentRole::Main);
    const bool likeAnion = component.AdductParentTextSet && mainCount < 2;
    if (!component.AdductParentTextSet && (ionic || adduct))
        out.AppendText(" compound with");
    AppendBlank(out);
    if (likeAnion)
        MultipliedComponentText(component, out);
    else
        out.AppendText(WholeText(component, out));
    if (ionic || (adduct && !likeAnion))
        out.AppendText(" (" + std::to_string(ionic ? 1 : mainCount) + ':' + std::to_string(component.Multiplicity) +
                       ')');
}

void ComponentsText(TCombineItem& item, TTextBuffer& out)
{
    using enum TComponentRole;
    const TRoleSet roles = item.ChildRoles();
    int mainCount = 0;
    for (const TComponentRole role : {Cation, Anion, Main, Neutral, Addend}) {
        for (TCombineItem& component : item.Children) {
            if (component.Role != role)
                continue;
            if (role == Neutral) {
                NeutralComponentText(component, out, roles, mainCount);
                continue;
            }
            AppendBlank(out);
            if (role == Main) {
                mainCount = component.Multiplicity;
                out.AppendText(WholeText(component, out));
            } else {
                MultipliedComponentText(component, out);
            }
        }
    }
}

TTextBuffer WholeText(TCombineItem& item, const TTextBuffer& like)
{
    item.ClearLocantsOnTerminalGroups();
    TTextBuffer out = like.Scratch();
    const bool wholeWord = item.Kind == WholeParent || item.Kind == ClassParent;
    if (IsCASMode() && (wholeWord || item.Kind == Conjunctive || item.Kind == Prefix))
        InvertedNameText(item, out);
    else if (IsCASMode() && item.Kind == Components)
        InvertedComponentText(item, out);
    else if (item.SuffixItem)
        SuffixedParentText(item, out);
    else if (wholeWord)
        ClassParentText(item, out);
    else if (item.Kind == FunctionalClassName)
        ClassNameText(item, out);
    else if (item.Kind == Components)
        ComponentsText(item, out);
    else
        return ItemText(item, out);
    return out;
}

} // namespace

void PromoteSuffixPrefixes(TCombineItem& item)
{
    if (!item.SuffixItem)
        return;
    for (const TCombineKind kind : {Prefix, Oxide}) {
        for (TCombineItem& child : item.SuffixItem->Children.TakeKind(kind))
            item.AddChild(std::move(child));
    }
}

void AppendParentText(const TCombineItem& item, TTextBuffer& out)
{
    const std::string_view text =
        TCombineItem::SplitAngleText(item.ParentText.empty() ? item.Name : item.ParentText).Main;
    if (item.Protocol.IsEmpty() || !out.Protocol()) {
        AppendOwnText(item, out, text);
        return;
    }
    // A parent may get its atoms after the joining.
    TProtocolItems joined = item.Protocol;
    item.CopyAtomsTo(joined[0]);
    out.Protocol()->AppendShifted(std::move(joined), out.Length());
    out.AppendText(text);
}

std::string TCombineItem::BuildText(TProtocolItems* protocol)
{
    TTextBuffer text = WholeText(*this, TTextBuffer(protocol != nullptr));
    if (protocol)
        protocol->AppendShifted(std::move(*text.Protocol()), 0);
    return text.Text();
}

} // namespace qor::naming
