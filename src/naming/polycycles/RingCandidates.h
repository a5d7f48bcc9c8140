#pragma once

#include "naming/polycycles/RingLocants.h"

namespace qor::naming {

/// A ring system that competes with others.
struct TPolySelectItem
{
    TPolyCycleMolecule* Part = nullptr;
    /// The numberings that are still in the running; the part's own `Names` stay untouched.
    TIUPACItemCollection NameCopies;
    /// Among the parts of the naming molecule; 0 for a spiro component or the fused part of a bridged system.
    int PartNumber = 0;

    explicit TPolySelectItem(TPolyCycleMolecule& part, int partNumber = 0);
};

using TPolySelectItems = std::vector<TPolySelectItem>;

void FreeNameCopies(TPolySelectItems& items);

/// Keeps the candidates, and of each the names, with the lowest set. Answers whether at most one candidate is left.
bool KeepLowestLocantParts(TPolySelectItems& items, TNameLocantsBuilder builder);

} // namespace qor::naming
