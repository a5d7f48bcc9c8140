#include "lib/core/CommandLine.h"

#include "lib/core/Strings.h"
#include "platform/system/CodePages.h"
#include "platform/system/File.h"
#include "platform/system/Process.h"

#include <algorithm>

namespace qor::core {
namespace {

constexpr std::size_t MaxTokenLength = 4096;
constexpr std::string_view TwoQuotes = "\"\"";
constexpr std::u16string_view Ellipsis = u"...";
constexpr int EllipsisLength = Ellipsis.size();

constexpr std::string_view FrameworkSwitches[] = {Switch::NoBanner, Switch::NoRestore,     Switch::Dependent,
                                                  Switch::Install,  Switch::NoIntegration, Switch::Uninstall};

bool IsBlank(char character)
{
    return static_cast<unsigned char>(character) <= ' ';
}

bool TakesValue(std::string_view name, std::string_view value)
{
    if (EqualNoCase(name, Switch::Install))
        return value.find_first_not_of("0123456789") == value.npos;
    return EqualNoCase(name, Switch::NoIntegration) && value.find('/') == value.npos;
}

/// Replaces `count` characters in the middle of those from `first` up to `end`.
std::u16string CutMiddle(std::u16string text, int first, int end, int count)
{
    return text.replace(first + std::max(0, (end - first - count) / 2), count, Ellipsis);
}

std::u16string Shorten(const std::u16string& path, int maximum)
{
    const int length = static_cast<int>(path.size());
    const int count = length - maximum + EllipsisLength;
    if (path.find(u'/') == path.npos)
        return CutMiddle(path, 0, length, count);

    const int afterFirst = static_cast<int>(path.find(u'/')) + 1;
    const int last = static_cast<int>(path.rfind(u'/'));
    if (last - afterFirst >= count)
        return CutMiddle(path, afterFirst, last, count);
    if (last + 1 >= count)
        return CutMiddle(path, 0, last + 1, count);

    const std::u16string name = path.substr(last + 1);
    if (std::ssize(name) <= EllipsisLength)
        return name;
    return name.substr(0, std::max(1, maximum - EllipsisLength)).append(Ellipsis);
}

} // namespace

TStringColl GetCommandLineArgs()
{
    const std::vector<std::string>& all = system::CommandLineArguments();
    TStringColl arguments;
    for (std::size_t i = 1; i < all.size(); ++i)
        arguments.Add(all[i]);
    return arguments;
}

TStringColl SplitCommandLine(std::string_view line)
{
    NextCommandLineToken(line);
    TStringColl arguments;
    for (std::string token; !(token = NextCommandLineToken(line)).empty();)
        arguments.Add(token);
    return arguments;
}

std::string NextCommandLineToken(std::string_view& line)
{
    std::string token;
    bool quoted = false;
    for (; !line.empty(); line.remove_prefix(1)) {
        if (quoted && line.starts_with(TwoQuotes)) {
            token += '"';
            line.remove_prefix(1);
        } else if (line.front() == '"') {
            quoted = !quoted;
        } else if (quoted || !IsBlank(line.front())) {
            token += line.front();
        } else if (!token.empty()) {
            break;
        }
    }
    return token.substr(0, MaxTokenLength);
}

std::string QuoteArgument(std::string_view argument)
{
    std::string token = "\"";
    for (const char character : argument)
        token.append(character == '"' ? 2 : 1, character);
    return token + '"';
}

bool IsSwitch(std::string_view argument, std::string_view name, bool ignoreCase)
{
    if (name.empty() || argument.size() <= name.size() || (argument.front() != '/' && argument.front() != '-'))
        return false;
    const std::string_view written = argument.substr(1, name.size());
    const std::string_view value = argument.substr(1 + name.size());
    return (ignoreCase ? EqualNoCase(written, name) : written == name) && (value.empty() || TakesValue(name, value));
}

std::string FindSwitch(std::string_view name, const TStringColl& arguments, bool ignoreCase)
{
    for (const std::string& argument : arguments)
        if (IsSwitch(argument, name, ignoreCase))
            return argument;
    return {};
}

bool HasSwitch(std::string_view name, const TStringColl& arguments, bool ignoreCase)
{
    return !FindSwitch(name, arguments, ignoreCase).empty();
}

bool GetSwitchValue(std::string_view name, const TStringColl& arguments, std::string& value, bool ignoreCase)
{
    const std::string argument = FindSwitch(name, arguments, ignoreCase);
    if (!argument.empty())
        value = argument.substr(1 + name.size());
    return !argument.empty();
}

void RemoveFrameworkSwitches(TStringColl& arguments)
{
    for (int i = arguments.Count() - 1; i >= 0; --i) {
        const std::string& argument = arguments.GetString(i);
        const auto isNamed = [&](std::string_view name) { return IsSwitch(argument, name); };
        if (argument.starts_with('/') && std::ranges::any_of(FrameworkSwitches, isNamed))
            arguments.DeleteAt(i);
    }
}

TStrColl SplitQuotedWords(std::string_view text)
{
    TStrColl words;
    for (std::string word; !(word = NextCommandLineToken(text)).empty();)
        words.PushString(word);
    return words;
}

std::string ShortenPath(std::string_view path, int maximum)
{
    const std::u16string characters = system::Utf8ToUtf16(path);
    if (std::ssize(characters) <= std::max(maximum, EllipsisLength))
        return std::string(path);
    return system::Utf16ToUtf8(Shorten(characters, maximum));
}

bool FileCanBeOpenedQuiet(const std::string& fileName)
{
    return system::TFile(fileName, system::TFileAccess::Read).IsOpen();
}

} // namespace qor::core
