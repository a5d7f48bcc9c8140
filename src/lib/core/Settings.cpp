#include "lib/core/Settings.h"

#include "lib/core/CStrings.h"
#include "lib/core/Paths.h"
#include "platform/system/FileSystem.h"
#include "platform/system/IniFile.h"

namespace qor::core {
namespace {

using namespace qor::system;

constexpr std::string_view MakerKey = "Software\\Qorsoft (Qor)";

bool DeleteSection(const std::string& subkey)
{
    int subkeyCount = 0;
    int valueCount = 0;
    if (!RegKeyInfo(subkey, subkeyCount, valueCount))
        return true;
    return subkeyCount > 0 ? RegClearKey(subkey) : RegDeleteKey(subkey, true);
}

bool ProfileWriteStringReg(const std::string& subkey, std::optional<std::string_view> key, std::string_view value)
{
    if (!key)
        return DeleteSection(subkey);
    return value.empty() ? RegDeleteValue(subkey, *key) : RegWriteString(subkey, *key, value);
}

} // namespace

std::string RegKeyPath(std::string_view subkey)
{
    return std::string(MakerKey).append(subkey.empty() ? "" : "\\").append(subkey);
}

bool RegReadString(std::string_view subkey, std::string_view name, std::string& text)
{
    return RegReadStringAt(HKEY_CURRENT_USER, RegKeyPath(subkey), name, text);
}

bool RegReadStringToBuf(std::string_view subkey, std::string_view name, int size, char* buffer)
{
    return RegReadStringBuf(HKEY_CURRENT_USER, RegKeyPath(subkey), name, size, buffer);
}

bool RegWriteString(std::string_view subkey, std::string_view name, std::string_view text)
{
    return RegWriteStringAt(HKEY_CURRENT_USER, RegKeyPath(subkey), name, text);
}

bool RegReadInt(std::string_view subkey, std::string_view name, int& value)
{
    return RegReadIntAt(HKEY_CURRENT_USER, RegKeyPath(subkey), name, value);
}

bool RegReadIntOpt(std::string_view subkey, std::string_view name, int& value)
{
    return RegReadIntAt(HKEY_CURRENT_USER, RegKeyPath(subkey), name, value);
}

int RegReadIntDef(std::string_view subkey, std::string_view name, int defaultValue)
{
    return RegReadIntDefAt(HKEY_CURRENT_USER, RegKeyPath(subkey), name, defaultValue);
}

bool RegWriteInt(std::string_view subkey, std::string_view name, int value)
{
    return RegWriteIntAt(HKEY_CURRENT_USER, RegKeyPath(subkey), name, value);
}

bool RegReadReal(std::string_view subkey, std::string_view name, double& value)
{
    return RegReadRealAt(HKEY_CURRENT_USER, RegKeyPath(subkey), name, value);
}

bool RegWriteReal(std::string_view subkey, std::string_view name, double value)
{
    return RegWriteRealAt(HKEY_CURRENT_USER, RegKeyPath(subkey), name, value);
}

bool RegReadBool(std::string_view subkey, std::string_view name, bool& value)
{
    return RegReadBoolAt(HKEY_CURRENT_USER, RegKeyPath(subkey), name, value);
}

bool RegReadBoolDef(std::string_view subkey, std::string_view name, bool defaultValue)
{
    return RegReadBoolDefAt(HKEY_CURRENT_USER, RegKeyPath(subkey), name, defaultValue);
}

bool RegWriteBool(std::string_view subkey, std::string_view name, bool value)
{
    return RegWriteBoolAt(HKEY_CURRENT_USER, RegKeyPath(subkey), name, value);
}

bool RegReadPoint(std::string_view subkey, std::string_view name, TPoint& point)
{
    return RegReadPointAt(HKEY_CURRENT_USER, RegKeyPath(subkey), name, point);
}

bool RegWritePoint(std::string_view subkey, std::string_view name, TPoint point)
{
    return RegWritePointAt(HKEY_CURRENT_USER, RegKeyPath(subkey), name, point);
}

bool RegReadToStream(std::string_view subkey, std::string_view name, int& count, TBaseStream& stream)
{
    return RegReadToStreamAt(HKEY_CURRENT_USER, RegKeyPath(subkey), name, count, stream);
}

bool RegWriteFromStream(std::string_view subkey, std::string_view name, TBaseStream& stream, int count)
{
    return RegWriteFromStreamAt(HKEY_CURRENT_USER, RegKeyPath(subkey), name, stream, count);
}

bool RegValueExists(std::string_view subkey, std::string_view name)
{
    return RegValueExistsAt(HKEY_CURRENT_USER, RegKeyPath(subkey), name);
}

bool RegKeyInfo(std::string_view subkey, int& subkeyCount, int& valueCount)
{
    return RegKeyInfoAt(HKEY_CURRENT_USER, RegKeyPath(subkey), subkeyCount, valueCount);
}

bool RegForEachValue(std::string_view subkey, const TRegValueVisitor& visit)
{
    return RegForEachValueAt(HKEY_CURRENT_USER, RegKeyPath(subkey), visit);
}

bool RegDeleteValue(std::string_view subkey, std::string_view name)
{
    return RegDeleteValueAt(HKEY_CURRENT_USER, RegKeyPath(subkey), name);
}

bool RegClearKey(std::string_view subkey)
{
    return RegDeleteAllValues(HKEY_CURRENT_USER, RegKeyPath(subkey));
}

bool RegDeleteKey(std::string_view subkey, bool force)
{
    return RegDeleteKeyIfEmpty(HKEY_CURRENT_USER, RegKeyPath(subkey), force);
}

std::string IniBaseName(std::string_view fileName)
{
    return RemoveExtension(ExtractFileNameSafe(fileName));
}

std::string ProfileKeyPath(std::string_view section, std::string_view fileName)
{
    return IniBaseName(fileName).append("\\").append(section);
}

bool IniFileExists(const std::string& fileName)
{
    return FileExists(PrivateProfilePath(fileName));
}

std::string ProfileGetString(std::string_view section, std::string_view key, std::string_view defaultValue,
                             bool useFile, const std::string& fileName)
{
    if (std::string text; RegReadString(ProfileKeyPath(section, fileName), key, text))
        return text;
    return useFile ? GetPrivateProfileString(section, key, defaultValue, fileName) : std::string(defaultValue);
}

int ProfileGetString(std::string_view section, std::string_view key, std::string_view defaultValue, bool useFile,
                     const std::string& fileName, int size, char* buffer)
{
    return StrLenSafe(StrPCopyTrunc(buffer, ProfileGetString(section, key, defaultValue, useFile, fileName), size));
}

int ProfileGetInt(std::string_view section, std::string_view key, int defaultValue, bool useFile,
                  const std::string& fileName)
{
    if (int value = 0; RegReadInt(ProfileKeyPath(section, fileName), key, value))
        return value;
    return useFile ? GetPrivateProfileInt(section, key, defaultValue, fileName) : defaultValue;
}

bool ProfileWriteString(std::string_view section, std::optional<std::string_view> key,
                        std::optional<std::string_view> value, bool alwaysWriteFile, const std::string& fileName)
{
    bool written = ProfileWriteStringReg(ProfileKeyPath(section, fileName), key, value.value_or(""));
    if (alwaysWriteFile || IniFileExists(fileName))
        written &= WritePrivateProfileString(section, key, value, fileName);
    return written;
}

} // namespace qor::core
