#include "lib/core/Paths.h"

#include "lib/core/Strings.h"
#include "platform/system/Folders.h"

#include <algorithm>

namespace qor::core {
namespace {

constexpr char Separator = '/';
constexpr std::size_t Absent = std::string_view::npos;

} // namespace

std::string AddBackslash(std::string_view path)
{
    std::string result = TrimStr(path);
    if (!result.empty() && result.back() != Separator)
        result += Separator;
    return result;
}

std::string ExtractDir(std::string_view path)
{
    const std::size_t last = path.rfind(Separator);
    return last == Absent ? std::string() : std::string(path.substr(0, std::max<std::size_t>(last, 1)));
}

std::string ExtractFileNameSafe(std::string_view path)
{
    const std::size_t last = path.rfind(Separator);
    return std::string(last == Absent ? path : path.substr(last + 1));
}

bool FindExtensionDot(std::string_view name, int& position)
{
    const std::size_t dot = name.rfind('.');
    position = dot == Absent ? 0 : static_cast<int>(dot) + 1;
    return dot != Absent && name.find(Separator, dot) == Absent;
}

std::string ExtractExtNoDot(std::string_view name)
{
    int dot = 0;
    return FindExtensionDot(name, dot) ? std::string(name.substr(static_cast<std::size_t>(dot))) : std::string();
}

std::string RemoveExtension(std::string_view name)
{
    int dot = 0;
    return std::string(FindExtensionDot(name, dot) ? name.substr(0, static_cast<std::size_t>(dot - 1)) : name);
}

std::string ForceExtension(std::string_view name, std::string_view extension)
{
    return RemoveExtension(name).append(".").append(extension);
}

std::string TempDirectory()
{
    const std::string folder = system::GetTempPath();
    return folder.empty() ? "." : folder;
}

} // namespace qor::core
