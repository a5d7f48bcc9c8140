#include "naming/assembly/NameItem.h"

#include <utility>

namespace qor::naming {

namespace {

/// Where the component letter stands in a token and in the second half of a bond.
constexpr std::size_t ComponentPlace = 2;
constexpr std::size_t SecondComponentPlace = 6;

void AppendToken(std::string& list, std::string_view token, char separator = ',')
{
    if (!list.empty())
        list += separator;
    list += token;
}

/// `filler` stands in for the second character of a token that has none.
std::string WithComponent(std::string_view token, int component, char filler = NoLocantLetter)
{
    std::string text(token);
    if (component < 0)
        return text;
    if (text.size() == 1)
        text += filler;
    return text + static_cast<char>(component);
}

void AppendTokensOfComponent(std::string& list, std::string_view source, int component)
{
    for (const std::string_view token : SplitLocantTokens(source)) {
        if (const std::size_t joint = BondTokenJoint(token); joint != std::string_view::npos)
            AppendToken(list, WithComponent(token.substr(0, joint), component) + '-' +
                                  WithComponent(token.substr(joint + 1), component));
        else
            AppendToken(list, WithComponent(token, component));
    }
}

std::vector<std::string_view> SplitPairs(std::string_view list)
{
    std::vector<std::string_view> tokens;
    for (std::size_t start = 0; start < list.size();) {
        const std::size_t end = std::min(list.find(TIUPACItem::PairSeparator, start), list.size());
        if (end > start)
            tokens.push_back(list.substr(start, end - start));
        start = end + 1;
    }
    return tokens;
}

/// `token` is a view into `list`.
void RenameComponent(std::string& list, std::string_view token, std::size_t place, std::span<const int> letterMap)
{
    char& letter = list[token.data() - list.data() + place];
    if (const auto code = static_cast<unsigned char>(letter); code < letterMap.size())
        letter = static_cast<char>(letterMap[code]);
}

void SetLocantOfAtom(TIUPACItem& item, int atom, const TMarkedLocant& locant)
{
    item.AtomLocants.at(atom) = locant.Number;
    if (locant.HasLetter())
        item.AddMarker(atom, std::string(1, locant.Letter));
}

} // namespace

void TIUPACItem::SetLocantPairs(std::string list1, std::string list2)
{
    LocantPairs1 = std::move(list1);
    LocantPairs2 = std::move(list2);
}

void TIUPACItem::SetStereoLists(std::string first, std::string second, std::string third)
{
    FirstStereoList = std::move(first);
    SecondStereoList = std::move(second);
    ThirdList = std::move(third);
}

void TIUPACItem::LocantsFromNumbering(std::span<const TMarkedLocant> locants)
{
    int atom = 0;
    for (const TMarkedLocant& locant : locants)
        SetLocantOfAtom(*this, ++atom, locant);
}

void TIUPACItem::LocantsFromRingNumbering(std::span<const int> ringAtoms, std::span<const TMarkedLocant> locants)
{
    Markers = {};
    for (std::size_t index = 0; index < std::min(ringAtoms.size(), locants.size()); ++index)
        SetLocantOfAtom(*this, ringAtoms[index], locants[index]);
}

void TIUPACItem::NumbersToMarkers()
{
    for (int atom = 1; Numbered && atom < std::ssize(AtomLocants) && AtomLocants[atom] > 0; ++atom) {
        std::string number = std::to_string(AtomLocants[atom]);
        if (TMarkerItem* marker = Markers.Find(atom))
            marker->SetText(number + marker->Text);
        else
            AddMarker(atom, std::move(number));
    }
}

void TIUPACItem::AppendStereoListFrom(const TIUPACItem& other, int component)
{
    AppendTokensOfComponent(SecondStereoList, other.SecondStereoList, component);
    FirstStereoList = other.FirstStereoList;
}

void TIUPACItem::AppendStereoListsFrom(const TIUPACItem& other, int component)
{
    AppendTokensOfComponent(FirstStereoList, other.FirstStereoList, component);
    AppendTokensOfComponent(SecondStereoList, other.SecondStereoList, component);
    AppendTokensOfComponent(ThirdList, other.ThirdList, component);
}

void TIUPACItem::RenameComponents(std::span<const int> letterMap)
{
    for (std::string* list : {&FirstStereoList, &SecondStereoList, &ThirdList}) {
        for (const std::string_view token : SplitLocantTokens(*list)) {
            const bool atom = token.size() == ComponentPlace + 1 && BondTokenJoint(token) == std::string_view::npos;
            const bool bond = token.size() == SecondComponentPlace + 1;
            if (atom || bond)
                RenameComponent(*list, token, ComponentPlace, letterMap);
            if (bond)
                RenameComponent(*list, token, SecondComponentPlace, letterMap);
        }
    }
}

void TIUPACItem::DropBondTokens()
{
    std::string atoms;
    for (const std::string_view token : SplitLocantTokens(SecondStereoList)) {
        if (BondTokenJoint(token) == std::string_view::npos)
            AppendToken(atoms, token);
    }
    FirstStereoList.clear();
    SecondStereoList = std::move(atoms);
}

void TIUPACItem::AppendLocantPairsFrom(const TIUPACItem& other, int component)
{
    for (const auto list : {&TIUPACItem::LocantPairs1, &TIUPACItem::LocantPairs2}) {
        for (std::string_view token : SplitPairs(other.*list)) {
            // A single ring never needs the second locant of a bond.
            if (other.Monocycle && token.size() == 2)
                token.remove_suffix(1);
            AppendToken(this->*list, WithComponent(token, component, '\0'), PairSeparator);
        }
    }
}

void TIUPACItem::RenameLocantPairComponents(std::span<const int> letterMap)
{
    for (std::string* list : {&LocantPairs1, &LocantPairs2}) {
        for (const std::string_view token : SplitPairs(*list)) {
            if (token.size() == ComponentPlace + 1)
                RenameComponent(*list, token, ComponentPlace, letterMap);
        }
    }
}

} // namespace qor::naming
