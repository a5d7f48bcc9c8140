#pragma once

#include "SourceTable.h"

// Each compiler checks one source table and writes its data files, or throws `ETableError`.
namespace qor::naming::compiler {

/// A pattern with its hydrogens and rings; rejects the row for a malformed one.
TMolecule ReadSkeleton(const TSourceRow& row, const std::string& text);

void CompileReplacements(const TSourceRows& rows);
void CompileGroups(const TSourceRows& rows);
void CompileRings(const TSourceRows& rows);
void CompileNaturalProducts(const TSourceRows& rows);
void CompileRefused(const TSourceRows& rows);

} // namespace qor::naming::compiler
