#include "chemobjects/labels/LabelGroups.h"

#include <map>
#include <utility>

namespace qor::chemobjects {
namespace {

struct TAbbreviation
{
    std::string_view Name;
    /// As in SMILES, from the atom that is attached. "*" follows an atom that takes a second bond from outside.
    std::string_view Atoms;
};

constexpr TAbbreviation Abbreviations[] = {
    {"Me", "C"},
    {"Et", "CC"},
    {"Pr", "CCC"},
    {"n-Pr", "CCC"},
    {"i-Pr", "C(C)C"},
    {"iPr", "C(C)C"},
    {"Bu", "CCCC"},
    {"n-Bu", "CCCC"},
    {"i-Bu", "CC(C)C"},
    {"s-Bu", "C(C)CC"},
    {"t-Bu", "C(C)(C)C"},
    {"tBu", "C(C)(C)C"},
    {"Cy", "C1CCCCC1"},
    {"Ph", "C1=CC=CC=C1"},
    {"Bn", "CC1=CC=CC=C1"},
    {"Bz", "C(=O)C1=CC=CC=C1"},
    {"Ac", "C(=O)C"},
    {"Ms", "S(=O)(=O)C"},
    {"Tf", "S(=O)(=O)C(F)(F)F"},
    {"Ts", "S(=O)(=O)C1=CC=C(C)C=C1"},
    {"Boc", "C(=O)OC(C)(C)C"},
    {"Cbz", "C(=O)OCC1=CC=CC=C1"},
    {"Fmoc", "C(=O)OCC1C2=CC=CC=C2C2=CC=CC=C12"},
    {"TMS", "Si(C)(C)C"},
    // Formulae that mean rings.
    {"C6H11", "C1CCCCC1"},
    {"C6H5", "C1=CC=CC=C1"},
    {"C6H4", "C1=CC=C*C=C1"},
    {"C6F5", "C1=C(F)C(F)=C(F)C(F)=C1F"},
};

void CountHydrogens(TShorthandFragment& fragment)
{
    std::vector<int> used(fragment.Atoms.size());
    used[0] = 1;
    used[fragment.Tail] = 1;
    for (const auto& bond : fragment.Bonds) {
        used[bond.First] += bond.Order;
        used[bond.Second] += bond.Order;
    }
    for (std::size_t i = 0; i < used.size(); ++i)
        fragment.Atoms[i].HCount = std::max(0, fragment.Atoms[i].Element->ValenceList().front() - used[i]);
}

TShorthandFragment Compile(std::string_view text)
{
    TShorthandFragment fragment;
    std::vector<int> branches;
    std::map<char, int> openRings;
    int current = -1;
    int order = 1;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c == '(') {
            branches.push_back(current);
        } else if (c == ')') {
            current = branches.back();
            branches.pop_back();
        } else if (c == '=') {
            order = 2;
        } else if (c == '*') {
            fragment.Tail = current;
        } else if (c >= '1' && c <= '9') {
            if (const auto ring = openRings.extract(c))
                fragment.Bonds.push_back({current, ring.mapped(), std::exchange(order, 1)});
            else
                openRings[c] = current;
        } else {
            const std::string_view symbol = text.substr(i, i + 1 < text.size() && text[i + 1] >= 'a' ? 2 : 1);
            i += symbol.size() - 1;
            const int atom = static_cast<int>(fragment.Atoms.size());
            fragment.Atoms.push_back({molecule::TElementCollection::FindBySymbol(symbol)});
            if (current >= 0)
                fragment.Bonds.push_back({current, atom, std::exchange(order, 1)});
            current = atom;
        }
    }
    CountHydrogens(fragment);
    return fragment;
}

} // namespace

const TShorthandFragment* FindAbbreviation(std::string_view name)
{
    static const auto compiled = [] {
        std::map<std::string_view, TShorthandFragment> all;
        for (const auto& [abbreviation, atoms] : Abbreviations)
            all.emplace(abbreviation, Compile(atoms));
        return all;
    }();
    const auto found = compiled.find(name);
    return found == compiled.end() ? nullptr : &found->second;
}

} // namespace qor::chemobjects
