#include "controls/files/FileHistory.h"

#include "lib/core/Settings.h"

#include <algorithm>

namespace qor::controls {
namespace {

constexpr std::string_view HistoryKey = "History\\Common";
constexpr char Quote = '"';

bool IsSeparator(char c)
{
    return c == ',' || static_cast<unsigned char>(c) <= ' ';
}

std::string QuotedIfNeeded(const std::string& entry)
{
    if (std::ranges::none_of(entry, [](char c) { return IsSeparator(c) || c == Quote; }))
        return entry;
    std::string quoted(1, Quote);
    for (const char c : entry)
        quoted.append(c == Quote ? 2 : 1, c);
    return quoted + Quote;
}

std::vector<std::string> SplitCommaText(std::string_view text)
{
    std::vector<std::string> entries(1);
    bool quoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (quoted && text.substr(i, 2) == "\"\"")
            entries.back() += text[i++];
        else if (text[i] == Quote)
            quoted = !quoted;
        else if (!quoted && IsSeparator(text[i]))
            entries.emplace_back();
        else
            entries.back() += text[i];
    }
    std::erase(entries, "");
    return entries;
}

} // namespace

std::vector<std::string> ReadHistoryList(std::string_view name)
{
    std::string text;
    core::RegReadString(HistoryKey, name, text);
    return SplitCommaText(text);
}

void WriteHistoryList(std::string_view name, const std::vector<std::string>& entries)
{
    std::string text;
    for (const std::string& entry : entries)
        text.append(text.empty() ? "" : ",").append(QuotedIfNeeded(entry));
    core::RegWriteString(HistoryKey, name, text);
}

void AddToHistory(const THistory& history, const std::string& entry)
{
    if (entry.empty())
        return;
    std::vector<std::string> entries = ReadHistoryList(history.Name);
    std::erase(entries, entry);
    entries.insert(entries.begin(), entry);
    entries.resize(std::min(entries.size(), history.Limit));
    WriteHistoryList(history.Name, entries);
}

} // namespace qor::controls
