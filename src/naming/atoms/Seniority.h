#pragma once

#include "naming/Types.h"

#include <string>
#include <string_view>

namespace qor::naming {

/// The seniority of carbon and of every other element without a replacement prefix.
inline constexpr int NoHeteroSeniority = 95;

/// 0 for the most senior element, fluorine.
int HeteroAtomSeniority(TElementCode element);

/// "aza", or "azonia" for an onium atom; empty for an element that has none.
std::string ReplacementPrefix(TElementCode element, bool onium = false);
std::string HantzschWidmanPrefix(TElementCode element, int ringSize, bool isLastGroup);
/// The stem of the element's "ate" and ligand names: "silica", "sulfa".
std::string ChainPrefixStem(TElementCode element);
/// The stem of the element's hydride: "oxida", "sulfa".
std::string ChainHeteroStem(TElementCode element);

/// 1 for the preferred parent hydride of the current mode, up to 19 for carbon; -1 for the others.
int ParentHydrideRank(TElementCode element);
bool IsParentHydrideElement(TElementCode element);
/// Whether a has a `ParentHydrideRank` and b has none or a worse one.
bool PrecedesInPrefixList(TElementCode a, TElementCode b);

/// Whether the element may stand at the odd (or else the even) places of a chain such as disiloxane.
bool IsChainHeteroAtom(TElementCode element, bool oddPosition);
bool IsAlternatingPair(TElementCode odd, TElementCode even);

// Ranks of coded texts, in which each byte is a number. The longer text always comes first.

/// Of equal lengths the lower text, unless `lengthOnly`.
bool LongerOrLowerFirst(std::string_view a, std::string_view b, bool lengthOnly);
bool SameRank(std::string_view a, std::string_view b, bool lengthOnly);
/// Of equal lengths the text with the lower bytes at even places, then the one with the higher bytes at odd places.
bool InterleavedFirst(std::string_view a, std::string_view b, bool lengthOnly);

} // namespace qor::naming
