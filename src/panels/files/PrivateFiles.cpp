#include "panels/files/PrivateFiles.h"

#include "document/editing/ViewPref.h"
#include "lib/core/Paths.h"
#include "lib/window/messages/MessageBoxes.h"
#include "panels/res/Dialogs.rh"
#include "platform/system/FileSystem.h"

namespace qor::panels {

std::string PrivateFilePath(std::string_view name)
{
    const std::string& folder = document::ViewPref().PrivateDir;
    system::ForceDirectories(folder);
    return system::JoinPath(folder, name);
}

void ReportCorruptedFile(std::string_view path)
{
    window::ErrorMessageBox({}, IDS_FILE_ERROR, "File \"%s\" is probably corrupted", core::ExtractFileNameSafe(path));
}

} // namespace qor::panels
