#include "exchange/filters/FilterDialogs.h"

#include "appbase/files/FileDialogs.h"
#include "exchange/filters/FilterRegistry.h"
#include "lib/core/Paths.h"
#include "lib/core/Strings.h"
#include "lib/window/Application.h"

namespace qor::exchange {

using namespace appbase;
using core::TTextOrId;
using gui::HWND;

namespace {

/// What the dialogs remember. Indexes count from 1.
struct TDialogMemory
{
    bool FirstDialog = true; ///< Since the folder was set.
    std::string ImportFolder;
    int ImportIndex = 1;
    int ExportIndex = 1;
};

TDialogMemory Memory;

/// An Open or a Save dialog.
struct TDialogRequest
{
    decltype(&OpenFileDialog) Show;
    HWND Owner;
    TFileDialogOptions Options;
};

/// The number of the chosen entry; 0 when the user cancels.
int RunDialog(const TDialogRequest& request, std::string& fileName, TFileFilters entries, int index)
{
    std::string name = fileName;
    if (Memory.FirstDialog && core::ExtractDir(name).empty())
        name.insert(0, core::AddBackslash(Memory.ImportFolder));
    const HWND owner = request.Owner ? request.Owner : window::MainWindowHandle();
    if (!request.Show(owner, name, index, std::move(entries), request.Options))
        return 0;
    Memory.FirstDialog = false;
    fileName = name;
    return std::max(index, 1);
}

TGrExpImpFilter* ChooseFilter(const TDialogRequest& request, std::string& fileName,
                              const std::vector<TGrExpImpFilter*>& filters, int offeredIndex, int& lastIndex)
{
    if (filters.empty())
        return nullptr;
    TFileFilters entries;
    for (const TGrExpImpFilter* filter : filters)
        AddFileFilter(entries, filter->Description, filter->Mask);

    const int chosen = RunDialog(request, fileName, std::move(entries), offeredIndex);
    if (chosen == 0 || chosen > std::ssize(filters))
        return nullptr;
    lastIndex = chosen;
    return filters[chosen - 1];
}

/// A name typed without an extension gets that of the mask.
TFileDialogOptions OptionsForType(const TTextOrId& title, int helpContext, const TTextOrId& mask)
{
    return {.Title = title, .DefaultExtension = core::ExtractExtNoDot(mask.Text()), .HelpContext = helpContext};
}

} // namespace

void SetImportFolder(std::string folder)
{
    Memory.ImportFolder = std::move(folder);
    Memory.FirstDialog = true;
}

TGrExpImpFilter* ChooseImportFilter(HWND owner, std::string& fileName, const TTextOrId& title, int helpContext)
{
    return ChooseFilter({OpenFileDialog, owner, {.Title = title, .HelpContext = helpContext}}, fileName,
                        FiltersFor(TFilterDirection::Import), Memory.ImportIndex, Memory.ImportIndex);
}

TGrExpImpFilter* ChooseExportFilter(HWND owner, std::string& fileName, const TTextOrId& title,
                                    std::string_view preferredMask, int helpContext)
{
    const std::vector<TGrExpImpFilter*> filters = FiltersFor(TFilterDirection::Export);
    int offered = Memory.ExportIndex;
    for (int index = 0; !preferredMask.empty() && index < std::ssize(filters); ++index)
        if (core::PosNoCase(preferredMask, filters[index]->Mask) > 0)
            offered = index + 1;
    return ChooseFilter({SaveFileDialog, owner, {.Title = title, .HelpContext = helpContext}}, fileName, filters,
                        offered, Memory.ExportIndex);
}

bool ShowOpenFileDialog(HWND owner, std::string& fileName, const TTextOrId& title, int helpContext,
                        const TTextOrId& description, const TTextOrId& mask)
{
    TFileFilters entries;
    const int index = AddFileFilter(entries, description, mask);
    AddFileFilter(entries, "", "*.*");
    return RunDialog({OpenFileDialog, owner, OptionsForType(title, helpContext, mask)}, fileName, entries, index);
}

bool ShowSaveFileDialog(HWND owner, std::string& fileName, const TTextOrId& title, int helpContext,
                        const TTextOrId& description, const TTextOrId& mask)
{
    TFileFilters entries;
    const int index = AddFileFilter(entries, description, mask);
    return RunDialog({SaveFileDialog, owner, OptionsForType(title, helpContext, mask)}, fileName, entries, index);
}

} // namespace qor::exchange
