#pragma once

#include "molecule/molfile/LineReader.h"
#include "services/smiles/SmilesMolecule.h"

#include <string>

namespace qor::smiles {

/// Reads the next record of a molfile or SDfile into an empty molecule, settles its stereo and folds its hydrogens.
/// Whatever the outcome, the reader is left at the following record. Some failures set `error`; the others leave it.
bool ReadMolRecord(molecule::TLineReader& reader, TSmilesMolecule& molecule, std::string& error);

} // namespace qor::smiles
