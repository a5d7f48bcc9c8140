#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace qor::host {

/// The list of installed programs as the registry keeps it, for all users and for this one: a section for each
/// package, a value for each program. Failures are silent.
class TDualKeyRegistry
{
public:
    std::vector<std::string> ReadSections() const;
    /// The user's own values replace those for all users.
    std::map<std::string, std::string> ReadValues(std::string_view section) const;

    void WriteValue(std::string_view section, std::string_view name, bool alsoAllUsers, std::string_view data) const;
    void DeleteValue(std::string_view section, std::string_view name, bool alsoAllUsers) const;
};

/// A package's key as the name of a section: "*" for each "/", and "%2A" and the like for what would be misread.
std::string SectionOfKey(std::string_view key);
std::string KeyOfSection(std::string_view section);

} // namespace qor::host
