#include "naming/fused/HantzschWidman.h"

#include "naming/atoms/ElementList.h"
#include "naming/state/Preferences.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"

#include <array>

namespace qor::naming {

namespace {

constexpr int SmallestRing = 3;
constexpr int LargestRing = 10;
constexpr int SixRing = 6;
constexpr int BenzoAtoms = 4;
/// An element takes two characters of a hetero code and its count one.
constexpr int HeteroRunLength = 3;

/// The stems of one ring size, without the final "e" of a name or "o" of a prefix.
struct TStems
{
    std::string_view Unsaturated;
    std::string_view Saturated;
    std::string_view SaturatedWithNitrogen;
};

constexpr std::array<TStems, LargestRing - SmallestRing + 1> StemsBySize{{
    {"iren", "iran", "iridin"},
    {"et", "etan", "etidin"},
    {"ol", "olan", "olidin"},
    {"in", "an", "an"},
    {"epin", "epan", "epan"},
    {"ocin", "ocan", "ocan"},
    {"onin", "onan", "onan"},
    {"ecin", "ecan", "ecan"},
}};

bool HasNitrogen(std::string_view heteroCode)
{
    for (std::size_t run = 0; run < heteroCode.size(); run += HeteroRunLength)
        if (heteroCode.substr(run).starts_with("N "))
            return true;
    return false;
}

bool IsNitrogenClass(TElementCode element)
{
    return IsAnyOf(element, {"N", "Si", "Ge", "Sn", "Pb"});
}

bool IsBoronClass(TElementCode element)
{
    return IsAnyOf(element, {"B", "F", "Cl", "Br", "I", "P", "As", "Sb"});
}

std::string_view NewStem(int size, bool nitrogen, TElementCode last, bool saturated)
{
    if (size == SixRing && !saturated && IsBoronClass(last))
        return "inin";
    if (size == SixRing && saturated && (IsNitrogenClass(last) || IsBoronClass(last)))
        return "inan";
    const TStems& stems = StemsBySize[size - SmallestRing];
    return !saturated ? stems.Unsaturated : nitrogen ? stems.SaturatedWithNitrogen : stems.Saturated;
}

/// The rules of 1979 have no saturated stems for the larger nitrogen rings.
std::string_view OldStem(int size, bool nitrogen, TElementCode last, bool saturated)
{
    const TStems& stems = StemsBySize[size - SmallestRing];
    if (nitrogen && size == SmallestRing && !saturated)
        return "irin";
    if (nitrogen)
        return saturated && size < SixRing ? stems.SaturatedWithNitrogen : stems.Unsaturated;
    if (size == SixRing && saturated && IsAnyOf(last, {"B", "P"}))
        return "inan";
    return saturated && !(size == SixRing && IsNitrogenClass(last)) ? stems.Saturated : stems.Unsaturated;
}

std::string CycloStem(int size)
{
    return "cyclo" + ElideFinalLetter(NumeralName(size, true));
}

} // namespace

std::string HantzschWidmanStem(int ringSize, std::string_view heteroCode, TRingNameForm form, bool saturated)
{
    const bool prefix = form == TRingNameForm::Prefix;
    if (heteroCode.size() < HeteroRunLength)
        return prefix ? "cyclo" + NumeralName(ringSize, true) : CycloStem(ringSize) + "ene";

    const bool newStems = Preferences().NewHantzschWidmanStems;
    const bool nitrogen = HasNitrogen(heteroCode);
    const TElementCode last = heteroCode.substr(heteroCode.size() - HeteroRunLength);
    const bool tabulated = ringSize >= SmallestRing && ringSize <= LargestRing;
    const std::string stem = tabulated
                                 ? std::string((newStems ? NewStem : OldStem)(ringSize, nitrogen, last, saturated))
                                 : CycloStem(ringSize) + (saturated ? "an" : "in");
    if (prefix)
        return stem + 'o';
    const bool bare = !newStems && !nitrogen && (!tabulated || stem.ends_with("in"));
    return bare ? stem : stem + 'e';
}

std::string HantzschWidmanName(std::span<const TAtomInfo> numbering, std::string_view heteroCode, TRingNameForm form,
                               TRunTimeType type, bool hyphenLocants, bool saturated)
{
    const int atomCount = static_cast<int>(numbering.size());
    const THeterosInfo heteros(numbering, THeteroOrder::Seniority);
    if (heteros.IsEmpty())
        return HantzschWidmanStem(atomCount, heteroCode, form, saturated);

    const bool benzo = type == TRunTimeType::BenzoHeterocycle;
    std::string prefixes = benzo ? "benzo" : "";
    std::string locants = heteros.HantzschWidmanPrefixes(atomCount, prefixes, hyphenLocants);
    const bool informative = locants.find(',') != std::string::npos || locants.find("${l}") != std::string::npos;
    if (locants.empty() || !(benzo || (informative && atomCount != SmallestRing)))
        locants.clear();
    else
        locants = hyphenLocants ? locants + "-" : "[" + locants + "]";

    const std::string stem = HantzschWidmanStem(atomCount - (benzo ? BenzoAtoms : 0), heteroCode, form, saturated);
    if (EndsWithVowel(prefixes) && StartsWithVowel(stem))
        prefixes.pop_back();
    return locants + prefixes + stem;
}

} // namespace qor::naming
