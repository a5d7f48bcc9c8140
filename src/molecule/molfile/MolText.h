#pragma once

#include "molecule/molfile/SDFMolecule.h"

#include <memory>

// Molfile text is how the programs and libraries hand structures to each other.
namespace qor::molecule {

/// What `MolTextToSDFMolecule` lets pass.
struct TMolTextChecks
{
    bool AllowGenericAtoms = false;   ///< R and X.
    bool SkipAromaticity = false;     ///< Aromatic bonds stay unresolved and unchecked.
    bool AllowUntypicalAtoms = false; ///< Valences are not checked.
};

/// Reads the first record of a text, or of the file that it names, checks it and resolves its aromatic bonds.
/// Answers null on failure, with the reason kept for `TakeReaderError`. More than `MaxAtoms` atoms are a failure.
std::unique_ptr<TSDFMolecule> MolTextToSDFMolecule(std::string_view textOrFileName, bool isFileName,
                                                   TMolTextChecks checks = {});
/// The reason of the last failure, which is then forgotten.
std::string TakeReaderError();

/// The molecule of a molfile text, unchecked; null when it cannot be read.
std::unique_ptr<TSDFMolecule> MolTextToMolecule(std::string_view text);

/// These answer a record that ends with "$$$$", or an empty text when the molecule does not fit the format.
std::string MoleculeToMolText(const TMolecule& molecule);
std::string SDFMoleculeToMolText(const TSDFMolecule& molecule);

} // namespace qor::molecule
