#pragma once

#include "molecule/Molecule.h"
#include "naming/Types.h"

namespace qor::naming {

/// A pattern, and its attachment codes in the form of `TGroupWords::AttachmentMarks`.
struct TParsedPattern
{
    TMolecule Molecule;
    std::string AttachmentMarks;
};

/// Reads the notation of data/naming/groups.txt: "RC(=O)[NH2:25]". Throws `EFail` for a malformed text.
/// Digits close rings with single bonds, as in SMILES; the bonds are left unclassified.
TParsedPattern ParsePattern(std::string_view text);

} // namespace qor::naming
