#include "controls/files/FileHelpers.h"

#include "lib/core/CommandLine.h"
#include "lib/core/Stream.h"
#include "lib/core/Strings.h"
#include "lib/window/ProgramFiles.h"
#include "platform/system/Errors.h"
#include "platform/system/FileSystem.h"

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <limits>

namespace qor::controls {
namespace {

constexpr int CopyBlockSize = 0x10000;

std::vector<std::string> Split(std::string_view text, std::string_view separators)
{
    std::vector<std::string> parts;
    int position = 1;
    for (std::string part; core::NextWord(text, position, separators, part);)
        parts.push_back(part);
    return parts;
}

std::vector<std::string> SearchFolders()
{
    const char* path = std::getenv("PATH");
    std::vector<std::string> folders = Split(path ? path : "", ":");
    folders.insert(folders.begin(), {".", window::ProgramDirectory()});
    return folders;
}

void MoveBlock(core::TBaseStream& stream, int start, int count, int distance)
{
    std::string block(count, '\0');
    stream.SeekTo(start);
    stream.ReadData(block.data(), count);
    stream.SeekTo(start + distance);
    stream.WriteData(block.data(), count);
}

} // namespace

bool FileCanBeOpened(const std::string& name)
{
    return system::FileExists(name) && core::FileCanBeOpenedQuiet(name);
}

bool FindFileOnPath(std::string& name)
{
    const bool isBare = name.find('/') == name.npos;
    for (const std::string& folder : isBare ? SearchFolders() : std::vector<std::string>{"."}) {
        if (const std::string path = system::JoinPath(folder, name); system::FileExists(path)) {
            name = system::GetFullPathName(path);
            return true;
        }
    }
    return false;
}

bool EraseFileIfPresent(const std::string& name)
{
    return system::DeleteFile(name) || system::GetLastError() == ENOENT;
}

std::string TempFilePath(std::string_view fileName)
{
    return fileName.empty() ? window::UniqueTempFileName("QOR", "tmp") : window::TempFolder().append(fileName);
}

std::string MakeRelativePath(std::string_view base, std::string_view path)
{
    base = core::TrimView(base);
    path = core::TrimView(path);
    const std::vector<std::string> from = Split(base, "/"), to = Split(path, "/");
    if (!base.starts_with('/') || !path.starts_with('/') || from.empty() || to.empty())
        return std::string(path);

    const auto baseFile = from.end() - 1, pathFile = to.end() - 1;
    const auto [up, down] = std::mismatch(from.begin(), baseFile, to.begin(), pathFile);
    std::string relative;
    for (auto folder = up; folder != baseFile; ++folder)
        relative += "../";
    for (auto folder = down; folder != pathFile; ++folder)
        relative += *folder + '/';
    return relative + *pathFile;
}

std::string MakeRelativePathNew(std::string_view base, std::string_view path)
{
    const std::string relative = MakeRelativePath(base, path);
    return relative.empty() ? " " : relative;
}

bool CopyFileByStreams(const std::string& source, const std::string& target)
{
    return system::CopyFile(source, target);
}

bool StreamShiftTail(core::TBaseStream& stream, int position, int distance)
{
    const int size = stream.GetSize();
    if (position < 0 || position > size || distance < -position || distance > std::numeric_limits<int>::max() - size)
        return false;

    if (distance > 0) {
        stream.SetSize(size + distance);
        for (int end = size; end > position; end -= CopyBlockSize) {
            const int count = std::min(end - position, CopyBlockSize);
            MoveBlock(stream, end - count, count, distance);
        }
    } else {
        for (int left = size - position; left > 0; left -= CopyBlockSize)
            MoveBlock(stream, size - left, std::min(left, CopyBlockSize), distance);
        stream.SetSize(size + distance);
    }
    return stream.IsOk();
}

} // namespace qor::controls
