#pragma once

#include "naming/fused/ComponentSearch.h"

namespace qor::naming {

struct TFusionName
{
    std::string Text;
    /// Of all its first-order descriptors, among other characters.
    std::string FusionLetters;
};

/// The name of a component, numbered as `variant`, with the prefixes of all that is fused to it. Below depth 0 it is
/// itself a prefix. `isomer` changes the form of its own locants. Nothing when some part of it cannot be written.
std::optional<TFusionName> ComponentFusionName(const TMolecule& system, const TPosition& match,
                                               const TNumbVariant& variant, bool isomer, int depth);

/// "2,3-%{b}" with one prime gives "2',3'-%{b}". A descriptor of letters alone stays as it is.
std::string PrimeFusionLocants(int primes, std::string_view descriptor);

bool IsNaphthyridineOrPhenanthroline(std::string_view name);
/// Whether the nitrogen atoms of such a component have the locants of `ReferenceNumbering`.
bool MatchesReferenceNumbering(const TMolecule& system, const TPosition& match, const TNumbVariant& variant);

} // namespace qor::naming
