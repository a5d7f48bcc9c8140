#include "naming/prefixes/Prefixes.h"
#include "naming/state/Preferences.h"
#include "naming/text/LocantLists.h"
#include "naming/text/NameText.h"

namespace qor::naming {
namespace {

std::string RadicalStem(std::string parent, bool keepAne)
{
    constexpr std::string_view Thiophene = "thiophene";
    constexpr std::string_view Ane = "ane";
    if (parent.ends_with(Thiophene))
        return parent.substr(0, parent.size() - Thiophene.size()) + "thien";
    if (parent.ends_with(Ane) && !keepAne)
        return parent.substr(0, parent.size() - Ane.size());
    return EndsWithVowel(parent) ? ElideFinalLetter(parent) : parent;
}

} // namespace

std::string SubstituentRadicalName(const TIUPACItem& item, const TMarkedLocant& locant, int valence,
                                   const TRadicalOptions& options)
{
    static constexpr const char* Endings[] = {"yl", "ylidene", "ylidyne"};
    if (valence < 1 || valence > std::ssize(Endings) || item.ComponentText.empty())
        return {};
    const char* ending = Endings[valence - 1];
    const std::size_t headLength = item.ComponentText.find('>') + 1;
    const std::string head = item.ComponentText.substr(0, headLength);
    std::string stem = RadicalStem(item.ComponentText.substr(headLength), options.KeepAne);

    const std::string locants =
        locant.Text() + (options.WithAddedHydrogen ? AddedHydrogenText(item.SecondStereoList) : "");
    if (!options.WithLocants || locants.empty())
        return head + stem + ending;
    const std::string hydro = item.Numbered ? SplitHydroPrefix(stem) : std::string();
    if (!Preferences().LocantsBeforeName || !options.LocantInside || IsComplexName(stem) ||
        hydro.find("%{H}-") != std::string::npos)
        return head + hydro + stem + '-' + locants + '-' + ending;
    return head + (hydro.empty() ? "" : hydro + '-') + locants + '-' + stem + ending;
}

} // namespace qor::naming
