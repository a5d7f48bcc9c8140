#pragma once

// Paths are UTF-8 with "/". Failures are reported by result, with the cause in GetLastError.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace qor::system {

struct TFileInfo
{
    std::string Name; ///< without the folder
    std::int64_t Size = 0;
    std::int64_t WriteTime = 0; ///< seconds since 1970; see LocalTimeOf
    bool IsDirectory = false;
    bool IsReadOnly = false;
    bool IsLink = false; ///< a symbolic link; the other fields describe its target
};

std::optional<TFileInfo> GetFileInfo(const std::string& path);
/// False for a folder.
bool FileExists(const std::string& path);
bool DirectoryExists(const std::string& path);

bool DeleteFile(const std::string& path);
/// Replaces the target atomically.
bool CopyFile(const std::string& from, const std::string& to, bool failIfExists = false);
/// Replaces an existing target, and works across devices.
bool MoveFile(const std::string& from, const std::string& to);

/// Creates the folder and all that are missing above it; true when it exists afterwards.
bool ForceDirectories(const std::string& path);
/// Only an empty folder is removed.
bool RemoveDirectory(const std::string& path);

/// "*" and "?" ignoring ASCII case; "*.*" also matches a name without a dot.
bool MatchesMask(std::string_view name, std::string_view mask);
/// The entries that match, sorted by name, without "." and "..".
std::vector<TFileInfo> ListDirectory(const std::string& folder, std::string_view mask = "*");
/// The path with its file name spelt as on disk, when it exists only in another case; else the path itself.
std::string ResolveFileCase(const std::string& path);

/// A folder and a name with one "/" between them; an absolute name stands alone.
std::string JoinPath(std::string_view folder, std::string_view name);
/// Absolute, without "." and ".." steps; links are not followed.
std::string GetFullPathName(const std::string& path);
/// True when both paths lead to one existing file.
bool IsSameFile(const std::string& a, const std::string& b);

std::string GetCurrentDirectory();
bool SetCurrentDirectory(const std::string& path);
/// The bytes that the user may still write on the device of the path; -1 on failure.
std::int64_t GetDiskFreeSpace(const std::string& path);

} // namespace qor::system
