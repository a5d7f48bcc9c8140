#include "platform/system/IniFile.h"

#include "platform/system/CodePages.h"
#include "platform/system/FileLock.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Folders.h"
#include "platform/system/SystemCall.h"

#include <algorithm>
#include <cstdlib>
#include <sstream>

namespace qor::system {
namespace {

constexpr std::string_view Blanks = " \t\r";

std::string_view Trimmed(std::string_view text)
{
    text.remove_prefix(std::min(text.size(), text.find_first_not_of(Blanks)));
    return text.substr(0, text.find_last_not_of(Blanks) + 1);
}

std::optional<std::string_view> SectionOf(std::string_view line)
{
    line = Trimmed(line);
    if (!line.starts_with('['))
        return std::nullopt;
    return Trimmed(line.substr(1, line.rfind(']') - 1));
}

std::optional<std::string_view> KeyOf(std::string_view line)
{
    const std::size_t equals = line.find('=');
    if (equals == std::string_view::npos || Trimmed(line).starts_with(';'))
        return std::nullopt;
    return Trimmed(line.substr(0, equals));
}

std::string_view ValueOf(std::string_view line)
{
    const std::string_view value = Trimmed(line.substr(line.find('=') + 1));
    const bool isQuoted = value.size() >= 2 && value.front() == value.back() && (value[0] == '"' || value[0] == '\'');
    return isQuoted ? value.substr(1, value.size() - 2) : value;
}

/// The lines of a file, each still with the CR that it may end in.
class TIniText
{
public:
    using TLine = std::vector<std::string>::iterator;

    /// From the line with the section's name up to the next such line; empty when the section is missing.
    struct TSection
    {
        TLine begin() const { return First; }
        TLine end() const { return Last; }

        TLine Find(std::string_view key) const
        {
            return std::find_if(First, Last, [key](const std::string& line) {
                const auto found = KeyOf(line);
                return found && SameText(*found, Trimmed(key));
            });
        }

        TLine First;
        TLine Last;
    };

    explicit TIniText(const std::string& text)
    {
        std::istringstream stream(text);
        for (std::string line; std::getline(stream, line);)
            m_lines.push_back(line);
        if (!m_lines.empty() && m_lines.front().ends_with('\r'))
            m_lineTail = "\r";
    }

    const std::vector<std::string>& Lines() const { return m_lines; }

    TSection Section(std::string_view name)
    {
        const TLine first = std::ranges::find_if(m_lines, [name](const std::string& line) {
            const auto found = SectionOf(line);
            return found && SameText(*found, Trimmed(name));
        });
        const auto isHeading = [](const std::string& line) { return SectionOf(line).has_value(); };
        return {first, first == m_lines.end() ? first : std::find_if(first + 1, m_lines.end(), isHeading)};
    }

    void DeleteSection(std::string_view name)
    {
        const TSection section = Section(name);
        m_lines.erase(section.First, section.Last);
    }

    void DeleteKey(std::string_view sectionName, std::string_view key)
    {
        const TSection section = Section(sectionName);
        if (const TLine line = section.Find(key); line != section.Last)
            m_lines.erase(line);
    }

    void SetValue(std::string_view sectionName, std::string_view key, std::string_view value)
    {
        if (Section(sectionName).First == m_lines.end())
            m_lines.push_back("[" + std::string(sectionName) + "]" + m_lineTail);
        const TSection section = Section(sectionName);
        TLine line = section.Find(key);
        if (line == section.Last) {
            while (Trimmed(line[-1]).empty())
                --line;
            line = m_lines.emplace(line);
        }
        *line = std::string(key) + "=" + std::string(value) + m_lineTail;
    }

    std::string Text() const
    {
        std::string text;
        for (const std::string& line : m_lines)
            text += line + '\n';
        return text;
    }

private:
    std::vector<std::string> m_lines;
    std::string m_lineTail;
};

TIniText ReadIni(const std::string& fileName)
{
    return TIniText(ReadWholeFile(PrivateProfilePath(fileName)).value_or(""));
}

bool HasLineBreak(std::optional<std::string_view> text)
{
    return text && text->find_first_of("\r\n") != std::string_view::npos;
}

} // namespace

std::string PrivateProfilePath(const std::string& fileName)
{
    return ResolveFileCase(JoinPath(ConfigFolder(), fileName));
}

std::string GetPrivateProfileString(std::string_view section, std::string_view key, std::string_view defaultValue,
                                    const std::string& fileName)
{
    TIniText text = ReadIni(fileName);
    const auto lines = text.Section(section);
    const auto line = lines.Find(key);
    return std::string(line == lines.Last ? defaultValue : ValueOf(*line));
}

int GetPrivateProfileInt(std::string_view section, std::string_view key, int defaultValue, const std::string& fileName)
{
    const std::string value = GetPrivateProfileString(section, key, "", fileName);
    if (value.empty())
        return defaultValue;
    return static_cast<int>(std::strtoll(value.c_str(), nullptr, FoldCase(value).starts_with("0x") ? 16 : 10));
}

std::vector<std::string> GetPrivateProfileSectionNames(const std::string& fileName)
{
    const TIniText text = ReadIni(fileName);
    std::vector<std::string> names;
    for (const std::string& line : text.Lines())
        if (const auto name = SectionOf(line))
            names.emplace_back(*name);
    return names;
}

std::vector<std::string> GetPrivateProfileKeyNames(std::string_view section, const std::string& fileName)
{
    TIniText text = ReadIni(fileName);
    std::vector<std::string> names;
    for (const std::string& line : text.Section(section))
        if (const auto name = KeyOf(line))
            names.emplace_back(*name);
    return names;
}

bool WritePrivateProfileString(std::string_view section, std::optional<std::string_view> key,
                               std::optional<std::string_view> value, const std::string& fileName)
{
    if (HasLineBreak(section) || HasLineBreak(key) || HasLineBreak(value))
        return FailWith(EINVAL);
    const TFileLock lock(ConfigFolder() + ".ini.lock");
    const std::string path = PrivateProfilePath(fileName);
    const auto before = ReadWholeFile(path);
    if (!before && GetLastError() != ENOENT)
        return false;

    TIniText text(before.value_or(""));
    if (!key)
        text.DeleteSection(section);
    else if (!value)
        text.DeleteKey(section, *key);
    else
        text.SetValue(section, *key, *value);
    const std::string after = text.Text();
    return after == before.value_or("") || WriteWholeFile(path, after);
}

} // namespace qor::system
