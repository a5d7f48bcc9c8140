#include "platform/system/Resources.h"

#include "platform/system/CodePages.h"
#include "platform/system/ModuleRecord.h"
#include "platform/system/ResourceTable.h"

#include <algorithm>
#include <tuple>

namespace qor::system {
namespace {

using TKey = std::tuple<int, std::string_view, int, std::string_view>;

TKey KeyOf(const TResourceEntry& entry)
{
    return {entry.TypeNumber, entry.TypeName, entry.Number, entry.Name};
}

std::span<const TResourceTable* const> TablesOf(HMODULE module)
{
    return (module ? module : ProgramModule())->Resources;
}

} // namespace

std::optional<std::string_view> FindResource(HMODULE module, const TResourceId& name, const TResourceId& type)
{
    const std::string foldedType = FoldCase(type.Name);
    const std::string foldedName = FoldCase(name.Name);
    const TKey key{type.Number, foldedType, name.Number, foldedName};
    for (const TResourceTable* table : TablesOf(module)) {
        const std::span entries(table->Entries, table->Count);
        const auto found = std::ranges::lower_bound(entries, key, {}, KeyOf);
        if (found != entries.end() && KeyOf(*found) == key)
            return std::string_view(found->Data, found->Size);
    }
    return std::nullopt;
}

std::vector<TResourceId> EnumResourceNames(HMODULE module, const TResourceId& type)
{
    std::vector<TResourceId> names;
    for (const TResourceTable* table : TablesOf(module))
        for (const TResourceEntry& entry : std::span(table->Entries, table->Count))
            if (entry.TypeNumber == type.Number && SameText(entry.TypeName, type.Name))
                names.push_back(*entry.Name ? TResourceId(entry.Name) : TResourceId(entry.Number));
    std::ranges::sort(names, {}, [](const TResourceId& id) { return std::tie(id.Name, id.Number); });
    return names;
}

std::string LoadString(HMODULE module, int id)
{
    return FromUtf8(FindResource(module, id, RT_STRING).value_or(""));
}

} // namespace qor::system
