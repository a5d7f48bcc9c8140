#include "naming/ringnames/ComponentFusionName.h"

#include "naming/atoms/Composition.h"
#include "naming/atoms/Valence.h"
#include "naming/fused/FusionDescriptor.h"
#include "naming/state/Preferences.h"
#include "naming/text/LocantLists.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"

#include <algorithm>

namespace qor::naming {

namespace {

constexpr std::size_t Absent = std::string_view::npos;

/// One fusion prefix.
struct TAlphabetItem
{
    std::string Prefix;
    std::string Descriptor;
    /// Multiplied with "bis" and "tris".
    bool Composite = false;
    std::string FusionLetters;
};

using TAlphabetCollection = std::vector<TAlphabetItem>;

bool Contains(std::string_view text, char c)
{
    return text.find(c) != Absent;
}

/// Equal prefixes go by their letters, then by their locants.
bool IsCitedBefore(const TAlphabetItem& a, const TAlphabetItem& b)
{
    if (a.Prefix != b.Prefix) {
        const int order = CompareNameTexts(a.Prefix, b.Prefix, false);
        return order != 0 ? order < 0 : a.Prefix < b.Prefix;
    }
    return std::tie(a.FusionLetters, a.Descriptor) < std::tie(b.FusionLetters, b.Descriptor);
}

std::string LettersOfDescriptor(std::string_view descriptor)
{
    const std::size_t italics = descriptor.find('%');
    return std::string(italics == Absent ? std::string_view() : descriptor.substr(italics));
}

bool IsStandardValenceComponent(const TMolecule& system, const TPosition& match)
{
    return std::ranges::all_of(system.Atoms(), [&](const TAtom& atom) {
        return match.StructureToComponent[atom.Number] == 0 || atom.Element == "C" ||
               (atom.Charge == 0 && ChargeCorrectedValence(atom) == NamingValence(atom.Element));
    });
}

/// Makes "dibenzo" and "a,j" of equal prefixes.
TAlphabetItem Multiplied(std::span<const TAlphabetItem> run)
{
    TAlphabetItem joined = run.front();
    const int count = static_cast<int>(run.size());
    if (count == 1)
        return joined;
    joined.Prefix.insert(0, joined.Composite ? GroupMultiplyingPrefix(count) : MultiplyingPrefix(count));
    for (int index = 1; index < count; ++index) {
        const std::string& descriptor = run[index].Descriptor;
        joined.Descriptor += (Contains(descriptor, ':') ? ';' : ':') + PrimeFusionLocants(index, descriptor);
        joined.FusionLetters += run[index].FusionLetters;
    }
    if (!Contains(joined.Descriptor, ','))
        std::ranges::replace(joined.Descriptor, ':', ',');
    return joined;
}

TAlphabetCollection MultiplyEqualPrefixes(const TAlphabetCollection& prefixes)
{
    TAlphabetCollection result;
    for (auto first = prefixes.begin(); first != prefixes.end();) {
        const auto last = std::find_if(first, prefixes.end(),
                                       [&](const TAlphabetItem& item) { return item.Prefix != first->Prefix; });
        result.push_back(Multiplied({first, last}));
        first = last;
    }
    return result;
}

/// For index names: benz[a]anthracene.
bool ElidesFusionVowel(std::string_view prefix, std::string_view following)
{
    if (!StartsWithVowel(following))
        return false;
    return prefix.ends_with('a') ? !prefix.ends_with("anthra")
                                 : prefix.ends_with("benzo") || prefix.ends_with("naphtho");
}

std::string BasePart(const TAromaTableMolecule& entry, int depth, bool isomer)
{
    const std::string& name = depth == 0 ? entry.ParentName : entry.PrefixName;
    if (!isomer)
        return name;
    return IsCASMode() ? BracketLocants(name) : UnbracketLocants(name);
}

void AppendComponent(std::string& name, std::string_view component)
{
    if (!name.empty() && !component.empty() && component.front() >= '0' && component.front() <= '9')
        name += '-';
    name += component;
}

TFusionName AssembleFusionName(const TPosition& match, int depth, bool isomer, const TAlphabetCollection& prefixes)
{
    const TAromaTableMolecule& entry = *match.Entry;
    // All sides of a plain carbon ring are alike.
    const bool omitLetters =
        prefixes.size() == 1 && depth == 0 && IsSingleRingEntry(entry) && !HasNonCarbonAtom(entry.Atoms());
    const TAlphabetCollection cited = MultiplyEqualPrefixes(prefixes);

    TFusionName name;
    for (auto item = cited.begin(); item != cited.end(); ++item) {
        name.FusionLetters += item->FusionLetters;
        const std::string& following = item + 1 == cited.end() ? entry.ParentName : item[1].Prefix;
        const bool elide = IsCASMode() && ElidesFusionVowel(item->Prefix, following);
        AppendComponent(name.Text, elide ? ElideFinalLetter(item->Prefix) : item->Prefix);

        const std::string descriptor = omitLetters ? TextBesideChar(TTextSide::Before, item->Descriptor, '-')
                                                   : RenderLetterCodes(item->Descriptor);
        if (!descriptor.empty())
            name.Text += '[' + descriptor + ']';
    }
    AppendComponent(name.Text, BasePart(entry, depth, isomer));
    return name;
}

} // namespace

std::optional<TFusionName> ComponentFusionName(const TMolecule& system, const TPosition& match,
                                               const TNumbVariant& variant, bool isomer, int depth)
{
    TAlphabetCollection prefixes;
    for (const TPosition& attached : match.AttachedPositions) {
        TFusionDescriptor descriptor =
            BuildFusionDescriptor(attached, match, variant, IsStandardValenceComponent(system, attached), depth);
        if (descriptor.Text.empty())
            return std::nullopt;
        const bool attachedIsomer = !ReferenceNumbering.empty() &&
                                    IsNaphthyridineOrPhenanthroline(attached.Entry->ParentName) &&
                                    !MatchesReferenceNumbering(system, attached, *descriptor.Variant);
        std::optional<TFusionName> prefix =
            ComponentFusionName(system, attached, *descriptor.Variant, attachedIsomer, depth + 1);
        if (!prefix)
            return std::nullopt;
        const bool composite = !attached.AttachedPositions.empty() || attached.Entry->IsSpecialPrefixEntry();
        prefixes.push_back({std::move(prefix->Text), descriptor.Text, composite, LettersOfDescriptor(descriptor.Text)});
    }
    std::ranges::sort(prefixes, IsCitedBefore);
    return AssembleFusionName(match, depth, isomer, prefixes);
}

std::string PrimeFusionLocants(int primes, std::string_view descriptor)
{
    const std::size_t end = descriptor.find_first_of("-:");
    if (end == Absent)
        return std::string(descriptor);
    std::string text;
    for (const char c : descriptor.substr(0, end)) {
        if (c == ',')
            text.append(primes, '\'');
        text += c;
    }
    return text.append(primes, '\'').append(descriptor.substr(end));
}

bool IsNaphthyridineOrPhenanthroline(std::string_view name)
{
    return name.ends_with("naphthyridine") || name.ends_with("phenanthroline");
}

bool MatchesReferenceNumbering(const TMolecule& system, const TPosition& match, const TNumbVariant& variant)
{
    if (ReferenceNumbering.empty() || !IsNaphthyridineOrPhenanthroline(match.Entry->ParentName))
        return false;
    return std::ranges::all_of(system.Atoms(), [&](const TAtom& atom) {
        const int own = match.StructureToComponent[atom.Number];
        if (own == 0 || atom.Element == "C")
            return true;
        const TAtomInfo& reference = ReferenceNumbering[atom.Number - 1];
        const char letter = variant.Letters[own] ? variant.Letters[own] : NoLocantLetter;
        return reference.Locant == variant.Numbers[own] && reference.Letter == letter;
    });
}

} // namespace qor::naming
