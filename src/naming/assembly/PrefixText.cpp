#include "naming/assembly/NameWriter.h"

#include "naming/assembly/AssemblyState.h"
#include "naming/assembly/Words.h"
#include "naming/state/Preferences.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"

#include <algorithm>
#include <array>
#include <utility>

namespace qor::naming {

using enum TCombineKind;

namespace {

bool HasInnerMark(const TCombineItem& item)
{
    return !item.Locants.IsEmpty() && item.Locants[0].HasInnerMark();
}

bool IsPrefixOrWord(const TCombineItem& item)
{
    return item.Kind == Prefix || item.Kind == ModifierWord;
}

/// A branch among the links of an oligosaccharide.
bool IsBranchLink(const TCombineItem& item, bool first)
{
    return item.Kind == LinkPrefix && item.Multiplicity == 1 && !first;
}

TTextBuffer LocantText(const TCombineItem& item, const TTextBuffer& like)
{
    TTextBuffer locants = like.Scratch();
    item.Locants.BuildTextInto(locants, !HasInnerMark(item), item.IsAnhydro());
    return locants;
}

void AppendLocants(TTextBuffer& out, const TTextBuffer& locants)
{
    if (locants.IsEmpty())
        return;
    out.AppendText(locants);
    out.AppendNameChar('-');
}

/// Writes "di" or "di-O-" and answers the range of the multiplier, which is empty when there is none.
TNamePart AppendMultiplier(TTextBuffer& out, const TCombineItem& item)
{
    const TNamePart place = out.AppendText(ShowMonoPrefix(item) ? "mono" : item.PrefixMultiplier());
    if (HasInnerMark(item)) {
        if (place.Length > 0)
            out.AppendNameChar('-');
        out.AppendText(LocantMarkText(item.Locants[0].Mark) + '-');
    }
    return place.Length > 0 ? place : TNamePart();
}

void OpenBranch(TTextBuffer& out)
{
    out.AppendText(IsCASMode() ? "%{O}-[" : "[");
}

/// di-tert-butyl
void SetOffFromMultiplier(TTextBuffer& out, const TCombineItem& item, const TTextBuffer& text)
{
    if (item.Multiplicity > 1 && StartsWithLocantOrMark(text.Text()))
        out.Hyphenate();
}

/// In 2-oxacyclododecan-7-ylethyl the 2 would be taken for the locant of the oxygen.
bool StartsWithUnlocatedReplacement(std::string_view text)
{
    const std::string_view word = text.substr(0, text.find_first_of("-["));
    return word.find("acyclo") != std::string_view::npos && !word.ends_with("cyclo");
}

bool PrefixNeedsEnclosing(const TCombineItem& child, std::string_view text, std::string_view locants,
                          bool multiplierWritten, bool alreadyEnclosed)
{
    const bool substituted = !child.HasNoChildren() && child.Kind != LeadingPrefix && child.Kind != LinkPrefix;
    if (child.Multiplicity > 1)
        return child.IsComplexPrefix();
    if ((substituted && !alreadyEnclosed) || (!locants.empty() && StartsWithUnlocatedReplacement(text)))
        return true;
    return (!locants.empty() || multiplierWritten) && NeedsHyphenBefore(text, locants);
}

/// A lone prefix that the one before it could be a substituent of: "(phenyl)propyl", but not "(fluoro)iodo".
bool CouldAbsorbPrefix(const TCombineItem& child)
{
    const auto endsName = [&](std::string_view ending) { return child.Name.ends_with(ending); };
    return child.Kind == Prefix && child.Multiplicity == 1 && !IsOneOf(child.Name, {"hydroxy", "carboxy"}) &&
           std::ranges::any_of(std::array{"yl", "ylidene", "ylidyne", "oxy", "ino", "onio", "hydrazono", "phosphono"},
                               endsName);
}

void AppendChildText(TTextBuffer& out, TTextBuffer text, const TCombineItem& child, int index)
{
    const TTextBuffer locants = LocantText(child, out);
    const bool unlocated = locants.IsEmpty();
    if (!out.IsEmpty() && (!unlocated || index == 0 || !IsPrefixOrWord(child)))
        AppendSeparator(out, child.Kind);
    AppendLocants(out, locants);

    // Every second prefix without a locant is enclosed, lest it be read as a substituent of the next one.
    // Index names enclose only those that would make them ambiguous.
    const bool alternate = unlocated && child.Kind != LinkPrefix &&
                           ((!IsCASMode() && index % 2 == 1) || (index > 0 && CouldAbsorbPrefix(child)));
    if (alternate)
        out.AppendNameChar('(');
    if (IsCASMode() && !alternate && unlocated && index > 0 && child.Multiplicity == 1 && child.HasNoChildren() &&
        IsPrefixOrWord(child) && StartsWithLocantOrMark(text.Text()))
        AppendSeparator(out, child.Kind);

    const TNamePart multiplier = AppendMultiplier(out, child);
    const bool enclosed = PrefixNeedsEnclosing(child, text.Text(), locants.Text(), multiplier.Length > 0, alternate);
    const bool branch = IsBranchLink(child, index == 0);
    if (enclosed)
        out.AppendNameChar('(');
    else
        SetOffFromMultiplier(out, child, text);
    if (branch)
        OpenBranch(out);
    out.AppendText(std::move(text), multiplier);
    if (branch)
        out.AppendNameChar(']');
    if (enclosed)
        out.AppendNameChar(')');
    if (alternate)
        out.AppendNameChar(')');
}

bool WordNeedsEnclosing(const TCombineItem& word, std::string_view text, std::string locants)
{
    if (HasInnerMark(word))
        locants.append("-").append(LocantMarkText(word.Locants[0].Mark));
    return word.IsComplexPrefix() || word.Name.find(' ') != std::string::npos ||
           (word.Multiplicity == 1 && NeedsHyphenBefore(text, locants));
}

void AppendWord(TTextBuffer& out, const TCombineItem& word, bool showLocants, bool first)
{
    const TTextBuffer locants = showLocants ? LocantText(word, out) : out.Scratch();
    const bool separated = !first && (!locants.IsEmpty() || word.Kind != Prefix);
    const bool afterOpenWord = !first && !out.Text().ends_with(')');
    const bool loneSubstituted =
        word.Kind == Prefix && !word.HasNoChildren() && locants.IsEmpty() && word.Multiplicity == 1;
    const bool setOff = (!IsCASMode() && afterOpenWord) || (!first && CouldAbsorbPrefix(word));
    const bool parenthesis = !separated && (loneSubstituted || setOff);
    const bool branch = IsBranchLink(word, first);
    if (separated)
        AppendSeparator(out, word.Kind);
    if (parenthesis)
        out.AppendNameChar('(');
    if (branch)
        OpenBranch(out);
    AppendLocants(out, locants);

    TTextBuffer text = ItemText(word, out, !branch);
    const TNamePart multiplier = AppendMultiplier(out, word);
    const bool follows = multiplier.Length > 0 || (!parenthesis && !branch && !locants.IsEmpty());
    const bool enclosed = follows && WordNeedsEnclosing(word, text.Text(), locants.Text());
    if (enclosed)
        out.AppendNameChar('(');
    else
        SetOffFromMultiplier(out, word, text);
    out.AppendText(std::move(text), multiplier);
    if (enclosed)
        out.AppendNameChar(')');
    if (branch)
        out.AppendNameChar(']');
    if (parenthesis)
        out.AppendNameChar(')');
}

void CopyAllAtomsTo(const TCombineItem& item, TProtocolItem& entry)
{
    item.CopyAtomsTo(entry);
    for (const TCombineItem& child : item.Children)
        CopyAllAtomsTo(child, entry);
}

void AppendFixedText(const TCombineItem& item, TTextBuffer& out)
{
    const TNamePart place = out.AppendText(item.FixedText);
    if (TProtocolItems* protocol = out.Protocol()) {
        TProtocolItem& entry = protocol->Add();
        CopyAllAtomsTo(item, entry);
        entry.AddPart(place.Start, place.Length);
    }
}

/// Names that "di" or "tri" would turn into those of other groups.
bool IsAmbiguousWhenMultiplied(std::string_view name)
{
    if (name.starts_with("benz"))
        return !name.starts_with("benzoat") && !name.starts_with("benzoyl") && !name.starts_with("benzyl");
    if (StartsWithLocantOrMark(name) && TextBesideChar(TTextSide::After, name, '-').starts_with("benz"))
        return true;
    // Diaziridin-1-yl and dioxolan-2-yl are rings of their own.
    if (name.find('-') != std::string_view::npos &&
        (name.starts_with("az") || name.starts_with("ox") || name.starts_with("thi")))
        return true;
    // Disulfanyl is a chain of two atoms.
    if (IsOneOf(name, {"sulfanyl", "selanyl", "tellanyl", "sulfanylidene", "selanylidene", "tellanylidene"}))
        return true;
    return name.starts_with('(') || name.starts_with("<(") || name.starts_with("di") ||
           IsOneOf(name, {"hydroperoxy", "methylene"});
}

std::string Multiplier(int count, bool complex)
{
    if (count <= 1)
        return {};
    return complex ? GroupMultiplyingPrefix(count) : MultiplyingPrefix(count);
}

} // namespace

void AppendSeparator(TTextBuffer& out, TCombineKind kind)
{
    if (kind == Prefix || kind == LinkPrefix || kind == ModifierWord)
        out.Hyphenate();
    else
        out.AppendNameChar(' ');
}

void AppendOwnText(const TCombineItem& item, TTextBuffer& out, std::string_view text)
{
    const TNamePart place = out.AppendText(text);
    if (TProtocolItems* protocol = out.Protocol(); protocol && place.Length > 0) {
        TProtocolItem& entry = protocol->Add();
        item.CopyAtomsTo(entry);
        entry.AddPart(place.Start, place.Length);
    }
}

TTextBuffer ItemText(const TCombineItem& item, const TTextBuffer& like, bool linkMark)
{
    TTextBuffer out = like.Scratch();
    if (!item.FixedText.empty()) {
        AppendFixedText(item, out);
        return out;
    }
    const auto [angle, main] = TCombineItem::SplitAngleText(item.Name);
    AppendChildrenOfKind(item, out, LeadingPrefix);
    AppendChildrenOfKind(item, out, LinkPrefix);
    if (IsCASMode() && item.Kind == LinkPrefix && linkMark) {
        out.Hyphenate();
        out.AppendText("%{O}-");
    }
    if (!angle.empty()) {
        out.Hyphenate();
        AppendOwnText(item, out, angle);
        out.Hyphenate();
    }
    AppendChildrenOfKind(item, out, Prefix);
    if (StartsWithLocantOrMark(main))
        out.Hyphenate();
    AppendOwnText(item, out, main);
    AppendChildrenOfKind(item, out, Oxide);
    return out;
}

void AppendChildrenOfKind(const TCombineItem& item, TTextBuffer& out, TCombineKind kind)
{
    int index = 0;
    for (const TCombineItem& child : item.Children) {
        if (child.Kind != kind)
            continue;
        if (TTextBuffer text = ItemText(child, out, !IsBranchLink(child, index == 0)); !text.IsEmpty())
            AppendChildText(out, std::move(text), child, index);
        ++index;
    }
}

void KindListText(const TCombineItems& list, TTextBuffer& out, TCombineKind kind, bool showLocants)
{
    bool first = true;
    for (const TCombineItem& word : list) {
        if (word.Kind == kind)
            AppendWord(out, word, showLocants, std::exchange(first, false));
    }
}

bool ShowMonoPrefix(const TCombineItem& child)
{
    if (!IsCASMode() || child.Multiplicity != 1)
        return false;
    if (IsModifierKind(child.Kind))
        return std::exchange(AssemblyState.SingleModifierSwitch, false);
    return child.Kind == Solvate || (child.Kind == CationWord && AssemblyState.SaltMonoCationSwitch) ||
           (child.Kind == AcidAdduct && AssemblyState.SaltMonoAcidSwitch);
}

std::string TCombineItem::ItemText() const
{
    return naming::ItemText(*this, TTextBuffer()).Text();
}

bool TCombineItem::IsComplexPrefix() const
{
    if (!HasNoChildren())
        return true;
    // Tridecyl is a chain of thirteen.
    if (Multiplicity > 2 && IsOneOf(Name, {"decyl", "triacontyl", "tetracontyl", "pentacontyl", "hexacontyl",
                                           "heptacontyl", "octacontyl", "nonacontyl"}))
        return true;
    return Multiplicity > 1 && (Name.find(' ') != std::string::npos || IsAmbiguousWhenMultiplied(Name));
}

bool TCombineItem::IsComplexSuffix() const
{
    // A dithioate is one group with two sulfur atoms.
    const bool replacedAcid = Name.starts_with("thioic") || Name.starts_with("thioate");
    return Multiplicity > 1 && (Name.starts_with('(') || Name.starts_with("di") || replacedAcid);
}

std::string TCombineItem::PrefixMultiplier() const
{
    return Multiplier(Multiplicity, IsComplexPrefix());
}

std::string TCombineItem::SuffixMultiplier() const
{
    return Multiplier(Multiplicity, IsComplexSuffix());
}

} // namespace qor::naming
