#include "appbase/associations/FileTypeKeys.h"

#include "lib/core/Paths.h"
#include "lib/core/RegistryValues.h"
#include "platform/system/CodePages.h"

#include <algorithm>

namespace qor::appbase {

using namespace core;
using namespace system;

namespace {

constexpr const char* OpenCommandKey = R"(\shell\open\command)";

std::string ReadKey(const std::string& key)
{
    std::string text;
    RegReadStringAt(HKEY_CLASSES_ROOT, key, {}, text);
    return text;
}

bool WriteKey(const std::string& key, const std::string& text)
{
    return RegWriteStringAt(HKEY_CLASSES_ROOT, key, {}, text);
}

std::string ExtensionKey(std::string_view extension)
{
    return (extension.starts_with('.') ? "" : ".") + AnsiLowerCase(extension);
}

bool IsSameProgram(const std::string& a, const std::string& b)
{
    return SameText(ExtractFileNameSafe(a), ExtractFileNameSafe(b));
}

bool WriteClassKeys(const std::string& className, const TFileTypeKeys& keys)
{
    const std::string program = keys.ProgramPath.starts_with('"') ? keys.ProgramPath : '"' + keys.ProgramPath + '"';
    if (keys.IconIndex != 0)
        WriteKey(className + "\\DefaultIcon", program + ',' + std::to_string(keys.IconIndex));
    const std::string tail = keys.CommandTail.empty() ? "\"%1\"" : keys.CommandTail;
    return WriteKey(className + OpenCommandKey, program + (tail.starts_with(' ') ? "" : " ") + tail);
}

} // namespace

std::string GetClassOpenCommand(const std::string& className)
{
    return ReadKey(className + OpenCommandKey);
}

std::string GetExtOpenCommand(std::string_view extension)
{
    const std::string className = ReadKey(ExtensionKey(extension));
    return GetClassOpenCommand(className.empty() ? ExtensionKey(extension) : className);
}

std::string ExeFromCommandLine(std::string_view command)
{
    command.remove_prefix(std::min(command.find_first_not_of(' '), command.size()));
    command = command.substr(0, command.find_last_not_of(' ') + 1);
    const std::size_t start = command.starts_with('"') ? 1 : 0;
    const std::size_t end = command.find(start == 1 ? '"' : ' ', start);
    return std::string(end == command.npos ? command : command.substr(start, end - start));
}

std::string GetAssociatedExe(std::string_view extension)
{
    return ExeFromCommandLine(GetExtOpenCommand(extension));
}

std::string GetClassExe(const std::string& className)
{
    return ExeFromCommandLine(GetClassOpenCommand(className));
}

bool IsClassOfOtherProgram(const std::string& className, const std::string& programPath)
{
    return RegKeyExistsAt(HKEY_CLASSES_ROOT, className) && !IsSameProgram(GetClassExe(className), programPath);
}

std::string MakeFreeClassName(const std::string& name, const std::string& programPath)
{
    std::string candidate = name;
    for (int suffix = 0; IsClassOfOtherProgram(candidate, programPath); ++suffix)
        candidate = name + '.' + std::to_string(suffix);
    return candidate;
}

bool RegisterFileTypeKeys(const TFileTypeKeys& keys, bool overwrite)
{
    const std::string extensionKey = ExtensionKey(keys.Extension);
    const std::string extension = extensionKey.substr(1);
    if (extension.empty())
        return false;

    std::string className = ReadKey(extensionKey);
    if (!className.empty() && IsSameProgram(GetClassExe(className), keys.ProgramPath))
        return WriteClassKeys(className, keys);
    if (!className.empty() && !overwrite)
        return false;

    className = MakeFreeClassName(keys.ClassName.empty() ? extension + "_auto_file" : keys.ClassName, keys.ProgramPath);
    return WriteKey(extensionKey, className) &&
           WriteKey(className, keys.Description.empty() ? AnsiUpperCase(extension) + " File" : keys.Description) &&
           WriteClassKeys(className, keys);
}

bool UnregisterFileType(std::string_view extension, const std::string& programPath, bool deleteClass)
{
    if (!programPath.empty() && !IsSameProgram(GetAssociatedExe(extension), programPath))
        return false;
    if (const std::string className = ReadKey(ExtensionKey(extension)); deleteClass && !className.empty())
        RegDeleteKeyTree(HKEY_CLASSES_ROOT, className);
    return RegDeleteKeyTree(HKEY_CLASSES_ROOT, ExtensionKey(extension));
}

} // namespace qor::appbase
