#include "naming/groups/ReplacementWords.h"

#include "naming/state/Preferences.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"

#include <algorithm>
#include <numeric>
#include <set>
#include <sstream>

namespace qor::naming {

namespace {

constexpr int ChalcogenCount = ChalcogenSymbols.size();
constexpr int HalideCount = Halides.size();
constexpr std::array<std::string_view, ChalcogenCount> ChalcogenPrefixes{"", "thio", "seleno", "telluro"};

int Sum(const auto& counts)
{
    return std::accumulate(counts.begin(), counts.end(), 0);
}

bool EndsWithAny(std::string_view text, std::initializer_list<std::string_view> endings)
{
    return std::ranges::any_of(endings, [&](std::string_view ending) { return text.ends_with(ending); });
}

int FirstHalide(const TReplacementCounts& counts)
{
    return static_cast<int>(std::ranges::find_if(counts.Halide, [](int n) { return n > 0; }) - counts.Halide.begin());
}

/// The halides below this index are cited as class words: all halogens, or else the first pseudohalogen.
int EndOfClassHalides(const TReplacementCounts& counts)
{
    return std::clamp(FirstHalide(counts) + 1, HalogenCount, HalideCount);
}

/// Empty for any other acid.
std::string_view InorganicAcidElement(std::string_view word)
{
    if (word.ends_with("/silicic acid"))
        return "Si";
    if (word.ends_with("/boric acid"))
        return "B";
    return word.starts_with("arseno/") ? "As" : "";
}

void AppendAcidFormula(std::string& text, std::string_view element, const TReplacementCounts& counts)
{
    const auto append = [&text](std::string_view symbol, int count) {
        if (count > 0)
            text += symbol;
        if (count > 1)
            text += "_{" + std::to_string(count) + "}";
    };
    text += " (";
    append("H", Sum(counts.Single));
    append(element, 1);
    for (int chalcogen = 0; chalcogen < ChalcogenCount; ++chalcogen)
        append(ChalcogenSymbols[chalcogen], counts.Total(chalcogen));
    text += ')';
}

/// "%{O},%{S}-": the atoms that carry the acid's hydrogens.
std::string AcidLocants(const TReplacementCounts& counts)
{
    std::string locants;
    for (int chalcogen = 0; chalcogen < ChalcogenCount; ++chalcogen)
        for (int n = 0; n < counts.Single[chalcogen]; ++n)
            locants += "%{" + std::string(ChalcogenSymbols[chalcogen]) + "},";
    if (!locants.empty())
        locants.back() = '-';
    return locants;
}

/// Whether a suffix would be ambiguous without parentheses, like "hexane(dithioic) acid".
bool NeedsEnclosing(const TReplacementCounts& counts)
{
    const int sulfur = counts.Total(counts.Sulfur);
    const int selenium = counts.Total(counts.Selenium);
    return IsCASMode() ? sulfur + selenium + counts.Total(counts.Tellurium) > 1 : sulfur > 1 || selenium > 1;
}

struct TWordParts
{
    std::string Stem;
    std::string Prefixes;
    std::string Ending;

    void Elide()
    {
        const std::string firstWord = Ending.substr(0, Ending.find(' '));
        const bool vowelFollows =
            Prefixes.empty() ? StartsWithVowel(Ending) && firstWord != "us" : StartsWithVowel(Prefixes);
        if (vowelFollows && EndsWithVowel(Stem))
            Stem = ElideFinalLetter(Stem);
        if (firstWord == "ic" && !EndsWithReplacementPrefix(Prefixes))
            Prefixes = ElideFinalLetter(Prefixes);
    }

    void AddAcidLocants(const TReplacementCounts& counts)
    {
        if (counts.HasMixedChalcogens() && Sum(counts.Double) > 0 && (Ending == "ic acid" || Ending == "us acid"))
            Ending.insert(Ending.find(' ') + 1, AcidLocants(counts));
        if (Prefixes.ends_with("thio") && Ending.starts_with("us"))
            Ending.insert(0, "no");
    }
};

} // namespace

int ChalcogenIndex(TElementCode element)
{
    return static_cast<int>(std::ranges::find(ChalcogenSymbols, element.Symbol()) - ChalcogenSymbols.begin());
}

bool TReplacementCounts::HasMixedChalcogens() const
{
    int present = 0;
    for (int chalcogen = 0; chalcogen < ChalcogenCount; ++chalcogen)
        present += Total(chalcogen) > 0;
    return present > 1;
}

bool TReplacementCounts::HasHalideReplacements() const
{
    return Sum(Halide) > 0;
}

TReplacementCounts CountReplacements(const TTableGroup& group, const TMolecule& structure, const TGroupAtomMap& map)
{
    TReplacementCounts counts;
    for (int atom = 1; atom <= group.Count(); ++atom) {
        if (group.IsLRAtom(atom)) {
            ++counts.Halide.at(FindHalide(structure, map[atom], map).value());
        } else if (group.IsChalcogenPlaceholder(atom)) {
            const int chalcogen = ChalcogenIndex(structure.AtomSymbol(map[atom]));
            ++(group.IsYBAtom(atom) ? counts.Single : counts.Double).at(chalcogen);
            counts.Anionic[chalcogen] += group.IsYBAtom(atom) && group.AtomCharge(atom) == -1;
        }
    }
    return counts;
}

int VariantCode(const TTableGroup& group, const TReplacementCounts& counts)
{
    const int oxygen = counts.Total(counts.Oxygen);
    const int sulfur = counts.Total(counts.Sulfur);
    const int selenium = counts.Total(counts.Selenium);
    if (IsCASMode())
        return (oxygen + (group.Words.Modifier == "hydrazide")) * 100 + sulfur * 10 + selenium;
    const auto neutral = [&](int chalcogen) { return counts.Single[chalcogen] - counts.Anionic[chalcogen]; };
    return oxygen * 1000 + (neutral(counts.Oxygen) + sulfur) * 100 + (neutral(counts.Sulfur) + selenium) * 10 +
           neutral(counts.Selenium);
}

std::string VariantText(const TReplacementCounts& counts)
{
    std::string text;
    if (counts.HasHalideReplacements())
        for (const int count : counts.Halide)
            text += static_cast<char>('0' + count);
    return text;
}

std::string HalideWord(const TReplacementCounts& counts, int halide, bool classForm)
{
    const int count = counts.Halide.at(halide);
    if (count == 0)
        return {};
    const char* ending = classForm ? "e" : halide >= FirstCyanateHalide ? "ido" : "o";
    return MultiplyingPrefix(count) + std::string(Halides[halide].Stem) + ending;
}

std::string HalideClassWords(const TReplacementCounts& counts)
{
    std::set<std::string> words;
    for (int halide = 0; halide < EndOfClassHalides(counts); ++halide)
        words.insert(HalideWord(counts, halide, true));
    std::string text;
    for (const std::string& word : words)
        text += text.empty() ? word : " " + word;
    return text;
}

bool EndsWithReplacementPrefix(std::string_view text)
{
    return EndsWithAny(text, {"thio", "seleno", "telluro", "peroxo"});
}

bool IsInorganicAcidWord(std::string_view word)
{
    return !InorganicAcidElement(word).empty();
}

std::string ReplacementPrefixText(const TReplacementCounts& counts, bool noMultiplier, bool acidEnding,
                                  std::string_view extraWords)
{
    std::set<std::string> words;
    for (int chalcogen = counts.Sulfur; chalcogen < ChalcogenCount; ++chalcogen)
        if (const int count = counts.Total(chalcogen))
            words.insert(MultiplyingPrefix(noMultiplier ? 1 : count) + std::string(ChalcogenPrefixes[chalcogen]));
    for (int halide = acidEnding ? 0 : EndOfClassHalides(counts); halide < HalideCount; ++halide)
        words.insert(HalideWord(counts, halide, false));
    std::istringstream extras{std::string(extraWords)};
    for (std::string word; std::getline(extras, word, ',');)
        words.insert(word);

    std::string text;
    for (const std::string& word : words) {
        if (StartsWithVowel(word) && EndsWithVowel(text) && !EndsWithReplacementPrefix(text))
            text = ElideFinalLetter(text);
        text += word;
    }
    return text;
}

std::string ReplaceNameWord(std::string_view word, bool asClassName, const TReplacementCounts& counts)
{
    if (word.find('/') == std::string_view::npos)
        return {};
    TWordParts parts;
    std::string extraWords;
    std::istringstream fields{std::string(word)};
    for (std::string* field : {&parts.Stem, &parts.Ending, &extraWords})
        std::getline(fields, *field, '/');

    const bool hasStem = parts.Stem != "_";
    const bool enclose = !hasStem && !asClassName && NeedsEnclosing(counts);
    if (!hasStem)
        parts.Stem.clear();
    if (enclose)
        parts.Ending.insert(std::min(parts.Ending.find(' '), parts.Ending.size()), ")");
    const bool acidEnding =
        EndsWithAny(parts.Ending, {"ic acid", "us acid", "ic hydrazide", "us hydrazide", "ate", "ite"});
    const bool withFormula = IsCASMode() && IsInorganicAcidWord(word);

    parts.Prefixes = ReplacementPrefixText(counts, withFormula, acidEnding, extraWords);
    parts.Elide();
    if (!IsCASMode())
        parts.AddAcidLocants(counts);
    if (asClassName && !acidEnding && counts.HasHalideReplacements())
        parts.Ending += " " + HalideClassWords(counts);
    if (withFormula)
        AppendAcidFormula(parts.Ending, InorganicAcidElement(word), counts);
    return parts.Stem + (enclose ? "(" : "") + parts.Prefixes + parts.Ending;
}

} // namespace qor::naming
