#include "installer/LocalSetupItem.h"

#include "lib/core/Paths.h"
#include "lib/core/Settings.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Module.h"

namespace qor::installer {

bool TLocalSetupItem::WriteEntry(std::string_view folder) const
{
    constexpr std::string_view Section = "PROGRAMS";
    if (ProgramId <= 0 || DisplayName.empty())
        return false;

    const std::string home = folder.empty() ? core::ExtractDir(system::GetModuleFileName({})) : std::string(folder);
    const std::string identity = "," + system::JoinPath(home, FileName) + "," + std::to_string(ProgramId);
    for (int slot = 1;; ++slot) {
        const std::string key = "Prog" + std::to_string(slot);
        if (const std::string entry = core::ProfileGetString(Section, key, "");
            entry.empty() || entry.ends_with(identity))
            return core::ProfileWriteString(Section, key, DisplayName + identity);
    }
}

} // namespace qor::installer
