#include "lib/core/IniLists.h"

#include "lib/core/Numbers.h"
#include "lib/core/Settings.h"
#include "lib/core/Strings.h"

#include <algorithm>

namespace qor::core {
namespace {

constexpr std::string_view Separator = ",";

} // namespace

int ReadIniIntList(std::string_view section, std::string_view key, std::span<int> values)
{
    if (section.empty() || key.empty())
        return 0;
    const std::string list = ProfileGetString(section, key, "");
    const int count = std::min(WordCount(list, Separator), static_cast<int>(values.size()));
    int position = 1;
    for (int& value : values.first(count)) {
        const std::string item = ExtractWordAt(list, position, Separator);
        if (TrimView(item).empty())
            break;
        StrToIntChecked(item, value);
    }
    return count;
}

void WriteIniIntList(std::string_view section, std::string_view key, std::span<const int> values)
{
    if (section.empty() || key.empty())
        return;
    std::string list;
    for (const int value : values) {
        if (!list.empty())
            list += Separator;
        list += IntToString(value);
    }
    ProfileWriteString(section, key, list);
}

} // namespace qor::core
