#include "controls/files/FileDialogHook.h"

#include "controls/files/FileHistory.h"
#include "controls/files/Wildcards.h"
#include "lib/core/Paths.h"
#include "lib/core/Settings.h"
#include "lib/window/Help.h"
#include "platform/system/Registry.h"

#include <algorithm>

namespace qor::controls {
namespace {

constexpr std::size_t MaxFilesOffered = 32;

bool IsOfListedType(const std::string& name, const TFileFilters& filters)
{
    return std::ranges::any_of(filters, [file = core::ExtractFileNameSafe(name)](const gui::TFileFilter& filter) {
        return filter.Patterns.find("*.*") == std::string::npos && MatchesAnyPattern(file, filter.Patterns);
    });
}

} // namespace

bool ExtendFileDialogsEnabled()
{
    static const bool enabled = core::RegReadBoolDef("Common Settings", "ExtendFileDialogs", true);
    return enabled;
}

void FileDialogHook(gui::TFileDialog& dialog, const FileDialogHookData& data)
{
    if (data.HelpContext != 0)
        dialog.OnHelp = [context = data.HelpContext] { window::ShowHelpTopic(nullptr, context); };
    if (!ExtendFileDialogsEnabled())
        return;

    dialog.RecentFolders = ReadHistoryList(FolderHistory.Name);
    std::ranges::sort(*dialog.RecentFolders);
    if (data.IsOpen)
        dialog.RecentFiles = [filters = dialog.Filters](int index) { return RecentFilesOfType(filters, index); };
    dialog.AdjustName = [filters = dialog.Filters](const std::string& name, int index, bool filterChanged) {
        return AdjustExtensionToType(name, filters, index, filterChanged);
    };
}

void FileDialogConfirmed(const gui::TFileDialog& dialog)
{
    if (!ExtendFileDialogsEnabled())
        return;
    const system::TRegistryBatch batch;
    AddToHistory(FolderHistory, core::ExtractDir(dialog.FileName));
    AddToHistory(FileHistory, dialog.FileName);
}

std::string AdjustExtensionToType(const std::string& name, const TFileFilters& filters, int filterIndex, bool forced)
{
    const std::string_view patterns = PatternsOf(filters, filterIndex);
    const std::string_view wanted = ExtensionWithDot(patterns.substr(0, patterns.find(';')));
    if (name.empty() || name.ends_with('/') || wanted.empty() || HasWildcard(wanted))
        return name;

    const std::string_view present = ExtensionWithDot(name);
    if (present == "." || HasWildcard(present) || (!present.empty() && !(forced && IsOfListedType(name, filters))))
        return name;
    return name.substr(0, name.size() - present.size()).append(wanted);
}

std::vector<std::string> RecentFilesOfType(const TFileFilters& filters, int filterIndex)
{
    std::vector<std::string> files = ReadHistoryList(FileHistory.Name);
    if (const std::string_view patterns = PatternsOf(filters, filterIndex); !patterns.empty())
        std::erase_if(files, [patterns](const std::string& file) {
            return !MatchesAnyPattern(core::ExtractFileNameSafe(file), patterns);
        });
    files.resize(std::min(files.size(), MaxFilesOffered));
    return files;
}

std::string_view PatternsOf(const TFileFilters& filters, int filterIndex)
{
    if (filterIndex < 1 || filterIndex > std::ssize(filters))
        return {};
    return filters[filterIndex - 1].Patterns;
}

std::string_view ExtensionWithDot(std::string_view path)
{
    const std::size_t last = path.find_last_of("./");
    return last != path.npos && path[last] == '.' ? path.substr(last) : std::string_view();
}

} // namespace qor::controls
