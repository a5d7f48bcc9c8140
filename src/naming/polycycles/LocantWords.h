#pragma once

#include <array>
#include <compare>
#include <vector>

namespace qor::naming {

/// The locants of a multiple bond: `{1, 7}` is cited as 1(7).
struct TLocantWord
{
    int Low = 0;
    int High = 0; ///< 0 when it follows `Low`.

    /// Of the bond between two locants, in either order.
    static TLocantWord OfBond(int a, int b);

    friend auto operator<=>(const TLocantWord&, const TLocantWord&) = default;
};

/// Locant words in ascending order, each once.
struct TLocantsCollection : std::vector<TLocantWord>
{
    void Add(TLocantWord word);
    /// 1(n) becomes n, as CAS names have it for the bond that closes a main ring of n atoms.
    void ReplaceRingClosureWord(int ringSize);
};

/// The double bonds of one arrangement of a benzene ring.
using TThreeLocantWords = std::array<TLocantWord, 3>;

int CountCompoundLocants(const TThreeLocantWords& words);
void SortThreeLocantWords(TThreeLocantWords& words);

} // namespace qor::naming
