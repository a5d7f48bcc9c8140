#include "naming/fused/FusionDescriptor.h"

#include "lib/core/Strings.h"
#include "naming/assembly/Locant.h"
#include "naming/assembly/Words.h"

#include <algorithm>
#include <bitset>
#include <climits>
#include <tuple>

namespace qor::naming {

namespace {

using TCodeSet = std::bitset<UCHAR_MAX + 1>;

TCodeSet CodesOf(std::string_view text, bool (*allowed)(char))
{
    TCodeSet codes;
    for (const char code : text)
        if (allowed == nullptr || allowed(code))
            codes.set(static_cast<unsigned char>(code));
    return codes;
}

bool IsBetter(const TVariantLocants& a, const TVariantLocants& b)
{
    if (IsLowerLocantSet(a.Numbers, b.Numbers))
        return true;
    return !IsLowerLocantSet(b.Numbers, a.Numbers) && std::tie(a.Numbers, a.Letters) < std::tie(b.Numbers, b.Letters);
}

/// Lettered positions inside the side are not cited.
std::string LocantsText(const TVariantLocants& locants, int primes)
{
    std::string text;
    for (std::size_t place = 0; place < locants.Numbers.size(); ++place) {
        const char letter = locants.Letters[place];
        if (letter != 0 && place > 0 && place + 1 < locants.Numbers.size())
            continue;
        text += (text.empty() ? "" : ",") + std::to_string(static_cast<unsigned char>(locants.Numbers[place]));
        if (letter != 0)
            text += letter;
        text.append(primes, '\'');
    }
    return text;
}

std::vector<std::string> SplitAtCommas(std::string_view text)
{
    std::vector<std::string> items;
    int position = 1;
    for (std::string item; core::NextWord(text, position, ",", item);)
        items.push_back(item);
    return items;
}

bool NeedsNoLocants(const TPosition& attached, bool standardValence, int depth)
{
    const TAromaTableMolecule& entry = *attached.Entry;
    return entry.IsMonocycle && attached.AttachedPositions.empty() &&
           (entry.HeteroCode == NoHeteroCode || (standardValence && DropsPrefixLocants(entry.PrefixName, depth)));
}

} // namespace

std::optional<TFusionSide> FusionLettersOf(const TNumbVariant& variant, const TBonds& fusionBonds,
                                           const TPosition& base)
{
    const TAtomMap& toStructure = base.ComponentToStructure;
    const int count = static_cast<int>(variant.Locants.size());
    const auto sideAt = [&](int index) -> const TLocant& { return variant.Locants[index % count]; };
    const auto isFused = [&](int index) {
        return fusionBonds.Find(toStructure[sideAt(index).FromAtom], toStructure[sideAt(index).ToAtom]) != nullptr;
    };

    int start = 0;
    while (start < count && (!isFused(start) || isFused(start + count - 1)))
        ++start;
    if (start == count)
        return std::nullopt;

    TFusionSide side{{toStructure[sideAt(start).FromAtom]}, {}};
    for (int index = start; index < start + fusionBonds.Count(); ++index) {
        if (!isFused(index))
            return std::nullopt;
        side.Letters += sideAt(index).Letter;
        side.Atoms.push_back(toStructure[sideAt(index).ToAtom]);
    }
    return side;
}

TVariantLocants VariantLocantsOf(const TNumbVariant& variant, std::span<const int> atoms, const TPosition& position)
{
    TVariantLocants locants;
    for (const int atom : atoms) {
        const int own = position.StructureToComponent[atom];
        if (own < 1 || own > variant.AtomCount())
            return {};
        locants.Numbers += static_cast<char>(variant.Numbers[own]);
        locants.Letters += variant.Letters[own];
    }
    return locants;
}

TFusionDescriptor BuildFusionDescriptor(const TPosition& attached, const TPosition& parent,
                                        const TNumbVariant& parentVariant, bool standardValence, int depth)
{
    const std::optional<TFusionSide> side = FusionLettersOf(parentVariant, attached.FusionBonds, parent);
    if (!side)
        return {};

    TFusionDescriptor descriptor;
    TVariantLocants best;
    for (const TNumbVariant& variant : attached.Entry->NumbVariants) {
        TVariantLocants locants = VariantLocantsOf(variant, side->Atoms, attached);
        if (!locants.Numbers.empty() && (descriptor.Variant == nullptr || IsBetter(locants, best))) {
            best = std::move(locants);
            descriptor.Variant = &variant;
        }
    }
    if (descriptor.Variant == nullptr)
        return {};

    std::string own = LocantsText(best, depth);
    std::string ofParent = depth == 0 ? "%{" + EncodeLettersBeyondZ(side->Letters) + "}"
                                      : LocantsText(VariantLocantsOf(parentVariant, side->Atoms, parent), depth - 1);
    if (depth > 0 && IsLocantListOutOfOrder(ofParent)) {
        ofParent = ReverseLocantList(ofParent);
        own = ReverseLocantList(own);
    }
    descriptor.Text =
        NeedsNoLocants(attached, standardValence, depth) ? ofParent : own + (depth == 0 ? '-' : ':') + ofParent;
    return descriptor;
}

bool IsLowerLocantSet(std::string_view a, std::string_view b, bool (*allowed)(char))
{
    const TCodeSet inA = CodesOf(a, allowed);
    const TCodeSet inB = CodesOf(b, allowed);
    for (std::size_t code = 0; code < inA.size(); ++code)
        if (inA[code] != inB[code])
            return inA[code];
    return false;
}

std::string EncodeLettersBeyondZ(std::string_view letters)
{
    std::string encoded(letters);
    for (char& letter : encoded)
        if (const int code = static_cast<unsigned char>(letter); code > 'z')
            letter = static_cast<char>(FirstCodeBeyondZ + (code - 'a') % AlphabetSize);
    return encoded;
}

std::string RenderLetterCodes(std::string_view text)
{
    std::string rendered;
    for (std::size_t place = 0; place < text.size(); ++place) {
        const int beyond = static_cast<unsigned char>(text[place]) - FirstCodeBeyondZ;
        if (beyond < 0) {
            rendered += text[place];
            continue;
        }
        rendered += static_cast<char>('a' + beyond % AlphabetSize);
        rendered += "}_{" + std::to_string(beyond / AlphabetSize + 1) + "}";
        if (text.substr(place + 1).starts_with('}'))
            ++place;
        else
            rendered += "%{";
    }
    return rendered;
}

bool DropsPrefixLocants(std::string_view prefixName, int depth)
{
    return IsOneOf(prefixName, {"oxireno", "thiireno", "selenireno", "tellurireno"}) ||
           (depth > 0 && IsOneOf(prefixName, {"[1,3]dioxolo", "[1,3]dithiolo", "1,3-dioxolo", "1,3-dithiolo",
                                              "[1,3,2]dioxaborolo", "1,3,2-dioxaborolo"}));
}

bool IsLocantListOutOfOrder(std::string_view text)
{
    return !std::ranges::is_sorted(SplitAtCommas(text), {}, [](const std::string& item) {
        const TMarkedLocant locant = ParseLocant(item);
        return std::tuple(locant.Number, locant.Letter, locant.Primes);
    });
}

std::string ReverseLocantList(std::string_view text)
{
    std::string reversed;
    for (const std::string& item : SplitAtCommas(text))
        reversed.insert(0, reversed.empty() ? item : item + ',');
    return reversed;
}

} // namespace qor::naming
