#include "platform/system/Folders.h"

#include "platform/system/File.h"
#include "platform/system/FileSystem.h"

#include <cstdlib>
#include <filesystem>
#include <mutex>
#include <pwd.h>
#include <sstream>
#include <sys/stat.h>
#include <unistd.h>

namespace qor::system {
namespace {

constexpr std::string_view MakerFolder = "qorsoft/";

std::string WithSlash(std::string_view folder)
{
    return JoinPath(folder, "");
}

/// The base-directory rules ignore a variable that is empty or relative.
std::string FolderFromEnvironment(const char* variable)
{
    const char* value = std::getenv(variable);
    return value && *value == '/' ? WithSlash(value) : std::string();
}

std::string BaseFolder(const char* variable, std::string_view belowHome)
{
    const std::string folder = FolderFromEnvironment(variable);
    return folder.empty() ? JoinPath(HomeFolder(), belowHome) : folder;
}

std::string SuiteFolderIn(const std::string& base)
{
    const std::string folder = JoinPath(base, MakerFolder);
    if (!DirectoryExists(folder) && ForceDirectories(base))
        mkdir(folder.c_str(), S_IRWXU);
    return folder;
}

std::string SharedTempFolder()
{
    const std::string folder = FolderFromEnvironment("TMPDIR");
    return DirectoryExists(folder) ? folder : "/tmp/";
}

/// In a place that others can write to, the name may have been taken by somebody else's folder or link.
bool MakePrivateFolder(const std::string& path)
{
    mkdir(path.c_str(), S_IRWXU);
    struct stat status = {};
    return lstat(path.c_str(), &status) == 0 && S_ISDIR(status.st_mode) && status.st_uid == geteuid() &&
           (status.st_mode & (S_IWGRP | S_IWOTH)) == 0;
}

class TTempFolder
{
public:
    ~TTempFolder()
    {
        std::error_code error;
        if (m_owner == getpid())
            std::filesystem::remove_all(m_path, error);
    }

    std::string Path()
    {
        const std::lock_guard lock(m_mutex);
        // A forked child needs its own, and the system's clean-up may remove an old one under a running program.
        if (m_owner != getpid() || !MakePrivateFolder(m_path)) {
            std::string pattern = SharedTempFolder() + "qorsoft-XXXXXX";
            if (!mkdtemp(pattern.data()))
                return {};
            m_path = pattern;
            m_owner = getpid();
        }
        return WithSlash(m_path);
    }

private:
    std::mutex m_mutex;
    std::string m_path;
    pid_t m_owner = 0;
};

TTempFolder tempFolder;

} // namespace

std::string ConfigFolder()
{
    return SuiteFolderIn(ConfigHome());
}

std::string DataFolder()
{
    return SuiteFolderIn(DataHome());
}

std::string StateFolder()
{
    return SuiteFolderIn(BaseFolder("XDG_STATE_HOME", ".local/state/"));
}

std::string RuntimeFolder()
{
    const std::string base = FolderFromEnvironment("XDG_RUNTIME_DIR");
    if (!base.empty() && MakePrivateFolder(base + "qorsoft"))
        return JoinPath(base, MakerFolder);
    const std::string fallback = SharedTempFolder() + "qorsoft-user-" + std::to_string(geteuid());
    return MakePrivateFolder(fallback) ? WithSlash(fallback) : std::string();
}

std::string ConfigHome()
{
    return BaseFolder("XDG_CONFIG_HOME", ".config/");
}

std::string DataHome()
{
    return BaseFolder("XDG_DATA_HOME", ".local/share/");
}

std::string HomeFolder()
{
    if (std::string home = FolderFromEnvironment("HOME"); !home.empty())
        return home;
    const passwd* user = getpwuid(geteuid());
    return WithSlash(user ? user->pw_dir : "/");
}

std::string DocumentsFolder()
{
    constexpr std::string_view Assignment = "XDG_DOCUMENTS_DIR=\"";
    constexpr std::string_view Home = "$HOME/";
    std::istringstream lines(ReadWholeFile(ConfigHome() + "user-dirs.dirs").value_or(""));
    for (std::string line; std::getline(lines, line);) {
        if (!line.starts_with(Assignment))
            continue;
        std::string folder = line.substr(Assignment.size(), line.rfind('"') - Assignment.size());
        if (folder.starts_with(Home))
            folder.replace(0, Home.size(), HomeFolder());
        if (DirectoryExists(folder))
            return WithSlash(folder);
    }
    return HomeFolder();
}

std::string GetTempPath()
{
    return tempFolder.Path();
}

} // namespace qor::system
