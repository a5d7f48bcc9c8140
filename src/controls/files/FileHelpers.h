#pragma once

// All names are native paths, of any length.

#include <string>
#include <string_view>

namespace qor::core {
class TBaseStream;
}

namespace qor::controls {

/// For reading; false for a folder.
bool FileCanBeOpened(const std::string& name);

/// Replaces the name by the file's full path. A bare name is looked for in the current folder, then in that of the
/// program, then along PATH.
bool FindFileOnPath(std::string& name);

/// True when there is no such file afterwards.
bool EraseFileIfPresent(const std::string& name);

/// A path in the private temporary folder of the process; without a name, one that was never given before.
std::string TempFilePath(std::string_view fileName = {});

/// The path as seen from the folder of the file `base`. It stays as it is unless both are absolute.
std::string MakeRelativePath(std::string_view base, std::string_view path);
/// The same, but one blank in place of an empty answer.
std::string MakeRelativePathNew(std::string_view base, std::string_view path);

/// On failure the target stays as it was.
[[nodiscard]] bool CopyFileByStreams(const std::string& source, const std::string& target);

/// Moves all from `position` on, so that a gap opens there, or with a negative distance the bytes before it go. The
/// stream is untouched when the position lies beyond its end or too near its start.
[[nodiscard]] bool StreamShiftTail(core::TBaseStream& stream, int position, int distance);

} // namespace qor::controls
