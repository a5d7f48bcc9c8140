#pragma once

#include "naming/assembly/NameItem.h"

namespace qor::molecule {
class TLineReader;
class TSDFMolecule;
} // namespace qor::molecule

// From a molfile to its names, in the current mode. These need no window and throw nothing for bad input.
namespace qor::naming {

/// Either names, the preferred one first, or the reason why there are none.
struct TNamingResult
{
    TIUPACItemCollection Names;
    std::string Error;

    explicit operator bool() const { return !Names.IsEmpty(); }
};

TNamingResult NameStructure(const molecule::TSDFMolecule& record);
/// Names the next SD record and moves behind it, also when it is malformed. `source` is for the error text.
TNamingResult NameNextRecord(molecule::TLineReader& reader, std::string_view source);

/// Nothing when the file cannot be opened as a text.
std::optional<std::string> ReadMolfileText(const std::string& path);
/// Names the file's first record.
TNamingResult NameMolfile(const std::string& path);

} // namespace qor::naming
