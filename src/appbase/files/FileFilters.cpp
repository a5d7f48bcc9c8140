#include "appbase/files/FileFilters.h"

#include "lib/core/Paths.h"
#include "lib/core/Strings.h"

#include <algorithm>

namespace qor::appbase {
namespace {

struct TFileType
{
    std::string Extension;
    std::string Description;
};

std::vector<TFileType>& FileTypes()
{
    static std::vector<TFileType> types{
        {"*", "All Files"},
        {"txt", "Text File"},
        {"bmp", "Windows Bitmap"},
        {"wmf", "Windows Metafile"},
        {"gif", "GIF Bitmap"},
        {"vx2", "Vardex 2.0 Doc."},
        {"lst", "Database ID List Files"},
        {"mol", "MDL Molfiles"},
        {"sdf", "MDL SDFiles"},
    };
    return types;
}

TFileType* FindFileType(std::string_view extension)
{
    for (TFileType& type : FileTypes())
        if (core::EqualNoCase(type.Extension, extension))
            return &type;
    return nullptr;
}

std::string UnknownTypeDescription(std::string_view extension)
{
    return core::UpperCaseStr(extension) + "-files";
}

} // namespace

void RegisterFileType(std::string_view extension, std::string_view description)
{
    TFileType* type = FindFileType(extension);
    if (!type)
        type = &FileTypes().emplace_back();
    *type = {std::string(extension), std::string(description)};
}

int AddFileFilter(TFileFilters& filters, const core::TTextOrId& description, const core::TTextOrId& pattern)
{
    gui::TFileFilter filter{description.Text(), pattern.Text()};
    if (filter.Description.empty()) {
        const std::string extension = core::ExtractExtNoDot(filter.Patterns);
        const TFileType* type = FindFileType(extension);
        filter.Description =
            type ? type->Description + " (*." + type->Extension + ")" : UnknownTypeDescription(extension);
    } else if (filter.Description.find('(') == std::string::npos) {
        filter.Description += " (" + filter.Patterns + ")";
    }
    filters.push_back(std::move(filter));
    return static_cast<int>(filters.size());
}

bool FilterContainsExtension(const TFileFilters& filters, std::string_view extensionWithDot)
{
    return std::ranges::any_of(filters, [&](const gui::TFileFilter& filter) {
        return core::PosNoCase(extensionWithDot, filter.Description) ||
               core::PosNoCase(extensionWithDot, filter.Patterns);
    });
}

void EnsureFilterForFile(std::string_view fileName, TFileFilters& filters, int& filterIndex)
{
    const bool hadFilters = !filters.empty();
    const std::string dotted(controls::ExtensionWithDot(fileName));
    if (dotted.size() > 1 && dotted != ".*" && !FilterContainsExtension(filters, dotted)) {
        const std::string extension = dotted.substr(1);
        const TFileType* type = FindFileType(extension);
        filterIndex =
            AddFileFilter(filters, type ? type->Description : UnknownTypeDescription(extension), '*' + dotted);
    }
    if (!hadFilters)
        AddFileFilter(filters, "All files", "*.*");
}

} // namespace qor::appbase
