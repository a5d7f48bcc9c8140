#include "platform/system/FileSystem.h"

#include "platform/system/CodePages.h"
#include "platform/system/File.h"
#include "platform/system/SystemCall.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <sys/stat.h>
#include <unistd.h>

namespace qor::system {
namespace {

namespace fs = std::filesystem;

bool NoError(const std::error_code& error)
{
    return !error || FailWith(error.value());
}

std::vector<std::string> NamesIn(const std::string& folder)
{
    std::vector<std::string> names;
    std::error_code error;
    for (fs::directory_iterator entry(folder.empty() ? "." : folder, error), end; NoError(error) && entry != end;
         entry.increment(error))
        names.push_back(entry->path().filename());
    std::ranges::sort(names);
    return names;
}

/// On a mismatch the last "*" takes one more character and matching resumes behind it.
bool MatchesWildcards(std::string_view name, std::string_view mask)
{
    std::size_t inMask = 0;
    std::size_t star = std::string_view::npos;
    std::size_t starEnd = 0;
    for (std::size_t inName = 0; inName < name.size();) {
        if (inMask < mask.size() && mask[inMask] == '*') {
            star = inMask++;
            starEnd = inName;
        } else if (inMask < mask.size() && (mask[inMask] == '?' || mask[inMask] == name[inName])) {
            ++inMask;
            ++inName;
        } else if (star != std::string_view::npos) {
            inMask = star + 1;
            inName = ++starEnd;
        } else {
            return false;
        }
    }
    return mask.find_first_not_of('*', inMask) == std::string_view::npos;
}

} // namespace

std::optional<TFileInfo> GetFileInfo(const std::string& path)
{
    struct stat status = {};
    if (!Succeeded(lstat(path.c_str(), &status)))
        return std::nullopt;
    const bool isLink = S_ISLNK(status.st_mode);
    if (isLink && !Succeeded(stat(path.c_str(), &status)))
        return std::nullopt;
    return TFileInfo{.Name = fs::path(path).filename(),
                     .Size = status.st_size,
                     .WriteTime = status.st_mtime,
                     .IsDirectory = S_ISDIR(status.st_mode),
                     .IsReadOnly = access(path.c_str(), W_OK) != 0,
                     .IsLink = isLink};
}

bool FileExists(const std::string& path)
{
    struct stat status = {};
    return Succeeded(stat(path.c_str(), &status)) && !S_ISDIR(status.st_mode);
}

bool DirectoryExists(const std::string& path)
{
    struct stat status = {};
    return Succeeded(stat(path.c_str(), &status)) && S_ISDIR(status.st_mode);
}

bool DeleteFile(const std::string& path)
{
    return Succeeded(unlink(path.c_str()));
}

bool CopyFile(const std::string& from, const std::string& to, bool failIfExists)
{
    if (failIfExists && FileExists(to))
        return FailWith(EEXIST);
    const auto bytes = ReadWholeFile(from);
    return bytes && WriteWholeFile(to, *bytes);
}

bool MoveFile(const std::string& from, const std::string& to)
{
    if (Succeeded(std::rename(from.c_str(), to.c_str())))
        return true;
    return GetLastError() == EXDEV && CopyFile(from, to) && DeleteFile(from);
}

bool ForceDirectories(const std::string& path)
{
    std::error_code error;
    fs::create_directories(path, error);
    return DirectoryExists(path) || FailWith(error ? error.value() : ENOTDIR);
}

bool RemoveDirectory(const std::string& path)
{
    return Succeeded(rmdir(path.c_str()));
}

bool MatchesMask(std::string_view name, std::string_view mask)
{
    return mask == "*.*" || MatchesWildcards(FoldCase(name), FoldCase(mask));
}

std::vector<TFileInfo> ListDirectory(const std::string& folder, std::string_view mask)
{
    std::vector<TFileInfo> entries;
    for (const std::string& name : NamesIn(folder))
        if (MatchesMask(name, mask))
            if (auto info = GetFileInfo(JoinPath(folder, name)))
                entries.push_back(std::move(*info));
    return entries;
}

std::string ResolveFileCase(const std::string& path)
{
    if (access(path.c_str(), F_OK) == 0)
        return path;
    const std::string folder = path.substr(0, path.rfind('/') + 1);
    for (const std::string& name : NamesIn(folder))
        if (SameText(name, std::string_view(path).substr(folder.size())))
            return folder + name;
    return path;
}

std::string JoinPath(std::string_view folder, std::string_view name)
{
    return fs::path(folder) / name;
}

std::string GetFullPathName(const std::string& path)
{
    std::error_code error;
    const fs::path absolute = fs::absolute(path, error);
    return NoError(error) ? absolute.lexically_normal().string() : path;
}

bool IsSameFile(const std::string& a, const std::string& b)
{
    std::error_code error;
    return fs::equivalent(a, b, error);
}

std::string GetCurrentDirectory()
{
    std::error_code error;
    return fs::current_path(error);
}

bool SetCurrentDirectory(const std::string& path)
{
    return Succeeded(chdir(path.c_str()));
}

std::int64_t GetDiskFreeSpace(const std::string& path)
{
    std::error_code error;
    const fs::space_info space = fs::space(path, error);
    return NoError(error) ? static_cast<std::int64_t>(space.available) : -1;
}

} // namespace qor::system
