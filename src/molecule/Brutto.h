#pragma once

#include "molecule/Atom.h"

#include <map>
#include <string>

namespace qor::molecule {

/// Counts words, such as element symbols, and joins them in the order of their character codes.
class TBruttoCollection
{
public:
    enum class TJoinMode
    {
        CountAfter, ///< "C2H6"
        CountBefore ///< "2C6H"
    };

    /// An isotope is counted apart, as "(13C)". A text that does not begin with a letter is ignored.
    void AddElement(std::string_view text, int count, int isotope = 0);
    /// Counts a word for the atom's element, charge or hydrogens, unsaturation, wedges and degree.
    void AddAtomEnvironment(const TAtom& atom);
    std::string JoinText(TJoinMode mode) const;

private:
    std::map<std::string, int> m_counts;
};

} // namespace qor::molecule
