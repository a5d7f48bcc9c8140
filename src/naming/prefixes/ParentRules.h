#pragma once

// The nomenclature rules on which a parent, or a prefix made from it, rests.
namespace qor::naming {

class TChain;
class TCombineItem;
class TIUPACItem;
class TPolyCycleMolecule;

void AddRingParentRules(const TIUPACItem& name, const TPolyCycleMolecule& ring, bool asParent, TCombineItem& item);
void AddChainParentRules(bool includeFirst, TCombineItem& item, const TChain& chain);

} // namespace qor::naming
