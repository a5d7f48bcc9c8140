#pragma once

#include "molecule/molfile/MolFile.h"

namespace qor::molecule {

/// The contents of an MDL reaction file, V2000. Agents are not read.
struct TRXNFile
{
    /// Throws `EFail` when the text is no valid reaction file.
    static TRXNFile CreateFromText(TLineReader& reader);

    void AddReactant(TMolFile molFile) { Reactants.push_back(std::move(molFile)); }
    void AddProduct(TMolFile molFile) { Products.push_back(std::move(molFile)); }

    /// Appends the file. Throws `EFail`, before appending, when a structure does not fit the format.
    void Write(std::string& text) const;

    std::string Name;
    std::string Comment;
    std::vector<TMolFile> Reactants;
    std::vector<TMolFile> Products;
};

/// Nothing when the text is no valid reaction file.
std::optional<TRXNFile> ReadRXNText(std::string_view text);

} // namespace qor::molecule
