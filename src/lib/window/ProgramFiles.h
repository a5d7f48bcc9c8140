#pragma once

#include <string>
#include <string_view>

namespace qor::window {

/// The full path of the program or library into which the caller is linked.
std::string ProgramFileName();
/// Its folder, with a closing separator.
std::string ProgramDirectory();

/// The private temporary folder of the process, with a closing separator; empty when there is none.
std::string TempFolder();
/// A path in `TempFolder` that no earlier call has given. Three characters of prefix and extension are kept.
std::string UniqueTempFileName(std::string_view prefix, std::string_view extension);

/// The system's sentence for the last error.
std::string LastErrorText();

} // namespace qor::window
