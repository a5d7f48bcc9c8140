#pragma once

#include "naming/assembly/NameItem.h"

namespace qor::naming {

/// What the names of two tautomers are compared by.
struct TTautInfo
{
    int GroupCode = 0; ///< Of the principal group.
    int GroupCount = 0;

    friend auto operator<=>(const TTautInfo&, const TTautInfo&) = default;
};

/// The more senior group, then more of them, then the earlier name. False when either list is empty.
bool IsBetterTautomerName(const TIUPACItemCollection& names, const TIUPACItemCollection& best, const TTautInfo& info,
                          const TTautInfo& bestInfo);

/// The names of a structure whose fragments are numbered and whose stereodescriptors are perceived, the preferred one
/// first. The molecule becomes the form that was named. An empty list leaves a message in `ErrorInfo`.
TIUPACItemCollection GenerateNames(TMolecule& molecule);
/// With `RetryWithoutExtensions`, what a special nomenclature refuses is named again without them all.
TIUPACItemCollection GenerateNamesWithRetry(TMolecule& molecule);

} // namespace qor::naming
