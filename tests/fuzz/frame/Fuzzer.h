#pragma once

// What each fuzz target defines. It is linked with libFuzzer by `make fuzz`, and with a replay of its seeds and kept
// cases by every other build.

#include <string>
#include <string_view>
#include <vector>

namespace qor::fuzz {

/// Sound inputs to start from. Called once, before the first `Read`, so it is also the place for start-up work.
std::vector<std::string> Seeds();

/// Hands the bytes to the reader. Refusing them is fine; an exception that gets out of here is a finding.
void Read(std::string_view bytes);

/// For a reader that wants a path: that of a temporary file which holds the bytes until the next call.
std::string AsFile(std::string_view bytes, std::string_view extension = "");

} // namespace qor::fuzz
