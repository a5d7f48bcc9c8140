#pragma once

#include "naming/assembly/NameItem.h"

#include <functional>

// The locant sets by which the numberings of a ring system are compared. An empty set is none.
namespace qor::naming {

class TPolyCycleMolecule;

/// Lowest locants as a strict order: a set comes before one that begins it, and so any set before none.
struct TLowerLocantSet
{
    bool operator()(const TMarkedLocants& a, const TMarkedLocants& b) const;
    bool operator()(const TDoubleLocants& a, const TDoubleLocants& b) const;
};

/// The entries of a name's `LocantPairs1` or `LocantPairs2`.
TDoubleLocants LocantsOfPairList(std::string_view list);

/// Of the double and triple bonds; empty for a system that takes hydro prefixes.
TDoubleLocants UnsaturationLocantSet(const TPolyCycleMolecule& part, const TIUPACItem& name);
TDoubleLocants DoubleBondOnlyLocantSet(const TPolyCycleMolecule& part, const TIUPACItem& name);
TDoubleLocants AssemblyJunctionLocants(const TPolyCycleMolecule& part, const TIUPACItem& name);
TDoubleLocants HydroPrefixLocants(const TPolyCycleMolecule& part, const TIUPACItem& name);

/// One of the four above.
using TNameLocantsBuilder = TDoubleLocants (*)(const TPolyCycleMolecule& part, const TIUPACItem& name);

/// Keeps the names with the lowest set and answers it. While `SearchProgressText` is set the search can be stopped,
/// which sets `NamingCancelFlag`. Without any set, or when stopped, all names stay and the answer is empty.
TDoubleLocants LowestLocantsOfNames(TNameLocantsBuilder builder, TIUPACItemCollection& names,
                                    const TPolyCycleMolecule& part);
/// The same for sets of plain locants.
TMarkedLocants KeepLowestLocants(TIUPACItemCollection& names,
                                 const std::function<TMarkedLocants(const TIUPACItem&)>& builder);

/// The lowest locant that a name gives to atom a and, with that, the lowest for b. Atom 0 has the empty locant.
std::pair<TMarkedLocant, TMarkedLocant> LowestLocantPair(const TIUPACItemCollection& names, int a, int b);

} // namespace qor::naming
