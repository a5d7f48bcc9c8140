#include "ResourceSet.h"

#include "platform/system/Resources.h"

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <filesystem>
#include <sstream>
#include <stdexcept>

namespace qor::resources {
namespace {

constexpr int StringsPerBlock = 16;
constexpr std::uint16_t NumberFollows = 0xFFFF;
constexpr int PaletteType = 12002;

constexpr std::pair<std::string_view, int> ImageFolders[] = {
    {"bitmaps/", system::RT_BITMAP}, {"icons/", system::RT_ICON}, {"cursors/", system::RT_CURSOR}};

std::string_view Take(std::string_view& bytes, std::size_t count)
{
    if (count > bytes.size())
        throw std::runtime_error("the compiled script is cut short");
    const std::string_view front = bytes.substr(0, count);
    bytes.remove_prefix(count);
    return front;
}

std::uint16_t TakeWord(std::string_view& bytes)
{
    const std::string_view word = Take(bytes, 2);
    return static_cast<std::uint16_t>(std::uint8_t(word[0]) | std::uint8_t(word[1]) << 8);
}

std::uint32_t TakeLong(std::string_view& bytes)
{
    const std::uint32_t low = TakeWord(bytes);
    return low | std::uint32_t{TakeWord(bytes)} << 16;
}

std::string Utf8Of(const std::u16string& text)
{
    return std::filesystem::path(text).string();
}

TId TakeId(std::string_view& bytes)
{
    char16_t unit = TakeWord(bytes);
    if (unit == NumberFollows)
        return {TakeWord(bytes)};
    std::u16string name;
    for (; unit != 0; unit = TakeWord(bytes))
        name += unit;
    return TId::FromName(Utf8Of(name));
}

/// "120" and "120-eraser" are the number 120; "eraser" and "3d-view" are names.
TId ImageId(const std::string& stem)
{
    std::uint16_t number = 0;
    const auto [rest, error] = std::from_chars(stem.data(), stem.data() + stem.size(), number);
    return error == std::errc() && (*rest == '\0' || *rest == '-') ? TId{number} : TId::FromName(stem);
}

std::string WordBytes(std::size_t word)
{
    return {char(word & 0xFF), char(word >> 8 & 0xFF)};
}

/// From lines such as "FF8000 orange": a count, then for each colour its three bytes, a zero and its counted name.
std::string CompilePalette(const std::string& source)
{
    constexpr std::size_t Digits = 6;
    std::istringstream lines(source);
    std::string entries;
    std::size_t count = 0;
    for (std::string line; std::getline(lines, line);) {
        if (line.empty() || line.starts_with('#'))
            continue;
        std::uint32_t rgb = 0;
        const char* end = std::from_chars(line.data(), line.data() + line.size(), rgb, 16).ptr;
        const std::size_t name = line.find_first_not_of(' ', Digits);
        if (end != line.data() + Digits || name == std::string::npos)
            throw std::runtime_error("expected six hexadecimal digits and a name: " + line);
        entries += {char(rgb >> 16), char(rgb >> 8), char(rgb), '\0'};
        entries += WordBytes(line.size() - name) + line.substr(name);
        ++count;
    }
    return WordBytes(count) + entries;
}

} // namespace

TId TId::FromName(std::string_view name)
{
    TId id{0, std::string(name)};
    std::ranges::transform(id.Name, id.Name.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c; });
    return id;
}

void TResourceSet::AddCompiledScript(std::string_view bytes)
{
    while (!bytes.empty()) {
        const std::uint32_t dataSize = TakeLong(bytes);
        const std::uint32_t headerSize = TakeLong(bytes);
        std::string_view header = Take(bytes, headerSize - 2 * sizeof(std::uint32_t));
        const TId type = TakeId(header);
        const TId id = TakeId(header);
        const std::string_view data = Take(bytes, dataSize);
        Take(bytes, std::min<std::size_t>(bytes.size(), -dataSize % 4));

        if (type == TId{system::RT_STRING})
            AddStringBlock(id.Number, data);
        else if (type != TId{}) // the file opens with an empty entry of no type
            Add({type, id}, std::string(data));
    }
}

void TResourceSet::AddStringBlock(int block, std::string_view bytes)
{
    for (int index = 0; index < StringsPerBlock; ++index) {
        std::u16string text(TakeWord(bytes), u'\0');
        for (char16_t& unit : text)
            unit = TakeWord(bytes);
        if (!text.empty())
            Add({{system::RT_STRING}, {(block - 1) * StringsPerBlock + index}}, Utf8Of(text));
    }
}

void TResourceSet::AddFile(const std::string& path, std::string bytes)
{
    for (const auto& [folder, type] : ImageFolders)
        if (path.starts_with(folder))
            return Add({{type}, ImageId(std::filesystem::path(path).stem())}, std::move(bytes));
    if (path.starts_with("palettes/"))
        return Add({{PaletteType}, ImageId(std::filesystem::path(path).stem())}, CompilePalette(bytes));
    Add({{system::RT_FILE}, TId::FromName(path)}, std::move(bytes));
}

void TResourceSet::Add(const TResourceKey& key, std::string bytes)
{
    if (!m_items.emplace(key, std::move(bytes)).second)
        throw std::runtime_error("the id " + key.Id.Text() + " of resource type " + key.Type.Text() + " is used twice");
}

} // namespace qor::resources
