#pragma once

#include "tautomers/engine/TautomerMolecule.h"

#include <optional>

namespace qor::tautomers {

/// A form as it is stored and offered.
struct TTautItem
{
    molecule::TMolecule Molecule;
    bool IsInput = false;
    TStability Stability = TStability::Stable;

    static TTautItem CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

/// The result of a search, which can be stored and offered later without searching again.
struct TTautCollection
{
    static TTautCollection CreateFromSearch(const TTautomerList& forms);
    /// Nothing when the file cannot be read or holds no form.
    static std::optional<TTautCollection> CreateFromFile(const std::string& fileName);
    [[nodiscard]] bool SaveToFile(const std::string& fileName) const;

    /// `Stable` when no item is the input.
    TStability InputStability() const;
    /// The file has no room for mass numbers: this takes them from the structure that the forms were made of.
    void CopyIsotopesFrom(molecule::TMolecule input);

    std::vector<TTautItem> Items;
};

} // namespace qor::tautomers
