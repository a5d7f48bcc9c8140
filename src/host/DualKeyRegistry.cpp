#include "host/DualKeyRegistry.h"

#include "lib/core/Settings.h"

#include <algorithm>

namespace qor::host {

using namespace system;

namespace {

constexpr TRegistryRoot Roots[] = {HKEY_LOCAL_MACHINE, HKEY_CURRENT_USER};

struct TEscape
{
    std::string_view InKey;
    std::string_view InSection;
};
constexpr TEscape Escapes[] = {{"/", "*"}, {"*", "%2A"}, {"\\", "%5C"}, {"%", "%25"}};

std::string Translate(std::string_view text, std::string_view TEscape::*from, std::string_view TEscape::*to)
{
    std::string result;
    while (!text.empty()) {
        const auto* escape =
            std::ranges::find_if(Escapes, [&](const TEscape& one) { return text.starts_with(one.*from); });
        const bool isPlain = escape == std::end(Escapes);
        result += isPlain ? text.substr(0, 1) : escape->*to;
        text.remove_prefix(isPlain ? 1 : (escape->*from).size());
    }
    return result;
}

std::string PathOf(std::string_view section = {})
{
    return core::RegKeyPath("QorPackages") + (section.empty() ? "" : "\\") + std::string(section);
}

} // namespace

std::vector<std::string> TDualKeyRegistry::ReadSections() const
{
    std::vector<std::string> sections;
    for (const TRegistryKey root : Roots)
        std::ranges::move(root.Open(PathOf()).SubkeyNames(), std::back_inserter(sections));
    return sections;
}

std::map<std::string, std::string> TDualKeyRegistry::ReadValues(std::string_view section) const
{
    std::map<std::string, std::string> values;
    for (const TRegistryKey root : Roots) {
        const TRegistryKey key = root.Open(PathOf(section));
        for (const std::string& name : key.ValueNames())
            values[name] = key.GetValue(name).value_or(TRegistryValue()).Data;
    }
    return values;
}

void TDualKeyRegistry::WriteValue(std::string_view section, std::string_view name, bool alsoAllUsers,
                                  std::string_view data) const
{
    const TRegistryValue value = TRegistryValue::FromText(data);
    for (const TRegistryRoot root : Roots) {
        const TRegistryKey key(root);
        if ((alsoAllUsers || root == HKEY_CURRENT_USER) && key.Open(PathOf(section)).GetValue(name) != value)
            key.Create(PathOf(section)).SetValue(name, value);
    }
}

void TDualKeyRegistry::DeleteValue(std::string_view section, std::string_view name, bool alsoAllUsers) const
{
    for (const TRegistryRoot root : Roots)
        if (alsoAllUsers || root == HKEY_CURRENT_USER)
            TRegistryKey(root).Open(PathOf(section), KEY_ALL_ACCESS).DeleteValue(name);
}

std::string SectionOfKey(std::string_view key)
{
    return Translate(key, &TEscape::InKey, &TEscape::InSection);
}

std::string KeyOfSection(std::string_view section)
{
    return Translate(section, &TEscape::InSection, &TEscape::InKey);
}

} // namespace qor::host
