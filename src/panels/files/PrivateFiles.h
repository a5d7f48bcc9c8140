#pragma once

#include <string>
#include <string_view>

namespace qor::panels {

/// The section of the settings that names the default style and the chosen list of labels.
inline constexpr std::string_view StructureSettings = "MOLEDIT";

/// The path of a file in the user's private folder. The folder is made when it is missing.
std::string PrivateFilePath(std::string_view name);

/// Tells the user that the file is probably corrupted.
void ReportCorruptedFile(std::string_view path);

} // namespace qor::panels
