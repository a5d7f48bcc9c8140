#include "lib/core/RegistryValues.h"

#include "lib/core/CStrings.h"
#include "lib/core/MemStream.h"
#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"

#include <algorithm>
#include <limits>

namespace qor::core {
namespace {

using namespace qor::system;

constexpr std::pair<std::string_view, bool> BooleanWords[] = {{"True", true}, {"Yes", true},    {"Y", true},
                                                              {"1", true},    {"False", false}, {"No", false},
                                                              {"N", false},   {"0", false}};

template <typename T>
bool Deliver(const std::optional<T>& found, T& result)
{
    if (found)
        result = *found;
    return found.has_value();
}

template <typename T>
std::optional<T> Read(const TRegistryKey& root, std::string_view subkey, std::string_view name,
                      std::optional<T> (*convert)(const TRegistryValue&))
{
    const auto value = root.Open(subkey).GetValue(name);
    return value ? convert(*value) : std::nullopt;
}

/// The batch keeps another process from deleting the key between its creation and the write.
bool Write(const TRegistryKey& root, std::string_view subkey, std::string_view name, const TRegistryValue& value)
{
    TRegistryBatch batch;
    return root.Create(subkey).SetValue(name, value) && batch.Commit();
}

std::optional<std::string> AsText(const TRegistryValue& value)
{
    return value.Type == REG_SZ ? std::optional(value.Data) : std::nullopt;
}

std::optional<int> AsInteger(const TRegistryValue& value)
{
    if (value.Type == REG_SZ) {
        std::int64_t number = 0;
        const bool fits = StrToInt64Checked(value.Data, number) && number > std::numeric_limits<std::int32_t>::min() &&
                          number <= std::numeric_limits<std::uint32_t>::max();
        return fits ? std::optional(static_cast<int>(number)) : std::nullopt;
    }
    const bool isBigEndian = value.Type == REG_DWORD_BIG_ENDIAN;
    if ((value.Type != REG_BINARY && value.Type != REG_DWORD && !isBigEndian) ||
        value.Data.size() > sizeof(std::int32_t))
        return std::nullopt;
    std::string bytes = value.Data;
    bytes.resize(sizeof(std::int32_t));
    if (isBigEndian)
        std::ranges::reverse(bytes);
    return TFixedMemStream(bytes).ReadLongInt();
}

std::optional<double> AsReal(const TRegistryValue& value)
{
    double real = 0;
    return value.Type == REG_SZ && StrToRealChecked(value.Data, real) ? std::optional(real) : std::nullopt;
}

std::optional<bool> AsBoolean(const TRegistryValue& value)
{
    if (value.Type != REG_SZ) {
        const auto number = AsInteger(value);
        return number && *number >= -1 && *number <= 1 ? std::optional(*number != 0) : std::nullopt;
    }
    for (const auto& [word, meaning] : BooleanWords)
        if (EqualNoCase(TrimView(value.Data), word))
            return meaning;
    return std::nullopt;
}

std::optional<TPoint> AsPoint(const TRegistryValue& value)
{
    TPoint point;
    const bool converts = value.Type == REG_SZ &&
                          StrToIntChecked(ExtractWordN(1, value.Data, BlankDelimiters), point.X) &&
                          StrToIntChecked(ExtractWordN(2, value.Data, BlankDelimiters), point.Y);
    return converts ? std::optional(point) : std::nullopt;
}

std::optional<std::string> AsBytes(const TRegistryValue& value)
{
    const bool hasBytes =
        value.Type == REG_BINARY || value.Type == REG_DWORD || (value.Type == REG_SZ && !value.Data.empty());
    return hasBytes ? std::optional(value.Data) : std::nullopt;
}

std::string HeaderName(std::string_view name)
{
    return std::string(name) + "_hdr";
}

/// The endings that the header's table adds to a value's name to name its parts; none when the header is not valid.
std::vector<std::string> PartSuffixes(const TRegistryValue& header)
{
    constexpr int CountOffset = 16;
    constexpr int SuffixLength = 8;
    TFixedMemStream stream(header.Data);
    const std::int64_t table = stream.ReadLongInt();
    stream.SeekTo(CountOffset);
    const std::int64_t count = stream.ReadWord();
    const int entrySize = stream.ReadWord();
    if (header.Type != REG_BINARY || !stream.IsOk() || table < 0 || entrySize == 0 ||
        table + count * entrySize != stream.GetSize())
        return {};

    std::vector<std::string> suffixes;
    for (std::int64_t entry = 0; entry < count; ++entry)
        suffixes.push_back(
            PCharToStr(header.Data.data() + table + entry * entrySize, std::min(entrySize, SuffixLength)));
    return suffixes;
}

} // namespace

bool RegReadStringAt(const TRegistryKey& root, std::string_view subkey, std::string_view name, std::string& text)
{
    return Deliver(Read(root, subkey, name, AsText), text);
}

bool RegReadStringBuf(const TRegistryKey& root, std::string_view subkey, std::string_view name, int size, char* buffer)
{
    const auto text = Read(root, subkey, name, AsText);
    return text && StrPCopyTrunc(buffer, *text, size);
}

bool RegWriteStringAt(const TRegistryKey& root, std::string_view subkey, std::string_view name, std::string_view text)
{
    return Write(root, subkey, name, TRegistryValue::FromText(text));
}

bool RegReadIntAt(const TRegistryKey& root, std::string_view subkey, std::string_view name, int& value)
{
    return Deliver(Read(root, subkey, name, AsInteger), value);
}

int RegReadIntDefAt(const TRegistryKey& root, std::string_view subkey, std::string_view name, int defaultValue)
{
    return Read(root, subkey, name, AsInteger).value_or(defaultValue);
}

bool RegWriteIntAt(const TRegistryKey& root, std::string_view subkey, std::string_view name, int value)
{
    return Write(root, subkey, name, TRegistryValue::FromNumber(static_cast<std::uint32_t>(value)));
}

bool RegReadRealAt(const TRegistryKey& root, std::string_view subkey, std::string_view name, double& value)
{
    return Deliver(Read(root, subkey, name, AsReal), value);
}

bool RegWriteRealAt(const TRegistryKey& root, std::string_view subkey, std::string_view name, double value)
{
    return RegWriteStringAt(root, subkey, name, RealToStrFmt(-1, -1, value));
}

bool RegReadBoolAt(const TRegistryKey& root, std::string_view subkey, std::string_view name, bool& value)
{
    return Deliver(Read(root, subkey, name, AsBoolean), value);
}

bool RegReadBoolDefAt(const TRegistryKey& root, std::string_view subkey, std::string_view name, bool defaultValue)
{
    return Read(root, subkey, name, AsBoolean).value_or(defaultValue);
}

bool RegWriteBoolAt(const TRegistryKey& root, std::string_view subkey, std::string_view name, bool value)
{
    return RegWriteIntAt(root, subkey, name, value ? 1 : 0);
}

bool RegReadPointAt(const TRegistryKey& root, std::string_view subkey, std::string_view name, TPoint& point)
{
    return Deliver(Read(root, subkey, name, AsPoint), point);
}

bool RegWritePointAt(const TRegistryKey& root, std::string_view subkey, std::string_view name, TPoint point)
{
    return RegWriteStringAt(root, subkey, name, IntToString(point.X) + ' ' + IntToString(point.Y));
}

bool RegReadToStreamAt(const TRegistryKey& root, std::string_view subkey, std::string_view name, int& count,
                       TBaseStream& stream)
{
    const auto bytes = Read(root, subkey, name, AsBytes);
    if (!bytes || !stream.IsOk())
        return false;
    count = static_cast<int>(bytes->size());
    stream.WriteData(bytes->data(), count);
    return stream.IsOk();
}

bool RegWriteFromStreamAt(const TRegistryKey& root, std::string_view subkey, std::string_view name, TBaseStream& stream,
                          int count)
{
    if (count < 0 || count > stream.BytesLeft())
        return false;
    const TRegistryValue value{REG_BINARY, stream.ReadBytes(count)};
    if (!stream.IsOk())
        return false;
    TRegistryBatch batch;
    const TRegistryKey key = root.Create(subkey);
    return RegDeleteValueParts(key, name) && key.SetValue(name, value) && batch.Commit();
}

bool RegValueExistsAt(const TRegistryKey& root, std::string_view subkey, std::string_view name)
{
    return RegHasValueOrHeader(root.Open(subkey), name);
}

bool RegKeyExistsAt(const TRegistryKey& root, std::string_view subkey)
{
    return static_cast<bool>(root.Open(subkey));
}

bool RegKeyInfoAt(const TRegistryKey& root, std::string_view subkey, int& subkeyCount, int& valueCount)
{
    const TRegistryKey key = root.Open(subkey);
    if (!key)
        return false;
    subkeyCount = static_cast<int>(key.SubkeyNames().size());
    valueCount = static_cast<int>(key.ValueNames().size());
    return true;
}

bool RegIsKeyReadOnly(const TRegistryKey& root, std::string_view subkey)
{
    // Rights belong to the registry as a whole, so asking needs no trial write.
    return !root.Open(RegKeyExistsAt(root, subkey) ? subkey : "", KEY_ALL_ACCESS);
}

bool RegForEachValueAt(const TRegistryKey& root, std::string_view subkey, const TRegValueVisitor& visit)
{
    const TRegistryKey key = root.Open(subkey);
    for (const std::string& name : key.ValueNames())
        visit(name);
    return static_cast<bool>(key);
}

std::string RegFindValueAt(const TRegistryKey& root, std::string_view subkey, const TRegValueTest& test)
{
    for (const std::string& name : root.Open(subkey).ValueNames())
        if (test(name))
            return name;
    return {};
}

bool RegDeleteValueAt(const TRegistryKey& root, std::string_view subkey, std::string_view name)
{
    if (subkey.empty())
        return false;
    const TRegistryKey key = root.Open(subkey, KEY_ALL_ACCESS);
    return key ? RegDeleteValueParts(key, name) : !RegKeyExistsAt(root, subkey);
}

bool RegDeleteAllValues(const TRegistryKey& root, std::string_view subkey)
{
    TRegistryBatch batch;
    const TRegistryKey key = root.Open(subkey, KEY_ALL_ACCESS);
    bool deleted = static_cast<bool>(key);
    for (const std::string& name : key.ValueNames())
        deleted &= key.DeleteValue(name);
    return batch.Commit() && deleted;
}

bool RegDeleteKeyIfEmpty(const TRegistryKey& root, std::string_view subkey, bool force)
{
    TRegistryBatch batch;
    return (force || root.Open(subkey).ValueNames().empty()) && root.DeleteKey(subkey) && batch.Commit();
}

bool RegDeleteKeyTree(const TRegistryKey& root, std::string_view subkey)
{
    // A name that came out empty must not take the whole root with it.
    if (subkey.find_first_not_of('\\') == std::string_view::npos)
        return false;
    TRegistryBatch batch;
    const TRegistryKey key = root.Open(subkey, KEY_ALL_ACCESS);
    for (const std::string& name : key.SubkeyNames())
        RegDeleteKeyTree(key, name);
    return root.DeleteKey(subkey) && batch.Commit();
}

bool RegCreateKeyAt(const TRegistryKey& root, std::string_view subkey, TRegistryKey& key)
{
    key = root.Create(subkey);
    return static_cast<bool>(key);
}

bool RegOpenKeyAt(const TRegistryKey& root, std::string_view subkey, TRegistryAccess access, TRegistryKey& key)
{
    key = subkey.empty() ? TRegistryKey() : root.Open(subkey, access);
    return static_cast<bool>(key);
}

void RegCloseKeySafe(TRegistryKey& key)
{
    key = {};
}

std::string RegPartName(std::string_view name, int index)
{
    return std::string(name) + '_' + IntToString(index + 1);
}

bool RegHasValue(const TRegistryKey& key, std::string_view name)
{
    return key.GetValue(name).has_value();
}

bool RegHasValueOrHeader(const TRegistryKey& key, std::string_view name)
{
    return RegHasValue(key, name) || RegHasValue(key, HeaderName(name));
}

bool RegDeleteValueParts(const TRegistryKey& key, std::string_view name)
{
    TRegistryBatch batch;
    std::vector<std::string> names{std::string(name), HeaderName(name)};
    if (const auto header = key.GetValue(HeaderName(name)))
        for (const std::string& suffix : PartSuffixes(*header))
            names.push_back(std::string(name) + suffix);
    for (int index = 0; RegHasValue(key, RegPartName(name, index)); ++index)
        names.push_back(RegPartName(name, index));

    bool deleted = true;
    for (const std::string& each : names)
        deleted &= !RegHasValue(key, each) || key.DeleteValue(each);
    return batch.Commit() && deleted;
}

} // namespace qor::core
