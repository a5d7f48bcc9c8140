#include "naming/assembly/CombineItem.h"

#include "naming/assembly/TextBuffer.h"
#include "naming/state/Preferences.h"
#include "naming/tables/Replacements.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"
#include "naming/text/RetainedNames.h"

namespace qor::naming {

using enum TCombineKind;

namespace {

/// A parent text without its angle part, in the making.
struct TJoinedText
{
    TTextBuffer Buffer{true};

    /// The parent's own protocol item comes first.
    TJoinedText() { Buffer.Protocol()->Add(); }

    void AppendParent(std::string_view text)
    {
        if (const TNamePart place = Buffer.AppendText(text); place.Length > 0)
            (*Buffer.Protocol())[0].AddPart(place.Start, place.Length);
    }

    void AppendPart(const TCombineItem& item, std::string_view text)
    {
        const TNamePart place = Buffer.AppendText(text);
        TProtocolItem& entry = Buffer.Protocol()->Add();
        item.CopyAtomsTo(entry);
        entry.AddPart(place.Start, place.Length);
    }

    /// With a hyphen on each side, except at the very start.
    void AppendLocants(const TTextBuffer& locants)
    {
        if (locants.IsEmpty())
            return;
        Buffer.Hyphenate();
        Buffer.AppendText(locants);
        Buffer.Hyphenate();
    }
};

TTextBuffer SuffixLocantText(const TCombineItem& suffix, const TCombineItem::TJoinOptions& options)
{
    TTextBuffer locants(true);
    if (!suffix.Locants.IsEmpty() && !options.HideSuffixLocants) {
        suffix.Locants.BuildTextInto(locants);
        locants.AppendText(options.ExtraLocants);
    }
    return locants;
}

void JoinRetained(TJoinedText& joined, std::string_view retained, const TTextBuffer& locants)
{
    // The locant of 2-naphthol keeps its own range.
    if (!locants.IsEmpty() && retained.starts_with(locants.Text() + '-')) {
        joined.AppendLocants(locants);
        retained.remove_prefix(joined.Buffer.Length());
    }
    joined.AppendParent(retained);
}

bool ElidesBeforeSuffix(std::string_view parent, const TCombineItem& suffix)
{
    // Thiophenol is another compound.
    if (suffix.Name == "ol" && parent.ends_with("thiophene"))
        return false;
    return suffix.Multiplicity <= 1 && StartsWithVowel(suffix.Name) && EndsWithVowel(parent);
}

/// "diol", "tetrol", "bis(diazonium)"
std::string MultipliedSuffix(const TCombineItem& suffix)
{
    std::string text = suffix.SuffixMultiplier();
    if (suffix.Multiplicity > 3 && text.ends_with('a') &&
        (suffix.Name.starts_with('a') || suffix.Name.starts_with('o')))
        text.pop_back();
    const bool enclosed = suffix.IsComplexSuffix() && !suffix.Name.starts_with('(');
    return enclosed ? text + '(' + suffix.Name + ')' : text + suffix.Name;
}

void JoinSystematic(TJoinedText& joined, std::string parent, TCombineItem& suffix, const TTextBuffer& locants,
                    const TCombineItem::TJoinOptions& options)
{
    if (ElidesBeforeSuffix(parent, suffix))
        parent = ElideFinalLetter(parent);
    if (suffix.Multiplicity > 1 && suffix.Name == "ohydrazide")
        suffix.SetName("hydrazide");
    const std::string hydro = options.StripHydro ? SplitHydroPrefix(parent) : std::string();
    const bool locantsFirst = Preferences().LocantsBeforeName && options.AllowFrontLocants && !IsComplexName(parent) &&
                              hydro.find("%{H}-") == std::string::npos;
    if (locantsFirst) {
        joined.AppendParent(hydro);
        joined.AppendLocants(locants);
        joined.AppendParent(parent);
    } else {
        joined.AppendParent(hydro + parent);
        joined.AppendLocants(locants);
    }
    joined.AppendPart(suffix, MultipliedSuffix(suffix));
}

/// The chloride of an acyl chloride.
void AppendModifierWords(TJoinedText& joined, TCombineItem& suffix)
{
    for (const TCombineItem& word : suffix.Children.TakeKind(ModifierWord)) {
        joined.Buffer.AppendNameChar(' ');
        joined.AppendPart(word, word.PrefixMultiplier() + word.Name);
    }
}

void AddModifierRules(TCombineItem& modifier)
{
    if (modifier.Name == "oxime") {
        modifier.AddRule("R-5.6.6.1", 22180);
        modifier.AddRule("C-842", 3680);
    } else if (modifier.Name == "hydrazone") {
        modifier.AddRule("R-5.6.6.2", 22185);
        modifier.AddRule("C-922", 3855);
    } else if (modifier.Name == "semicarbazone") {
        modifier.AddRule("R-5.6.6.4", 22195);
        modifier.AddRule("C-982", 4110);
    }
}

/// The numbers of the two nitrogen atoms arrive as the letters "1" and "2".
void NumberHydrazideLocants(TCombineItem& prefix)
{
    for (TMarkedLocant& locant : prefix.Locants) {
        if (locant.Number == 0 && (locant.Letter == '1' || locant.Letter == '2')) {
            locant.Number = locant.Letter - '0';
            locant.Letter = NoLocantLetter;
        }
    }
}

} // namespace

void TCombineItem::JoinSuffix(const TJoinOptions& options)
{
    if (Name.empty() || !SuffixItem)
        return;
    const TTextBuffer locants = SuffixLocantText(*SuffixItem, options);
    const std::string middle = locants.IsEmpty() ? "" : '-' + locants.Text() + '-';
    std::string text = Name;
    const bool retained = FormRetainedSuffixName(text, middle, SuffixItem->Name, SuffixItem->Multiplicity);
    const auto [angle, main] = SplitAngleText(text);

    TJoinedText joined;
    if (retained) {
        AddAtomsOf(*SuffixItem);
        JoinRetained(joined, main, locants);
    } else {
        JoinSystematic(joined, std::string(main), *SuffixItem, locants, options);
    }
    AppendModifierWords(joined, *SuffixItem);

    ParentText = (angle.empty() ? "" : '<' + std::string(angle) + '>') + joined.Buffer.Text();
    Protocol = std::move(*joined.Buffer.Protocol());
    ApplyParentContractions();
}

void TCombineItem::JoinConjunctiveParent(std::string_view qualifier)
{
    if (Name.empty())
        return;
    std::string text(SplitAngleText(Name).Main);
    if (const TCombineItem* chain = Children.FindKind(ConjunctiveChain)) {
        if (!chain->ParentText.empty()) {
            if (std::string locants = chain->Locants.BuildText(); !locants.empty()) {
                locants.append(qualifier).append("-");
                text = IsComplexName(text) ? text + '-' + locants : locants + text;
            }
            if (chain->Multiplicity > 1)
                text += MultiplyingPrefix(chain->Multiplicity);
            text += chain->ParentText;
        }
        AddAtomsOf(*chain);
    }
    SetParentText(std::move(text));
    ApplyParentContractions();
}

void TCombineItem::AddFunctionalModifier(std::string_view word)
{
    std::vector<TCombineItem> components = Children.TakeKind(ModifierWord);
    if (const bool special = word == "spetial ester"; special || word == "ester") {
        for (TCombineItem& ester : components) {
            ester.SetKind(special ? SpecialEster : Ester);
            if (special)
                ester.ApplyFirstPattern(ReplKind::FirstSpecialEster);
            AddChild(std::move(ester));
        }
        return;
    }

    TCombineItem modifier(std::string(word), ModifierKindOfWord(word));
    modifier.AddLocant({});
    if (!IsCASMode())
        AddModifierRules(modifier);
    for (TCombineItem& prefix : components) {
        prefix.SetKind(Prefix);
        if (IsCASMode() && word == "hydrazide")
            NumberHydrazideLocants(prefix);
        modifier.AddChild(std::move(prefix));
    }
    AddChild(std::move(modifier));
}

} // namespace qor::naming
