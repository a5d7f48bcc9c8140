#pragma once

#include <string_view>

namespace qor::controls {

/// Whether the text holds a "*" or a "?".
bool HasWildcard(std::string_view text);

/// "?" stands for one byte and "*" for any run; "*.*" matches every name, also one without a dot.
bool WildcardMatch(std::string_view name, std::string_view pattern, bool ignoreCase);
/// The patterns are separated by ";", and ignore case.
bool MatchesAnyPattern(std::string_view name, std::string_view patterns);

/// The position from 1 of a segment that may hold "?"; 0 when the text lacks it.
int FindWildcardSegment(std::string_view segment, std::string_view text);

} // namespace qor::controls
