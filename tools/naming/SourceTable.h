#pragma once

#include "molecule/Molecule.h"
#include "naming/tables/DataFile.h"

#include <stdexcept>
#include <vector>

namespace qor::naming::compiler {

/// What is wrong with a table; line 0 stands for the table as a whole.
class ETableError : public std::runtime_error
{
public:
    ETableError(int line, const std::string& message) : std::runtime_error(message), Line(line) {}

    int Line = 0;
};

/// A line of a source table that is neither empty nor a comment, which starts with "#".
struct TSourceRow
{
    int Line = 0;
    std::string Text; ///< Trimmed.

    /// Two or more blanks separate columns, so a text may hold single ones.
    std::vector<std::string> Columns() const;
    /// Throws unless the text is a whole number in the range.
    int Number(std::string_view text, int low, int high) const;
    /// A pattern with all free valences filled by hydrogen, and its rings perceived.
    molecule::TMolecule Skeleton(const std::string& text) const;
    /// Throws `ETableError` for this line.
    [[noreturn]] void Reject(const std::string& message) const;
};

using TSourceRows = std::vector<TSourceRow>;

/// Throws `ETableError` when the file cannot be read.
TSourceRows ReadSourceRows(const std::string& path);

/// Writes the header and the content into `DataFolder`. Throws `ETableError` when that fails.
void WriteDataFile(const TDataFile& file, const std::function<void(core::TBaseStream&)>& writeContent);

} // namespace qor::naming::compiler
