#include "naming/polycycles/LocantWords.h"

#include <algorithm>

namespace qor::naming {

TLocantWord TLocantWord::OfBond(int a, int b)
{
    const auto [low, high] = std::minmax(a, b);
    return {low, high == low + 1 ? 0 : high};
}

void TLocantsCollection::Add(TLocantWord word)
{
    if (const auto place = std::lower_bound(begin(), end(), word); place == end() || *place != word)
        insert(place, word);
}

void TLocantsCollection::ReplaceRingClosureWord(int ringSize)
{
    if (ringSize != 0 && std::erase(*this, TLocantWord{1, ringSize}) > 0)
        Add({ringSize});
}

int CountCompoundLocants(const TThreeLocantWords& words)
{
    return static_cast<int>(std::ranges::count_if(words, [](TLocantWord word) { return word.High != 0; }));
}

void SortThreeLocantWords(TThreeLocantWords& words)
{
    std::ranges::sort(words);
}

} // namespace qor::naming
