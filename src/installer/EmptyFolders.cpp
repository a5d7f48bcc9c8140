#include "installer/EmptyFolders.h"

#include "platform/system/FileSystem.h"

namespace qor::installer {

using namespace system;

bool DeleteEmptyDirs(const std::string& folder)
{
    // With a closing separator a link would be taken for its target.
    const std::string path = folder.substr(0, folder.find_last_not_of('/') + 1);
    const auto info = GetFileInfo(path);
    if (!info || !info->IsDirectory || info->IsLink)
        return true;

    bool succeeded = true;
    for (const TFileInfo& entry : ListDirectory(path))
        if (!entry.Name.starts_with('.'))
            succeeded &= DeleteEmptyDirs(JoinPath(path, entry.Name));
    return (!ListDirectory(path).empty() || RemoveDirectory(path)) && succeeded;
}

} // namespace qor::installer
