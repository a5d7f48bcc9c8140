#pragma once

// Values of the suite's shared settings file. The forms without a section use that of the main program.

#include <string>
#include <string_view>

namespace qor::core {

inline constexpr std::string_view AppSection = "VARDEX";

/// At most 1024 characters.
std::string ReadSettingString(std::string_view section, std::string_view key, std::string_view defaultValue);
void WriteSettingString(std::string_view section, std::string_view key, std::string_view value);
std::string ReadSettingStringApp(std::string_view key, std::string_view defaultValue);
void WriteSettingStringApp(std::string_view key, std::string_view value);

int ReadSettingIntFrom(std::string_view section, std::string_view key, int defaultValue);
void WriteSettingIntTo(std::string_view section, std::string_view key, int value);
int ReadSettingInt(std::string_view key, int defaultValue);
void WriteSettingInt(std::string_view key, int value);

/// The default unless the whole text is a number.
int ReadSettingNumberFrom(std::string_view section, std::string_view key, int defaultValue);
void WriteSettingNumberTo(std::string_view section, std::string_view key, int value);
int ReadSettingNumber(std::string_view key, int defaultValue);
void WriteSettingNumber(std::string_view key, int value);

/// Only 1 is true.
bool ReadSettingFlag(std::string_view section, std::string_view key, bool defaultValue);
void WriteSettingFlag(std::string_view section, std::string_view key, bool value);

} // namespace qor::core
