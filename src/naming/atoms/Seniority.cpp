#include "naming/atoms/Seniority.h"

#include "naming/atoms/ElementList.h"
#include "naming/atoms/Valence.h"
#include "naming/state/Preferences.h"
#include "naming/text/NameText.h"

#include <span>

namespace qor::naming {

namespace {

struct TElementWord
{
    TElementCode Element;
    std::string_view Word;
};

/// The most senior element comes first.
constexpr TElementWord Prefixes[] = {
    {"F", "fluora"},      {"Cl", "chlora"},  {"Br", "broma"},     {"I", "ioda"},       {"At", "astata"},
    {"O", "oxa"},         {"S", "thia"},     {"Se", "selena"},    {"Te", "tellura"},   {"Po", "polona"},
    {"N", "aza"},         {"P", "phospha"},  {"As", "arsa"},      {"Sb", "stiba"},     {"Bi", "bisma"},
    {"Si", "sila"},       {"Ge", "germa"},   {"Sn", "stanna"},    {"Pb", "plumba"},    {"B", "bora"},
    {"Al", "alumina"},    {"Ga", "galla"},   {"In", "inda"},      {"Tl", "thalla"},    {"Zn", "zinca"},
    {"Cd", "cadma"},      {"Hg", "mercura"}, {"Cu", "cupra"},     {"Ag", "argenta"},   {"Au", "aura"},
    {"Ni", "nickela"},    {"Pd", "pallada"}, {"Pt", "platina"},   {"Co", "cobalta"},   {"Rh", "rhoda"},
    {"Ir", "irida"},      {"Fe", "ferra"},   {"Ru", "ruthena"},   {"Os", "osma"},      {"Mn", "mangana"},
    {"Tc", "techneta"},   {"Re", "rhena"},   {"Cr", "chroma"},    {"Mo", "molybda"},   {"W", "tungsta"},
    {"V", "vanada"},      {"Nb", "nioba"},   {"Ta", "tantala"},   {"Ti", "titana"},    {"Zr", "zircona"},
    {"Hf", "hafna"},      {"Sc", "scanda"},  {"Y", "yttra"},      {"La", "lanthana"},  {"Ce", "cera"},
    {"Pr", "praseodyma"}, {"Nd", "neodyma"}, {"Pm", "prometha"},  {"Sm", "samara"},    {"Eu", "europa"},
    {"Gd", "gadolina"},   {"Tb", "terba"},   {"Dy", "dysprosa"},  {"Ho", "holma"},     {"Er", "erba"},
    {"Tm", "thula"},      {"Yb", "ytterba"}, {"Lu", "luteta"},    {"Ac", "actina"},    {"Th", "thora"},
    {"Pa", "protactina"}, {"U", "urana"},    {"Np", "neptuna"},   {"Pu", "plutona"},   {"Am", "america"},
    {"Cm", "cura"},       {"Bk", "berkela"}, {"Cf", "californa"}, {"Es", "einsteina"}, {"Fm", "ferma"},
    {"Md", "mendeleva"},  {"No", "nobela"},  {"Lr", "lawrenca"},  {"Be", "berylla"},   {"Mg", "magnesa"},
    {"Ca", "calca"},      {"Sr", "stronta"}, {"Ba", "bara"},      {"Ra", "rada"},      {"Li", "litha"},
    {"Na", "soda"},       {"K", "potassa"},  {"Rb", "rubida"},    {"Cs", "cesia"},     {"Fr", "franca"}};
static_assert(std::size(Prefixes) == NoHeteroSeniority);

constexpr TElementWord ChainPrefixStems[] = {
    {"Si", "silica"}, {"S", "sulfa"}, {"Ge", "germana"}, {"Sb", "antimona"}, {"W", "wolframa"}};

constexpr TElementWord ChainHeteroStems[] = {
    {"O", "oxida"}, {"S", "sulfa"}, {"Se", "sela"}, {"Te", "tella"}, {"Bi", "bismutha"}};

constexpr TElementCode IUPACHydrides[] = {"N", "P", "As", "Sb", "Bi", "Si", "Ge", "Sn", "Pb", "B",
                                          "O", "S", "Se", "Te", "F",  "Cl", "Br", "I",  "C"};
constexpr TElementCode CASHydrides[] = {"N", "P", "As", "Sb", "Bi", "B",  "Si", "Ge", "Sn", "Pb",
                                        "O", "S", "Se", "Te", "F",  "Cl", "Br", "I",  "C"};

std::string StemOrPrefix(std::span<const TElementWord> stems, TElementCode element)
{
    const auto found = std::ranges::find(stems, element, &TElementWord::Element);
    return found != stems.end() ? std::string(found->Word) : ReplacementPrefix(element);
}

} // namespace

int HeteroAtomSeniority(TElementCode element)
{
    return static_cast<int>(std::ranges::find(Prefixes, element, &TElementWord::Element) - std::begin(Prefixes));
}

std::string ReplacementPrefix(TElementCode element, bool onium)
{
    const int seniority = HeteroAtomSeniority(element);
    if (seniority == NoHeteroSeniority)
        return {};
    const std::string_view prefix = Prefixes[seniority].Word;
    return onium ? ElideFinalLetter(prefix) + "onia" : std::string(prefix);
}

std::string HantzschWidmanPrefix(TElementCode element, int ringSize, bool isLastGroup)
{
    // With the older ending "ine" these rings would bear the names of the hydrides phosphine, arsine and stibine.
    if (isLastGroup && ringSize == 6 && !Preferences().NewHantzschWidmanStems) {
        const TElementWord stems[] = {{"P", "phosphor"}, {"As", "arsen"}, {"Sb", IsCASMode() ? "stibin" : "antimon"}};
        return StemOrPrefix(stems, element);
    }
    return ReplacementPrefix(element);
}

std::string ChainPrefixStem(TElementCode element)
{
    return StemOrPrefix(ChainPrefixStems, element);
}

std::string ChainHeteroStem(TElementCode element)
{
    return StemOrPrefix(ChainHeteroStems, element);
}

int ParentHydrideRank(TElementCode element)
{
    const std::span<const TElementCode> order = IsCASMode() ? CASHydrides : IUPACHydrides;
    const auto found = std::ranges::find(order, element);
    return found != order.end() ? static_cast<int>(found - order.begin()) + 1 : -1;
}

bool IsParentHydrideElement(TElementCode element)
{
    return ParentHydrideRank(element) > 0;
}

bool PrecedesInPrefixList(TElementCode a, TElementCode b)
{
    return IsParentHydrideElement(a) && (!IsParentHydrideElement(b) || ParentHydrideRank(a) < ParentHydrideRank(b));
}

bool IsChainHeteroAtom(TElementCode element, bool oddPosition)
{
    if (!IsCASMode())
        return element != "C" && IsParentHydrideElement(element) && !IsHalogenAtom(element);
    return oddPosition ? IsAnyOf(element, {"Si", "Ge", "Sn", "Pb"}) : IsChalcogenAtom(element) || element == "N";
}

bool IsAlternatingPair(TElementCode odd, TElementCode even)
{
    if (odd == even || !IsChainHeteroAtom(odd, true) || !IsChainHeteroAtom(even, false))
        return false;
    return IsCASMode() || HeteroAtomSeniority(even) < HeteroAtomSeniority(odd);
}

bool LongerOrLowerFirst(std::string_view a, std::string_view b, bool lengthOnly)
{
    if (lengthOnly || a.size() != b.size())
        return a.size() > b.size();
    return a < b;
}

bool SameRank(std::string_view a, std::string_view b, bool lengthOnly)
{
    return lengthOnly ? a.size() == b.size() : a == b;
}

bool InterleavedFirst(std::string_view a, std::string_view b, bool lengthOnly)
{
    if (lengthOnly || a.size() != b.size())
        return a.size() > b.size();
    const auto [evenA, oddA] = SplitAlternate(a);
    const auto [evenB, oddB] = SplitAlternate(b);
    return evenA != evenB ? evenA < evenB : oddA > oddB;
}

} // namespace qor::naming
