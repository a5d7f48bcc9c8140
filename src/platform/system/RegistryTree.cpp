// The text form:
//
//     [HKEY_CURRENT_USER\Software\Qorsoft (Qor)\Common Settings]
//     "Font"="Arial"
//     "Grid"=12
//     "Layout"=type3:01ff
//
// "%" and two hexadecimal digits stand for a byte that would break a line apart or is not UTF-8.

#include "platform/system/RegistryTree.h"

#include "platform/system/CodePages.h"

#include <algorithm>
#include <charconv>
#include <cstring>
#include <sstream>

namespace qor::system {
namespace {

constexpr std::string_view Heading = "; Settings of the Qorsoft programs, which rewrite this file.\n";
constexpr std::string_view TypePrefix = "type";
constexpr std::string_view AfterName = "\"=";

std::string HexOf(std::string_view bytes)
{
    constexpr std::string_view Digits = "0123456789abcdef";
    std::string text;
    for (const unsigned char byte : bytes)
        text += {Digits[byte >> 4], Digits[byte & 0xF]};
    return text;
}

template <typename Number>
std::optional<Number> ParseNumber(std::string_view text, int base = 10)
{
    Number number{};
    const char* end = text.data() + text.size();
    const auto result = std::from_chars(text.data(), end, number, base);
    return result.ec == std::errc() && result.ptr == end ? std::optional(number) : std::nullopt;
}

std::optional<char> TakeHexByte(std::string_view& text)
{
    const auto byte = text.size() >= 2 ? ParseNumber<unsigned char>(text.substr(0, 2), 16) : std::nullopt;
    if (!byte)
        return std::nullopt;
    text.remove_prefix(2);
    return static_cast<char>(*byte);
}

std::string Escaped(std::string_view text)
{
    const bool isUtf8 = IsValidUtf8(text);
    std::string result;
    for (const char character : text) {
        const auto code = static_cast<unsigned char>(character);
        if (code < ' ' || code == '"' || code == '%' || (code > '~' && !isUtf8))
            result += '%' + HexOf({&character, 1});
        else
            result += character;
    }
    return result;
}

std::string Unescaped(std::string_view text)
{
    std::string result;
    while (!text.empty()) {
        const char character = text.front();
        text.remove_prefix(1);
        result += character == '%' ? TakeHexByte(text).value_or('%') : character;
    }
    return result;
}

std::string ValueText(const TRegistryValue& value)
{
    if (value.Type == REG_SZ)
        return '"' + Escaped(value.Data) + '"';
    if (std::int32_t number = 0; value.Type == REG_DWORD && value.Data.size() == sizeof number) {
        std::memcpy(&number, value.Data.data(), sizeof number);
        return std::to_string(number);
    }
    return std::string(TypePrefix) + std::to_string(value.Type) + ':' + HexOf(value.Data);
}

std::optional<TRegistryValue> ParseValue(std::string_view text)
{
    if (text.size() >= 2 && text.starts_with('"') && text.ends_with('"'))
        return TRegistryValue::FromText(Unescaped(text.substr(1, text.size() - 2)));
    if (const auto number = ParseNumber<std::int64_t>(text))
        return TRegistryValue::FromNumber(static_cast<std::uint32_t>(*number));

    const std::size_t colon = text.find(':');
    if (!text.starts_with(TypePrefix) || colon == std::string_view::npos)
        return std::nullopt;
    const auto type = ParseNumber<std::uint32_t>(text.substr(TypePrefix.size(), colon - TypePrefix.size()));
    text.remove_prefix(colon + 1);
    std::string data;
    while (const auto byte = TakeHexByte(text))
        data += *byte;
    return type && text.empty() ? std::optional(TRegistryValue{TRegistryType{*type}, data}) : std::nullopt;
}

void ReadValueLine(std::string_view line, TRegistryTree::TKey& key)
{
    const std::size_t nameEnd = line.find(AfterName, 1);
    if (line.starts_with('"') && nameEnd != std::string_view::npos)
        if (const auto value = ParseValue(line.substr(nameEnd + AfterName.size())))
            key.Set(Unescaped(line.substr(1, nameEnd - 1)), *value);
}

auto Named(std::string_view name)
{
    return [name](const TRegistryTree::TNamedValue& value) { return SameText(value.Name, name); };
}

} // namespace

const TRegistryValue* TRegistryTree::TKey::Find(std::string_view name) const
{
    const auto found = std::ranges::find_if(Values, Named(name));
    return found == Values.end() ? nullptr : &found->Value;
}

bool TRegistryTree::TKey::Set(std::string_view name, const TRegistryValue& value)
{
    const auto found = std::ranges::find_if(Values, Named(name));
    if (found == Values.end())
        Values.push_back({std::string(name), value});
    else if (found->Value != value)
        found->Value = value;
    else
        return false;
    return true;
}

bool TRegistryTree::TKey::Delete(std::string_view name)
{
    return std::erase_if(Values, Named(name)) > 0;
}

TRegistryTree::TRegistryTree(const std::string& text)
{
    for (const TRegistryRoot root : {HKEY_CLASSES_ROOT, HKEY_CURRENT_USER, HKEY_LOCAL_MACHINE})
        Create(RootName(root));
    std::istringstream lines(text);
    TKey* key = nullptr;
    for (std::string line; std::getline(lines, line);) {
        line.erase(line.find_last_not_of(" \t\r") + 1);
        if (line.starts_with('['))
            key = line.ends_with(']') ? &Create(Unescaped(line.substr(1, line.size() - 2))) : nullptr;
        else if (key)
            ReadValueLine(line, *key);
    }
}

std::string TRegistryTree::Text() const
{
    std::string text(Heading);
    for (const auto& [folded, key] : m_keys) {
        text += "\n[" + Escaped(key.Path) + "]\n";
        for (const auto& [name, value] : key.Values)
            text.append('"' + Escaped(name)).append(AfterName).append(ValueText(value) + '\n');
    }
    return text;
}

std::string TRegistryTree::RootName(TRegistryRoot root)
{
    constexpr const char* Names[] = {"HKEY_CLASSES_ROOT", "HKEY_CURRENT_USER", "HKEY_LOCAL_MACHINE"};
    return Names[root];
}

std::string TRegistryTree::Join(std::string path, std::string_view subkey)
{
    while (!subkey.empty()) {
        const std::string_view step = subkey.substr(0, subkey.find('\\'));
        if (!step.empty())
            path.append("\\").append(step);
        subkey.remove_prefix(std::min(subkey.size(), step.size() + 1));
    }
    return path;
}

TRegistryTree::TKey* TRegistryTree::Find(std::string_view path)
{
    const auto found = m_keys.find(FoldCase(path));
    return found == m_keys.end() ? nullptr : &found->second;
}

TRegistryTree::TKey& TRegistryTree::Create(const std::string& path)
{
    if (TKey* key = Find(path))
        return *key;
    const std::size_t lastStep = path.rfind('\\');
    const std::string spelling =
        lastStep == std::string::npos ? path : Create(path.substr(0, lastStep)).Path + path.substr(lastStep);
    return m_keys[FoldCase(path)] = {spelling, {}};
}

void TRegistryTree::Delete(std::string_view path)
{
    m_keys.erase(FoldCase(path));
}

std::vector<std::string> TRegistryTree::SubkeyNames(std::string_view path) const
{
    const std::string prefix = FoldCase(path) + '\\';
    std::vector<std::string> names;
    for (auto key = m_keys.lower_bound(prefix); key != m_keys.end() && key->first.starts_with(prefix); ++key)
        if (key->first.find('\\', prefix.size()) == std::string::npos)
            names.push_back(key->second.Path.substr(prefix.size()));
    return names;
}

} // namespace qor::system
