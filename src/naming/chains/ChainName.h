#pragma once

#include <span>
#include <string>

// The pieces of `TChain::BuildName` that the names of rings and bridges share.
namespace qor::naming {

/// "%{R}" and so on for S, R, E and Z; empty for any other code.
std::string DescriptorText(int code);

/// "hex" with double bonds at 1 and 3 gives "1,3-hexadiene".
std::string EndingsLocantsFirst(const std::string& stem, std::span<const int> doubles, std::span<const int> triples);
/// The same gives "hexa-1,3-diene".
std::string EndingsLocantsInside(const std::string& stem, std::span<const int> doubles, std::span<const int> triples);

} // namespace qor::naming
