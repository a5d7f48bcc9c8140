#pragma once

#include "naming/groups/GroupMatcher.h"

#include <array>
#include <string_view>

namespace qor::naming {

/// A halogen or pseudohalogen: element codes with "-", "=" or "%" (triple) between them, and the stem of its names.
struct THalide
{
    std::string_view Chain;
    std::string_view Stem;
};

inline constexpr int HalogenCount = 4;
/// From here on the prefix ends in "ido".
inline constexpr int FirstCyanateHalide = 8;

inline constexpr std::array<THalide, 16> Halides{{
    {"F ", "fluorid"},
    {"CL", "chlorid"},
    {"BR", "bromid"},
    {"I ", "iodid"},
    {"N =N =N ", "azid"},
    {"N -N %N ", "azid"},
    {"C %N ", "cyanid"},
    {"N %C ", "isocyanid"},
    {"O -C %N ", "cyanat"},
    {"S -C %N ", "thiocyanat"},
    {"SE-C %N ", "selenocyanat"},
    {"TE-C %N ", "tellurocyanat"},
    {"N =C =O ", "isocyanat"},
    {"N =C =S ", "isothiocyanat"},
    {"N =C =SE", "isoselenocyanat"},
    {"N =C =TE", "isotellurocyanat"},
}};

/// Whether the chain, and nothing more, goes on from the atom away from `previous`.
bool MatchLinearChain(const TMolecule& molecule, int atom, int previous, std::string_view chain);

/// The index in `Halides` of what starts at an atom next to the mapped ones.
std::optional<int> FindHalide(const TMolecule& molecule, int atom, const TGroupAtomMap& map);

/// The first neighbour other than `previous`; null when there is none.
const TNeighbourEntry* OnwardBond(const TMolecule& molecule, int atom, int previous);

} // namespace qor::naming
