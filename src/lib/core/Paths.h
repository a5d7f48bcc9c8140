#pragma once

#include <string>
#include <string_view>

namespace qor::core {

// Paths are native: only '/' separates their parts.

/// The trimmed path, ending in a separator unless it is empty.
std::string AddBackslash(std::string_view path);
/// The folder without its closing separator; "/" for a file in the root, empty for a bare name.
std::string ExtractDir(std::string_view path);
std::string ExtractFileNameSafe(std::string_view path);
std::string ExtractExtNoDot(std::string_view name);
/// True when the name has an extension. `position` is that of the last dot, counted from 1, or 0.
bool FindExtensionDot(std::string_view name, int& position);
/// `extension` is given without its dot.
std::string ForceExtension(std::string_view name, std::string_view extension);
std::string RemoveExtension(std::string_view name);

/// The private temporary folder of the process with a closing separator; "." when there is none.
std::string TempDirectory();

} // namespace qor::core
