#pragma once

// The suite's settings: the routines of RegistryValues.h below the maker's key of the current user, and on top of
// them settings files whose values really live in the registry.

#include "lib/core/RegistryValues.h"

namespace qor::core {

/// The settings file that all programs of the suite share.
inline constexpr const char* SuiteIniFile = "QORSOFT32.INI";

/// The maker's key, followed by the subkey when there is one.
std::string RegKeyPath(std::string_view subkey = {});

bool RegReadString(std::string_view subkey, std::string_view name, std::string& text);
bool RegReadStringToBuf(std::string_view subkey, std::string_view name, int size, char* buffer);
bool RegWriteString(std::string_view subkey, std::string_view name, std::string_view text);

bool RegReadInt(std::string_view subkey, std::string_view name, int& value);
bool RegReadIntOpt(std::string_view subkey, std::string_view name, int& value);
int RegReadIntDef(std::string_view subkey, std::string_view name, int defaultValue);
bool RegWriteInt(std::string_view subkey, std::string_view name, int value);

bool RegReadReal(std::string_view subkey, std::string_view name, double& value);
bool RegWriteReal(std::string_view subkey, std::string_view name, double value);

bool RegReadBool(std::string_view subkey, std::string_view name, bool& value);
bool RegReadBoolDef(std::string_view subkey, std::string_view name, bool defaultValue);
bool RegWriteBool(std::string_view subkey, std::string_view name, bool value);

bool RegReadPoint(std::string_view subkey, std::string_view name, TPoint& point);
bool RegWritePoint(std::string_view subkey, std::string_view name, TPoint point);

bool RegReadToStream(std::string_view subkey, std::string_view name, int& count, TBaseStream& stream);
bool RegWriteFromStream(std::string_view subkey, std::string_view name, TBaseStream& stream, int count);

bool RegValueExists(std::string_view subkey, std::string_view name);
bool RegKeyInfo(std::string_view subkey, int& subkeyCount, int& valueCount);
bool RegForEachValue(std::string_view subkey, const TRegValueVisitor& visit);

bool RegDeleteValue(std::string_view subkey, std::string_view name);
bool RegClearKey(std::string_view subkey);
bool RegDeleteKey(std::string_view subkey, bool force = false);

/// The name without folder and extension.
std::string IniBaseName(std::string_view fileName);
/// The subkey of the maker's key that stands for a section of a settings file.
std::string ProfileKeyPath(std::string_view section, std::string_view fileName = SuiteIniFile);
/// A relative name means a file of the user's settings folder.
bool IniFileExists(const std::string& fileName);

/// The registry's value; failing that the real file's, with `useFile`; failing that the default.
std::string ProfileGetString(std::string_view section, std::string_view key, std::string_view defaultValue,
                             bool useFile = true, const std::string& fileName = SuiteIniFile);
/// The same, cut to fit `size` bytes with its terminator. Gives the length of what is in the buffer.
int ProfileGetString(std::string_view section, std::string_view key, std::string_view defaultValue, bool useFile,
                     const std::string& fileName, int size, char* buffer);
int ProfileGetInt(std::string_view section, std::string_view key, int defaultValue, bool useFile = true,
                  const std::string& fileName = SuiteIniFile);

/// An empty value deletes the key, and no key the section. The real file is written too when it exists.
bool ProfileWriteString(std::string_view section, std::optional<std::string_view> key,
                        std::optional<std::string_view> value, bool alwaysWriteFile = false,
                        const std::string& fileName = SuiteIniFile);

} // namespace qor::core
