#pragma once

#include "naming/components/LastMolecule.h"
#include "naming/salts/Addends.h"

namespace qor::naming {

/// One distinct component of a salt or an adduct.
struct TSaltItem
{
    int Count() const { return static_cast<int>(Fragments.size()); }

    std::unique_ptr<TLastMolecule> Molecule;
    std::vector<int> Fragments; ///< The numbers of its identical fragments.
    std::optional<TAddend> Addend;
};

using TSaltItemCollection = std::vector<TSaltItem>;

/// In CAS mode the one component that is no addend counts as neutral, whatever its charge.
struct TSaltComponents
{
    TSaltItemCollection Cations;
    TSaltItemCollection Anions;
    TSaltItemCollection Neutrals;
    TSaltItemCollection Addends;
};

/// In the order of their first fragments. Stereoisomers stay apart.
TSaltItemCollection SplitIntoComponents(const TMolecule& salt, const TAtomMap& fragments);

/// Nothing, with a message left, for a combination that cannot be named.
std::optional<TSaltComponents> ClassifyComponents(TSaltItemCollection items);

/// Sets the "mono" switches of `AssemblyState`, and answers how many acidic sites are left for ammonia.
int AnalyseCasSalt(const TSaltComponents& components);

} // namespace qor::naming
