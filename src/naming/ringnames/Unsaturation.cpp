#include "naming/ringnames/Unsaturation.h"

#include "naming/polycycles/BridgesDetectMolecule.h"
#include "naming/polycycles/LocantWords.h"
#include "naming/state/Preferences.h"
#include "naming/text/LocantLists.h"
#include "naming/text/Numerals.h"

#include <algorithm>

namespace qor::naming {

using molecule::TRing;

namespace {

constexpr int BenzeneSize = 6;

TLocantWord WordOfBond(const TIUPACItem& item, int a, int b)
{
    return TLocantWord::OfBond(item.AtomLocants[a], item.AtomLocants[b]);
}

/// The bonds of a benzene ring from bond `first` of its cycle, skipping every other one.
TThreeLocantWords Arrangement(const TIUPACItem& item, const TRing& ring, int first)
{
    TThreeLocantWords words;
    for (int index = 0; index < std::ssize(words); ++index) {
        const auto [a, b] = ring.CycleBond(first + 2 * index);
        words[index] = WordOfBond(item, a, b);
    }
    SortThreeLocantWords(words);
    return words;
}

/// The first bond, 1 or 2, of the arrangement that is cited for a benzene ring.
int PreferredArrangement(const TIUPACItem& item, const TRing& ring)
{
    const auto rank = [&](int first) {
        const TThreeLocantWords words = Arrangement(item, ring, first);
        // Index names begin with the lowest bond between consecutive locants.
        const auto simple = std::ranges::find(words, 0, &TLocantWord::High);
        const int start = simple != words.end() ? simple->Low : molecule::MaxAtoms;
        return std::tuple(IsCASMode() ? start : CountCompoundLocants(words), words[0].Low, words[1].Low, words[2].Low,
                          words);
    };
    return rank(1) <= rank(2) ? 1 : 2;
}

/// Shifts the double bonds of each benzene ring to where they are cited. Shifting them in the structure, rather than
/// choosing for each ring alone, keeps two fused rings from putting two double bonds on one atom.
void ArrangeBenzeneRings(TMolecule& system, const TIUPACItem& item)
{
    bool shifted = true;
    for (int round = 0; shifted && round < system.Rings.Count(); ++round) {
        shifted = false;
        for (const TRing* ring : system.Rings) {
            if (!IsAlternatingSixRing(*ring, system))
                continue;
            const int first = PreferredArrangement(item, *ring);
            for (int position = 1; position <= BenzeneSize; ++position) {
                const auto [a, b] = ring->CycleBond(position);
                const bool isDouble = (position - first) % 2 == 0;
                shifted = shifted || isDouble != (system.BondOrder(a, b) == 2);
                system.SetBond(a, b, isDouble ? molecule::RingDouble : molecule::RingSingle);
            }
        }
    }
}

struct TUnsaturationSets
{
    TLocantsCollection Doubles;
    TLocantsCollection Triples;
};

TUnsaturationSets WordsOfMultipleBonds(const TMolecule& system, const TIUPACItem& item)
{
    TUnsaturationSets sets;
    for (const TAtom& atom : system.Atoms())
        for (const TNeighbourEntry& bond : atom.Bonds())
            if (const int order = molecule::BondOrderOfCode(bond.Bond); order > 1 && atom.Number < bond.Atom)
                (order == 2 ? sets.Doubles : sets.Triples).Add(WordOfBond(item, atom.Number, bond.Atom));
    return sets;
}

TUnsaturationSets UnsaturationLocantSets(const TMolecule& system, const TIUPACItem& item)
{
    const auto isBenzene = [&](const TRing* ring) { return IsAlternatingSixRing(*ring, system); };
    TUnsaturationSets sets;
    if (!item.Monocycle && std::ranges::any_of(system.Rings, isBenzene)) {
        TMolecule arranged(system);
        ArrangeBenzeneRings(arranged, item);
        sets = WordsOfMultipleBonds(arranged, item);
    } else {
        sets = WordsOfMultipleBonds(system, item);
    }
    const int closingLocant = item.Monocycle ? system.Count() : IsCASMode() ? item.AtomLocants[0] : 0;
    sets.Doubles.ReplaceRingClosureWord(closingLocant);
    sets.Triples.ReplaceRingClosureWord(closingLocant);
    return sets;
}

std::string CodedWords(const TLocantsCollection& words)
{
    std::string text;
    for (const TLocantWord& word : words) {
        if (!text.empty())
            text += TIUPACItem::PairSeparator;
        text += static_cast<char>(word.Low);
        if (word.High != 0)
            text += static_cast<char>(word.High);
    }
    return text;
}

int CountBonds(std::string_view text)
{
    return text.empty() ? 0 : static_cast<int>(std::ranges::count(text, TIUPACItem::PairSeparator)) + 1;
}

std::string WithEndings(const TIUPACItem& item, bool omitSingleLocant, bool locantsInFront)
{
    std::string name = item.ComponentText;
    const int doubles = CountBonds(item.LocantPairs1);
    const int triples = CountBonds(item.LocantPairs2);
    if (doubles + triples == 0)
        return name;
    if (!name.ends_with(']')) {
        const std::string_view dropped = (doubles > 0 ? doubles : triples) == 1 ? "ane" : "ne";
        name.resize(name.size() - std::min(name.size(), dropped.size()));
    }

    const bool cite = !omitSingleLocant || doubles + triples > 1;
    const auto addEnding = [&](const std::string& bonds, int count, const char* ending) {
        if (count == 0)
            return;
        if (cite && std::exchange(locantsInFront, false))
            name.insert(0, DoubleLocantListText(bonds, item.Monocycle) + '-');
        else if (cite)
            name += '-' + DoubleLocantListText(bonds, item.Monocycle) + '-';
        name += MultiplyingPrefix(count) + ending;
    };
    addEnding(item.LocantPairs1, doubles, triples == 1 ? "en" : "ene");
    addEnding(item.LocantPairs2, triples, "yne");
    return name;
}

} // namespace

TUnsaturationTexts UnsaturationLocants(const TMolecule& system, const TIUPACItem& item)
{
    const TUnsaturationSets sets = UnsaturationLocantSets(system, item);
    return {CodedWords(sets.Doubles), CodedWords(sets.Triples)};
}

void SetVonBaeyerUnsaturation(const TMolecule& system, TIUPACItem& item)
{
    if (item.Numbered)
        return;
    TUnsaturationTexts texts = UnsaturationLocants(system, item);
    item.SetLocantPairs(std::move(texts.Doubles), std::move(texts.Triples));
}

std::string InsertUnsaturationEndings(const TIUPACItem& item, bool omitSingleLocant)
{
    return WithEndings(item, omitSingleLocant, false);
}

std::string PrefixUnsaturationLocants(const TIUPACItem& item, bool omitSingleLocant)
{
    return WithEndings(item, omitSingleLocant, true);
}

} // namespace qor::naming
