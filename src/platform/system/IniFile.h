#pragma once

// Settings files of "[section]" and "key=value" lines. Names ignore case. A relative file name lies in ConfigFolder.

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace qor::system {

/// The file that a settings file name stands for.
std::string PrivateProfilePath(const std::string& fileName);

/// The value without the blanks and the quotes around it.
std::string GetPrivateProfileString(std::string_view section, std::string_view key, std::string_view defaultValue,
                                    const std::string& fileName);

/// The number with which the value begins, 0 when there is none; the default for a missing or empty value.
int GetPrivateProfileInt(std::string_view section, std::string_view key, int defaultValue, const std::string& fileName);

std::vector<std::string> GetPrivateProfileSectionNames(const std::string& fileName);
std::vector<std::string> GetPrivateProfileKeyNames(std::string_view section, const std::string& fileName);

/// No value deletes the key and no key the section. All other lines stay as they are.
/// A line break in a name or value is refused.
bool WritePrivateProfileString(std::string_view section, std::optional<std::string_view> key,
                               std::optional<std::string_view> value, const std::string& fileName);

} // namespace qor::system
