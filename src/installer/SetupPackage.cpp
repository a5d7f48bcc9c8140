#include "installer/SetupPackage.h"

#include "lib/core/Paths.h"
#include "platform/system/FileSystem.h"
#include "platform/system/IniFile.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>

namespace qor::installer {

namespace {

constexpr std::string_view SetupFile = "setup.ini";
constexpr std::string_view KernelArchive = "ikernel.ex_";
constexpr std::string_view SequenceSection = "SEQUENCE";

std::string SharedTempPath()
{
    for (const char* variable : {"TMP", "TEMP", "TMPDIR"})
        if (const char* folder = std::getenv(variable); folder && *folder)
            return folder;
    return "/tmp";
}

bool IsOnePathComponent(std::string_view name)
{
    return !name.empty() && name != "." && name != ".." && name.find('/') == std::string_view::npos;
}

} // namespace

TSetupPackage::TSetupPackage(std::string_view folder) : m_folder(core::AddBackslash(folder)) {}

std::string TSetupPackage::PathOf(std::string_view fileName) const
{
    return system::ResolveFileCase(system::JoinPath(m_folder, fileName));
}

bool TSetupPackage::IsEngineLess() const
{
    return !system::FileExists(PathOf(KernelArchive));
}

bool TSetupPackage::IsComplete() const
{
    const std::string_view files[] = {
        "setup.exe", EngineSetupFile, SetupFile,    "data1.hdr",
        "data1.cab", "setup.inx",     "layout.bin", IsEngineLess() ? "setup.ilg" : "data2.cab"};
    return std::ranges::all_of(files, [&](std::string_view file) { return system::FileExists(PathOf(file)); });
}

std::string TSetupPackage::ProductCode() const
{
    return system::GetPrivateProfileString("SETUPDATA", "GUID", "", PathOf(SetupFile));
}

std::vector<std::string> TSetupPackage::SequenceFolders() const
{
    const std::string setupFile = PathOf(SetupFile);
    std::vector<std::string> keys = system::GetPrivateProfileKeyNames(SequenceSection, setupFile);
    std::ranges::sort(keys, std::greater());

    std::vector<std::string> folders;
    for (const std::string& key : keys)
        if (const auto folder = system::GetPrivateProfileString(SequenceSection, key, "", setupFile); !folder.empty())
            folders.push_back(system::JoinPath(m_folder, folder));
    return folders;
}

std::string TSetupPackage::TempSetupFolder() const
{
    const std::string code = ProductCode();
    return IsOnePathComponent(code) ? system::JoinPath(SharedTempPath(), code) : std::string();
}

void TSetupPackage::DeleteTempSetupFolder() const
{
    std::error_code ignored;
    if (const std::string folder = TempSetupFolder(); !folder.empty())
        std::filesystem::remove_all(folder, ignored);
}

} // namespace qor::installer
