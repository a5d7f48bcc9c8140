#include "lib/core/AppSettings.h"

#include "lib/core/Numbers.h"
#include "lib/core/Settings.h"

namespace qor::core {

std::string ReadSettingString(std::string_view section, std::string_view key, std::string_view defaultValue)
{
    constexpr std::size_t MaxLength = 1024;
    return ProfileGetString(section, key, defaultValue).substr(0, MaxLength);
}

void WriteSettingString(std::string_view section, std::string_view key, std::string_view value)
{
    ProfileWriteString(section, key, value);
}

std::string ReadSettingStringApp(std::string_view key, std::string_view defaultValue)
{
    return ReadSettingString(AppSection, key, defaultValue);
}

void WriteSettingStringApp(std::string_view key, std::string_view value)
{
    WriteSettingString(AppSection, key, value);
}

int ReadSettingIntFrom(std::string_view section, std::string_view key, int defaultValue)
{
    return ProfileGetInt(section, key, defaultValue);
}

void WriteSettingIntTo(std::string_view section, std::string_view key, int value)
{
    WriteSettingString(section, key, IntToString(value));
}

int ReadSettingInt(std::string_view key, int defaultValue)
{
    return ReadSettingIntFrom(AppSection, key, defaultValue);
}

void WriteSettingInt(std::string_view key, int value)
{
    WriteSettingIntTo(AppSection, key, value);
}

int ReadSettingNumberFrom(std::string_view section, std::string_view key, int defaultValue)
{
    int value = defaultValue;
    StrToIntChecked(ReadSettingString(section, key, {}), value);
    return value;
}

void WriteSettingNumberTo(std::string_view section, std::string_view key, int value)
{
    WriteSettingIntTo(section, key, value);
}

int ReadSettingNumber(std::string_view key, int defaultValue)
{
    return ReadSettingNumberFrom(AppSection, key, defaultValue);
}

void WriteSettingNumber(std::string_view key, int value)
{
    WriteSettingNumberTo(AppSection, key, value);
}

bool ReadSettingFlag(std::string_view section, std::string_view key, bool defaultValue)
{
    return ReadSettingIntFrom(section, key, defaultValue ? 1 : 0) == 1;
}

void WriteSettingFlag(std::string_view section, std::string_view key, bool value)
{
    WriteSettingIntTo(section, key, value ? 1 : 0);
}

} // namespace qor::core
