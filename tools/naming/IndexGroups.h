#pragma once

#include "naming/groups/TableGroup.h"

// How a characteristic group differs in CAS index names.
namespace qor::naming::compiler {

/// An ester is named as its acid, followed by the word "ester".
void TurnEsterIntoAcid(TGroupWords& words);

/// The code in the order of index names, where esters rank with acids and acid halides come after them.
int IndexCodeOf(int code);

} // namespace qor::naming::compiler
