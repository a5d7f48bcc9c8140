#include "molecule/Brutto.h"

#include "lib/core/Strings.h"
#include "molecule/Molecule.h"

#include <algorithm>

namespace qor::molecule {

void TBruttoCollection::AddElement(std::string_view text, int count, int isotope)
{
    const std::string symbol = core::TrimStr(text);
    if (const char first = core::UpperCaseChar(symbol[0]); first < 'A' || first > 'Z')
        return;
    m_counts[isotope != 0 ? "(" + std::to_string(isotope) + symbol + ")" : symbol] += count;
}

void TBruttoCollection::AddAtomEnvironment(const TAtom& atom)
{
    const auto has = [&](bool (*test)(int)) { return std::ranges::any_of(atom.Bonds(), test, &TNeighbourEntry::Bond); };
    const bool aromatic = RecordHasAromaticBond(atom);

    std::string word = atom.Element.Trimmed() + std::to_string(atom.Charge != 0 ? atom.Charge : atom.HCount);
    if (aromatic)
        word += 'a';
    if (!aromatic && has(IsDoubleBondKind))
        word += 'd';
    if (!aromatic && has(IsTripleBondKind))
        word += 't';
    if (StereoMatching && has(IsUpStereoMark))
        word += 'u';
    if (StereoMatching && has(IsDownStereoMark))
        word += 'n';
    ++m_counts[word + std::to_string(AtomRecordDegree(atom))];
}

std::string TBruttoCollection::JoinText(TJoinMode mode) const
{
    std::string text;
    for (const auto& [word, count] : m_counts)
        text += mode == TJoinMode::CountAfter ? word + std::to_string(count) : std::to_string(count) + word;
    return text;
}

const std::string& TMolecule::FormulaText(bool includeGeneric)
{
    TBruttoCollection elements;
    int hydrogens = 0;
    for (const TAtom& atom : m_atoms) {
        if (includeGeneric || !atom.Element.IsGeneric())
            elements.AddElement(atom.Element.Text(), 1, atom.Isotope);
        hydrogens += atom.HCount;
    }
    if (hydrogens > 0)
        elements.AddElement("H", hydrogens);
    return CodeText = elements.JoinText(TBruttoCollection::TJoinMode::CountAfter);
}

const std::string& TMolecule::BuildMoleculeCode()
{
    constexpr int CountWidth = 3;
    TBruttoCollection environments;
    for (const TAtom& atom : m_atoms)
        environments.AddAtomEnvironment(atom);
    return CodeText = core::PadLeftChar(std::to_string(Count()), '0', CountWidth) +
                      environments.JoinText(TBruttoCollection::TJoinMode::CountBefore);
}

} // namespace qor::molecule
