#pragma once

#include "naming/chains/Chain.h"

namespace qor::naming {

class TFunctionalGroup;

/// Whether the group's carbon, the one next to an R of its pattern, is the first or the last atom of the chain.
bool GroupAtEnd(const TChain& chain, const TFunctionalGroup& group);
/// Whether no atom of the chain other than `except` is one of the group's own.
bool ChainAvoidsGroupAtoms(const TChain& chain, const TFunctionalGroup& group, int except);

} // namespace qor::naming
