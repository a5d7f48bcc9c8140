#pragma once

#include "naming/assembly/LocantSet.h"

#include <optional>
#include <string>
#include <string_view>
#include <utility>

// Comparisons of descriptors such as "[3.3.1.1^{3,7}]". Every n counts from 1.
namespace qor::naming {

std::optional<std::pair<int, int>> NthSuperscriptPair(std::string_view name, int n);
/// One character for each bridge after the third.
std::string SecondaryBridgeSizes(std::string_view name);
TMarkedLocants SuperscriptLocants(std::string_view name);

/// In the order of citation.
bool SuperscriptPairsLower(std::string_view a, std::string_view b);
/// As sets.
bool SuperscriptLocantsLower(std::string_view a, std::string_view b);
bool SecondaryBridgesLarger(std::string_view a, std::string_view b);
/// False unless both have superscripts.
bool VonBaeyerPreferred(std::string_view a, std::string_view b);

/// Of a spiro descriptor such as "[4.2.4^{8}.2^{5}]": the n-th size, or else its superscript.
std::optional<int> NthBracketNumber(std::string_view text, int n, bool useSizes);
bool BracketNumbersLower(std::string_view a, std::string_view b, bool useSizes);

} // namespace qor::naming
