#pragma once

#include <string>
#include <string_view>

namespace qor::installer {

/// An installed program, as the suite's settings list it.
struct TLocalSetupItem
{
    /// Takes the program's own slot, else the first free one. An empty folder is that of the running program.
    /// False without an id above 0 and a display name, and when the settings cannot be written.
    bool WriteEntry(std::string_view folder) const;

    std::string FileName;
    std::string DisplayName;
    int ProgramId = 0;
};

} // namespace qor::installer
