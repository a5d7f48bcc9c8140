#pragma once

#include "molecule/molfile/SDFMolecule.h"

#include <sstream>

namespace qor::molecule::test {

/// Atoms are symbols with an optional +, - or . (radical). Bonds are written "1-2", with = for a double bond,
/// # triple, : aromatic, ^ a solid and _ a hashed wedge; "1-2=3" goes on from the last atom.
inline TMolFile SketchFile(const std::string& atoms, const std::string& bonds)
{
    TMolFile file;
    std::istringstream atomWords(atoms);
    for (std::string word; atomWords >> word;) {
        const auto place = static_cast<int>(file.Atoms.size());
        file.Atoms.push_back({.X = 1.0 * place,
                              .Y = 0.5 * (place % 2),
                              .Symbol = word.substr(0, word.find_first_of("+-.")),
                              .Charge = word.ends_with('+') - word.ends_with('-'),
                              .Radical = word.ends_with('.') ? TRadicalKind::Doublet : TRadicalKind::None});
    }
    std::istringstream bondWords(bonds);
    for (std::string word; bondWords >> word;) {
        std::istringstream path(word);
        int from = 0;
        path >> from;
        char sign = 0;
        for (int to = 0; path >> sign >> to; from = to) {
            const auto type = static_cast<int>(std::string_view("-=#:^_").find(sign)) + 1;
            file.Bonds.push_back(
                {from, to, type > 4 ? TMolBondType::Single : static_cast<TMolBondType>(type),
                 sign == '^' ? TMolBondStereo::Up : (sign == '_' ? TMolBondStereo::Down : TMolBondStereo::None)});
        }
    }
    return file;
}

/// With hydrogens counted and bonds classified.
inline TMolecule Sketch(const std::string& atoms, const std::string& bonds = {})
{
    return TSDFMolecule(SketchFile(atoms, bonds));
}

inline TMolecule Perceived(const std::string& atoms, const std::string& bonds)
{
    TMolecule molecule = Sketch(atoms, bonds);
    molecule.PerceiveStructure();
    return molecule;
}

inline TMolecule Benzene()
{
    return Perceived("C C C C C C", "1=2-3=4-5=6-1");
}

} // namespace qor::molecule::test
