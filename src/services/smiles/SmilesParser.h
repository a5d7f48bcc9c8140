#pragma once

#include "services/smiles/SmilesMolecule.h"

#include <string>
#include <string_view>

namespace qor::smiles {

struct TParseResult
{
    bool Succeeded = false;
    std::string Reason; ///< Why it failed.
    std::string Name;   ///< What follows the first blank.

    explicit operator bool() const { return Succeeded; }
};

/// Fills an empty molecule, with its hydrogens counted and its stereo settled but without coordinates.
TParseResult ParseSmiles(std::string_view text, TSmilesMolecule& molecule);

} // namespace qor::smiles
